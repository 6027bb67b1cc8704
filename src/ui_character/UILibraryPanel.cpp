/*
 * Lists investigators as cards, shows the details of the selected one and starts or continues a
 * story with him. Open chooses among three lists: the whole library, those with saves in the
 * current module, or those who may begin it. FreshCards fills RolesCards and selects the first
 * card; the buttons then work on SelectRoleCard. _OnMakeSureClick leads on to the saves, to a
 * question or straight to EnterGame. Close gives the cards back and also ends a ComeBack that is
 * still waiting, so it has to run whenever the library is left.
 */
#include "ui_character/UILibraryPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/saves/GameHallData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/InputListenerManager.h"
#include "services/OnTap.h"
#include "story/StoryModuleData.h"
#include "story/UIModuleDetailsPanel.h"
#include "ui/hall/UIHallNpcDialogPanel.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui_character/UIRoleCardElement.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

REGISTER_CLASS(UILibraryPanel);

namespace {

constexpr const char* Unknown = "??";

// The story's own screens wait behind the library, not the hall.
bool IsForStory() { return UIModuleDetailsPanel::HasInstance() && UIModuleDetailsPanel::Instance()->IsBackTo; }

} // namespace

void UILibraryPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    const std::string left = "Anim_Content/Trans_ChooseRole/Left/Trans_CardMessage", top = left + "/Card/Top/",
                      down = left + "/Card/Down/", right = "Anim_Content/Trans_ChooseRole/Right/",
                      experience = down + "ScrollView_Experience", cards = right + "BG/RoleCardsBG/ScrollView_Cards";
    BIND_ALL("", Pool_RolesLib, Anim_Content);
    f.Bind(left, Trans_CardMessage);
    f.Bind(top + "Image_RoleHead", Image_RoleHead);
    f.Bind(top + "Message/Text_Name", Text_Name);
    f.Bind(top + "Message/Text_Name/Text_NameDetail", Text_NameDetail);
    f.Bind(top + "Message/Text_Profession", Text_Profession);
    f.Bind(top + "Message/Text_Profession/Text_ProfessionDetail", Text_ProfessionDetail);
    f.Bind(top + "Message/Text_Gender/Text_GenderDetail", Text_GenderDetail);
    f.Bind(down + "Button_RoleDetails", Button_RoleDetails);
    f.Bind(experience, ScrollView_Experience);
    f.Bind(experience + "/Viewport/Rect_ExperienceContent", Rect_ExperienceContent);
    f.Bind(experience + "/Viewport/Rect_ExperienceContent/Text_Experience", Text_Experience);
    BIND_ALL(down, Trans_NoExperience, Slider_Experience);
    f.Bind(cards, ScrollView_Cards);
    f.Bind(cards + "/Viewport/Rect_RolesContent", Rect_RolesContent);
    BIND_ALL(right + "BG/Buttons/", Button_CreateRole, Button_MakeSureToUse);
    BIND_ALL(right, Slider_Roles, Trans_NoCards, Button_Close);
}

void UILibraryPanel::Initialize()
{
    OnTap(Button_Close, this, &UILibraryPanel::Leave);
    OnTap(Button_CreateRole, this, &UILibraryPanel::Create);
    OnTap(Button_MakeSureToUse, this, &UILibraryPanel::_OnMakeSureClick);
    OnTap(Button_RoleDetails, this, &UILibraryPanel::_OnRoleDetailClick);
    Connect(ScrollView_Experience, Slider_Experience);
    Connect(ScrollView_Cards, Slider_Roles);
}

void UILibraryPanel::Uninitialize() { _ClearRoleCards(); }

// The slider counts from the top, the view from the bottom.
void UILibraryPanel::Connect(const Weak<ScrollView>& view, const Weak<Slider>& slider)
{
    view->OnChange.RemoveAll();
    // Silent, since the slider's own handler would move the view again. A view at 0.8 puts the
    // slider at 0.2.
    view->OnChange.Add([slider](Vec2 position) { slider->SetValueSilently(1 - position.Y); });
    slider->OnChange.RemoveAll();
    slider->OnChange.Add([view](float value) { view->SetNormalizedPosition({0, 1 - value}); });
}

// --- Open and closed ---

void UILibraryPanel::Open(bool isEnterLib, bool IsContinue)
{
    if (auto hall = UIHallPanel::Existing())
        hall->ActiveButtons(false);
    IsOpen = true;
    IsEnterSaveData = IsContinue;
    FreshCards(IsContinue, isEnterLib);
    ActivePanel(true);
    // After the cards are there, because their height decides whether a slider is needed.
    ActiveSliders();
    // Comes after ActiveSliders, which would scroll the list back to the top. In the library and
    // when continuing, the first card stays selected.
    if (!isEnterLib && !IsContinue)
        ChooseNewcomer();
}

