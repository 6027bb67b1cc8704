#pragma once

#include "battle/Kinds.h"
#include "engine/draw/Sprite.h"
#include "model/Kinds.h"

class BattleRole;
class MapUnitElement;

// A check that somebody asks the dice panel for.
struct CheckDiceData
{
    std::string TypeName;
    int32_t CheckVaule = 0;
    // For this check alone, beside what the role has.
    int32_t RewardDiceCount = 0;
    int32_t PunishDiceCount = 0;
    EDiceValueType RollType = EDiceValueType::None;
    int32_t RollId = 0;
    Weak<BattleRole> Source;
    EExploreSkill CheckSkill = EExploreSkill::None;
    EHeroAttribute RoleAttr = EHeroAttribute::None;
    ERoleExtraAttribute HeroAttr = ERoleExtraAttribute::None;
    bool IsDarkDice = false;
    int32_t UserId = 0;
    int32_t TargeId = 0;
    Weak<MapUnitElement> Element;

    // What the check brings itself and what its source has for it. The source's dice for one roll are spent by being
    // counted, so ask once for each roll.
    int32_t GetRewardDiceCount() const;
    int32_t GetPunishDiceCount() const;
};

// A check of a role in a battle, before and after it is rolled.
class DiceResultData final : public Object
{
public:
    Weak<BattleRole> Role;
    bool IsNoRoll = false;
    EDiceValueType CheckType = EDiceValueType::None;
    int32_t CheckId = 0;
    std::string CheckName;
    int32_t CheckValue = 0;
    Ref<Sprite> Icon;
    int32_t ResultValue = 0;
    EDiceResult Result = EDiceResult::None;
    int32_t RewardDiceCount = 0;
    int32_t PunishDiceCount = 0;
    // For the next roll alone.
    int32_t TempRewardDiceCount = 0;
    int32_t TempPunishDiceCount = 0;
    int32_t RollCount = -1;
    // Where the extra dice came from, a line for each.
    std::string OrginDes;
    EExploreSkill Skill = EExploreSkill::None;

    bool IsSuccess() const { return GetLevel() > 1; }
    int32_t GetLevel() const;

    // `orgin` names the source to the player; empty for none.
    void AddRewardDice(int32_t count, const std::string& orgin);
    void AddPunishDice(int32_t count, const std::string& orgin);
    void AddTempRewardDice(int32_t count, const std::string& orgin);
    void AddTempPunishDice(int32_t count, const std::string& orgin);
    // Above 0 for reward dice. Those for one roll are spent by this.
    int32_t GetRewardAndPunishDiceDiff();

    // Back to a check that nobody has made; whose it is and on what it is rolled stay.
    void Clear();
    void ClearDiceCount();
};
