/*
 * Shows details in a battle: a slip with title and text, and a page about one role with an info
 * and a skill menu. ShowCharacterDetailInfo opens the page or changes its role, SwitchToMenu picks
 * the menu and fills it, and CloseCharacterInfoPanel gives the bottom bar and the message panel
 * back. Opening the slip closes the page, and opening the page hides the slip. _curRole and
 * _curDetailMenuType hold what is shown; they are set before the waits, so that a later tap can be
 * noticed afterwards.
 */
#include "ui_battle/BattleRoleView.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "skills/buffs/BuffData.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_battle/choice/BattlePositionBox.h"
#include "ui_battle/things/BattleElements.h"
#include "ui_battle/things/BattleItemView.h"
#include "ui_character/CharacterDetailElements.h"

#include <algorithm>

REGISTER_CLASS(BattleDetailBox);
REGISTER_CLASS(BattleRoleView);

// --- The slip ---

void BattleDetailBox::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_DetailInfoRoot", Image_DetailInfoRoot);
    BIND_ALL("Image_DetailInfoRoot/", Text_InfoTitle, Text_InfoDes);
}

Task<> BattleDetailBox::ShowDetailInfo(std::string title, std::string content)
{
    constexpr float Around = 38; // title and rims
    auto panel = UIBattlePanel::Instance();
    // Returns at once if the page is closed, so no check is needed here.
    panel->RoleView->CloseCharacterInfoPanel();
    panel->PositionBox->HideChangePositionPanel();
    Owner()->SetActive(true);
    Text_InfoTitle->Owner()->SetActive(!title.empty());
    Text_InfoTitle->SetContent(title);
    Text_InfoDes->SetContent(content);
    // The new text has its height after the rebuild, not before; a text of 62 then makes a slip of
    // 100.
    Layout::Rebuild(Text_InfoDes->Owner());
    Image_DetailInfoRoot->Rect()->SetHeight(Text_InfoDes->Rect()->Height() + Around);
    co_await EndOfFrame();
}

// --- The page ---

void BattleRoleView::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Button_CloseCharacterDetail, Image_BG);
    BIND_ALL("SwitchButtons/", Button_InfoMenu, Button_SkillMenu);
    f.Bind("Trans_InfoMenu", Trans_InfoMenu);
    f.Bind("Trans_InfoMenu/Trans_InfoScrollView", Trans_InfoScrollView);
    f.Bind("Trans_InfoMenu/Trans_InfoScrollView/Viewport/Trans_DetailInfoRoot", Trans_DetailInfoRoot);
    f.Bind("Trans_InfoMenu/Trans_InfoEmpty", Trans_InfoEmpty);
    BIND_ALL("", Trans_SkillMenu, Text_Choices);
}

void BattleRoleView::OnCreated()
{
    OnTap(Button_CloseCharacterDetail, this, &BattleRoleView::CloseCharacterInfoPanel);
    // Without force, a tap on the menu already shown changes nothing.
    OnTap(Button_InfoMenu, this, [](auto& view) { return view.SwitchToMenu(EDetailMenuType::Info, false); });
    OnTap(Button_SkillMenu, this, [](auto& view) { return view.SwitchToMenu(EDetailMenuType::Skill, false); });
}

static EFightPhase Phase()
{
    // Without a fight the phase is None, so opening and closing the page leave bar and messages
    // alone.
    auto fight = BattleHelper::FightContent();
    return fight ? fight->CurrentPhase : EFightPhase::None;
}

Task<> BattleRoleView::ShowCharacterDetailInfo(Ref<BattleRole> role)
{
    // Choosing the same role a second time closes the page, as does an empty role.
    if (!role || role == CurRole()) {
        CloseCharacterInfoPanel();
        co_return;
    }
    auto panel = UIBattlePanel::Instance();
    const bool isHero = role == BattleHelper::HeroInfo();
    _curRole = role;
    panel->SelectCard(role);
    if (!IsOpen()) {
        panel->Button_CloseSwitchSelect->Owner()->SetActive(false);
        panel->ChoiceRow->Owner()->SetActive(false);
        panel->PositionBox->HideChangePositionPanel();
        panel->ItemView->HideItemSelectPanel();
        panel->DetailBox->HideDetailInfo();
        Owner()->SetActive(true);
        // None makes a freshly opened page begin with the info menu, also for the hero.
        _curDetailMenuType = EDetailMenuType::None;
    }
    Button_SkillMenu->Owner()->SetActive(isHero);
    // The bar below takes part in it: it must not look as if the player's own choices had changed.
    const bool showsChoices = !isHero && Phase() == EFightPhase::ActionStage;
    Text_Choices->SetContent(showsChoices ? Format(Localized("ui_battleui_choicesof"), role->Data->NameInSentence()) : "");
    const bool staysWithSkills = isHero && _curDetailMenuType == EDetailMenuType::Skill;
    // Forced, since the menu may be the same while the role is another.
    co_await SwitchToMenu(staysWithSkills ? EDetailMenuType::Skill : EDetailMenuType::Info, true);
    if (CurRole() != role)
        co_return; // the player was faster
    if (Phase() == EFightPhase::ActionStage) {
        panel->BottomBar->UpdateBottomButtons(role);
        panel->UpdateCharacterSelectState(role, true);
    } else if (Phase() == EFightPhase::ResultStage)
        panel->HideBattleMessagePanel();
}

