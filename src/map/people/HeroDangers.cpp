/*
 * Deals with what can happen to the hero where he stands: things that cover him turn half
 * transparent, stealth ends at a walk, enemies' alert states advance, and a touched enemy starts a
 * battle. OnLate calls CheckShelterObj, FreshAlerts and CheckEnterBattle in this order in each
 * frame with an active room, and stops there if a battle began. EndStealth comes from HeroMove
 * instead. The battle check collects enemies around him first and changes nothing until one of
 * them is close enough.
 */
#include "battle/fight/FightCreateInfo.h"
#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/task/Time.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"

// --- What stands before him ---

static void Fade(const Ref<SceneObject>& shelter, float alpha)
{
    for (auto& sprite : shelter->AllInChildren<SpriteRenderer>(true))
        Tweens::Change(sprite, &SpriteRenderer::Color, sprite->Color.WithAlpha(alpha), 0.3f);
}

void HeroRoleModel::CheckShelterObj()
{
    // On another layer the list is left as it is: what was faded stays faded until he is back on
    // Base.
    if (SeekerLayer != ESeekerType::Base)
        return;
    static std::vector<Ref<Collider2D>> hits;
    Physics::OverlapCircle(Trans()->Position().Flat(), 0.1f, Layers::Mask("Shelter"), hits);
    // Those he has left go first. One that no longer exists matches no hit, so it is dropped
    // without a fade.
    std::erase_if(_shelters, [](auto& shelter) {
        const bool isPassed = std::ranges::none_of(hits, [&](auto& hit) { return hit->Owner() == shelter; });
        if (isPassed && shelter)
            Fade(shelter.Lock(), 1);
        return isPassed;
    });
    for (auto& hit : hits)
        if (auto shelter = hit->Owner(); std::ranges::find(_shelters, shelter) == _shelters.end()) {
            // Noted before the next hit is looked at, so an object with two colliders is faded
            // once.
            _shelters.push_back(shelter);
            Fade(shelter, 0.7f);
        }
    hits.clear();
}

// --- Who is after him ---

// Nobody sneaks at a walk. A disguise stays.
void HeroRoleModel::EndStealth()
{
    auto& hidden = GetRoleData()->ExploseStateData.HideState;
    if (!HasFlag(hidden, ERoleHideState::Stealth))
        return;
    hidden = WithoutFlag(hidden, ERoleHideState::Stealth);
    if (Model)
        Model->PlayIdle(false);
    ShowStealth();
}

// His model forgets it whenever it is switched on.
void HeroRoleModel::ShowStealth()
{
    if (Model)
        Model->PlayModelAnim(HasFlag(GetRoleData()->ExploseStateData.HideState, ERoleHideState::Stealth) ? "Hide" : "Idle");
}

// Also while the player reads or chooses: whoever was after him loses him, or goes on looking.
void HeroRoleModel::FreshAlerts()
{
    if (BattleHelper::IsInBattle() || BattleHelper::HeroInfo()->IsDeath())
        return;
    float& since = CurrentRecordData->CacheActionTime;
    since += Time::Delta();
    const float interval = BattleConfig::Instance()->AcionInterval;
    if (since < interval)
        return;
    // The rest is kept instead of set to 0, so no time is lost. With an interval of 0.5 and 1.2
    // gathered, 0.7 remains and the next frame runs another round.
    since -= interval;
    auto room = Room();
    // By index, because a state that starts here may change the list, which would break an
    // iterator.
    for (size_t i = 0; i < room->Npcs.size(); ++i)
        if (auto npc = room->Npcs[i].Lock())
            Forget(npc->FreshAlertState());
}

static bool IsAfter(const Ref<NpcRoleModel>& npc, const Ref<HeroRoleModel>& hero)
{
    // The empty reference is sorted out first: both callers may pass one.
    return npc && npc->NpcType == ENpcType::Enemey && npc->CurrentState == EAlertState::Alert &&
           npc->SeekerLayer == hero->SeekerLayer && npc->Owner()->IsActiveInTree() && npc->Role && !npc->Role->IsDeath() &&
           npc->CheckDetectionTarget(hero);
}

// Whose reach it is: the circle hangs on a part of the figure, and the figure on its owner.
static Ref<NpcRoleModel> OwnerOf(const Collider2D& reach)
{
    auto object = reach.Owner();
    // Three parents up from the collider's own object. A shorter chain ends in null, which IsAfter
    // refuses.
    for (int i = 0; i < 3 && object; ++i)
        object = object->Parent();
    if (!object)
        GameHelper::MyDebug("找寻上级节点出现错误" + reach.Name(), 4);
    return object ? object->Get<NpcRoleModel>() : nullptr;
}

// Touching one enemy brings all who are after him and not far.
bool HeroRoleModel::CheckEnterBattle()
{
    if (BattleHelper::IsInBattle() || BattleHelper::HeroInfo()->IsDeath())
        return false;
    Ref<HeroRoleModel> self(this);
    auto room = Room();
    // Asked before the physics query, which is spared as long as nobody in the room is after him.
    // IsEnableControl keeps battles from starting during a plot or under an open panel.
    if (std::ranges::none_of(room->Npcs, [&](auto& npc) { return IsAfter(npc.Lock(), self); }) || !IsEnableControl())
        return false;

    auto config = BattleConfig::Instance();
    const Vec3 place = Trans()->Position();
    std::vector<Ref<NpcRoleModel>> enemies;
    Ref<NpcRoleModel> nearest;
    float best = std::numeric_limits<float>::max();
    bool isTouched = false;
    // Two distances matter: everybody within EnemyAttractRange joins in, but only a touch,
    // measured below, sets the battle off.
    for (auto& hit : Physics::OverlapCircle(place.Flat(), config->EnemyAttractRange, Layers::Mask("BattleTrigger"))) {
        auto npc = OwnerOf(*hit);
        if (!IsAfter(npc, self) || npc->RoomKey != RoomKey)
            continue;
        const float distance = Distance(npc->Trans()->Position(), place);
        if (distance < best) {
            best = distance;
            nearest = npc;
        }
        auto circle = Cast<CircleCollider2D>(hit);
        // With a radius of 0.5 and a range of 0.3, an enemy at 0.7 touches him and one at 0.9
        // merely joins. A reach that isn't a circle can't touch, but its owner joins too.
        isTouched |= circle && distance < circle->Radius + config->EnemeyBattleRange;
        if (std::ranges::find(enemies, npc) == enemies.end())
            enemies.push_back(npc);
    }
    if (!isTouched)
        return false;

    // Never empty here, since a touch needs an enemy that passed the distance test above.
    BattleHelper::Record()->CurrentTriggerNode = nearest;
    std::vector<Ref<BattleNpcRole>> roles;
    for (auto& npc : enemies) {
        roles.push_back(npc->Role);
        npc->EnterAIState(EAlertState::Wait);
    }
    // Not awaited: the battle goes on by itself, and OnLate learns at once that it has to stop for
    // this frame.
    Forget(GameWorld::Instance()->EnterBattle(1, {BattleHelper::HeroInfo()}, std::move(roles), Make<BattleOverCheckData>(),
                                              true));
    return true;
}
