/*
 * Shows the hall's stories one page at a time and lets the player narrow them down by four kinds
 * of filter. Data runs one way: SiftActiceModules rebuilds ActiveModules from the hall's list,
 * FreshModule makes the front entry the hall's current story, and FreshModuleMessage paints
 * whatever the hall then calls current, so the three have to run in that order. Turning a page
 * rotates the list instead of moving an index. While the filters are open, a toggle sifts and
 * counts at once, but the page behind catches up when they are closed.
 */
#include "story/UIChooseModulePanel.h"

#include "core/config/BattleConfig.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "model/saves/GameHallData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "story/StoryModuleData.h"
#include "story/UIModuleDetailsPanel.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui/messages/UIMsgHintPanel.h"

REGISTER_CLASS(UIChooseModulePanel);

namespace {

// The preference in which Enter leaves the id of the story and from which SiftActiceModules takes
// it to begin the list there.
constexpr const char* LastModule = "CurrentModuleId";

using Selection = std::vector<int32_t> UIChooseModulePanel::*;

// What can be looked for. The key is what the summary calls it.
struct FilterValue
{
    const char* Path;
    // Points to one of the panel's four filter lists, so a single toggle handler and a single
    // summary loop serve them all.
    Selection List;
    int32_t Value;
    const char* Key;
};
using P = UIChooseModulePanel;
// The position in this table ties a row to its toggle: Describe binds Toggles[i] to the path of
// row i, and Initialize gives it that row's list and value. Values are unique only within one
// list, and the number in a key need not match: freedom 1 has the key that ends in 0.
const FilterValue filterValues[] = {
    {"State/Trans_StateToggles/Toggle_UnProgress", &P::ProgressStates, 2, "ui_ModuleChoose_zhuangtai_2"},
    {"State/Trans_StateToggles/Toggle_InProgress", &P::ProgressStates, 1, "ui_ModuleChoose_zhuangtai_1"},
    {"State/Trans_StateToggles/Toggle_Finish", &P::ProgressStates, 3, "ui_ModuleChoose_zhuangtai_2_1"},
    {"Year/Trans_YearToggles/Toggle_Ancient", &P::Years, 1, "ui_ModuleChoose_niandai_1"},
    {"Year/Trans_YearToggles/Toggle_Modern", &P::Years, 2, "ui_ModuleChoose_niandai_2"},
    {"Year/Trans_YearToggles/Toggle_Contemporary", &P::Years, 3, "ui_ModuleChoose_niandai_3"},
    {"Limit/Trans_FreedomToggles/Toggle_Prefab", &P::Freedoms, 1, "ui_ModuleChoose_ziyoudu_0"},
    {"Limit/Trans_FreedomToggles/Toggle_Custom", &P::Freedoms, 2, "ui_ModuleChoose_ziyoudu_1"},
    {"Duration/Trans_DurationToggles/Toggle_Short", &P::Durations, 1, "ui_ModuleChoose_shichang_1"},
    {"Duration/Trans_DurationToggles/Toggle_Medium", &P::Durations, 2, "ui_ModuleChoose_shichang_2"},
    {"Duration/Trans_DurationToggles/Toggle_Long", &P::Durations, 3, "ui_ModuleChoose_shichang_3"},
};

// On the page of a story, by its value.
constexpr const char* eras[] = {"", "ui_ModuleChoose_niandai_1", "ui_ModuleChoose_niandai_2", "ui_ModuleChoose_niandai_3"};
// Unlike the other two tables, this one has a text for 0 as well. The entries for 1 and 2 are the
// same keys as in the filter table, so page and filter use the same words.
constexpr const char* freedoms[] = {"ui_ModuleChoose_ziyoudu_2", "ui_ModuleChoose_ziyoudu_0", "ui_ModuleChoose_ziyoudu_1"};
constexpr const char* durations[] = {"", "ui_ModuleChoose_shichang_1", "ui_ModuleChoose_shichang_2",
                                     "ui_ModuleChoose_shichang_3"};

// N comes from the array itself, so a table can grow without a change here. A value outside it
// gives an empty key: with the four eras, 4 is already out, and a negative number turns into a
// huge index and is out too.
template <size_t N, class E>
std::string KeyOf(const char* const (&keys)[N], E value)
{
    const auto index = static_cast<size_t>(value);
    return index < N ? keys[index] : "";
}

// Values within one list are alternatives, while the calls one after another add up. With Years
// {1, 3} and Durations {2}, a story stays if its year is 1 or 3 and its duration is 2.
template <class E>
void Sift(std::vector<Ref<StoryModuleData>>& modules, const std::vector<int32_t>& wanted, E valueOf)
{
    if (!wanted.empty())
        std::erase_if(modules, [&](auto& module) {
            return std::ranges::find(wanted, static_cast<int32_t>(valueOf(*module))) == wanted.end();
        });
}

} // namespace

void UIChooseModulePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    const std::string top = "Anim_Content/Trans_Top/Screen/",
                      center = "Anim_Content/Trans_Center/Trans_ModuleDetailContent/",
                      info = center + "Trans_ModuleInfoContent/", message = center + "Trans_ModuleMessage",
                      down = "Anim_Content/Trans_Down/", filters = "Anim_Content/Trans_Screen";
    f.Bind("Anim_Content", Anim_Content);
    f.Bind(top + "Trans_Message", Trans_Message);
    f.Bind(top + "Trans_Message/BG/Text_ScreeningCondition", Text_ScreeningCondition);
    f.Bind(top + "Button_EnterScreen", Button_EnterScreen);
    f.Bind("Anim_Content/Trans_Center", Trans_Center);
    f.Bind(center + "Trans_ModuleImage/Image_ModuleAvatar", Image_ModuleAvatar);
    f.Bind(center + "Trans_NoMap", Trans_NoMap);
    BIND_ALL(info, Text_ModuleName, Trans_Arrow, ScrollView_ModuleDes);
    f.Bind(info + "ScrollView_ModuleDes/Viewport/Rect_Content", Rect_Content);
    f.Bind(info + "ScrollView_ModuleDes/Viewport/Rect_Content/Text_ModuleDesc", Text_ModuleDesc);
    f.Bind(message, Trans_ModuleMessage);
    f.Bind(message + "/ModuleTime/Text_ModuleTimeDetail", Text_ModuleTimeDetail);
    f.Bind(message + "/ModuleType/Text_ModuleTypeDetail", Text_ModuleTypeDetail);
    BIND_ALL(down, Button_Return, Button_Enter, Trans_Page);
    f.Bind(down + "Trans_Page/Text_Page", Text_Page);
    f.Bind("Anim_Content/Trans_SwitchButtons", Trans_SwitchButtons);
    f.Bind("Anim_Content/Trans_SwitchButtons/Left/Button_Left", Button_Left);
    f.Bind("Anim_Content/Trans_SwitchButtons/Right/Button_Right", Button_Right);
    f.Bind(filters, Trans_Screen);
    BIND_ALL(filters + "/Screen/", Button_ScreenDetermine, Text_ModuleNum);
    // Bind is handed the elements themselves, so the vector needs its full size before the loop.
    Toggles.resize(std::size(filterValues));
    for (size_t i = 0; i < Toggles.size(); ++i)
        f.Bind(filters + "/Screen/Trans_Toggles/" + filterValues[i].Path, Toggles[i]);
}

