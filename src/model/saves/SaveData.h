#pragma once

#include "engine/draw/Picture.h"
#include "engine/task/Task.h"

class Sprite;

// One place to save a story in.
class SaveData final : public Object
{
public:
    static constexpr const char* AutoKey = "Auto";

    // "Auto", or the number of the place.
    std::string Key;
    // Until a story was written here.
    bool IsEmpty = true;
    bool IsAuto = false;
    // Text key of the room where the hero was; empty if he was in none.
    std::string LocationName;
    // Seconds since 1970 on the player's own clock; 0 for never.
    int64_t SaveTime = 0;
    std::string FolderPath;

    // For the player's own save and load.
    Task<> Save();
    Task<> Load();
    void Clear() { IsEmpty = true; }

    // Takes down where the hero was, and that it is now. Gives the picture of it: the one that is there already, or a new
    // one. Empty if there is nothing to see.
    Picture FreshData(const std::string& folderPath, const std::string& location, Picture view);
    // Of the room where he is.
    static Picture TakeScreenshot();
    // None where there was nothing to see.
    Ref<Sprite> GetScreenshot();
    void SetScreenshot(Picture picture);

    void Describe(Fields& f) override;

private:
    Ref<Sprite> _screenshot;
};
