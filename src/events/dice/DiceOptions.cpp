/*
 * Runs dice checks as steps of a script: open and hidden checks, sanity rolls, contests between
 * two sides, and a step that branches on a result left from before. A rolling step builds its
 * check data, waits until the shared UIDicePanel is free, rolls there and picks the next steps
 * from what the panel then holds. Open checks do this through ExploreSkillHelper, the others call
 * the panel directly. CurrentResult stays on the panel after a roll, which is how LoadDiceOption
 * can branch on it later, until another roll replaces it.
 */
#include "events/dice/DiceOptions.h"

#include "battle/dice/UIDicePanel.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/helpers/OperationViewData.h"
#include "engine/base/Log.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapUnitElement.h"
#include "model/records/HeroChange.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui_explore/talk/UIMapEventPanel.h"

REGISTER_CLASS(DiceCheckOption);
REGISTER_CLASS(DarkDiceCheckOption);

// --- Open checks ---

static ESpecialityTrigger OccasionOf(EDiceResult result)
{
    // None and unlisted values map to no trigger. Run asks after attribute checks as well as skill
    // checks, but not when the result is None.
    switch (result) {
    case EDiceResult::GreatSuccess: return ESpecialityTrigger::OnSkillDiceGreatSuccess;
    case EDiceResult::Success: return ESpecialityTrigger::OnSkillDiceSuccess;
    case EDiceResult::GreatFail: return ESpecialityTrigger::OnSkillDiceGreatFail;
    case EDiceResult::Fail: return ESpecialityTrigger::OnSkillDiceFail;
    default: return ESpecialityTrigger::None;
    }
}

// Unless one of his specialities has a say in what becomes of it.
bool DiceCheckOption::PassesWithoutDice(int32_t value) const
{
    // The bound itself passes: with PassSkillPoint 50, a value of 50 needs no dice and 49 is
    // rolled. A skill listed in the speciality table is rolled at any value.
    return NeedSkillPoint && value >= PassSkillPoint &&
           !BattleHelper::HeroData()->SpecialityCheckSkillEffectTable.Contains(CheckSkillId);
}

// What can be tried again is a check of its page, not a choice.
void DiceCheckOption::Announce(OptionViewData& button, const Ref<MapUnitElement>&) { Announce(button, 0, false); }

void DiceCheckOption::Announce(OptionViewData& button, int32_t effort, bool isDouble) const
{
    // A check on CheckExtraId alone leaves the button as it was, since only skills and attributes
    // are described here.
    if (CheckSkillId == EExploreSkill::None && CheckAttr == EHeroAttribute::None)
        return;
    auto check = Make<SkillContent>();
    check->TrackData.CheckSkill = CheckSkillId;
    // A skill hides the attribute here just as it does in Run, so the button describes the check
    // that will be rolled.
    check->TrackData.CheckAttr = CheckSkillId == EExploreSkill::None ? CheckAttr : EHeroAttribute::None;
    check->TrackData.CheckDifficulty = EDiceResult::Success;
    check->IsDouble = isDouble;
    check->CanUseLuck = CanUseLuck;
    button.OptionDes = GameHelper::GetOptionSkillDes(check, effort);
    button.IsSkillBtn = true;
    button.IsDouble = isDouble;
}

static Task<> ShowDialogue(bool isShown)
{
    // Nothing is animated when the panel is missing, not open or already in the wanted state. The
    // empty task lets callers await the call either way.
    auto panel = UIMapEventPanel::Existing();
    if (!panel || !panel->IsOpen || panel->IsShown() == isShown)
        return {};
    return isShown ? panel->OpenAnim() : panel->CloseAnim();
}

