/*
 * Carries one buff through its life on a role. Install, or Reload after a load, expands the shared
 * config into effects, triggers and rules for ending. TriggerBuffEffect then picks a group for an
 * occasion and runs those of its effects that fit the place, while TriggerBuffReverseEffect undoes
 * all groups. ChangeLayer feeds new layers into the first of these and hands the buff to
 * BuffHelper::RemoveBuff, which calls the second, once no layers are left. Applied is keyed by the
 * number that each effect gets in RefreshEffect.
 */
#include "skills/buffs/BuffData.h"

#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/ConfigureFactory.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "map/people/RoleModel.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/CommonSkill.h"
#include "skills/buffs/BaseBuffSkill.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/buffs/BuffResFactory.h"
#include "ui_battle/UIBattlePanel.h"

REGISTER_CLASS(BuffData);

BuffData::BuffData() = default;
BuffData::~BuffData() = default;

// --- What it is ---

// An injury is called after the part that it is about.
static const BodyDisableInfluenceData* InjuryOf(const BuffData& buff)
{
    auto& injuries = ConfigureFactory::Instance()->BodyDisableInfluences;
    auto found = std::ranges::find(injuries, buff.BodyInjuryType, &BodyDisableInfluenceData::Type);
    return found == injuries.end() ? nullptr : &*found;
}

// All injuries share one buff id, so their text comes from the entry for the hurt part instead of
// the config. It is empty if there is no such entry, or no config for another buff.
std::string BuffData::Name() const
{
    if (Id != GameConstants::BODYINJURY_BUFF_ID)
        return Config ? Localized(Config->Sheet->BuffName) : "";
    auto* injury = InjuryOf(*this);
    return injury ? Localized(injury->Name) : "";
}

std::string BuffData::Description() const
{
    if (Id != GameConstants::BODYINJURY_BUFF_ID)
        return Config ? Localized(Config->Sheet->BuffDesc) : "";
    auto* injury = InjuryOf(*this);
    return injury ? Localized(injury->Des) : "";
}

Ref<Sprite> BuffData::Icon() const
{
    return Config ? Resources::Load<Sprite>("UI/Textures/Icon/Buff/" + Config->Sheet->BuffIcon) : nullptr;
}

// A buff without a config counts as hidden.
bool BuffData::IsHide() const { return !Config || Config->Sheet->IsHide == 1; }

// Null leaves the buff as it was. The layers start at 0 because BuffHelper::AddBuff adds them
// afterwards through ChangeLayer, which also wakes the effects that wait for new layers.
void BuffData::Install(const Ref<BuffConfig>& config)
{
    if (!config)
        return;
    Config = config;
    Id = config->Id;
    CurLayer = 0;
    Active = true;
    OverlayType = static_cast<EBuffOverlyingType>(config->Sheet->OverlayType);
    RefreshEffect();
}

// Unlike Install, this keeps the layers, Active and Applied as they are, for they came from the
// save. The effects are numbered anew, and an unchanged row gives them the same numbers, so
// Applied still fits.
Task<> BuffData::Reload(Ref<BattleRole> target)
{
    Config = ResManager::Instance()->BuffFactory->GetConfig(Id);
    // RefreshEffect reads Config without asking, so it must not be reached without one.
    if (!Config) {
        Log::Error("buff不存在：" + ToText(Id));
        co_return;
    }
    RefreshEffect();
    co_await ReloadBuffFx(target);
}

// --- From its row ---

static EBuffTriggerType TriggerOf(const BaseKeyword& keyword)
{
    auto trigger = EBuffTriggerType::None;
    ParseEnum(keyword.GetEffectParams("trigger"), trigger);
    return trigger;
}

