/*
 * Fills objects from a tree of values: an object's Describe gets this reader, which looks up each
 * field and stores what it finds there. _open is the path of places from the outermost value down
 * to the current one; Enter, Item and MapItem add a place and Leave takes it away. References by
 * number may point to objects that are not read yet, so they are collected and set by Connect at
 * the end. Most mistakes are logged with their place by Complain, and reading goes on.
 */
#include "engine/data/FieldReader.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/scene/SceneObject.h"

#include <boost/core/demangle.hpp>

#include <limits>

namespace {

// A short text can ask for long lists of large records.
constexpr size_t MaxItems = 1'000'000;

// Names, or several of them together: game code relies on it.
bool IsMeant(int32_t value, EnumNames names)
{
    // With the names 1, 2 and 4, the value 5 is accepted as 1 and 4 together, and 8 is refused.
    // Zero passes even without a name; a negative value needs a name of its own.
    int32_t known = 0;
    for (auto& name : names) {
        if (name.Value == value)
            return true;
        known |= name.Value;
    }
    return value >= 0 && (value & ~known) == 0;
}

// Fields of these kinds own their object, the others only point to one that belongs elsewhere.
bool IsOwner(const Link& link) { return link.Kind == Link::Owned || link.Kind == Link::Resource; }

} // namespace

// The owner is where scene paths start, and it is put back afterwards. With an owner the object is
// taken for a component, whose class then stands in complaints.
void FieldReader::Read(const Value& value, Object& object, const Ref<SceneObject>& owner)
{
    auto outer = std::exchange(_owner, owner);
    _component = owner ? &object : nullptr;
    _open.push_back({&value, ""});
    object.Describe(*this);
    Leave();
    _component = nullptr;
    _owner = std::move(outer);
}

Ref<Object> FieldReader::ReadWhole(const Value& value)
{
    // The place must be open before ReadOwned, because the fields of the object are looked up in
    // the last one. No class is given as a fallback, so the value has to name its own.
    _open.push_back({&value, ""});
    auto object = ReadOwned(value, nullptr);
    Leave();
    return object;
}

Ref<Object> FieldReader::Numbered(int32_t number) const
{
    auto found = _numbers.find(number);
    return found == _numbers.end() ? nullptr : found->second;
}

// Call it when all objects are read. Numbers met by this reader come first; others fills in for
// the rest, counted from 1, so number 3 is others[2].
void FieldReader::Connect(const std::vector<Ref<Object>>& others)
{
    for (auto& [link, number] : _references) {
        // What belongs to a field was read before it: otherwise it could come to belong to itself.
        auto object = IsOwner(link) ? nullptr : Numbered(number);
        if (!object.Raw() && number > 0 && static_cast<size_t>(number) <= others.size())
            object = others[number - 1];
        if (!link.Set(link.Field, object))
            Complain("a reference leads to an object of another class");
    }
    // Both lists go together: the references point at fields inside objects that _held keeps.
    _references.clear();
    _held.clear();
}

// The twentieth complaint ends with "(and more)" and later ones are only counted, unless unknown
// members are to be told: then all of them are logged. Items of lists have no name and are left
// out of the place.
void FieldReader::Complain(const std::string& text)
{
    constexpr int enough = 20;
    if (++_complaints > enough && !TellsUnknownMembers)
        return;
    auto* component = _component ? Classes::Of(*_component) : nullptr;
    std::string place = component ? component->Name : "";
    for (auto& open : _open)
        if (!open.Name.empty())
            place.append(place.empty() ? "" : ".").append(open.Name);
    if (_owner)
        place = _owner->Path() + (place.empty() ? "" : ", ") + place;
    if (!place.empty())
        place += ": ";
    Log::Error(_file + ": " + place + text + (_complaints == enough ? " (and more)" : ""));
}

