#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/scene/Scene.h"
#include "engine/task/Task.h"

// Any class of the game can stand in a template, with anything in its fields.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size)
{
    try {
        if (auto object = Template::From(Value::Parse({bytes, size}), "fuzz")->Create())
            object->Destroy();
    } catch (const Value::Broken&) {
    }
    Scene::Close();
    Tasks::Close();
    return 0;
}
