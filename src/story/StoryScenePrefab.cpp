/*
 * Makes the component reachable through a weak static Instance, which the one created last holds.
 */
#include "story/StoryScenePrefab.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/motion/Timeline.h"
#include "ui/widgets/PlaySpriteAnimation.h"

REGISTER_CLASS(StoryScenePrefab);

void StoryScenePrefab::OnCreated() { Instance = Ref(this); }

FIELDS_OF(StoryScenePrefab, Component, CharaMap, Director)
