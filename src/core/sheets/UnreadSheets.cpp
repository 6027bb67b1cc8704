/*
 * Binds the members of each row type to their columns. The table file numbers columns by the order
 * of these calls, counting from 0, and a tag carries that number and the kind but not the name.
 * Moving a line therefore shifts the numbers around it: cells of another kind are then skipped,
 * and cells of the same kind land in the wrong member.
 */
#include "core/sheets/UnreadSheets.h"

// The order of the columns is the file's: new ones go to the end.

namespace sheets {

void ModuleResultSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Des", Des);
}

void RemainsSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    // A list of strings at place 1: each element comes with the tag 108 << 16 | 1, which is
    // 0x6c0001.
    c("Tag", Tag);
    c("Tip", Tip);
    c("Res", Res);
    c("Sound", Sound);
    // Des comes before Name here, unlike in the other sheets below and above that have both. Both
    // are strings, so swapping the lines would pass the tag check and exchange their texts.
    c("Des", Des);
    c("Name", Name);
    c("CanEquip", CanEquip);
    c("ThrowType", ThrowType);
    c("TriggerCondition", TriggerCondition);
    c("FX_Hit", FX_Hit);
    c("ClickUseLimit", ClickUseLimit);
    c("Attr", Attr);
    c("Buff1", Buff1);
    c("Buff_Target1", Buff_Target1);
    c("Buff2", Buff2);
    c("Buff_Target2", Buff_Target2);
    c("ChargeCount", ChargeCount);
    c("MaxChargeCount", MaxChargeCount);
    c("NeedBothHands", NeedBothHands);
    c("SkillCheck", SkillCheck);
    c("WeaponType", WeaponType);
    c("AttackType", AttackType);
    c("AttackEffectType", AttackEffectType);
    c("AttackMaxCount", AttackMaxCount);
    c("BindItemCharge", BindItemCharge);
    c("EffectValue", EffectValue);
    c("DamageBonus", DamageBonus);
    c("TargetType", TargetType);
    c("TriggerRollDiff", TriggerRollDiff);
    c("ItemType", ItemType);
}

void ModuleSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("InitDrewCard", InitDrewCard);
    c("RoundDrewCard", RoundDrewCard);
    c("MaxHandCardNum", MaxHandCardNum);
    c("MinDeckCardNum", MinDeckCardNum);
    c("MaxDeckCardNum", MaxDeckCardNum);
}

void MonsterSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    c("Name", Name);
    c("Hp", Hp);
    c("FixedSkills", FixedSkills);
    c("Deck1", Deck1);
    c("Deck2", Deck2);
    c("Change_Condition", Change_Condition);
    c("Res", Res);
    c("Dialog", Dialog);
}

void InitRoleSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    c("Name", Name);
    c("Res", Res);
    c("SkillPoint", SkillPoint);
    c("Init_Skill", Init_Skill);
    c("Init_FixedItemSkill", Init_FixedItemSkill);
    c("Init_Fee", Init_Fee);
    c("Init_Equips", Init_Equips);
    c("Init_Remains", Init_Remains);
    c("Deck", Deck);
}

void InitialRoleSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Age", Age);
    c("Gender", Gender);
    c("Character", Character);
    c("Des", Des);
    c("Attribute", Attribute);
    c("Skills", Skills);
    c("Speciality", Speciality);
}

void DropSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    c("Drop", Drop);
    // A zero isn't written; reading then leaves the 0 that the member starts with.
    c("Drop_Type", Drop_Type);
}

} // namespace sheets
