/*
 * Records objects on a tape and plays it back as a value. An object's Describe drives the work: a
 * field is entered, its value put, and the field left, while owned objects go through Handle and
 * NoteOwned into their own Describe. Each Write or WriteWhole ends with a fresh tape but keeps the
 * number tables. Outside Authored use, an owned object noted in one call is therefore a bare
 * number in the next.
 */
#include "engine/data/FieldWriter.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"

#include <boost/core/demangle.hpp>

Value FieldWriter::Write(Object& object)
{
    _notes.PutMap();
    Note(object);
    return std::exchange(_notes, {}).Play();
}

Value FieldWriter::WriteWhole(const Ref<Object>& object)
{
    NoteWhole(object);
    return std::exchange(_notes, {}).Play();
}

int32_t FieldWriter::NumberOf(const Ref<Object>& object)
{
    // The third object met gets 3 and stands at index 2 of both lists. The Ref kept there holds it
    // alive, so its address can't come back as another object's key.
    auto [place, isNew] = _numbers.emplace(object.Raw(), static_cast<int32_t>(_numbered.size()) + 1);
    if (isNew) {
        _numbered.push_back(object);
        _written.push_back(false);
    }
    return place->second;
}

bool FieldWriter::Enter(std::string_view name)
{
    _notes.Enter(name);
    return true;
}

void FieldWriter::Enumerated(int32_t& value, EnumNames names)
{
    std::string text = EnumText(names, value);
    int32_t number;
    // A value without a name (several flags, or nonsense) stays a number.
    if (TryParse(text, number))
        _notes.Put(number);
    else
        _notes.Put(text);
}

size_t FieldWriter::Count(size_t count)
{
    _notes.PutList();
    return count;
}

size_t FieldWriter::MapCount(size_t count)
{
    _notes.PutMap();
    return count;
}

void FieldWriter::MapItem(size_t, std::string& key) { _notes.Enter(key); }

void FieldWriter::Handle(const Link& link)
{
    auto object = link.Get(link.Field);
    if (!object)
        return;
    // Asked before the kind, so an asset with a path is put as that path even from a Weak. Only
    // links to assets have Open, which makes the cast valid.
    if (link.Open)
        if (auto& path = static_cast<Asset&>(*object).Path(); !path.empty())
            return _notes.Put(path);
    if (link.Kind == Link::Reference || link.Kind == Link::Scene)
        return _notes.Put(NumberOf(object));
    NoteOwned(object, link.Type);
}

void FieldWriter::NoteOwned(const Ref<Object>& object, const std::type_info* expected)
{
    if (!object)
        return;
    int32_t number = 0;
    if (Use() != Authored) {
        number = NumberOf(object);
        if (_written[number - 1])
            return _notes.Put(number);
        // Set before the fields are noted: a circle of owned objects then ends in a number instead
        // of recursing forever.
        _written[number - 1] = true;
    }
    const Object& whole = *object;
    const ClassEntry* entry = nullptr;
    // A field can create its own class without being told; WriteWhole expects none, so there the
    // class is always named.
    if (!expected || typeid(whole) != *expected) {
        entry = Classes::Of(whole);
        if (!entry) {
            Log::Error("not written, for its class is not registered: " + boost::core::demangle(typeid(whole).name()));
            return;
        }
    }
    _notes.PutMap();
    if (number)
        _notes.Member("$n", number);
    if (entry)
        _notes.Member("$type", entry->Name);
    if (object->HasIdentity())
        _notes.Member("$id", object->Identity());
    Note(*object);
}

// The child may have been moved since. Copies are told who it is; all others find it where the template has it.
void FieldWriter::BindChild(std::string_view path, const Link& link, bool)
{
    if (Use() != Copied)
        return;
    // A scene object or component comes out of Handle as its number, here under a key such as
    // "$Panel/Icon".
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
