/*
 * Shows a chosen story on three tabs, background, contacts and skills, and leads on to the library
 * to begin or continue it. A tab runs TurnThePage, which hides the right side, waits for the
 * turning animation, fills the page from the hall's current story and then decides on the scroll
 * arrow. Turns may overlap: each takes a number from _turning, and one whose number no longer
 * holds gives up after its wait. _CurrentPage changes when a page is filled, not when it is
 * tapped.
 */
#include "story/UIModuleDetailsPanel.h"

#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "model/roles/RoleData.h"
#include "model/saves/SaveManager.h"
#include "story/StoryModuleData.h"
#include "story/UIChooseModulePanel.h"
#include "story/UIContactElement.h"
#include "ui_character/UILibraryPanel.h"

REGISTER_CLASS(UIModuleDetailsPanel);

namespace {

// The order of the numbers matters, since a turn to a higher page moves right and one to a lower
// page left.
enum EPage { Background = 1, Contacts = 2, Skills = 3 };
constexpr float TurningSeconds = 0.5f;

} // namespace

void UIModuleDetailsPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    const std::string sheet = "Anim_Content/Anim_BG", tabs = sheet + "/Trans_Left/ToggleGroup_Index/",
                      mark = "/Background/Checkmark/", page = sheet + "/Trans_Right/Content/Etails/BG/";
    BIND_ALL("", Pool_Contacts, Anim_Content);
    f.Bind(sheet, Anim_BG);
    f.Bind(tabs + "Toggle_BG", Toggle_BG);
    f.Bind(tabs + "Toggle_BG" + mark + "Trans_SelectBG", Trans_SelectBG);
    f.Bind(tabs + "Toggle_Contacts", Toggle_Contacts);
    f.Bind(tabs + "Toggle_Contacts" + mark + "Trans_SelectContacts", Trans_SelectContacts);
    f.Bind(tabs + "Toggle_Skill", Toggle_Skill);
    f.Bind(tabs + "Toggle_Skill" + mark + "Trans_SelectSkill", Trans_SelectSkill);
    f.Bind(sheet + "/Trans_Right", Trans_Right);
    f.Bind(sheet + "/Trans_Right/Content/Title/Text_Title", Text_Title);
    f.Bind(page + "Trans_Des", Trans_Des);
    f.Bind(page + "Trans_Des/ScrollView_Des", ScrollView_Des);
    f.Bind(page + "Trans_Des/ScrollView_Des/Viewport/Rect_DesContent", Rect_DesContent);
    f.Bind(page + "Trans_Des/ScrollView_Des/Viewport/Rect_DesContent/Text_Des", Text_Des);
    f.Bind(page + "Trans_Contacts", Trans_Contacts);
    f.Bind(page + "Trans_Contacts/ScrollView_Contacts", ScrollView_Contacts);
    f.Bind(page + "Trans_Contacts/ScrollView_Contacts/Viewport/Rect_ContactsContent", Rect_ContactsContent);
    BIND_ALL(page, Trans_Arrow, Trans_Empty);
    f.Bind(page + "Trans_Empty/Text_Empty", Text_Empty);
    f.Bind("Anim_Content/Trans_Buttons/Button_Return", Button_Return);
    BIND_ALL("Anim_Content/StartButton/", Button_New, Button_Continue, Trans_NoMap);
}