// The search starts behind the member found last and wraps around, so fields that are asked for in
// the order of the file are found at the first try. On false nothing was opened, and Leave must
// not be called.
bool FieldReader::Enter(std::string_view name)
{
    auto& place = _open.back();
    auto& map = place.At->AsMap();
    for (size_t i = 0; i < map.size(); ++i) {
        size_t at = place.Next + i;
        if (at >= map.size())
            at -= map.size();
        if (map[at].first == name) {
            place.Next = at + 1 == map.size() ? 0 : at + 1;
            _open.push_back({&map[at].second, name});
            if (TellsUnknownMembers)
                _known.insert(&map[at].second);
            return true;
        }
    }
    return false;
}

void FieldReader::Leave()
{
    if (TellsUnknownMembers)
        TellUnknownMembers();
    _open.pop_back();
}

void FieldReader::TellUnknownMembers()
{
    // Names with "$" are the reader's own marks, such as "$type". The insert succeeds just once
    // for a value, so no member is told twice.
    for (auto& [name, value] : At().AsMap())
        if (!name.starts_with('$') && _known.insert(&value).second)
            Complain("there is no field \"" + name + "\"");
}

// Whoever reads about the whole needn't hear of its parts.
void FieldReader::KnowMembers(const Value& value)
{
    for (auto& member : value.AsMap())
        _known.insert(&member.second);
}

void FieldReader::Basic(bool& value)
{
    if (At().Kind() == Value::EKind::Bool)
        value = At().AsBool();
    else if (At().IsNumber())
        value = At().AsInt() != 0;
    else
        Complain("true or false is expected");
}

bool FieldReader::IsNumber()
{
    if (!At().IsNumber())
        Complain("a number is expected");
    return At().IsNumber();
}

