#pragma once

#include "engine/data/Fields.h"
#include "engine/data/Value.h"

#include <unordered_map>

// Turns objects into values. In saves and copies every object has a number local to them, so that two references to one
// object come back as one object; the numbers go on through all that one writer writes.
class FieldWriter final : public Fields
{
public:
    explicit FieldWriter(EFieldUse use) : Fields(use) {}

    // Its fields alone, after those given; whoever reads them has the object already.
    Value Write(Object& object, Value before = Value::Map());
    // Its class, numbers and fields: enough to create it again.
    Value WriteWhole(const Ref<Object>& object);

    // From 1 on, in the order in which objects were met.
    int32_t NumberOf(const Ref<Object>& object);
    const std::vector<Ref<Object>>& Numbered() const { return _numbered; }

    bool IsReading() const override { return false; }

private:
    bool Enter(std::string_view name) override;
    void Leave() override { _open.pop_back(); }
    void Basic(bool& value) override { *_open.back() = value; }
    void Basic(int32_t& value) override { *_open.back() = value; }
    void Basic(uint32_t& value) override { *_open.back() = value; }
    void Basic(int64_t& value) override { *_open.back() = value; }
    void Basic(float& value) override { *_open.back() = value; }
    void Basic(double& value) override { *_open.back() = value; }
    void Basic(std::string& value) override { *_open.back() = value; }
    void Enumerated(int32_t& value, EnumNames names) override;
    void Numbers(float* values, size_t count) override;
    void Colored(Color& value) override { Numbers(&value.R, 4); }
    void Handle(const Link& link) override;
    void BindChild(std::string_view path, const Link& link, bool required) override;
    size_t Count(size_t count) override;
    void Item(size_t) override;
    size_t MapCount(size_t count) override;
    void MapItem(size_t, std::string& key) override;
    void Bound(Bindings& bindings) override;

    Value WriteOwned(const Ref<Object>& object, const std::type_info* expected);

    std::vector<Value*> _open;
    std::unordered_map<const Object*, int32_t> _numbers;
    std::vector<Ref<Object>> _numbered;
    std::vector<bool> _written;
};
