/*
 * Checks the tables: what their cells name, and whether the words for effects, triggers and
 * conditions mean anything. TableCheck::Run first makes the keys of six sheets known, then
 * CheckNames takes the cells of all sheets through NamingColumns, and Each runs a check of their
 * own on the rows of seven sheets. Names mostly go through Use to NameCheck, which judges them
 * later, when the files are read too. What can be decided at once is logged here, with _row
 * telling where.
 */
#include "tools/templates/TableCheck.h"

#include "battle/ai/BattleBaseAI.h"
#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "events/talk/BranchContent.h"
#include "skills/buffs/BaseBuffSkill.h"
#include "skills/cards/ActionSkills.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"
#include "skills/specialities/SpecialitySkills.h"
#include "tools/templates/NameCheck.h"

#include <typeinfo>

namespace {

// Columns that name something. Files are named from a folder on; some rows are nothing without theirs.
struct NamingColumn
{
    // Has to be a Kind that NamingFields in NameCheck.cpp has too, or NameCheck::Add drops the use
    // without a word.
    const char* Kind;
    std::vector<std::string_view> Columns; // some names mean a thing in one sheet only
    std::string Folder = "";
    // An empty cell then leaves the bare folder as the name, which no file bears, and so it is
    // reported. That works only together with a Folder, as Add drops empty names.
    bool IsNeeded = false;

    bool Is(const std::string& sheet, const std::string& column) const
    {
        // "Des" holds for any sheet. Result names items in ItemCraftSheet only, as the Result of a
        // trait is made of keywords.
        return std::ranges::count(Columns, column) || std::ranges::count(Columns, sheet + "." + column);
    }
};

// clang-format off
const NamingColumn NamingColumns[] = {
    {"text",
     {"Name", "Des", "DesKey", "ButtonKey", "BuffName", "BuffDesc", "DescriptionKey", "EffectKey", "RoleDesc", "SkillName", "CatalogueId",
      "Introduce", "ModuleStoryBgDes", "ContactsDes", "ModuleRecommend"}},
    {"person", {"PrefabRolePath", "ContactsPath"}},
    {"trait", {"SpecialityList", "SpecialityId"}},
    {"item",
     {"ItemsListInBag", "EquipList", "WeaponList", "WeaponDefault", "StartItems", "CareerStartItem", "Rewards", "ExtraRewards",
      "Item1", "Item2", "ItemCraftSheet.Result"}},
    {"picture", {"ItemWeaponSheet.Icon", "VoroSttrSheet.Icon"}, "UI/Textures/Icon/Item/", true},
    {"picture", {"VoroSkillSheet.Icon"}, "UI/Textures/Icon/Skill/", true},
    {"picture", {"BuffIcon"}, "UI/Textures/Icon/Buff/"},
    {"picture", {"Avatar", "HeadIcon"}, "UI/Textures/Icon/HeadIcon/", true},
    {"picture", {"BgSprite"}, "UI/Textures/Icon/ModuleFrontBg/", true},
    {"template", {"Model"}, "Charator/Prefabs/", true},
    {"template", {"Res"}, "Scene/BattleScene/Prefabs/", true},
    {"template", {"FX", "FX_Skill", "FX_Hit", "FX_BeHit", "FX_Taget"}, "Effect/"},
    {"sound", {"BGM", "ModuleBGM"}, "Sound/Audio/BGM/"},
    {"sound", {"Sound"}, "Sound/Audio/FX/"},
};
// clang-format on

class TableCheck
{
public:
    TableCheck(sheets::Table& tables, NameCheck& names) : _tables(tables), _names(names) {}

