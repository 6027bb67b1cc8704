/*
 * Finds the unit that a touched object stands for. UnitOf is the way in for any object; if that
 * carries a link, Unit decides.
 */
#include "map/rooms/SceneLinkTrigger.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/MapNpcLink.h"

REGISTER_CLASS(SceneLinkTrigger);

Ref<MapUnitElement> SceneLinkTrigger::Unit() const
{
    // The NPC comes before the linked element, and that before the parent. The first link that is
    // set decides, even if it leads to no unit.
    if (NpcLink)
        return NpcLink->Owner()->Get<MapUnitElement>();
    if (LinkElement)
        return LinkElement.Lock();
    auto parent = Owner()->Parent();
    return parent ? parent->Get<MapUnitElement>() : nullptr;
}

Ref<MapUnitElement> SceneLinkTrigger::UnitOf(const Ref<SceneObject>& object)
{
    if (auto link = object->Get<SceneLinkTrigger>())
        return link->Unit();
    // Only the direct parent is asked, no one further up.
    auto unit = object->Get<MapUnitElement>();
    auto parent = unit ? nullptr : object->Parent();
    return parent ? parent->Get<MapUnitElement>() : unit;
}

void SceneLinkTrigger::Describe(Fields& f)
{
    Component::Describe(f);
    f("LinkElement", LinkElement, Authored | Copied);
    f("NpcLink", NpcLink, Authored | Copied);
}
