/*
 * Shows messages about changes one at a time, in the order they were asked for. Open puts each in
 * a queue through ShowInTurn, which waits for its turn and for the end of any narration, then runs
 * Show and Hide and lets the next one in. Show plays the coloured masks, lists the rows and waits
 * until Close sets _isDismissed. All messages share one canvas, one row pool and the flags
 * _canTouch and _isDismissed, so no two may be shown together.
 */
#include "ui_character/UIRoleChangeInfoTipPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/records/ChangeInfoData.h"
#include "model/saves/GameWorldRecord.h"
#include "ui_character/UIRoleChangeElement.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(UIRoleChangeInfoTipPanel);

namespace {

constexpr int OrderOnTop = 4000;
constexpr float SecondsPerRow = 0.1f, HidingSeconds = 0.5f;
// So many lines are seen at once; the paper grows with them.
constexpr size_t MostSeenRows = 4;
constexpr float RowHeight = 30, PaperAround = 78;

bool IsNarrating() { return UIScreenTipPanel::HasInstance() && UIScreenTipPanel::Instance()->IsRun; }

} // namespace

void UIRoleChangeInfoTipPanel::Initialize()
{
    Trans_MaskPanel->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
    // Show may raise the order to OrderOnTop; Hide puts this one back.
    _defaultOrder = Owner()->Get<Canvas>()->SortingOrder;
    // A tap on a long list is for the whole screen, too.
    for (auto& button : {Button_CloseBtn.Lock(), ScrollView_AutoScroll->Get<Button>()})
        button->OnClick.Add([self = Weak<UIRoleChangeInfoTipPanel>(this)] {
            if (self->_canTouch)
                self->Close();
        });
}

// --- The queue ---

Task<> UIRoleChangeInfoTipPanel::Open(Ref<ChangeInfoData> showData, bool isSetCanvasOrder)
{
    if (!showData)
        return {};
    auto told = ShowInTurn(showData, isSetCanvasOrder);
    if (!IsNarrating())
        return told;
    // The message keeps waiting in the queue, but the caller gets a finished task and can go on
    // with the narration whose end the message itself waits for.
    Forget(std::move(told));
    return {};
}

Task<> UIRoleChangeInfoTipPanel::OpenOnceDefaultItemChange(int32_t itemId)
{
    auto message = Make<ChangeInfoData>();
    message->SetDefaultTitleStr(EChangeType::Item);
    message->CreatItemData(itemId, false);
    return Open(message, false);
}

Task<> UIRoleChangeInfoTipPanel::ShowInTurn(Ref<ChangeInfoData> message, bool isOnTop)
{
    const auto story = BattleHelper::Record();
    // Noted now because story may turn empty during the wait below. A message told outside any
    // story has none to lose and is shown in any case.
    const bool hasStory = bool(story);
    const uint32_t turn = _turns.Join();
    co_await Until([this, turn] { return _turns.IsFirst(turn) && !IsNarrating(); });
    // What happened in a story that is over is nobody's business any more.
    if (!hasStory || story) {
        // A failure is only logged, so Hide and Leave still run; a turn that was never left would
        // hold up the messages after it.
        try {
            co_await Show(message, isOnTop);
        } catch (const std::exception& failure) {
            Log::Exception(failure);
        }
        co_await Hide();
    }
    _turns.Leave(turn);
}

// --- One message ---

Task<> UIRoleChangeInfoTipPanel::Show(Ref<ChangeInfoData> message, bool isOnTop)
{
    IsOpen = true;
    // Clears a Close that came while nothing was shown, which would otherwise dismiss this message
    // at once. Taps count only after the last row is listed, but a call of Close works before
    // that, too.
    _canTouch = _isDismissed = false;
    if (isOnTop || IsAnyOpen<UIMapViewPanel>())
        Owner()->Get<Canvas>()->SortingOrder = OrderOnTop;
    if (co_await ShowMasks(message->GetShowMaskTipsData()) || _isDismissed)
        co_return;

    if (message->TitleStr.empty())
        message->SetDefaultTitleStr(message->TitleType);
    Text_ChangeNameText->SetContent(message->TitleStr);
    co_await ListRows(message);
    if (_isDismissed)
        co_return;
    _canTouch = true;
    Text_ContiueText->SetActive(true);
    co_await Until([this] { return _isDismissed; });
}

