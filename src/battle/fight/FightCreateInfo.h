#pragma once

#include "battle/Kinds.h"
#include "core/sheets/StorySheets.h"

#include <vector>

class BattleNpcRole;
class BattleRole;

// When a battle is over. A script keeps its own, and what happens in the battle may change it.
class BattleOverCheckData final : public Object
{
public:
    EBattleOverCheck VictoryCheckType = EBattleOverCheck::AllDead;
    EBattleOverCheck FailCheckType = EBattleOverCheck::AllDead;
    std::string VictoryParam;
    std::string FailParam;

    void Describe(Fields& f) override;
};

// All that a battle needs to begin.
class FightCreateInfo final : public Object
{
public:
    // None if there is no such mission.
    Ref<sheets::MissionSheet> MissionCfg;
    std::vector<Ref<BattleRole>> Allies;
    std::vector<Ref<BattleNpcRole>> Enemeys;
    Ref<BattleOverCheckData> OverCheck;
    bool AutoCloseLoading = true;

    // The battle ends before anybody dies, because the story needs them.
    bool IsBattleVictoryForStory() const
    {
        return OverCheck && OverCheck->VictoryCheckType == EBattleOverCheck::AllNearDeathForStory;
    }
    bool IsBattleFailForStory() const
    {
        return OverCheck && OverCheck->FailCheckType == EBattleOverCheck::AllNearDeathForStory;
    }
};
