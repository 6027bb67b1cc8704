/*
 * Shows words or a feeling in a box above a figure of the world and keeps that box on the screen.
 * Install ties a box to its target and listens for taps; ShowContent or ShowExpression then fills
 * it, OnLate lets it follow the target, and UnInstall returns it to the pool. Words are written
 * page by page, and each page waits for a tap or for its share of a given time. What covers the
 * map matters twice: Order decides how high the box lies, and IsOnMap whether a tap there is meant
 * for it.
 */
#include "ui_explore/talk/UIDialogBoxElement.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/PoolResManager.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui/UIRoot.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(UIDialogBoxElement);

namespace {

constexpr float BeginSeconds = 0.1f, ReadSeconds = 0.2f;

// Stops the voice from its destructor, so that it falls silent however the wait for a tap ends.
struct Hush
{
    ~Hush()
    {
        if (auto audio = AudioManager::Existing())
            audio->StopVoice();
    }
};

// Counts the boxes that wait for a tap, for IsAnyAsking. The destructor takes back what was added,
// also if the coroutine holding it is destroyed in the middle of a page.
struct Asking
{
    explicit Asking(bool asks) : Asks(asks) { Count += Asks; }
    ~Asking() { Count -= Asks; }
    const bool Asks;
    static inline int Count = 0;
};

constexpr int BelowPanels = -10, AboveViews = 25, InTheDark = 505;

// Above what covers the whole map, for it takes no taps for itself, and above the cards of a fight.
int Order(bool isInTheDark)
{
    // Install passes false, OnLate whether the box already lies in the dark. So a new box goes
    // there only if the dark is to stay, while an old one remains until it is over.
    auto screen = UIScreenTipPanel::Existing();
    // Nothing shines through a dark that ends, but what was said in it is seen to its end.
    if (screen && screen->IsDark() && (screen->StaysDark() || isInTheDark))
        return InTheDark;
    auto shop = UIMapShopPanel::Existing(); // it is seen until its last words are read
    const bool isCovered =
        IsAnyOpen<UIFirstPersonPanel, UIMapViewPanel>() || (shop && shop->IsSeen()) || BattleHelper::IsInBattle();
    return isCovered ? AboveViews : BelowPanels;
}

// Whatever covers the whole map counts as the map, and so does a dialogue while one of its steps lets somebody speak.
bool IsOnMap(const Ref<SceneObject>& touched, int order)
{
    auto talk = touched ? touched->GetInParents<UIMapEventPanel>() : nullptr;
    // Nothing touched means the bare map. A dialogue that is asking something itself keeps its
    // taps, and those on the screen tip count only for a box lying above its dark.
    return !touched || (talk && !talk->IsAsking()) || touched->GetInParents<UIFirstPersonPanel>() ||
           touched->GetInParents<UIMapShopPanel>() || touched->GetInParents<UIMapViewPanel>() ||
           (touched->GetInParents<UIScreenTipPanel>() && order == InTheDark);
}

} // namespace

void UIDialogBoxElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("NameColors", NameColors, Authored | Copied);
    f("TextColors", TextColors, Authored | Copied);
    f.Bind("Trans_Canvas", Trans_Canvas);
    f.Bind("Trans_Canvas/Trans_Dialog", Trans_Dialog);
    f.Bind("Trans_Canvas/Trans_Dialog/Trans_DialogShowType", Trans_DialogShowType);
    const std::string words = "Trans_Canvas/Trans_Dialog/Trans_DialogShowType/Trans_common_content", speech = words + "/";
    f.Bind(words, _words);
    BIND_ALL(speech, ImageSwitch_noheadbg, Trans_Seat, ImageSwitch_headbg);
    f.Bind(speech + "ImageSwitch_headbg/Image_head", Image_head);
    BIND_ALL(speech, ImageSwitch_DialogCorner, ImageSwitch_NextStepTip, Text_Content_Base);
    f.Bind(speech + "Text_Content_Base/Text_Content", Text_Content);
    f.Bind(speech + "Trans_Name", Trans_Name);
    BIND_ALL(speech + "Trans_Name/", ImageSwitch_Divide, Text_Name);
    f.Bind("Trans_Canvas/Trans_Expression", Trans_Expression);
    const std::string feeling = "Trans_Canvas/Trans_Expression/Anim_Expression";
    f.Bind(feeling, Anim_Expression);
    BIND_ALL(feeling + "/", ImageSwitch_ExpressionBg, ImageSwitch_Expression);
}

