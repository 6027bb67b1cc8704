/*
 * Rolls the check of a judged tag and runs the author's steps for its outcome. The constructor
 * looks up the family's row in a fixed table, and that row then governs luck, dice, learning and
 * the treatment of great outcomes. Use is the plain course, Roll followed by TriggerOption;
 * families with more to do call the two themselves and act in between. TagHelper holds what works
 * without a row: simple checks, the wait for the shared dice panel, and the question whether any
 * strength is left.
 */
#include "tags/JudgeTagConfig.h"

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

#include <stdexcept>

namespace {

// Which steps run after a great outcome: those of the plain one; its own, even if there are none; its own, or else
// those of the plain one.
enum class EGreat { Plain, Own, OwnOrPlain };

// Bits, to be combined in one number. UsesLuck | Teaches | Mild is 1 + 2 + 8 = 11; 11 & 4 is 0, so
// such a family rolls without OwnDice. A new trait needs the next free power of two.
enum ETraits {
    UsesLuck = 1, // another roll can be bought
    Teaches = 2,  // by a great success
    OwnDice = 4,  // those count that the investigator has for the skill
    Mild = 8      // there is no great failure
};

} // namespace

// One row of the table. It stands outside the unnamed namespace because the header declares it for
// the reference that each tag keeps.
struct JudgedFamily
{
    EMapTag Tag;
    const char* Name; // of the button
    EExploreSkill Skill;
    EGreat Great;
    int Traits;

    bool Has(ETraits trait) const { return Traits & trait; }
};

using enum EExploreSkill;
// clang-format off
static constexpr JudgedFamily Families[] = {
    {EMapTag::Audio,       "common_tags_name_audio",   Listen,        EGreat::Plain,      UsesLuck | Teaches | Mild},
    {EMapTag::Data,        "common_tags_name_data",    Read,          EGreat::Plain,      UsesLuck | Teaches | Mild},
    {EMapTag::Scout,       "common_xingdong_02",       Scout,         EGreat::Plain,      UsesLuck | Teaches | OwnDice},
    {EMapTag::Lock,        "common_door_unlock",       SleightOfHand, EGreat::Plain,      UsesLuck | Teaches | OwnDice},
    {EMapTag::Repair,      "common_tags_name_repair",  SleightOfHand, EGreat::Own,        UsesLuck | Teaches | OwnDice},
    {EMapTag::Healthy,     "common_tags_name_healthy", Medicine,      EGreat::Own,        UsesLuck | OwnDice},
    {EMapTag::Steal,       "common_tags_des_steal",    Snatch,        EGreat::Own,        UsesLuck | Teaches},
    {EMapTag::Stealth,     "common_tags_name_stealth", Stealth,       EGreat::OwnOrPlain, UsesLuck | OwnDice},
    {EMapTag::Move,        "common_tags_name_move",    Motion,        EGreat::OwnOrPlain, Teaches | OwnDice},
    {EMapTag::Occultism,   "common_tags_name_occulet", Occultism,     EGreat::Plain,      Teaches | OwnDice},
    {EMapTag::Negotiation, "common_tags_name_talk",    Persuade,      EGreat::Plain,      Teaches | OwnDice},
};
// clang-format on

static const JudgedFamily& FamilyOf(EMapTag tag)
{
    // The result refers into the static table, so the reference kept in _family stays valid as
    // long as the program runs. A tag without a row, such as EMapTag::Storage, throws as soon as
    // its config is constructed.
    for (auto& family : Families)
        if (family.Tag == tag)
            return family;
    throw std::logic_error("a tag without a row among the judged ones");
}

JudgeTagConfig::JudgeTagConfig(EMapTag tag) : JudgeTagConfig(FamilyOf(tag)) {}

JudgeTagConfig::JudgeTagConfig(const JudgedFamily& family)
    : BaseTagConfig(family.Name, family.Skill, family.Has(UsesLuck)), _family(family)
{
}

