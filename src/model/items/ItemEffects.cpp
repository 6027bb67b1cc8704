/*
 * Turns the keywords of an item's configuration into the effects that this one item runs.
 * RefreshEffect empties and refills the three effect tables, the charge costs and the attack,
 * damage and fx fields; GetItemEffectData makes the skills of one usage, and UpdateChargeCost
 * looks at each new skill for a price. Config must be set before, because it is read without a
 * test.
 */
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/items/ItemData.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"

bool ItemEffectData::HaveModuleType(ESkillModuleType type) const
{
    return std::any_of(Effects.begin(), Effects.end(),
                       [type](const auto& effect) { return effect.first->ModuleType == type; });
}

static ETargetSelect TargetOf(const std::vector<std::string>& cells, int32_t index)
{
    // A usage whose cell is absent or empty aims at the user himself, so the column may be shorter
    // than the number of usages.
    if (index >= static_cast<int32_t>(cells.size()) || cells[index].empty())
        return ETargetSelect::Self;
    int32_t type = 0;
    TryParse(cells[index], type);
    return static_cast<ETargetSelect>(type);
}

static ItemFXData ReadFx(const std::string& cell)
{
    ItemFXData fx;
    const auto pieces = Split(cell, ",");
    // A cell needs at least two pieces, as in "fx:a,position:b". With fewer the result keeps its
    // defaults, and a piece that is not a pair is passed over.
    if (pieces.size() < 2)
        return fx;
    for (const auto& piece : pieces) {
        const auto pair = Split(piece, ":");
        if (pair.size() != 2)
            continue;
        if (pair[0] == "fx")
            fx.FX_Path = pair[1];
        else if (pair[0] == "position")
            fx.PosType = BattleHelper::GetFxPositionType(pair[1]);
    }
    return fx;
}

void ItemData::RefreshEffect()
{
    const auto& row = *Config->Sheet;
    // All three tables below add to these costs. For the same trigger type a later one overwrites
    // an earlier one, in the order normal usages, successes of skill usages, extra effects.
    ChargeCostDic.Clear();

    NormalUsageEffect.Clear();
    for (const auto& [usage, keywords] : Config->NormalUsageKeywords) {
        auto& data = NormalUsageEffect[usage] = GetItemEffectData(keywords, usage->Index, EDiceResult::None);
        for (const auto& [trigger, effect] : data.Effects)
            UpdateChargeCost(trigger, effect);
    }

    SkillUsageEffects.Clear();
    for (const auto& [usage, outcomes] : Config->SkillUsageKeywordsTable) {
        // The key is a copy of the usage, while the normal usages above share the object of the
        // configuration.
        auto& list = SkillUsageEffects[Make<ItemUsageData>(*usage)];
        for (const auto& [outcome, keywords] : outcomes) {
            list.push_back(GetItemEffectData(keywords, usage->Index, outcome));
            // Only the plain success sets the price that is told; what other outcomes cost does
            // not appear in ChargeCostDic.
            if (outcome == EDiceResult::Success)
                for (const auto& [trigger, effect] : list.back().Effects)
                    UpdateChargeCost(trigger, effect);
        }
    }

    ExtraEffects.Clear();
    for (const auto& [trigger, keyword] : Config->ExtraKeywords) {
        // The order of this table matters: worn effects are remembered by their position in it, so
        // a rebuild while the item is worn has to give the same order.
        auto& effect = ExtraEffects[trigger] = keyword->CreateSkill();
        UpdateChargeCost(trigger, effect);
    }

    AttackType = static_cast<EAttackType>(row.AttackType);
    AttackEffectType = static_cast<EAttackEffectType>(row.AttackEffectType);
    DamageType = static_cast<EDamageType>(row.DamageType);
    DamageValue = DiceValueData(row.EffectValue);
    HitFx = ReadFx(row.FX_Hit);
    BeHitFx = ReadFx(row.FX_BeHit);
    TargetFx = ReadFx(row.FX_Taget);
}

ItemEffectData ItemData::GetItemEffectData(const ItemKeywords& effectTable, int32_t index, EDiceResult diceResult) const
{
    ItemEffectData data;
    data.DiceResult = diceResult;
    for (const auto& [trigger, keyword] : effectTable)
        data.Effects[trigger] = keyword->CreateSkill();
    // The target depends on the index of the usage alone, so all outcomes of one usage share it.
    data.TargetType = TargetOf(Config->Sheet->TargetType, index);
    return data;
}

void ItemData::UpdateChargeCost(const Ref<ItemTriggerData>& trigger, const Ref<BaseItemSkill>& effect)
{
    int32_t change;
    // A price is a keyword with "charge" under "other" and a negative "othervalue": "-2" is stored
    // as 2. Zero, a gain or an unreadable number is no price.
    if (effect->KeywordCfg->GetEffectParams("other") != "charge" ||
        !TryParse(effect->KeywordCfg->GetEffectParams("othervalue"), change) || change >= 0)
        return;
    // One occasion has one cost: the last that the row tells.
    for (auto& [known, cost] : ChargeCostDic)
        if (known->TriggerType == trigger->TriggerType) {
            // The first trigger stays as the key. Prices of 1 and then 3 for the same type leave
            // one entry with 3.
            cost = -change;
            return;
        }
    ChargeCostDic[trigger] = -change;
}