Task<> DiceCheckOption::Run(Ref<MapUnitElement> element)
{
    const auto skill = CheckSkillId;
    const auto skillId = static_cast<int32_t>(skill);
    // One of the three survives: a skill blanks the attribute, and either of them blanks the extra
    // one. HeroCheck lets an attribute overwrite the value of a skill, so handing over both would
    // roll on the wrong number.
    const auto attribute = skill == EExploreSkill::None ? CheckAttr : EHeroAttribute::None;
    const auto extra =
        skill == EExploreSkill::None && attribute == EHeroAttribute::None ? CheckExtraId : ERoleExtraAttribute::None;
    // Comes before HeroCheck reads the value, so that a change a speciality makes to it still
    // counts in this roll. A check with nothing to roll on leaves before the dialogue is hidden.
    if (skill != EExploreSkill::None)
        co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnSkillDice, skillId);
    else if (attribute == EHeroAttribute::None && extra == ERoleExtraAttribute::None)
        co_return;
    auto check = ExploreSkillHelper::HeroCheck(skill, attribute, extra);
    check.Element = element;

    co_await ShowDialogue(false);
    auto panel = UIDicePanel::Instance();
    auto result = EDiceResult::Success;
    // A pass without dice still writes its result to the panel, where LoadDiceOption looks for it.
    // Otherwise that step would branch on an older roll.
    if (PassesWithoutDice(check.CheckVaule))
        panel->CurrentResult = result;
    else
        result = co_await ExploreSkillHelper::Roll(check, IgnoreGreatResult, CanUseLuck, EDiceResult::Success);
    if (result != EDiceResult::None)
        co_await SpecialityHelper::TriggerSpeciality(OccasionOf(result), skillId);
    co_await ExploreSkillHelper::MultiBranchResult(ResultFuncs, result, element);
    // If the steps have closed the dialogue in the meantime, ShowDialogue finds it not open and
    // leaves it so.
    co_await ShowDialogue(true);
    if (result == EDiceResult::GreatSuccess)
        BattleHelper::HeroData()->SkillGrow(skill);
}

// --- Hidden checks ---

Task<> DarkDiceCheckOption::Run(Ref<MapUnitElement> element)
{
    // With IsRole the hero is rolled for and NpcKey is ignored. Otherwise the key has to name an
    // NPC on the map, as its Data is read at once.
    auto role = IsRole ? Ref<RoleData>(BattleHelper::HeroData()) : BattleHelper::MapContent()->GetNpcRole(NpcKey)->Data;
    CheckDiceData check;
    check.UserId = check.TargeId = role->Id;
    check.IsDarkDice = true;
    // Sets type, id, name and value together, so that the four describe the same thing. Of skill,
    // attribute and CheckDialogSkill, the first that is set wins.
    auto rollOn = [&](EDiceValueType type, auto id, std::string name, int32_t value) {
        check.RollType = type;
        check.RollId = static_cast<int32_t>(id);
        check.TypeName = std::move(name);
        check.CheckVaule = value;
    };
    if (CheckSkill != EExploreSkill::None)
        rollOn(EDiceValueType::Skill, CheckSkill, BattleHelper::GetLocalization(CheckSkill),
               BattleHelper::GetSkillVaule(CheckSkill, role));
    else if (CheckAttr != EHeroAttribute::None)
        rollOn(EDiceValueType::Attr, CheckAttr, BattleHelper::GetLocalization(CheckAttr, true),
               BattleHelper::GetAttrVaule(CheckAttr, role));
    else if (CheckDialogSkill != ERoleExtraAttribute::None)
        rollOn(EDiceValueType::ExtraAttr, CheckDialogSkill, BattleHelper::GetLocalization(CheckDialogSkill),
               BattleHelper::GetExtraVaule(CheckDialogSkill, role));
    else
        Log::Error("错误的检定数据");
    // Leaves before the panel is touched, so no dice are shown and this step doesn't change
    // CurrentResult.
    if (CheckDifficulty == EDiceResult::None)
        co_return co_await BattleHelper::TriggerOpts(SuccessOpts, element);

    auto panel = UIDicePanel::Instance();
    co_await panel->UntilFree();
    // EDiceType serves as an offset: DarkNotBigFail is 2, so it becomes the show type two after
    // DarkDiceNone. The hidden show types have to stay consecutive and in the order of EDiceType.
    const auto first = static_cast<int>(EDiceShowType::DarkDiceNone);
    co_await panel->Roll(static_cast<EDiceShowType>(first + static_cast<int>(EType)), check, IsLoop, CheckDifficulty, -1);
    co_await BattleHelper::TriggerOpts(panel->IsCheckVec ? SuccessOpts : FailOpts, element);
}

namespace {

// --- Sanity ---

class SanCheckOption final : public BaseOption
{
    // What it costs; dice or numbers.
    std::string SuccessValue;
    std::string FailValue;
    FIELDS(BaseOption, SuccessValue, FailValue)

    Task<> Run(Ref<MapUnitElement>) override
    {
        constexpr auto sanity = ERoleExtraAttribute::CurrentSan;
        auto check = BattleHelper::GetDiceData(nullptr, EExploreSkill::None, EHeroAttribute::None, sanity);
        check.TypeName = Localized("common_sancheck_name");
        auto panel = UIDicePanel::Instance();
        co_await panel->UntilFree();
        // Set only once the panel is free, or the texts would land on it while another roll still
        // holds it.
        panel->SetSanCheckText(SuccessValue, FailValue);
        co_await panel->Roll(EDiceShowType::NotBigAll, check, false, EDiceResult::Success, -1);
        const auto result = panel->CurrentResult;
        // Only the two plain outcomes have a cost. Anything else, None included, is reported and
        // takes no sanity.
        if (result != EDiceResult::Success && result != EDiceResult::Fail)
            GameHelper::MyDebug("错误的SanCheck结果", 1);
        else
            co_await Lose(result == EDiceResult::Success ? SuccessValue : FailValue);
    }