// One "id" serves three kinds of check. For "attr", 12 becomes an EHeroAttribute and 100 or more
// an ERoleExtraAttribute; for "skill" it is an EExploreSkill. Without a "check", or with another
// word in it, all three stay None and the buff ends without a roll.
static BuffDismissData ReadDismiss(const BaseKeyword& keyword)
{
    BuffDismissData dismiss;
    dismiss.TriggerType = TriggerOf(keyword);
    dismiss.TriggerParam = keyword.GetEffectParams("triggerparam");
    if (!keyword.HaveEffectParams("check"))
        return dismiss;
    const std::string check = keyword.GetEffectParams("check");
    const int32_t id = ParseInt(keyword.GetEffectParams("id"));
    if (check == "skill")
        dismiss.Skill = static_cast<EExploreSkill>(id);
    else if (check == "attr" && id < 100)
        dismiss.Attribute = static_cast<EHeroAttribute>(id);
    else if (check == "attr")
        dismiss.ExtraAttr = static_cast<ERoleExtraAttribute>(id);
    return dismiss;
}

void BuffData::RefreshEffect()
{
    Effects.Clear();
    // The number runs on through all groups, places and additional effects of the buff. If the
    // first keyword has an additional effect, the two get 0 and 1, and the next keyword gets 2.
    // Effects find their entries in Applied by it, so reordering the cells of a row changes what a
    // saved entry belongs to.
    int32_t number = 0;
    for (auto& [group, modules] : Config->BuffEffects)
        for (auto& [module, keywords] : modules) {
            BuffEffectData effects{module, {}};
            for (auto& keyword : keywords) {
                auto skill = keyword->CreateSkill();
                for (auto* part = skill.Raw(); part; part = part->OtherEffect.Raw())
                    part->Index = number++;
                effects.Skills.push_back(skill);
            }
            Effects[group].push_back(std::move(effects));
        }
    Triggers.Clear();
    for (auto& [group, modules] : Config->BuffTriggers)
        for (auto& [module, keyword] : modules)
            Triggers[group].push_back({module, TriggerOf(*keyword), keyword->GetEffectParams("triggerparam")});
    Dismiss.Clear();
    for (auto& [module, keyword] : Config->BuffDismissTriggers)
        Dismiss[module] = ReadDismiss(*keyword);

    // The cell is a list such as "fx:A/B,position:C,showtime:effective", which gives the path
    // "A/B" and the name "B". Pieces that aren't exactly a key and a value are skipped. Any
    // "showtime" other than "effective" means Stable.
    for (const auto& piece : Split(Config->Sheet->FX, ",")) {
        const auto pair = Split(piece, ":");
        if (pair.size() != 2)
            continue;
        if (pair[0] == "fx") {
            FX_Path = pair[1];
            // Without a slash rfind gives npos, and adding 1 wraps around to 0, so the whole path
            // becomes the name.
            FX_Name = FX_Path.substr(FX_Path.rfind('/') + 1);
        } else if (pair[0] == "position")
            FXPosType = BattleHelper::GetFxPositionType(pair[1]);
        else if (pair[0] == "showtime")
            FXPlayType = pair[1] == "effective" ? EBuffFXPlayType::Effective : EBuffFXPlayType::Stable;
        else if (pair[0] == "anim")
            FX_Anim = pair[1];
    }
}

// Only a Stable effect is started again here. An Effective one plays in TriggerBuffEffect, when
// its group works.
Task<> BuffData::ReloadBuffFx(Ref<BattleRole> target)
{
    auto model = target ? target->Model.Lock() : nullptr;
    if (!model)
        co_return;
    if (!FX_Path.empty() && FXPlayType == EBuffFXPlayType::Stable)
        Forget(model->PlayFx(FX_Path, true, FXPosType));
    if (Id == GameConstants::COMA_BUFF_ID)
        Forget(model->ShowComaTip());
}

// --- What it does ---

// What is made for any place works everywhere; what happens nowhere in particular wakes only that.
static bool IsSatisfied(ESkillModuleType check, ESkillModuleType target)
{
    return check == target || check == ESkillModuleType::Any;
}