void UIModuleDetailsPanel::Initialize()
{
    const Weak<UIModuleDetailsPanel> self(this);
    // Replaces what was there, so initializing twice does not make a button act twice.
    auto onClick = [](const Weak<Button>& button, std::function<void()> run) {
        button->OnClick.RemoveAll();
        button->OnClick.Add(std::move(run));
    };
    // The flag travels through to the library and tells it whether to load.
    onClick(Button_New, [self] { self->_EnterLibrary(false); });
    onClick(Button_Continue, [self] { self->_EnterLibrary(true); });
    onClick(Button_Return, [self] { self->Return(); });

    struct Tab
    {
        Weak<Toggle> Toggle;
        Weak<SceneObject> Mark;
        EPage Page;
    };
    for (auto& tab : {Tab{Toggle_BG, Trans_SelectBG, Background}, Tab{Toggle_Contacts, Trans_SelectContacts, Contacts},
                      Tab{Toggle_Skill, Trans_SelectSkill, Skills}}) {
        tab.Toggle->OnChange.RemoveAll();
        // Changing tabs reports twice, off for the old one and on for the new. Both set their
        // mark, but one alone turns the page.
        tab.Toggle->OnChange.Add([self, mark = tab.Mark, page = tab.Page](bool isOn) {
            mark->SetActive(isOn);
            if (isOn)
                Forget(self->TurnThePage(page));
        });
    }
    for (auto& view : {ScrollView_Des, ScrollView_Contacts})
        view->OnChange.Add([self](Vec2 position) { self->OnScroll(position); });
}

// --- Open and closed ---

void UIModuleDetailsPanel::Open()
{
    // A second call would throw the reader back to the first page.
    if (IsOpen)
        return;
    IsOpen = true;
    // Set with each opening, and taken back when the player leaves the list of stories.
    IsBackTo = true;
    Anim_Content->Owner()->SetActive(true);
    _RePage();
    _ActiveLoadButton();
}

void UIModuleDetailsPanel::Close()
{
    IsOpen = false;
    // A turn may still be waiting for its animation. With its number void it stops there, instead
    // of filling a closed panel.
    _turning.End();
    Anim_Content->Owner()->SetActive(false);
}

void UIModuleDetailsPanel::ActiveModuleDetailChoose(bool active)
{
    // The list goes first: opening it chooses the hall's current story, which Open here then
    // reads. It opens without its buttons, as the details lie over it.
    auto modules = UIChooseModulePanel::Instance();
    if (modules)
        active ? modules->Open(false) : modules->Close();
    active ? Open() : Close();
}

void UIModuleDetailsPanel::Return()
{
    Close();
    // The list was never closed, so its page and filters are as the player left them and just the
    // buttons return.
    if (auto modules = UIChooseModulePanel::Instance())
        modules->ActiveUI(true);
}

void UIModuleDetailsPanel::_EnterLibrary(bool IsLoad)
{
    // Both panels go, but the hall keeps the current story.
    ActiveModuleDetailChoose(false);
    if (auto library = UILibraryPanel::Instance())
        library->Open(false, IsLoad);
}

void UIModuleDetailsPanel::_ActiveLoadButton()
{
    auto module = HallWorld::Instance()->GetCurrentModule();
    // A story without a map can be read about but not begun, and a note stands in place of the
    // buttons. With no story at all, neither buttons nor note appear.
    const bool canBegin = module && module->HasMap();
    Button_New->Owner()->SetActive(canBegin);
    Button_Continue->Owner()->SetActive(canBegin && SaveManager::Instance()->CheackHaveMoudleSaveData(module->Id));
    Trans_NoMap->SetActive(module && !canBegin);
}

// --- The pages ---

void UIModuleDetailsPanel::_RePage()
{
    for (auto& [toggle, mark] : {std::pair(Toggle_BG, Trans_SelectBG), std::pair(Toggle_Contacts, Trans_SelectContacts),
                                 std::pair(Toggle_Skill, Trans_SelectSkill)}) {
        // Silently, as the handler would start a turn of its own besides the one below.
        toggle->SetOnSilently(toggle == Toggle_BG);
        mark->SetActive(toggle == Toggle_BG);
    }
    // Set beforehand so that TurnThePage sees no change and fills the page at once, without the
    // animation.
    _CurrentPage = Background;
    Forget(TurnThePage(Background));
}

