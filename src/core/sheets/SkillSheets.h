#pragma once

#include "core/sheets/Row.h"

// What can be done to people: battle cards, states and specialities.

namespace sheets {

// One thing a role can do in a battle.
struct BattleCardSheet : Row
{
    int32_t ID = 0;
    std::string Name;    // text key
    std::string Des;     // text key
    std::string Remarks; // for authors
    std::string Remarks2, Dialog, Icon;
    std::string SpriteAnim; // the user's
    std::string Anim, TargetSpriteAnim, TargetAnim, Sound;
    int32_t TriggerWeaponType = 0; // -1 all, 0 an effect, 1 melee weapons, 2 a ranged one, 3 the one in hand
    int32_t CheckSkill = 0, PKTargetSkill = 0;
    int32_t EffectSelectTarget = 0; // ETargetSelect
    int32_t MaxTargetLimit = 0;
    std::vector<std::string> Effect1;
    std::string FX_Skill;

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

// A state that somebody is in. Each trigger list fires the effects beside it.
struct BuffStateSheet : Row
{
    int32_t Id = 0;
    std::string BuffName; // text key
    std::string BuffDesc; // text key
    std::string Remark1;  // for authors
    std::string FX, BuffIcon;
    int32_t IsHide = 0, MaintainAfterDeath = 0;
    int32_t OverlayType = 0; // EBuffOverlyingType
    std::vector<std::string> BuffResult1, Trigger1, BuffResult2, Trigger2, BuffResult3, Trigger3;
    std::string Remark2;
    std::vector<std::string> Dismiss;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// A trait that makes an investigator unlike others.
struct RoleSpecialitySheet : Row
{
    int32_t Id = 0;
    std::string Name;   // text key
    std::string Remark; // for authors
    std::string Result; // groups of effects, separated by ";"
    std::string trigger;
    int32_t MutuallyExclusive = 0;
    std::string DescriptionKey, EffectKey;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// Specialities that come from what an investigator goes through.
struct SpecialityDropSheet : Row
{
    int32_t Id = 0;
    int32_t TriggerType = 0;  // ESpecialityDropTrigger
    std::string TriggerParam; // "5-10", or one number: how much was won or lost
    std::vector<std::string> SpecialityId;
    int32_t DropType = 0; // 0 all of them, 1 one by chance

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

} // namespace sheets
