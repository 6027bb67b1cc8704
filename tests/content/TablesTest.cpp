/*
 * Loads the game's tables and holds them against each other, against the picture and template
 * files and against ids written down here. Most tests walk columns by name through Each, which
 * turns a cell into texts with Read and hands the filled ones to a check, while Keys collects the
 * first column of a sheet for lookups. The later tests build items, roles and traits from the
 * rows. Messages carry sheet, row and column, so that a failure leads to its cell.
 */
#include "core/config/ConfigureFactory.h"
#include "core/config/GameData.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Folders.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/roles/RoleData.h"
#include "skills/specialities/SpecialityData.h"
#include "tests/Game.h"

#include <filesystem>
#include <set>

using sheets::Column;
using sheets::Columns;

// What the tables say about texts and about each other. A wrong key would show as itself on the screen, a wrong id as
// something that is missing.
class TablesTest : public Game
{
protected:
    TablesTest()
    {
        // The sheets have to be loaded before MainSheet is taken, as the fixture keeps that
        // reference for the whole test.
        SheetManager::Instance()->Load();
        _table = SheetManager::Instance()->MainSheet;
    }

    using Cells = std::vector<std::string>;

    // Everything in one cell as texts; numbers that were left out are none.
    static Cells Read(const Column& column)
    {
        // One overload for each kind of column that std::visit may meet; a new kind in
        // Column::Value needs its own here, or this no longer compiles.
        struct
        {
            // Only a single integer of 0 counts as left out. A float of 0 and zeros within a list
            // still come out as text: the list 3, 0 gives "3" and "0", and the second is checked
            // like any other.
            Cells operator()(int32_t* value) { return *value ? Cells{ToText(*value)} : Cells{}; }
            Cells operator()(float* value) { return {ToText(*value)}; }
            Cells operator()(std::string* value) { return {*value}; }
            Cells operator()(std::vector<std::string>* value) { return *value; }
            Cells operator()(std::vector<int32_t>* value)
            {
                Cells cells;
                for (int32_t number : *value)
                    cells.push_back(ToText(number));
                return cells;
            }
        } read;
        return std::visit(read, column.Value);
    }

    // Each filled cell of a column, with the key of its row.
    void Each(const std::string& sheet, const std::string& name,
              const std::function<void(const std::string& cell, const std::string& where)>& visit)
    {
        // A sheet or column that isn't there fails the test, so a misspelt name in the lists below
        // can't pass as a column without cells. ASSERT leaves only this function; the caller goes
        // on with its next column.
        auto* rows = _table->FindSheet(sheet);
        ASSERT_TRUE(rows) << sheet;
        for (size_t i = 0; i < rows->Count(); ++i) {
            Columns columns;
            rows->RowAt(i)->ListColumns(columns);
            auto column = std::find_if(columns.begin(), columns.end(), [&](const Column& c) { return c.Name == name; });
            ASSERT_NE(column, columns.end()) << sheet << " " << name;
            // A list cell is visited once for each entry. The row's key is read from the first
            // column, and at(0) throws if that is an integer of 0, since Read then gives nothing.
            for (const auto& cell : Read(*column))
                if (!cell.empty())
                    visit(cell, sheet + " " + Read(columns[0]).at(0) + ", " + name + ": " + cell);
        }
    }

    // Keys are kept as text, so integer and text columns can be looked up alike: 101 is found as
    // "101". Unlike Each it doesn't check that the sheet exists, so the name has to be right.
    std::set<std::string> Keys(const std::string& sheet)
    {
        std::set<std::string> keys;
        auto* rows = _table->FindSheet(sheet);
        for (size_t i = 0; i < rows->Count(); ++i) {
            Columns columns;
            rows->RowAt(i)->ListColumns(columns);
            keys.insert(Read(columns[0]).at(0));
        }
        return keys;
    }

    Ref<sheets::Table> _table;
};

TEST_F(TablesTest, NameTextsThatExist)
{
    const std::pair<const char*, Cells> columns[] = {
        {"BattleCardSheet", {"Name", "Des"}},
        {"BuffStateSheet", {"BuffName", "BuffDesc"}},
        {"HelpSystemSheet", {"CatalogueId", "SubCatalogueId"}},
        {"ItemWeaponSheet", {"Name", "Des", "DesKey", "ButtonKey"}},
        {"MissionSheet", {"Name"}},
        {"RoleSetSheet", {"Name", "RoleDesc"}},
        {"RoleSpecialitySheet", {"Name", "DescriptionKey", "EffectKey"}},
        {"StoryModuleSheet", {"Name", "Introduce", "ModuleStoryBgDes", "ContactsDes", "ModuleRecommend"}},
        {"VoroCareerSheet", {"Name", "Des"}},
        {"VoroSkillSheet", {"SkillName", "Des"}},
        {"VoroSttrSheet", {"Name", "Des"}},
    };
    // A cell fails here if its key has no row in the localization sheet; empty cells never reach
    // the lambda, so a text may be left out.
    for (const auto& [sheet, names] : columns)
        for (const auto& name : names)
            Each(sheet, name, [&](const std::string& cell, const std::string& where) {
                // A page of the help has its picture before the key, and weapons describe themselves.
                auto key = Split(cell, "|").back();
                // For "picture|key" the part after the last bar is looked up; a cell without a bar
                // is looked up whole.
                EXPECT_TRUE(key == "weapon" || _table->LocalizationSheet.Find(key)) << where;
            });
}

