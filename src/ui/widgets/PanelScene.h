#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

#include <string>
#include <vector>

// The painted places behind the title and the hall. They fill the whole screen, also where panels keep away from its
// sides.
namespace PanelScene {

// The first of the templates; none where there is none.
Task<Ref<SceneObject>> Show(std::vector<std::string> paths);
// Puts it away, if there is one.
void Hide(Weak<SceneObject>& scene);

} // namespace PanelScene