void UILibraryPanel::Close()
{
    IsOpen = false;
    // Calls off a ComeBack that still waits for its frame; otherwise it would open the library
    // again.
    _return.End();
    _ClearRoleCards();
    ActivePanel(false);
    if (auto hall = UIHallPanel::Existing())
        hall->ActiveButtons(true);
}

Task<> UILibraryPanel::ComeBack(bool isContinue, Ref<RoleData> role)
{
    const uint32_t coming = _return.Begin();
    co_await NextFrame();
    if (!_return.Is(coming))
        co_return; // everything was closed, not that page alone
    Open(!IsForStory(), isContinue);
    // Without a role no card is found, and the selection made by Open stays.
    Choose(role);
}

void UILibraryPanel::Choose(const Ref<RoleData>& role)
{
    auto card = std::ranges::find_if(RolesCards, [&](auto& each) { return each->Data->BaseData == role; });
    if (card == RolesCards.end())
        return;
    (*card)->_OnSelectClick();
    // As far down the list as his row lies in it: then he can be seen.
    auto height = [](auto& each) { return each->Trans()->LocalPosition().Y; };
    // Heights fall down the list, and position 1 is the top. With rows at 0, -100, -200 and -300,
    // last is -300 and all is 300, so a card at -100 gives 200 / 300, about 0.67. With a single
    // row all is 0, and the fixed 1 avoids the division.
    const float last = height(RolesCards.back()), all = height(RolesCards.front()) - last;
    ScrollView_Cards->SetNormalizedPosition({0, all > 0 ? (height(*card) - last) / all : 1});
}

// Somebody whom the player has just made, and who went nowhere yet, is the one who wants to.
void UILibraryPanel::ChooseNewcomer()
{
    // From the back, so the last match wins. i is unsigned: it is tested before it is lowered, so
    // the loop ends after 0 and an empty list is skipped.
    for (size_t i = RolesCards.size(); i-- > 0;)
        if (auto role = RolesCards[i]->Data; role->BelongKey == 0 && role->InModuleId == 0)
            return Choose(role->BaseData);
}

void UILibraryPanel::ActivePanel(bool active) { Anim_Content->SetActive(active); }

void UILibraryPanel::Leave()
{
    Close();
    if (IsForStory())
        UIModuleDetailsPanel::Instance()->ActiveModuleDetailChoose(true);
    else if (auto hall = UIHallPanel::Existing())
        hall->ActiveMessageInfo(false);
}

void UILibraryPanel::Create()
{
    if (auto creation = UICreateCharacterPanel::Instance())
        creation->Open(nullptr);
    // Comes last, so that a ComeBack which opening the other panel may have begun ends here, too.
    Close();
}

// --- The cards ---

void UILibraryPanel::_ClearRoleCards()
{
    for (auto& card : RolesCards)
        if (card) {
            // The pool keeps the card for later use, so its input listener has to be taken off
            // first.
            InputListenerManager::UnInputRegister(card->Owner());
            Pool_RolesLib->Recycle(card->Trans());
        }
    RolesCards.clear();
    // A recycled card may still exist, so the selection wouldn't empty itself.
    SelectRoleCard = nullptr;
}

void UILibraryPanel::AddCard(const Ref<RoleLibraryData>& role, bool isElsewhere)
{
    auto card = Pool_RolesLib->Alloc<UIRoleCardElement>();
    if (!card)
        return;
    card->Fresh(role, isElsewhere ? ERoleCardDisplayState::InOtherModule : ERoleCardDisplayState::None);
    RolesCards.push_back(card);
}