// 0 if no group waits for this.
static int32_t ChooseGroup(const BuffData& buff, ESkillModuleType module, EBuffTriggerType type)
{
    // BuffResFactory numbers the groups from 1, so 0 can't be mistaken for one. The first fitting
    // trigger decides, and later groups that wait for the same occasion are not looked at.
    for (auto& [group, triggers] : buff.Triggers)
        for (auto& trigger : triggers)
            if (trigger.TriggerType == type && IsSatisfied(trigger.ModuleType, module))
                return group;
    return 0;
}

// The place is asked twice: once to choose the group, then for each of its effects. If a trigger
// for Any chooses a group that has effects for Battle and for Any, only the latter run on the map.
Task<> BuffData::TriggerBuffEffect(Ref<BattleRole> role, ESkillModuleType moduleType, EBuffTriggerType triggerType,
                                   std::string param)
{
    // An effect may remove this buff from the role while it is awaited; this reference keeps the
    // object alive until the end.
    const Ref<BuffData> self(this);
    const int32_t group = ChooseGroup(*this, moduleType, triggerType);
    if (group == 0)
        co_return;
    auto fight = BattleHelper::FightContent();
    const bool isRound = triggerType == EBuffTriggerType::RoundStart || triggerType == EBuffTriggerType::RoundEnd;
    if (fight) {
        // Logged before the effects run, so that the buff's entry comes ahead of whatever they log
        // themselves.
        fight->LogRecorder->AddBuffEffectLog(role, self);
        if (isRound) {
            fight->LogRecorder->SetRoleActionPeriod(true);
            co_await UIBattlePanel::Instance()->UpdateBattleMessageAfterActionEnd();
        }
    }
    for (const auto& effects : Effects.ValueOr(group, {}))
        if (IsSatisfied(effects.ModuleType, moduleType))
            for (const auto& skill : effects.Skills)
                if (std::ranges::count(role->Data->BuffList, self) > 0) // one of them may have ended it
                    co_await skill->Run(self, role, param);
    // Played once after the effects, and not waited for. The Stable occasion is left out, since it
    // comes when the buff is added and not when something wakes it.
    if (auto model = role->Model.Lock(); model && triggerType != EBuffTriggerType::Stable && !FX_Path.empty() &&
                                         FXPlayType == EBuffFXPlayType::Effective && Effects.Contains(group))
        Forget(model->PlayFx(FX_Path, false, FXPosType));
    co_await BattleHelper::ShowBattleLog();
    // The period stays open until the log has been shown, and is closed only if it was opened
    // above.
    if (fight && isRound)
        fight->LogRecorder->SetRoleActionPeriod(false);
}

// Nothing records which groups have worked, so every effect of every group is asked to undo
// itself. A reverse action must therefore cope with never having run.
Task<> BuffData::TriggerBuffReverseEffect(Ref<BattleRole> role)
{
    // A copy, so that the loop stays valid across the awaits even if the effects are built anew
    // meanwhile.
    const auto groups = Effects;
    for (const auto& [group, places] : groups)
        for (const auto& effects : places)
            for (const auto& skill : effects.Skills)
                co_await skill->ReverseRun(Ref<BuffData>(this), role, "");
}

// --- How it ends ---

