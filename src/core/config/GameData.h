#pragma once

#include "core/objects/Singleton.h"
#include "core/sheets/Table.h"
#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

#include <optional>

class BaseItemSkill;

enum class ItemCraftType { Attr, Item };
BOOST_DESCRIBE_ENUM(ItemCraftType, Attr, Item)

// One side of a recipe: any of these items, or any item with one of these attributes.
struct ItemCraftElement
{
    ItemCraftType Type = ItemCraftType::Attr;
    std::vector<int32_t> Ids;
};

struct ItemCraftConfig
{
    std::optional<ItemCraftElement> Item1Element, Item2Element, ResultElement;
};

struct ItemInteractElement
{
    EItemInteractElementType Type = EItemInteractElementType::None;
    std::string Param;
};

struct ItemInteractResult
{
    ESkillModuleType ModuleType = ESkillModuleType::Any;
    Ref<BaseItemSkill> Effect;
};

// What happens when a property of an item meets a state of whoever it reaches.
struct ItemInteractData
{
    std::optional<ItemInteractElement> Element1, Element2;
    std::vector<ItemInteractResult> Effects;
    std::string FXPath;
    ERolePointType FXPosType = ERolePointType::None;
};

enum class BattleRewardType { Item, Token };
BOOST_DESCRIBE_ENUM(BattleRewardType, Item, Token)

struct BattleRewardElement
{
    BattleRewardType Type;
    int32_t Id;        // of the item, or of the value that a token raises
    std::string Count; // of tokens: a number or dice
};

struct BattleRewardData
{
    int32_t Id = 0;
    std::vector<BattleRewardElement> Rewards, ExtraRewards;
    int32_t StageCost = 0;
};

// What the small languages in three of the sheets say, read once at the start.
class GameData final : public Singleton<GameData>
{
public:
    static constexpr bool AutoCreate = true;

    OrderedMap<int32_t, ItemCraftConfig> ItemCraftTable;
    std::vector<ItemInteractData> ItemInteractList;
    OrderedMap<int32_t, BattleRewardData> BattleRewardTable;

    Task<> Install();
    // A fault in one sheet throws; what was read before it stays.
    void Reload();
};
