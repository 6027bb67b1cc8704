#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

class ItemData;

// A line of the reward panel.
struct RewardData
{
    Ref<ItemData> Item;
    int32_t Count = 0;
};

// A group on the wheel of rewards.
struct RandomRewardViewData
{
    std::string Name;
    Ref<Sprite> Icon;
    std::vector<Ref<ItemData>> Items;

    void Describe(Fields& f);
};