template <class T>
void FieldReader::Whole(T& value)
{
    // Numbers outside the type stop at its ends: 3000000000 becomes 2147483647 in an int32_t, and
    // -5 becomes 0 in a uint32_t.
    if (IsNumber())
        value =
            static_cast<T>(std::clamp<int64_t>(At().AsInt(), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

void FieldReader::Basic(int32_t& value) { Whole(value); }

void FieldReader::Basic(uint32_t& value) { Whole(value); }

void FieldReader::Basic(int64_t& value) { Whole(value); }

void FieldReader::Basic(float& value)
{
    // Limited while still a double, because converting one beyond the range of float is undefined.
    if (IsNumber())
        value = static_cast<float>(
            std::clamp<double>(At().AsReal(), -std::numeric_limits<float>::max(), std::numeric_limits<float>::max()));
}

void FieldReader::Basic(double& value)
{
    if (IsNumber())
        value = At().AsReal();
}

void FieldReader::Basic(std::string& value)
{
    // An empty value is no mistake and leaves the text as it was.
    if (At().Kind() == Value::EKind::Text)
        value = At().AsText();
    else if (!At().IsNone())
        Complain("a text is expected");
}

// Reads into a variable of its own, so the field changes only when the number or name is known and
// IsMeant agrees.
void FieldReader::Enumerated(int32_t& value, EnumNames names)
{
    int32_t read = 0;
    if (At().IsNumber())
        Whole(read);
    else if (!ParseEnum(names, At().AsText(), read))
        return Complain("unknown name \"" + At().AsText() + "\"");
    if (IsMeant(read, names))
        value = read;
    else
        Complain("there is no value " + ToText(read));
}

// A shorter list sets only the first numbers and the rest keep their values: [2, 3] for three
// parts leaves the third alone. An empty list or a longer one is refused.
void FieldReader::Numbers(float* values, size_t count)
{
    auto& list = At().AsList();
    if (list.size() > count || list.empty())
        return Complain("a list of " + ToText(count) + " numbers is expected");
    for (size_t i = 0; i < list.size(); ++i)
        values[i] = static_cast<float>(list[i].AsReal());
}

void FieldReader::Colored(Color& value)
{
    if (At().Kind() != Value::EKind::Text)
        return Numbers(&value.R, 4);
    if (!ParseColor(At().AsText(), value))
        Complain("a colour looks like \"#E8D9B0\" or \"#E8D9B0FF\"");
}

size_t FieldReader::Spend(size_t items)
{
    // Written as a subtraction so that a huge count can't overflow the sum. The limit holds for
    // all lists and maps together: with 999990 spent, a list of 20 is refused and counts as empty,
    // while one of 10 still fits.
    if (items > MaxItems - _spent) {
        Complain("more than any file needs");
        return 0;
    }
    _spent += items;
    return items;
}

// The count that is passed in plays no part here, as the file decides how long the list is.
size_t FieldReader::Count(size_t)
{
    if (At().Kind() != Value::EKind::List && !At().IsNone())
        Complain("a list is expected");
    return Spend(At().AsList().size());
}

void FieldReader::Item(size_t index) { _open.push_back({&At()[index], ""}); }

size_t FieldReader::MapCount(size_t)
{
    if (At().Kind() != Value::EKind::Map && !At().IsNone())
        Complain("a map is expected");
    return Spend(At().AsMap().size());
}

void FieldReader::MapItem(size_t index, std::string& key)
{
    auto& [name, value] = At().AsMap()[index];
    key = name;
    // A key of a map is data and no field name, so it must not be told as an unknown member.
    if (TellsUnknownMembers)
        _known.insert(&value);
    _open.push_back({&value, name});
}

void FieldReader::LeaveOut(const std::string& key)
{
    Complain("unknown name \"" + key + "\"");
    // Its members are never asked for, so without this each would bring a complaint of its own.
    KnowMembers(At());
}

void FieldReader::Handle(const Link& link)
{
    switch (At().Kind()) {
    case Value::EKind::None: link.Set(link.Field, nullptr); return;
    case Value::EKind::Int: {
        auto number = static_cast<int32_t>(At().AsInt());
        // An owning field can take its object at once if that is read already. Other references
        // wait for Connect, even when their object is known.
        auto owned = IsOwner(link) ? Numbered(number) : nullptr;
        if (!owned)
            _references.push_back({link, number});
        else if (!link.Set(link.Field, owned))
            Complain("an object of another class belongs here");
        return;
    }
    case Value::EKind::Map: {
        auto object = ReadOwned(At(), link.Create);
        // Holds the object even if the link below refuses it, since collected references may point
        // at its fields.
        _held.push_back(object);
        if (auto asset = TellsUnknownMembers ? Cast<DataAsset>(object) : nullptr; asset && asset->StandsAlone())
            Complain("this belongs into a file of its own, with its path here: saves would keep old scripts");
        if (!link.Set(link.Field, object))
            Complain("an object of another class belongs here");
        return;
    }
    case Value::EKind::Text: break;
    default: return Complain("an object is expected");
    }

    auto& text = At().AsText();
    // A link that can open files takes the text as the path of an asset, where an empty text means
    // none. Otherwise it is a path in the scene.
    if (link.Open) {
        auto asset = text.empty() ? nullptr : link.Open(text);
        if (!asset && !text.empty())
            return Complain("there is no " + boost::core::demangle(link.Type->name()) + " \"" + text + "\"");
        link.Set(link.Field, asset);
    } else if (link.Kind != Link::Scene || !SetScene(link, Follow(text)))
        Complain("nothing fitting at \"" + text + "\"");
}

// "$type" decides the class, and create serves only where it is missing. Components are refused
// here. When nothing can be made, the result is null and the members of an unknown class are
// marked as known, so that one complaint is enough.
Ref<Object> FieldReader::ReadOwned(const Value& value, Ref<Object> (*create)())
{
    auto& className = value["$type"].AsText();
    Ref<Object> object;
    if (className.empty()) {
        if (!create) {
            Complain("\"$type\" is missing");
            return nullptr;
        }
        object = create();
    } else {
        auto* entry = Classes::Find(className);
        if (!entry || entry->IsComponent) {
            Complain("unknown class \"" + className + "\"");
            KnowMembers(value);
            return nullptr;
        }
        object = entry->Create();
    }
    if (auto identity = value["$id"].AsInt())
        object->SetIdentity(static_cast<int32_t>(identity));
    Met(value, *object);
    object->Describe(*this);
    // Not before: nothing may come to belong to itself.
    if (auto number = value["$n"].AsInt())
        SetNumber(static_cast<int32_t>(number), object);
    return object;
}

// "A/B" leads down from the owner, "/A/B" down from the root of its tree, ".." up.
Ref<SceneObject> FieldReader::Follow(std::string_view path) const
{
    auto object = _owner;
    if (path.starts_with('/')) {
        while (object && object->Parent())
            object = object->Parent();
        path.remove_prefix(1);
    }
    // Each round goes up one level and takes "../" away, or just ".." at the end: "../../Lamp" is
    // looked for two levels up. Above the root there is nothing, and the result is null.
    while (object && path.starts_with("..")) {
        object = object->Parent();
        path.remove_prefix(std::min<size_t>(path.size(), 3));
    }
    // An empty path and "." mean the object reached so far.
    return object && !path.empty() && path != "." ? object->Find(path) : object;
}

bool FieldReader::SetScene(const Link& link, const Ref<SceneObject>& object)
{
    if (!object)
        return false;
    if (*link.Type == typeid(SceneObject))
        return link.Set(link.Field, object);
    // The link itself tells whether a component is of its class, so the first one that it accepts
    // is taken.
    for (auto& component : object->Components())
        if (link.Set(link.Field, component))
            return true;
    return false;
}

void FieldReader::BindChild(std::string_view path, const Link& link, bool required)
{
    // Saves lie over a tree whose children are bound already.
    if (!_owner || Use() == Saved)
        return;
    // A copy carries the bound object as a member under its own name, so it is read like any other
    // link. If the member is missing, the field stays as it is.
    if (Use() == Copied) {
        const std::string name = BoundName(path);
        if (Enter(name)) {
            Handle(link);
            Leave();
        }
        return;
    }
    if (SetScene(link, Follow(path)) || !required)
        return;
    // A child that is not required may be missing silently; a required one marks the whole reading
    // as broken.
    _broken = true;
    Complain("needs \"" + std::string(path) + "\" with a " + boost::core::demangle(link.Type->name()));
}

// "Path:Operation", or several of them; copies bring their list as it was.
void FieldReader::Bound(Bindings& bindings)
{
    if (Use() == Saved)
        return;
    if (Use() == Copied)
        return Visit(bindings.List);
    bindings.List.clear();
    if (At().Kind() == Value::EKind::Text)
        return Bind(At().AsText(), bindings);
    for (auto& each : At().AsList())
        Bind(each.AsText(), bindings);
}

void FieldReader::Bind(const std::string& text, Bindings& bindings)
{
    // The last colon counts, so the path may contain others. Without one, npos + 1 is 0: the whole
    // text is the operation, and it is looked for on the owner itself.
    auto colon = text.rfind(':');
    auto name = text.substr(colon + 1);
    auto object = Follow(colon == text.npos ? "" : std::string_view(text).substr(0, colon));
    if (!object)
        return Complain("there is no object for \"" + text + "\"");
    for (auto& component : object->Components())
        if (auto* operation = Operations::Find(*component, name)) {
            // An operation without an argument fits every event. One with an argument needs an
            // event that brings the same type.
            if (operation->Argument && (!bindings.Argument || *operation->Argument != *bindings.Argument))
                return Complain("\"" + text + "\" needs an argument that this event does not have");
            // The first component that knows the name wins, and later ones are not asked.
            bindings.List.push_back({component, name});
            return;
        }
    Complain("no component there has an operation for \"" + text + "\"");
}
