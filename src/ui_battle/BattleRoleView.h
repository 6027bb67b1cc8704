#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/Kinds.h"

class BattleRole;

// A slip with a title that explains one thing: a wound, a plan, a card.
class BattleDetailBox final : public Component
{
public:
    Task<> ShowDetailInfo(std::string title, std::string content);
    void HideDetailInfo();

    void Describe(Fields& f) override;
};

// The page about somebody in the battle: who he is and what state he is in, and what the investigator can do.
class BattleRoleView final : public Component
{
public:
    bool IsOpen() const { return Owner()->IsActive(); }
    // The same role again closes it.
    Task<> ShowCharacterDetailInfo(Ref<BattleRole> role);
    void CloseCharacterInfoPanel();

    void Describe(Fields& f) override;
};
