#include "ui/messages/UILoadingPanel.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"

REGISTER_CLASS(UILoadingPanel);

namespace {

constexpr float CurtainSeconds = 0.833f;

} // namespace

void UILoadingPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
}

void UILoadingPanel::Initialize()
{
    Anim_Content->Owner()->SetActive(false);
}

Task<> UILoadingPanel::OpenLoading()
{
    _opening.Begin();
    Anim_Content->Owner()->SetActive(true);
    Anim_Content->Play("Show");
    IsOpen = true;
    co_await Seconds(CurtainSeconds);
}

Task<> UILoadingPanel::CloseLoading(float delay)
{
    const uint32_t opening = _opening.Current();
    co_await Seconds(delay);
    if (_opening.Is(opening))
        Anim_Content->Play("Hide");
    co_await Seconds(CurtainSeconds);
    // Somebody needs it again, and believes that it covers the screen.
    if (!_opening.Is(opening))
        co_return;
    IsOpen = false;
    Anim_Content->Owner()->SetActive(false);
}