TEST_F(TablesTest, SayTheSameInBothLanguages)
{
    for (const auto& row : _table->LocalizationSheet) {
        // Both languages have to be filled in; one empty side is enough to fail the row.
        EXPECT_FALSE(row->Chinese.empty() || row->English.empty()) << row->Key;
        // Only whether a placeholder occurs is compared, not how often or where: "{0} and {0}"
        // agrees with a single "{0}". The last entry is just the opening of a longer placeholder,
        // so whatever follows the sign isn't compared.
        for (auto* place : {"{0}", "{1}", "{2}", "{3}", "{4}", "{$"})
            EXPECT_EQ(row->Chinese.find(place) == std::string::npos, row->English.find(place) == std::string::npos)
                << row->Key << " " << place;
    }
}

// Only names are compared: whoever draws badly sees it, whoever forgets to draw doesn't.
TEST_F(TablesTest, NamePicturesAndTemplatesThatExist)
{
    const std::string icons = "UI/Textures/Icon/";
    // Folder, cell and ending are put together to a path below the content folder. An Icon cell
    // "abc" of VoroSkillSheet needs UI/Textures/Icon/Skill/abc.png. With several folders one hit
    // is enough, and rows without a Kind look for pictures.
    struct
    {
        const char *Sheet, *Column;
        Cells Places; // in one of these
        const char* Kind = ".png";
    } files[] = {
        {"ItemWeaponSheet", "Icon", {icons + "Item/"}},
        {"VoroSttrSheet", "Icon", {icons + "Item/"}},
        {"VoroSkillSheet", "Icon", {icons + "Skill/"}},
        {"BattleCardSheet", "Icon", {icons + "Skill/", icons + "Card/"}},
        {"BuffStateSheet", "BuffIcon", {icons + "Buff/"}},
        {"RoleSetSheet", "Avatar", {icons + "HeadIcon/"}},
        {"VoroCareerSheet", "HeadIcon", {icons + "HeadIcon/"}},
        {"StoryModuleSheet", "BgSprite", {icons + "ModuleFrontBg/"}},
        {"HelpSystemSheet", "SubCatalogueId", {icons + "HelpSystem/"}},
        {"MissionSheet", "Res", {"Scene/BattleScene/Prefabs/"}, ".json"},
        {"RoleSetSheet", "Model", {"Charator/Prefabs/"}, ".json"},
        {"VoroCareerSheet", "Model", {"Charator/Prefabs/"}, ".json"},
    };
    for (const auto& [sheet, column, places, kind] : files)
        Each(sheet, column, [&](const std::string& cell, const std::string& where) {
            auto name = Split(cell, "|").front(); // a page of the help names its text after the picture
            EXPECT_TRUE(std::any_of(places.begin(), places.end(), [&](const std::string& place) {
                return std::filesystem::exists(Folders::Content(place + name + kind));
            })) << where;
        });

    // These views carry their icon itself and not a name, so it is enough that the reference isn't
    // null.
    auto config = ConfigureFactory::Instance();
    auto expectIcons = [](const auto& views) {
        for (const auto& view : views)
            EXPECT_TRUE(view.Icon) << view.Name;
    };
    expectIcons(config->SkillPlanViews);
    expectIcons(config->SkillDefenseViews);
    expectIcons(config->RoleAttrViews);
    expectIcons(config->BodyDisableInfluences);
}

