/*
 * Lists which column belongs to which member for roles, their recovery in battle, careers, skills
 * and attributes. The caller hands in a Columns and gets names and addresses back, with which it
 * can read or write a row without knowing its type. No value changes here: members keep their
 * defaults until somebody writes through the addresses.
 */
#include "core/sheets/RoleSheets.h"

// The order of the columns is the file's: new ones go to the end.

namespace sheets {

void RoleSetSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Remark", Remark);
    c("Avatar", Avatar);
    c("Model", Model);
    // The cells stay texts such as "1:60"; nothing at this level splits or checks them.
    c("Attribute", Attribute);
    c("Sex", Sex);
    c("Age", Age);
    c("LifeState", LifeState);
    c("AlarmDistance", AlarmDistance);
    c("HideState", HideState);
    c("HideCheckState", HideCheckState);
    c("Gold", Gold);
    c("Bullet", Bullet);
    c("SpecialityList", SpecialityList);
    c("CareerId", CareerId);
    c("SpeedOfMove", SpeedOfMove);
    c("SkillList", SkillList);
    c("ItemsListInBag", ItemsListInBag);
    c("EquipList", EquipList);
    c("WeaponList", WeaponList);
    c("AI", AI);
    c("BattleSkills", BattleSkills);
    // A text and not a number, because it refers to NpcTypeId, the text key of RoleBattleSetSheet.
    c("NpcBattleSet", NpcBattleSet);
    c("WeaponDefault", WeaponDefault);
    c("RoleDesc", RoleDesc);
    c("RoleTags", RoleTags);
    // The default 0 counts as not set, so a role without a value here keeps what its attributes
    // give.
    c("SetHp", SetHp);
    c("SetSan", SetSan);
    c("SetMp", SetMp);
    c("Damage", Damage);
    c("Reward", Reward);
    c("IsAchievement", IsAchievement);
}

void RoleBattleSetSheet::ListColumns(Columns& c)
{
    // RowKey returns a view of this string, not a copy. It holds only while the row lives and the
    // string is unchanged.
    c("NpcTypeId", NpcTypeId);
    c("Remark", Remark);
    c("HpRecoverPerRound", HpRecoverPerRound);
    c("MpRecoverPerRound", MpRecoverPerRound);
    c("SanRecoverPerRound", SanRecoverPerRound);
    c("ActionTimePerRound", ActionTimePerRound);
}

void VoroCareerSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Des", Des);
    c("Remark", Remark);
    c("NeedsMin", NeedsMin);
    c("NeedsMax", NeedsMax);
    c("ESkillsCareerBasePoints", ESkillsCareerBasePoints);
    c("SkillsBattleMaxPoints", SkillsBattleMaxPoints);
    c("ESkillsCareerMaxPoints", ESkillsCareerMaxPoints);
    c("ESkillsNoneCareerMaxPoints", ESkillsNoneCareerMaxPoints);
    // Both parts of the sum are texts. With "10" here and "[3]*2" in AddPoint2, an attribute 3 of
    // 60 gives 10 + 60 * 2 = 130 points.
    c("AddPoint1", AddPoint1);
    c("AddPoint2", AddPoint2);
    c("ESkillsGoodAt", ESkillsGoodAt);
    c("Model", Model);
    c("HeadIcon", HeadIcon);
    c("InitGold", InitGold);
    c("StartItemNum", StartItemNum);
    c("StartItems", StartItems);
    c("CareerStartItem", CareerStartItem);
}

void VoroSkillSheet::ListColumns(Columns& c)
{
    c("SkillId", SkillId);
    c("SkillName", SkillName);
    c("Des", Des);
    c("Icon", Icon);
    c("Distance", Distance);
    c("IsActive", IsActive);
    c("MpNeeded", MpNeeded);
    c("Remark", Remark);
    // Holds the SkillId of another row of this same sheet, so groups and skills share one range of
    // ids, and 0 cannot be the id of a group.
    c("Belongto", Belongto);
    c("IsHideWhenCreate", IsHideWhenCreate);
    c("GrowCount", GrowCount);
    c("GrowValue", GrowValue);
    c("GreatSuccess", GreatSuccess);
    c("Success", Success);
    c("Failure", Failure);
    c("BigFailure", BigFailure);
    c("SkillAddThreshold", SkillAddThreshold);
}

void VoroSttrSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("LowestCreateNum", LowestCreateNum);
    c("HighestCreateNum", HighestCreateNum);
    c("Icon", Icon);
    c("Remark", Remark);
    c("Des", Des);
    c("LowestNum", LowestNum);
    // Test for 0 before comparing: as a plain upper bound, the default would make every positive
    // value too high.
    c("HighestNum", HighestNum);
}

} // namespace sheets
