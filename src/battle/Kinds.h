#pragma once

#include "engine/base/Enum.h"

// How a check ended. The numbers don't rank the outcomes; BattleHelper::GetLevel does.
enum class EDiceResult { None, GreatSuccess, Success, GreatFail, Fail, DiffSuc };
BOOST_DESCRIBE_ENUM(EDiceResult, None, GreatSuccess, Success, GreatFail, Fail, DiffSuc)

// What a check is rolled on.
enum class EDiceValueType { None, Skill, Attr, ExtraAttr };
BOOST_DESCRIBE_ENUM(EDiceValueType, None, Skill, Attr, ExtraAttr)

enum class ERollType { D2, D3, D4, D5, D6, D8, D10, D12, D20, D100 };
BOOST_DESCRIBE_ENUM(ERollType, D2, D3, D4, D5, D6, D8, D10, D12, D20, D100)

// Which outcomes the dice panel marks, and whether it hides the roll.
enum class EDiceShowType {
    None,
    NotBigSuc,
    NotBigFail,
    NotBigAll,
    DarkDiceNone,
    DarkNotBigSuc,
    DarkNotBigFail,
    DarkNotBigAll,
    SkillDice,
    DarkSkill
};
BOOST_DESCRIBE_ENUM(EDiceShowType, None, NotBigSuc, NotBigFail, NotBigAll, DarkDiceNone, DarkNotBigSuc, DarkNotBigFail,
                    DarkNotBigAll, SkillDice, DarkSkill)

// Which side of a contest stays hidden.
enum class EDarkType { None, LeftDark, RightDark };
BOOST_DESCRIBE_ENUM(EDarkType, None, LeftDark, RightDark)

enum class RewardDiceType { Ordinary, Reward, Punishment };
BOOST_DESCRIBE_ENUM(RewardDiceType, Ordinary, Reward, Punishment)

enum class EFightPhase { None, LookStage, PreprepareStage, ActionStage, ResultStage };
BOOST_DESCRIBE_ENUM(EFightPhase, None, LookStage, PreprepareStage, ActionStage, ResultStage)

enum class EFightResult { None, HeroWin, EnemeyWin };
BOOST_DESCRIBE_ENUM(EFightResult, None, HeroWin, EnemeyWin)

enum class EBattleOverCheck { None, AllComa, AllDead, HeroDead, HeroAgeToZero, AllNearDeathForStory, Rounds };
BOOST_DESCRIBE_ENUM(EBattleOverCheck, None, AllComa, AllDead, HeroDead, HeroAgeToZero, AllNearDeathForStory, Rounds)

enum class EPlanActionType { None, Strike, ConcentrateIn, BeAlert, ParryProtection, SearchCover, ChangePosition };
BOOST_DESCRIBE_ENUM(EPlanActionType, None, Strike, ConcentrateIn, BeAlert, ParryProtection, SearchCover, ChangePosition)

enum class EPlanState { None, FindCover };
BOOST_DESCRIBE_ENUM(EPlanState, None, FindCover)

enum class EDefenseActionType { None, Dodge, StrikeBack };
BOOST_DESCRIBE_ENUM(EDefenseActionType, None, Dodge, StrikeBack)

enum class BattleActiveBehaviorType { None, UseSkill, UseItem, UseMagic };
BOOST_DESCRIBE_ENUM(BattleActiveBehaviorType, None, UseSkill, UseItem, UseMagic)

// Whom a card or an item is for. Self is the acting role, and its side; Enemy the other side. From Enemy_Single_Pos
// on it aims at places, whoever stands there.
enum class ETargetSelect {
    None,
    Self,
    Enemy_Single,
    Enemy_All,
    Enemy_Random,
    Self_All,
    Self_Random,
    Self_Single,
    Enemy_Single_Pos,
    Enemy_All_Pos,
    Enemy_Random_Pos,
    Self_Single_Pos,
    Self_All_Pos,
    Self_Random_Pos
};
BOOST_DESCRIBE_ENUM(ETargetSelect, None, Self, Enemy_Single, Enemy_All, Enemy_Random, Self_All, Self_Random, Self_Single,
                    Enemy_Single_Pos, Enemy_All_Pos, Enemy_Random_Pos, Self_Single_Pos, Self_All_Pos, Self_Random_Pos)

// A place in the battle: slot 0 to 2, on the hero's side or the other.
struct TargetPositionData
{
    int Index = 0;
    bool SelectAlly = false;

    friend bool operator==(const TargetPositionData&, const TargetPositionData&) = default;
};
