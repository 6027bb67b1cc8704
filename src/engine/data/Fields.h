#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "engine/data/Asset.h"

#include <array>
#include <optional>
#include <typeinfo>
#include <vector>

class Component;
class SceneObject;
struct Bindings;
template <class... A>
class BoundEvent;

// When a field counts: in authored files, in saves, in copies.
enum EFieldUse : uint8_t { Authored = 1, Saved = 2, Copied = 4, Always = 7 };

// A handle in a field, seen without its type.
struct Link
{
    enum EKind {
        Owned,     // a plain object that belongs to the field; its fields stand here
        Reference, // an object that belongs to somebody else in the same tree
        Scene,     // an object or component of the scene
        Resource   // an asset, by its path; one without a path is owned
    };

    EKind Kind;
    void* Field;
    Ref<Object> (*Get)(void* field);
    // False if the object is not of the field's class.
    bool (*Set)(void* field, const Ref<Object>& object);
    // Of the field's own class; none where only derived classes can be created.
    Ref<Object> (*Create)();
    Ref<Object> (*Open)(const std::string& path);
    const std::type_info* Type;
};

template <class T>
concept Describable = requires(T& value, Fields& f) { value.Describe(f); };

namespace Resources {
Ref<Object> Find(const std::string& path, Ref<Object> (*open)(const std::string& path));
}

// One description for each class serves authored files, saves and deep copies:
//
//     void LampItem::Describe(Fields& f)
//     {
//         BaseItem::Describe(f);
//         f("Charges", _charges);
//         f("Picture", Picture, Authored);
//     }
//
// A missing field keeps what the constructor set, an unknown one is ignored. It takes numbers, texts, enumerations,
// vectors, colours, std::vector, std::array, std::optional, OrderedMap, plain records with a Describe of their own,
// Ref (the object belongs to the field, or is an asset or a part of the scene) and Weak (it belongs to somebody else).
class Fields
{
public:
    template <class T>
    void operator()(std::string_view name, T& value, uint8_t use = Always)
    {
        if (!(use & _use) || !Enter(name))
            return;
        Visit(value);
        Leave();
    }

    // A child object, or its component, by the exact path from here. A template where it is missing is broken, and says
    // so; leave `required` out for what only some templates have.
    template <class T>
    void Bind(std::string_view path, T& handle, bool required = true)
    {
        BindChild(path, LinkTo(handle), required);
    }

    // Reading fills the fields; after it a class may have to put something right.
    virtual bool IsReading() const = 0;
    EFieldUse Use() const { return _use; }

protected:
    explicit Fields(EFieldUse use) : _use(use) {}
    ~Fields() = default;

    virtual bool Enter(std::string_view name) = 0;
    virtual void Leave() = 0;
    virtual void Basic(bool& value) = 0;
    virtual void Basic(int32_t& value) = 0;
    virtual void Basic(uint32_t& value) = 0;
    virtual void Basic(int64_t& value) = 0;
    virtual void Basic(float& value) = 0;
    virtual void Basic(double& value) = 0;
    virtual void Basic(std::string& value) = 0;
    virtual void Enumerated(int32_t& value, EnumNames names) = 0;
    virtual void Numbers(float* values, size_t count) = 0;
    virtual void Colored(Color& value) = 0;
    virtual void Handle(const Link& link) = 0;
    virtual void BindChild(std::string_view path, const Link& link, bool required) = 0;
    // Under which copies keep a bound child; no field has such a name.
    static std::string BoundName(std::string_view path) { return "$" + std::string(path); }

    // Lists: the count as it is or as it will be, then each item between these two.
    virtual size_t Count(size_t count) = 0;
    virtual void Item(size_t index) = 0;
    // Maps with keys that can be written as text; reading replaces the key.
    virtual size_t MapCount(size_t count) = 0;
    virtual void MapItem(size_t index, std::string& key) = 0;
    // What stands under a key that the map can't have is left out.
    virtual void LeaveOut(const std::string&) {}
    // What templates bind to events: see Operations.h.
    virtual void Bound(Bindings& bindings) = 0;

    template <class T>
    static Link LinkTo(Ref<T>& handle)
    {
        return MakeLink<T>(&handle, std::is_base_of_v<Asset, T> ? Link::Resource : Link::Owned);
    }
    template <class T>
    static Link LinkTo(Weak<T>& handle)
    {
        return MakeLink<T, Weak<T>>(&handle, Link::Reference);
    }