void UIChooseModulePanel::Initialize()
{
    OnTap(Button_EnterScreen, this, &UIChooseModulePanel::OpenFilters);
    OnTap(Button_ScreenDetermine, this, &UIChooseModulePanel::CloseFilters);
    OnTap(Button_Right, this, &UIChooseModulePanel::TurnRight);
    OnTap(Button_Left, this, &UIChooseModulePanel::TurnLeft);
    OnTap(Button_Return, this, &UIChooseModulePanel::Return);
    OnTap(Button_Enter, this, &UIChooseModulePanel::Enter);
    // The callbacks hold the panel weakly, so a widget's handler does not keep its own panel
    // alive.
    ScrollView_ModuleDes->OnChange.Add([self = Weak<UIChooseModulePanel>(this)](Vec2) { self->_ActiveArrow(); });
    for (size_t i = 0; i < Toggles.size(); ++i) {
        // Old handlers go first. With two of them on a toggle, one tap would sound and sift twice.
        Toggles[i]->OnChange.RemoveAll();
        // Capturing the row by reference is fine because the table is a constant that lives as
        // long as the program.
        Toggles[i]->OnChange.Add([self = Weak<UIChooseModulePanel>(this), &wanted = filterValues[i]](bool isOn) {
            AudioManager::PlayFx(&SoundFxConfig::NormalButton);
            auto& list = (*self.Lock()).*wanted.List;
            // Taking the value out first keeps it from standing in the list twice, and a value
            // chosen again moves to the end: {1, 3} becomes {3} and then {3, 1}. The summary shows
            // them in that order.
            std::erase(list, wanted.Value);
            if (isOn)
                list.push_back(wanted.Value);
            self->_FreshModulesNum();
        });
    }
}

// --- Open and closed ---

void UIChooseModulePanel::Open(bool IsReset)
{
    HallWorld::Instance()->FreshModules(); // one may have been begun since
    // Has to come before ActiveUI, which reads the size of ActiveModules. Painting the page also
    // switches the arrows and the enter button on, and with IsReset false ActiveUI must have the
    // last word to hide them again.
    _InitModules();
    IsOpen = true;
    ActiveUI(IsReset);
    Trans_Screen->SetActive(false);
    Anim_Content->Owner()->SetActive(true);
}

void UIChooseModulePanel::Close()
{
    // The current story and its music stay as they are, so the story goes on playing when the
    // library is entered. Return is the way out that changes the music.
    IsOpen = false;
    Anim_Content->Owner()->SetActive(false);
}

void UIChooseModulePanel::ActiveUI(bool active)
{
    // Arrows need a second story to go to, the page number and the enter button at least one. With
    // exactly one story the player can enter it but not turn.
    Trans_SwitchButtons->SetActive(active && ActiveModules.size() > 1);
    Button_EnterScreen->Owner()->SetActive(active);
    Button_Return->Owner()->SetActive(active);
    Button_Enter->Owner()->SetActive(active && !ActiveModules.empty());
    Trans_Page->SetActive(active && !ActiveModules.empty());
}

void UIChooseModulePanel::Return()
{
    SetModuleBgmOff();
    Close();
    if (auto panel = UIModuleDetailsPanel::Existing())
        panel->IsBackTo = false;
    if (auto hall = UIHallPanel::Existing())
        hall->ActiveMessageInfo(false);
}

void UIChooseModulePanel::Enter()
{
    // The details read the hall's current story, which FreshModule has set. This panel stays open
    // behind them and only loses its buttons; the details give them back through ActiveUI(true).
    if (auto details = UIModuleDetailsPanel::Instance())
        details->Open();
    // From now on every sift begins with this story.
    Preferences::Set(LastModule, HallWorld::Instance()->CurrentModuleId);
    ActiveUI(false);
}

// --- Which stories ---

void UIChooseModulePanel::_InitModules()
{
    ResetDropValue();
    ModulesDisplayControl();
    _FreshCondition();
}

void UIChooseModulePanel::ModulesDisplayControl()
{
    // Fill the list, choose its front, paint it: each step reads what the one before has left.
    SiftActiceModules();
    FreshModule();
    FreshModuleMessage();
}

void UIChooseModulePanel::ResetDropValue()
{
    for (auto* list : {&ProgressStates, &Years, &Freedoms, &Durations})
        list->clear();
    // Silently, since the handlers would play a sound and sift the list anew for each toggle.
    for (auto& toggle : Toggles)
        toggle->SetOnSilently(false);
}

