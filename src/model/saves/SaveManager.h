#pragma once

#include "core/objects/Singleton.h"
#include "engine/data/Tape.h"
#include "model/saves/PlayerSaveRecord.h"

#include <optional>

class GameHallData;
class RoleLibraryData;
class SavedTree;

// Keeps all that the player has done: the hall in one file, and each story of each investigator in a folder of its own.
//
// A place to save in counts as written once its file is on the disk, and a running story is left only for one that was
// read and made sense.
class SaveManager final : public Singleton<SaveManager>
{
public:
    static constexpr bool AutoCreate = true;

    // While a story is being written, nobody may leave it.
    bool IsSave = false;
    bool IsAutoSave = false;

    void Initialize() override;
    void Uninitialize() override;

    // --- The hall ---

    void SaveHallWorld();
    // An empty one if none was saved.
    Ref<GameHallData> LoadHallWorld();
    // Deletes everything that was ever played.
    void ResetHallData();

    // --- Stories ---

    // In their turn: whoever asks while another one is written waits for it. With isSaveUIEnter the player is told. False
    // if the old save stays; so it does once the investigator is dead.
    Task<bool> Save(Ref<SaveData> slot, bool isSaveUIEnter);
    Task<bool> AutoSave();
    // Whether the story can go on from where it is: not from the middle of a script, a fight or a flight, nor from a grave.
    static bool CanSave();
    // Whoever only looks into an old save has done nothing since: then there is nothing to save, and the newest one stays.
    bool HasPlayed();
    // For a story that ends without a frame's notice. From a moment that can't be saved it will go on from where the
    // investigator was last free.
    void SaveBeforeTheEnd();
    // Keeps such moments in memory, as long as the story lasts.
    Task<> Remember();
    // If this is one: the player has chosen what comes next, and it may begin at once.
    void RememberNow();
    // Before the room of that moment is left: from then on nobody could take a picture of it.
    void RememberView();
    // Leaves the running story, if there is one. False if the save can't be read: then the player is told, and it stays.
    Task<bool> LoadData(Ref<SaveData> slot);
    // None if the story can't go on from there: it is damaged, or he was in a room that the story has no more. That must be
    // known before the running one is left:
    static SavedTree ReadStory(const Value& world);
    // behind the curtain, which stays. False if the player is back in the hall.
    static Task<bool> Exchange(SavedTree saved);
    // Of the current investigator.
    void DeleteData(const std::string& slotKey);
    void DeleteRoleSaveData(const std::string& roleKey);

    // These give none, or false, for an investigator who isn't in the library.
    Ref<PlayerSaveRecord> GetPlayerSaveInfo(const std::string& roleKey) const;
    Ref<SaveData> FindNearistSave(const std::string& roleKey) const;
    bool CheckIsHaveSaveData(const std::string& roleKey) const;
    // Whose story was saved last; none if there is no save.
    Ref<RoleLibraryData> FindLastPlayed() const;
    // Whether any investigator has saved this story.
    bool CheackHaveMoudleSaveData(int32_t moduleId) const;

    // Of the current investigator and story: "0123…/StoryModule3/". These two refuse keys that no save has.
    std::string FolderPath() const;
    std::string GetFilePath(const std::string& slotKey) const;
    // Of a file beside the places to save in.
    std::string GetSideFilePath(const std::string& name) const;

private:
    Task<bool> WriteInTurn(Ref<SaveData> slot, bool isSaveUIEnter);
    struct Moment
    {
        Tape World;
        std::string LocationName; // a script may have led him on since
        Picture View;             // empty if it is to be taken when it is needed
    };
    static Moment Now();
    Task<bool> Write(Ref<SaveData> slot, Moment moment);
    Task<bool> AutoSaveInTurn();
    Task<bool> ReadInTurn(Ref<SaveData> slot);

    // How things stood when the investigator was last free, if no save is newer.
    std::optional<Moment> _lastFree;
    // What he had done when the story was loaded, until he does more. Not known before he is free.
    std::optional<Value> _loadedDeeds;
    bool _isLoading = false;
    // An automatic save was asked for, and its moment hasn't come yet.
    bool _isDue = false;
    uint32_t _paused = 0;
};
