/*
 * Builds, moves, switches and tears down the nodes of the scene tree. A parent, or the root list
 * in Scene, holds its children by reference, while the links upwards are plain pointers. A new
 * object sleeps until it is woken: OnCreated then goes down through its subtree, and a second pass
 * works out what is active. Destroy() switches the subtree off, takes it out of the tree and ends
 * the children before the object's own components. Hooks run inside these calls and may change the
 * tree, so these walks go by index and hold references.
 */
#include "engine/scene/SceneObject.h"

#include "engine/data/TemplateNode.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace {

int32_t lastInstanceId = 0;

} // namespace

SceneObject::SceneObject(std::string name, Ref<Transform> transform)
    : _name(std::move(name)), _transform(std::move(transform)), _instanceId(++lastInstanceId)
{
}

// Others may still hold the components and children, so their plain pointers back to this object
// are cleared.
SceneObject::~SceneObject()
{
    // Only what never stood in the tree comes here without Destroy().
    for (auto& component : _components)
        component.Raw()->_owner = nullptr;
    for (auto& child : _children)
        child.Raw()->_parent = nullptr;
}

// Wakes the object even below a parent that still sleeps, where SetParent() alone would leave it
// asleep. Where SetParent() has woken it already, the second Wake() finds nothing to do.
Ref<SceneObject> SceneObject::Place(Ref<SceneObject> object, const ParentOrRoot& parent)
{
    object->Attach(object->_transform, 0);
    object->SetParent(parent);
    object->Wake();
    return object;
}

Ref<SceneObject> SceneObject::Create(std::string name, const ParentOrRoot& parent)
{
    return Place(Make<SceneObject>(std::move(name), Make<Transform>()), parent);
}

Ref<SceneObject> SceneObject::CreateRect(std::string name, const ParentOrRoot& parent)
{
    auto object = Make<SceneObject>(std::move(name), Make<RectTransform>());
    object->SetLayer(Layers::UI);
    return Place(std::move(object), parent);
}

Ref<RectTransform> SceneObject::Rect() const { return Ref<RectTransform>(_transform.Raw()->AsRect()); }

void SceneObject::SetActive(bool active)
{
    _active = active;
    RefreshActive();
}

// The result depends on the parent's, so changes travel from the top down, and they stop at an
// object whose own result stays the same.
void SceneObject::RefreshActive()
{
    bool active = _awake && !_dying && _active && (!_parent || _parent->_activeInTree);
    if (active == _activeInTree)
        return;
    _activeInTree = active;
    Ref<SceneObject> self(this);
    // A hook may switch this object back again, add to it or take from it.
    for (size_t i = 0; i < _components.size() && _activeInTree == active; ++i)
        Ref<Component>(_components[i]).Raw()->Refresh();
    VisitChildren(&SceneObject::RefreshActive);
}

// Hooks may move the children about. The visit then begins anew: whoever had it already has nothing left to do.
void SceneObject::VisitChildren(void (SceneObject::*visit)())
{
    // Take children A, B and C: if the visit to B removes A, C slides into slot 1. Going on to
    // slot 2 would miss it, so the walk returns to 0.
    for (size_t i = 0; i < _children.size();) {
        Ref<SceneObject> child = _children[i];
        (child.Raw()->*visit)();
        bool isThere = i < _children.size() && _children[i].Raw() == child.Raw();
        i = isThere ? i + 1 : 0;
    }
}

// _awake is set before the hooks run, so a component that one of them adds here gets OnCreated
// from Add(), and _created keeps the loop from calling it twice.
void SceneObject::CreateParts()
{
    if (std::exchange(_awake, true))
        return;
    for (size_t i = 0; i < _components.size(); ++i) {
        Ref<Component> component = _components[i];
        if (!std::exchange(component.Raw()->_created, true))
            component.Raw()->Call(&Component::OnCreated);
    }
    VisitChildren(&SceneObject::CreateParts);
}

void SceneObject::Wake()
{
    Ref<SceneObject> self(this);
    CreateParts();
    RefreshActive();
}

void SceneObject::Attach(const Ref<Component>& component, uint8_t hooks)
{
    component->_owner = this;
    component->_hooks = hooks;
    _components.push_back(component);
    if (hooks)
        Scene::Enlist(component);
}

void SceneObject::Add(const Ref<Component>& component, uint8_t hooks)
{
    if (IsDestroyed() || _dying)
        throw MissingObject("nothing can be added to " + _name + ": it is destroyed");
    Attach(component, hooks);
    if (!_awake)
        return;
    component->_created = true;
    component->Call(&Component::OnCreated);
    component.Raw()->Refresh();
}

// The list may hold the last reference to this object, so callers keep one of their own.
void SceneObject::Unlink()
{
    auto& siblings = _parent ? _parent->_children : const_cast<std::vector<Ref<SceneObject>>&>(Scene::Roots());
    // From the end: whoever clears a list does so from there.
    auto place = std::find_if(siblings.rbegin(), siblings.rend(), [&](auto& child) { return child.Raw() == this; });
    if (place != siblings.rend())
        siblings.erase(std::next(place).base());
    _parent = nullptr;
}