void UIChooseModulePanel::SiftActiceModules()
{
    // Begins with the full list each time, so loosening a filter brings stories back. This is a
    // copy of the vector; erasing and rotating leave the hall's own order alone.
    ActiveModules = HallWorld::Instance()->HallData->StoryModules;
    std::erase_if(ActiveModules, [](auto& module) { return !module->Config(); }); // it left the tables
    const int32_t last = Preferences::GetInt(LastModule);
    auto entered = std::ranges::find(ActiveModules, last, [](auto& module) { return module->Id; });
    // Rotating keeps the stories in their circle: with ids 1, 2, 3, 4 and 3 entered last, the
    // order is 3, 4, 1, 2. It happens before the filters, so if these drop 3, the list begins with
    // 4, the next one in the circle. An id that is not found leaves the order as it is.
    if (entered != ActiveModules.end())
        std::ranges::rotate(ActiveModules, entered);

    Sift(ActiveModules, ProgressStates, [](auto& module) { return module.ModuleProgress; });
    Sift(ActiveModules, Years, [](auto& module) { return module.ModuleYear(); });
    Sift(ActiveModules, Freedoms, [](auto& module) { return module.ModuleLimit(); });
    Sift(ActiveModules, Durations, [](auto& module) { return module.ModuleDuration(); });

    const bool isAny = !ActiveModules.empty();
    Trans_Page->SetActive(isAny);
    Button_Right->Owner()->SetActive(isAny);
    Button_Left->Owner()->SetActive(isAny);
    // The front is page 1 by definition, so a new list also starts the count anew.
    CurrentPage = 1;
    // Fades the music out and starts none, as there is no story left whose music could play.
    if (!isAny)
        PlayOffModuleBgm({}, false);
}

void UIChooseModulePanel::Turn(bool right)
{
    // Rotates first, because the other two go by the front of the list.
    TurnThePage(right);
    FreshModule();
    FreshModuleMessage();
}

void UIChooseModulePanel::TurnThePage(bool right)
{
    const auto count = static_cast<int32_t>(ActiveModules.size());
    // An empty list has no second element to rotate to, and the remainder below would divide by
    // zero.
    if (count == 0)
        return;
    // From A, B, C, right makes B, C, A and left makes C, A, B.
    std::ranges::rotate(ActiveModules, right ? ActiveModules.begin() + 1 : ActiveModules.end() - 1);
    // Pages run from 1 to count, and a remainder of 0 stands for the last one. With three stories,
    // 3 to the right gives 4 % 3 = 1, 2 to the right gives 0 and so 3, and 1 to the left also
    // gives 0 and so 3.
    CurrentPage = (CurrentPage + (right ? 1 : -1)) % count;
    if (CurrentPage == 0)
        CurrentPage = count;
}

void UIChooseModulePanel::FreshModule()
{
    if (ActiveModules.empty()) {
        if (auto hint = UIMsgHintPanel::Instance())
            Forget(hint->ShowPopup("ui_ModuleChoose_wufuhetiaojiandemozu", false));
        // Otherwise the hall would keep a story that no longer passes the filters.
        HallWorld::Instance()->CurrentModuleId = -1;
        return;
    }
    // A hint left from an empty result must not cover the page that can be shown again.
    if (IsAnyOpen<UIMsgHintPanel>())
        Forget(UIMsgHintPanel::Instance()->Close());
    // Also brings the arrows back after OpenFilters has hidden them.
    Trans_SwitchButtons->SetActive(ActiveModules.size() > 1);
    HallWorld::Instance()->CurrentModuleId = ActiveModules.front()->Id;
}

// --- The page of a story ---

void UIChooseModulePanel::FreshModuleMessage()
{
    Text_Page->SetContent(ToText(CurrentPage) + "/" + ToText(static_cast<int32_t>(ActiveModules.size())));
    auto module = HallWorld::Instance()->GetCurrentModule();
    auto row = module ? module->Config() : nullptr;
    ActiveModuleMessageInfo(bool(row));
    // Without a story the sift has faded the music out already, so that is left to do only for a
    // story without a row.
    if (!row) {
        if (module)
            PlayOffModuleBgm({}, false);
        return;
    }
    // A story without music of its own still silences the one before it.
    PlayOffModuleBgm({.AudioRes = module->BGM()}, !row->ModuleBGM.empty());
    auto cover = Resources::Load<Sprite>("UI/Textures/Icon/ModuleFrontBg/" + row->BgSprite);
    Image_ModuleAvatar->SetSprite(cover);
    Image_ModuleAvatar->Owner()->SetActive(bool(cover));
    Trans_NoMap->SetActive(!module->HasMap());
    GameHelper::SetLocalization(Text_ModuleName.Lock(), row->Name);
    GameHelper::SetLocalization(Text_ModuleDesc.Lock(), row->Introduce);
    // The position belongs to the text shown before. It is reset ahead of the arrow, which depends
    // on it.
    ScrollView_ModuleDes->BeginAtTop();
    _ActiveArrow();
    // Era 2 and freedom 0, for example, give eras[2] and freedoms[0].
    GameHelper::SetLocalization(Text_ModuleTypeDetail.Lock(), "{0} {1}",
                                {KeyOf(eras, module->ModuleYear()), KeyOf(freedoms, module->ModuleLimit())});
    if (auto duration = KeyOf(durations, module->ModuleDuration()); !duration.empty())
        GameHelper::SetLocalization(Text_ModuleTimeDetail.Lock(), duration);
}

