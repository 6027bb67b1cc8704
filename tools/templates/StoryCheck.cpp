#include "tools/templates/StoryCheck.h"

#include "battle/ai/BattleBaseAI.h"
#include "core/config/ConfigureFactory.h"
#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldWriter.h"
#include "engine/files/Resources.h"
#include "engine/physics/Collider.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcLinkData.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BaseArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "map/rooms/MapData.h"
#include "map/rooms/RoomPatrolWay.h"
#include "model/items/BattleShopConfig.h"
#include "skills/buffs/BaseBuffSkill.h"
#include "skills/cards/ActionSkills.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"
#include "skills/specialities/SpecialitySkills.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <typeinfo>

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

// Fields that name something by its key or number, and what that is. Some names mean a thing in one class only.
struct NamingField
{
    const char* Kind;
    std::vector<std::string_view> Fields;
    const char* Remedy;

    bool Is(const std::string& type, std::string_view field) const
    {
        return std::any_of(Fields.begin(), Fields.end(), [&](std::string_view each) {
            return each == field || (each.size() > type.size() && each.starts_with(type) && each[type.size()] == '.' &&
                                     each.substr(type.size() + 1) == field);
        });
    }
};

const NamingField NamingFields[] = {
    {"room", {"RoomKey", "RoomKeys", "TriggerActionRooms", "CanMoveRooms"}, "rooms have their keys in the stages of their story"},
    {"NPC", {"NpcKey", "TarNpcKey", "EnemyKeys", "PlayKeys"}, "NPCs have theirs in RoleKey"},
    {"thing", {"NodeKey"}, "things in rooms have theirs in the Key of their MapNodeElement"},
    {"set of steps", {"PrefabKey"}, "Config/ConfigureFactory has them under PrefabOptSets"},
    {"page", {"TargetId"}, "pages of a dialogue have theirs in Id"},
    {"text",
     {"ClickEventName", "ClickEventDes", "ShowStrs", "Description", "OptionTip", "Des", "OtherDes", "RoomName", "Desc", "DesKey",
      "SpeakContent", "CustomName", "CustomDes", "NodeName", "AddExtraTips", "MapName", "ShopName", "ModuleClearName", "ModuleClearDes",
      "ClueDec", "NameLocalization"},
     "write it into content/sheets/LocalizationSheet.tsv"},
    {"clue", {"ClueKey"}, "clues have theirs in the ChaptClueConfigs of a stage"},
    {"patrol way", {"SelfPatrolWays", "WayKey"}, "ways have theirs in the Key of a room's RoomPatrolWay"},
    {"shop", {"OpenKey"}, "shops have theirs in the ShopKeys of a BattleShopConfig"},
    {"map", {"OpenName"}, "it is the BigMapKey and the MapKey of a BattleMapViewConfig, with _ between them"},
    {"person", {"RoleConfigId", "MonsterCfgIds", "Monsters", "RoleId"}, "people are rows of RoleSetSheet.tsv"},
    {"place to fight", {"BattleId"}, "these are rows of MissionSheet.tsv"},
    {"item",
     {"ItemId", "itemId", "IsNeedItemId", "IdList", "Items", "CheckItems", "OneOfItems", "NeedItems", "ItemCheck.Id", "AddItemOption.Id",
      "AddItemOption.Ids", "ChangeItemChargeOption.Id"},
     "items are rows of ItemWeaponSheet.tsv"},
    {"record of the story", {}, "a SaveRecordOption of the RecordType World writes them, by their WorldKey"},
    {"record of a thing", {}, "a SaveRecordOption of the RecordType Element writes them, by their ElementKey"},
    {"record of a shop", {"ShopRecordCheck.RecordKey"}, "a SaveShopRecord writes them"},
    {"state", {"BuffId"}, "states are rows of BuffStateSheet.tsv"},
    {"trait",
     {"AddSpecialityOption.Id", "RemoveSpecialityOption.Id", "TriggerSpecialityOption.Id"},
     "traits are rows of RoleSpecialitySheet.tsv"},
};

