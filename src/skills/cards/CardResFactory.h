#pragma once

#include "engine/base/OrderedMap.h"
#include "skills/BaseKeyword.h"

#include <vector>

class BattleSkillData;
namespace sheets {
struct BattleCardSheet;
}

// One effect of a battle card.
class ActionSkillKeyword final : public BaseKeyword
{
};

// What a role may say with a card, by occasion. Nobody speaks in battles yet.
struct BattleDialogConfig
{
    enum class ETriggerType { None, Ready, Use, Action1, Action2, Action3, Action4 };
    OrderedMap<ETriggerType, std::string> ParamDict;

    // "ready:Stand back,use:Now!"
    void Install(const std::string& text);
};

// A row of battle cards, read once for all who hold it.
class BattleSkillConfig final : public Object
{
public:
    Ref<sheets::BattleCardSheet> Sheet;
    BattleDialogConfig Dialog;
    std::vector<Ref<ActionSkillKeyword>> AllKeywords;
};

// What the table knows of battle cards.
class CardResFactory final : public Object
{
public:
    OrderedMap<int32_t, Ref<BattleSkillConfig>> Cards;

    void Reload();
    // Takes the row as it is now; whoever holds the card already sees it when he reloads.
    void RefreshCard(const Ref<sheets::BattleCardSheet>& row);
    // None for an unknown id.
    Ref<BattleSkillConfig> FindCard(int32_t id) const { return Cards.ValueOr(id, nullptr); }
    // A new card for somebody's hand; none for an unknown id.
    Ref<BattleSkillData> GetCardData(int32_t id) const;
};
