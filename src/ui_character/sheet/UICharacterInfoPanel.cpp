/*
 * Opens, fills and closes the character sheet, for the player's hero or for another person on the
 * map. Both Open methods set Data and the kind of view and then meet in Appear, which resets the
 * state, shows the figure and calls FreshData. FreshData redraws texts, bag, worn things and
 * states from DisplayRole, and does nothing unless IsOpen is set. Descriptions are written into
 * the shared UICommonInfoPanel, and Close undoes what Appear set up and hands control back to the
 * library or the map.
 */
#include "ui_character/sheet/UICharacterInfoPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui/widgets/Inks.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_character/sheet/SheetElements.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"

REGISTER_CLASS(UICharacterInfoPanel);
REGISTER_OPERATION(UICharacterInfoPanel, PullCameraProcess);
REGISTER_OPERATION(UICharacterInfoPanel, ResetCameraProcess);

// Ties the fields to objects by their path in the prefab, so renaming or moving an object there
// means changing the path here.
void UICharacterInfoPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_WeaponInfo, Pool_ItemInfo, Pool_EquipInfo, Pool_SpecialityButton, Pool_ItemCraft, Pool_CraftResult,
             Pool_BuffIcon, Trans_Character);
    f.Bind("Trans_Character/Anim_Content/Image_FromLibBG", Image_FromLibBG);
    const std::string content = "Trans_Character/Anim_Content/Content/";
    BIND_ALL(content, Trans_RoleModel, Trans_AimPoint, Button_Close);
    f.Bind(content + "Button_Close/Text_Close", Text_Close);

    const std::string buffs = content + "Trans_BuffInfo";
    f.Bind(buffs, Trans_BuffInfo);
    f.Bind(buffs + "/Button_ShowBuffInfo", Button_ShowBuffInfo);
    f.Bind(buffs + "/Text_BuffInfoTitle", Rect_BuffTitle);
    f.Bind(buffs + "/Image_BuffSelect", Image_BuffSelect);

    const std::string craft = content + "Trans_Craft";
    f.Bind(craft, Trans_Craft);
    BIND_ALL(craft + "/Buttons/", Button_CloseCraft, Trans_ConfirmCraft);
    f.Bind(craft + "/Buttons/Trans_ConfirmCraft/Button_ConfirmCraft", Button_ConfirmCraft);

    const std::string things = content + "Trans_EquipInfo/ItemsMenu/", menu = things + "Menu/";
    BIND_ALL(menu, Image_Item, Image_NovelItem, Text_Title_Item, Text_Title_NovelItem, Button_Item_Menu,
             Button_NovelItem_Menu);
    BIND_ALL(things, Trans_ItemMenuScrollRect, Trans_NoItems);
    f.Bind(things + "DeleteButton/Button_DeleteItem", Button_DeleteItem);

    const std::string left = content + "Trans_LeftRange/", tabs = left + "SwitchButton/";
    f.Bind(content + "Trans_LeftRange", Trans_LeftRange);
    BIND_ALL(left + "BG/", Image_CharacterInfoBG, Image_SpecialityBG, Image_EmptyTip);
    f.Bind(tabs + "Button_CharacterInfo", Button_CharacterInfo);
    f.Bind(tabs + "Button_CharacterInfo/Text_CharacterInfo", Text_CharacterInfo);
    f.Bind(tabs + "Button_SpecialityInfo", Button_SpecialityInfo);
    BIND_ALL(tabs + "Button_SpecialityInfo/", Text_SpecialityInfo, Text_SpecialityInfoLock, Image_SpecialityLock);
    f.Bind(left + "Trans_SpecialityInfoPage", Trans_SpecialityInfoPage);

    const std::string page = left + "Trans_CharacterInfoPage";
    f.Bind(page, Trans_CharacterInfoPage);
    f.Bind(page + "/Name/Text_Value_Name", Text_Value_Name);
    f.Bind(page + "/Job/Text_Value_Job", Text_Value_Job);
    f.Bind(page + "/Sex/Text_Value_Sex", Text_Value_Sex);
    // Text i shows the enum value i + 1 in FreshRoleMessage, so the order here has to follow
    // EHeroAttribute. The spaces in the INT path belong to the name that is looked up.
    constexpr const char* attributes[] = {"STR/Text_Value_STR", "DEX/Text_Value_DEX", "INT /Text_Value_INT ",
                                          "POW/Text_Value_POW", "APP/Text_Value_APP", "CON/Text_Value_CON"};
    // Runs over the fields and not over the paths, so _attributes may not grow beyond the six
    // paths above.
    for (size_t i = 0; i < _attributes.size(); ++i)
        f.Bind(page + "/BaseAttribute/" + attributes[i], _attributes[i]);
    f.Bind(page + "/AdditiveAttribute/Hp/Text_Value_Hp", Text_Value_Hp);
    f.Bind(page + "/AdditiveAttribute/San/Text_Value_San", Text_Value_San);
    f.Bind(page + "/AdditiveAttribute/Mp/Text_Value_Mp", Text_Value_Mp);
    f.Bind(page + "/AdditiveAttribute/AddDamage/Text_Value_AddDamage", Text_Value_AddDamage);
    f.Bind(page + "/AdditiveAttribute/Luck/Text_Value_Luck", Text_Value_Luck);
}