    void Run()
    {
        // Known["text"] also shows NameCheck::Tell that the tables were read, so it has to get its
        // names here even if nobody uses a text.
        Know("text", _tables.LocalizationSheet);
        Know("person", _tables.RoleSetSheet);
        Know("place to fight", _tables.MissionSheet);
        Know("item", _tables.ItemWeaponSheet);
        Know("state", _tables.BuffStateSheet);
        Know("trait", _tables.RoleSpecialitySheet);
        // As DesKey this tells what a thing does as a weapon, and as OverrideName that nobody speaks.
        _names.Known["text"].insert({"weapon", ShowContent::Nobody});
        for (auto& [name, sheet] : _tables.Sheets())
            for (size_t i = 0; i < sheet->Count(); ++i)
                CheckNames(std::string(name), *sheet->RowAt(i));
        Each("StoryModuleSheet", _tables.StoryModuleSheet, &TableCheck::CheckStory);
        Each("HelpSystemSheet", _tables.HelpSystemSheet, &TableCheck::CheckHelp);
        Each("RoleSetSheet", _tables.RoleSetSheet, &TableCheck::CheckPerson);
        Each("ItemWeaponSheet", _tables.ItemWeaponSheet, &TableCheck::CheckItem);
        Each("BuffStateSheet", _tables.BuffStateSheet, &TableCheck::CheckState);
        Each("BattleCardSheet", _tables.BattleCardSheet, &TableCheck::CheckCard);
        Each("RoleSpecialitySheet", _tables.RoleSpecialitySheet, &TableCheck::CheckTrait);
        for (auto& row : _tables.LocalizationSheet)
            if (row->Chinese.empty() != row->English.empty())
                Log::Error("LocalizationSheet " + row->Key + ": it has no " +
                           (row->Chinese.empty() ? "Chinese" : "English"));
    }

private:
    template <class R>
    void Know(const char* kind, R& rows)
    {
        // Number keys become text, so 1001 in a table and "1001" in a file are the same name.
        for (auto& row : rows)
            _names.Known[kind].insert(ToText(row->RowKey()));
    }

    template <class R, class S>
    void Each(const std::string& sheet, R& rows, void (TableCheck::*check)(const S&))
    {
        for (auto& row : rows) {
            // The messages of the checks begin with this, as in "ItemWeaponSheet 1001, ", so it
            // has to be set before a check runs.
            _row = sheet + " " + ToText(row->RowKey()) + ", ";
            try {
                (this->*check)(*row);
            } catch (const std::exception& fault) { // the game wouldn't start
                Log::Error(_row + fault.what());
            }
        }
    }

    // --- What they name ---

    template <class T>
    static std::vector<std::string> CellsOf(const T& cell)
    {
        return {ToText(cell)};
    }
    template <class T>
    static std::vector<std::string> CellsOf(const std::vector<T>& list)
    {
        std::vector<std::string> cells;
        std::ranges::transform(list, std::back_inserter(cells), [](auto& cell) { return ToText(cell); });
        return cells;
    }
    static std::vector<std::string> CellsOf(const sheets::Column& column)
    {
        // A column holds a pointer to one of several types. visit picks the CellsOf for a single
        // value or for a list, and an empty list gives no cells at all.
        return std::visit([](auto* value) { return CellsOf(*value); }, column.Value);
    }

    // "1001:3" is three of them, "item:1,2" are two, and "fx:Prefabs/FXHit,position:body" tells where it shows.
    static std::vector<std::string> NamesIn(const std::string& cell)
    {
        // Splitting at colons gives "fx", "Prefabs/FXHit,position" and "body" for the last
        // example, so the middle part is cut at its comma. Without a comma find gives npos, and
        // substr keeps the whole part.
        const auto parts = Split(cell, ":");
        if (parts.size() > 1 && parts[0] == "item")
            return Split(parts[1], ",");
        if (parts.size() > 1 && parts[0] == "fx")
            return {parts[1].substr(0, parts[1].find(','))};
        // "attr" names nothing. The result still holds one empty name, because that is how
        // CheckNames notices an empty cell in a needed column.
        return {parts.empty() || parts[0] == "attr" ? "" : parts[0]};
    }

    void CheckNames(const std::string& sheet, sheets::Row& row)
    {
        sheets::Columns columns;
        row.ListColumns(columns);
        _row = sheet + " " + CellsOf(columns[0]).front() + ", ";
        for (auto& column : columns)
            for (auto& naming : NamingColumns)
                for (auto& cell : naming.Is(sheet, column.Name) ? CellsOf(column) : std::vector<std::string>())
                    for (auto& name : NamesIn(cell))
                        if (!name.empty() || naming.IsNeeded)
                            Use(naming.Kind, naming.Folder + name, column.Name);
    }