Task<> UIModuleDetailsPanel::TurnThePage(int32_t page)
{
    // Tapping contacts and then skills within half a second starts two turns. The first wakes up,
    // finds its number outdated and leaves; the second fills the page.
    const uint32_t turning = _turning.Begin();
    Trans_Right->SetActive(false);
    IsBottom = false;
    if (_CurrentPage != page) {
        Anim_BG->SetTrigger(_CurrentPage < page ? "Right" : "Left");
        co_await Seconds(TurningSeconds);
        if (!_turning.Is(turning))
            co_return;
    }
    _FreshRightMessage(page);
    Trans_Right->SetActive(true);
    // The arrow compares heights, and these are right only after the new text has been laid out.
    Layout::Rebuild(Trans_Right.Lock());
    for (auto& view : {ScrollView_Des, ScrollView_Contacts})
        view->BeginAtTop();
    // Cleared once more, because moving the views can run OnScroll, which may have set it.
    IsBottom = false;
    _ActiveLoopArrow(page);
}

void UIModuleDetailsPanel::_FreshRightMessage(int32_t page)
{
    // All parts go dark first, and each page lights what it needs. Without data for the story they
    // stay dark.
    for (auto& part : {Trans_Des, Trans_Contacts, Trans_Arrow, Trans_Empty})
        part->SetActive(false);
    _CurrentPage = page;
    auto module = HallWorld::Instance()->GetCurrentModule();
    auto row = module ? module->Config() : nullptr;
    if (!row) {
        Log::Error("当前选中模组数据为空!");
        return;
    }
    switch (page) {
    case Background: ShowText("ui_uimoduledetails_bgtitle", row->ModuleStoryBgDes, "ui_uimoduledetails_bgempty"); break;
    case Contacts: _FreshContact(); break;
    case Skills: ShowText("ui_uimoduledetails_skilltitle", row->ModuleRecommend, "ui_uimoduledetails_skillempty"); break;
    }
}

void UIModuleDetailsPanel::ShowText(const std::string& titleKey, const std::string& textKey, const std::string& emptyKey)
{
    GameHelper::SetLocalization(Text_Title.Lock(), titleKey);
    GameHelper::SetLocalization(Text_Des.Lock(), textKey);
    Trans_Des->SetActive(true);
    // Goes by the text that came out, not by the key, so a key that yields no text also brings the
    // note.
    if (Text_Des->Content().empty())
        ShowEmpty(emptyKey);
}

void UIModuleDetailsPanel::_FreshContact()
{
    // The old rows return to the pool before a new one is taken. The list holds one contact at
    // most.
    for (auto& contact : ListContacts)
        Pool_Contacts->Recycle(contact->Trans());
    ListContacts.clear();
    auto module = HallWorld::Instance()->GetCurrentModule();
    // The story is not checked again here: _FreshRightMessage calls this only after finding its
    // row.
    if (auto role = module->ContactRole())
        if (auto contact = Pool_Contacts->Alloc<UIContactElement>()) {
            contact->Fresh(role->HeadIcon, module->Config()->ContactsDes);
            ListContacts.push_back(contact);
        }
    GameHelper::SetLocalization(Text_Title.Lock(), "ui_uimoduledetails_contactstitle");
    Trans_Contacts->SetActive(true);
    if (ListContacts.empty())
        ShowEmpty("ui_uimoduledetails_contactsempty");
}

void UIModuleDetailsPanel::ShowEmpty(const std::string& key)
{
    Trans_Empty->SetActive(true);
    GameHelper::SetLocalization(Text_Empty.Lock(), key);
}

// Tells that there is more below, until the reader has been there.
void UIModuleDetailsPanel::_ActiveLoopArrow(int32_t page)
{
    // Once the end has been reached the arrow stays off, also when scrolling back up, until the
    // next turn clears the flag.
    if (IsBottom)
        return;
    const bool isContacts = page == Contacts;
    // Background and skills share one text view, so only contacts are measured elsewhere.
    const float content = (isContacts ? Rect_ContactsContent : Rect_DesContent)->Height();
    Trans_Arrow->SetActive((isContacts ? ScrollView_Contacts : ScrollView_Des)->Viewport->Height() < content);
}

void UIModuleDetailsPanel::OnScroll(Vec2 position)
{
    _ActiveLoopArrow(_CurrentPage);
    if (position.Y > 0.01f)
        return;
    // At 0.5 the arrow shows if there is more below. At 0.005 the end counts as reached, and a
    // later return to 0.5 no longer lights it.
    IsBottom = true;
    Trans_Arrow->SetActive(false);
}
