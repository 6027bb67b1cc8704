/*
 * Runs the script steps that open menus, messages and other screens, and those that use the tags
 * of a unit. Steps that return or await a panel's task hold the script until it is done, while
 * those that pass it to Forget let the script go on. Full-screen texts are turned into a dialogue
 * built on the spot and played like any other. Tag steps first find their target unit, then its
 * tags, and run or announce the tag found there.
 */
#include "core/helpers/BattleHelper.h"
#include "events/EventData.h"
#include "events/dice/SkillContent.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/items/ShopData.h"
#include "tags/BaseTagConfig.h"
#include "tags/TagsConfig.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Steps that open and close what the player sees beside dialogues.
namespace {

// --- The menu of a unit ---

// A menu of the script's own, until what was chosen is done.
class ShowSelectPanelOption final : public BaseOption
{
    std::vector<Ref<OptionData>> Options;
    std::vector<Ref<SkillContent>> Skills;
    bool IsCanMove = false;
    FIELDS(BaseOption, Options, Skills, IsCanMove)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto view = Make<OperationViewData>();
        GameHelper::GetOption(Skills, element, view->Options);
        GameHelper::GetOption(Options, nullptr, nullptr, element, view->Options);
        // With no choice to offer, the menu would leave the player nothing to pick, so the step
        // ends and the script goes on.
        if (view->Options.empty())
            co_return;
        // This has to come before the menu is awaited, because the player is meant to move while
        // it is open.
        if (auto hero = BattleHelper::MapHero(); hero && IsCanMove)
            hero->CurrentPlayerState = EPlayerState::None;
        co_await UIOptionOperationPanel::Instance()->Open(element, view, false);
        // The panel is looked up again after the wait, as it may be gone by then.
        if (auto menu = UIOptionOperationPanel::Existing())
            Forget(menu->OfferNearest()); // it took the place of what he stands at
    }
};
REGISTER_CLASS(ShowSelectPanelOption);

// The unit's own menu; the script goes on meanwhile.
class FreshSelectPanelOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The task is not awaited, so the steps after this one run while the menu is still open.
        Forget(UIOptionOperationPanel::Instance()->Open(element, true));
        return {};
    }
};
REGISTER_CLASS(FreshSelectPanelOption);

class CloseSelectPanelOpiton final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        UIOptionOperationPanel::Instance()->Close();
        return {};
    }
};
REGISTER_CLASS(CloseSelectPanelOpiton);

// --- Messages ---

// Until one of the buttons is pressed; what it starts runs beside the script.
class ShowMsgInfoOption final : public BaseOption
{
    std::string ShowDes;
    std::string ConfirmDes; // on the left, where the box has its no
    std::string CancelDes;
    std::vector<Ref<BaseOption>> ConfirmOpts;
    std::vector<Ref<BaseOption>> CancelOpts;
    FIELDS(BaseOption, ShowDes, ConfirmDes, CancelDes, ConfirmOpts, CancelOpts)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        if (auto hero = BattleHelper::MapHero())
            hero->EnterState(EMapRoleState::Idle, true);
        // Run is no coroutine: it returns the box's task, and its own locals are gone before a
        // button is pressed. The inner lambda therefore holds copies of the steps and the unit,
        // not references.
        auto start = [element](const std::vector<Ref<BaseOption>>& steps) {
            return [steps, element] { Forget(BattleHelper::TriggerOpts(steps, element)); };
        };
        // Texts and callbacks must stay in the same order: CancelDes belongs to the first callback
        // and ConfirmDes to the second. Swapping only one pair would make a button run the other's
        // steps.
        return UIMsgConfirmPanel::Instance()->ShowOpt(ShowDes, CancelDes, ConfirmDes, start(CancelOpts),
                                                      start(ConfirmOpts));
    }
};
REGISTER_CLASS(ShowMsgInfoOption);

class ShowHintPanelOption final : public BaseOption
{
    std::string Des;
    bool IsNeedClick = false;
    FIELDS(BaseOption, Des, IsNeedClick)

    Task<> Run(Ref<MapUnitElement>) override { return UIMsgHintPanel::Instance()->ShowPopup(Des, IsNeedClick); }
};
REGISTER_CLASS(ShowHintPanelOption);

// Texts over the whole screen, one after another.
class ShowFullScreenEventInfoOption final : public BaseOption
{
    std::string Name;
    std::vector<std::string> DesList;
    // Matched to DesList by position. It may be shorter; the texts beyond its end keep the page's
    // default speaker, None.
    std::vector<ESpeakerRole> OverrideRoleSpeaks;
    Ref<Sprite> ShowSprite;
    FIELDS(BaseOption, Name, DesList, OverrideRoleSpeaks, ShowSprite)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        if (DesList.empty())
            return {};
        auto story = Make<BranchContent>();
        story->IsNoMoveCamera = true;
        story->Name = Name;
        story->SceneSprite = "UI/Textures/Icon/Backdrop/dialogue_god_common_bg";
        // The pages get no id, so each leads to the next by itself. Only the last one closes the
        // dialogue: with three texts, i + 1 equals 3 just for i = 2.
        for (size_t i = 0; i < DesList.size(); ++i) {
            auto page = Make<ShowContent>();
            page->ShowStrs = {DesList[i]};
            page->IsScreenTextShow = true;
            page->TrackImage = ShowSprite;
            page->IsConfirmClose = i + 1 == DesList.size();
            if (i < OverrideRoleSpeaks.size())
                page->OverrideSpeaker = OverrideRoleSpeaks[i];
            story->Contents.push_back(page);
        }
        return BattleHelper::Action(story, element);
    }
};
REGISTER_CLASS(ShowFullScreenEventInfoOption);

