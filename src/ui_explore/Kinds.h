#pragma once

#include "engine/base/Enum.h"

// Which page of the menu is open.
enum class MainPageType { None, CharacterInfo, SkillInfo, ClueInfo };
BOOST_DESCRIBE_ENUM(MainPageType, None, CharacterInfo, SkillInfo, ClueInfo)

// What a bubble over somebody's head shows.
enum class EDialogBoxType { Dialog, Expression };
BOOST_DESCRIBE_ENUM(EDialogBoxType, Dialog, Expression)

enum class EExpression {
    Angry,
    Sleep,
    Sad,
    Doubt,
    Surprised,
    Happy,
    Fail,
    Fear_Face,
    Angry_Face,
    Giggle_Face,
    Flash_Face,
    Speechless_Face,
    Xiai_Face,
    Ellipsis_Face
};
BOOST_DESCRIBE_ENUM(EExpression, Angry, Sleep, Sad, Doubt, Surprised, Happy, Fail, Fear_Face, Angry_Face, Giggle_Face,
                    Flash_Face, Speechless_Face, Xiai_Face, Ellipsis_Face)
