#include "tags/JudgeTagConfig.h"

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"
#include "ui/messages/UIMsgHintPanel.h"

#include <stdexcept>

// Which steps run after a great outcome.
enum class EGreat
{
    Plain,    // those of the plain one
    Own,      // its own, even if there are none
    OwnOrPlain // its own, or else those of the plain one
};

struct JudgedFamily
{
    EMapTag Tag;
    const char* Name; // of the button
    EExploreSkill Skill;
    EGreat Great;
    bool CanUseLuck;
    bool Learns = true;      // from a great success
    bool HasOwnDice = true;  // those that the investigator has for the skill count
    EDiceShowType Marks = EDiceShowType::None;
};

using enum EExploreSkill;
static constexpr JudgedFamily Families[] = {
    // tag                 button                      skill          great outcomes       luck   learns own dice
    {EMapTag::Audio,       "common_tags_name_audio",   Listen,        EGreat::Plain,       true,  true,  false, EDiceShowType::NotBigFail},
    {EMapTag::Data,        "common_tags_name_data",    Read,          EGreat::Plain,       true,  true,  false, EDiceShowType::NotBigFail},
    {EMapTag::Scout,       "common_xingdong_02",       Scout,         EGreat::Plain,       true},
    {EMapTag::Lock,        "common_door_unlock",       SleightOfHand, EGreat::Plain,       true},
    {EMapTag::Occultism,   "common_tags_name_occulet", Occultism,     EGreat::Plain,       false},
    {EMapTag::Negotiation, "common_tags_name_talk",    Persuade,      EGreat::Plain,       false},
    {EMapTag::Repair,      "common_tags_name_repair",  SleightOfHand, EGreat::Own,         true},
    {EMapTag::Healthy,     "common_tags_name_healthy", Medicine,      EGreat::Own,         true,  false},
    {EMapTag::Steal,       "common_tags_des_steal",    Snatch,        EGreat::Own,         true,  true,  false},
    {EMapTag::Stealth,     "common_tags_name_stealth", Stealth,       EGreat::OwnOrPlain,  true,  false},
    {EMapTag::Move,        "common_tags_name_move",    Motion,        EGreat::OwnOrPlain,  false},
};

static const JudgedFamily& FamilyOf(EMapTag tag)
{
    for (auto& family : Families)
        if (family.Tag == tag)
            return family;
    throw std::logic_error("a tag without a row among the judged ones");
}

JudgeTagConfig::JudgeTagConfig(EMapTag tag) : JudgeTagConfig(FamilyOf(tag)) {}

JudgeTagConfig::JudgeTagConfig(const JudgedFamily& family)
    : BaseTagConfig(family.Name, family.Skill, family.CanUseLuck), _family(family)
{
}

Task<> JudgeTagConfig::TriggerOption(EDiceResult result, Ref<MapUnitElement> element) const
{
    auto choose = [this](auto& plain, auto& great) -> auto& {
        const bool isOwn = _family.Great == EGreat::Own || (_family.Great == EGreat::OwnOrPlain && !great.empty());
        return isOwn ? great : plain;
    };
    switch (result) {
    case EDiceResult::GreatSuccess: return BattleHelper::TriggerOpts(choose(SucOpt, CreatSucOpt), std::move(element));
    case EDiceResult::Success: return BattleHelper::TriggerOpts(SucOpt, std::move(element));
    case EDiceResult::Fail: return BattleHelper::TriggerOpts(FailOpt, std::move(element));
    case EDiceResult::GreatFail: return BattleHelper::TriggerOpts(choose(FailOpt, CreatFailOpt), std::move(element));
    default: return {};
    }
}

Task<EDiceResult> JudgeTagConfig::Roll()
{
    auto check = _family.HasOwnDice ? BattleHelper::GetDiceData(nullptr, _family.Skill, EHeroAttribute::None,
                                                                ERoleExtraAttribute::None)
                                    : TagHelper::PlainCheck(_family.Skill);
    const auto result = co_await TagHelper::Roll(check, _family.CanUseLuck, _family.Marks);
    if (result == EDiceResult::GreatSuccess && _family.Learns)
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

Task<EDiceResult> TagHelper::Roll(CheckDiceData check, bool canUseLuck, EDiceShowType marks)
{
    auto panel = UIDicePanel::Instance();
    co_await panel->Roll(marks, std::move(check), canUseLuck, EDiceResult::Success, -1);
    co_return panel->CurrentResult;
}

bool TagHelper::CheckPowerCanUse()
{
    return BattleHelper::GetExtraVaule(ERoleExtraAttribute::StagePower) > 0;
}

Task<> TagHelper::ShowPowerTips() { return UIMsgHintPanel::Instance()->ShowPopup("common_tag_consumepower_tips", false); }