template <class T>
static void Take(const Weak<FastPrefabPool>& pool, std::vector<Weak<T>>& elements)
{
    // The pool's preload amount decides how many slots there are. For equipment and weapons that
    // number stays, while FillBag lets the bag grow and shrink later.
    for (int32_t i = 0; i < pool->PreloadAmount; ++i) {
        auto element = pool->Alloc<T>();
        element->Owner()->SetActive(true);
        elements.push_back(element);
    }
}

void UICharacterInfoPanel::Initialize()
{
    // Held weakly, so the buttons, which belong to the panel's tree, do not keep the panel alive.
    const Weak<UICharacterInfoPanel> self(this);
    Button_Close->OnClick.Add([self] { self->Close(); });
    Button_CharacterInfo->OnClick.Add([self] { self->OnClickCharacterPage(); });
    Button_SpecialityInfo->OnClick.Add([self] { self->OnClickSpecialityPage(); });
    OnTap(Button_Item_Menu, this, [](auto& panel) { panel.SetItemMenu(ItemMenuType::Normal); });
    OnTap(Button_NovelItem_Menu, this, [](auto& panel) { panel.SetItemMenu(ItemMenuType::Novel); });
    OnTap(Button_DeleteItem, this, &UICharacterInfoPanel::_OnClickDeleteItemButton);
    OnTap(Button_CloseCraft, this, &UICharacterInfoPanel::_HideItemCraftPanel);
    OnTap(Button_ConfirmCraft, this, &UICharacterInfoPanel::_OnConfirmItemCraft);
    OnTap(Button_ShowBuffInfo, this, &UICharacterInfoPanel::ShowBuffDetailInfo);
    // The slots have to exist before the first FreshData, since FillWorn fills only those it
    // finds.
    Take(Pool_ItemInfo, Items);
    Take(Pool_EquipInfo, Equips);
    Take(Pool_WeaponInfo, Weapons);
    Take(Pool_ItemCraft, ItemCraftSource);
    Take(Pool_CraftResult, ItemCraftResult);
    GameHelper::SetLocalization(Text_Close.Lock(), "ui_library_fanhui");
    // Stays hidden until Appear.
    Trans_Character->SetActive(false);
}

// The slots go with the panel's own tree.
void UICharacterInfoPanel::Uninitialize()
{
    ForEachSlot([](UIItemElement& slot) { slot.UnRegisterIconEvent(); });
}

// Asked for at each use and not stored, so no reference to a panel that is gone is left behind.
Ref<UICommonInfoPanel> UICharacterInfoPanel::Info() const { return UICommonInfoPanel::Instance(); }

// --- Opening and closing ---

void UICharacterInfoPanel::Open(const Ref<HeroRoleData>& data, MainPageType, bool isEnter, bool isFromLib)
{
    // A second call while the sheet is open is ignored, and the first person stays.
    if (IsOpen || !data)
        return;
    Data = data;
    IsEnterGame = isEnter;
    _isNpc = false;
    // When entering a game DisplayRole is left as it is, so it has to be set by then: ShowModel in
    // Appear installs it before FreshData can look for the hero.
    if (!isEnter)
        DisplayRole = BattleHelper::HeroInfo();
    Appear(isFromLib);
}

// He is only read, and nobody else has a way out to offer.
void UICharacterInfoPanel::Open(const Ref<NpcRoleModel>& model)
{
    // Role and data are both needed, the one for the figure and the things, the other for
    // specialities and states.
    if (IsOpen || !model || !model->Role || !model->NpcData())
        return;
    Data = model->NpcData();
    IsEnterGame = false;
    _isNpc = true;
    DisplayRole = model->Role;
    // Written before Appear, because FreshRoleMessage overwrites these two only when there is a
    // sex or a damage bonus to show. Afterwards the dashes would cover real values.
    for (auto& text : {Text_Value_Sex, Text_Value_AddDamage})
        text->SetContent("–"); // not everybody has one
    Appear(true);
    // Its buttons have faded away, and would still take the taps for the way out.
    if (auto panel = UIMapPanel::Existing()) {
        panel->ActiveInfoDisplay(false);
        panel->ActiveButtonMenu(false);
    }
}

