#pragma once

#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"
#include "map/Kinds.h"

// What somebody says in a bubble over his head, or thinks.
struct DialogBoxData
{
    enum class EType { Dialog, Psychology };
    BOOST_DESCRIBE_NESTED_ENUM(EType, Dialog, Psychology)

    EType Type = EType::Dialog;
    // 0: every page waits for a tap. Else so many seconds for all of them.
    float Time = 0;
    // Text keys, of which one is chosen by chance: "greeting_1|greeting_2".
    std::string Des;
    Vec3 OffsetPos{};
    bool IsCloseVoice = false;

    void Describe(Fields& f)
    {
        f("Type", Type);
        f("Time", Time);
        f("Des", Des);
        f("OffsetPos", OffsetPos);
        f("IsCloseVoice", IsCloseVoice);
    }
};

// The speaker's face beside it.
struct HeadIconDialogData
{
    Ref<Sprite> HeadImage;
    ERoleDir HeadDir = ERoleDir::Left;
};
