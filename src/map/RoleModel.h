#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "services/Kinds.h"
#include "ui/Kinds.h"

class BattleRole;
class HUDElement;

// Where things hang on a figure, and what can be touched of it, while it moves in one of these ways.
struct HangingPointData
{
    std::vector<std::string> AnimKeys;
    Vec3 HeadPos, CenterPos, BasePos;
    Vec3 Col_Center, Col_Size;
    Vec3 Shadow_Pos, Shadow_Size;

    void Describe(Fields& f);
};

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
    std::vector<HangingPointData> PointPosDatas;
    std::vector<HeadIconData> HeadIcons; // for bubbles

    // The template of this figure, by the name that tables and roles give it.
    static std::string PathOf(const std::string& name) { return "Charator/Prefabs/" + name; }

    void Install(const Ref<BattleRole>& role, bool isCharacterInfoModel);
    void UnInstall();
    void PlayRecover() {}
    Task<> PlayHit(std::string, ERolePointType) { return {}; }

    void Describe(Fields& f) override;
};
