#pragma once

#include "core/sheets/Row.h"

// Things: what they are, what comes of putting them together, and what they cost.

namespace sheets {

// An item. The lists from CheckSkill to GreatFailureEffect have one cell for each way to use it.
struct ItemWeaponSheet : Row
{
    int32_t ID = 0;
    std::string Name; // text key
    std::string Des;  // text key
    std::string Icon;
    std::string Remark;        // for authors
    int32_t ThrowType = 0;     // once used up: 2 gone, 3 broken until somebody repairs it
    int32_t ClickUseLimit = 0; // not 0: can be used from the bag
    float Price = 0;
    std::vector<std::string> ItemAttr;   // numbers of EItemAttr
    std::vector<std::string> Tag;        // names of EItemTag
    std::vector<std::string> CheckSkill; // "Check:skill,id:603"; empty for a use without a roll
    std::vector<std::string> DesKey, ButtonKey;
    std::vector<std::string> TargetType; // numbers of ETargetSelect
    std::vector<std::string> SuccessEffect, FailureEffect, GreatSuccessEffect, GreatFailureEffect;
    std::vector<std::string> ItemExtraEffect; // what happens when it is worn, hits, is hit; the last filled cell counts
    std::vector<std::string> GetItem;         // "1:ids" for a great success, "2:ids" for a success in reading it
    int32_t ChargeCount = 0;
    int32_t MaxChargeCount = 0;   // -1 for no end of charges
    int32_t WeaponTargetType = 0; // ETargetSelect
    int32_t NeedBothHands = 0;
    std::string FX_Hit;           // "fx:path,position:body"
    int32_t AttackType = 0;       // EAttackType
    int32_t AttackEffectType = 0; // EAttackEffectType
    int32_t AttackMaxCount = 0;
    std::vector<std::string> BindItemDiscount; // "id:ratio": uses up charges of that item
    int32_t DamageType = 0;                    // EDamageType
    std::string EffectValue;                   // damage dice
    float DamageBonus = 0;                     // share of the attacker's own bonus
    std::string Sound;
    int32_t SpecialWeaponSkill = 0; // 0: the usual skill of its kind
    int32_t IsCanGrab = 0;          // 1: neither thieves nor a disarming blow can take it
    int32_t IsHide = 0;
    std::string FX_Taget, FX_BeHit, NarratorSuccess, NarratorFailure, NarratorGreatSuccess;
    std::string NarratorGreatFailure;
    std::vector<std::string> ImprovedList;
    int32_t IsMythological = 0;
    std::vector<std::string> SearchAttr;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

// Two things that make a third; each cell is "item:1,2" or "attr:5".
struct ItemCraftSheet : Row
{
    int32_t Id = 0;
    std::string Item1, Item2, Result;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// What happens when a property of an item meets a state of whoever it reaches.
struct ItemCollideResult : Row
{
    std::string ItemParamOne; // "itemattr:5" or "itemtag:CanEat"
    std::string ItemParamTwo; // the same, "buff:107" or "nothing"
    std::vector<std::string> CollideResult;
    std::string FX_Taget;

    void ListColumns(Columns& c) override;
};

// What lies there after a battle.
struct BattleRewardSheet : Row
{
    int32_t Id = 0;
    std::vector<std::string> Rewards; // "item:1001,1002" or "attr:106-1D6"
    std::vector<std::string> ExtraRewards;
    int32_t StageCost = 0; // action points for taking the time

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// Goods of the shop that sells services.
struct ShopSheet : Row
{
    int32_t Id = 0;
    std::string Name, Icon, Des;
    int32_t Price = 0;
    std::string Limit, EffectParam;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

} // namespace sheets
