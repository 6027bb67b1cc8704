#pragma once

#include "engine/data/Tape.h"
#include "engine/scene/SceneObject.h"

#include <map>

// A part of the scene as saves keep it: a world with its rooms and all who live there.
//
//     Forget(SaveFiles::Save(file, "WorldRecord", SavedTree::Note(world)));
//
//     SavedTree saved(SaveFiles::Load(file, "WorldRecord"));
//     if (!saved)
//         co_return;                     // and nothing was touched
//     ...                                // now the old world may go
//     auto world = saved.Enter();
//
// Kept are the object itself and all below that are IsSaved, with their components of registered classes. A tree is read
// by making its templates again and laying over them what the save holds: so what it doesn't hold is as the template has
// it. References inside the tree lead to the same objects again; those that lead out of it, or to something that is not
// kept, are empty, and whoever holds them finds them again after the load.
class SavedTree
{
public:
    static Value Write(const Ref<SceneObject>& root);
    // The same for a frame that can't wait for it: the worker makes the value.
    static Tape Note(const Ref<SceneObject>& root);

    // Those that have another name since the tree was written, by the numbers of the pieces made of them.
    using Templates = std::map<int64_t, std::string>;

    // Makes the whole tree, but asleep: no hook runs and nobody sees it before it enters the scene. What no longer fits
    // the game is logged and left out.
    explicit SavedTree(const Value& value, const Templates& moved = {});
    ~SavedTree();
    SavedTree(SavedTree&& other) noexcept = default;
    SavedTree& operator=(SavedTree&&) = delete;

    // False where there was nothing to read, or nothing that makes sense.
    explicit operator bool() const { return static_cast<bool>(_root); }
    // Still asleep.
    const Ref<SceneObject>& Root() const { return _root; }
    // Now the hooks run: OnCreated finds the saved fields in place.
    Ref<SceneObject> Enter(const ParentOrRoot& parent = nullptr);

private:
    class Writer;
    class Reader;

    Ref<SceneObject> _root;
};