void UIDialogBoxElement::Clear()
{
    // Install begins with Clear, so a box that is used again drops its old tap handler before it
    // registers the new one.
    InputListenerManager::UnRegisterTouchUpEvent(Ref(this));
    IsSpeaking = IsAsking = false;
    for (auto& part : {Trans_Expression, Trans_Dialog, Trans_Canvas, Trans_DialogShowType})
        part->SetActive(false);
}

void UIDialogBoxElement::Install(const Ref<Transform>& target, Vec3 offset)
{
    Clear();
    _target = target;
    _offsetPos = offset;
    IsActive = true;
    // The handler just raises a flag, which ShowPage lowers before each wait. It reads _canvas
    // when a tap comes, so it may be registered before _canvas is set.
    InputListenerManager::RegisterTouchUpEvent(Ref(this), [self = Weak<UIDialogBoxElement>(this)] {
        if (IsOnMap(InputListenerManager::GetSelectObject<RectTransform>(), self->_canvas->SortingOrder))
            self->IsCheckClick = true;
    });
    _canvas = Owner()->Get<Canvas>();
    // _firstOrder is kept as the ceiling for words that go by themselves; see OnLate.
    _canvas->SortingOrder = _firstOrder = Order(false);
    if (auto root = UIRoot::Existing())
        _canvas->Camera = root->UICamera;
}

void UIDialogBoxElement::UnInstall()
{
    Clear();
    IsActive = false;
    if (auto pools = PoolResManager::Existing())
        pools->Pool_Dialog->Recycle(Trans());
}

void UIDialogBoxElement::OnLate()
{
    if (!IsActive)
        return;
    // When the figure is gone or hidden, the box returns to the pool by itself.
    if (!_target || !_target->Owner()->IsActiveInTree())
        return UnInstall();
    // What waits for a tap is seen over whatever has opened since. What goes by itself stays below.
    const int order = Order(_canvas->SortingOrder == InTheDark);
    // If a shop opens over a box that began at -10, Order gives 25: a box waiting for a tap rises
    // to 25, a timed one stays at min(25, -10) = -10.
    _canvas->SortingOrder = IsAsking ? order : std::min(order, _firstOrder);
    auto seen = BattleHelper::IsInBattle() ? BattleHelper::BattleCam() : BattleHelper::MapCam();
    auto screen = UIRoot::HasInstance() ? UIRoot::Instance()->UICamera.Lock() : nullptr;
    if (!seen || !screen)
        return;
    // The camera of the scene gives the point on the screen, and the UI camera turns it into a
    // place on the canvas. The depth in the scene is replaced by the canvas's own plane distance.
    const Vec3 point = seen->WorldToScreen(_target->Position() + _offsetPos);
    Trans_Canvas->Trans()->SetPosition(screen->ScreenToWorld({point.X, point.Y, _canvas->PlaneDistance}));
    KeepOnScreen();
}

