#include "engine/ui/Button.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(Button);

void Button::Click()
{
    Ref<Button> self(this); // the panel that closes may take the button with it
    OnClick.Raise();
}

void Button::OnPointerClick(const PointerEvent&)
{
    if (CanBeUsed())
        Click();
}

void Button::Describe(Fields& f)
{
    Selectable::Describe(f);
    f("OnClick", OnClick, Authored | Copied);
}
