/*
 * Runs two checks over each registered class: that saving and loading lose no field, and that each
 * Describe also reports the fields of its base classes. Filler visits an object to change its
 * fields before the round trip, and Names visits it to collect field names. The second check
 * climbs the compiler's type information from class to base and calls each base's own Describe
 * through its symbol name, so it depends on the Itanium C++ ABI and on symbols that dlsym can
 * find.
 */
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "tests/Game.h"

#include <cxxabi.h>
#include <dlfcn.h>

#include <set>

using testing::IsSubsetOf;

namespace {

// Gives every field another value than it had.
class Filler final : public Fields
{
public:
    Filler() : Fields(Saved) {}
    bool IsReading() const override { return true; }

private:
    bool Enter(std::string_view) override { return true; }
    void Leave() override {}
    void Basic(bool& value) override { value = !value; }
    // Numbers and texts share one running counter, so two mixed-up fields show: if the first int
    // becomes 101, a float after it becomes 102.1.
    void Basic(int32_t& value) override { value = ++_last; }
    void Basic(uint32_t& value) override { value = ++_last; }
    void Basic(int64_t& value) override { value = ++_last; }
    void Basic(float& value) override { value = ++_last + 0.1f; }
    void Basic(double& value) override { value = ++_last + 0.1; }
    void Basic(std::string& value) override { value = "text " + ToText(++_last); }
    void Enumerated(int32_t& value, EnumNames names) override
    {
        for (auto& name : names)
            if (name.Value != value) {
                value = name.Value;
                return;
            }
    }
    void Numbers(float* values, size_t count) override
    {
        for (size_t i = 0; i < count; ++i)
            Basic(values[i]);
    }
    void Colored(Color& value) override { Numbers(&value.R, 4); }
    void Handle(const Link& link) override
    {
        constexpr int deepest = 2;
        // Owned objects are created down to two levels below the top one. Without the limit, a
        // class that owns its own kind, directly or in a circle, would go on forever.
        if (link.Kind != Link::Owned || !link.Create || _depth == deepest)
            return;
        ++_depth;
        auto object = link.Create();
        object->Describe(*this);
        link.Set(link.Field, object);
        --_depth;
    }
    void BindChild(std::string_view, const Link&, bool) override {}
    // At least two items, so a list that starts empty is tested too; a list of three stays at
    // three.
    size_t Count(size_t count) override { return std::max<size_t>(count, 2); }
    void Item(size_t) override {}
    size_t MapCount(size_t) override { return 2; }
    void MapItem(size_t index, std::string& key) override { key = ToText(index); }
    void Bound(Bindings&) override {}

    int _last = 100;
    int _depth = 0;
};

// The names of the fields, and nothing below them.
class Names final : public Fields
{
public:
    Names() : Fields(Always) {}
    std::set<std::string> Found;
    bool IsReading() const override { return false; }

private:
    bool Enter(std::string_view name) override
    {
        Found.emplace(name);
        return false;
    }
    void Leave() override {}
    void Basic(bool&) override {}
    void Basic(int32_t&) override {}
    void Basic(uint32_t&) override {}
    void Basic(int64_t&) override {}
    void Basic(float&) override {}
    void Basic(double&) override {}
    void Basic(std::string&) override {}
    void Enumerated(int32_t&, EnumNames) override {}
    void Numbers(float*, size_t) override {}
    void Colored(Color&) override {}
    void Handle(const Link&) override {}
    void BindChild(std::string_view, const Link&, bool) override {}
    size_t Count(size_t) override { return 0; }
    void Item(size_t) override {}
    size_t MapCount(size_t) override { return 0; }
    void MapItem(size_t, std::string&) override {}
    void Bound(Bindings&) override {}
};

// Follows just the first base where there are several. A class without a base has neither of these
// two kinds of type information, which gives null and ends the climb.
const std::type_info* BaseOf(const std::type_info& type)
{
    if (auto* one = dynamic_cast<const abi::__si_class_type_info*>(&type))
        return one->__base_type;
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
        return several->__base_info[0].__base_type;
    return nullptr;
}

// Calls the Describe of this very class, abstract or not, if it has one.
__attribute__((no_sanitize("function"))) void DescribeAs(const std::type_info& type, Object& object, Fields& fields)
{
    // A plain class named Lamp has the type name "4Lamp" and gives "_ZN4Lamp8DescribeER6Fields". A
    // nested name is wrapped in N and E and loses both first. If Describe changes its signature,
    // this text must follow, because a symbol that isn't found is skipped silently.
    std::string name = type.name();
    if (name.starts_with('N'))
        name = name.substr(1, name.size() - 2);
    auto* function = dlsym(RTLD_DEFAULT, ("_ZN" + name + "8DescribeER6Fields").c_str());
    // Calling by address avoids the virtual call, which would end up in the derived class again;
    // the object goes in as the hidden first argument.
    if (function)
        reinterpret_cast<void (*)(Object*, Fields&)>(function)(&object, fields);
}

class AllClassesTest : public Game
{
};

TEST_F(AllClassesTest, SavesBringBackEveryField)
{
    for (auto* entry : Classes::All()) {
        SCOPED_TRACE(entry->Name);
        auto object = entry->Create(), back = entry->Create();
        Filler filler;
        object->Describe(filler);
        auto written = FieldWriter(Saved).Write(*object);
        FieldReader reader(Saved, entry->Name);
        reader.Read(Value::Parse(written.Print()), *back);
        reader.Connect();
        EXPECT_EQ(FieldWriter(Saved).Write(*back).Print(true), written.Print(true));
    }
    Errors(); // of classes that look at what they are given
}

// Forgetting the call to the base class's Describe loses its fields without a word.
TEST_F(AllClassesTest, DescribeTheFieldsOfTheirBaseClasses)
{
    for (auto* entry : Classes::All()) {
        auto object = entry->Create();
        Names all;
        object->Describe(all);
        const Object& whole = *object;
        for (auto* base = BaseOf(typeid(whole)); base; base = BaseOf(*base)) {
            Names names;
            DescribeAs(*base, *object, names);
            EXPECT_THAT(names.Found, IsSubsetOf(all.Found)) << entry->Name << " forgets its base class";
        }
    }
}

} // namespace
