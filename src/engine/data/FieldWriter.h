#pragma once

#include "engine/data/Fields.h"
#include "engine/data/Tape.h"

#include <boost/unordered/unordered_flat_map.hpp>

// Turns objects into values. In saves and copies every object has a number local to them, so that two references to one
// object come back as one object; the numbers go on through all that one writer writes.
class FieldWriter final : public Fields
{
public:
    explicit FieldWriter(EFieldUse use) : Fields(use) {}

    // Its fields alone: whoever reads them has the object already.
    Value Write(Object& object);
    // Its class, numbers and fields: enough to create it again.
    Value WriteWhole(const Ref<Object>& object);

    // The same for whoever makes the value of it later: into what is open on the tape.
    void Note(Object& object) { object.Describe(*this); }
    void NoteWhole(const Ref<Object>& object) { NoteOwned(object, nullptr); }
    Tape& Notes() { return _notes; }

    // From 1 on, in the order in which objects were met.
    int32_t NumberOf(const Ref<Object>& object);
    const std::vector<Ref<Object>>& Numbered() const { return _numbered; }

    bool IsReading() const override { return false; }

private:
    bool Enter(std::string_view name) override;
    void Leave() override { _notes.Leave(); }
    void Basic(bool& value) override { _notes.Put(value); }
    void Basic(int32_t& value) override { _notes.Put(value); }
    void Basic(uint32_t& value) override { _notes.Put(int64_t{value}); }
    void Basic(int64_t& value) override { _notes.Put(value); }
    void Basic(float& value) override { _notes.Put(double{value}); }
    void Basic(double& value) override { _notes.Put(value); }
    void Basic(std::string& value) override { _notes.Put(value); }
    void Enumerated(int32_t& value, EnumNames names) override;
    void Numbers(float* values, size_t count) override { _notes.PutNumbers(values, count); }
    void Colored(Color& value) override { Numbers(&value.R, 4); }
    void Handle(const Link& link) override;
    void BindChild(std::string_view path, const Link& link, bool required) override;
    size_t Count(size_t count) override;
    void Item(size_t) override { _notes.Item(); }
    size_t MapCount(size_t count) override;
    void MapItem(size_t, std::string& key) override;
    void Bound(Bindings& bindings) override;

    void NoteOwned(const Ref<Object>& object, const std::type_info* expected);

    Tape _notes;
    boost::unordered_flat_map<const Object*, int32_t> _numbers;
    std::vector<Ref<Object>> _numbered;
    std::vector<bool> _written;
};