void UILibraryPanel::FreshCards(bool isLoad, bool isEnterLib)
{
    _ClearRoleCards();
    auto hall = HallWorld::Instance();
    auto module = hall->GetCurrentModule();
    const bool isOwnAllowed = module && module->ModuleLimit() != EModuleLimit::Prefab;
    // Shown in the library; before a story only if its module admits own investigators; when
    // continuing, not at all.
    Button_CreateRole->Owner()->SetActive(isEnterLib || (!isLoad && isOwnAllowed));
    if (isEnterLib) {
        // An investigator who belongs to a story is listed as long as that story is there.
        for (auto& role : hall->HallData->LibraryRoles)
            if (role->BelongKey == 0 || HallWorld::HasStory(role->BelongKey))
                AddCard(role);
    } else if (isLoad && module) {
        // To continue, somebody has to be in this module and have saves under his SaveKey.
        for (auto& role : hall->HallData->LibraryRoles)
            if (role->InModuleId == module->Id && SaveManager::Instance()->CheckIsHaveSaveData(role->SaveKey))
                AddCard(role);
    } else if (module) {
        AddPlayers();
    }
    if (!RolesCards.empty())
        RolesCards.front()->_OnSelectClick();
    else
        FreshSelectRoleMessage(nullptr);
    // Has to follow the selection above, since the button is shown for a selected card alone.
    Button_MakeSureToUse->Owner()->SetActive(IsForStory() && SelectRoleCard);
}

// Those whom the story brings come first, then all others who have the right profession. Nobody stands there twice.
void UILibraryPanel::AddPlayers()
{
    auto hall = HallWorld::Instance();
    auto module = hall->GetCurrentModule();
    // Holds those brought by the module, to drop ids that lead to the same role and to keep them
    // out of the second round.
    std::vector<Ref<RoleLibraryData>> own;
    for (int32_t id : module->Roles())
        if (auto role = hall->GetRole(id, module->Id); role && std::ranges::find(own, role) == own.end()) {
            own.push_back(role);
            AddCard(role);
        }
    // A module limited to Prefab ends here, with its own roles alone.
    auto row = module->Config();
    if (!row || module->ModuleLimit() == EModuleLimit::Prefab)
        return;
    for (auto& role : hall->HallData->LibraryRoles) {
        const bool isFitting = std::ranges::find(row->CanUseCareers, role->BaseData->ProfId) != row->CanUseCareers.end();
        const bool isFree = role->BelongKey == 0 || role->BelongKey == module->Id;
        // Whoever has finished a story is back from it.
        const bool isBack = std::ranges::find(role->Experience, role->InModuleId) != role->Experience.end() ||
                            !HallWorld::HasStory(role->InModuleId);
        // Whoever is busy elsewhere is still listed, but marked. If the current module is 3 and
        // his InModuleId is 7, he is marked unless 7 is in his Experience or that story no longer
        // exists; with 0 or 3 he never is.
        if (isFitting && isFree && std::ranges::find(own, role) == own.end())
            AddCard(role, role->InModuleId != 0 && role->InModuleId != module->Id && !isBack);
    }
}

void UILibraryPanel::FreshSelectRoleMessage(const Ref<HeroRoleData>& role)
{
    GameHelper::SetLocalization(Text_Name.Lock(), "ui_library_name");
    GameHelper::SetLocalization(Text_Profession.Lock(), "ui_library_career");
    Trans_CardMessage->SetActive(bool(role));
    Trans_NoCards->SetActive(!role);
    auto head = role ? Resources::Load<Sprite>("UI/Textures/Icon/HeadIcon/" + role->HeadIcon) : nullptr;
    Image_RoleHead->SetSprite(head);
    Image_RoleHead->SetEnabled(bool(head));
    if (!role) {
        Trans_NoExperience->SetActive(true);
        for (auto& text : {Text_NameDetail, Text_ProfessionDetail, Text_GenderDetail, Text_Experience})
            text->SetContent(Unknown);
        return;
    }
    GameHelper::SetLocalization(Text_ProfessionDetail.Lock(), role->ProfName);
    // Experience belongs to the library entry, not to the role itself. It can be shown when the
    // role is that of the selected card; any other gets his name and no stories.
    if (SelectRoleCard && SelectRoleCard->Data->BaseData == role) {
        UIRoleCardElement::ShowName(Text_NameDetail.Lock(), *SelectRoleCard->Data);
        ShowExperience(SelectRoleCard->Data->Experience);
    } else {
        Text_NameDetail->SetContent(role->Name());
        ShowExperience({});
    }
    if (role->Sex == ESex::Man || role->Sex == ESex::Woman)
        GameHelper::SetLocalization(Text_GenderDetail.Lock(),
                                    role->Sex == ESex::Woman ? "ui_createRole_nvxing" : "ui_createRole_nanxing");
}

