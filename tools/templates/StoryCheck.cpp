/*
 * Looks at all story files together and logs what only shows between them. StoryCheck::Run first
 * takes in the tables, then walks the written fields of each file with Read and Collect, which
 * sort what they find into names that exist and names that are used. CheckStage and CheckRoom add
 * rooms, doors, seats and people from the templates of the stages. What can't be decided before
 * everything is read waits in _names, _alone, _pages and _outOfReach, and Run judges it at the
 * end.
 */
#include "tools/templates/StoryCheck.h"

#include "core/config/ConfigureFactory.h"
#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldWriter.h"
#include "engine/files/Resources.h"
#include "engine/physics/Collider.h"
#include "events/EventData.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcLinkData.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "map/rooms/MapData.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "map/rooms/SceneLinkTrigger.h"
#include "model/items/BattleShopConfig.h"
#include "tags/TagsConfig.h"
#include "tools/templates/NameCheck.h"
#include "tools/templates/TableCheck.h"

#include <algorithm>

namespace {

// Steps after which a dialogue is over, or goes on elsewhere.
const std::set<std::string> LeavingSteps = {"LeaveEventOption", "SwitchContentOption", "EnterPlotption", "BackToHomeOption",
                                            "LoadRestartGameOption"};

class StoryCheck
{
public:
    void Run(const Names& paths)
    {
        if (Resources::Load<TextAsset>("Sheet/table_gen")) {
            SheetManager::Instance()->Load();
            CheckTables(*SheetManager::Instance()->MainSheet, _names);
        }
        for (auto& path : paths)
            Read(path);
        for (auto& path : paths)
            if (auto map = Resources::Load<MapData>(path)) {
                // One run may see several stories, and each needs a beginning of its own, which
                // may stand in whichever of its stages.
                _hasBeginning = false;
                for (auto& stage : map->Stages)
                    if (stage)
                        CheckStage(*stage);
                if (!_hasBeginning)
                    Log::Error(path + ".json: no room of its stages has the Type Born, so the story can't begin");
            }
        for (auto& set : ConfigureFactory::Instance()->PrefabOptSets)
            _names.Known["set of steps"].insert(set.Key);
        _names.Tell();
        // A thing without a Key is told in any case, since no script can name it.
        for (auto& [key, place] : _outOfReach)
            if (!_names.IsNamed("thing", key)) // else a script may use it
                Log::Error(place + ": it has no collider, so nobody can ever use it");
        for (auto& path : _alone)
            if (!_mentioned.contains(path))
                Log::Error(
                    path +
                    ".json: nothing names this file, so nothing in it ever happens; name it in a room, or delete it");
        // Ids are compared over all files, so a step in another file that turns to the same Id is
        // enough.
        for (auto& [id, place] : _pages)
            if (!_turnedTo.contains(id))
                Log::Error(place + ": no SwitchContentOption turns to the page \"" + id +
                           "\"; without an Id it would follow the page before it");
    }

private:
    // --- What stands in the files ---

    void Read(const std::string& path)
    {
        if (auto asset = Resources::Load<DataAsset>(path)) {
            if (auto shops = Cast<BattleShopConfig>(asset))
                _names.Known["shop"].insert(shops->ShopKeys.begin(), shops->ShopKeys.end());
            // Maps are named by both keys together: the BigMapKey "Town" with the part "North" is
            // known as "Town_North".
            if (auto map = Cast<BattleMapViewConfig>(asset))
                for (auto& part : map->MapKeys)
                    _names.Known["map"].insert(map->BigMapKey + "_" + part);
            if (asset->StandsAlone())
                _alone.insert(path);
            return Collect(FieldWriter(Authored).Write(*asset), path + ".json", Classes::Of(*asset)->Name);
        }
        if (auto tree = Template::Load(path))
            tree->Check([&](const SceneObject& root) { Read(root, path + ": " + root.Name()); });
    }

    void Read(const SceneObject& object, const std::string& place)
    {
        if (object.Get<RoleModel>() && !object.Get<BoxCollider>())
            Log::Error(place + ": a figure needs a BoxCollider, or it never finishes what it says");
        for (auto& component : object.Components())
            if (auto* entry = Classes::Of(*component.Raw()))
                Collect(FieldWriter(Authored).Write(*component.Raw()), place + ", " + entry->Name, entry->Name);
        for (auto& child : object.Children())
            Read(*child.Raw(), place + "/" + child.Raw()->Name());
    }

