#pragma once

#include "engine/scene/SceneObject.h"

namespace ComingPictures {

// Brings the pictures of what stands there and below, before it is shown. True when all have come.
bool Prepare(const SceneObject& object);

} // namespace ComingPictures