// The stories that somebody has come back from.
void UILibraryPanel::ShowExperience(const std::vector<int32_t>& stories)
{
    std::string lines;
    std::vector<std::string> names;
    for (int32_t id : stories)
        if (auto row = SheetManager::Instance()->MainSheet->StoryModuleSheet.Find(id)) {
            // The number is the place among the names found, not in stories. If 4, 9 and 12 are
            // given and the sheet lacks 9, lines becomes "{0}\n{1}" with the names of 4 and 12.
            lines += (names.empty() ? "{" : "\n{") + ToText(names.size()) + "}";
            names.push_back(row->Name);
        }
    Trans_NoExperience->SetActive(names.empty());
    GameHelper::SetLocalization(Text_Experience.Lock(), lines, names);
    BeginAtTop(ScrollView_Experience, Rect_ExperienceContent, Slider_Experience);
}

void UILibraryPanel::ActiveSliders()
{
    BeginAtTop(ScrollView_Experience, Rect_ExperienceContent, Slider_Experience);
    BeginAtTop(ScrollView_Cards, Rect_RolesContent, Slider_Roles);
}

void UILibraryPanel::BeginAtTop(const Weak<ScrollView>& view, const Weak<RectTransform>& content,
                                const Weak<Slider>& slider)
{
    Layout::Rebuild(view->Owner());
    view->BeginAtTop();
    slider->SetValueSilently(0);
    // A content of 500 in a view of 400 gets its slider; one of 400 doesn't.
    slider->Owner()->SetActive(content->Height() > view->Viewport->Height());
}

// --- What happens to the chosen one ---

void UILibraryPanel::_OnMakeSureClick()
{
    auto card = SelectRoleCard.Lock();
    if (!card)
        return;
    // A locked card can't begin a story; to continue one, the lock isn't asked.
    if (!IsEnterSaveData && card->IsLock) {
        // The guide himself would speak behind this page.
        if (auto guide = UIHallNpcDialogPanel::Existing())
            Forget(UIMsgHintPanel::Instance()->ShowPopup(guide->LineAbout(EHallNpcState::CantUse), false));
        return;
    }
    // Three ways on: continuing leads to the page of saves, old saves lead to a question, and
    // without any it goes to EnterGame at once.
    if (IsEnterSaveData) {
        HallWorld::Instance()->CurrentRoleKey = card->Data->SaveKey;
        if (auto saves = UISavePanel::Instance())
            saves->Open();
    } else if (SaveManager::Instance()->CheckIsHaveSaveData(card->Data->SaveKey)) {
        BeginAgain();
    } else {
        EnterGame();
    }
    if (auto panel = UICreateCharacterPanel::Existing())
        panel->IsFreshSkillPage = true;
}

// With the first story that somebody begins, all that was saved of him before is gone.
void UILibraryPanel::BeginAgain()
{
    // Without a map no question is asked, since EnterGame would refuse anyway. Cancelling has no
    // handler, so all saves stay.
    auto module = HallWorld::Instance()->GetCurrentModule();
    auto box = UIMsgConfirmPanel::Instance();
    if (box && module && module->HasMap())
        Forget(box->ShowOpt(
            "ui_library_beginagain", "common_queren_name", "common_quxiao_name",
            [self = Weak<UILibraryPanel>(this)] { self->EnterGame(); }, nullptr));
}

void UILibraryPanel::EnterGame()
{
    // May be called by the confirm box some time after the tap, so selection and module are looked
    // up again.
    auto hall = HallWorld::Instance();
    auto module = hall->GetCurrentModule();
    // Nobody loses his saves for a story that can't begin.
    if (!SelectRoleCard || !module || !module->HasMap())
        return;
    // Taken before Close, which clears the selection.
    auto role = SelectRoleCard->Data;
    CardData = role->BaseData;
    // FreshCards finds him by this when the story is continued.
    role->InModuleId = hall->CurrentModuleId;
    if (!role->SaveKey.empty())
        SaveManager::Instance()->DeleteRoleSaveData(role->SaveKey);
    hall->CurrentRoleKey = role->SaveKey;
    Close();
    if (auto panel = UICreateCharacterPanel::Existing())
        panel->Close();
    if (auto panel = UIHallPanel::Instance())
        panel->StartGame();
}

void UILibraryPanel::_OnRoleDetailClick()
{
    auto card = SelectRoleCard.Lock();
    if (!card || !card->Data)
        return;
    if (auto hall = UIHallPanel::Existing())
        hall->ActiveMessageInfo(true);
    // The sheet gets a BattleRole to display; one is made here for it from the library's data.
    auto role = Make<BattleRole>();
    card->Data->BaseData->Install(role);
    role->Data = card->Data->BaseData;
    if (auto sheet = UICharacterInfoPanel::Instance()) {
        sheet->DisplayRole = role;
        sheet->Open(card->Data->BaseData, MainPageType::CharacterInfo, true, true);
    }
    Close();
}
