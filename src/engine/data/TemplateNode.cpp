/*
 * Turns a Value tree into nodes and gives each its place. Read goes from the top down and takes
 * over names, layers, components and children; Settle then walks the finished tree to set parents,
 * ordinals and indices, on which Place and Count rely. Settling has to come second, for a node's
 * address is final only when the vector that holds it has stopped growing.
 */
#include "engine/data/TemplateNode.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/scene/Layers.h"

#include <algorithm>

namespace {

bool IsOwnMember(std::string_view name)
{
    constexpr std::string_view own[] = {"Name", "Active", "Layer", "Rect", "Transform", "Template", "Children", "$n"};
    return std::find(std::begin(own), std::end(own), name) != std::end(own);
}

} // namespace

std::unique_ptr<TemplateNode> TemplateNode::Read(const Value& tree, const std::string& source)
{
    auto root = std::make_unique<TemplateNode>();
    root->Read(tree, source, false);
    int index = 0;
    root->Settle(index);
    return root;
}

void TemplateNode::Read(const Value& tree, const std::string& source, bool isParentRect)
{
    Name = tree["Name"].AsText();
    IsActive = tree["Active"].AsBool(true);
    Number = static_cast<int32_t>(tree["$n"].AsInt());
    // "Rect" wins if both are given; with neither, the parent decides.
    IsRect = !tree["Rect"].IsNone() || (isParentRect && tree["Transform"].IsNone());
    Transform = IsRect ? tree["Rect"] : tree["Transform"];
    Layer = IsRect ? Layers::UI : Layers::Default;
    // A layer outside 0 to 31 stops the whole template, while an unknown component below is logged
    // and left out.
    if (auto& layer = tree["Layer"]; !layer.IsNone()) {
        Layer = layer.IsNumber() ? static_cast<int>(layer.AsInt()) : Layers::Number(layer.AsText());
        if (Layer < 0 || Layer > 31)
            throw Value::Broken(source + ": " + Name + ": unknown layer " + layer.Print());
    }
    for (auto& [name, fields] : tree.AsMap()) {
        if (IsOwnMember(name))
            continue;
        auto* entry = Classes::Find(name);
        if (!entry || !entry->IsComponent) {
            Log::Error(source + ": " + Name + ": unknown component \"" + name + "\"");
            continue;
        }
        if (fields.Kind() != Value::EKind::List)
            Parts.push_back({entry, fields});
        else
            for (auto& each : fields.AsList())
                Parts.push_back({entry, each});
    }
    auto& children = tree["Children"].AsList();
    Children.reserve(children.size());
    for (auto& child : children)
        Children.emplace_back().Read(child, source, IsRect);
}

void TemplateNode::Settle(int& index)
{
    Index = index++;
    for (size_t i = 0; i < Children.size(); ++i) {
        auto& child = Children[i];
        child.Parent = this;
        // Backwards, so that the nearest namesake, which has the highest ordinal, is met first: A,
        // B, A, A get 0, 0, 1, 2.
        for (size_t before = i; before-- > 0;)
            if (Children[before].Name == child.Name) {
                child.Ordinal = Children[before].Ordinal + 1;
                break;
            }
        child.Settle(index);
    }
    // For a root with A, which has one child, and B: A has Index 1 and End 3, so its Count is 2.
    End = index;
}

std::string TemplateNode::Place() const
{
    if (!Parent)
        return "";
    auto place = Parent->Place();
    // The root's place is empty, so names right below it get no slash.
    if (Parent->Parent)
        place += '/';
    place += Name;
    if (Ordinal)
        place += '#' + ToText(Ordinal);
    return place;
}

void TemplateNode::AddPlaces(Places& places) const
{
    places.emplace(Place(), this);
    for (auto& child : Children)
        child.AddPlaces(places);
}
