/*
 * Fills the page of specialities with pooled buttons and the row of states with pooled icons, and
 * opens the description of either. Both lists are given back to their pools before they are built
 * anew. Each description begins a new _view, which makes an item description that is still loading
 * give up its buttons. The width of the state row is measured from the icons, so FreshBuffInfo has
 * to run before ShowBuffDetailInfo.
 */
#include "core/config/SheetManager.h"
#include "core/objects/FastPrefabPool.h"
#include "core/sheets/SkillSheets.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "skills/buffs/BuffData.h"
#include "ui_character/sheet/SheetElements.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"

// His specialities, a page of their own, and the states that he is in, a row beside his name.

template <class T>
static void Return(const Weak<FastPrefabPool>& pool, std::vector<Weak<T>>& elements)
{
    // The member list is emptied before the first element goes back, so it holds nothing that the
    // pool may hand out again. Elements that are gone already are skipped.
    for (auto& element : std::exchange(elements, {}))
        if (element)
            pool->Recycle(element->Trans());
}

// --- Specialities ---

void UICharacterInfoPanel::_UpdateSpecialityInfo()
{
    Return(Pool_SpecialityButton, SpecialityButtons);
    // -1 means that none is chosen yet.
    Forget(_UpdateSpecialityInfo(-1));
    // ShowPage hides this tip, so the page has to be switched before this runs.
    Image_EmptyTip->SetActive(Data->Specialities.Count() == 0);
    const auto& sheet = SheetManager::Instance()->MainSheet->RoleSpecialitySheet;
    for (const auto& [id, entries] : Data->Specialities) {
        auto button = Pool_SpecialityButton->Alloc<UISpecialityButtonElement>();
        // A pooled button may still carry the id, mark and click of its former use.
        button->Reset();
        button->Owner()->SetActive(true);
        // Listed before the sheet is asked, so a button without a row still finds its way back to
        // the pool. It stays blank, with id -1 and no click.
        SpecialityButtons.push_back(button);
        if (auto row = sheet.Find(id))
            button->SetButtonElement(id, row->Name, [self = Weak<UICharacterInfoPanel>(this)](int32_t id) {
                self->_OnClickSpecialityElementButton(id);
            });
    }
}

Task<> UICharacterInfoPanel::_UpdateSpecialityInfo(int32_t id)
{
    _view.Begin();
    HideBuffDetailInfo();
    Info()->UpdateRightRegionShow(true);
    auto row = SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Find(id);
    // No row with -1 is passed on as null, to show that nothing is chosen; any other unknown id
    // leaves the description as it was.
    return row || id == -1 ? Info()->ShowSpecialityInfo(row) : Task<>();
}

void UICharacterInfoPanel::_OnClickSpecialityElementButton(int32_t id)
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    for (auto& button : SpecialityButtons)
        button->SetButtonState(button->SpecialityId == id);
    // Lets go of the item, so that coming back to the character page does not describe it again.
    Select(nullptr);
    Forget(_UpdateSpecialityInfo(id));
}

// --- States ---

static std::vector<Ref<BuffData>> Known(const RoleData& role)
{
    // Works on a copy, so the hidden states are left out here but stay with the role.
    auto buffs = role.BuffList;
    std::erase_if(buffs, [](auto& buff) { return buff->IsHide(); });
    return buffs;
}

void UICharacterInfoPanel::_ClearBuffIconElements() { Return(Pool_BuffIcon, BuffIconElements); }

void UICharacterInfoPanel::FreshBuffInfo()
{
    _ClearBuffIconElements();
    const auto buffs = Known(*Data);
    Trans_BuffInfo->SetActive(!buffs.empty());
    for (auto& buff : buffs)
        if (auto icon = Pool_BuffIcon->Alloc<UICharacterInfoBuffElement>()) {
            icon->SetElement(buff, buff == buffs.back());
            icon->Owner()->SetActive(true);
            BuffIconElements.push_back(icon);
        }
    // Between the tabs on both sides there is room for so much; many states need it all.
    constexpr float room = 128, roomBesideTitle = 90;
    // Needs the icons just added. A width of 200 gives 128 / 200 = 0.64, a width of 100 stays at
    // 1, and the lower bound of 1 keeps an empty row from dividing by zero.
    const float width = BuffRowWidth(), scale = std::min(room / std::max(width, 1.0f), 1.0f);
    Trans_BuffInfo->Trans()->SetLocalScale({scale, scale, 1});
    Rect_BuffTitle->Owner()->SetActive(width <= roomBesideTitle);
    // Puts the title 4 left of the centred row: a width of 60 gives -34.
    Rect_BuffTitle->SetLocalPosition({-width / 2 - 4, Rect_BuffTitle->LocalPosition().Y, 0});
}

float UICharacterInfoPanel::BuffRowWidth() const
{
    if (BuffIconElements.empty())
        return 0;
    // Takes the last icon's width for all of them: three icons of 20 with a spacing of 2 make 60 +
    // 4 = 64.
    const float count = static_cast<float>(BuffIconElements.size());
    const float space = Button_ShowBuffInfo->Owner()->Get<HorizontalLayoutGroup>()->Spacing;
    return BuffIconElements.back()->Owner()->Rect()->Width() * count + space * (count - 1);
}

Task<> UICharacterInfoPanel::ShowBuffDetailInfo()
{
    // Stays set until HideBuffDetailInfo, so tapping the row again does not load the same text
    // twice.
    if (_showBuffInfo)
        return {};
    _showBuffInfo = true;
    _view.Begin();
    Info()->UpdateRightRegionShow(true);
    Info()->ClearButtonElements();
    Image_BuffSelect->SetWidth(BuffRowWidth() + 6);
    Image_BuffSelect->Owner()->SetActive(!BuffIconElements.empty());
    return Info()->ShowBuffInfo(Known(*Data));
}

// Takes away only the flag and the frame. The text stays until the caller shows another
// description.
void UICharacterInfoPanel::HideBuffDetailInfo()
{
    _showBuffInfo = false;
    Image_BuffSelect->Owner()->SetActive(false);
}
