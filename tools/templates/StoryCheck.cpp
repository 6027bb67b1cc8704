#include "tools/templates/StoryCheck.h"

#include "core/config/ConfigureFactory.h"
#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldWriter.h"
#include "engine/files/Resources.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcLinkData.h"
#include "map/rooms/BaseArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/MapData.h"

#include <algorithm>
#include <map>
#include <numeric>

namespace {

using Names = std::set<std::string>;

// How many letters have to be changed, added or left out.
size_t Difference(const std::string& a, const std::string& b)
{
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        size_t corner = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j)
            corner = std::exchange(row[j + 1], std::min({corner + (a[i] != b[j]), row[j] + 1, row[j + 1] + 1}));
    }
    return row.back();
}

std::string Advise(const std::string& wrong, const Names& known)
{
    auto nearest = std::min_element(known.begin(), known.end(), [&](auto& a, auto& b) {
        return Difference(wrong, a) < Difference(wrong, b);
    });
    if (nearest == known.end() || Difference(wrong, *nearest) > 1 + wrong.size() / 3)
        return "";
    return "; do you mean \"" + *nearest + "\"?";
}

// Fields that name something by its key, and what that is.
struct NamingField
{
    const char* Kind;
    std::vector<std::string_view> Fields;
    const char* Remedy;
};

const NamingField NamingFields[] = {
    {"room", {"RoomKey", "RoomKeys"}, "rooms have their keys in the stages of their story"},
    {"NPC", {"NpcKey", "TarNpcKey", "EnemyKeys", "PlayKeys"}, "NPCs have theirs in RoleKey"},
    {"thing", {"NodeKey"}, "things in rooms have theirs in the Key of their MapNodeElement"},
    {"set of steps", {"PrefabKey"}, "Config/ConfigureFactory has them under PrefabOptSets"},
    {"page", {"TargetId"}, "pages of a dialogue have theirs in Id"},
    {"text",
     {"ClickEventName", "ClickEventDes", "ShowStrs", "Description", "OptionTip", "Des", "OtherDes", "RoomName"},
     "write it into content/sheets/LocalizationSheet.tsv"},
};

class StoryCheck
{
public:
    void Run(const Names& paths)
    {
        FindTexts();
        for (auto& path : paths)
            Read(path);
        for (auto& path : paths)
            if (auto map = Resources::Load<MapData>(path))
                for (auto& stage : map->Stages)
                    if (stage)
                        CheckStage(*stage);
        for (auto& set : ConfigureFactory::Instance()->PrefabOptSets)
            _known["set of steps"].insert(set.Key);
        for (auto& use : _uses)
            CheckUse(use);
        for (auto& path : _alone)
            if (!_mentioned.contains(path))
                Log::Error(path + ".json: nothing names this file, so nothing in it ever happens; name it in a room, or delete it");
        for (auto& [id, place] : _pages)
            if (!_turnedTo.contains(id))
                Log::Error(place + ": no SwitchContentOption turns to the page \"" + id +
                           "\"; without an Id it would follow the page before it");
    }

private:
    struct Use
    {
        const NamingField* Field;
        std::string Name, Place;
    };

    void FindTexts()
    {
        if (!Resources::Load<TextAsset>("Sheet/table_gen"))
            return;
        SheetManager::Instance()->Load();
        for (auto& row : SheetManager::Instance()->MainSheet->LocalizationSheet)
            _known["text"].insert(row->Key);
    }

    // --- What stands in the files ---

    void Read(const std::string& path)
    {
        if (auto asset = Resources::Load<DataAsset>(path)) {
            if (asset->StandsAlone())
                _alone.insert(path);
            return Collect(FieldWriter(Authored).Write(*asset), path + ".json", "");
        }
        if (auto tree = Template::Load(path))
            tree->Check([&](const SceneObject& root) { Read(root, path + ": " + root.Name()); });
    }

    void Read(const SceneObject& object, const std::string& place)
    {
        for (auto& component : object.Components())
            if (auto* entry = Classes::Of(*component.Raw()))
                Collect(FieldWriter(Authored).Write(*component.Raw()), place + ", " + entry->Name, "");
        for (auto& child : object.Children())
            Read(*child.Raw(), place + "/" + child.Raw()->Name());
    }

