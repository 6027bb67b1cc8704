#include "engine/data/FieldReader.h"
#include "engine/scene/Scene.h"
#include "engine/task/Task.h"

// A save may hold any object of the game, with references that lead anywhere.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size)
{
    try {
        auto value = Value::Parse({bytes, size});
        FieldReader reader(Saved, "fuzz");
        auto object = reader.ReadWhole(value);
        reader.Connect();
    } catch (const Value::Broken&) {
    }
    Scene::Close();
    Tasks::Close();
    return 0;
}
