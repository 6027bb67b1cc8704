#pragma once

#include "core/config/ConfigAsset.h"
#include "engine/data/Fields.h"

#include <string>
#include <vector>

// What can be said about a battle: for each thing that happens some text keys, of which chance takes one. In the names
// the attacker's roll stands before the target's: GS is a great success, GF a great failure, N anything but that.
class BattleMessageLocalizationConfig final : public ConfigAsset<BattleMessageLocalizationConfig>
{
public:
    static constexpr const char* ResKey = "Config/BattleMessageLocalizationConfig";
    using Keys = std::vector<std::string>;

    Keys ConCheckGreatSuccess, ConCheckSuccess, ConCheckFail, ConCheckGreatFail;
    Keys NormalUseItem, SkillUseItem, UseItemEmptyPosition, RepairItemSuccess, RepairItemFail, BreakItem;
    Keys AttackEmptyGreatSuccess, AttackEmptySuccess, AttackEmptyFail, AttackEmptyGreatFail;
    Keys AttackDodgeSuccessGSToGS, AttackDodgeSuccessNGSToGS, AttackDodgeSuccessGFToNGF, AttackDodgeSuccessGFToGF,
        AttackDodgeSuccessOther, AttackDodgeFailNGFToGF, AttackDodgeFailOther;
    Keys AttackStrickSuccessNGSToGS, AttackStrickSuccessGFToNGF, AttackStrickSuccessOther, AttackStrickFailGSToGS,
        AttackStrickFailGSToOther, AttackStrickFailOtherToGF, AttackStrickFailOther, AttackStrickBothFail;
    Keys AttackRangeGreatSuccess, AttackRangeSuccess, AttackRangeFail, AttackRangeGreatFailWithNoTarget,
        AttackRangeGreatFail, AttackRangeEmptyPosition;
    Keys EffectSkillSuccess, EffectSkillFail, DisarmSuccessWithWeapon, DisarmSuccessWithoutWeapon, DisarmFail;
    Keys ValueChange, HPChange, HPRecover, ArmorChange;
    Keys Mending; // some wounds close by themselves
    // The texts may have words of their own for a state: the first key with the state's name, as in "..._Death".
    Keys DamageLifeStateChange, RecoverLifeStateChange;
    Keys ClearBuff, TriggerBuff, BuffComa, BuffBurn, BuffPoison1, BuffPoison2, BuffPoison3, BuffBleed, BuffFracture;

    // Empty for an empty list.
    static std::string GetLocalization(const Keys& keys);

    FIELDS(DataAsset, ConCheckGreatSuccess, ConCheckSuccess, ConCheckFail, ConCheckGreatFail, NormalUseItem, SkillUseItem,
           UseItemEmptyPosition, RepairItemSuccess, RepairItemFail, BreakItem, AttackEmptyGreatSuccess, AttackEmptySuccess,
           AttackEmptyFail, AttackEmptyGreatFail, AttackDodgeSuccessGSToGS, AttackDodgeSuccessNGSToGS,
           AttackDodgeSuccessGFToNGF, AttackDodgeSuccessGFToGF, AttackDodgeSuccessOther, AttackDodgeFailNGFToGF,
           AttackDodgeFailOther, AttackStrickSuccessNGSToGS, AttackStrickSuccessGFToNGF, AttackStrickSuccessOther,
           AttackStrickFailGSToGS, AttackStrickFailGSToOther, AttackStrickFailOtherToGF, AttackStrickFailOther,
           AttackStrickBothFail, AttackRangeGreatSuccess, AttackRangeSuccess, AttackRangeFail,
           AttackRangeGreatFailWithNoTarget, AttackRangeGreatFail, AttackRangeEmptyPosition, EffectSkillSuccess,
           EffectSkillFail, DisarmSuccessWithWeapon, DisarmSuccessWithoutWeapon, DisarmFail, ValueChange, HPChange,
           HPRecover, Mending, ArmorChange, DamageLifeStateChange, RecoverLifeStateChange, ClearBuff, TriggerBuff, BuffComa,
           BuffBurn, BuffPoison1, BuffPoison2, BuffPoison3, BuffBleed, BuffFracture)
};
