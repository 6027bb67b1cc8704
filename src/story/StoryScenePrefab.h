#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

class PlaySpriteAnimation;
class TimelineDirector;

// On the root of a scene that a story brings along: who plays in it, by their names, and who directs them.
class StoryScenePrefab final : public Component
{
public:
    inline static Weak<StoryScenePrefab> Instance;

    OrderedMap<std::string, Weak<PlaySpriteAnimation>> CharaMap;
    Weak<TimelineDirector> Director;

    void OnCreated() override;
    void Describe(Fields& f) override;
};