Task<> JudgeTagConfig::TriggerOption(EDiceResult result, Ref<MapUnitElement> element) const
{
    // For a GreatFail with an empty CreatFailOpt, Stealth (OwnOrPlain) runs FailOpt, while Repair
    // (Own) keeps to the empty list and nothing happens. Scout (Plain) runs FailOpt even if
    // CreatFailOpt has steps. The lambda returns a reference, so the chosen list isn't copied.
    auto choose = [this](auto& plain, auto& great) -> auto& {
        const bool isOwn = _family.Great == EGreat::Own || (_family.Great == EGreat::OwnOrPlain && !great.empty());
        return isOwn ? great : plain;
    };
    switch (result) {
    case EDiceResult::GreatSuccess: return BattleHelper::TriggerOpts(choose(SucOpt, CreatSucOpt), std::move(element));
    case EDiceResult::Success: return BattleHelper::TriggerOpts(SucOpt, std::move(element));
    case EDiceResult::Fail: return BattleHelper::TriggerOpts(FailOpt, std::move(element));
    case EDiceResult::GreatFail: return BattleHelper::TriggerOpts(choose(FailOpt, CreatFailOpt), std::move(element));
    // Any other result, such as one without a decision, runs no steps.
    default: return {};
    }
}

Task<EDiceResult> JudgeTagConfig::Roll()
{
    using BattleHelper::GetDiceData;
    // OwnDice takes the data as GetDiceData fills them; the others go through PlainCheck, which
    // clears the source and makes the investigator his own target.
    auto check = _family.Has(OwnDice) ? GetDiceData(nullptr, _family.Skill, EHeroAttribute::None, ERoleExtraAttribute::None)
                                      : TagHelper::PlainCheck(_family.Skill);
    const auto marks = _family.Has(Mild) ? EDiceShowType::NotBigFail : EDiceShowType::None;
    // Needed is virtual: a family can raise what the panel asks for, as MoveTagConfig does.
    const auto result = co_await TagHelper::Roll(check, _family.Has(UsesLuck), marks, Needed());
    // The skill grows after the panel is done, and thus before the caller runs any steps.
    if (result == EDiceResult::GreatSuccess && _family.Has(Teaches))
        BattleHelper::HeroData()->SkillGrow(_family.Skill);
    co_return result;
}

Task<BaseTagConfig::EMenu> JudgeTagConfig::Use(Ref<MapUnitElement> element)
{
    const auto result = co_await Roll();
    co_await TriggerOption(result, element);
    co_return EMenu::AsAuthored;
}

// --- The investigator ---

CheckDiceData TagHelper::PlainCheck(EExploreSkill skill, EHeroAttribute attribute)
{
    auto check = BattleHelper::GetDiceData(nullptr, skill, attribute, ERoleExtraAttribute::None);
    check.Source = nullptr;
    check.TargeId = check.UserId;
    return check;
}

Task<EDiceResult> TagHelper::Roll(CheckDiceData check, bool canUseLuck, EDiceShowType marks, EDiceResult needed)
{
    auto panel = UIDicePanel::Instance();
    // All checks share one panel. Without this wait a roll could begin while another is still
    // being shown.
    co_await panel->UntilFree();
    co_await panel->Roll(marks, std::move(check), canUseLuck, needed, -1);
    // Read directly after the roll, since the next one on this panel replaces it.
    co_return panel->CurrentResult;
}

bool TagHelper::CheckPowerCanUse() { return BattleHelper::GetExtraVaule(ERoleExtraAttribute::StagePower) > 0; }

Task<bool> TagHelper::AskForPower(Ref<MapUnitElement> element)
{
    if (CheckPowerCanUse())
        co_return true;
    co_await UIMsgHintPanel::Instance()->ShowPopup("common_tag_consumepower_tips", false);
    // The hint has been closed by now. The new offer is not awaited, so the caller gets its false
    // at once and can end its own flow.
    Forget(UIOptionOperationPanel::Instance()->OfferAgain(std::move(element)));
    co_return false;
}
