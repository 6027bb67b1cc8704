/*
 * The enums of the model, with helpers for those used as flags. Each enum is followed by a
 * BOOST_DESCRIBE_ENUM list, which makes its names available to code at run time. A new enumerator
 * has to be added to both, since the compiler does not report one that is absent from the list.
 */
#pragma once

#include "engine/base/Enum.h"

enum class EHeroAttribute { None, STR, DEX, INT, POW, APP, CON, Luck };
BOOST_DESCRIBE_ENUM(EHeroAttribute, None, STR, DEX, INT, POW, APP, CON, Luck)

// What else a role has in numbers; options, checks and effects name these beside the attributes.
enum class ERoleExtraAttribute {
    None,
    // Starting at 101 keeps these apart from EHeroAttribute, which ends at 7; only None is 0 in
    // both.
    CurrentHp = 101,
    CurrentSan,
    CurrentMp,
    AddDamage,
    // 105 is skipped: AddDamage is 104, and Bullet continues with 107.
    Gold = 106,
    Bullet,
    StagePower,
    HpRecover,
    SanRecover,
    MpRecover,
    Armor,
    Age,
    ExtraStagePower,
    Energy
};
BOOST_DESCRIBE_ENUM(ERoleExtraAttribute, None, CurrentHp, CurrentSan, CurrentMp, AddDamage, Gold, Bullet, StagePower,
                    HpRecover, SanRecover, MpRecover, Armor, Age, ExtraStagePower, Energy)

enum class EExploreSkill {
    None,
    // InterestSkill looks up its table row by these numbers, so they must agree with the sheet.
    // Each block counts on from its first entry: Charm is 401 and Psychology 405. A name put in
    // the middle of a block would shift those after it onto other rows, so add at the end of a
    // block.
    Combat = 101,
    LongRange,
    Snatch,
    Motion = 201,
    Dodge,
    Stealth,
    Listen = 301,
    Scout,
    Read,
    Charm = 401,
    Cheat,
    Persuade,
    Threaten,
    Psychology,
    Erudite = 501,
    Occultism,
    Astronomy,
    Law,
    Economics,
    Biology,
    SleightOfHand = 601,
    Drive,
    Medicine,
    ScienceTechnology,
    Puncture = 801,
    Claw
};
BOOST_DESCRIBE_ENUM(EExploreSkill, None, Combat, LongRange, Snatch, Motion, Dodge, Stealth, Listen, Scout, Read, Charm,
                    Cheat, Persuade, Threaten, Psychology, Erudite, Occultism, Astronomy, Law, Economics, Biology,
                    SleightOfHand, Drive, Medicine, ScienceTechnology, Puncture, Claw)

enum class ESex { None, Man, Woman };
BOOST_DESCRIBE_ENUM(ESex, None, Man, Woman)

enum class ELifeState { None, SlightWound, SevereWound, NearDeath, Death };
BOOST_DESCRIBE_ENUM(ELifeState, None, SlightWound, SevereWound, NearDeath, Death)

enum class EAbnormalState { None, Coma, Fracture };
BOOST_DESCRIBE_ENUM(EAbnormalState, None, Coma, Fracture)

enum class ERoleTag { None, Cat };
BOOST_DESCRIBE_ENUM(ERoleTag, None, Cat)

enum class ERoleBody { None, MasterHand, OffHand, BothHand, BothLeg, Eyes, Ears };
BOOST_DESCRIBE_ENUM(ERoleBody, None, MasterHand, OffHand, BothHand, BothLeg, Eyes, Ears)

// What an injured part of the body does to a skill: nothing, it counts 0, half, or 10 more.
enum class EInfluence { None, Unable, Halve, Enhance10 };
BOOST_DESCRIBE_ENUM(EInfluence, None, Unable, Halve, Enhance10)

// How a role hides, in flags, against how another one looks.
enum class ERoleHideState { None, Normal, Stealth, Disguise = 4 };
// Each state is one bit: 1, 2 and 4. Left to count on, Disguise would be 3, the same as Normal and
// Stealth together.
BOOST_DESCRIBE_ENUM(ERoleHideState, None, Normal, Stealth, Disguise)

enum class ERoleDetectionState { None, Normal, IgnoreStealth, IgnoreDisguise = 4 };
// The bits sit at the same places as in ERoleHideState: 2 for Stealth and IgnoreStealth, 4 for
// Disguise and IgnoreDisguise.
BOOST_DESCRIBE_ENUM(ERoleDetectionState, None, Normal, IgnoreStealth, IgnoreDisguise)