TEST_F(TablesTest, ReferToRowsThatExist)
{
    // Each row says that the cells of Column are keys of Target. A new column that holds ids
    // should be added here, since nothing finds it by itself.
    struct
    {
        const char *Sheet, *Column, *Target;
    } references[] = {
        {"RoleSetSheet", "Attribute", "VoroSttrSheet"},
        {"RoleSetSheet", "SpecialityList", "RoleSpecialitySheet"},
        {"RoleSetSheet", "CareerId", "VoroCareerSheet"},
        {"RoleSetSheet", "SkillList", "VoroSkillSheet"},
        {"RoleSetSheet", "ItemsListInBag", "ItemWeaponSheet"},
        {"RoleSetSheet", "EquipList", "ItemWeaponSheet"},
        {"RoleSetSheet", "WeaponList", "ItemWeaponSheet"},
        {"RoleSetSheet", "BattleSkills", "BattleCardSheet"},
        {"RoleSetSheet", "NpcBattleSet", "RoleBattleSetSheet"},
        {"RoleSetSheet", "WeaponDefault", "ItemWeaponSheet"},
        {"RoleSetSheet", "Reward", "BattleRewardSheet"},
        {"VoroCareerSheet", "ESkillsGoodAt", "VoroSkillSheet"},
        {"VoroCareerSheet", "StartItems", "ItemWeaponSheet"},
        {"VoroCareerSheet", "CareerStartItem", "ItemWeaponSheet"},
        {"VoroSkillSheet", "Belongto", "VoroSkillSheet"},
        {"RoleSpecialitySheet", "MutuallyExclusive", "RoleSpecialitySheet"},
        {"SpecialityDropSheet", "SpecialityId", "RoleSpecialitySheet"},
        {"StoryModuleSheet", "PrefabRolePath", "RoleSetSheet"},
        {"StoryModuleSheet", "ContactsPath", "RoleSetSheet"},
        {"StoryModuleSheet", "CanUseCareers", "VoroCareerSheet"},
    };
    // The keys are collected once for each reference and kept in the lambda, instead of reading
    // the whole target sheet again for each cell. Only what stands before the first colon is the
    // id: "2002:3" asks for 2002.
    for (const auto& [sheet, column, target] : references)
        Each(sheet, column, [keys = Keys(target)](const std::string& cell, const std::string& where) {
            EXPECT_TRUE(keys.contains(Split(cell, ":").front())) << where;
        });
    // Cards may roll an attribute as well.
    auto rolled = Keys("VoroSkillSheet");
    // Moves over the attribute keys that aren't there yet, so a card's cell may name a row of
    // either sheet.
    rolled.merge(Keys("VoroSttrSheet"));
    for (auto* column : {"CheckSkill", "PKTargetSkill"})
        Each("BattleCardSheet", column,
             [&](const std::string& cell, const std::string& where) { EXPECT_TRUE(rolled.contains(cell)) << where; });
}

TEST_F(TablesTest, GiveItemIdsInListsThatExist)
{
    auto items = Keys("ItemWeaponSheet");
    for (auto [sheet, columns] :
         {std::pair("ItemCraftSheet", Cells{"Item1", "Item2", "Result"}),
          std::pair("BattleRewardSheet", Cells{"Rewards", "ExtraRewards"}), std::pair("ItemWeaponSheet", Cells{"GetItem"})})
        for (const auto& column : columns)
            Each(sheet, column, [&](const std::string& cell, const std::string& where) {
                // A cell is a kind, a colon and ids with commas between them, as in
                // "kind:100,2002", where both 100 and 2002 must be items. A cell without exactly
                // one colon fails and is left at once, because parts[1] is read next.
                auto parts = Split(cell, ":");
                ASSERT_EQ(parts.size(), 2u) << where;
                // What follows "attr" isn't a list of item ids, so it is not looked up.
                if (parts[0] != "attr")
                    for (const auto& id : Split(parts[1], ","))
                        EXPECT_TRUE(items.contains(id)) << where;
            });
}

TEST_F(TablesTest, WriteEffectsThatWork)
{
    // The sheet in which the id of an effect is looked up. Effects that aren't named here only
    // have the form of their cell checked.
    const std::map<std::string, std::string> targets = {
        {"attr", "VoroSttrSheet"},   {"buff", "BuffStateSheet"},         {"item", "ItemWeaponSheet"},
        {"skill", "VoroSkillSheet"}, {"special", "RoleSpecialitySheet"},
    };
    // Bars part the groups of a cell, commas the pairs of a group, and a colon parts name from
    // value. "effect:buff,id:101|effect:item,id:100" makes two groups, which look for 101 among
    // the buffs and 100 among the items.
    auto check = [&](const std::string& cell, const std::string& where) {
        for (const auto& group : Split(cell, "|")) {
            std::map<std::string, std::string> pairs;
            for (const auto& piece : Split(group, ",")) {
                auto pair = Split(piece, ":");
                ASSERT_EQ(pair.size(), 2u) << where;
                // emplace doesn't overwrite, so a name given twice in one group fails here instead
                // of quietly keeping the first value.
                EXPECT_TRUE(pairs.emplace(pair[0], pair[1]).second) << where;
            }
            // A group without an effect gets an empty one from the brackets, which matches no
            // target, so it isn't looked up.
            auto target = targets.find(pairs["effect"]);
            // Ids 0 and -1 are allowed without a row of their own.
            if (target != targets.end() && pairs["id"] != "0" && pairs["id"] != "-1")
                EXPECT_TRUE(Keys(target->second).contains(pairs["id"])) << where;
        }
    };
    for (auto* column :
         {"SuccessEffect", "FailureEffect", "GreatSuccessEffect", "GreatFailureEffect", "ItemExtraEffect", "CheckSkill"})
        Each("ItemWeaponSheet", column, check);
    for (auto* column : {"BuffResult1", "Trigger1", "BuffResult2", "Trigger2", "BuffResult3", "Trigger3", "Dismiss"})
        Each("BuffStateSheet", column, check);
    Each("ItemCollideResult", "CollideResult", check);
    Each("BattleCardSheet", "Effect1", check);
}

