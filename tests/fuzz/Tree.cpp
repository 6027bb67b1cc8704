#include "engine/files/Resources.h"
#include "engine/scene/SavedTree.h"
#include "engine/scene/Scene.h"
#include "engine/task/Task.h"

// A saved part of the scene may name any places, parents and components. What came of it can be saved and read again.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size)
{
    Resources::Give("Room.json", R"({"Children": [{"Name": "A", "TemplatePool": {}, "Children": [{"Name": "C"}]},
                                                  {"Name": "A"}, {"Name": "B", "Children": [{"Name": "D"}]}]})");
    try {
        if (SavedTree saved(Value::Parse({bytes, size})); saved)
            SavedTree(SavedTree::Write(saved.Enter())).Enter();
    } catch (const Value::Broken&) {
    }
    Scene::Close();
    Tasks::Close();
    return 0;
}
