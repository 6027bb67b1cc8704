#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

#include <vector>

class Timeline;
class TimelineDirector;

// What scripts have to say to the timeline of a room. When it plays is the room's own business: its template starts it,
// and scripts choose the moment from which it goes on.
class TimeLineControl final : public Component
{
public:
    Weak<Transform> PlotRoot;

    Ref<TimelineDirector> Director();
    void SetPlotTargetValue(float setTime);
    // Takes something out of the scene, for as long as the room is there.
    void AddUnableNode(const Ref<SceneObject>& object);
    void AddUnableNode(const std::vector<Weak<SceneObject>>& objects);

    // Scenes begin, wait for a clip and end here. The timeline doesn't stop for any of it.
    Task<> PlotPlay(Ref<Timeline>) { return {}; }
    void PlotOver() {}
    void PlotPause(const std::string&) {}
    void PlotResume(const std::string&) {}

    // After a load, which makes the scenery anew.
    void Reload();
    void Describe(Fields& f) override;

private:
    Weak<TimelineDirector> _director;
    std::vector<Weak<SceneObject>> _cacheUnableObjs;
};