    void Use(std::string_view kind, const std::string& name, const std::string& column)
    {
        _names.Add(kind, name, _row + column);
    }

    void CheckStory(const sheets::StoryModuleSheet& row)
    {
        const std::string map = "GameModule/" + row.MapResPath + "/MapData.json";
        if (!Resources::Exists(map))
            Log::Error(_row + "MapResPath: there is no file \"" + map + "\"");
    }

    void CheckHelp(const sheets::HelpSystemSheet& row)
    {
        // A page is a picture and a text: "Map|HelpMap" uses the picture Map in this folder and
        // the text HelpMap. Pages without a | are passed over.
        for (auto& page : row.SubCatalogueId)
            if (auto parts = Split(page, "|"); parts.size() > 1) {
                Use("picture", "UI/Textures/Icon/HelpSystem/" + parts[0], "SubCatalogueId");
                Use("text", parts[1], "SubCatalogueId");
            }
    }

    void CheckPerson(const sheets::RoleSetSheet& row)
    {
        // An object is made just to ask whether it is a BattleBaseAI. Components are ruled out
        // before that, and an empty AI is allowed.
        if (auto* script = Classes::Find(row.AI);
            !row.AI.empty() && (!script || script->IsComponent || !Cast<BattleBaseAI>(script->Create())))
            Log::Error(_row + "AI: no battle script is called \"" + row.AI + "\"; they are in src/battle/ai/");
        for (auto& card : row.BattleSkills)
            if (!card.empty() && !_tables.BattleCardSheet.Find(ParseInt(card)))
                Log::Error(_row + "BattleSkills: there is no card \"" + card + "\"");
        if (!row.NpcBattleSet.empty() && !_tables.RoleBattleSetSheet.Find(row.NpcBattleSet))
            Log::Error(_row + "NpcBattleSet: there is no \"" + row.NpcBattleSet + "\" in RoleBattleSetSheet.tsv");
    }

    // --- What things, states, cards and traits do: a word that nobody knows does nothing, and says nothing ---

    template <class K, class F>
    static void EachKeyword(const std::vector<std::string>& cells, const char* mark, EKeywordFamily family, F check)
    {
        // Line breaks in a cell are dropped before it is split, so a long effect may run over
        // several lines. Groups that ReadKeyword makes nothing of are skipped. The keyword is held
        // here just for the call of check, which mustn't keep a pointer to it.
        for (auto& cell : cells)
            for (auto& group : Split(ReplaceAll(cell, "\n", ""), mark))
                if (auto keyword = ReadKeyword<K>(group, family))
                    check(*keyword.Raw(), group);
    }

    template <class Base, class S>
    static bool IsPlain(const S& skill)
    {
        // typeid on a reference gives the real class of the object, so this is true for a bare
        // Base and false for whatever derives from it. CheckItem and CheckState take a bare one as
        // an effect that nobody knows. The skill must not be null.
        const Base& object = *skill.Raw();
        return typeid(object) == typeid(Base);
    }

    void Unless(bool isKnown, const BaseKeyword& words, const char* key, const std::string& group) const
    {
        // A word that isn't there is no fault: a group without "check" may well end up without a
        // Check, and nothing is logged. Callers can therefore pass the plain result of a lookup.
        if (!isKnown && words.HaveEffectParams(key))
            Log::Error(_row + group + ": nobody knows \"" + key + ":" + words.GetEffectParams(key) + "\"");
    }
    template <class E>
    void NeedTrigger(const BaseKeyword& words, E type, const std::string& group) const
    {
        // type picks the enum and takes the parsed value, which nobody reads; what counts is
        // whether ParseEnum knows the word.
        Unless(ParseEnum(words.GetEffectParams("trigger"), type), words, "trigger", group);
    }
    void NeedState(const BaseKeyword& words, const std::string& group)
    {
        // With "buff" as the effect, the id is the key of a state: 7 has to be a row of
        // BuffStateSheet. An empty id or 0 is dropped by Add.
        if (words.GetEffectParams("effect") == "buff")
            Use("state", words.GetEffectParams("id"), group);
    }

