/*
 * Gets templates from JSON files or live objects and makes scene objects of them. Open reads a
 * tree, Expand replaces what names another template by that template's tree, and From turns the
 * result into nodes; Capture writes a live object as the same kind of tree and goes through From
 * too. Create, CreatePart and Check share Build, which hands the nodes to a SceneBuilder. A broken
 * tree travels up as Value::Broken, which Open turns into a log entry and none.
 */
#include "engine/data/Template.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/SceneBuilder.h"
#include "engine/data/Value.h"
#include "engine/files/Resources.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace {

// Counts templates followed one from another, not the depth of children: sixteen in a chain pass,
// the seventeenth throws.
constexpr size_t MaxNesting = 16;

void LayOver(Value& base, const Value& over);

// Children are matched by name alone, and the first match takes the change. [A, B] with [B, C]
// laid over gives A, the changed B, then C.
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

// Maps merge one level deep: a "Rect" with only "At" laid over one with "At" and "Size" replaces
// "At" and keeps "Size". Anything else, a list of components too, is replaced whole.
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
        // The parser knows nothing of files, so the path is added here.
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
        // `base` lies in the erased member and must not be used from here on. If the member
        // stayed, it would be laid over the result, and an outer Expand that walks these children
        // again would expand it twice.
        std::erase_if(tree.ToMap(), [](auto& member) { return member.first == "Template"; });
        LayOver(whole, tree);
        tree = std::move(whole);
    }
    // Children that came with the base are expanded already and name no template any more; those
    // laid over them still may.
    if (auto& children = tree["Children"]; !children.IsNone())
        for (auto& child : const_cast<Value&>(children).ToList())
            Expand(child, nesting);
}

// "A/B" looks for A among the children, then for B below it. Of siblings with one name only the
// first is searched.
const TemplateNode* FindNode(const TemplateNode& node, std::string_view path)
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
    // By these numbers SceneBuilder tells its reader which new object or component stands for
    // which old one.
    tree.Set("$n", writer.NumberOf(object));
    for (auto& component : object->Components()) {
        Value fields = writer.Write(*component);
        fields.Set("$n", writer.NumberOf(component));
        // The transform is no part: MakeBare makes it along with the object, so it goes under the
        // object's own member.
        if (component.Raw() == object->Trans().Raw()) {
            tree.Set(object->Rect() ? "Rect" : "Transform", std::move(fields));
            continue;
        }
        if (auto* entry = Classes::Of(*component)) {
            // Kept as a list even for one, so that a second component of the class does not
            // replace the first.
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

// Defined here because the header only declares TemplateNode, and unique_ptr needs the whole type
// to delete it.
Template::Template() = default;
Template::~Template() = default;

Ref<Object> Template::Open(const std::string& path)
{
    // A missing file gives none without a log entry; one missing deeper down, named by "Template",
    // is logged.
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

Ref<Template> Template::Load(const std::string& path) { return Resources::Load<Template>(path); }

Ref<Template> Template::From(const Value& tree, const std::string& name)
{
    auto result = Make<Template>();
    result->_root = TemplateNode::Read(tree, name);
    result->_source = name;
    // "UI/Shared/Label" gives "Label". Without a slash, npos + 1 wraps to 0 and the whole name is
    // taken.
    if (result->_root->Name.empty())
        result->_root->Name = name.substr(name.rfind('/') + 1);
    return result;
}

Ref<Template> Template::Capture(const Ref<SceneObject>& object)
{
    FieldWriter writer(Copied);
    auto result = From(WriteTree(writer, object), object->Name());
    // Asked for after WriteTree, since the writer hands out its numbers while writing.
    result->_others = writer.Numbered();
    result->_captured = true;
    return result;
}

const std::string& Template::Name() const { return _root->Name; }

Ref<SceneObject> Template::Create(const ParentOrRoot& parent) const { return CreatePart("", parent); }

Ref<SceneObject> Template::CreatePart(std::string_view path, const ParentOrRoot& parent) const
{
    auto* node = FindNode(*_root, path);
    if (!node) {
        Log::Error(_source + ": there is no \"" + std::string(path) + "\"");
        return nullptr;
    }
    auto object = Build(*node);
    if (object)
        SceneBuilder::Wake(object, parent);
    return object;
}

Ref<SceneObject> Template::Build(const TemplateNode& node) const
{
    // What is made from a captured tree keeps no tie to the template, so CopyOf can drop it right
    // after Create.
    if (_captured)
        return SceneBuilder(Copied, _source).Build(node, nullptr, _others);
    auto copy = Make<TemplateCopy>();
    // Holds the template for as long as the copy exists, since Root and the objects' nodes point
    // into it.
    copy->Of = Ref<Template>(const_cast<Template*>(this));
    copy->Root = &node;
    return SceneBuilder(Authored, _source).Build(node, copy);
}

void Template::Check(const std::function<void(const SceneObject&)>& look) const
{
    auto object = Build(*_root);
    if (!object)
        return;
    if (look)
        look(*object);
    object->Destroy();
}

Ref<SceneObject> CopyOf(const Ref<SceneObject>& object)
{
    auto parent = object->Parent();
    return Template::Capture(object)->Create(parent ? ParentOrRoot(parent) : nullptr);
}
