#include "engine/data/Template.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Value.h"
#include "engine/files/Resources.h"
#include "engine/scene/Layers.h"

#include <algorithm>

struct Template::Node
{
    struct Part
    {
        const ClassEntry* Class;
        Value Fields;
    };

    std::string Name;
    bool IsRect = false;
    bool IsActive = true;
    int Layer = 0;
    int32_t Number = 0;
    Value Place;
    std::vector<Part> Parts;
    std::vector<Node> Children;
};

namespace {

constexpr size_t MaxNesting = 16;

bool IsOwnMember(std::string_view name)
{
    constexpr std::string_view own[] = {"Name", "Active", "Layer", "Rect", "Transform", "Template", "Children", "$n"};
    return std::find(std::begin(own), std::end(own), name) != std::end(own);
}

void LayOver(Value& base, const Value& over);

void LayChildrenOver(Value& base, const Value& over)
{
    auto& children = base.ToList();
    for (auto& child : over.AsList()) {
        auto same = std::find_if(children.begin(), children.end(),
                                 [&](auto& each) { return each["Name"].AsText() == child["Name"].AsText(); });
        if (same == children.end())
            children.push_back(child);
        else
            LayOver(*same, child);
    }
}

void LayOver(Value& base, const Value& over)
{
    for (auto& [name, value] : over.AsMap()) {
        auto& old = base[name];
        if (name == "Children" && !old.IsNone())
            LayChildrenOver(const_cast<Value&>(old), value);
        else if (value.Kind() == Value::EKind::Map && old.Kind() == Value::EKind::Map)
            for (auto& [field, content] : value.AsMap())
                const_cast<Value&>(old).Set(field, content);
        else
            base.Set(name, value);
    }
}

Value ReadTree(const std::string& path)
{
    auto text = Resources::ReadText(path + ".json");
    if (!text)
        throw Value::Broken("there is no template \"" + path + "\"");
    try {
        return Value::Parse(*text);
    } catch (const Value::Broken& broken) {
        throw Value::Broken(path + ".json: " + broken.what());
    }
}

// Puts the trees of other templates in the places that name them.
void Expand(Value& tree, size_t nesting)
{
    if (auto& base = tree["Template"].AsText(); !base.empty()) {
        if (nesting == MaxNesting)
            throw Value::Broken("templates are nested in a ring, at \"" + base + "\"");
        Value whole = ReadTree(base);
        Expand(whole, nesting + 1);
        std::erase_if(tree.ToMap(), [](auto& member) { return member.first == "Template"; });
        LayOver(whole, tree);
        tree = std::move(whole);
    }
    if (auto& children = tree["Children"]; !children.IsNone())
        for (auto& child : const_cast<Value&>(children).ToList())
            Expand(child, nesting);
}

void ReadNode(const Value& tree, const std::string& source, bool isParentRect, Template::Node& node)
{
    node.Name = tree["Name"].AsText();
    node.IsActive = tree["Active"].AsBool(true);
    node.Number = static_cast<int32_t>(tree["$n"].AsInt());
    node.IsRect = !tree["Rect"].IsNone() || (isParentRect && tree["Transform"].IsNone());
    node.Place = node.IsRect ? tree["Rect"] : tree["Transform"];
    node.Layer = node.IsRect ? Layers::UI : Layers::Default;
    if (auto& layer = tree["Layer"]; !layer.IsNone()) {
        node.Layer = layer.IsNumber() ? static_cast<int>(layer.AsInt()) : Layers::Number(layer.AsText());
        if (node.Layer < 0 || node.Layer > 31)
            throw Value::Broken(source + ": " + node.Name + ": unknown layer " + layer.Print());
    }
    for (auto& [name, fields] : tree.AsMap()) {
        if (IsOwnMember(name))
            continue;
        auto* entry = Classes::Find(name);
        if (!entry || !entry->IsComponent) {
            Log::Error(source + ": " + node.Name + ": unknown component \"" + name + "\"");
            continue;
        }
        if (fields.Kind() != Value::EKind::List)
            node.Parts.push_back({entry, fields});
        else
            for (auto& each : fields.AsList())
                node.Parts.push_back({entry, each});
    }
    for (auto& child : tree["Children"].AsList())
        ReadNode(child, source, node.IsRect, node.Children.emplace_back());
}

const Template::Node* FindNode(const Template::Node& node, std::string_view path)
{
    if (path.empty())
        return &node;
    auto end = path.find('/');
    for (auto& child : node.Children)
        if (child.Name == path.substr(0, end))
            return FindNode(child, end == path.npos ? "" : path.substr(end + 1));
    return nullptr;
}

// In the order of the members that a person would write first.
Value WriteTree(FieldWriter& writer, const Ref<SceneObject>& object)
{
    Value tree{Value::Map{}};
    tree.Set("Name", object->Name());
    tree.Set("Active", object->IsActive());
    tree.Set("Layer", object->Layer());
    tree.Set("$n", writer.NumberOf(object));
    for (auto& component : object->Components()) {
        Value fields = writer.Write(*component);
        fields.Set("$n", writer.NumberOf(component));
        if (component.Raw() == object->Trans().Raw()) {
            tree.Set(object->Rect() ? "Rect" : "Transform", std::move(fields));
            continue;
        }
        if (auto* entry = Classes::Of(*component)) {
            auto& place = tree[entry->Name];
            (place.IsNone() ? tree.Set(entry->Name, Value::List{}) : const_cast<Value&>(place)).Add(std::move(fields));
        } else
            Log::Error("not copied, for its class is not registered: a component of " + object->Path());
    }
    Value::List children;
    for (auto& child : object->Children())
        children.push_back(WriteTree(writer, child));
    tree.Set("Children", std::move(children));
    return tree;
}

} // namespace

