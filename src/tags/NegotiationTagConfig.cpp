/*
 * Lets the investigator win over a person by one of four approaches, each a contest between his
 * skill and an attribute of the other. The tag's own button just tells the introduction; TagOver
 * then lists the approaches not yet tried, and Try plays the chosen one. A lost try comes back to
 * that list, while a win or a disaster leads on to the unit's other options. Two kinds of record
 * keep this apart: one for each approach tried, and the tag's own, which is written on a win.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "services/LocalizationManager.h"
#include "story/UINarratorPanel.h"
#include "tags/JudgeTagConfig.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

namespace {

Task<> Narrate(std::string key) { return UINarratorPanel::Instance()->Open(std::move(key), nullptr, ESpeakerRole::None); }

void LetHeroGo()
{
    if (auto hero = BattleHelper::MapHero())
        hero->CurrentPlayerState = EPlayerState::None;
}

// Winning somebody over. There are four ways to try it, each once, until one works or one goes badly wrong.
class NegotiationTagConfig final : public JudgeTagConfig
{
public:
    NegotiationTagConfig() : JudgeTagConfig(EMapTag::Negotiation) {}

    std::string NpcDesKey;
    std::string SucKey, FailKey;
    // When it goes badly wrong.
    std::string CharmFailKey, CowFailKey, CajoleFailKey, PersuadeFailKey;
    FIELDS(JudgeTagConfig, NpcDesKey, SucKey, FailKey, CharmFailKey, CowFailKey, CajoleFailKey, PersuadeFailKey)

    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        // Once all four approaches are used up the button disappears, even if nobody was won over.
        const bool isLeft = std::ranges::any_of(Approaches, [&](auto& each) { return !IsUsed(each, element); });
        auto button = isLeft && element && element->Npc() ? GetOptionViewData(element) : std::nullopt;
        // Without a Callback the description is the alert hint and has to stay. Otherwise just the
        // author's own text is kept.
        if (button && button->Callback) // each of the four ways tells of its own check
            button->OptionDes = {"", "", button->OptionDes.OtherDes};
        return button;
    }

protected:
    struct Approach
    {
        const char* Name; // of its button, and of its record
        EExploreSkill Skill;
        EHeroAttribute Against;
        // Points to the field with the text for a disaster, so that the shared table can name it
        // while each config supplies its own.
        std::string NegotiationTagConfig::* Disaster;
    };
    static const Approach Approaches[4];

    // The button's name is part of the key in saves: changing it makes tried approaches available
    // again, while reordering the table does no harm.
    std::string KeyOf(const Approach& approach) const { return RecordKey() + "_" + approach.Name; }
    bool IsUsed(const Approach& approach, const Ref<MapUnitElement>& element) const
    {
        // Kept for the unit in any case; SaveToWorld affects the tag's own record alone.
        return bool(RecordHelper::LoadRecord(KeyOf(approach), ERecordType::Element, element));
    }

    // Only who is won over has been dealt with.
    void SaveUseRecord(const Ref<MapUnitElement>&) override {}

    Task<EMenu> Use(Ref<MapUnitElement>) override
    {
        // TagRun's scene covers this text and has ended when TagOver shows the approaches.
        co_await Narrate(NpcDesKey);
        co_return EMenu::AsAuthored;
    }

    // A shelf doesn't bargain, but whoever stands behind it.
    static Ref<MapUnitElement> Partner(const Ref<MapUnitElement>& element)
    {
        // With the shop open and a unit that is no person, the talk goes to whoever the hero has
        // last turned to as his trigger element. That may be nobody, which TagOver handles through
        // IsThere.
        auto hero = BattleHelper::MapHero();
        const bool isShelf = element && !element->Npc() && IsAnyOpen<UIMapShopPanel>();
        return isShelf && hero ? hero->CurrentTriggerElement.Lock() : element;
    }

    // The approaches that are left, and not yet the menu of the unit.
    Task<> TagOver(Ref<MapUnitElement> unit) override
    {
        auto element = Partner(unit);
        auto menu = Make<OperationViewData>();
        // IsThere also rejects a null element, so it has to stand before the call of Npc.
        if (IsThere(element) && element->Npc() && CheckCreatOption(element))
            for (auto& approach : Approaches) {
                if (IsUsed(approach, element))
                    continue;
                auto& button = menu->Options.emplace_back();
                button.OptionName = Localized(approach.Name);
                // He has to do better than the other, not to reach something.
                button.OptionDes = DescribeCheck(approach.Skill, BattleHelper::GetLocalization(approach.Against, true));
                button.IsSkillBtn = true;
                // The approach is captured as a copy, and the element is the partner found above,
                // not the unit that was passed in.
                button.Callback = [self = Ref<NegotiationTagConfig>(this), approach, element] {
                    return self->Try(approach, element);
                };
            }
        // He is released before the menu opens, because it waits for his choice.
        LetHeroGo();
        if (menu->Options.empty())
            co_return co_await OfferOthers(element);
        co_await UIOptionOperationPanel::Instance()->Open(element, menu, false);
    }

    Task<> Try(Approach approach, Ref<MapUnitElement> element)
    {
        auto npc = element ? element->Npc() : nullptr;
        // Without a partner nothing is rolled or recorded, and the approach stays available.
        if (!npc)
            co_return;
        bool isWon = false, goesOn = false;
        {
            // TagRun's scene ended before the list was shown, so each try opens its own. It covers
            // the contest, the texts and the steps, and closes before the next menu.
            PlotScene scene(*this);
            const auto result = co_await Contest(approach, npc->Role);
            // Who won is told by the panel, apart from the grade of the roll. A loss that is no
            // GreatFail leaves the other approaches open.
            isWon = UIDicePanel::Instance()->IsCombatVec;
            goesOn = !isWon && result != EDiceResult::GreatFail;
            // A disaster gets two texts: first the one of this approach, then the common one
            // below.
            if (result == EDiceResult::GreatFail)
                co_await Narrate(this->*approach.Disaster);
            LetHeroGo();
            co_await Narrate(isWon ? SucKey : FailKey);
            // The unit may have vanished during the texts; then nothing is recorded and no steps
            // run.
            if (!element)
                co_return;
            // Its own steps may save.
            if (isWon)
                BaseTagConfig::SaveUseRecord(element);
            // A win leaves both records, a loss just this one. Both stand before the steps run, so
            // that a save made by them includes the try.
            RecordHelper::SaveRecord(KeyOf(approach), ERecordType::Element, element);
            co_await BattleHelper::TriggerOpts(isWon ? SucOpt : FailOpt, element);
        }
        // Asked once more, as the steps themselves may have removed the unit.
        if (!element)
            co_return;
        // After a win comes the unit's menu, after a plain loss the approaches still left, and
        // after a disaster whatever else the unit offers, without the list.
        if (isWon)
            co_await OpenMenu(element);
        else if (goesOn)
            co_await TagOver(element);
        else
            co_await OfferOthers(element);
    }

    // Whoever can't be won over any more may still be bought from.
    static Task<> OfferOthers(Ref<MapUnitElement> element)
    {
        // Not awaited, so the finished try doesn't stay alive for as long as the player takes to
        // decide.
        Forget(UIOptionOperationPanel::Instance()->OfferAgain(std::move(element)));
        return {};
    }

    // Both sides roll at once, the investigator on the skill and the other on the attribute set
    // against it. It does without the family's Roll, which knows one skill and no opponent, and
    // therefore waits for the panel and lets the skill grow by itself.
    static Task<EDiceResult> Contest(Approach approach, Ref<BattleRole> npc)
    {
        using BattleHelper::GetDiceData;
        auto hero = GetDiceData(nullptr, approach.Skill, EHeroAttribute::None, ERoleExtraAttribute::None);
        auto other = GetDiceData(npc, EExploreSkill::None, approach.Against, ERoleExtraAttribute::None);
        // Each side is made the target of the other, which is what turns two checks into a
        // contest.
        hero.TargeId = other.UserId;
        other.TargeId = hero.UserId;
        auto panel = UIDicePanel::Instance();
        co_await panel->UntilFree();
        co_await panel->RollSkill(EDiceShowType::SkillDice, hero, other, false, EDarkType::None, -1, -1);
        if (panel->CurrentResult == EDiceResult::GreatSuccess)
            BattleHelper::HeroData()->SkillGrow(approach.Skill);
        co_return panel->CurrentResult;
    }
};
REGISTER_CLASS(NegotiationTagConfig);

using Talk = NegotiationTagConfig;
// The order here is the order of the buttons. Each row pairs the investigator's skill with what
// the other resists with: POW against charm and threats, INT against cheating and persuasion.
const Talk::Approach Talk::Approaches[4] = {
    {"common_tags_name_charm", EExploreSkill::Charm, EHeroAttribute::POW, &Talk::CharmFailKey},
    {"common_tags_name_cow", EExploreSkill::Threaten, EHeroAttribute::POW, &Talk::CowFailKey},
    {"common_tags_name_cajole", EExploreSkill::Cheat, EHeroAttribute::INT, &Talk::CajoleFailKey},
    {"common_tags_name_persuade", EExploreSkill::Persuade, EHeroAttribute::INT, &Talk::PersuadeFailKey},
};

} // namespace