void SceneObject::SetParent(const ParentOrRoot& place, bool keepWorld)
{
    auto& parent = place.Parent;
    if (parent && (parent.Raw() == this || parent->IsBelow(Ref<SceneObject>(this))))
        throw std::logic_error(_name + " can't stand below itself");
    if (IsDestroyed() || _dying)
        throw MissingObject(_name + " is destroyed");
    Ref<SceneObject> self(this);
    // Read before Unlink(), while the old parent still counts.
    Affine pose = keepWorld ? _transform->Pose() : Affine{};
    Unlink();
    _parent = parent.Raw();
    auto& siblings = _parent ? _parent->_children : const_cast<std::vector<Ref<SceneObject>>&>(Scene::Roots());
    siblings.push_back(self);
    Scene::Change();
    _transform->Moved();
    if (keepWorld)
        _transform->SetPose(pose);
    // A hook of something new may take a child out before its turn.
    if (!_awake && (!_parent || _parent->_awake))
        Wake();
    else
        RefreshActive();
}

// Gives the number of siblings if this object is not among them, which SetSiblingIndex() takes as
// nothing to move.
int SceneObject::SiblingIndex() const
{
    auto& siblings = _parent ? _parent->_children : Scene::Roots();
    auto place = std::find_if(siblings.begin(), siblings.end(), [&](auto& child) { return child.Raw() == this; });
    return static_cast<int>(place - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    auto& siblings = _parent ? _parent->_children : const_cast<std::vector<Ref<SceneObject>>&>(Scene::Roots());
    const int from = SiblingIndex(), last = static_cast<int>(siblings.size()) - 1;
    const int to = index < 0 || index > last ? last : index;
    if (from > last)
        return;
    Scene::Change();
    // With A, B, C, D, moving 0 to 2 gives B, C, A, D, and moving 3 to 1 gives A, D, B, C.
    if (from < to)
        std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + to + 1);
    else
        std::rotate(siblings.begin() + to, siblings.begin() + from, siblings.begin() + from + 1);
}

bool SceneObject::IsBelow(const Ref<SceneObject>& ancestor) const
{
    for (auto* object = _parent; object; object = object->_parent)
        if (object == ancestor.Raw())
            return true;
    return false;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const
{
    auto* object = this;
    // The first child of a name is taken for good: if two are called "Row" and only the second has
    // "Text", "Row/Text" finds nothing.
    while (true) {
        auto end = path.find('/');
        auto name = path.substr(0, end);
        auto child = std::find_if(object->_children.begin(), object->_children.end(),
                                  [&](auto& each) { return each.Raw()->_name == name; });
        if (child == object->_children.end())
            return nullptr;
        if (end == path.npos)
            return *child;
        object = child->Raw();
        path.remove_prefix(end + 1);
    }
}

std::string SceneObject::Path(const Ref<SceneObject>& from) const
{
    if (!_parent || _parent == from.Raw())
        return _name;
    return _parent->Path(from) + "/" + _name;
}

std::string SceneObject::PlaceInTemplate() const { return _node ? _node->Place() : ""; }

bool SceneObject::IsWhereItWasMade() const
{
    if (!_node || !_parent || _parent->_node != _node->Parent || _node->IsRect)
        return false;
    // Numbers that the template's list lacks keep their default: a Scale list holding just 2 is
    // compared as (2, 1, 1).
    auto is = [this](const char* field, Vec3 now, Vec3 made) {
        auto& list = _node->Transform[field].AsList();
        float* parts[] = {&made.X, &made.Y, &made.Z};
        for (size_t i = 0; i < list.size() && i < 3; ++i)
            *parts[i] = static_cast<float>(list[i].AsReal());
        return now == made;
    };
    auto& place = *_transform.Raw();
    return place.IsAdrift || (is("Position", place.LocalPosition(), {}) && is("Angles", place.LocalAngles(), {}) &&
                              is("Scale", place.LocalScale(), {1, 1, 1}));
}

// A save makes the template again, and has to know what is no longer there.
void SceneObject::NoteGone() const
{
    // A dying parent has been through here itself, so a room destroyed with ten objects below it
    // adds one entry, not eleven.
    if (!_copy.Raw() || (_parent && _parent->_dying))
        return;
    // The topmost object is not asked, as the walk ends where there is no parent.
    for (auto* object = this; object->_parent; object = object->_parent)
        if (!object->_isSaved)
            return;
    _copy.Raw()->Gone.push_back(_node);
}

void SceneObject::EndTasks()
{
    EndLife();
    for (auto& component : _components) {
        component.Raw()->EndLife();
        component.Raw()->Call(&Component::OnRecycled);
    }
    for (auto& child : _children)
        child.Raw()->EndTasks();
}

void SceneObject::DestroyChildren()
{
    while (!_children.empty()) {
        auto child = _children.back();
        // Returns at once for a child that is already dying, so without the Unlink() below this
        // loop would not end.
        child.Raw()->Destroy();
        // A child that is being destroyed further up the stack has not left yet, and may outlive this object.
        if (child.Raw()->_parent == this)
            child.Raw()->Unlink();
    }
}

// The order matters. NoteGone() needs the link to the parent, so it comes before Unlink(). _dying
// makes RefreshActive() switch the subtree off while it still hangs in the tree. A component that
// never had OnCreated gets no OnDestroyed either. The owner pointers are cleared last, so they
// still lead here while the hooks run.
void SceneObject::Destroy()
{
    if (IsDestroyed() || _dying)
        return;
    Ref<SceneObject> self(this);
    NoteGone();
    _dying = true;
    RefreshActive();
    Unlink();
    DestroyChildren();
    for (size_t i = 0; i < _components.size(); ++i) {
        Ref<Component> component = _components[i];
        if (component.Raw()->_created)
            component.Raw()->Call(&Component::OnDestroyed);
        component.Raw()->MarkDestroyed();
    }
    DestroyChildren(); // what the hooks have added
    MarkDestroyed();
    for (auto& component : _components)
        component.Raw()->_owner = nullptr;
    _components.clear();
}