// Starts from a clean state, as the panel object is reused and the fields still hold what the last
// visit left.
void UICharacterInfoPanel::Appear(bool hasClose)
{
    if (auto hero = BattleHelper::MapHero())
        hero->EnterState(EMapRoleState::Idle, true);
    // Has to be set before FreshData, which returns at once while the sheet is closed.
    IsOpen = true;
    _selectedItem = nullptr;
    // Cleared so that ShowBuffDetailInfo at the end does not take the states for already shown.
    _showBuffInfo = false;
    Image_BuffSelect->Owner()->SetActive(false);
    Image_FromLibBG->SetActive(true);
    Button_Close->Owner()->SetActive(hasClose);
    Button_DeleteItem->Owner()->SetActive(CanAct());
    Trans_Character->SetActive(true);
    ShowModel();
    Info()->Open(true);
    _itemMenuType = ItemMenuType::Normal;
    LeaveCrafting();
    Trans_ItemMenuScrollRect->BeginAtTop();
    // Page and menu are set before the refresh, since _UpdateItemMenu picks its list by
    // _itemMenuType.
    ShowPage(false);
    FreshData();
    // Comes last: its frame is as wide as the row of icons that FreshData has just built.
    Forget(ShowBuffDetailInfo());
}

void UICharacterInfoPanel::Close()
{
    if (!IsOpen)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Actions that are still waiting look at IsOpen when they come back, and then leave the sheet
    // alone.
    IsOpen = false;
    // Lets a description that is still loading end without adding buttons.
    _view.End();
    Trans_Character->SetActive(false);
    _selectedItem = nullptr;
    _inItemCraftState = false;
    _ClearBuffIconElements();
    HideModel();
    // Asks first whether the other panel still exists, so closing does not call on one that is
    // gone.
    if (auto info = UICommonInfoPanel::HasInstance() ? Info() : nullptr) {
        info->ClearButtonElements();
        info->Close();
    }
    // In the hall the library takes over again and gets the data of whoever was shown; elsewhere
    // the map's display and buttons, which opening for another person switched off, come back.
    if (HallWorld::IsInHall()) {
        if (auto library = UILibraryPanel::Existing())
            Forget(library->ComeBack(library->IsEnterSaveData, Data));
    } else if (auto panel = UIMapPanel::Existing()) {
        panel->ActiveInfoDisplay(true);
        panel->ActiveButtonMenu(true);
    }
}

// --- The figure ---

void UICharacterInfoPanel::ShowModel()
{
    // Takes the former figure away first, so there is one at most.
    HideModel();
    auto model = GameHelper::Alloc<RoleModel>(RoleModel::PathOf(Data->Res));
    // Without a model the sheet still works, only the place of the figure stays empty.
    if (!model)
        return;
    Model = model;
    GameHelper::RestTransform(model->Trans(), Trans_RoleModel.Lock());
    model->Install(DisplayRole, true);
    model->Trans()->SetLocalScale({150, 150, 150});
    // Moves the figure to the layer and sorting layer of the interface, as a model made for the
    // map would otherwise be drawn among the things of the map.
    if (auto figure = model->SpriteRender.Lock()) {
        figure->Material = nullptr;
        figure->Owner()->SetLayer(Layers::UI);
        figure->SetSortingLayer("UI");
        figure->SortingOrder = 4;
    }
}

void UICharacterInfoPanel::HideModel()
{
    // The field is emptied before the model is taken down, so a second call finds nothing to do.
    // UnInstall answers the Install in ShowModel and has to come before Destroy.
    if (auto model = std::exchange(Model, nullptr).Lock()) {
        model->UnInstall();
        model->Owner()->Destroy();
    }
}

// --- What is written about him ---

void UICharacterInfoPanel::FreshData()
{
    if (!IsOpen)
        return;
    // An error in one part is logged and ends this refresh, but does not reach the caller. The
    // parts after it keep what they showed before.
    try {
        // The hero is fetched again at each refresh, so the sheet does not hold on to an older
        // role. Somebody who is only looked at keeps the role given on opening.
        if (CanAct())
            DisplayRole = BattleHelper::HeroInfo();
        // Without specialities the tab shows its lock, which goes with OnClickSpecialityPage
        // ignoring the tap.
        const bool hasSpecialities = Data->Specialities.Count() > 0;
        Text_SpecialityInfo->Owner()->SetActive(hasSpecialities);
        Text_SpecialityInfoLock->SetActive(!hasSpecialities);
        Image_SpecialityLock->SetActive(!hasSpecialities);
        FreshRoleMessage(DisplayRole->Data);
        _UpdateItemMenu();
        FillWorn();
        // After both fills, since the marks depend on the items now lying in the slots.
        MarkSelected();
        FreshBuffInfo();
    } catch (const std::exception&) {
        Log::CurrentException("UICharacterInfoPanel");
    }
}

