/*
 * Binds the root's cameras and parents to their places in the prefab, and fits other canvases to
 * its camera.
 */
#include "ui/UIRoot.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "ui/effects/ScreenBlurEffect.h"
#include "ui/widgets/ScreenFit.h"

REGISTER_CLASS(UIRoot);

void UIRoot::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("UICamera", UICamera);
    // The same path serves twice: camera and blur effect are two components of one object.
    f.Bind("UICamera", BlurEffect);
    f.Bind("NoBlurUICamera", NoBlurUICamera);
    f.Bind("Canvas/Views", Trans_Views);
    f.Bind("Canvas/ChildElement", Trans_ChildElement);
    f.Bind("Canvas/Views", OutBoundPanel);
}

void UIRoot::SetCanvas(const Ref<SceneObject>& object, int sortingOrder)
{
    // Without a canvas or a root, the object stays as it was.
    auto canvas = object->Get<Canvas>();
    if (!canvas || !HasInstance())
        return;
    canvas->Camera = Instance()->UICamera;
    canvas->SetSortingLayer("UI");
    canvas->MatchWidthOrHeight = std::nullopt;
    if (sortingOrder >= 0)
        canvas->SortingOrder = sortingOrder;
}

// GetOrAdd keeps a second call from adding another component.
void UIRoot::AddOutBoundAdaptate() { OutBoundPanel->Owner()->GetOrAdd<UIScreenAdaptation>(); }
