#pragma once

#include "skills/BaseKeyword.h"

class BaseItemSkill;

// An item's keyword: one effect of its use, of wearing it, of a blow with it, or of what it meets.
class FixedKeyword final : public BaseKeyword
{
public:
    // A new effect for one owner; never none.
    Ref<BaseItemSkill> CreateSkill();
};
