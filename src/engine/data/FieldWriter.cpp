#include "engine/data/FieldWriter.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"

#include <boost/core/demangle.hpp>

Value FieldWriter::Write(Object& object, Value result)
{
    _open.push_back(&result);
    object.Describe(*this);
    _open.pop_back();
    return result;
}

Value FieldWriter::WriteWhole(const Ref<Object>& object)
{
    return object ? WriteOwned(object, nullptr) : Value();
}

int32_t FieldWriter::NumberOf(const Ref<Object>& object)
{
    auto [place, isNew] = _numbers.emplace(object.Raw(), static_cast<int32_t>(_numbered.size()) + 1);
    if (isNew) {
        _numbered.push_back(object);
        _written.push_back(false);
    }
    return place->second;
}

bool FieldWriter::Enter(std::string_view name)
{
    _open.push_back(&_open.back()->ToMap().emplace_back(name, Value()).second);
    return true;
}

void FieldWriter::Enumerated(int32_t& value, EnumNames names)
{
    std::string text = EnumText(names, value);
    int32_t number;
    // A value without a name (several flags, or nonsense) stays a number.
    *_open.back() = TryParse(text, number) ? Value(number) : Value(text);
}

void FieldWriter::Numbers(float* values, size_t count)
{
    *_open.back() = Value::List(values, values + count);
}

size_t FieldWriter::Count(size_t count)
{
    _open.back()->ToList().reserve(count);
    return count;
}

void FieldWriter::Item(size_t)
{
    _open.push_back(&_open.back()->Add({}));
}

size_t FieldWriter::MapCount(size_t count)
{
    _open.back()->ToMap().reserve(count);
    return count;
}

void FieldWriter::MapItem(size_t, std::string& key)
{
    _open.push_back(&_open.back()->ToMap().emplace_back(key, Value()).second);
}

void FieldWriter::Handle(const Link& link)
{
    auto object = link.Get(link.Field);
    if (!object)
        return;
    if (link.Open)
        if (auto& path = static_cast<Asset&>(*object).Path(); !path.empty()) {
            *_open.back() = path;
            return;
        }
    if (link.Kind == Link::Reference || link.Kind == Link::Scene) {
        *_open.back() = NumberOf(object);
        return;
    }
    *_open.back() = WriteOwned(object, link.Type);
}

Value FieldWriter::WriteOwned(const Ref<Object>& object, const std::type_info* expected)
{
    Value result{Value::Map{}};
    if (Use() != Authored) {
        int32_t number = NumberOf(object);
        if (_written[number - 1])
            return number;
        _written[number - 1] = true;
        result.Set("$n", number);
    }
    const Object& whole = *object;
    if (!expected || typeid(whole) != *expected) {
        auto* entry = Classes::Of(whole);
        if (!entry) {
            Log::Error("not written, for its class is not registered: " + boost::core::demangle(typeid(whole).name()));
            return {};
        }
        result.Set("$type", entry->Name);
    }
    if (object->HasIdentity())
        result.Set("$id", object->Identity());
    _open.push_back(&result);
    object->Describe(*this);
    _open.pop_back();
    return result;
}

// The child may have been moved since. Copies are told who it is; all others find it where the template has it.
void FieldWriter::BindChild(std::string_view path, const Link& link, bool)
{
    if (Use() != Copied)
        return;
    Enter(BoundName(path));
    Handle(link);
    Leave();
}

void FieldWriter::Bound(Bindings& bindings)
{
    // A load finds them in the template.
    if (Use() != Saved)
        Visit(bindings.List);
}