    void Collect(const Value& value, const std::string& place, std::string_view field)
    {
        for (auto& [name, member] : value.AsMap())
            Collect(member, place + (place.ends_with(".json") ? ": " : ".") + name, name);
        for (size_t i = 0; i < value.AsList().size(); ++i)
            Collect(value.AsList()[i], place + "[" + ToText(i) + "]", field);
        if (field == "Contents")
            CollectPages(value, place);
        if (value.Kind() != Value::EKind::Text || value.AsText().empty())
            return;
        _mentioned.insert(value.AsText());
        for (auto& naming : NamingFields)
            if (std::find(naming.Fields.begin(), naming.Fields.end(), field) != naming.Fields.end())
                _uses.push_back({&naming, value.AsText(), place});
        if (field == "TargetId")
            _turnedTo.insert(value.AsText());
    }

    // The first page of a dialogue shows itself.
    void CollectPages(const Value& pages, const std::string& place)
    {
        for (size_t i = 0; i < pages.AsList().size(); ++i)
            if (auto& id = pages.AsList()[i]["Id"].AsText(); !id.empty()) {
                _known["page"].insert(id);
                if (i)
                    _pages.emplace_back(id, place + "[" + ToText(i) + "]");
            }
    }

    void CheckUse(const Use& use)
    {
        auto& known = _known[use.Field->Kind];
        if (known.contains(use.Name) || (known.empty() && use.Field->Kind == std::string_view("text")))
            return;
        Log::Error(use.Place + ": there is no " + use.Field->Kind + " \"" + use.Name + "\" (" + use.Field->Remedy + ")" +
                   Advise(use.Name, known));
    }

    // --- Rooms and their doors ---

    struct Door
    {
        std::string Place, Room, TargetKey;
    };

    void CheckStage(const StageConfig& stage)
    {
        std::map<std::string, Door> doors;
        Names keys;
        for (auto& room : stage.Data->Rooms) {
            if (!room)
                continue;
            const std::string place = stage.Path() + ".json: room \"" + room->Key + "\"";
            if (!keys.insert(room->Key).second)
                Log::Error(place + ": another room has the same Key");
            auto art = room->GetArtObj();
            if (!art)
                Log::Error(place + ": there is no template \"" + room->ArtPath + "\"; ArtPath names it");
            else
                art->Check([&](const SceneObject& root) { CheckRoom(root, *room, doors); });
        }
        _known["room"].insert(keys.begin(), keys.end());
        for (auto& [key, door] : doors) {
            auto target = doors.find(door.TargetKey);
            Names known;
            for (auto& [other, where] : doors)
                if (where.Room != door.Room)
                    known.insert(other);
            if (target == doors.end())
                Log::Error(door.Place + ": no door has the SelfKey \"" + door.TargetKey + "\", so this one leads nowhere" +
                           Advise(door.TargetKey, known));
            else if (target->second.Room == door.Room)
                Log::Error(door.Place + ": its TargetKey names a door of the same room");
        }
    }

    void CheckRoom(const SceneObject& root, const LevelRoomData& data, std::map<std::string, Door>& doors)
    {
        auto art = root.Get<BaseArtRoom>();
        const std::string file = data.ArtPath + ": ";
        if (!art || !art->DesignRoot) {
            Log::Error(file + "this is no room; begin it with \"Template\": \"Scene/Common/Prefabs/Room\"");
            return;
        }
        auto design = art->DesignRoot->Owner();
        std::map<std::string, std::string> names;
        bool hasStart = false;
        for (auto& node : design->AllInChildren<MapNodeElement>(true)) {
            const std::string place = file + node->Owner()->Path();
            hasStart |= node->NodeData && node->NodeData->Tag == ECardTag::StartPoint;
            if (auto [other, isNew] = names.emplace(node->Name(), place); !isNew)
                Log::Error(place + ": " + other->second + " has the same Name, and saves couldn't tell them apart; give one "
                                                          "another, or put what is always there below Common");
            if (!node->Key.empty())
                _known["thing"].insert(node->Key);
            if (auto door = Cast<BattleArtRoomDoor>(node))
                if (!doors.emplace(door->SelfKey, Door{place, data.Key, door->TargetKey}).second)
                    Log::Error(place + ": another door has the SelfKey \"" + door->SelfKey + "\" as well");
        }
        if (data.Type == ERoomType::Born && !hasStart)
            Log::Error(file + "the story begins here, but there is no place to stand; add a node whose NodeData has the "
                              "Tag StartPoint");
        for (auto& link : design->AllInChildren<MapNpcLink>(true))
            if (link->CurrentData)
                _known["NPC"].insert(link->CurrentData->RoleKey);
    }

    std::map<std::string, Names> _known; // by the kind of thing
    std::vector<Use> _uses;
    Names _alone, _mentioned, _turnedTo;
    std::vector<std::pair<std::string, std::string>> _pages; // with their places
};

} // namespace

void CheckStories(const std::set<std::string>& paths)
{
    StoryCheck().Run(paths);
}