    // An empty cost changes nothing. Otherwise the text is turned into a number and negated,
    // because Apply takes a change: a cost that comes to 3 is applied as -3.
    Task<> Lose(std::string loss)
    {
        if (loss.empty())
            return {};
        return HeroChange::Apply(ERoleExtraAttribute::CurrentSan, -DiceValueData(loss).GetValue(), loss);
    }
};
REGISTER_CLASS(SanCheckOption);

// --- What came of the last check ---

class LoadDiceOption final : public BaseOption
{
    ResultFuncTable ResultFuncs;
    FIELDS(BaseOption, ResultFuncs)

    // Not as after a check: nobody rolled, and that is no failure.
    Task<> Run(Ref<MapUnitElement> element) override
    {
        const auto result = UIDicePanel::Instance()->CurrentResult;
        auto* steps = ResultFuncs.Find(result);
        // Without an entry of its own, a result falls back by its place in EDiceResult: values up
        // to Success take the Success steps, later ones the Fail steps. Reordering that enum would
        // change the branch.
        if (!steps)
            steps = ResultFuncs.Find(result <= EDiceResult::Success ? EDiceResult::Success : EDiceResult::Fail);
        return steps ? MapEventHelper::RunSteps(*steps, element) : Task<>();
    }
};
REGISTER_CLASS(LoadDiceOption);

// --- One against another ---

class SkillCompareOption final : public BaseOption
{
    struct CompareData
    {
        bool IsHero = false;
        EExploreSkill SkillType = EExploreSkill::None;
        ERoleExtraAttribute ExtraAttribute = ERoleExtraAttribute::None;
        EHeroAttribute Attribute = EHeroAttribute::None;
        bool SetTarNpc = false;
        std::string TarNpcKey;
        RECORD_FIELDS(IsHero, SkillType, ExtraAttribute, Attribute, SetTarNpc, TarNpcKey)

        CheckDiceData Check(const Ref<MapUnitElement>& element) const
        {
            if (IsHero)
                return BattleHelper::GetDiceData(BattleHelper::HeroInfo(), SkillType, Attribute, ExtraAttribute);
            // The side is the NPC named by TarNpcKey if SetTarNpc is on, or else the one on the
            // element that the script runs on. If nobody is there, the exception ends the step
            // before any dice appear.
            auto npc = SetTarNpc ? BattleHelper::GetTarNpcModel(TarNpcKey) : element->Npc();
            if (!npc || !npc->Role)
                throw MissingObject("nobody takes this side of the contest: " + TarNpcKey);
            return BattleHelper::GetDiceData(npc->Role, SkillType, Attribute, ExtraAttribute);
        }
    };
    bool IsDark = false;
    EDarkType DarkType = EDarkType::None;
    bool IsLoop = false;
    CompareData AtkData, DefData;
    std::vector<Ref<BaseOption>> SucOpt, FailOpt;
    FIELDS(BaseOption, IsDark, DarkType, IsLoop, AtkData, DefData, SucOpt, FailOpt)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // Check may ask the element for its NPC, so a null element has to be stopped first.
        // Neither list of options runs then.
        if (!element)
            co_return;
        auto attack = AtkData.Check(element), defence = DefData.Check(element);
        // Each side names the other as its target, so both checks must be built before either id
        // can be filled in.
        attack.TargeId = defence.UserId;
        defence.TargeId = attack.UserId;
        attack.IsDarkDice = defence.IsDarkDice = IsDark;
        auto panel = UIDicePanel::Instance();
        co_await panel->UntilFree();
        // DarkType counts only in a hidden contest; an open one passes None whatever the field
        // says.
        co_await panel->RollSkill(IsDark ? EDiceShowType::DarkSkill : EDiceShowType::SkillDice, attack, defence, IsLoop,
                                  IsDark ? DarkType : EDarkType::None, -1, -1);
        co_await BattleHelper::TriggerOpts(panel->IsCombatVec ? SucOpt : FailOpt, element);
    }
};
REGISTER_CLASS(SkillCompareOption);

} // namespace
