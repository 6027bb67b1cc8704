/*
 * Turns a template's nodes into scene objects in two passes. Make creates each object with its
 * components and children, and Note records in _made which fields belong to which component; then
 * Build feeds those fields to the reader and lets it connect what they refer to. Waking is a
 * separate step, taken by the caller once Build has succeeded.
 */
#include "engine/data/SceneBuilder.h"

#include "engine/data/Classes.h"
#include "engine/scene/SceneObject.h"

Ref<SceneObject> SceneBuilder::Build(const TemplateNode& root, Ref<TemplateCopy> copy,
                                     const std::vector<Ref<Object>>& others)
{
    // Set before Make runs, for Make hands it to each object.
    _copy = std::move(copy);
    auto object = Make(root, nullptr);
    if (_copy.Raw())
        _copy->FirstId = object->InstanceId();
    for (auto& [component, fields, owner] : _made)
        _reader.Read(*fields, *component.Raw(), owner);
    _reader.Connect(others);
    if (!_reader.IsBroken())
        return object;
    // A tree with something missing is not handed out half bound: it goes as a whole.
    object->Destroy();
    return nullptr;
}

Ref<SceneObject> SceneBuilder::MakeBare(const std::string& name, bool isRect)
{
    Ref<Transform> transform = isRect ? ::Make<RectTransform>() : ::Make<Transform>();
    auto object = ::Make<SceneObject>(name, transform);
    object->Attach(transform, 0);
    return object;
}

void SceneBuilder::Attach(const Ref<SceneObject>& object, const Ref<Component>& component, uint8_t hooks)
{
    object->Attach(component, hooks);
}

void SceneBuilder::Wake(const Ref<SceneObject>& object, const ParentOrRoot& parent)
{
    object->SetParent(parent);
    object->Wake();
}

Ref<SceneObject> SceneBuilder::Make(const TemplateNode& node, SceneObject* parent)
{
    auto object = MakeBare(node.Name, node.IsRect);
    object->_active = node.IsActive;
    object->_layer = node.Layer;
    object->_copy = _copy;
    // Without a copy there is nothing that holds the template, so the object gets no pointer into
    // it.
    object->_node = _copy.Raw() ? &node : nullptr;
    object->_isSaved = node.Parent != nullptr;
    Note(object, object->Trans(), node.Transform);
    for (auto& part : node.Parts) {
        auto component = Cast<Component>(part.Class->Create());
        Attach(object, component, part.Class->Hooks);
        Note(object, component, part.Fields);
    }
    if (node.Number)
        _reader.SetNumber(node.Number, object);
    object->_parent = parent;
    object->_children.reserve(node.Children.size());
    for (auto& child : node.Children)
        object->_children.push_back(Make(child, object.Raw()));
    return object;
}

void SceneBuilder::Note(const Ref<SceneObject>& object, const Ref<Component>& component, const Value& fields)
{
    // Keeps the address of the fields, so the node must outlast Build. A "$n" of 0 or none means
    // no number.
    _made.push_back({component, &fields, object});
    if (auto number = fields["$n"].AsInt())
        _reader.SetNumber(static_cast<int32_t>(number), component);
}
