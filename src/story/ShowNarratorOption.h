#pragma once

#include "engine/draw/Sprite.h"
#include "events/BaseOption.h"
#include "services/Kinds.h"

// Somebody tells what nobody in the scene could say; the list waits until it is read.
class ShowNarratorOption final : public BaseOption
{
public:
    ESpeakerRole IsOverrideSpeeker = ESpeakerRole::None; // the narrator's own voice
    std::string DesKey;
    Ref<Sprite> ShowSprite;

    Task<> Run(Ref<MapUnitElement> element) override;
    void Describe(Fields& f) override;
};
