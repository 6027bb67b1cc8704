/*
 * Lets scripts move the timeline of its owner to a given time and hide objects of the scene.
 * Hidden objects go into a weak list that Describe saves, so Reload can hide them again once that
 * list has been read.
 */
#include "story/TimeLineControl.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/motion/Timeline.h"

REGISTER_CLASS(TimeLineControl);

Ref<TimelineDirector> TimeLineControl::Director()
{
    // Held weakly and looked up again whenever it is gone.
    if (!_director)
        _director = Owner()->Get<TimelineDirector>();
    return _director.Lock();
}

void TimeLineControl::SetPlotTargetValue(float setTime)
{
    Log::Info("设置timeline时间：" + ToText(setTime));
    Director()->SetTime(setTime);
}

void TimeLineControl::AddUnableNode(const Ref<SceneObject>& object)
{
    // What is already inactive, by itself or through a parent, is not recorded, so Reload leaves
    // it alone.
    if (!object->IsActiveInTree())
        return;
    _cacheUnableObjs.push_back(object);
    object->SetActive(false);
}

void TimeLineControl::AddUnableNode(const std::vector<Weak<SceneObject>>& objects)
{
    for (auto& object : objects)
        AddUnableNode(object.Lock());
}

void TimeLineControl::Reload()
{
    for (auto& object : _cacheUnableObjs)
        if (object)
            object->SetActive(false);
}

void TimeLineControl::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("PlotRoot", PlotRoot);
    if (!f.IsReading()) // what was brought back meanwhile stays
        std::erase_if(_cacheUnableObjs, [](auto& object) { return !object || object->IsActive(); });
    f("_cacheUnableObjs", _cacheUnableObjs, Saved);
}