// What the role rolls to shake it off. A skill that he lacks is no check, and nothing comes of it.
static Ref<DiceResultData> CheckFor(const BuffDismissData& dismiss, const Ref<BattleRole>& role)
{
    auto dice = Make<DiceResultData>();
    dice->Role = role;
    auto& data = *role->Data;
    // A skill goes before an attribute, and an attribute before an extra one. If the role lacks
    // the skill, CheckType isn't set, which ShakesOff takes as a failure.
    if (dismiss.Skill != EExploreSkill::None) {
        if (auto skill = data.FindSkill(dismiss.Skill)) {
            dice->CheckName = skill->Name();
            dice->CheckValue = skill->Value();
            dice->CheckType = EDiceValueType::Skill;
            dice->CheckId = static_cast<int32_t>(dismiss.Skill);
        }
    } else if (dismiss.Attribute != EHeroAttribute::None) {
        dice->CheckName = BattleHelper::GetLocalization(dismiss.Attribute, true);
        dice->CheckValue = data.Attribute.GetValue(dismiss.Attribute);
        dice->CheckType = EDiceValueType::Attr;
        dice->CheckId = static_cast<int32_t>(dismiss.Attribute);
    } else {
        dice->CheckName = BattleHelper::GetLocalization(dismiss.ExtraAttr);
        dice->CheckValue = data.GetRoleExtraAttrValue(dismiss.ExtraAttr);
        dice->CheckType = EDiceValueType::ExtraAttr;
        dice->CheckId = static_cast<int32_t>(dismiss.ExtraAttr);
    }
    return dice;
}

static Task<bool> ShakesOff(BuffDismissData dismiss, Ref<BattleRole> role)
{
    // A rule that names nothing to roll for succeeds at once: the occasion alone ends the buff.
    if (dismiss.Skill == EExploreSkill::None && dismiss.Attribute == EHeroAttribute::None &&
        dismiss.ExtraAttr == ERoleExtraAttribute::None)
        co_return true;
    auto dice = CheckFor(dismiss, role);
    if (dice->CheckType == EDiceValueType::None)
        co_return false;
    // A battle shows the roll in its own panel and leaves the result in the dice data. Elsewhere
    // the dice panel rolls, and the result has to be read from the panel after the wait.
    if (BattleHelper::IsInBattle()) {
        co_await UIBattlePanel::Instance()->ShowRoleSkillDice({dice}, false);
        co_return dice->IsSuccess();
    }
    CheckDiceData check;
    check.TypeName = dice->CheckName;
    check.CheckVaule = dice->CheckValue;
    check.RollType = dice->CheckType;
    check.RollId = dice->CheckId;
    check.Source = role;
    // The role rolls against his own state, so he is both the one who acts and the target.
    check.UserId = check.TargeId = role->Data->Id;
    auto panel = UIDicePanel::Instance();
    co_await panel->Roll(EDiceShowType::None, check, true, EDiceResult::Success, -1);
    co_return BattleHelper::IsSuccess(panel->CurrentResult);
}

// A failed roll does not end the search. With one rule for Battle and one for Any on the same
// occasion, a role in battle may roll twice, and one success is enough. The later conditions are
// tested only if the earlier ones hold, so no dice are rolled for a rule that doesn't fit.
Task<bool> BuffData::TriggerDismissData(Ref<BattleRole> role, ESkillModuleType moduleType, EBuffTriggerType triggerType)
{
    const auto rules = Dismiss;
    for (const auto& [module, dismiss] : rules)
        if (dismiss.TriggerType == triggerType && IsSatisfied(module, moduleType) && co_await ShakesOff(dismiss, role))
            co_return true;
    co_return false;
}

// The change may be negative. Going from 3 layers by -1 leaves 2 and still triggers LayerAdded, so
// an effect that depends on the number of layers can adjust itself downwards too. Going from 2 by
// -2 removes the buff with CurLayer still at 2.
Task<> BuffData::ChangeLayer(Ref<BattleRole> role, int32_t layer)
{
    // The last ones are still there when its effects are undone, for some count them.
    if (CurLayer + layer <= 0)
        co_return co_await BuffHelper::RemoveBuff(role, Id);
    CurLayer += layer;
    co_await TriggerBuffEffect(role, BuffHelper::CurrentModule(), EBuffTriggerType::LayerAdded, "");
    BuffHelper::FreshShown(role);
}

// What isn't listed here, such as the effects and triggers, is rebuilt by Reload from Id. Applied
// has to be listed, for it can't be derived from the row.
RECORD_FIELDS_OF(BuffData, Id, OverlayType, BuffType, CurLayer, Active, BodyInjuryType, Applied)
