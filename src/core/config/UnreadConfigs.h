#pragma once

#include "core/sheets/UnreadSheets.h"
#include "engine/base/Vectors.h"
#include "model/Kinds.h"

class BattleDialogConfig;
class EnemeySwitchAction;

// Records that authors planned with and that the game reads nowhere.

// What a profession asks for.
struct UnlockAttr
{
    EHeroAttribute AttrType = EHeroAttribute::None;
    int32_t UnlockValue = 0;
};

struct JobConfig
{
    std::string Id;
    std::vector<UnlockAttr> Attrs;
    std::vector<std::string> UnlockJobs;
    int32_t TotalSkillPoints = 0;
    std::string NameKey, DescKey;
};

struct MonsterConfig
{
    Ref<sheets::MonsterSheet> Cfg;
    int32_t Id = 0;
    std::string Name, Res;
    int32_t Hp = 0;
    Ref<BattleDialogConfig> Dialog;
    std::vector<Ref<EnemeySwitchAction>> ActionDecks;
};

// Where a lost investigator begins again.
struct ReStartData
{
    std::string RoomKey;
    Vec3 Pos;
};
