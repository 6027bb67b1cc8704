/*
 * Shows a small text box at a given place, on a raised canvas, and keeps it within the screen. The
 * overloads of Open prepare words and place; Show writes the words, but only on the way from
 * closed to open, so Close must come between two different texts. Close also gives the canvas back
 * the order that Initialize noted. OpenOnPress ties opening and closing to a press on a target.
 */
#include "ui_explore/items/UIDetailedTipPanel.h"

#include "core/config/GameConstants.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/ScreenFit.h"

REGISTER_CLASS(UIDetailedTipPanel);

namespace {

constexpr int AboveAll = 4000;
constexpr Vec2 RightBottom{1, 0}, CenterTop{0.5f, 1};

// The order decides for items with several marks: gear comes before weapon, and StoryProp counts
// only for what is neither.
std::string KindOf(const ItemData& item)
{
    if (item.HaveTag(EItemTag::CanEquipe))
        return GameConstants::EQUIP_KEY;
    if (item.HaveTag(EItemTag::CanWeapon))
        return GameConstants::WEAPON_KEY;
    return item.HaveAttr(EItemAttr::StoryProp) ? GameConstants::NOVEL_ITEM_KEY : GameConstants::NORMAL_ITEM_KEY;
}

} // namespace

void UIDetailedTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Trans_Content", Trans_Content);
    f.Bind("Trans_Content/Image_BG", Image_BG);
    BIND_ALL("Trans_Content/Image_BG/", Text_NameTitle, Image_NameLine, Text_NameContent);
}

void UIDetailedTipPanel::Initialize()
{
    Trans_Content->SetActive(false);
    _originPos = Image_BG->Rect()->LocalPosition().Flat();
    _panelCanvas = Owner()->Get<Canvas>();
    // Noted before the first Show raises it to AboveAll, so that Close can restore it.
    _defaultOrder = _panelCanvas->SortingOrder;
}

void UIDetailedTipPanel::Show(const std::string& des, const std::string& nameStr)
{
    IsOpen = true;
    _panelCanvas->SortingOrder = AboveAll;
    Trans_Content->SetActive(true);
    Text_NameTitle->Owner()->SetActive(!nameStr.empty());
    Image_NameLine->Owner()->SetActive(!nameStr.empty());
    GameHelper::SetLocalization(Text_NameTitle.Lock(), nameStr);
    Text_NameContent->SetContent(Localized(des));
}

void UIDetailedTipPanel::Open(const std::string& des, Vec3 pos, const std::string& nameStr)
{
    if (!IsOpen)
        Show(des, nameStr);
    Trans_Content->Trans()->SetPosition(pos);
    Image_BG->Rect()->SetPivot(RightBottom);
    // Here the parent goes to the place and the background back to its authored offset, since the
    // overload with setBgPivot moves the background itself.
    Image_BG->Rect()->SetLocalPosition(Vec3(_originPos));
    KeepOnScreen();
}

void UIDetailedTipPanel::Open(const Ref<GoldData>&, Vec3 pos) { Open("item_des_30000", pos, "item_name_30000"); }
void UIDetailedTipPanel::Open(int, Vec3 pos) { Open("item_des_30002", pos, ""); }

void UIDetailedTipPanel::Open(const Ref<ItemData>& item, Vec3 pos)
{
    Open(Format(Localized("ui_detailedtip_des_01"), Localized(KindOf(*item))), pos, item->Name());
}

void UIDetailedTipPanel::Open(Vec3 pos, const std::string& des, const std::string& nameStr, bool setBgPivot)
{
    if (!IsOpen)
        Show(des, nameStr);
    // The position is where the pivot lies. A box 200 wide and 100 high at (500, 300) covers x 300
    // to 500 and y 300 to 400 with RightBottom, x 400 to 600 and y 200 to 300 with CenterTop.
    Image_BG->Rect()->SetPivot(setBgPivot ? CenterTop : RightBottom);
    Image_BG->Trans()->SetPosition(pos);
    KeepOnScreen();
}

void UIDetailedTipPanel::OpenOnPress(const Ref<SceneObject>& target, InputListenerManager::PriorityType priority,
                                     const std::string& des, const std::string& nameStr, std::function<Vec3()> pos)
{
    // The words and the pos function are captured by value, because the callbacks run after this
    // call has returned.
    InputListenerManager::RegisterInputEvent(target,
                                             {.PressCallBack =
                                                  [des, nameStr, pos] {
                                                      if (auto panel = Instance())
                                                          panel->Open(des, pos(), nameStr);
                                                  },
                                              .CancelCallBack =
                                                  [](EPressState) {
                                                      // Asked first, so a release fetches no panel where
                                                      // there is none.
                                                      if (HasInstance())
                                                          Instance()->Close();
                                                  }},
                                             priority);
}

// What is pressed may lie at the very edge.
void UIDetailedTipPanel::KeepOnScreen() { KeepWithin(Image_BG->Rect(), Owner()->Rect()); }

void UIDetailedTipPanel::Close()
{
    if (!IsOpen)
        return;
    IsOpen = false;
    _panelCanvas->SortingOrder = _defaultOrder;
    Trans_Content->SetActive(false);
}
