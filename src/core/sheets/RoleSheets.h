#pragma once

#include "core/sheets/Row.h"

// Who people are: roles, what they fight like, and what an investigator can be made of.

namespace sheets {

// One person or creature.
struct RoleSetSheet : Row
{
    int32_t Id = 0;
    std::string Name;   // text key
    std::string Remark; // for authors
    std::string Avatar;
    std::string Model;                  // template below "Charator/Prefabs/"
    std::vector<std::string> Attribute; // "1:60": an EHeroAttribute and its value
    int32_t Sex = 0, Age = 0, LifeState = 0, AlarmDistance = 0, HideState = 0, HideCheckState = 0, Gold = 0, Bullet = 0;
    std::vector<std::string> SpecialityList;
    int32_t CareerId = 0;
    float SpeedOfMove = 0;                   // 0 means 1.5
    std::vector<std::string> SkillList;      // "301:45": an EExploreSkill and its value
    std::vector<std::string> ItemsListInBag; // "1001", or "1001:3" for three of them
    std::vector<std::string> EquipList;
    std::vector<std::string> WeaponList;   // one slot for each entry
    std::string AI;                        // the battle script's class
    std::vector<std::string> BattleSkills; // cards
    std::string NpcBattleSet;              // a row of RoleBattleSetSheet
    int32_t WeaponDefault = 0;             // the bare hands; 0 means item 100
    std::string RoleDesc;                  // text key
    std::vector<std::string> RoleTags;     // names of ERoleTag
    int32_t SetHp = 0;                     // above 0 these three replace what the attributes give
    int32_t SetSan = 0, SetMp = 0;
    std::string Damage; // dice that replace the bonus of strength
    int32_t Reward = 0, IsAchievement = 0;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// What a kind of role regains in each round of a battle.
struct RoleBattleSetSheet : Row
{
    std::string NpcTypeId;
    std::string Remark; // for authors
    int32_t HpRecoverPerRound = 0, MpRecoverPerRound = 0, SanRecoverPerRound = 0, ActionTimePerRound = 0;

    std::string_view RowKey() const { return NpcTypeId; }
    void ListColumns(Columns& c) override;
};

// A profession for new investigators.
struct VoroCareerSheet : Row
{
    int32_t Id = 0;
    std::string Name;                  // text key
    std::string Des;                   // text key; {0} receives the skill points
    std::string Remark;                // for authors
    std::vector<std::string> NeedsMin; // "3-50": an EHeroAttribute and the least it must be; an empty cell ends the list
    std::vector<std::string> NeedsMax;
    int32_t ESkillsCareerBasePoints = 0, SkillsBattleMaxPoints = 0;
    int32_t ESkillsCareerMaxPoints = 0; // how high creation may raise the profession's skills, and all others
    int32_t ESkillsNoneCareerMaxPoints = 0;
    std::string AddPoint1;                  // skill points: this number plus what the next cell says
    std::string AddPoint2;                  // "[3]*2" or "[1]+[6]": attributes by number, multiplied or added
    std::vector<std::string> ESkillsGoodAt; // an empty cell ends the list
    std::string Model, HeadIcon;
    int32_t InitGold = 0, StartItemNum = 0;
    std::vector<std::string> StartItems;      // drawn from by everybody
    std::vector<std::string> CareerStartItem; // drawn from by this profession

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// An exploration skill, or one of the six groups of skills.
struct VoroSkillSheet : Row
{
    int32_t SkillId = 0;
    std::string SkillName; // text key
    std::string Des;       // text key
    std::string Icon;
    int32_t Distance = 0, IsActive = 0, MpNeeded = 0;
    std::string Remark;   // for authors
    int32_t Belongto = 0; // its group; 0 for the groups themselves
    int32_t IsHideWhenCreate = 0;
    int32_t GrowCount = 0; // great successes until it grows
    int32_t GrowValue = 0;
    std::vector<std::string> GreatSuccess, Success, Failure, BigFailure;
    int32_t SkillAddThreshold = 0;

    int32_t RowKey() const { return SkillId; }
    void ListColumns(Columns& c) override;
};

// An attribute (1 to 7) or a value that follows from them (101 and up).
struct VoroSttrSheet : Row
{
    int32_t Id = 0;
    std::string Name; // text key
    int32_t LowestCreateNum = 0, HighestCreateNum = 0;
    std::string Icon;
    std::string Remark; // for authors
    std::string Des;    // text key
    int32_t LowestNum = 0;
    int32_t HighestNum = 0; // 0 for no limit

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

} // namespace sheets
