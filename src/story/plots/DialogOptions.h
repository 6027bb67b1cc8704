#pragma once

#include "engine/draw/Sprite.h"
#include "events/BaseOption.h"
#include "services/Kinds.h"
#include "story/DialogBoxData.h"
#include "ui_explore/Kinds.h"

#include <vector>

// People talk over their heads, one after the other, and the list waits for them.
class NpcEachDialogOption final : public BaseOption
{
public:
    struct EachData
    {
        enum class EDir { None, Left, Right };
        BOOST_DESCRIBE_NESTED_ENUM(EDir, None, Left, Right)

        // What nobody in the scene says.
        bool IsNarrator = false;
        ESpeakerRole OverrideSpeaker = ESpeakerRole::None;
        std::string DesKey;
        Ref<Sprite> CloseupSprite;
        // Who speaks: the hero, or else the NPC of this key, or else the unit itself or somebody who stands in its
        // list.
        bool IsHero = false;
        int32_t NpcIndex = 0;
        std::string NpcKey;
        EDialogBoxType ShowType = EDialogBoxType::Dialog;
        EExpression Expression = EExpression::Angry;
        EDir Dir = EDir::None; // where he turns to before
        DialogBoxData Data;
        bool IsCloseHead = false;
        std::vector<Ref<BaseOption>> Opts; // after the line

        void Describe(Fields& f);
    };
    std::vector<EachData> Dialogs;

    Task<> Run(Ref<MapUnitElement> element) override;
    void Describe(Fields& f) override;
};