void UIChooseModulePanel::ActiveModuleMessageInfo(bool active)
{
    Trans_Center->SetActive(active);
    Trans_ModuleMessage->SetActive(active);
    Button_Enter->Owner()->SetActive(active);
}

void UIChooseModulePanel::_ActiveArrow()
{
    auto view = ScrollView_ModuleDes.Lock();
    // Y falls towards 0 at the bottom, so the arrow goes out shortly before the end and returns
    // when the player scrolls up. A text that fits its view gets none.
    Trans_Arrow->SetActive(Rect_Content->Height() > view->Viewport->Height() && view->NormalizedPosition().Y > 0.1f);
}

void UIChooseModulePanel::PlayOffModuleBgm(const AudioClipData& bgm, bool play)
{
    auto audio = AudioManager::Instance();
    if (!audio)
        return;
    // The running music is faded out in either case; the flag decides whether another follows.
    audio->SetBgmFadeOut(1);
    if (!play)
        return;
    audio->CurrentBgm.clear(); // it begins anew, also if it is the same
    audio->SetBgmFadeInOut(bgm, 1);
}

void UIChooseModulePanel::SetModuleBgmOff()
{
    // Goes back to the music of the login panel. If that panel does not exist, the story's music
    // is left as it is.
    if (auto title = UILoginPanel::Existing())
        PlayOffModuleBgm(title->BGM, true);
}

// --- Filters ---

void UIChooseModulePanel::OpenFilters()
{
    Trans_Screen->SetActive(true);
    Trans_SwitchButtons->SetActive(false);
    // Counting sifts, and sifting goes back to page 1. Whoever opens the filters on page 3 and
    // closes them unchanged finds himself on page 1.
    _FreshModulesNum();
}

void UIChooseModulePanel::CloseFilters()
{
    // The list is up to date, since each toggle has sifted it. What remains is to make its front
    // current and paint it.
    FreshModule();
    FreshModuleMessage();
    Trans_Screen->SetActive(false);
    _FreshCondition();
}

void UIChooseModulePanel::_FreshModulesNum()
{
    SiftActiceModules();
    GameHelper::SetLocalization(Text_ModuleNum.Lock(), "ui_ModuleChoose_geshu",
                                {ToText(static_cast<int32_t>(ActiveModules.size()))});
}

// What the player looks for: "Begun | Long ago+Today".
void UIChooseModulePanel::_FreshCondition()
{
    std::string summary;
    for (Selection list : {&P::ProgressStates, &P::Freedoms, &P::Years, &P::Durations}) {
        auto& wanted = this->*list;
        for (size_t i = 0; i < wanted.size(); ++i) {
            // A plus joins values of one list, a bar begins the next list, and nothing precedes
            // the very first value. Lists without a choice leave no trace.
            summary += i > 0 ? "+" : summary.empty() ? "" : " | ";
            // List and value both have to match, as the value 1 occurs in all four lists.
            auto named = std::ranges::find_if(filterValues,
                                              [&](auto& each) { return each.List == list && each.Value == wanted[i]; });
            summary += named != std::end(filterValues) ? Localized(named->Key) : "";
        }
    }
    Text_ScreeningCondition->SetContent(summary);
    Trans_Message->SetActive(!summary.empty());
}