// Makes the whole tree first and fills it afterwards: then whatever a field names is there.
class SceneBuilder
{
public:
    SceneBuilder(EFieldUse use, const std::string& source) : _reader(use, source) {}

    Ref<SceneObject> Build(const Template::Node& root, const std::vector<Ref<Object>>& others)
    {
        auto object = MakeObject(root, nullptr);
        for (auto& [component, fields, owner] : _made)
            _reader.Read(*fields, *component.Raw(), owner);
        _reader.Connect(others);
        if (!_reader.IsBroken())
            return object;
        object->Destroy();
        return nullptr;
    }

    static void Wake(const Ref<SceneObject>& object, const Ref<SceneObject>& parent)
    {
        object->SetParent(parent);
        object->Wake();
    }

private:
    struct Made
    {
        Ref<Component> Component;
        const Value* Fields;
        Ref<SceneObject> Owner;
    };

    Ref<SceneObject> MakeObject(const Template::Node& node, SceneObject* parent)
    {
        Ref<Transform> place = node.IsRect ? Make<RectTransform>() : Make<Transform>();
        auto object = Make<SceneObject>(node.Name, place);
        object->_active = node.IsActive;
        object->_layer = node.Layer;
        Attach(object, place, 0, node.Place);
        for (auto& part : node.Parts)
            Attach(object, Cast<Component>(part.Class->Create()), part.Class->Hooks, part.Fields);
        _reader.SetNumber(node.Number, object);
        object->_parent = parent;
        object->_children.reserve(node.Children.size());
        for (auto& child : node.Children)
            object->_children.push_back(MakeObject(child, object.Raw()));
        return object;
    }

    void Attach(const Ref<SceneObject>& object, const Ref<Component>& component, uint8_t hooks, const Value& fields)
    {
        object->Attach(component, hooks);
        _made.push_back({component, &fields, object});
        if (auto number = fields["$n"].AsInt())
            _reader.SetNumber(static_cast<int32_t>(number), component);
    }

    FieldReader _reader;
    std::vector<Made> _made;
};

Template::Template() = default;
Template::~Template() = default;

Ref<Object> Template::Open(const std::string& path)
{
    if (!Resources::Exists(path + ".json"))
        return nullptr;
    try {
        Value tree = ReadTree(path);
        Expand(tree, 0);
        return From(tree, path);
    } catch (const Value::Broken& broken) {
        Log::Error(broken.what());
        return nullptr;
    }
}

Ref<Template> Template::Load(const std::string& path)
{
    return Resources::Load<Template>(path);
}

Ref<Template> Template::From(const Value& tree, const std::string& name)
{
    auto result = Make<Template>();
    result->_root = std::make_unique<Node>();
    result->_source = name;
    ReadNode(tree, name, false, *result->_root);
    if (result->_root->Name.empty())
        result->_root->Name = name.substr(name.rfind('/') + 1);
    return result;
}

Ref<Template> Template::Capture(const Ref<SceneObject>& object)
{
    FieldWriter writer(Copied);
    auto result = From(WriteTree(writer, object), object->Name());
    result->_others = writer.Numbered();
    result->_captured = true;
    return result;
}

const std::string& Template::Name() const
{
    return _root->Name;
}

Ref<SceneObject> Template::Create(const Ref<SceneObject>& parent) const
{
    return CreatePart("", parent);
}

Ref<SceneObject> Template::CreatePart(std::string_view path, const Ref<SceneObject>& parent) const
{
    auto* node = FindNode(*_root, path);
    if (!node) {
        Log::Error(_source + ": there is no \"" + std::string(path) + "\"");
        return nullptr;
    }
    auto object = SceneBuilder(_captured ? Copied : Authored, _source).Build(*node, _others);
    if (object)
        SceneBuilder::Wake(object, parent);
    return object;
}

Ref<SceneObject> CopyOf(const Ref<SceneObject>& object, const Ref<SceneObject>& parent)
{
    return Template::Capture(object)->Create(parent ? parent : object->Parent());
}
