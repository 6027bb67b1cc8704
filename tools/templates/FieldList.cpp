/*
 * Describes the fields of a class in indented text, for those who write data by hand. ListFields
 * creates an object and lets its Describe run against a FieldLister, which answers as if it read a
 * file but writes down name, kind and present value of what it is asked for. Since the object is
 * new, these values are the defaults. ListClasses gives the names that ListFields can be asked
 * for.
 */
#include "tools/templates/FieldList.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Operations.h"
#include "engine/scene/RectTransform.h"

#include <boost/core/demangle.hpp>

#include <set>
#include <stdexcept>

namespace {

// Pretends to read a file that has everything once: then a class tells even what stands in its lists.
class FieldLister final : public Fields
{
public:
    FieldLister() : Fields(Authored) {}

    std::string Text;

    bool IsReading() const override { return true; }

private:
    bool Enter(std::string_view name) override
    {
        constexpr size_t deepest = 6; // some records contain records of their own kind
        // Levels start at 1 and each entry adds one, so names are written on the levels 1 to 5,
        // and on 6 the answer is no. Without this limit, a record that contains its own kind would
        // never end. A refusal pushes nothing, so no Leave may follow it.
        if (_levels.back() == deepest)
            return false;
        Line(name);
        _levels.push_back(_levels.back() + 1);
        return true;
    }
    // Takes back the one level that Enter, Item or MapItem pushed; each of them needs its own
    // Leave.
    void Leave() override { _levels.pop_back(); }

    void Basic(bool& value) override { Text += value ? "true" : "false"; }
    void Basic(int32_t& value) override { Whole(value); }
    void Basic(uint32_t& value) override { Whole(value); }
    void Basic(int64_t& value) override { Whole(value); }
    void Basic(float& value) override { Text += "number, " + ToText(value); }
    void Basic(double& value) override { Text += "number, " + ToText(static_cast<float>(value)); }
    void Basic(std::string& value) override { Text += "text, \"" + value + "\""; }
    void Enumerated(int32_t& value, EnumNames names) override
    {
        // Every name, then the present one: A and B with A set give "A | B, A".
        for (auto& entry : names)
            Text += std::string(&entry == names.data() ? "" : " | ") + entry.Name;
        Text += ", " + EnumText(names, value);
    }
    void Numbers(float* values, size_t count) override
    {
        for (size_t i = 0; i < count; ++i)
            Text += (i ? ", " : "[") + ToText(values[i]);
        Text += "]";
    }
    void Colored(Color& value) override
    {
        Text += "colour as \"#E8D9B0\", or ";
        // Counts on the four floats of a Color lying one after another from R on.
        Numbers(&value.R, 4);
    }

    void Handle(const Link& link) override
    {
        // The name of a type_info is mangled with GCC and Clang; this makes it readable.
        auto name = boost::core::demangle(link.Type->name());
        switch (link.Kind) {
        case Link::Resource: Text += "path of a " + name; return;
        case Link::Scene: Text += "path from here to an object, for its " + name; return;
        case Link::Reference: Text += "nothing: set while the game runs"; return;
        case Link::Owned: break;
        }
        Text += name;
        std::string known;
        // Finds out what the field accepts by trying: each class that is no component is created
        // and offered, and Set tells whether it fits.
        for (auto* entry : Classes::All())
            if (!entry->IsComponent && link.Set(link.Field, entry->Create()))
                known += (known.empty() ? "" : " | ") + entry->Name;
        // Takes the last sample out of the field again.
        link.Set(link.Field, nullptr);
        // The joined names are the key, so a long list is written in full once and later only
        // referred to. If no class fitted, the field's own kind is created and described in place,
        // kept finite by the limit in Enter.
        if (!known.empty())
            Text += " with \"$type\": " + (_listed.insert(known).second ? known : "one of those above");
        else if (link.Create)
            link.Create()->Describe(*this);
    }
    void BindChild(std::string_view path, const Link& link, bool required) override
    {
        // Writes its own line, for a child does not come through Enter.
        Line(required ? "needs the child" : "may have the child");
        Text += "\"" + std::string(path) + "\" with a " + boost::core::demangle(link.Type->name());
    }

    size_t Count(size_t) override
    {
        Text += "list of ";
        // One element, whatever the real size, so that Describe goes on to tell what an element
        // looks like.
        return 1;
    }
    // The same level once more: an element has no name and so no line to be indented under, but
    // its Leave needs something to take back.
    void Item(size_t) override { _levels.push_back(_levels.back()); }
    size_t MapCount(size_t) override
    {
        Text += "map from names to ";
        return 1;
    }
    void MapItem(size_t, std::string& key) override
    {
        key = "0"; // can be read as a number and as an enumeration, too
        _levels.push_back(_levels.back());
    }
    void Bound(Bindings&) override { Text += "\"Path:Operation\", or a list of them"; }

    void Whole(int64_t value) { Text += "whole number, " + ToText(value); }
    void Line(std::string_view name)
    {
        // The first member of a record completes the line above it: "Steps: list of " becomes
        // "Steps: list of records:", and "Place: " loses its last space. After a finished value,
        // nothing changes.
        if (Text.ends_with(" of ") || Text.ends_with(" to "))
            Text += "records:";
        else if (Text.ends_with(' '))
            Text.pop_back();
        Text.append(Text.empty() ? "" : "\n").append(4 * _levels.back(), ' ').append(name).append(": ");
    }

    std::vector<size_t> _levels{1}; // of indentation
    std::set<std::string> _listed;  // kinds that have been told: there are many steps
};

Ref<Object> CreateExample(const std::string& className)
{
    // These two names are handled apart from Classes, here as in ListClasses, so a change to one
    // of them belongs in both.
    if (className == "Rect")
        return Make<RectTransform>();
    if (className == "Transform")
        return Make<Transform>();
    auto* entry = Classes::Find(className);
    if (!entry)
        throw std::invalid_argument("there is no class \"" + className + "\"");
    return entry->Create();
}

} // namespace

std::string ListFields(const std::string& className)
{
    auto object = CreateExample(className);
    FieldLister lister;
    object->Describe(lister);
    auto component = Cast<Component>(object);
    // What is no component has no operations, and its list stays empty.
    auto operations = component ? Operations::Of(*component) : std::vector<std::string>();
    for (auto& name : operations)
        lister.Text += "\n    can be told to " + name;
    return className + "\n" + lister.Text + "\n";
}

std::string ListClasses()
{
    std::string components = "Rect\nTransform\n", others;
    for (auto* entry : Classes::All())
        (entry->IsComponent ? components : others) += entry->Name + "\n";
    return "Components\n\n" + components + "\nWith \"$type\"\n\n" + others;
}