void BattleRoleView::CloseCharacterInfoPanel()
{
    if (!IsOpen())
        return;
    auto panel = UIBattlePanel::Instance();
    Owner()->SetActive(false);
    _curDetailMenuType = EDetailMenuType::None;
    // Also stops a ShowCharacterDetailInfo that still waits: it compares the role after its wait
    // and then leaves the bar alone.
    _curRole = nullptr;
    if (Phase() == EFightPhase::ActionStage) {
        panel->BottomBar->UpdateBottomButtons(BattleHelper::HeroInfo());
        panel->UpdateCharacterSelectState(BattleHelper::HeroInfo(), false);
    } else if (Phase() == EFightPhase::ResultStage)
        panel->ShowBattleMessagePanel();
    panel->SelectCard(nullptr);
}

Task<> BattleRoleView::SwitchToMenu(EDetailMenuType type, bool forceUpdate)
{
    auto role = CurRole();
    if (!role || (type == _curDetailMenuType && !forceUpdate))
        return {};
    const bool isInfo = type == EDetailMenuType::Info;
    _curDetailMenuType = type;
    Trans_InfoMenu->SetActive(isInfo);
    Trans_SkillMenu->SetActive(!isInfo);
    Button_InfoMenu->SetInteractable(!isInfo);
    Button_SkillMenu->SetInteractable(isInfo);
    // A scale of -1 mirrors the background for the info menu.
    Image_BG->Trans()->SetLocalScale({isInfo ? -1.0f : 1.0f, 1, 1});
    if (isInfo)
        return ShowCharacterInfoMenu(role);
    // Fills the menu at once, so nothing is left to wait for and the task is empty.
    ShowCharacterSkillMenu(role);
    return {};
}

Task<> BattleRoleView::ShowCharacterInfoMenu(Ref<BattleRole> role)
{
    auto panel = UIBattlePanel::Instance();
    auto root = Trans_DetailInfoRoot.Lock();
    // Taken from the pool once and kept; later roles just put new content into it.
    if (!_detailInfoElement)
        _detailInfoElement = panel->Pool_CharacterDetailInfoElement->Alloc<CharacterDetailInfoElement>(root);
    if (!_buffDetailElement)
        _buffDetailElement = panel->Pool_CharacterBuffInfoElement->Alloc<CharacterBuffDetailInfoElement>(root);

    // Text and list are copied, so the waits below go on with what the role had at this moment.
    const std::string about = role->Data->Des();
    const auto buffs = role->Data->BuffList;
    // Hidden buffs don't count: a role without a description and with two hidden ones gets
    // Trans_InfoEmpty. One visible buff is enough to hand over the whole list.
    const bool hasBuffs = std::ranges::any_of(buffs, [](auto& buff) { return !buff->IsHide(); });
    Trans_InfoScrollView->SetActive(!about.empty() || hasBuffs);
    Trans_InfoEmpty->SetActive(about.empty() && !hasBuffs);
    _detailInfoElement->Owner()->SetActive(!about.empty());
    _buffDetailElement->Owner()->SetActive(hasBuffs);
    Trans_InfoScrollView->Get<ScrollView>()->BeginAtTop();
    Layout::Rebuild(root->Owner()); // the boxes need their width
    if (!about.empty())
        co_await _detailInfoElement->SetElement(Localized("ui_battlepanel_characterinfo"), about);
    if (hasBuffs)
        co_await _buffDetailElement->SetElement(buffs);
}

void BattleRoleView::ShowCharacterSkillMenu(const Ref<BattleRole>& role)
{
    const auto& skills = role->Data->InterestSkills;
    // Grows as needed and keeps what it has: with three elements and five skills, two more come
    // from the pool.
    while (_skillInfoElement.size() < skills.size())
        _skillInfoElement.push_back(UIBattlePanel::Instance()->Pool_SkillInfoElement->Alloc<BattleSkillInfoElement>());
    for (size_t i = 0; i < skills.size(); ++i)
        _skillInfoElement[i]->SetElement(skills[i]);
}
