#include "ui/UIRoot.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(UIRoot);

void UIRoot::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Views", Trans_Views);
    f.Bind("ChildElement", Trans_ChildElement);
    f.Bind("OutBoundPanel", OutBoundPanel);
}

void UIRoot::SetCanvas(const Ref<SceneObject>&, int) {}
