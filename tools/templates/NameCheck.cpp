/*
 * Collects the names that fields and table cells use, each with its place, and logs those that
 * nobody has. Add and AddField look for the rows of NamingFields that tell what kind of thing a
 * name means, and append a use. Tell then asks IsThere about each use and lets Advise propose a
 * near name. Callers fill Known and OwnKeys directly; both have to be complete before Tell runs,
 * though a name may be used before it is known.
 */
#include "tools/templates/NameCheck.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"

#include <algorithm>
#include <numeric>

// Fields that name something, and what that is. Where a name means several things, the end of the way there tells which;
// * is any field.
struct NamingField
{
    // Also the key under which NameCheck::Known holds the names. Add compares it letter by letter,
    // so a kind that has no row here is dropped without a word.
    const char* Kind;
    std::vector<std::string_view> Fields;
    const char* Remedy;
    std::vector<std::string> Endings = {}; // of the files that are named

    bool Is(std::string_view way) const
    {
        // "HallNpcDialogDir.Innkeeper" becomes "HallNpcDialogDir.*", so a row can take whatever
        // keys a map has. Without a dot rfind gives npos, npos + 1 is 0, and a bare "*" is left.
        const std::string any = std::string(way.substr(0, way.rfind('.') + 1)) + "*";
        // An end has to begin where a part of the way begins: "Des" fits "X.Des" and "Des" itself,
        // but not "X.ShowDes". The sizes are compared first, or a way of the same length would be
        // read before its beginning.
        auto ends = [](std::string_view way, std::string_view end) {
            return way.ends_with(end) && (way.size() == end.size() || way[way.size() - end.size() - 1] == '.');
        };
        return std::ranges::any_of(Fields, [&](std::string_view each) { return ends(way, each) || ends(any, each); });
    }
};

// clang-format off
static const NamingField NamingFields[] = {
    {"room",
     {"RoomKey", "RoomKeys", "TarRoomKey", "TriggerActionRooms", "CanMoveRooms", "MoveRooms"},
     "rooms have their keys in the stages of their story"},
    {"NPC",
     {"NpcKey", "TarNpcKey", "tarNpcKey", "TargetNpcKey", "TarSpeakName", "EnemyKeys", "PlayKeys", "RoleMoveNearDoor.TarKey",
      "BattleOption.RoleKey", "StealItemOption.RoleKey", "ChangeItemChargeOption.RoleKey", "ItemCheck.RoleKey", "MoneyCheck.RoleKey",
      "RoleStateCheck.RoleKey"},
     "NPCs have theirs in RoleKey"},
    {"thing", {"NodeKey", "TargetNodeKey"}, "things in rooms have theirs in the Key of their MapNodeElement"},
    {"door", {"DoorKey", "RoleMoveNearDoor.Limits"}, "doors have theirs in SelfKey"},
    {"seat",
     {"StatusKey", "PerformanceNodeKey", "CameraFollowToNpcOption.NodeName", "PerformanceStatusCheck.EventKey"},
     "these have theirs in the Key of a room's RoomPerformanceStatus"},
    {"set of steps", {"PrefabKey"}, "Config/ConfigureFactory has them under PrefabOptSets"},
    {"page", {"TargetId"}, "pages of a dialogue have theirs in Id"},
    {"text",
     {"ClickEventName", "ClickEventDes", "ShowStrs", "Description", "OptionTip", "Des", "OtherDes", "RoomName", "Desc", "DesKey",
      "SpeakContent", "CustomName", "CustomDes", "Datas.NodeName", "AddExtraTips", "MapName", "ShopName", "ModuleClearName", "ModuleClearDes",
      "ClueDec", "NameLocalization", "AddEventContentOption.Str", "ShowDes", "ConfirmDes", "CancelDes", "DesList", "TipsKey",
      "NpcDesKey", "SucKey", "FailKey", "CharmFailKey", "CowFailKey", "CajoleFailKey", "PersuadeFailKey", "LeaveDes", "ButtonName",
      "OverrideName", "ShowContentOption.Data.Name", "ShowFullScreenEventInfoOption.Name", "ChaptClueConfigs.Name", "RoleAttrViews.Name",
      "SkillDefenseViews.Name", "SkillPlanViews.Name", "BodyDisableInfluences.Name", "HallNpcDialogDir.*",
      "BattleMessageLocalizationConfig.*", "UILocalization.Key"},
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
    {"picture", {"Tex", "RoleSpr", "SceneSprite", "OverrideCharaSprite"}, "name it by its path in content/, without the ending", {".png", ".jpg"}},
    {"sound", {"AudioRes", "ShopBgm"}, "name it by its path in content/, without the ending", {".ogg", ".mp3", ".wav"}},
    {"effect", {"ShowFXToNodeOption.Fx", "ShowFXSreenOption.Fx"}, "name its template by its path in content/", {".json"}},
    {"template", {"MapPath", "CharaObj", "SceneBgObj", "ScenePaths", "ReplaceHeroModelOption.Path"}, "name it by its path in content/", {".json"}},
};
// clang-format on

// How many letters have to be changed, added or left out.
static size_t Difference(const std::string& a, const std::string& b)
{
    // row[j] is what it costs to turn the letters of a read so far into the first j letters of b.
    // Nothing is read yet, so it begins as 0, 1, 2 and so on: j letters to add. Letters are bytes
    // here, so one of several bytes can count more than once.
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        // corner keeps the value up and to the left, which the row has overwritten by the time it
        // is needed. With a = "ab" and b = "b" the row goes from 0 1 to 1 1 to 2 1, so the
        // difference is 1.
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
    // The limit grows with the wrong name: one change up to 2 letters, two from 3 letters on,
    // three from 6 on. An empty set gives end(), which has to be ruled out before it is read.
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

void NameCheck::AddField(std::string_view way, const std::string& name, const std::string& place)
{
    // A way that fits several rows makes a use for each. FixedDrop holds several items in one
    // text, so "1001,1002" makes two uses. Unlike Add this doesn't drop empty names; the caller
    // has to.
    for (auto& naming : NamingFields)
        if (naming.Is(way))
            for (auto& each : way.ends_with(".FixedDrop") ? Split(name, ",") : std::vector{name})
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
    // It is enough that an own key stands somewhere in the name: the key "door1" covers "door1_3".
    // An empty own key would cover every record.
    if (std::string_view(use.Field->Kind).starts_with("record"))
        return std::ranges::any_of(OwnKeys, [&](auto& key) { return use.Name.find(key) != use.Name.npos; });
    auto& endings = use.Field->Endings;
    return std::ranges::any_of(endings, [&](auto& ending) { return Resources::Exists(use.Name + ending); });
}

void NameCheck::Tell() const
{
    // TableCheck puts texts into Known whenever it runs, so their absence means that the tables
    // weren't read. Then a kind of which nothing is known is passed over below, or the items and
    // texts in the stories would all be reported.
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
