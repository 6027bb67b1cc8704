#pragma once

#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

// A frame of a sprite animation, shown for so many of its intervals.
struct SpriteConfigData
{
    Ref<class Sprite> Sprite;
    float ShowCount = 1;

    void Describe(Fields& f)
    {
        f("Sprite", Sprite);
        f("ShowCount", ShowCount);
    }
};

// A page of the help: the key of its text, and its picture.
struct ToggleData
{
    std::string Des, Picture;

    void Describe(Fields& f)
    {
        f("Des", Des);
        f("Picture", Picture);
    }
};

// What can be done with a save.
enum class ESavePanelButtonState { Cover, Load, Delete };
BOOST_DESCRIBE_ENUM(ESavePanelButtonState, Cover, Load, Delete)

// The face that stands beside what somebody says.
struct HeadIconData
{
    enum class EExpression { Default };
    BOOST_DESCRIBE_NESTED_ENUM(EExpression, Default)

    EExpression Type = EExpression::Default;
    Ref<Sprite> Icon;

    void Describe(Fields& f)
    {
        f("Type", Type);
        f("Icon", Icon);
    }
};

// A line that appears for a while; its content is a text key.
struct LabelShowAnimViewData
{
    enum class EShowType { None, Fade, Step };
    BOOST_DESCRIBE_NESTED_ENUM(EShowType, None, Fade, Step)
    enum class EHideType { None, Fade };
    BOOST_DESCRIBE_NESTED_ENUM(EHideType, None, Fade)

    std::string Content;
    EShowType ShowType = EShowType::Fade;
    EHideType HideType = EHideType::Fade;

    RECORD_FIELDS(Content, ShowType, HideType)
};
