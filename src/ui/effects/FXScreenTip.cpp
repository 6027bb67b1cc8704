#include "ui/effects/FXScreenTip.h"

#include "core/objects/GamePoolManager.h"
#include "engine/data/Classes.h"
#include "ui/UIRoot.h"

REGISTER_CLASS(FXScreenTip);

void FXScreenTip::OnCreated()
{
    if (UIRoot::HasInstance())
        UIRoot::SetCanvas(Owner(), -1);
}

void FXScreenTip::UnInstall() { GameHelper::Recycle(Trans()); }

void FXScreenTip::Describe(Fields& f)
{
    Component::Describe(f);
    f("DelayLenth", DelayLenth);
    f("AnimLenth", AnimLenth);
}
