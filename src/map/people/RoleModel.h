#pragma once

#include "map/people/BaseRoleModel.h"
#include "ui/Kinds.h"
#include "ui_explore/Kinds.h"

class Animator;
class BattleRole;
class BoxCollider;
class HUDElement;
class PlaySpriteAnimation;
class SpriteRenderer;
class UIDialogBoxElement;
struct DialogBoxData;

// Where things hang on a figure, and what can be touched of it, while it moves in one of these ways.
struct HangingPointData
{
    std::vector<std::string> AnimKeys;
    Vec3 HeadPos, CenterPos, BasePos;
    Vec3 Col_Center, Col_Size;
    Vec3 Shadow_Pos, Shadow_Size;

    void Describe(Fields& f);
};

// How a role looks, on the map and in battles. It decides nothing: others tell it what to play.
class RoleModel final : public Component
{
public:
    Weak<BoxCollider> Collider;
    Weak<SpriteRenderer> SpriteRender, ShadowSprite;
    Weak<Transform> Scale;
    Weak<PlaySpriteAnimation> SpriteAnim;
    Weak<Animator> Anim;
    std::vector<RoleMoveStateData> MoveStates;
    ESpeakerRole Spreak = ESpeakerRole::None;
    Weak<BattleRole> Role;
    Weak<HUDElement> Hud;
    Weak<BaseRoleModel> Model; // whose look it is on the map
    Weak<Transform> Trans_Head;
    Weak<Transform> Trans_Center;
    Weak<Transform> Trans_Base;
    Weak<Transform> Trans_Front;
    Weak<Transform> Trans_Back;
    std::vector<HangingPointData> PointPosDatas;
    std::vector<HeadIconData> HeadIcons; // for bubbles
    std::vector<Weak<SceneObject>> FxList;
    bool IsCharactrerInfoModel = false;

    // The template of this figure, by the name that tables and roles give it.
    static std::string PathOf(const std::string& name) { return "Charator/Prefabs/" + name; }

    void Install(const Ref<BattleRole>& role, bool isCharacterInfoModel);
    void UnInstall();
    Ref<Transform> PointOf(ERolePointType point) const;

    // --- Movements (RoleMovements.cpp) ---

    // Seconds until it is through.
    float PlaySpriteAnim(const std::string& key, bool isLoop, float speed);
    Task<> PlaySpriteAnim(std::string key, bool isBackDefault);
    void PlayDefaultAnim();
    void PlayModelAnim(const std::string& state);
    // The first if the figure has it, else the second.
    void PlayBattleAnim(const std::string& spriteKey, const std::string& state);
    void PlayIdle(bool isFight);
    void PlayMove(const RoleMoveStateData& data);
    void PlayAttack();
    Task<> PlayHit(std::string fx, ERolePointType point);
    void PlayRecover();
    Task<> PlayDeath();
    Task<> PlayFear();
    bool CheckSpriteAnimExist(const std::string& key) const;
    bool CheckCanPlayTarAnim(const std::string& key) const;

    // --- Effects and words ---

    Task<> PlayFx(std::string name, bool isLoop, ERolePointType point);
    void RemoveFx(const std::string& name);
    // All that last.
    void PutFxAway();
    Task<> ShowComaTip();
    void CloseComaTip();
    Task<> ShowDialog(DialogBoxData data, bool closeHead);
    Task<> ShowExpression(EExpression expression);
    // What he is saying.
    Ref<UIDialogBoxElement> Words();
    // 0 as it is, 1 chosen.
    void SetRender(int index);

    void OnCreated() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void CreateHud();
    void LeaveCanvas();
    void FreshHangingPoints(const std::string& animKey);
    Ref<UIDialogBoxElement> TakeBubble(Vec3 offset);
    void ReturnBubble(const Ref<UIDialogBoxElement>& bubble);
    Task<> ShowRecovery();
};