// Steps after which a dialogue is over, or goes on elsewhere.
const std::set<std::string> LeavingSteps = {"LeaveEventOption", "SwitchContentOption", "EnterPlotption", "BackToHomeOption",
                                             "LoadRestartGameOption"};

class StoryCheck
{
public:
    void Run(const Names& paths)
    {
        ReadTables();
        for (auto& path : paths)
            Read(path);
        for (auto& path : paths)
            if (auto map = Resources::Load<MapData>(path)) {
                _hasBeginning = false;
                for (auto& stage : map->Stages)
                    if (stage)
                        CheckStage(*stage);
                if (!_hasBeginning)
                    Log::Error(path + ".json: no room of its stages has the Type Born, so the story can't begin");
            }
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

    void ReadTables()
    {
        if (!Resources::Load<TextAsset>("Sheet/table_gen"))
            return;
        SheetManager::Instance()->Load();
        auto& tables = *SheetManager::Instance()->MainSheet;
        auto know = [this](const char* kind, auto& rows) {
            for (auto& row : rows)
                _known[kind].insert(ToText(row->RowKey()));
        };
        know("text", tables.LocalizationSheet);
        know("person", tables.RoleSetSheet);
        know("place to fight", tables.MissionSheet);
        know("item", tables.ItemWeaponSheet);
        know("state", tables.BuffStateSheet);
        know("trait", tables.RoleSpecialitySheet);
        CheckTables(tables);
    }

    void CheckTables(sheets::Table& tables)
    {
        auto need = [](const std::string& file, const std::string& place) {
            if (!Resources::Exists(file))
                Log::Error(place + ": there is no file \"" + file + "\"");
        };
        for (auto& row : tables.StoryModuleSheet) {
            const std::string place = "StoryModuleSheet " + ToText(row->Id) + ", ";
            need("GameModule/" + row->MapResPath + "/MapData.json", place + "MapResPath");
            need("UI/Textures/Icon/ModuleFrontBg/" + row->BgSprite + ".png", place + "BgSprite");
            for (int32_t id : row->PrefabRolePath)
                AddUse("person", ToText(id), place + "PrefabRolePath");
            AddUse("person", row->ContactsPath, place + "ContactsPath");
            AddUse("text", row->Name, place + "Name");
            AddUse("text", row->Introduce, place + "Introduce");
            AddUse("text", row->ModuleStoryBgDes, place + "ModuleStoryBgDes");
            AddUse("text", row->ContactsDes, place + "ContactsDes");
            AddUse("text", row->ModuleRecommend, place + "ModuleRecommend");
        }
        for (auto& row : tables.RoleSetSheet) {
            const std::string place = "RoleSetSheet " + ToText(row->Id) + ", ";
            if (auto* script = Classes::Find(row->AI);
                !row->AI.empty() && (!script || script->IsComponent || !Cast<BattleBaseAI>(script->Create())))
                Log::Error(place + "AI: no battle script is called \"" + row->AI + "\"; they are in src/battle/ai/");
            need("Charator/Prefabs/" + row->Model + ".json", place + "Model");
            need("UI/Textures/Icon/HeadIcon/" + row->Avatar + ".png", place + "Avatar");
            AddUse("text", row->Name, place + "Name");
        }
        for (auto& row : tables.ItemWeaponSheet) {
            const std::string place = "ItemWeaponSheet " + ToText(row->RowKey()) + ", ";
            need("UI/Textures/Icon/Item/" + row->Icon + ".png", place + "Icon");
            AddUse("text", row->Name, place + "Name");
        }
        CheckEffects(tables);
        for (auto& row : tables.LocalizationSheet)
            if (row->Chinese.empty() != row->English.empty())
                Log::Error("LocalizationSheet " + row->Key + ": it has no " + (row->Chinese.empty() ? "Chinese" : "English"));
    }

    // --- What things, states, cards and traits do: a word that nobody knows does nothing, and says nothing ---

    template <class K, class F>
    static void EachKeyword(const std::vector<std::string>& cells, const char* mark, EKeywordFamily family, F check)
    {
        for (auto& cell : cells)
            for (auto& group : Split(ReplaceAll(cell, "\n", ""), mark))
                if (auto keyword = ReadKeyword<K>(group, family))
                    check(*keyword.Raw(), group);
    }

    template <class Base, class S>
    static bool IsPlain(const S& skill)
    {
        const Base& object = *skill.Raw();
        return typeid(object) == typeid(Base);
    }

    void CheckEffects(sheets::Table& tables)
    {
        const auto unknown = [](const std::string& place, const char* key, const BaseKeyword& words) {
            Log::Error(place + ": nobody knows \"" + key + ":" + words.GetEffectParams(key) + "\"");
        };
        const auto lacks = [](const BaseKeyword& words, const char* key, auto* made) {
            return words.HaveEffectParams(key) && !made;
        };
        const auto needState = [&](const std::string& place, const BaseKeyword& words) {
            if (words.GetEffectParams("effect") == "buff")
                AddUse("state", words.GetEffectParams("id"), place);
        };
        const auto trigger = [&]<class E>(const std::string& place, const BaseKeyword& words, E type) {
            if (words.HaveEffectParams("trigger") && !ParseEnum(words.GetEffectParams("trigger"), type))
                unknown(place, "trigger", words);
        };

        for (auto& row : tables.ItemWeaponSheet)
            for (auto* cells : {&row->SuccessEffect, &row->FailureEffect, &row->GreatSuccessEffect, &row->GreatFailureEffect, &row->ItemExtraEffect})
                EachKeyword<FixedKeyword>(*cells, "|", EKeywordFamily::Item, [&](FixedKeyword& words, const std::string& group) {
                    const std::string place = "ItemWeaponSheet " + ToText(row->ID) + ", " + group;
                    auto skill = words.CreateSkill();
                    if (words.HaveEffectParams("effect") && IsPlain<BaseItemSkill>(skill))
                        unknown(place, "effect", words);
                    if (lacks(words, "other", skill->OtherSkill.Raw()) && !skill->TriggerWeaponEffect)
                        unknown(place, "other", words);
                    if (words.HaveEffectParams("trigger") &&
                        !Names{"use", "useskill", "attack", "damage", "equip", "behit"}.contains(words.GetEffectParams("trigger")))
                        unknown(place, "trigger", words);
                    needState(place, words);
                });
        for (auto& row : tables.BuffStateSheet) {
            const std::string place = "BuffStateSheet " + ToText(row->Id) + ", ";
            for (auto* cells : {&row->BuffResult1, &row->BuffResult2, &row->BuffResult3})
                EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff, [&](FixedBuffKeyword& words, const std::string& group) {
                    auto skill = words.CreateSkill();
                    if (words.HaveEffectParams("effect") && IsPlain<BaseBuffSkill>(skill))
                        unknown(place + group, "effect", words);
                    if (lacks(words, "other", skill->OtherEffect.Raw()))
                        unknown(place + group, "other", words);
                    needState(place + group, words);
                });
            for (auto* cells : {&row->Trigger1, &row->Trigger2, &row->Trigger3, &row->Dismiss})
                EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff, [&](FixedBuffKeyword& words, const std::string& group) {
                    trigger(place + group, words, EBuffTriggerType::None);
                });
        }
        for (auto& row : tables.BattleCardSheet)
            EachKeyword<ActionSkillKeyword>(row->Effect1, "|", EKeywordFamily::Card, [&](ActionSkillKeyword& words, const std::string& group) {
                const std::string place = "BattleCardSheet " + ToText(row->ID) + ", " + group;
                if (!ActionSkill::Create(Ref<ActionSkillKeyword>(&words)))
                    unknown(place, "effect", words);
                needState(place, words);
            });
        for (auto& row : tables.RoleSpecialitySheet)
            EachKeyword<FixedSpecialityKeyword>({row->Result}, ";", EKeywordFamily::Speciality, [&](FixedSpecialityKeyword& words, const std::string& group) {
                const std::string place = "RoleSpecialitySheet " + ToText(row->Id) + ", " + group;
                if (!words.CreateSkill())
                    unknown(place, "effect", words);
                trigger(place, words, ESpecialityTrigger::None);
            });
        for (auto& row : tables.RoleSetSheet) {
            const std::string place = "RoleSetSheet " + ToText(row->Id) + ", ";
            for (auto& card : row->BattleSkills)
                if (!card.empty() && !tables.BattleCardSheet.Find(ParseInt(card)))
                    Log::Error(place + "BattleSkills: there is no card \"" + card + "\"");
            for (auto* items : {&row->ItemsListInBag, &row->EquipList, &row->WeaponList})
                for (auto& item : *items)
                    AddUse("item", item.substr(0, item.find(':')), place + "what he has");
            if (!row->NpcBattleSet.empty() && !tables.RoleBattleSetSheet.Find(row->NpcBattleSet))
                Log::Error(place + "NpcBattleSet: there is no \"" + row->NpcBattleSet + "\" in RoleBattleSetSheet.tsv");
        }
    }

    // Number 0 is nobody and nothing.
    void AddUse(std::string_view kind, const std::string& name, const std::string& place)
    {
        for (auto& naming : NamingFields)
            if (naming.Kind == kind && !name.empty() && name != "0")
                _uses.push_back({&naming, name, place});
    }

    // --- What stands in the files ---

    void Read(const std::string& path)
    {
        if (auto asset = Resources::Load<DataAsset>(path)) {
            if (auto shops = Cast<BattleShopConfig>(asset))
                _known["shop"].insert(shops->ShopKeys.begin(), shops->ShopKeys.end());
            if (auto map = Cast<BattleMapViewConfig>(asset))
                for (auto& part : map->MapKeys)
                    _known["map"].insert(map->BigMapKey + "_" + part);
            if (asset->StandsAlone())
                _alone.insert(path);
            return Collect(FieldWriter(Authored).Write(*asset), path + ".json", "");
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
                Collect(FieldWriter(Authored).Write(*component.Raw()), place + ", " + entry->Name, "");
        for (auto& child : object.Children())
            Read(*child.Raw(), place + "/" + child.Raw()->Name());
    }

    // A field of an object of this type.
    void Collect(const Value& value, const std::string& place, std::string_view field, const std::string& type = "")
    {
        for (auto& [name, member] : value.AsMap()) {
            const bool isThing = name == "NpcKey" && value["IsActiveNode"].AsBool(); // in spite of its name
            Collect(member, place + (place.ends_with(".json") ? ": " : ".") + name, isThing ? "NodeKey" : name, value["$type"].AsText());
        }
        for (size_t i = 0; i < value.AsList().size(); ++i)
            Collect(value.AsList()[i], place + "[" + ToText(i) + "]", field, type);
        if (field == "Contents")
            CollectPages(value, place);
        if (!value["WorldKey"].IsNone())
            CollectRecord(value, place);
        const std::string name = NameIn(value);
        if (name.empty())
            return;
        _mentioned.insert(name);
        for (auto& naming : NamingFields)
            if (naming.Is(type, field))
                _uses.push_back({&naming, name, place});
        if (field == "TargetId")
            _turnedTo.insert(name);
        if (field == "SaveRecord")
            _known["record of a shop"].insert(name);
        if (field == "RecordKey" && type == "PlaySoundOption")
            _known["record of a thing"].insert(name);
        if (field == "_baseKey" || field == "$id")
            _ownKeys.insert(name);
    }

    // The type tells which of the two keys counts. Whoever wrote the other one gets to know it.
    void CollectRecord(const Value& value, const std::string& place)
    {
        auto& type = value[value["RecordType"].IsNone() ? "Type" : "RecordType"].AsText();
        const bool isWorld = type == "World";
        const std::string kind = isWorld ? "record of the story" : "record of a thing";
        auto &world = value["WorldKey"].AsText(), &element = value["ElementKey"].AsText();
        auto& key = isWorld ? world : element;
        if (value["$type"].AsText() == "SaveRecordOption")
            _known[kind].insert(key);
        else
            AddUse(kind, key.empty() ? world + element : key, place);
    }

    // What was used or repaired is remembered without a step, under the key or the number of whoever does it, and often
    // with a word before or behind it.
    bool IsOwnRecord(const Use& use) const
    {
        return std::string_view(use.Field->Kind).starts_with("record") &&
               std::ranges::any_of(_ownKeys, [&](auto& key) { return use.Name.find(key) != use.Name.npos; });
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
                _known["page"].insert(id);
                if (i)
                    _pages.emplace_back(id, place + "[" + ToText(i) + "]");
            }
        for (size_t i = 0; i < pages.AsList().size(); ++i)
            if (!IsLeft(pages.AsList(), i))
                Log::Error(place + "[" + ToText(i) + "]: the dialogue never ends with this page; give it \"IsConfirmClose\": "
                                                     "true, or choices that all leave it");
    }

    // Where a page with an Id leads to is up to the steps that turned to it.
    static bool IsLeft(const std::vector<Value>& pages, size_t index)
    {
        auto& page = pages[index];
        const bool hasNext = index + 1 < pages.size() && pages[index + 1]["Id"].AsText().empty();
        auto& options = page["Options"].AsList();
        auto isThere = [](const Value& option) { return !option.AsMap().empty(); };
        return hasNext || !page["Id"].AsText().empty() || page["IsConfirmClose"].AsBool() || !page["Skills"].AsList().empty() ||
               Leaves(page["TriggerContents"]) ||
               (std::any_of(options.begin(), options.end(), isThere) &&
                std::all_of(options.begin(), options.end(),
                            [&](auto& option) { return !isThere(option) || Leaves(option["Funcs"]); }));
    }

    static bool Leaves(const Value& steps)
    {
        auto& members = steps.AsMap();
        auto& list = steps.AsList();
        return LeavingSteps.contains(steps["$type"].AsText()) || std::any_of(list.begin(), list.end(), Leaves) ||
               std::any_of(members.begin(), members.end(), [](auto& member) { return Leaves(member.second); });
    }

    void CheckUse(const Use& use)
    {
        auto& known = _known[use.Field->Kind];
        if (known.contains(use.Name) || (known.empty() && !_known.contains("text")) || // without any tables
            IsOwnRecord(use))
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
        for (auto& clue : stage.Data->RecordSign.ChaptClueConfigs)
            if (clue.ClueKey.size())
                _known["clue"].insert(clue.ClueKey);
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
        for (auto& way : design->AllInChildren<RoomPatrolWay>(true))
            _known["patrol way"].insert(way->Key);
        for (auto& link : design->AllInChildren<MapNpcLink>(true))
            if (link->CurrentData)
                _known["NPC"].insert(link->CurrentData->RoleKey);
    }

    std::map<std::string, Names> _known; // by the kind of thing
    std::vector<Use> _uses;
    Names _alone, _mentioned, _turnedTo;
    Names _ownKeys; // of steps and tags
    bool _hasBeginning = false; // the story that is being looked at
    std::vector<std::pair<std::string, std::string>> _pages; // with their places
};

} // namespace

void CheckStories(const std::set<std::string>& paths)
{
    StoryCheck().Run(paths);
}
