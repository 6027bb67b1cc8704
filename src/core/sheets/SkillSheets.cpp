/*
 * Ties the columns of battle cards, states, specialities and their drops to row members. Each
 * function appends to the Columns it receives and does not empty it. Whoever uses one Columns for
 * several rows has to call Clear() in between, or the addresses of the earlier row stay in front.
 */
#include "core/sheets/SkillSheets.h"

// The order of the columns is the file's: new ones go to the end.

namespace sheets {

void BattleCardSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    c("Name", Name);
    c("Des", Des);
    c("Remarks", Remarks);
    c("Remarks2", Remarks2);
    c("Dialog", Dialog);
    c("Icon", Icon);
    c("SpriteAnim", SpriteAnim);
    c("Anim", Anim);
    c("TargetSpriteAnim", TargetSpriteAnim);
    c("TargetAnim", TargetAnim);
    c("Sound", Sound);
    // The default 0 is a meaning of its own here, not a sign that the cell was left out.
    c("TriggerWeaponType", TriggerWeaponType);
    c("CheckSkill", CheckSkill);
    c("PKTargetSkill", PKTargetSkill);
    c("EffectSelectTarget", EffectSelectTarget);
    c("MaxTargetLimit", MaxTargetLimit);
    c("Effect1", Effect1);
    c("FX_Skill", FX_Skill);
}

void BuffStateSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("BuffName", BuffName);
    c("BuffDesc", BuffDesc);
    c("Remark1", Remark1);
    c("FX", FX);
    c("BuffIcon", BuffIcon);
    c("IsHide", IsHide);
    c("MaintainAfterDeath", MaintainAfterDeath);
    c("OverlayType", OverlayType);
    // Three pairs follow, each with the effects before their triggers. Both are lists of texts, so
    // a swapped pair would still compile but exchange the two.
    c("BuffResult1", BuffResult1);
    c("Trigger1", Trigger1);
    c("BuffResult2", BuffResult2);
    c("Trigger2", Trigger2);
    c("BuffResult3", BuffResult3);
    c("Trigger3", Trigger3);
    c("Remark2", Remark2);
    c("Dismiss", Dismiss);
}

void RoleSpecialitySheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Remark", Remark);
    c("Result", Result);
    // One text here, whereas the triggers of BuffStateSheet are lists.
    c("trigger", trigger);
    c("MutuallyExclusive", MutuallyExclusive);
    c("DescriptionKey", DescriptionKey);
    c("EffectKey", EffectKey);
}

void SpecialityDropSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("TriggerType", TriggerType);
    // A text, because "5-10" holds two numbers and "5" only one.
    c("TriggerParam", TriggerParam);
    c("SpecialityId", SpecialityId);
    c("DropType", DropType);
}

} // namespace sheets
