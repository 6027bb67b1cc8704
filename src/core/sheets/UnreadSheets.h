/*
 * Holds plain rows with a member for each cell, an int32_t key and a ListColumns that ties the
 * members to the file. A member's initial value is what stays when its cell is missing, so it has
 * to be the zero or empty value that the writer leaves out. ModuleResultSheet and RemainsSheet
 * have a Sheet in Table, the other rows have none.
 */
#pragma once

#include "core/sheets/Row.h"

// Sheets that the game carries along and reads nowhere; the last five it does not even keep.

namespace sheets {

struct ModuleResultSheet : Row
{
    int32_t Id = 0;
    std::string Name, Des;

    // Sheet takes its key type from this return type and indexes the rows by it. Two rows with the
    // same Id both stay in its list, but Find gives the first.
    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

struct RemainsSheet : Row
{
    int32_t ID = 0;
    std::vector<std::string> Tag;
    // The order of the members is free: the file follows ListColumns alone.
    std::string Tip, Res, Sound, Des, Name;
    int32_t CanEquip = 0, ThrowType = 0;
    std::string TriggerCondition, FX_Hit;
    int32_t ClickUseLimit = 0;
    std::string Attr, Buff1;
    int32_t Buff_Target1 = 0;
    std::string Buff2;
    int32_t Buff_Target2 = 0, ChargeCount = 0, MaxChargeCount = 0, NeedBothHands = 0, SkillCheck = 0, WeaponType = 0;
    int32_t AttackType = 0, AttackEffectType = 0, AttackMaxCount = 0, BindItemCharge = 0;
    std::string EffectValue;
    float DamageBonus = 0;
    int32_t TargetType = 0, TriggerRollDiff = 0, ItemType = 0;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

struct ModuleSheet : Row
{
    int32_t Id = 0;
    std::string Name;
    int32_t InitDrewCard = 0, RoundDrewCard = 0, MaxHandCardNum = 0, MinDeckCardNum = 0, MaxDeckCardNum = 0;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

struct MonsterSheet : Row
{
    int32_t ID = 0;
    std::string Name;
    int32_t Hp = 0;
    std::string FixedSkills, Deck1, Deck2, Change_Condition, Res, Dialog;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

struct InitRoleSheet : Row
{
    int32_t ID = 0;
    std::string Name, Res;
    int32_t SkillPoint = 0;
    std::string Init_Skill, Init_FixedItemSkill;
    int32_t Init_Fee = 0;
    std::string Init_Equips, Init_Remains, Deck;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

struct InitialRoleSheet : Row
{
    int32_t Id = 0;
    std::string Name;
    int32_t Age = 0;
    std::string Gender, Character, Des, Attribute, Skills, Speciality;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

struct DropSheet : Row
{
    // Key 0 is also what a row gets when the file holds no ID cell for it.
    int32_t ID = 0;
    std::string Drop;
    int32_t Drop_Type = 0;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

} // namespace sheets
