/*
 * Shows hints one after another. A call of ShowPopup joins the queue, waits for its turn, fills in
 * the box and waits for a tap or for the reading time. Then Hide plays the animation, and the call
 * leaves the queue. Close ends the turns, so calls still under way return early, and hides the box
 * itself.
 */
#include "ui/messages/UIMsgHintPanel.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(UIMsgHintPanel);

namespace {

constexpr float ReadingSeconds = 1.5f, HidingSeconds = 0.5f;

} // namespace

void UIMsgHintPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Button_Mask", Button_Mask);
    BIND_ALL("Anim_Content/Trans_Content/", Text_Content, Waits);
}

Task<> UIMsgHintPanel::ShowPopup(std::string contentKey, bool needClick)
{
    IsOpen = true;
    const uint32_t turn = _turns.Join();
    co_await _turns.Comes(turn);
    if (_turns.IsOver(turn))
        co_return;
    ++_shown;
    IsOpen = true;
    Text_Content->SetContent(Localized(contentKey));
    Waits->SetActive(needClick);
    Button_Mask->Owner()->SetActive(needClick); // what goes by itself is in nobody's way
    // Off first: a hint that takes the place of another appears, too.
    Anim_Content->Owner()->SetActive(false);
    Anim_Content->Owner()->SetActive(true);
    Button_Mask->OnClick.RemoveAll();
    // Shared, because the button keeps its callback even after this coroutine has ended.
    auto closePanel = std::make_shared<bool>(false);
    if (needClick)
        Button_Mask->OnClick.Add([closePanel] { *closePanel = true; });
    const double end = Time::Now() + ReadingSeconds;
    co_await Until([this, turn, closePanel, needClick,
                    end] { return *closePanel || (!needClick && Time::Now() >= end) || _turns.IsOver(turn); },
                   needClick ? Wait::AtEndOfFrame : Wait::InFrame);
    if (_turns.IsOver(turn))
        co_return;
    co_await Hide();
    _turns.Leave(turn);
    // Hide may have cleared the flag, but with others in the queue the panel still counts as open.
    IsOpen = !_turns.IsEmpty();
}

Task<> UIMsgHintPanel::Hide()
{
    // If ShowPopup raises the count during the half second, say from 3 to 4, the box belongs to
    // the newer hint and must stay on.
    const uint32_t shown = _shown;
    if (Anim_Content->State() != "Hide")
        Anim_Content->Play("Hide");
    co_await Seconds(HidingSeconds);
    // Meanwhile the next one has come.
    if (shown != _shown)
        co_return;
    Anim_Content->Owner()->SetActive(false);
    IsOpen = false;
}

Task<> UIMsgHintPanel::Close()
{
    _turns.Close();
    return Hide();
}