constexpr ERoleHideState operator|(ERoleHideState a, ERoleHideState b)
{
    // The result may have no enumerator of its own: Normal | Stealth is 3. A switch over the names
    // alone would miss it.
    return static_cast<ERoleHideState>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr ERoleDetectionState operator|(ERoleDetectionState a, ERoleDetectionState b)
{
    return static_cast<ERoleDetectionState>(static_cast<int>(a) | static_cast<int>(b));
}
template <class E>
constexpr bool HasFlag(E state, E flag)
{
    // One shared bit is enough: 6 tested for Stealth, 2, is true, and so is Stealth tested for 6.
    // Testing for None is always false. It suits only enums made of bits; in ELifeState,
    // NearDeath, 3, would seem to contain SlightWound, 1.
    return (static_cast<int>(state) & static_cast<int>(flag)) != 0;
}
template <class E>
constexpr E WithoutFlag(E state, E flag)
{
    // Taking Stealth, 2, from 6 leaves Disguise, 4. A flag that is not set changes nothing, and
    // removing the last one gives None.
    return static_cast<E>(static_cast<int>(state) & ~static_cast<int>(flag));
}

enum class EItemInState { None, InBag, InEquip, InHand };
// A new ItemData starts as None, in none of the three places.
BOOST_DESCRIBE_ENUM(EItemInState, None, InBag, InEquip, InHand)

enum class EItemTag {
    None,
    CanEquipe,
    CanWeapon,
    CanUse,
    CanEat,
    CanHeal,
    CanImprove,
    CanMake,
    CanRepair,
    CanStudy,
    CanDecrypt,
    CanThrow,
    CanMysticism
};
BOOST_DESCRIBE_ENUM(EItemTag, None, CanEquipe, CanWeapon, CanUse, CanEat, CanHeal, CanImprove, CanMake, CanRepair, CanStudy,
                    CanDecrypt, CanThrow, CanMysticism)

enum class EItemAttr {
    None,
    LightSource,
    FireSource,
    Flammable,
    Explosive,
    Poison,
    Sharp,
    Blunt,
    Penetration,
    Vulnerable,
    Metal,
    Cloth,
    Timber,
    Leather,
    BestQuality,
    Improved,
    Unimproved,
    PoorQuality,
    Broken,
    Consumable,
    ColdWeapon,
    HotWeapon,
    Only,
    Mystery,
    StoryProp,
    Mythical
};
BOOST_DESCRIBE_ENUM(EItemAttr, None, LightSource, FireSource, Flammable, Explosive, Poison, Sharp, Blunt, Penetration,
                    Vulnerable, Metal, Cloth, Timber, Leather, BestQuality, Improved, Unimproved, PoorQuality, Broken,
                    Consumable, ColdWeapon, HotWeapon, Only, Mystery, StoryProp, Mythical)

// The buttons under an item, and the ways to use it.
enum class EItemUsageType { Normal, Attribute, Skill, Make, Repair, Improve, Equip, Decrype };
// There is no None here, so a zero value means Normal.
BOOST_DESCRIBE_ENUM(EItemUsageType, Normal, Attribute, Skill, Make, Repair, Improve, Equip, Decrype)

enum class EItemInteractElementType { None, ItemAttr, Buff, ItemTag };
BOOST_DESCRIBE_ENUM(EItemInteractElementType, None, ItemAttr, Buff, ItemTag)

enum class EAttackType { None, Melee, Remote };
BOOST_DESCRIBE_ENUM(EAttackType, None, Melee, Remote)

enum class EAttackEffectType { None, NoDodging, NoStrikeBack, NoDodgingAndStrikeBack };
// The last value, 3, is the two before it, 1 and 2, combined as bits; keep that if the order
// changes.
BOOST_DESCRIBE_ENUM(EAttackEffectType, None, NoDodging, NoStrikeBack, NoDodgingAndStrikeBack)

enum class EDamageType { ColdWeapon, HotWeapon, Explosion, Magic };
// Zero is already a real kind, ColdWeapon, so an unset value cannot be told from it.
BOOST_DESCRIBE_ENUM(EDamageType, ColdWeapon, HotWeapon, Explosion, Magic)

// What a change tip tells about.
enum class EChangeType { Clue, Attr, Skill, Item, Speciality, SkillGrow, SpecTri };
// SetDefaultTitleStr uses these values as an index for its title keys and accepts those below
// SpecTri. A new kind placed before SpecTri needs a key at the same position.
BOOST_DESCRIBE_ENUM(EChangeType, Clue, Attr, Skill, Item, Speciality, SkillGrow, SpecTri)

enum class EDropType { None, Card, Item, Mission, Times, DropPool };
BOOST_DESCRIBE_ENUM(EDropType, None, Card, Item, Mission, Times, DropPool)

// What a record belongs to: the map unit, or the investigator and with him the world.
enum class ERecordType { Element, World };
// RecordHelper picks the list by this: Element means the unit's view data, World the event records
// of the hero.
BOOST_DESCRIBE_ENUM(ERecordType, Element, World)

// What happens at a shop, for the scripts that wait for it.
enum class EShopTriggerType { None, OpenShop, Touch, ExitSelect, Shoping, AllShoping, ExitShop, CloseShop, ClickNpc };
BOOST_DESCRIBE_ENUM(EShopTriggerType, None, OpenShop, Touch, ExitSelect, Shoping, AllShoping, ExitShop, CloseShop, ClickNpc)

// What the guide of the hall speaks about.
enum class EHallNpcState {
    EnterModulesPanel,
    ExitGame,
    TeamArea,
    ModulesArea,
    LibraryArea,
    WaiteLongTime,
    InHall,
    InLibrary,
    NoSaveData,
    CantUse
};
// EnterModulesPanel is 0, so a zero value is a real state here too.
BOOST_DESCRIBE_ENUM(EHallNpcState, EnterModulesPanel, ExitGame, TeamArea, ModulesArea, LibraryArea, WaiteLongTime, InHall,
                    InLibrary, NoSaveData, CantUse)