// Writes name, job, attributes and the other values of the person shown, and ignores data that
// belongs to anybody else.
void UICharacterInfoPanel::FreshRoleMessage(const Ref<RoleData>& data)
{
    // Others are hurt and healed while he is looked at.
    if (!IsOpen || !data || data != DisplayRole->Data)
        return;
    auto set = [](const Weak<Text>& text, const auto& value) { text->SetContent(ToText(value)); };
    auto setOf = [](const Weak<Text>& text, auto value, auto most) {
        text->SetContent(ToText(value) + "/" + ToText(most));
    };
    Text_Value_Name->SetContent(data->Name());
    Text_Value_Job->SetContent(data->ProfessionName());
    // With no sex given the text is left alone, which keeps the dash set on opening.
    if (data->Sex != ESex::None)
        Text_Value_Sex->SetContent(Localized(data->Sex == ESex::Woman ? "ui_createRole_nvxing" : "ui_createRole_nanxing"));
    // The enum's values are read from 1 on, so field 0 shows value 1.
    for (size_t i = 0; i < _attributes.size(); ++i)
        set(_attributes[i], data->Attribute.GetValue(static_cast<EHeroAttribute>(i + 1)));
    // Whoever waits in the hall has slept well.
    if (HallWorld::IsInHall()) {
        // This changes the role itself and not just the texts: opening the sheet in the hall
        // really fills up all three values. It has to happen before they are written below.
        data->Hp = data->MaxHp;
        data->SetSan(data->MaxSan);
        data->Mp = data->MaxMp;
    }
    setOf(Text_Value_Hp, data->Hp, data->MaxHp);
    setOf(Text_Value_San, data->San(), data->MaxSan);
    setOf(Text_Value_Mp, data->Mp, data->MaxMp);
    // Without bonus dice the text stays as it was. A highest value of 4 is written as 1-4, while a
    // highest value of 1 shows the attribute's own added damage.
    if (!data->DamageBonus.IsEmptyDice()) {
        const int32_t most = data->DamageBonus.GetValue(true);
        Text_Value_AddDamage->SetContent(most == 1 ? ToText(data->Attribute.InitAddDamage()) : "1-" + ToText(most));
    }
    // Luck is measured against the limit for everybody, not against a maximum of this role.
    setOf(Text_Value_Luck, data->Attribute.Luck(), BaseAttribute::GetMaxValue(EHeroAttribute::Luck));
}

// --- The two pages ---

void UICharacterInfoPanel::ShowPage(bool isSpeciality)
{
    // Switches backgrounds, tab colours and contents together, and loads nothing. Callers fill the
    // page and the description afterwards.
    _isSpecialityPage = isSpeciality;
    Image_CharacterInfoBG->SetActive(!isSpeciality);
    Image_SpecialityBG->SetActive(isSpeciality);
    Text_CharacterInfo->Color = isSpeciality ? LightInk : DarkInk;
    Text_SpecialityInfo->Color = isSpeciality ? DarkInk : LightInk;
    Trans_CharacterInfoPage->SetActive(!isSpeciality);
    Trans_SpecialityInfoPage->SetActive(isSpeciality);
    // Hidden for both pages; _UpdateSpecialityInfo shows it again if there is nothing to list.
    Image_EmptyTip->SetActive(false);
    Info()->UpdateRightRegionShow(isSpeciality);
}

void UICharacterInfoPanel::OnClickCharacterPage()
{
    if (!_isSpecialityPage)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    ShowPage(false);
    // Brings back the description of the item that is still chosen. After a speciality was tapped
    // there is none, and null clears the description's buttons.
    Forget(_UpdateItemInfo(_selectedItem));
}

void UICharacterInfoPanel::OnClickSpecialityPage()
{
    // A tap on the open page is ignored, so the list is not rebuilt and the chosen speciality
    // stays marked.
    if (_isSpecialityPage || !Data || Data->Specialities.Count() == 0)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    ShowPage(true);
    // Has to follow ShowPage, which would otherwise hide the tip for an empty list again.
    _UpdateSpecialityInfo();
}
