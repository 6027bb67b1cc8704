#pragma once

#include "engine/data/Fields.h"

// What fires a trigger of a map unit.
enum class ETriggerType {
    None,
    Init,
    Reached = 3,
    LeaveDistance,
    BattleWin,
    BattleFail,
    GameTime,
    Distance,
    BattleLeave,
    PlotChange,
    LeaveTrigger,
    ActiveTrigger,
    EnterRoom,
    ActiveBranch,
    UseItem,
    StagePointChange = 17,
    AfterRest
};
BOOST_DESCRIBE_ENUM(ETriggerType, None, Init, Reached, LeaveDistance, BattleWin, BattleFail, GameTime, Distance,
                    BattleLeave, PlotChange, LeaveTrigger, ActiveTrigger, EnterRoom, ActiveBranch, UseItem,
                    StagePointChange, AfterRest)

enum class ENpcTriggerType { None, ReachTarget };
BOOST_DESCRIBE_ENUM(ENpcTriggerType, None, ReachTarget)

// Of what killed the investigator.
enum class EDeathType { Health, Spirit };
BOOST_DESCRIBE_ENUM(EDeathType, Health, Spirit)

// How conditions compare numbers.
enum class ECompareType { Less, LessEqual, Equal, Greater, GreaterEqual };
BOOST_DESCRIBE_ENUM(ECompareType, Less, LessEqual, Equal, Greater, GreaterEqual)

// How conditions ask whether something is there.
enum class EExitType { Exit, NoExit };
BOOST_DESCRIBE_ENUM(EExitType, Exit, NoExit)

constexpr bool Matches(EExitType asked, bool isThere) { return isThere == (asked == EExitType::Exit); }

constexpr bool Compare(double left, ECompareType how, double right)
{
    switch (how) {
    case ECompareType::Less: return left < right;
    case ECompareType::LessEqual: return left <= right;
    case ECompareType::Equal: return left == right;
    case ECompareType::Greater: return left > right;
    case ECompareType::GreaterEqual: return left >= right;
    }
    return false;
}

// A place in the world, or an offset from the unit. Where none was authored, whoever reads it finds one.
struct TransPosData
{
    bool IsAuthored = false;
    bool IsWorld = false;
    Vec3 Pos;

    void Describe(Fields& f)
    {
        IsAuthored |= f.IsReading() && f.Use() == Authored;
        f("IsAuthored", IsAuthored, Saved | Copied);
        f("IsWorld", IsWorld);
        f("Pos", Pos);
        IsAuthored |= f.IsReading() && Pos != Vec3(); // older saves know nothing but the place
    }
};
