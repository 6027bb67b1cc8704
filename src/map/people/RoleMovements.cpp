/*
 * Drives a figure through two separate players: a sprite player asked by key and an Animator asked
 * by state name. Either may be absent, and a call to the absent one does nothing. Keyed sprite
 * movements all go through the overload that takes a speed, which fits the hanging points to the
 * movement before playing it. Hits, deaths, fear and recovery add effects and waits on top.
 */
#include "core/objects/PoolResManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Layers.h"
#include "map/people/RoleModel.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"

// Zero means that nothing was started: no player, no such key, or the same movement running
// already.
float RoleModel::PlaySpriteAnim(const std::string& key, bool isLoop, float speed)
{
    // Walks ask for the same movement again and again.
    if (!SpriteAnim || SpriteAnim->CurrentPlayAnimKey == key || !CheckSpriteAnimExist(key))
        return 0;
    FreshHangingPoints(key);
    return SpriteAnim->Play(key, isLoop, speed);
}

// With isBackDefault, a movement that couldn't start gives way to the default at once. One that
// did start gives way only if its key is still the current one after the wait.
Task<> RoleModel::PlaySpriteAnim(std::string key, bool isBackDefault)
{
    const float length = PlaySpriteAnim(key, false, 1);
    if (length > 0)
        co_await Seconds(length);
    // Whoever fell meanwhile stays down.
    if (isBackDefault && (length <= 0 || SpriteAnim->CurrentPlayAnimKey == key))
        PlayDefaultAnim();
}

void RoleModel::PlayDefaultAnim()
{
    if (!SpriteAnim)
        return;
    FreshHangingPoints(SpriteAnim->DefaultName);
    SpriteAnim->PlayDefaultAnim();
}

void RoleModel::PlayModelAnim(const std::string& state)
{
    if (!state.empty() && Anim)
        Anim->Play(state);
}

void RoleModel::PlayBattleAnim(const std::string& spriteKey, const std::string& state)
{
    // Not awaited: the sprite movement returns to the default by itself.
    if (CheckCanPlayTarAnim(spriteKey))
        Forget(PlaySpriteAnim(spriteKey, true));
    else
        PlayModelAnim(state);
}

void RoleModel::PlayIdle(bool isFight)
{
    PlaySpriteAnim(isFight && CheckSpriteAnimExist("battle_idle") ? "battle_idle" : "idle", true, 1);
}

void RoleModel::PlayMove(const RoleMoveStateData& data)
{
    if (data.MoveType != ERoleMoveType::None)
        PlaySpriteAnim(data.MoveType == ERoleMoveType::Run ? "run" : "move", true, 1);
}

void RoleModel::PlayAttack()
{
    PlayModelAnim("Attack");
    PlaySpriteAnim("attack", false, 1);
}

Task<> RoleModel::PlayHit(std::string fx, ERolePointType point)
{
    PlayModelAnim("Hit");
    co_await PlayFx(std::move(fx), false, point);
    co_await Seconds(0.2f);
}

Task<> RoleModel::PlayDeath()
{
    PlaySpriteAnim("death", false, 1);
    PlayModelAnim("Death");
    if (Hud)
        Hud->Owner()->SetActive(false);
    PutFxAway();
    co_await Seconds(2);
}

Task<> RoleModel::PlayFear()
{
    PlayModelAnim("Fear");
    co_await Seconds(0.5f);
    PlayModelAnim("Idle");
}

void RoleModel::PlayRecover() { Forget(ShowRecovery()); }

Task<> RoleModel::ShowRecovery()
{
    auto pool = PoolResManager::HasInstance() ? PoolResManager::Instance()->Pool_FxRecover.Lock() : nullptr;
    auto fx = pool ? pool->Alloc(Trans_Center.Lock()) : nullptr;
    if (!fx)
        co_return;
    // The copy on the canvas is lit by nothing but its panel.
    for (auto& sprite : fx->Owner()->AllInChildren<SpriteRenderer>(true)) {
        if (IsCharactrerInfoModel)
            sprite->Material = nullptr;
        // Layer and order are set for both cases each time, as a pooled effect may have served the
        // other kind of figure before.
        sprite->Owner()->SetLayer(IsCharactrerInfoModel ? Layers::UI : Layers::Default);
        sprite->SetSortingLayer(IsCharactrerInfoModel ? "UI" : "Front");
        sprite->SortingOrder = IsCharactrerInfoModel ? 6 : 1;
    }
    // Gives the effect back even if the task is dropped during the wait. The references are weak
    // because pool or effect may be gone by then.
    struct Guard
    {
        Weak<FastPrefabPool> Pool;
        Weak<Transform> Fx;
        ~Guard()
        {
            if (Pool && Fx)
                Pool->Recycle(Fx.Lock());
        }
    } guard{pool, fx};
    co_await Seconds(0.5f);
}

bool RoleModel::CheckSpriteAnimExist(const std::string& key) const { return SpriteAnim && SpriteAnim->CheckExitAnim(key); }

bool RoleModel::CheckCanPlayTarAnim(const std::string& key) const { return CheckSpriteAnimExist(key); }
