#include "ui_explore/UIRewardPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIRewardPanel);

Task<> UIRewardPanel::ShowReward(std::vector<Ref<ItemData>> rewards)
{
    RewardItems = std::move(rewards);
    return {};
}

Task<> UIRewardPanel::ShowReward(Ref<DropRewardItemData> data)
{
    return {};
}

Task<> UIRewardPanel::ShowReward(std::vector<Ref<RandomRewardViewData>> items)
{
    return {};
}

void UIRewardPanel::Close() {}