    template <class T>
    void Visit(T& value)
    {
        if constexpr (std::is_enum_v<T>) {
            auto number = static_cast<int32_t>(value);
            Enumerated(number, NamesOf<T>());
            value = static_cast<T>(number);
        } else if constexpr (Describable<T>)
            value.Describe(*this);
        else
            Basic(value);
    }
    void Visit(Vec2& value) { Numbers(&value.X, 2); }
    void Visit(Vec3& value) { Numbers(&value.X, 3); }
    void Visit(Rect& value) { Numbers(&value.X, 4); }
    void Visit(Color& value) { Colored(value); }
    template <class T>
    void Visit(Ref<T>& value)
    {
        Handle(LinkTo(value));
    }
    template <class T>
    void Visit(Weak<T>& value)
    {
        Handle(LinkTo(value));
    }
    template <class... A>
    void Visit(BoundEvent<A...>& event)
    {
        Bound(event.Bound);
    }
    template <class T>
    void Visit(std::vector<T>& list)
    {
        // Elements keep their places from here on: references to them may be filled in later.
        const size_t count = Count(list.size());
        if (IsReading()) {
            list.clear();
            list.resize(count);
        }
        for (size_t i = 0; i < count; ++i) {
            Item(i);
            if constexpr (std::is_same_v<T, bool>) {
                bool value = list[i];
                Visit(value);
                list[i] = value;
            } else
                Visit(list[i]);
            Leave();
        }
    }
    template <class T, size_t N>
    void Visit(std::array<T, N>& list)
    {
        const size_t count = Count(N);
        for (size_t i = 0; i < count && i < N; ++i) {
            Item(i);
            Visit(list[i]);
            Leave();
        }
    }
    template <class T>
    void Visit(std::optional<T>& value)
    {
        const size_t count = Count(value ? 1 : 0);
        if (IsReading())
            value = count ? std::optional<T>(T{}) : std::nullopt;
        if (!value)
            return;
        Item(0);
        Visit(*value);
        Leave();
    }
    template <class K, class V>
    void Visit(OrderedMap<K, V>& map)
    {
        if (!IsReading()) {
            MapCount(map.Count());
            for (size_t i = 0; i < map.Count(); ++i) {
                std::string key = KeyText(map.EntryAt(i).first);
                MapItem(i, key);
                Visit(map.EntryAt(i).second);
                Leave();
            }
            return;
        }
        const size_t count = MapCount(0);
        map.Clear();
        map.Reserve(count);
        for (size_t i = 0; i < count; ++i) {
            std::string text;
            MapItem(i, text);
            K key{};
            if (ReadKey(text, key))
                Visit(map.Append(std::move(key)));
            else
                LeaveOut(text);
            Leave();
        }
    }

private:
    template <class T, class H = Ref<T>>
    static Link MakeLink(void* field, Link::EKind kind)
    {
        constexpr bool isScene = std::is_base_of_v<Component, T> || std::is_same_v<SceneObject, T>;
        Link link{isScene ? Link::Scene : kind,
                  field,
                  [](void* field) -> Ref<Object> {
                      if constexpr (std::is_same_v<H, Weak<T>>)
                          return static_cast<H*>(field)->Lock();
                      else
                          return *static_cast<H*>(field);
                  },
                  [](void* field, const Ref<Object>& object) {
                      Ref<T> fitting = Cast<T>(object);
                      *static_cast<H*>(field) = fitting;
                      return fitting.Raw() == object.Raw() || !object.Raw();
                  },
                  nullptr,
                  nullptr,
                  &typeid(T)};
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T> && !isScene)
            link.Create = []() -> Ref<Object> { return Make<T>(); };
        if constexpr (std::is_base_of_v<Asset, T>)
            link.Open = [](const std::string& path) -> Ref<Object> { return Resources::Find(path, &T::Open); };
        return link;
    }

    static std::string KeyText(const std::string& key) { return key; }
    static std::string KeyText(int32_t key) { return ToText(key); }
    template <class E>
        requires std::is_enum_v<E>
    static std::string KeyText(E key)
    {
        return EnumText(key);
    }
    static bool ReadKey(const std::string& text, std::string& key)
    {
        key = text;
        return true;
    }
    static bool ReadKey(const std::string& text, int32_t& key) { return TryParse(text, key); }
    template <class E>
        requires std::is_enum_v<E>
    static bool ReadKey(const std::string& text, E& key)
    {
        return ParseEnum(text, key);
    }

    EFieldUse _use;
};

// For classes whose fields are all written under their own names, a line inside the class is enough:
//
//     FIELDS(BaseOption, Duration, IsLoop)    a class, after the fields of its base class
//     RECORD_FIELDS(Tag, Interval)            a plain record
#define FIELDS(Base, ...)                          \
    void Describe(Fields& f) override              \
    {                                              \
        Base::Describe(f);                         \
        DescribeAll(f, #__VA_ARGS__, __VA_ARGS__); \
    }
#define RECORD_FIELDS(...) \
    void Describe(Fields& f) { DescribeAll(f, #__VA_ARGS__, __VA_ARGS__); }

// In the source, for a class whose header only declares Describe:
//
//     FIELDS_OF(ItemGetRecord, BaseRecord, Id, Tag)
//     RECORD_FIELDS_OF(ViewData, Name, Des, Icon)
#define FIELDS_OF(Class, Base, ...)                \
    void Class::Describe(Fields& f)                \
    {                                              \
        Base::Describe(f);                         \
        DescribeAll(f, #__VA_ARGS__, __VA_ARGS__); \
    }
#define RECORD_FIELDS_OF(Class, ...) \
    void Class::Describe(Fields& f) { DescribeAll(f, #__VA_ARGS__, __VA_ARGS__); }

// Inside Describe: children that are called like the fields that hold them, by the place where they stand.
#define BIND_ALL(place, ...) BindAll(f, place, #__VA_ARGS__, __VA_ARGS__)

// Takes the first name off names that stand in one text, as they stand in the code.
inline std::string_view NextName(std::string_view& names)
{
    const auto name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(name.size() + 2, names.size()));
    return name;
}

template <class... T>
void DescribeAll(Fields& f, std::string_view names, T&... fields)
{
    (f(NextName(names), fields), ...);
}

template <class... T>
void BindAll(Fields& f, const std::string& place, std::string_view names, T&... handles)
{
    (f.Bind(place + std::string(NextName(names)), handles), ...);
}
