/*
 * Ties the columns of the item tables to the members of their rows. Each ListColumns passes pairs
 * of name and member, and Columns keeps the member's address. These addresses lead into the one
 * row it was called on, so that row must outlive their use.
 */
#include "core/sheets/ItemSheets.h"

// The order of the columns is the file's: new ones go to the end.

namespace sheets {

void ItemWeaponSheet::ListColumns(Columns& c)
{
    // The position is the column's number: ID is 0, Name 1, Des 2 when counted as
    // Columns::operator[] does. A column put in before Des would make it 3 and shift all that
    // follow, so files written earlier would no longer fit.
    c("ID", ID);
    c("Name", Name);
    c("Des", Des);
    c("Icon", Icon);
    c("Remark", Remark);
    c("ThrowType", ThrowType);
    c("ClickUseLimit", ClickUseLimit);
    // A float here, while the Price of ShopSheet is an int32_t. The type of the member alone
    // decides which pointer the Column holds.
    c("Price", Price);
    c("ItemAttr", ItemAttr);
    c("Tag", Tag);
    // The lists from here to GreatFailureEffect run side by side: the second cell of each belongs
    // to the second way to use the item.
    c("CheckSkill", CheckSkill);
    c("DesKey", DesKey);
    c("ButtonKey", ButtonKey);
    c("TargetType", TargetType);
    c("SuccessEffect", SuccessEffect);
    c("FailureEffect", FailureEffect);
    c("GreatSuccessEffect", GreatSuccessEffect);
    c("GreatFailureEffect", GreatFailureEffect);
    c("ItemExtraEffect", ItemExtraEffect);
    c("GetItem", GetItem);
    c("ChargeCount", ChargeCount);
    c("MaxChargeCount", MaxChargeCount);
    c("WeaponTargetType", WeaponTargetType);
    c("NeedBothHands", NeedBothHands);
    c("FX_Hit", FX_Hit);
    c("AttackType", AttackType);
    c("AttackEffectType", AttackEffectType);
    c("AttackMaxCount", AttackMaxCount);
    c("BindItemDiscount", BindItemDiscount);
    c("DamageType", DamageType);
    c("EffectValue", EffectValue);
    c("DamageBonus", DamageBonus);
    c("Sound", Sound);
    c("SpecialWeaponSkill", SpecialWeaponSkill);
    c("IsCanGrab", IsCanGrab);
    c("IsHide", IsHide);
    c("FX_Taget", FX_Taget);
    c("FX_BeHit", FX_BeHit);
    c("NarratorSuccess", NarratorSuccess);
    c("NarratorFailure", NarratorFailure);
    c("NarratorGreatSuccess", NarratorGreatSuccess);
    c("NarratorGreatFailure", NarratorGreatFailure);
    c("ImprovedList", ImprovedList);
    c("IsMythological", IsMythological);
    c("SearchAttr", SearchAttr);
}

void ItemCraftSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Item1", Item1);
    c("Item2", Item2);
    c("Result", Result);
}

void ItemCollideResult::ListColumns(Columns& c)
{
    // This row type has no RowKey of its own and inherits the empty one of Row, so no column here
    // serves as a key.
    c("ItemParamOne", ItemParamOne);
    c("ItemParamTwo", ItemParamTwo);
    c("CollideResult", CollideResult);
    c("FX_Taget", FX_Taget);
}

void BattleRewardSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Rewards", Rewards);
    c("ExtraRewards", ExtraRewards);
    c("StageCost", StageCost);
}

void ShopSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("Icon", Icon);
    c("Des", Des);
    c("Price", Price);
    c("Limit", Limit);
    c("EffectParam", EffectParam);
}

} // namespace sheets
