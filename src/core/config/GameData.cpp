/*
 * Turns the short texts in three sheets into typed tables: recipes, effects of items, and rewards
 * of battles. Install() calls Reload(), which hands each sheet to a reader of its own. The readers
 * take cells apart with ReadPair() and return finished tables, which then replace the old ones.
 */
#include "core/config/GameData.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"

namespace {

using Pair = std::optional<std::pair<std::string, std::string>>;

// "key:value"; none for anything else.
Pair ReadPair(const std::string& text)
{
    // "item:12,15" gives "item" and "12,15"; "a:b:c" has three parts and gives none.
    auto parts = Split(text, ":");
    if (parts.size() != 2)
        return std::nullopt;
    return std::pair(parts[0], parts[1]);
}

ItemCraftElement ReadCraftElement(const std::string& cell)
{
    ItemCraftElement element;
    // A cell that is no pair still yields an element, of the default type Attr and without ids.
    auto pair = ReadPair(cell);
    if (!pair)
        return element;
    // Every other key leaves the type at Attr.
    if (pair->first == "item")
        element.Type = ItemCraftType::Item;
    // Empty pieces, such as a doubled comma may leave, never reach ParseInt().
    for (const auto& id : Split(pair->second, ","))
        if (!id.empty())
            element.Ids.push_back(ParseInt(id));
    return element;
}

OrderedMap<int32_t, ItemCraftConfig> ReadCrafts(const sheets::Sheet<sheets::ItemCraftSheet>& rows)
{
    OrderedMap<int32_t, ItemCraftConfig> crafts;
    for (const auto& row : rows) {
        // A second row of the same recipe fills in what the first left open.
        auto read = [&](const std::string& cell, std::optional<ItemCraftElement> ItemCraftConfig::* element) {
            // An empty cell neither creates the recipe nor clears a side that an earlier row has
            // set; a filled one replaces that side.
            if (!cell.empty())
                crafts[row->Id].*element = ReadCraftElement(cell);
        };
        InRow("ItemCraftSheet", row->Id, [&] {
            read(row->Item1, &ItemCraftConfig::Item1Element);
            read(row->Item2, &ItemCraftConfig::Item2Element);
            read(row->Result, &ItemCraftConfig::ResultElement);
        });
    }
    return crafts;
}

ItemInteractElement ReadItemSide(const std::string& cell)
{
    auto pair = ReadPair(cell);
    if (pair && pair->first == "itemattr")
        return {EItemInteractElementType::ItemAttr, pair->second};
    if (pair && pair->first == "itemtag")
        return {EItemInteractElementType::ItemTag, pair->second};
    // An unknown key gives type None and no parameter.
    return {};
}

ItemInteractElement ReadOtherSide(const std::string& cell)
{
    auto pair = ReadPair(cell);
    if (!pair)
        return {};
    // Buffs are known on this side only; ReadItemSide() has no case for them.
    if (pair->first == "buff")
        return {EItemInteractElementType::Buff, pair->second};
    auto element = ReadItemSide(cell);
    // Set whatever the type turned out to be, so "foo:7" ends as None with the parameter "7".
    element.Param = pair->second;
    return element;
}

void ReadFx(const std::string& cell, ItemInteractData& data)
{
    // The pieces may come in any order; of two with the same key the last counts, and what isn't
    // named keeps its value.
    for (const auto& piece : Split(cell, ",")) {
        auto pair = ReadPair(piece);
        if (pair && pair->first == "fx")
            data.FXPath = pair->second;
        if (pair && pair->first == "position")
            data.FXPosType = BattleHelper::GetFxPositionType(pair->second);
    }
}

std::vector<ItemInteractData> ReadInteractions(const sheets::Sheet<sheets::ItemCollideResult>& rows)
{
    std::vector<ItemInteractData> interactions;
    for (const auto& row : rows) {
        // Appended first and filled in place, so a row with empty cells still makes an entry, with
        // both sides unset.
        auto& data = interactions.emplace_back();
        if (!row->ItemParamOne.empty())
            data.Element1 = ReadItemSide(row->ItemParamOne);
        if (!row->ItemParamTwo.empty())
            data.Element2 = ReadOtherSide(row->ItemParamTwo);
        // A cell that gives no keyword of this family adds no effect; the others in the row still
        // count.
        for (const auto& cell : row->CollideResult)
            if (auto keyword = ReadKeyword<FixedKeyword>(cell, EKeywordFamily::ItemInteraction))
                data.Effects.push_back({keyword->ModuleType(), keyword->CreateSkill()});
        ReadFx(row->FX_Taget, data);
    }
    return interactions;
}

std::vector<BattleRewardElement> ReadRewards(const std::vector<std::string>& cells)
{
    std::vector<BattleRewardElement> rewards;
    // Taken by value, because the blanks are removed from the copy while the row stays as it was
    // written.
    for (auto cell : cells) {
        // Authors break long cells into lines.
        std::erase_if(cell, [](char c) { return c == ' ' || c == '\n' || c == '\r'; });
        auto pair = ReadPair(cell);
        if (!pair)
            continue;
        // One cell can hold several rewards of a kind: "item:3,4" gives the items 3 and 4 with an
        // empty count.
        for (const auto& piece : Split(pair->second, ",")) {
            int32_t item;
            if (pair->first == "item" && TryParse(piece, item))
                rewards.push_back({BattleRewardType::Item, item, ""});
            // "attr:2-1d6" gives a token for value 2 with the count "1d6", kept as text. A piece
            // that doesn't split into exactly two parts is passed over.
            auto token = Split(piece, "-");
            if (pair->first == "attr" && token.size() == 2)
                rewards.push_back({BattleRewardType::Token, ParseInt(token[0]), token[1]});
        }
    }
    return rewards;
}

OrderedMap<int32_t, BattleRewardData> ReadBattleRewards(const sheets::Sheet<sheets::BattleRewardSheet>& rows)
{
    OrderedMap<int32_t, BattleRewardData> rewards;
    for (const auto& row : rows)
        InRow("BattleRewardSheet", row->Id, [&] {
            // A later row with the same id replaces the whole entry, unlike recipes, which are
            // merged side by side.
            rewards[row->Id] = {row->Id, ReadRewards(row->Rewards), ReadRewards(row->ExtraRewards), row->StageCost};
        });
    return rewards;
}

} // namespace

Task<> GameData::Install()
{
    // The reading is done before the task waits for the end of the frame, so whoever awaits it
    // finds the tables filled.
    Reload();
    co_await EndOfFrame();
}

void GameData::Reload()
{
    auto table = SheetManager::Instance()->MainSheet;
    // The reader finishes before the assignment, so if it throws, its old table stays, and so do
    // those after it.
    ItemCraftTable = ReadCrafts(table->ItemCraftSheet);
    ItemInteractList = ReadInteractions(table->ItemCollideResult);
    BattleRewardTable = ReadBattleRewards(table->BattleRewardSheet);
}
