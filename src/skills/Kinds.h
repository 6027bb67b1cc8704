#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

#include <variant>

// Where an effect works.
enum class ESkillModuleType { Battle, Map, Any };
BOOST_DESCRIBE_ENUM(ESkillModuleType, Battle, Map, Any)

// When an item's effect works.
enum class ESkillTriggerType { Get, Use, Damage, Equip, BeHit, Attack, UseSkill };
BOOST_DESCRIBE_ENUM(ESkillTriggerType, Get, Use, Damage, Equip, BeHit, Attack, UseSkill)

// What a battle card does: it strikes, has an effect, or both.
enum class ESkillType { None, Attack, Effect, All };
BOOST_DESCRIBE_ENUM(ESkillType, None, Attack, Effect, All)

enum class EBuffTriggerType {
    None,
    Stable,
    RoundStart,
    RoundEnd,
    ActionStart,
    ActionEnd,
    AfterActionPointCost,
    Attack,
    Damage,
    BeHit,
    BeHitWeapon,
    BeHitItem,
    LayerAdded,
    BattleEnd
};
BOOST_DESCRIBE_ENUM(EBuffTriggerType, None, Stable, RoundStart, RoundEnd, ActionStart, ActionEnd, AfterActionPointCost,
                    Attack, Damage, BeHit, BeHitWeapon, BeHitItem, LayerAdded, BattleEnd)

// What a second buff of the same id does to the first.
enum class EBuffOverlyingType { OverlyLayer, Single, Replace, Occupy };
BOOST_DESCRIBE_ENUM(EBuffOverlyingType, OverlyLayer, Single, Replace, Occupy)

// Whether a buff's effect shows all the time or whenever the buff works.
enum class EBuffFXPlayType { Stable, Effective };
BOOST_DESCRIBE_ENUM(EBuffFXPlayType, Stable, Effective)

enum class EBuffType { None };
BOOST_DESCRIBE_ENUM(EBuffType, None)

enum class ESpecialityTrigger {
    None,
    OnSkillDice,
    OnSkillDiceSuccess,
    OnSkillDiceGreatSuccess,
    OnSkillDiceFail,
    OnSkillDiceGreatFail,
    OnEnterRoom,
    OnEnterBattle,
    OnSpecificTime,
    OnSpecificEvent,
    OnInteractWithNPC,
    OnBuyItem,
    OnLeaveShop,
    OnUseItem,
    OnRest,
    OnAfterRest
};
BOOST_DESCRIBE_ENUM(ESpecialityTrigger, None, OnSkillDice, OnSkillDiceSuccess, OnSkillDiceGreatSuccess, OnSkillDiceFail,
                    OnSkillDiceGreatFail, OnEnterRoom, OnEnterBattle, OnSpecificTime, OnSpecificEvent, OnInteractWithNPC,
                    OnBuyItem, OnLeaveShop, OnUseItem, OnRest, OnAfterRest)

// The change by which an investigator comes to a speciality.
enum class ESpecialityDropTrigger {
    None,
    OnSanIncrease,
    OnSanDecrease,
    OnHpIncrease,
    OnHpDecrease,
    OnPOWIncrease,
    OnPOWDecrease
};
BOOST_DESCRIBE_ENUM(ESpecialityDropTrigger, None, OnSanIncrease, OnSanDecrease, OnHpIncrease, OnHpDecrease, OnPOWIncrease,
                    OnPOWDecrease)

// What a trigger of specialities is about: the id of a skill or item, an hour, an NPC's data, an item, a room.
using SpecialityParam = std::variant<std::monostate, int32_t, float, std::string, Ref<Object>>;
