/*
 * Gives names to the row numbers of battle cards and buffs and to the keys of texts, so that rules
 * can refer to them. Cards and buffs are numbered separately: 101 is SHORT_RANGE_ATTACK among the
 * cards and COMA_BUFF_ID among the buffs. A number therefore means nothing without its group.
 */
#pragma once

#include <cstdint>

// Rows of the tables, and texts, that rules know by themselves.
namespace GameConstants {

// Battle cards.
constexpr int32_t SHORT_RANGE_ATTACK = 101;
constexpr int32_t LONG_RANGE_ATTACK = 102;
constexpr int32_t DISARM_SKILL_ID = 104;
// The buff of the same name has another number, 111; among buffs, 107 is BURN_BUFF_ID.
constexpr int32_t PARASITIC_SKILL_ID = 107;
constexpr int32_t PUNCTURE_SKILL_ID = 2010;
constexpr int32_t CLAW_STRICK_SKILL_ID = 2011;
constexpr int32_t BITE_SKILL_ID = 2012;
constexpr int32_t THUMP_SKILL_ID = 2013;
constexpr int32_t GRAB_SKILL_ID = 2014;
constexpr int32_t SWALLOW_SKILL_ID = 2015;
constexpr int32_t TWINE_SKILL_ID = 2016;
constexpr int32_t MUCUS_SKILL_ID = 2017;

// Buffs.
constexpr int32_t COMA_BUFF_ID = 101;
constexpr int32_t CONFUSE_BUFF_ID = 102;
constexpr int32_t POISON_BUFF_ID = 105;
constexpr int32_t BLEED_BUFF_ID = 106;
constexpr int32_t BURN_BUFF_ID = 107;
constexpr int32_t FRACTURE_BUFF_ID = 108;
constexpr int32_t PARASITIC_BUFF_ID = 111;
constexpr int32_t BANPLANSKILL_BUFF_ID = 123;
constexpr int32_t FINDCOVER_BUFF_ID = 124;
constexpr int32_t GOLDENFINGER_BUFF_ID = 125;
constexpr int32_t TIMECONTROL_BUFF_ID = 126;
constexpr int32_t DEVOUR_BUFF_ID = 127;
constexpr int32_t BODYINJURY_BUFF_ID = 128;
constexpr int32_t LION_CHECKMIND_BUFF_ID = 131;
constexpr int32_t LION_VIOLENTBODY_BUFF_ID = 132;
// Easily mistaken for LION_VIOLENTBODY_BUFF_ID just above, which is 132.
constexpr int32_t LION_VIOLENTBUFF_ID = 133;
constexpr int32_t GRAB_BUFF_ID = 136;
constexpr int32_t TWINE_BUFF_ID = 137;
constexpr int32_t IGNORE_ARMOR_BUFF_ID = 138;
constexpr int32_t IGNORE_BULLET_BUFF_ID = 139;
constexpr int32_t ORVAGATH_IMMU_BUFF_ID = 142;

// Texts.
constexpr const char* CONFUSE_BUFF_TIP_KEY = "ui_confuse_tip";
// These are plain character pointers, so == between two of them compares addresses; compare them
// as strings.
constexpr const char* WEAPON_KEY = "ui_detailedtip_des_04";
constexpr const char* EQUIP_KEY = "ui_detailedtip_des_03";
constexpr const char* NORMAL_ITEM_KEY = "ui_detailedtip_des_02";
constexpr const char* NOVEL_ITEM_KEY = "ui_detailedtip_des_05";
constexpr const char* CHARGE_COST_TIP = "item_desc_chargetip";

} // namespace GameConstants
