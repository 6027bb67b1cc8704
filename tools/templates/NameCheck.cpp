#include "tools/templates/NameCheck.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"

#include <algorithm>
#include <numeric>

// Fields that name something, and what that is. Some names mean a thing in one class only.
struct NamingField
{
    const char* Kind;
    std::vector<std::string_view> Fields;
    const char* Remedy;
    std::vector<std::string> Endings = {}; // of the files that are named

    bool Is(const std::string& type, std::string_view field) const
    {
        return std::any_of(Fields.begin(), Fields.end(), [&](std::string_view each) {
            return each == field || (each.size() > type.size() && each.starts_with(type) && each[type.size()] == '.' &&
                                     each.substr(type.size() + 1) == field);
        });
    }
};

// clang-format off
static const NamingField NamingFields[] = {
    {"room", {"RoomKey", "RoomKeys", "TriggerActionRooms", "CanMoveRooms"}, "rooms have their keys in the stages of their story"},
    {"NPC", {"NpcKey", "TarNpcKey", "tarNpcKey", "TargetNpcKey", "TarSpeakName", "EnemyKeys", "PlayKeys"}, "NPCs have theirs in RoleKey"},
    {"thing", {"NodeKey", "TargetNodeKey"}, "things in rooms have theirs in the Key of their MapNodeElement"},
    {"set of steps", {"PrefabKey"}, "Config/ConfigureFactory has them under PrefabOptSets"},
    {"page", {"TargetId"}, "pages of a dialogue have theirs in Id"},
    {"text",
     {"ClickEventName", "ClickEventDes", "ShowStrs", "Description", "OptionTip", "Des", "OtherDes", "RoomName", "Desc", "DesKey",
      "SpeakContent", "CustomName", "CustomDes", "NodeName", "AddExtraTips", "MapName", "ShopName", "ModuleClearName", "ModuleClearDes",
      "ClueDec", "NameLocalization", "AddEventContentOption.Str", "ShowDes", "ConfirmDes", "CancelDes", "DesList", "TipsKey",
      "NpcDesKey", "SucKey", "FailKey", "CharmFailKey", "CowFailKey", "CajoleFailKey", "PersuadeFailKey"},
     "write it into content/sheets/LocalizationSheet.tsv"},
    {"clue", {"ClueKey"}, "clues have theirs in the ChaptClueConfigs of a stage"},
    {"patrol way", {"SelfPatrolWays", "WayKey"}, "ways have theirs in the Key of a room's RoomPatrolWay"},
    {"shop", {"OpenKey"}, "shops have theirs in the ShopKeys of a BattleShopConfig"},
    {"map", {"OpenName"}, "it is the BigMapKey and the MapKey of a BattleMapViewConfig, with _ between them"},
    {"person", {"RoleConfigId", "MonsterCfgIds", "Monsters", "RoleId"}, "people are rows of RoleSetSheet.tsv"},
    {"place to fight", {"BattleId"}, "these are rows of MissionSheet.tsv"},
    {"item",
     {"ItemId", "itemId", "IsNeedItemId", "IdList", "Items", "CheckItems", "OneOfItems", "NeedItems", "ItemCheck.Id", "AddItemOption.Id",
      "AddItemOption.Ids", "ChangeItemChargeOption.Id", "FixedDrop"},
     "items are rows of ItemWeaponSheet.tsv"},
    {"record of the story", {}, "a SaveRecordOption of the RecordType World writes them, by their WorldKey"},
    {"record of a thing", {}, "a SaveRecordOption of the RecordType Element writes them, by their ElementKey"},
    {"record of a shop", {"ShopRecordCheck.RecordKey"}, "a SaveShopRecord writes them"},
    {"state", {"BuffId"}, "states are rows of BuffStateSheet.tsv"},
    {"trait",
     {"AddSpecialityOption.Id", "RemoveSpecialityOption.Id", "TriggerSpecialityOption.Id"},
     "traits are rows of RoleSpecialitySheet.tsv"},
    {"picture", {"Tex"}, "name it by its path in content/, without the ending", {".png", ".jpg"}},
    {"sound", {"AudioRes"}, "name it by its path in content/, without the ending", {".ogg", ".mp3", ".wav"}},
    {"effect", {"ShowFXToNodeOption.Fx", "ShowFXSreenOption.Fx"}, "name its template by its path in content/", {".json"}},
};
// clang-format on

// How many letters have to be changed, added or left out.
static size_t Difference(const std::string& a, const std::string& b)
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

std::string NameCheck::Advise(const std::string& wrong, const Names& known)
{
    auto nearest = std::min_element(known.begin(), known.end(),
                                    [&](auto& a, auto& b) { return Difference(wrong, a) < Difference(wrong, b); });
    if (nearest == known.end() || Difference(wrong, *nearest) > 1 + wrong.size() / 3)
        return "";
    return "; do you mean \"" + *nearest + "\"?";
}

void NameCheck::Add(std::string_view kind, const std::string& name, const std::string& place)
{
    for (auto& naming : NamingFields)
        if (naming.Kind == kind && !name.empty() && name != "0")
            _uses.push_back({&naming, name, place});
}

void NameCheck::AddField(const std::string& type, std::string_view field, const std::string& name, const std::string& place)
{
    for (auto& naming : NamingFields)
        if (naming.Is(type, field))
            for (auto& each : field == "FixedDrop" ? Split(name, ",") : std::vector{name})
                _uses.push_back({&naming, each, place});
}

bool NameCheck::IsNamed(std::string_view kind, const std::string& name) const
{
    return std::ranges::any_of(_uses, [&](auto& use) { return use.Field->Kind == kind && use.Name == name; });
}

// What was used or repaired is remembered without a step, under the key or the number of whoever does it, and often with a
// word before or behind it.
bool NameCheck::IsThere(const Use& use, const Names& known) const
{
    if (known.contains(use.Name))
        return true;
    if (std::string_view(use.Field->Kind).starts_with("record"))
        return std::ranges::any_of(OwnKeys, [&](auto& key) { return use.Name.find(key) != use.Name.npos; });
    auto& endings = use.Field->Endings;
    return std::ranges::any_of(endings, [&](auto& ending) { return Resources::Exists(use.Name + ending); });
}

void NameCheck::Tell() const
{
    const bool hasTables = Known.contains("text");
    static const Names nothing;
    for (auto& use : _uses) {
        auto found = Known.find(use.Field->Kind);
        auto& known = found == Known.end() ? nothing : found->second;
        if (IsThere(use, known) || (known.empty() && !hasTables))
            continue;
        Log::Error(use.Place + ": there is no " + use.Field->Kind + " \"" + use.Name + "\" (" + use.Field->Remedy + ")" +
                   Advise(use.Name, known));
    }
}