    void CheckItem(const sheets::ItemWeaponSheet& row)
    {
        for (auto& tag : row.Tag)
            if (EItemTag known; !tag.empty() && !ParseEnum(tag, known))
                Log::Error(_row + "Tag: nobody knows \"" + tag + "\"");
        // Items have a list of words here where states and traits parse an enum, so a new occasion
        // has to be added to it by hand.
        const Names occasions{"use", "useskill", "attack", "damage", "equip", "behit"};
        for (auto* cells : {&row.SuccessEffect, &row.FailureEffect, &row.GreatSuccessEffect, &row.GreatFailureEffect,
                            &row.ItemExtraEffect})
            EachKeyword<FixedKeyword>(
                *cells, "|", EKeywordFamily::Item, [&](FixedKeyword& words, const std::string& group) {
                    auto skill = words.CreateSkill();
                    Unless(!IsPlain<BaseItemSkill>(skill), words, "effect", group);
                    Unless(skill->OtherSkill || skill->TriggerWeaponEffect, words, "other", group);
                    Unless(occasions.contains(words.GetEffectParams("trigger")), words, "trigger", group);
                    Unless(bool(skill->Check), words, "check", group);
                    NeedState(words, group);
                });
    }

    void CheckState(const sheets::BuffStateSheet& row)
    {
        for (auto* cells : {&row.BuffResult1, &row.BuffResult2, &row.BuffResult3})
            EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff,
                                          [&](FixedBuffKeyword& words, const std::string& group) {
                                              auto skill = words.CreateSkill();
                                              Unless(!IsPlain<BaseBuffSkill>(skill), words, "effect", group);
                                              Unless(bool(skill->OtherEffect), words, "other", group);
                                              Unless(bool(skill->Check), words, "check", group);
                                              NeedState(words, group);
                                          });
        for (auto* cells : {&row.Trigger1, &row.Trigger2, &row.Trigger3, &row.Dismiss})
            EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff,
                                          [&](FixedBuffKeyword& words, const std::string& group) {
                                              NeedTrigger(words, EBuffTriggerType::None, group);
                                          });
    }

    void CheckCard(const sheets::BattleCardSheet& row)
    {
        // Pictures of skills and cards lie in two folders, and a row of NamingColumns has one, so
        // the icon is looked for here: as a .png, in either folder.
        const std::string icons = "UI/Textures/Icon/", icon = row.Icon + ".png";
        if (!row.Icon.empty() && !Resources::Exists(icons + "Skill/" + icon) && !Resources::Exists(icons + "Card/" + icon))
            Log::Error(_row + "Icon: there is no picture \"" + row.Icon + "\" for skills or cards");
        EachKeyword<ActionSkillKeyword>(
            row.Effect1, "|", EKeywordFamily::Card, [&](ActionSkillKeyword& words, const std::string& group) {
                Unless(bool(ActionSkill::Create(Ref<ActionSkillKeyword>(&words))), words, "effect", group);
                NeedState(words, group);
            });
    }

    void CheckTrait(const sheets::RoleSpecialitySheet& row)
    {
        // Result is one cell, so it is wrapped in a list, and its groups are parted by ; where the
        // other sheets use |.
        EachKeyword<FixedSpecialityKeyword>({row.Result}, ";", EKeywordFamily::Speciality,
                                            [&](FixedSpecialityKeyword& words, const std::string& group) {
                                                Unless(bool(words.CreateSkill()), words, "effect", group);
                                                Unless(bool(words.CreateCondition()), words, "check", group);
                                                NeedTrigger(words, ESpecialityTrigger::None, group);
                                                // The number itself goes unused here; if reading it
                                                // throws, Each logs the fault.
                                                ParseInt(words.GetEffectParams("triggertype"));
                                            });
    }

    sheets::Table& _tables;
    NameCheck& _names;
    std::string _row; // that is being looked at
};

} // namespace

// Names are only noted here; the caller has to run NameCheck::Tell when the files are read as
// well.
void CheckTables(sheets::Table& tables, NameCheck& names) { TableCheck(tables, names).Run(); }