// Words at the edge of the screen move in as a whole; only the tail stays above whoever says them. He may be upstairs.
void UIDialogBoxElement::KeepOnScreen()
{
    constexpr float margin = 4, corner = 14, feeling = 42;
    const Rect screen = Owner()->Rect()->LocalRect();
    Vec3 place = Trans_Canvas->Trans()->LocalPosition();
    const float height = IsSpeaking ? _words->AnchoredPosition().Y + _words->Height() : feeling;
    // With a screen from -300 to 300 and a height of 100, the place may lie between -296 and 196.
    // The max keeps the bounds in order when the screen is too low for the box.
    const float low = screen.Y + margin, high = std::max(screen.Top() - margin - height, low);
    // What he feels stands above what he says, and where that reaches to the top of the screen, beside it.
    if (auto said = Model && !IsSpeaking ? Model->Words() : nullptr) {
        const Vec2 words = said->Trans_Canvas->Trans()->LocalPosition().Flat() + said->_words->AnchoredPosition();
        const float head = said->Trans_Seat->IsActive() ? said->Trans_Seat->Rect()->Width() : 0;
        // Half of both widths, so that the two touch: words 200 wide put the feeling (200 + 42) /
        // 2 = 121 from their middle. The head sits at their left, so on that side its width is
        // added.
        const float side = (said->_words->Width() + feeling) / 2;
        place.Y = words.Y + said->_words->Height();
        if (place.Y > high)
            place = {words.X + (words.X < 0 ? side : -side - head), words.Y, place.Z};
    }
    place.Y = std::clamp(place.Y, low, high);
    Trans_Canvas->Trans()->SetLocalPosition(place);
    const float middle = place.X, half = _words->Width() / 2;
    const float head = Trans_Seat->IsActive() ? Trans_Seat->Rect()->Width() : 0;
    const float left = screen.X + margin + half + head, right = std::max(screen.Right() - margin - half, left);
    // A screen starting at -400 and words 200 wide without a head give left = -400 + 4 + 100 =
    // -296. For a speaker at -350 the words move by 54, and the tail, which moves with them, is
    // set back by 54. It may go no farther than 100 - 14 = 86, so that it doesn't pass the corner.
    const float way = std::clamp(middle, left, right) - middle, farthest = std::max(half - corner, 0.0f);
    _words->SetAnchoredPosition({way, _words->AnchoredPosition().Y});
    auto tail = ImageSwitch_DialogCorner->Owner()->Rect();
    tail->SetAnchoredPosition({std::clamp(-way, -farthest, farthest), tail->AnchoredPosition().Y});
}

// --- Words ---

bool UIDialogBoxElement::IsAnyAsking() { return Asking::Count > 0; }

void UIDialogBoxElement::ShowSpeaker(const HeadIconDialogData& head, bool isThought)
{
    const bool hasHead = bool(head.HeadImage);
    ImageSwitch_noheadbg->Owner()->SetActive(!hasHead);
    ImageSwitch_headbg->Owner()->SetActive(hasHead);
    Trans_Seat->SetActive(hasHead);
    Image_head->SetSprite(head.HeadImage);
    // Any direction but Left turns the picture half around its vertical axis, which mirrors it.
    Image_head->Trans()->SetLocalAngles({0, head.HeadDir == ERoleDir::Left ? 0.0f : 180.0f, 0});
    for (auto& part :
         {ImageSwitch_headbg, ImageSwitch_noheadbg, ImageSwitch_DialogCorner, ImageSwitch_NextStepTip, ImageSwitch_Divide})
        part->SetImage(isThought);
    // The bool is the index: entry 0 is for speech, entry 1 for thoughts, so both colour lists
    // need two entries.
    Text_Name->Color = NameColors[isThought];
    Text_Content->Color = TextColors[isThought];
}