    // For the way see NameCheck::AddField.
    void Collect(const Value& value, const std::string& place, const std::string& way)
    {
        // A $type begins the way anew, so it stays short however deep a step lies. A member
        // without one goes on with the way above it, which is how "ShowContentOption.Data.Name"
        // comes about. The place is never shortened, as in "Town.json: Contents[0].Id".
        auto& type = value["$type"].AsText();
        for (auto& [name, member] : value.AsMap()) {
            const bool isThing = name == "NpcKey" && value["IsActiveNode"].AsBool(); // in spite of its name
            Collect(member, place + (place.ends_with(".json") ? ": " : ".") + name,
                    (type.empty() ? way : type) + "." + (isThing ? "NodeKey" : name));
        }
        // Parts of a list keep the way of the list, so each name in it is looked up as the field
        // itself would be.
        for (size_t i = 0; i < value.AsList().size(); ++i)
            Collect(value.AsList()[i], place + "[" + ToText(i) + "]", way);
        const std::string_view field = std::string_view(way).substr(way.rfind('.') + 1);
        if (field == "Contents")
            CollectPages(value, place);
        if (!value["WorldKey"].IsNone())
            CollectRecord(value, place);
        const std::string name = NameIn(value);
        if (name.empty())
            return;
        // A name counts as a mention whatever field it stands in, so a file is alone only if no
        // text anywhere is its path.
        _mentioned.insert(name);
        _names.AddField(way, name, place);
        if (field == "TargetId")
            _turnedTo.insert(name);
        if (field == "SaveRecord")
            _names.Known["record of a shop"].insert(name);
        if (way == "PlaySoundOption.RecordKey")
            _names.Known["record of a thing"].insert(name);
        // Empty keys don't come this far, which matters because NameCheck::IsThere looks for own
        // keys inside names and would find an empty one in each.
        if (field == "_baseKey" || field == "$id")
            _names.OwnKeys.insert(name);
    }

    // The type tells which of the two keys counts. Whoever wrote the other one gets to know it.
    void CollectRecord(const Value& value, const std::string& place)
    {
        auto& type = value[value["RecordType"].IsNone() ? "Type" : "RecordType"].AsText();
        const bool isWorld = type == "World";
        const std::string kind = isWorld ? "record of the story" : "record of a thing";
        auto &world = value["WorldKey"].AsText(), &element = value["ElementKey"].AsText();
        auto& key = isWorld ? world : element;
        // A SaveRecordOption is what makes a record known; whatever else has a WorldKey asks for
        // one. If the key that counts is empty, world + element is just the other key, and with
        // both empty Add drops it.
        if (value["$type"].AsText() == "SaveRecordOption")
            _names.Known[kind].insert(key);
        else
            _names.Add(kind, key.empty() ? world + element : key, place);
    }

    // Number 0 is nobody and nothing.
    static std::string NameIn(const Value& value)
    {
        if (value.Kind() == Value::EKind::Text)
            return value.AsText();
        return value.IsNumber() && value.AsInt() != 0 ? ToText(value.AsInt()) : "";
    }

    // The first page of a dialogue shows itself.
    void CollectPages(const Value& pages, const std::string& place)
    {
        for (size_t i = 0; i < pages.AsList().size(); ++i)
            if (auto& id = pages.AsList()[i]["Id"].AsText(); !id.empty()) {
                _names.Known["page"].insert(id);
                if (i)
                    _pages.emplace_back(id, place + "[" + ToText(i) + "]");
            }
        for (size_t i = 0; i < pages.AsList().size(); ++i)
            if (!IsLeft(pages.AsList(), i))
                Log::Error(place + "[" + ToText(i) +
                           "]: the dialogue never ends with this page; give it \"IsConfirmClose\": "
                           "true, or choices that all leave it");
    }

    // Where a page with an Id leads to is up to the steps that turned to it.
    static bool IsLeft(const std::vector<Value>& pages, size_t index)
    {
        auto& page = pages[index];
        // A page without an Id follows the one before it. If the next one has an Id, this page
        // needs a way out of its own, as the last one does.
        const bool hasNext = index + 1 < pages.size() && pages[index + 1]["Id"].AsText().empty();
        auto& options = page["Options"].AsList();
        auto isThere = [](const Value& option) { return !option.AsMap().empty(); };
        // Choices are a way out only if there is at least one and none of them stays: with two
        // options, of which one has no leaving step in its Funcs, the page is reported. Options
        // without members don't count. The any_of is needed because all_of is true for an empty
        // list.
        return hasNext || !page["Id"].AsText().empty() || page["IsConfirmClose"].AsBool() ||
               !page["Skills"].AsList().empty() || Leaves(page["TriggerContents"]) ||
               (std::any_of(options.begin(), options.end(), isThere) &&
                std::all_of(options.begin(), options.end(),
                            [&](auto& option) { return !isThere(option) || Leaves(option["Funcs"]); }));
    }

    // Goes down through lists and members, so a leaving step counts however deep it lies, even
    // behind a condition or a further choice. Texts and numbers have neither, which ends the
    // descent.
    static bool Leaves(const Value& steps)
    {
        auto& members = steps.AsMap();
        auto& list = steps.AsList();
        return LeavingSteps.contains(steps["$type"].AsText()) || std::any_of(list.begin(), list.end(), Leaves) ||
               std::any_of(members.begin(), members.end(), [](auto& member) { return Leaves(member.second); });
    }

    // --- Rooms and their doors ---

    struct Door
    {
        // Place is for the log, Room is the Key of the room that holds the door, and TargetKey is
        // the SelfKey of the door that it leads to.
        std::string Place, Room, TargetKey;
    };

