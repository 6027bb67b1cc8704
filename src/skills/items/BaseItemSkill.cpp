/*
 * Runs one item effect and takes it back. Run settles the targets, asks the Check, then calls
 * OnAction here and on OtherSkill with the same use; ReverseRun does likewise through
 * OnReverseAction, but with no item and no check.
 */
#include "skills/items/BaseItemSkill.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "model/items/ItemData.h"
#include "skills/BaseKeyword.h"
#include "skills/CommonSkill.h"
#include "skills/items/BaseItemUsageCheck.h"

BaseItemSkill::BaseItemSkill() = default;
BaseItemSkill::~BaseItemSkill() = default;

void BaseItemSkill::Install(const Ref<BaseKeyword>& keywordCfg)
{
    KeywordCfg = keywordCfg;
    EffectTargetSelect = static_cast<ETargetSelect>(ParseInt(keywordCfg->GetEffectParams("effecttarget")));
}

Task<> BaseItemSkill::Run(Ref<ItemData> item, Ref<BattleRole> unit, std::vector<Ref<BattleRole>> targets)
{
    ItemSkillUse use{item, unit, BattleHelper::GetTargetsBySelectType(EffectTargetSelect, unit)};
    // The caller's targets count only when the effect's own choice finds nobody.
    if (use.Targets.empty())
        use.Targets = targets;
    Result = nullptr; // what an earlier wearer gained is not this one's to give back
    // It asks about those for whom the item was used, whomever the effect then chooses.
    if (Check && !Check->Check(item, unit, targets))
        co_return;
    co_await OnAction(use);
    // OtherSkill is called directly, not by Run, so its own Check and EffectTargetSelect play no
    // part.
    if (OtherSkill)
        co_await OtherSkill->OnAction(use);
}

Task<> BaseItemSkill::ReverseRun(Ref<BattleRole> unit, Ref<BattleRole> target)
{
    ItemSkillUse use{nullptr, unit, BattleHelper::GetTargetsBySelectType(EffectTargetSelect, unit)};
    if (use.Targets.empty())
        use.Targets = {target};
    co_await OnReverseAction(use);
    if (OtherSkill)
        co_await OtherSkill->OnReverseAction(use);
}
