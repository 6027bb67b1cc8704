#pragma once

#include "engine/base/Object.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

#include <string>
#include <string_view>
#include <vector>

struct TemplateCopy;
struct TemplateNode;

// Where something is to stand. Only a literal nullptr means the root of the scene; a parent that is gone, or was never
// there, throws MissingObject.
class ParentOrRoot
{
public:
    ParentOrRoot(std::nullptr_t) {}
    ParentOrRoot(const Ref<SceneObject>& parent) : Parent(parent)
    {
        if (!parent)
            ThrowMissing();
    }

    Ref<SceneObject> Parent;
};

// A node of the one tree that holds map and screens: a name, a place, ordered children and components.
class SceneObject final : public Object
{
public:
    static constexpr bool OwnsItsTasks = true;

    // Without a parent it stands at the root of the scene.
    static Ref<SceneObject> Create(std::string name, const ParentOrRoot& parent = nullptr);
    // On the canvas.
    static Ref<SceneObject> CreateRect(std::string name, const ParentOrRoot& parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    // Given in the order of creation, for this run only. Saves use it as a number local to the file.
    int32_t InstanceId() const { return _instanceId; }

    // Its own switch, and whether it and all above it are switched on.
    bool IsActive() const { return _active; }
    bool IsActiveInTree() const { return _activeInTree; }
    void SetActive(bool active);

    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    Ref<Transform> Trans() const { return _transform; }
    // None for an object that is not on the canvas.
    Ref<RectTransform> Rect() const;

    Ref<SceneObject> Parent() const { return Ref<SceneObject>(_parent); }
    // It becomes the last child. Keeps the local pose, or the place in the world.
    void SetParent(const ParentOrRoot& parent, bool keepWorld = false);
    const std::vector<Ref<SceneObject>>& Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(-1); }
    bool IsBelow(const Ref<SceneObject>& ancestor) const;

    // By exact names, inactive ones included: "Content/Row/Text_Name ". Blanks count.
    Ref<SceneObject> Find(std::string_view path) const;
    // The names from the root (or from below the given object) down to this one.
    std::string Path(const Ref<SceneObject>& from = nullptr) const;

    template <class T>
    Ref<T> Add();
    void Add(const Ref<Component>& component, uint8_t hooks);
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetOrAdd();
    // On this object or the nearest one above.
    template <class T>
    Ref<T> GetInParents() const;
    // On this object or below, depth first.
    template <class T>
    Ref<T> GetInChildren(bool inactiveToo = false) const;
    template <class T>
    std::vector<Ref<T>> AllInChildren(bool inactiveToo = false) const;
    const std::vector<Ref<Component>>& Components() const { return _components; }

    // At once: it has left the tree before the next statement, and its hooks ran inside this call.
    void Destroy();
    // With the end of the frame.
    void DestroyLater();
    // Not destroyed when another scene is loaded. Counts for objects at the root.
    bool SurvivesScenes() const { return _survives; }
    void SetSurvivesScenes() { _survives = true; }

    // Whether a save keeps this object, with all that is kept below it. Templates' objects are kept with the root of their
    // template, but no such root is, nor anything made in code, unless it is told to be: so effects, tips and bubbles,
    // which are made anew, stay out of saves by themselves.
    bool IsSaved() const { return _isSaved; }
    void SetSaved(bool isSaved) { _isSaved = isSaved; }
    // Its place in the template that it was made of, wherever it stands now: "Design/Node#1" is the second "Node" there.
    // Empty for the root of a template and for what was made in code.
    std::string PlaceInTemplate() const;
    // Nobody has moved it since. Then saves leave its place to the template, which may have another one for it in the next
    // edition: a door in a wall that has gone would lead nowhere.
    bool IsWhereItWasMade() const;

    // Ends the tasks of everything from here down. Pools call it for what they take back.
    void EndTasks();

private:
    friend class Component;
    friend class Transform;
    friend class Scene;
    friend class SceneBuilder;
    friend class SavedTree;

    SceneObject(std::string name, Ref<Transform> transform);
    template <class U, class... A>
    friend Ref<U> Make(A&&... arguments);

    static Ref<SceneObject> Place(Ref<SceneObject> object, const ParentOrRoot& parent);
    void Attach(const Ref<Component>& component, uint8_t hooks);
    void Wake();
    void CreateParts();
    void RefreshActive();
    void VisitChildren(void (SceneObject::*visit)());
    void DestroyChildren();
    void Unlink();
    void NoteGone() const;
    template <class T, class F>
    bool Visit(bool inactiveToo, F& found) const;

    std::string _name;
    SceneObject* _parent = nullptr;
    std::vector<Ref<SceneObject>> _children;
    std::vector<Ref<Component>> _components;
    Ref<Transform> _transform;
    Ref<TemplateCopy> _copy;
    const TemplateNode* _node = nullptr; // in the template of the copy
    int32_t _instanceId;
    int _layer = 0;
    bool _active = true;
    bool _activeInTree = false;
    bool _awake = false;
    bool _dying = false;
    bool _survives = false;
    bool _isSaved = false;
};

template <class T>
Ref<T> SceneObject::Add()
{
    auto component = Make<T>();
    Add(component, HooksOf<T>());
    return component;
}

template <class T>
Ref<T> SceneObject::Get() const
{
    for (auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.Raw()))
            return Ref<T>(found);
    return nullptr;
}

template <class T>
Ref<T> SceneObject::GetOrAdd()
{
    auto found = Get<T>();
    return found ? found : Add<T>();
}

template <class T>
Ref<T> SceneObject::GetInParents() const
{
    for (auto* object = this; object; object = object->_parent)
        if (auto found = object->Get<T>())
            return found;
    return nullptr;
}

template <class T, class F>
bool SceneObject::Visit(bool inactiveToo, F& found) const
{
    if (!inactiveToo && !_activeInTree)
        return false;
    for (auto& component : _components)
        if (auto* match = dynamic_cast<T*>(component.Raw()))
            if (found(match))
                return true;
    for (auto& child : _children)
        if (child.Raw()->template Visit<T>(inactiveToo, found))
            return true;
    return false;
}

template <class T>
Ref<T> SceneObject::GetInChildren(bool inactiveToo) const
{
    Ref<T> result;
    auto first = [&](T* component) {
        result = Ref<T>(component);
        return true;
    };
    Visit<T>(inactiveToo, first);
    return result;
}

template <class T>
std::vector<Ref<T>> SceneObject::AllInChildren(bool inactiveToo) const
{
    std::vector<Ref<T>> result;
    auto each = [&](T* component) {
        result.push_back(Ref<T>(component));
        return false;
    };
    Visit<T>(inactiveToo, each);
    return result;
}
