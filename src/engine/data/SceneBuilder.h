#pragma once

#include "engine/data/FieldReader.h"
#include "engine/data/TemplateNode.h"

// Makes scene objects that sleep: they stand in no scene and none of their hooks has run.
class SceneBuilder
{
public:
    SceneBuilder(EFieldUse use, const std::string& source) : _reader(use, source) {}

    // Makes the whole tree first and fills it afterwards: then whatever a field names is there. None if something that a
    // component binds is missing. `others` are what the numbers of a copy lead to outside of it.
    Ref<SceneObject> Build(const TemplateNode& root, Ref<TemplateCopy> copy, const std::vector<Ref<Object>>& others = {});

    static Ref<SceneObject> MakeBare(const std::string& name, bool isRect);
    static void Attach(const Ref<SceneObject>& object, const Ref<Component>& component, uint8_t hooks);
    static void Wake(const Ref<SceneObject>& object, const ParentOrRoot& parent);

private:
    struct Made
    {
        Ref<Component> Component;
        const Value* Fields;
        Ref<SceneObject> Owner;
    };

    Ref<SceneObject> Make(const TemplateNode& node, SceneObject* parent);
    void Note(const Ref<SceneObject>& object, const Ref<Component>& component, const Value& fields);

    FieldReader _reader;
    Ref<TemplateCopy> _copy;
    std::vector<Made> _made;
};