// --- Other screens ---

class ShowNpcDataPanelOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        // For a unit that is no NPC the step does nothing.
        if (auto npc = element->Npc())
            UICharacterInfoPanel::Instance()->Open(npc);
        return {};
    }
};
REGISTER_CLASS(ShowNpcDataPanelOption);

class LoadingOption final : public BaseOption
{
    bool IsActive = false;
    FIELDS(BaseOption, IsActive)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Opening holds the script until the loading screen's task is done; closing runs beside
        // the script.
        if (IsActive)
            return UILoadingPanel::Instance()->OpenLoading();
        Forget(UILoadingPanel::Instance()->CloseLoading(0));
        return {};
    }
};
REGISTER_CLASS(LoadingOption);

class GameHelpSystemOption final : public BaseOption
{
    int32_t Index = 0;
    FIELDS(BaseOption, Index)

    Task<> Run(Ref<MapUnitElement>) override { return UIGameSetPanel::Instance()->Open(true, Index); }
};
REGISTER_CLASS(GameHelpSystemOption);

// Keeps what the player sees on the map as it is: shown, or hidden.
class SetUIMapAutoActive final : public BaseOption
{
    bool Active = false;
    FIELDS(BaseOption, Active)

    Task<> Run(Ref<MapUnitElement>) override
    {
        UIMapPanel::Instance()->IsNoAuto = Active;
        return {};
    }
};
REGISTER_CLASS(SetUIMapAutoActive);

// --- What can be done with another unit ---

Ref<TagsConfig> TagsOf(const Ref<MapUnitElement>& unit)
{
    // The order decides: an NPC's tags come first, then a node's. A unit that is neither is taken
    // to be in the shop, so the shop panel must have a current shop by then.
    if (auto npc = unit->Npc())
        return npc->LinkData->ModelData->NpcTags;
    if (auto node = unit->Node())
        return node->NodeData->MapEventData->Tags;
    return UIMapShopPanel::Instance()->CurShopData->TagFunc;
}

class ActiveTagRunOption final : public BaseOption
{
    std::string TargetNodeKey;
    std::string TargetNpcKey; // before the node
    EMapTag TarTag = EMapTag::None;
    bool UseFindIndex = false;
    int32_t TarIndex = 0;
    std::string Key;
    FIELDS(BaseOption, TargetNodeKey, TargetNpcKey, TarTag, UseFindIndex, TarIndex, Key)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto unit = Target(element);
        // TarIndex counts only with UseFindIndex. If it is 3 but the flag is off, -1 is passed
        // instead. Without a target the step does nothing.
        return unit ? TagsOf(unit)->ActiveTagRun(TarTag, unit, UseFindIndex ? TarIndex : -1, Key) : Task<>();
    }
    // The same words as on the tag's own button.
    void Announce(OptionViewData& button, const Ref<MapUnitElement>& element) override
    {
        // Target and index are worked out just as in Run, so that the button speaks of the tag
        // that will run. Change both together. Each lookup may come back empty, and then the next
        // one is not made.
        auto unit = Target(element);
        auto tags = unit ? TagsOf(unit) : nullptr;
        auto tag = tags ? tags->FindTag(TarTag, UseFindIndex ? TarIndex : -1, Key) : nullptr;
        auto own = tag ? tag->GetOption(unit) : std::nullopt;
        // The button is left as it was unless the tag offers an option of its own that is a skill
        // button.
        if (!own || !own->IsSkillBtn)
            return;
        button.OptionDes = own->OptionDes;
        button.IsSkillBtn = true;
        button.IsDouble = own->IsDouble;
    }
    Ref<MapUnitElement> Target(const Ref<MapUnitElement>& element) const
    {
        // A set NPC key settles the matter: if no such NPC is found, the node key is not tried.
        // Only with both keys empty is it the unit the script runs on.
        if (!TargetNpcKey.empty())
            return BattleHelper::GetTarNpcModel(TargetNpcKey);
        return TargetNodeKey.empty() ? element : BattleHelper::GetTarNode(TargetNodeKey);
    }
};
REGISTER_CLASS(ActiveTagRunOption);

class ActiveShopTagRunOption final : public BaseOption
{
    std::string Key;
    FIELDS(BaseOption, Key)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The tags come from the panel's current shop, not from the unit, which is only passed
        // along. A current shop is therefore needed here.
        return UIMapShopPanel::Instance()->CurShopData->TagFunc->ActiveTagRun(EMapTag::None, element, 0, Key);
    }
};
REGISTER_CLASS(ActiveShopTagRunOption);

// As if the hero stood at that thing.
class SwitchActiveElement final : public BaseOption
{
    std::string TargetNodeKey;
    FIELDS(BaseOption, TargetNodeKey)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // With no key, or no node of that key, the hero keeps the element he had.
        if (auto node = TargetNodeKey.empty() ? nullptr : BattleHelper::GetTarNode(TargetNodeKey))
            BattleHelper::MapHero()->CurrentTriggerElement = Ref<MapUnitElement>(node);
        return {};
    }
};
REGISTER_CLASS(SwitchActiveElement);

} // namespace
