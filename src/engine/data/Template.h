#pragma once

#include "engine/data/Asset.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>

struct TemplateNode;
class Value;

// An object tree that can be made any number of times: authored in the file path + ".json", or captured from a live one.
//
//     {
//       "Name": "Button_Start", "Rect": {"At": [0, -40], "Size": [120, 28]},
//       "Image": {"Sprite": "UI/Shared/Button"}, "Button": {},
//       "Children": [ {"Name": "Text", "Template": "UI/Shared/Label", "Text": {"Content": "title_start"}} ]
//     }
//
// "Name", "Active", "Layer", "Rect" (on the canvas) or "Transform", "Template" and "Children" are the object's own; without
// a place it is of its parent's kind. On the canvas its layer is "UI" by itself. Every other member is a component by its
// class, or a list of several of that class. "Template" starts from another template: what stands beside it is laid over,
// children by their names.
class Template : public Asset
{
public:
    static Ref<Object> Open(const std::string& path);
    static Ref<Template> Load(const std::string& path);
    // Throws Value::Broken where the tree makes no sense.
    static Ref<Template> From(const Value& tree, const std::string& name);
    // Copies of a live object, as it is now. References inside it lead inside the copy, all others where they led.
    static Ref<Template> Capture(const Ref<SceneObject>& object);

    ~Template() override;

    const std::string& Name() const;
    // None if something that a component binds is missing; the log then tells what and where.
    Ref<SceneObject> Create(const ParentOrRoot& parent = nullptr) const;
    // One object of the tree, with all below it.
    Ref<SceneObject> CreatePart(std::string_view path, const ParentOrRoot& parent = nullptr) const;
    // Fills in everything as a creation does, but nobody wakes: what is wrong goes to the log. Whoever wants may look at
    // the result before it goes.
    void Check(const std::function<void(const SceneObject&)>& look = nullptr) const;

private:
    friend class SavedTree;
    template <class U, class... A>
    friend Ref<U> Make(A&&... arguments);
    Template();
    Ref<SceneObject> Build(const TemplateNode& node) const;

    std::unique_ptr<TemplateNode> _root;
    std::vector<Ref<Object>> _others; // what a captured tree refers to
    std::string _source;
    bool _captured = false;
};

// A live object again, under the same parent.
Ref<SceneObject> CopyOf(const Ref<SceneObject>& object);
