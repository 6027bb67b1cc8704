#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/draw/Sprite.h"
#include "services/Kinds.h"

// The voice from beyond the lamp.
class UINarratorPanel : public PrefabSingleton<UINarratorPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UINarratorPanel/UINarratorPanel";

    bool IsOpen = false;

    // A key or a text, told page by page until the player has read all of it.
    virtual Task<> Open(std::string desKey, Ref<Sprite> closeUpSprite, ESpeakerRole overrideSpeaker);
    virtual void Close();
};