Task<> UIDialogBoxElement::ShowContent(Ref<RoleModel> model, HeadIconDialogData headIconData, DialogBoxData data)
{
    Model = model;
    IsSpeaking = true;
    // Set before the first wait, so that OnLate already treats the box as one that waits for a
    // tap.
    IsAsking = data.Time <= 0;
    co_await Seconds(BeginSeconds);
    const Asking asking(data.Time <= 0);
    auto role = model ? model->Role.Lock() : nullptr;
    Text_Name->SetContent(role && role->Data ? role->Data->Name() : "");
    // Strangers have no name, and no face either: it needs the room of two lines.
    const bool isKnown = !Text_Name->Content().empty();
    Trans_Name->SetActive(isKnown);
    if (!isKnown)
        headIconData.HeadImage = nullptr;
    ShowSpeaker(headIconData, data.Type == DialogBoxData::EType::Psychology);
    AudioManager::PlayFx(&SoundFxConfig::EmotionBubble);
    Trans_Canvas->SetActive(true);
    Trans_Dialog->SetActive(true);
    Trans_Expression->SetActive(false);
    // Switched off first, so that the next line activates it anew even if it was active.
    Trans_DialogShowType->SetActive(false);
    Trans_DialogShowType->SetActive(true);
    ImageSwitch_NextStepTip->Owner()->SetActive(false);
    // One of the keys is drawn at random, and the line breaks of its text separate the pages:
    // "x\ny" is shown as two.
    const auto keys = Split(data.Des, "|");
    GroupArr = Split(Localized(keys[Random::General().Range(0, static_cast<int32_t>(keys.size()))]), "\n");
    for (size_t i = 0; i < GroupArr.size(); ++i)
        co_await ShowPage(GroupArr[i], data);
    // The box is back in the pool when this ends, so a caller must not go on using it.
    UnInstall();
}

Task<> UIDialogBoxElement::ShowPage(std::string page, DialogBoxData data)
{
    // The hidden one gives the bubble its size, so that no word jumps to another line while it is written.
    Text_Content_Base->SetContent(page);
    Text_Content->SetContent(page);
    // A tap from before this page must not cut its writing short.
    IsCheckClick = false;
    co_await Text_Content->Write(BattleConfig::Instance()->ShopSpeakSpeed, 0, [this] { return IsCheckClick; });

    auto audio = AudioManager::Existing();
    if (audio && Model && Model->Spreak != ESpeakerRole::None && !data.IsCloseVoice)
        co_await audio->PlayVoice(Model->Spreak, page);
    co_await Seconds(ReadSeconds);
    if (data.Time > 0) {
        // The time is meant for the whole text: 6 seconds over 3 pages leave 2 for each.
        co_await Seconds(data.Time / static_cast<float>(GroupArr.size()));
        co_return;
    }
    ImageSwitch_NextStepTip->Owner()->SetActive(true);
    // Lowered again, because the tap that hurried the writing must not turn the page as well.
    IsCheckClick = false;
    const Hush hush; // also when he goes before he is heard
    // Ends without a tap too once the GameWorld is gone; otherwise it would go on waiting.
    co_await Until([this] { return IsCheckClick || !GameWorld::HasInstance(); });
    ImageSwitch_NextStepTip->Owner()->SetActive(false);
}

// --- Feelings ---

void UIDialogBoxElement::ShowExpression(EExpression type) { Forget(Express(type, 0)); }
void UIDialogBoxElement::ShowExpression(EExpression type, float time) { Forget(Express(type, time)); }

Task<> UIDialogBoxElement::Express(EExpression type, float time)
{
    co_await Seconds(BeginSeconds);
    AudioManager::PlayFx(&SoundFxConfig::EmotionBubble);
    Trans_Canvas->SetActive(true);
    // A box shows either words or a feeling; ShowContent hides the other part in the same way.
    Trans_Dialog->SetActive(false);
    Trans_Expression->SetActive(true);
    Anim_Expression->Trans()->SetLocalScale({});
    Anim_Expression->Play("Show");
    ImageSwitch_ExpressionBg->SetImage(type == EExpression::Angry);
    // The number of the enum value picks the picture, so the images of the switch have to keep the
    // order of EExpression.
    ImageSwitch_Expression->SetImage(static_cast<int32_t>(type));
    // Without a time the feeling stays until UnInstall comes from elsewhere, for example from
    // OnLate when the figure is hidden.
    if (time <= 0)
        co_return;
    co_await Seconds(time);
    UnInstall();
}
