#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class DropRewardItemData;
class ItemData;
class RandomRewardViewData;

// What the investigator may take.
class UIRewardPanel : public PrefabSingleton<UIRewardPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIRewardPanel/UIRewardPanel";

    // What he took the last time.
    std::vector<Ref<ItemData>> RewardItems;

    // Until all is taken or left.
    virtual Task<> ShowReward(std::vector<Ref<ItemData>> rewards);
    virtual Task<> ShowReward(Ref<DropRewardItemData> data);
    // The wheel chooses one group.
    virtual Task<> ShowReward(std::vector<Ref<RandomRewardViewData>> items);
    virtual void Close();
};
