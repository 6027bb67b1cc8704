#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "services/Kinds.h"

class BattleRole;
class HUDElement;

// How a role looks, on the map and in battles.
class RoleModel final : public Component
{
public:
    Weak<BattleRole> Role;
    Weak<HUDElement> Hud;
    ESpeakerRole Spreak = ESpeakerRole::None;
    Weak<Transform> Trans_Head;
    Weak<Transform> Trans_Center;
    Weak<Transform> Trans_Base;
    Weak<Transform> Trans_Front;
    Weak<Transform> Trans_Back;

    void Install(const Ref<BattleRole>& role, bool isCharacterInfoModel);
    void UnInstall();
    void PlayRecover() {}
    Task<> PlayHit(std::string, ERolePointType) { return {}; }

    void Describe(Fields& f) override;
};
