#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "model/items/RewardData.h"

class DropRewardItemData;
class FastPrefabPool;
class ItemData;
class UIRandomRewardElement;
class UIRewardItemElement;

// What the investigator may take.
class UIRewardPanel : public PrefabSingleton<UIRewardPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIRewardPanel/UIRewardPanel";

    // What he took the last time.
    std::vector<Ref<ItemData>> RewardItems;
    // The player leaves the rest.
    bool IsSkip = false;
    bool IsOpen() const;
    float RotSpeed = 2;
    std::vector<Weak<Transform>> RewardTip; // the places of the groups on the wheel

    // Until all is taken or left.
    virtual Task<> ShowReward(std::vector<Ref<ItemData>> rewards);
    virtual Task<> ShowReward(Ref<DropRewardItemData> data);
    // The wheel chooses one group; there must be one for each place on it.
    virtual Task<> ShowReward(std::vector<RandomRewardViewData> items);
    virtual void Close();
    // What a tap on a row does.
    Task<> Take(Ref<UIRewardItemElement> row);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Task<> Spin();
    // Where the pointer is.
    RandomRewardViewData Chosen() const;
    void ReturnRows();

    Opening _opening;
    int _giving = 0; // taken, but not in the bag yet
    std::vector<Weak<UIRewardItemElement>> _cacheElements;
    std::vector<Weak<UIRandomRewardElement>> _cacheRandomElements;
    Weak<FastPrefabPool> Pool_Reward, Pool_RandomReward;
    Weak<SceneObject> Anim_Content, Trans_RandomReward, Trans_GetPanel;
    Weak<Transform> Trans_Reward, Trans_Point;
};
