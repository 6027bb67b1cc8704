#pragma once

#include "engine/base/OrderedMap.h"
#include "skills/BaseKeyword.h"

#include <vector>

namespace sheets {
struct BattleCardSheet;
}

// One effect of a battle card.
class ActionSkillKeyword final : public BaseKeyword
{};

// A row of battle cards, read once for all who hold it.
class BattleSkillConfig final : public Object
{
public:
    Ref<sheets::BattleCardSheet> Sheet;
    std::vector<Ref<ActionSkillKeyword>> AllKeywords;
};

// What the table knows of battle cards.
class CardResFactory final : public Object
{
public:
    OrderedMap<int32_t, Ref<BattleSkillConfig>> Cards;

    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
    // None for an unknown id.
    Ref<BattleSkillConfig> FindCard(int32_t id) const { return Cards.ValueOr(id, nullptr); }
};
