#include "ui/UIRoot.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"

REGISTER_CLASS(UIRoot);

void UIRoot::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("UICamera", UICamera);
    f.Bind("Canvas/Views", Trans_Views);
    f.Bind("Canvas/ChildElement", Trans_ChildElement);
    f.Bind("Canvas/OutBoundPanel", OutBoundPanel);
}

void UIRoot::SetCanvas(const Ref<SceneObject>& object, int sortingOrder)
{
    auto canvas = object->Get<Canvas>();
    if (!canvas || !HasInstance())
        return;
    canvas->Camera = Instance()->UICamera;
    canvas->SetSortingLayer("UI");
    if (sortingOrder >= 0)
        canvas->SortingOrder = sortingOrder;
}