    void CheckStage(const StageConfig& stage)
    {
        // Both belong to this stage alone: another stage may use the same keys again, and a door
        // finds its target only within its own stage.
        std::map<std::string, Door> doors;
        Names keys;
        for (auto& clue : stage.Data->RecordSign.ChaptClueConfigs) {
            if (clue.ClueKey.size())
                _names.Known["clue"].insert(clue.ClueKey);
            // The account at the end calls it by its key.
            if (clue.IsAchievement)
                _names.Add("text", clue.ClueKey, stage.Path() + ".json: ClueKey");
        }
        for (auto& room : stage.Data->Rooms) {
            if (!room)
                continue;
            const std::string place = stage.Path() + ".json: room \"" + room->Key + "\"";
            _hasBeginning |= room->Type == ERoomType::Born;
            if (!keys.insert(room->Key).second)
                Log::Error(place + ": another room has the same Key");
            auto art = room->GetArtObj();
            if (!art)
                Log::Error(place + ": there is no template \"" + room->ArtPath + "\"; ArtPath names it");
            else
                art->Check([&](const SceneObject& root) { CheckRoom(root, *room, doors); });
        }
        _names.Known["room"].insert(keys.begin(), keys.end());
        // Runs after all rooms of the stage, since a door may lead into a room that comes later.
        // known leaves out the doors of the same room, so that Advise never proposes a target
        // which the last branch would reject.
        for (auto& [key, door] : doors) {
            _names.Known["door"].insert(key);
            auto target = doors.find(door.TargetKey);
            Names known;
            for (auto& [other, where] : doors)
                if (where.Room != door.Room)
                    known.insert(other);
            if (target == doors.end())
                Log::Error(door.Place + ": no door has the SelfKey \"" + door.TargetKey + "\", so this one leads nowhere" +
                           NameCheck::Advise(door.TargetKey, known));
            else if (target->second.Room == door.Room)
                Log::Error(door.Place + ": its TargetKey names a door of the same room");
        }
    }

    static bool IsUsable(MapNodeElement& node)
    {
        // Doors can be used without events. Other nodes need something to click, a skill to try or
        // at least one tag, and without NodeData they have none of these.
        auto events = node.NodeData ? node.NodeData->MapEventData : nullptr;
        return Cast<BattleArtRoomDoor>(Ref<MapNodeElement>(&node)) ||
               (events && (!events->ClickEventContents.empty() || !events->SkillContents.empty() ||
                           (events->Tags && !events->Tags->Tags.empty())));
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
        std::vector<Ref<MapUnitElement>> inReach;
        // Reach is judged by the colliders of the whole template, not just by those below the
        // design root. UnitOf turns the object of a collider into the unit that it stands for.
        for (auto& collider : root.AllInChildren<Collider>(true))
            inReach.push_back(SceneLinkTrigger::UnitOf(collider->Owner()));
        if (auto view = art->VisualRoom())
            inReach.push_back(view->ExitNode.Lock()); // by a button of the screen
        for (auto& node : design->AllInChildren<MapNodeElement>(true)) {
            const std::string place = file + node->Owner()->Path();
            hasStart |= node->NodeData && node->NodeData->Tag == ECardTag::StartPoint;
            if (auto [other, isNew] = names.emplace(node->Name(), place); !isNew)
                Log::Error(place + ": " + other->second +
                           " has the same Name, and saves couldn't tell them apart; give one "
                           "another, or put what is always there below Common");
            // Not told yet: a script may name the thing by its Key, and Run can know that only
            // when all files are read.
            if (IsUsable(*node) && std::ranges::find(inReach, node) == inReach.end())
                _outOfReach.emplace_back(node->Key, place);
            if (!node->Key.empty())
                _names.Known["thing"].insert(node->Key);
            // doors is shared by the rooms of a stage, so this also finds the same SelfKey in
            // another room. The first door keeps the key.
            if (auto door = Cast<BattleArtRoomDoor>(node))
                if (!doors.emplace(door->SelfKey, Door{place, data.Key, door->TargetKey}).second)
                    Log::Error(place + ": another door has the SelfKey \"" + door->SelfKey + "\" as well");
        }
        if (data.Type == ERoomType::Born && !hasStart)
            Log::Error(file + "the story begins here, but there is no place to stand; add a node whose NodeData has the "
                              "Tag StartPoint");
        for (auto& way : design->AllInChildren<RoomPatrolWay>(true))
            _names.Known["patrol way"].insert(way->Key);
        for (auto& seat : design->AllInChildren<RoomPerformanceStatus>(true))
            _names.Known["seat"].insert(seat->Key);
        for (auto& link : design->AllInChildren<MapNpcLink>(true))
            if (link->CurrentData)
                _names.Known["NPC"].insert(link->CurrentData->RoleKey);
    }

    NameCheck _names;
    // Paths of files that have to be named, names found in any field, and the Ids that TargetId
    // fields give. A file passes when its path is in the second set.
    Names _alone, _mentioned, _turnedTo;
    bool _hasBeginning = false;                                           // the story that is being looked at
    std::vector<std::pair<std::string, std::string>> _pages, _outOfReach; // with their places
};

} // namespace

void CheckStories(const std::set<std::string>& paths) { StoryCheck().Run(paths); }
