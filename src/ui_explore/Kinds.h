#pragma once

#include "engine/base/Enum.h"

// What a bubble over somebody's head shows.
enum class EDialogBoxType { Dialog, Expression };
BOOST_DESCRIBE_ENUM(EDialogBoxType, Dialog, Expression)

enum class EExpression
{
    Angry, Sleep, Sad, Doubt, Surprised, Happy, Fail, Fear_Face, Angry_Face, Giggle_Face, Flash_Face, Speechless_Face,
    Xiai_Face, Ellipsis_Face
};
BOOST_DESCRIBE_ENUM(EExpression, Angry, Sleep, Sad, Doubt, Surprised, Happy, Fail, Fear_Face, Angry_Face, Giggle_Face,
                    Flash_Face, Speechless_Face, Xiai_Face, Ellipsis_Face)