// What is important stays, what is for fights is offered in them, and what can be put together goes with something.
TEST_F(TablesTest, PromiseNothingOfThingsThatDoesNotHold)
{
    GameData::Instance()->Reload();
    // All items are made before the first check, because whether something can be crafted is asked
    // against the whole list.
    std::vector<Ref<ItemData>> all;
    for (const auto& row : _table->ItemWeaponSheet)
        all.push_back(ResManager::Instance()->BattleItemFactory->GetData(row->ID));
    for (const auto& item : all) {
        // The first two checks forbid a pair: an important thing may have no throw type and may
        // not be usable in battle. The third only asks things tagged CanMake, which need at least
        // one partner that CheckCanCraft accepts. The item itself is among the candidates.
        const bool isImportant = item->HaveAttr(EItemAttr::StoryProp);
        EXPECT_FALSE(isImportant && item->Config->Sheet->ThrowType != 0) << item->Name();
        EXPECT_FALSE(isImportant && item->CheckCanUseInModel(ESkillModuleType::Battle)) << item->Name();
        EXPECT_TRUE(!item->HaveTag(EItemTag::CanMake) || std::ranges::any_of(all, [&](auto& other) {
            return BattleHelper::CheckCanCraft(item, other);
        })) << item->Name();
    }
}

// Ids that the game itself asks for.
TEST_F(TablesTest, HaveWhatTheGameCountsOn)
{
    // Takes the ids as numbers, as the code has them, and compares them as text, as Keys returns
    // them. Each missing id is reported by itself.
    auto expect = [&](const char* sheet, std::initializer_list<int32_t> ids) {
        auto keys = Keys(sheet);
        for (int32_t id : ids)
            EXPECT_TRUE(keys.contains(ToText(id))) << sheet << " " << id;
    };
    expect("ItemWeaponSheet", {100, 2002, 30002});
    expect("BattleCardSheet", {101, 102, 104, 107});
    expect("BuffStateSheet", {101, 102, 105, 106, 107, 108, 111, 123, 124, 125, 126, 128, 138, 139});
    expect("VoroSkillSheet", {100, 101, 102, 103, 200, 201, 202, 203, 300, 301, 302, 303, 400, 401, 402, 403,
                              404, 405, 500, 501, 502, 503, 504, 505, 506, 600, 601, 602, 603, 604, 801, 802});
    // The log tells of a card in its own words.
    for (const auto& card : _table->BattleCardSheet)
        for (auto* end : {"_works", "_fails"})
            EXPECT_TRUE(card->TriggerWeaponType != 0 || _table->LocalizationSheet.Find(card->Name + end)) << card->Name;
    // New investigators see the first rows as their attributes.
    for (int32_t i = 0; i < 6; ++i)
        EXPECT_EQ(_table->VoroSttrSheet[i]->Id, i + 1);
}

// Whatever a reader of the cells can't make sense of it logs, and a test fails with errors left in the log.
TEST_F(TablesTest, MakePeopleAndTraits)
{
    for (const auto& row : _table->RoleSetSheet) {
        // A new role for each row, so that nothing loaded from one row can hide what is missing in
        // the next.
        auto role = Make<RoleData>();
        role->LoadConfigData(row->Id);
        EXPECT_FALSE(role->Name().empty()) << row->Id;
    }
    auto& items = *ResManager::Instance()->BattleItemFactory;
    for (const auto& row : _table->ItemWeaponSheet) {
        auto item = items.GetData(row->ID);
        // ASSERT, because the item is used on the next line; the row's id is then the last thing
        // reported.
        ASSERT_TRUE(item) << row->ID;
        EXPECT_FALSE(item->GetDescribeInBattle().empty()) << row->ID;
    }
    // Nothing is expected of these two directly. They are called for the errors they may log while
    // they read their rows.
    ResManager::Instance()->SpecialityFactory->Reload();
    GameData::Instance()->Reload();
}