Task<> UIRoleChangeInfoTipPanel::ListRows(Ref<ChangeInfoData> message)
{
    const size_t count = message->datas.size();
    // Four rows already use the scrolling list but can't be scrolled, since they fit. The height
    // is 78 + 30 = 108 for one row and stops at 198 for four or more.
    const bool isLong = count >= MostSeenRows;
    const float height = PaperAround + RowHeight * static_cast<float>(std::min(count, MostSeenRows));
    Image_PanelBg->Rect()->SetHeight(height);
    Trans_leftTrs->SetAnchoredPosition({0, height / 2 - 24});
    Text_ContiueText->Rect()->SetAnchoredPosition({0, -height / 2 + 19});
    Text_ContiueText->SetActive(false);
    Image_DownTips->SetActive(false);
    ScrollView_CenterScroll->SetActive(!isLong);
    ScrollView_AutoScroll->SetActive(isLong);
    auto scroll = ScrollView_AutoScroll->Get<ScrollView>();
    scroll->BeginAtTop();
    scroll->SetEnabled(count > MostSeenRows);
    Anim_Content->Owner()->SetActive(true);
    Anim_Content->Play("ShowPanel");

    for (size_t i = 0; i < count && !_isDismissed; ++i) {
        auto row =
            Pool_ChangeItem->Alloc<UIRoleChangeElement>(isLong ? Trans_AutoContent.Lock() : Trans_FixedContent.Lock());
        _elements.push_back(row);
        row->Refesh(message->datas[i]);
        co_await Seconds(SecondsPerRow);
    }
    Image_DownTips->SetActive(count > MostSeenRows);
}

// The vector is taken by value so that it lives on in the coroutine through the waits. With the
// default times each mask takes 0.85 seconds, and a dismissal is noticed only once a mask has
// faded. Mask 2 makes the result true, and then Show lists no rows.
Task<bool> UIRoleChangeInfoTipPanel::ShowMasks(std::vector<int32_t> masks)
{
    bool isBlood = false;
    for (int32_t mask : masks) {
        if (mask != 1 && mask != 2) {
            Log::Error("错误的查看蒙版模式");
            continue;
        }
        isBlood |= mask == 2;
        auto image = Image_MaskImg.Lock();
        image->SetSprite(mask == 1 ? SanMaskTwo : BloodMaskTwo);
        image->SetAlpha(0);
        Trans_MaskPanel->SetActive(true);
        Tweens::Change(image, &Graphic::Alpha, &Graphic::SetAlpha, 1, ShowFxTime);
        co_await Seconds(ShowFxTime);
        Tweens::Change(image, &Graphic::Alpha, &Graphic::SetAlpha, 0, HideFxTime);
        co_await Seconds(HideFxTime);
        Trans_MaskPanel->SetActive(false);
        if (_isDismissed)
            break;
    }
    co_return isBlood;
}

// Only an open paper needs time to go; after masks alone there is no wait. The rows return to the
// pool after the animation, so that they stay on the paper until it is gone.
Task<> UIRoleChangeInfoTipPanel::Hide()
{
    if (Anim_Content->Owner()->IsActive()) {
        Anim_Content->Play("HidePanel");
        co_await Seconds(HidingSeconds);
    }
    Trans_MaskPanel->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
    Owner()->Get<Canvas>()->SortingOrder = _defaultOrder;
    for (auto& row : _elements)
        Pool_ChangeItem->Recycle(row->Trans());
    _elements.clear();
    IsOpen = false;
}

// Only sets flags: Show, ListRows and ShowMasks look at _isDismissed and end by themselves, and
// ShowInTurn then runs Hide.
void UIRoleChangeInfoTipPanel::Close()
{
    _isDismissed = true;
    _canTouch = false;
}

void UIRoleChangeInfoTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("ShowFxTime", ShowFxTime, Authored | Copied);
    f("HideFxTime", HideFxTime, Authored | Copied);
    f("SanMaskTwo", SanMaskTwo, Authored | Copied);
    f("BloodMaskTwo", BloodMaskTwo, Authored | Copied);
    BIND_ALL("", Pool_ChangeItem, Trans_MaskPanel);
    f.Bind("Trans_MaskPanel/Image_MaskImg", Image_MaskImg);
    f.Bind("Anim_Content", Anim_Content);
    BIND_ALL("Anim_Content/", Button_CloseBtn, Image_PanelBg, ScrollView_AutoScroll);
    f.Bind("Anim_Content/ScrollView_AutoScroll/Viewport/Trans_AutoContent", Trans_AutoContent);
    f.Bind("Anim_Content/ScrollView_CenterScroll", ScrollView_CenterScroll);
    f.Bind("Anim_Content/ScrollView_CenterScroll/Viewport/Trans_FixedContent", Trans_FixedContent);
    BIND_ALL("Anim_Content/", Image_DownTips, Trans_leftTrs);
    f.Bind("Anim_Content/Trans_leftTrs/Text_ChangeNameText", Text_ChangeNameText);
    f.Bind("Anim_Content/Text_ContiueText", Text_ContiueText);
}
