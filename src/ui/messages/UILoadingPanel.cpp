#include "ui/messages/UILoadingPanel.h"

#include "engine/data/Classes.h"
#include "engine/draw/Device.h"
#include "engine/draw/FileTexture.h"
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

void UILoadingPanel::Initialize() { Anim_Content->Owner()->SetActive(false); }

void UILoadingPanel::Uninitialize() { FileTexture::SetCovered(false); }

Task<> UILoadingPanel::OpenLoading()
{
    const uint32_t opening = _opening.Begin();
    FileTexture::SetCovered(false); // until it is closed again
    Anim_Content->Owner()->SetActive(true);
    if (Anim_Content->State() != "Show") // or who left it closed for the next would show what is behind it
        Anim_Content->Play("Show");
    IsOpen = true;
    co_await Seconds(CurtainSeconds);
    if (_opening.Is(opening))
        FileTexture::SetCovered(true);
}

// Whoever closes it may only now show what is behind it.
static Task<> WaitForPictures()
{
    if (!Device::Current().TakesPixels())
        co_return;
    co_await NextFrame();
    co_await NextFrame();
    co_await Until([] { return FileTexture::AreAllThere(); });
}

Task<> UILoadingPanel::CloseLoading(float delay)
{
    const uint32_t opening = _opening.Current();
    co_await Seconds(delay);
    co_await WaitForPictures();
    if (_opening.Is(opening)) {
        FileTexture::SetCovered(false);
        Anim_Content->Play("Hide");
    }
    co_await Seconds(CurtainSeconds);
    // Somebody needs it again, and believes that it covers the screen.
    if (!_opening.Is(opening))
        co_return;
    IsOpen = false;
    Anim_Content->Owner()->SetActive(false);
}
