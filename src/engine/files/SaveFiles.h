#pragma once

#include "engine/data/Tape.h"
#include "engine/draw/Picture.h"
#include "engine/task/Task.h"

#include <functional>

// What the player did: values by their keys in named files of the player's folder, and pictures beside them.
//
//     Forget(SaveFiles::Save("GameHallData", "HallData", _hall));
//     _hall = SaveFiles::Load<GameHallData>("GameHallData", "HallData");
//
// Saving takes the snapshot at once; a worker writes it. What is asked for later is done later, so files never overtake
// each other, and the end of the program waits for all of it. A task tells whether the file is on the disk: after any
// failure, which is in the log, the old file still is. Whatever asks for a file waits for what is being written.
namespace SaveFiles {

// Numbers, texts, lists and maps. The other keys of the file stay.
Task<bool> Save(std::string file, std::string key, Value value);
Task<bool> Save(std::string file, std::string key, Tape notes);
// An object with all that belongs to it. For a part of the scene see engine/scene/SavedTree.h.
Task<bool> Save(std::string file, std::string key, Ref<Object> object);
Task<bool> SavePicture(std::string file, Picture picture);

// What is asked for as long as this lives makes sense only together, in this order: once one thing fails, those after it
// are left undone. It can't be kept across a wait.
class Together
{
public:
    Together();
    ~Together();
    Together(const Together&) = delete;
};

// Empty for a missing file or key. A file that was damaged from outside is in the log, and the one before it is read.
Value Load(const std::string& file, const std::string& key);
// None as well where the object is no T.
template <class T>
Ref<T> Load(const std::string& file, const std::string& key);
// For what can be whole and still make no sense: offers it to somebody who knows, and if he refuses it, or it is damaged,
// the one before it, which is the newest from then on.
enum class EFound { Nothing, Newest, Before };
EFound Find(const std::string& file, const std::string& key, const std::function<bool(const Value&)>& take);
Picture LoadPicture(const std::string& file);

bool HasKey(const std::string& file, const std::string& key);
bool Exists(const std::string& file);
// A file with its spare copy and what was kept of damaged ones, or a folder with all that is in it. None is fine. Done in
// its turn, like all writing.
void Delete(const std::string& path);

// Waits until everything is on the disk: when the game pauses, for it may never come back.
void Flush();
// The same at the end of the program.
void Close();

// None where it is no object. The name is for the log.
Ref<Object> ToObject(const Value& value, const std::string& file);

template <class T>
Ref<T> Load(const std::string& file, const std::string& key)
{
    return Cast<T>(ToObject(Load(file, key), file));
}

} // namespace SaveFiles
