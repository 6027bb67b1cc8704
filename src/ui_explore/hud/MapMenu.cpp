/*
 * Switches between the three pages a player can open from the map, and keeps the menu's buttons in
 * step with them. DescribeMenu binds the buttons, ListenToMenu ties them to OpenPage and
 * CloseMenu, and both of these end in RefreshButtonMenuState, which records the page in
 * CurrentPageType and repaints the menu. The position of an entry in _pages stands for its
 * MainPageType less one, and binding, listening and painting all rely on that.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "services/OnTap.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// The menu of the map: the investigator's papers, of which one lies open.

namespace {

constexpr Color OpenLabel{0.216f, 0.216f, 0.216f, 1}, OtherLabel{1, 1, 1, 1};

// A page that couldn't be made stays away.
template <class P, class F>
void With(F use)
{
    if (auto panel = P::Instance())
        use(*panel);
}

template <class P>
void CloseIfOpen()
{
    // Asked first, because Instance() may have to make the page, and a page that isn't open needs
    // no closing.
    if (IsAnyOpen<P>())
        P::Instance()->Close();
}

} // namespace

void UIMapPanel::DescribeMenu(Fields& f)
{
    const std::string menu = "Anim_Content/Trans_MainContent/Anim_ButtonMenu", back = menu + "/BG/";
    f.Bind(menu, Anim_ButtonMenu);
    BIND_ALL(back, Button_OpenMenu, Button_CloseMenu);
    // The order has to match _pages. For i = 1 the button is "Button_SkillDetailInfo" and its
    // label "Text_SkillInfo" below it.
    constexpr const char* names[] = {"Character", "Skill", "Clue"};
    for (size_t i = 0; i < _pages.size(); ++i) {
        const std::string name = names[i], button = back + "Button_" + name + "DetailInfo";
        f.Bind(button, _pages[i].Opener);
        f.Bind(button + "/Image_" + name + "Deselect", _pages[i].Deselect);
        f.Bind(button + "/Image_" + name + "Select", _pages[i].Select);
        f.Bind(button + "/Text_" + name + "Info", _pages[i].Label);
    }
}

void UIMapPanel::ListenToMenu()
{
    auto opens = [this](const Weak<Button>& button, MainPageType type) {
        // Weak, so that the button's listener doesn't keep the panel alive.
        button->OnClick.Add([self = Weak<UIMapPanel>(this), type] { self->OpenPage(type); });
    };
    // The general button has no page of its own and leads to the character page.
    opens(Button_OpenMenu, MainPageType::CharacterInfo);
    for (size_t i = 0; i < _pages.size(); ++i)
        opens(_pages[i].Opener, static_cast<MainPageType>(i + 1));
    OnTap(Button_CloseMenu, this, &UIMapPanel::CloseMenu);
}

void UIMapPanel::OpenPage(MainPageType type)
{
    auto hero = BattleHelper::HeroData();
    // While he is led, its buttons are only just leaving.
    if (!hero || !IsShowMainPanel() || (type == MainPageType::SkillInfo && IsAnyOpen<UISkillDetailsPanel>()))
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // The page asked for is left out of the closing, so opening it twice calls Open on it again;
    // only the skill page was turned away above.
    if (type != MainPageType::CharacterInfo)
        CloseIfOpen<UICharacterInfoPanel>();
    if (type != MainPageType::SkillInfo)
        CloseIfOpen<UISkillDetailsPanel>();
    if (type != MainPageType::ClueInfo)
        CloseIfOpen<UIClueInfoPanel>();
    // The state display gives way to the page; CloseMenu brings it back.
    ActiveInfoDisplay(false);
    RefreshButtonMenuState(type);
    switch (type) {
    case MainPageType::CharacterInfo:
        return With<UICharacterInfoPanel>([&](auto& page) { page.Open(hero, type, false, false); });
    case MainPageType::SkillInfo: return With<UISkillDetailsPanel>([&](auto& page) { page.Open(hero); });
    default: return With<UIClueInfoPanel>([&](auto& page) { page.Open(hero); });
    }
}

void UIMapPanel::CloseMenu()
{
    CloseIfOpen<UICharacterInfoPanel>();
    CloseIfOpen<UIClueInfoPanel>();
    CloseIfOpen<UISkillDetailsPanel>();
    RefreshButtonMenuState(MainPageType::None);
    ActiveInfoDisplay(true);
}

void UIMapPanel::RefreshButtonMenuState(MainPageType type)
{
    CurrentPageType = type;
    for (size_t i = 0; i < _pages.size(); ++i) {
        // A type of value 2 marks _pages[1] as open and the others as closed; None matches no
        // entry, so all three are deselected.
        const bool isOpen = type == static_cast<MainPageType>(i + 1);
        _pages[i].Deselect->SetActive(!isOpen);
        _pages[i].Select->SetActive(isOpen);
        _pages[i].Label->Color = isOpen ? OpenLabel : OtherLabel;
    }
    const bool isOpen = type != MainPageType::None;
    Button_OpenMenu->Owner()->SetActive(!isOpen);
    Button_CloseMenu->Owner()->SetActive(isOpen);
    Anim_ButtonMenu->SetBool("IsActive", isOpen);
    // Existing, not Instance: repainting the menu mustn't bring this panel into being. Its options
    // are put aside while a page is open and taken up again afterwards, without waiting for that
    // to finish.
    auto panel = UIOptionOperationPanel::Existing();
    if (panel && isOpen)
        panel->PutAside();
    else if (panel)
        Forget(panel->TakeUp());
}

void UIMapPanel::ActiveButtonMenu(bool active) { Anim_ButtonMenu->Owner()->SetActive(active); }
