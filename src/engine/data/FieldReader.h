#pragma once

#include "engine/data/Fields.h"
#include "engine/data/Value.h"

#include <unordered_map>
#include <unordered_set>

// Fills objects from values. What does not fit is logged with the file and the place in it, and the field keeps what it
// had: no file can do worse than that.
class FieldReader : public Fields
{
public:
    // `file` is for messages.
    FieldReader(EFieldUse use, std::string file) : Fields(use), _file(std::move(file)) {}

    // Into an object that exists. `owner` is the scene object from which paths lead, if there is one.
    void Read(const Value& value, Object& object, const Ref<SceneObject>& owner = nullptr);
    // Creates what WriteWhole wrote, or an authored object with a "$type". None if that can't be.
    Ref<Object> ReadWhole(const Value& value);

    // What a number in the values stands for.
    void SetNumber(int32_t number, const Ref<Object>& object) { _numbers[number] = object; }
    Ref<Object> Numbered(int32_t number) const;
    // Fills in the references, once everything they may lead to was read. `others` are what numbers mean that were not.
    void Connect(const std::vector<Ref<Object>>& others = {});

    // For people who write files: members that no class asks for are told as well.
    static inline bool TellsUnknownMembers = false;

    // Whether something that a template needs was not there.
    bool IsBroken() const { return _broken; }
    // Logs it with the file and the place where the reader stands.
    void Complain(const std::string& text);

    bool IsReading() const override { return true; }

protected:
    // Each object that was made for a value.
    virtual void Met(const Value& value, const Object& object) {}

private:
    struct Place
    {
        const Value* At;
        std::string_view Name;
        size_t Next = 0; // members are asked for in the order in which they were written
    };

    bool Enter(std::string_view name) override;
    void Leave() override;
    void Basic(bool& value) override;
    void Basic(int32_t& value) override;
    void Basic(uint32_t& value) override;
    void Basic(int64_t& value) override;
    void Basic(float& value) override;
    void Basic(double& value) override;
    void Basic(std::string& value) override;
    void Enumerated(int32_t& value, EnumNames names) override;
    void Numbers(float* values, size_t count) override;
    void Colored(Color& value) override;
    void Handle(const Link& link) override;
    void BindChild(std::string_view path, const Link& link, bool required) override;
    size_t Count(size_t count) override;
    void Item(size_t index) override;
    size_t MapCount(size_t count) override;
    void MapItem(size_t index, std::string& key) override;
    void LeaveOut(const std::string& key) override;
    void Bound(Bindings& bindings) override;

    const Value& At() const { return *_open.back().At; }
    bool IsNumber();
    size_t Spend(size_t items);
    template <class T>
    void Whole(T& value);
    Ref<Object> ReadOwned(const Value& value, Ref<Object> (*create)());
    Ref<SceneObject> Follow(std::string_view path) const;
    void Bind(const std::string& text, Bindings& bindings);
    void TellUnknownMembers();
    void KnowMembers(const Value& value);
    bool SetScene(const Link& link, const Ref<SceneObject>& object);

    std::string _file;
    std::vector<Place> _open;
    Ref<SceneObject> _owner;
    const Object* _component = nullptr; // of the owner, while it is read
    std::unordered_map<int32_t, Ref<Object>> _numbers;
    std::vector<std::pair<Link, int32_t>> _references;
    std::vector<Ref<Object>> _held; // no reference may outlive the object in which it stands
    size_t _spent = 0;
    std::unordered_set<const Value*> _known; // members that somebody asked for, or that nobody can
    int _complaints = 0;
    bool _broken = false;
};
