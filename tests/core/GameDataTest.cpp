/*
 * Checks how rows of the sheets become the tables of GameData. The fixture hands SheetManager an
 * empty table, the helpers add one row each, and a test then loads with Install or Reload and
 * looks at what was parsed. Rows have to be in place before the load whose result is checked.
 */
#include "core/config/GameData.h"

#include "core/config/SheetManager.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::IsEmpty;

class GameDataTest : public Game
{
protected:
    // _table is set before this body runs, and SheetManager gets the same object, so rows added
    // later are seen by the next load.
    GameDataTest() { SheetManager::Instance()->MainSheet = _table; }

    void Craft(int32_t id, std::string item1, std::string item2, std::string result)
    {
        auto row = Make<sheets::ItemCraftSheet>();
        row->Id = id;
        row->Item1 = item1;
        row->Item2 = item2;
        row->Result = result;
        _table->ItemCraftSheet.Add(row);
    }
    void Collide(std::string one, std::string two, std::vector<std::string> results = {}, std::string fx = "")
    {
        auto row = Make<sheets::ItemCollideResult>();
        row->ItemParamOne = one;
        row->ItemParamTwo = two;
        row->CollideResult = results;
        row->FX_Taget = fx;
        _table->ItemCollideResult.Add(row);
    }
    void Reward(int32_t id, std::vector<std::string> rewards)
    {
        auto row = Make<sheets::BattleRewardSheet>();
        row->Id = id;
        row->Rewards = rewards;
        _table->BattleRewardSheet.Add(row);
    }

    Ref<sheets::Table> _table = Make<sheets::Table>();
    Ref<GameData> _data = GameData::Instance();
};

TEST_F(GameDataTest, ReadsRecipes)
{
    // Rows with the same id are merged, and a later row replaces just the cells that it fills.
    // Item1 keeps 7 and 8 of the first row, while Item2 and the result come from the third. The
    // blank row 2 leaves no recipe, so one is counted.
    Craft(1, "item:7,8", "attr:5", "");
    Craft(2, "", "", "");
    Craft(1, "", "item", "item:9");
    Finish(_data->Install());

    ASSERT_EQ(_data->ItemCraftTable.Count(), 1u);
    const auto& craft = _data->ItemCraftTable.At(1);
    EXPECT_EQ(craft.Item1Element->Type, ItemCraftType::Item);
    EXPECT_THAT(craft.Item1Element->Ids, ElementsAre(7, 8));
    EXPECT_EQ(craft.Item2Element->Type, ItemCraftType::Attr) << "a word alone asks for an attribute that nothing has";
    EXPECT_THAT(craft.Item2Element->Ids, IsEmpty());
    EXPECT_THAT(craft.ResultElement->Ids, ElementsAre(9));
}

TEST_F(GameDataTest, ReadsWhatItemsDoToStates)
{
    // Two effects come out of these three cells, and an effect that names no module gets Any. The
    // error quotes the whole cell and then the part that could not be read.
    Collide("itemattr:fire", "buff:107", {"effect:buff,id:107,module:map", "", "effect:attr,broken"},
            "fx:Steam,position:top");
    Collide("itemtag:CanEat", "nothing");
    // A row of blanks still takes a place in the list. Its element is null, whereas the word
    // "nothing" above gives an element of type None.
    Collide("", "");
    _data->Reload();
    EXPECT_THAT(Errors(), ElementsAre("错误道具交互效果：effect:attr,broken,broken"));

    ASSERT_EQ(_data->ItemInteractList.size(), 3u);
    const auto& steam = _data->ItemInteractList[0];
    EXPECT_EQ(steam.Element1->Type, EItemInteractElementType::ItemAttr);
    EXPECT_EQ(steam.Element1->Param, "fire");
    EXPECT_EQ(steam.Element2->Type, EItemInteractElementType::Buff);
    EXPECT_EQ(steam.Element2->Param, "107");
    ASSERT_EQ(steam.Effects.size(), 2u);
    EXPECT_EQ(steam.Effects[0].ModuleType, ESkillModuleType::Map);
    EXPECT_EQ(steam.Effects[1].ModuleType, ESkillModuleType::Any);
    EXPECT_EQ(steam.FXPath, "Steam");
    EXPECT_EQ(steam.FXPosType, ERolePointType::Head);

    EXPECT_EQ(_data->ItemInteractList[1].Element1->Type, EItemInteractElementType::ItemTag);
    EXPECT_EQ(_data->ItemInteractList[1].Element2->Type, EItemInteractElementType::None);
    EXPECT_FALSE(_data->ItemInteractList[2].Element1);
}

TEST_F(GameDataTest, ReadsRewardsAndKeepsWhatCameBeforeAFault)
{
    Craft(1, "item:7", "", "");
    // Three rewards come of this: 1001 and 1002, which a space and a line break don't disturb, and
    // 106 with its count 1D6. The x, the 107 without a count, gold:5 and the bare word add none.
    Reward(1, {"item: 1001,\n1002,x", "attr:106-1D6,107", "gold:5", "item"});
    _data->Reload();
    // This refers into the table, so it is read out before the next Reload.
    const auto& rewards = _data->BattleRewardTable.At(1).Rewards;
    ASSERT_EQ(rewards.size(), 3u);
    EXPECT_EQ(rewards[1].Type, BattleRewardType::Item);
    EXPECT_EQ(rewards[1].Id, 1002);
    EXPECT_EQ(rewards[2].Type, BattleRewardType::Token);
    EXPECT_EQ(rewards[2].Id, 106);
    EXPECT_EQ(rewards[2].Count, "1D6");

    Craft(2, "item:8", "", "");
    // An attr reward needs a number for its id, so "gold" makes the load throw. Recipe 2 is
    // already stored by then and stays, as nothing is rolled back.
    Reward(2, {"attr:gold-3"});
    EXPECT_THROW(_data->Reload(), std::exception);
    EXPECT_TRUE(_data->ItemCraftTable.Contains(2));
    EXPECT_FALSE(_data->BattleRewardTable.Contains(2));
}
