#pragma once

#include "battle/Kinds.h"
#include "engine/scene/Component.h"

class CanvasGroup;
class Text;

// One hundred-sided die beside a check: small on the cards of a battle, larger everywhere else.
class UIDiceRewardElement final : public Component
{
public:
    int32_t TarDiceVaule = 0;
    // It is the one that counts: it stays when the others fade.
    bool IsShowDice = false;

    void Fresh(int tarVaule, RewardDiceType diceType);
    void Fresh(int tarVaule, bool isReward)
    {
        Fresh(tarVaule, isReward ? RewardDiceType::Reward : RewardDiceType::Punishment);
    }
    // Nobody is to know what it shows.
    void Conceal();
    // On a card of a battle, where there is no room for it; until the next Fresh.
    void HideNumber();
    void HideAnim();
    Ref<CanvasGroup> DiceGroup() const;

    void Describe(Fields& f) override;

private:
    // How it looks in one of the two places.
    struct Look
    {
        Weak<SceneObject> RewardTrs, PunTrs, OrdinaryTrs;
        Weak<Text> DiceResult;

        void Hide() const;
        void Show(RewardDiceType type, const std::string& value) const;
    };
    Look _explore, _battle;
};
