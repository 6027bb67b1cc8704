/*
 * Keeps the four blur values that its data describes and notes at creation whether a window is
 * open. Nothing here draws with them.
 */
#include "ui/effects/ScreenBlurEffect.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Window.h"

REGISTER_CLASS(ScreenBlurEffect);

void ScreenBlurEffect::OnCreated() { IsSupported = Window::IsOpen(); }

void ScreenBlurEffect::Describe(Fields& f)
{
    Component::Describe(f);
    f("blur_size", Settings.blur_size, Authored | Copied);
    f("blur_iteration", Settings.blur_iteration, Authored | Copied);
    f("blur_down_sample", Settings.blur_down_sample, Authored | Copied);
    f("blur_spread", Settings.blur_spread, Authored | Copied);
}
