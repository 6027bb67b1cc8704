#pragma once

#include "engine/ui/Selectable.h"

//     button->OnClick.Add([panel = Weak(Ref(this))] { panel->Close(); });
class Button : public Selectable
{
public:
    BoundEvent<> OnClick;

    // What a tap does, even if nobody could tap it now.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;
    void Describe(Fields& f) override;
};
