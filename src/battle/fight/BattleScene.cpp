/*
 * Puts the fighters' figures on the stage and keeps them in their places. Install takes both sides
 * from the running fight, gives each role a figure at the anchor of its slot and notes the slot's
 * offset in a table. UpdateRolePosition later combines these tables with the fight's slot maps to
 * slide the figures to where their roles now stand. ReplaceRoleModel exchanges a single figure
 * during the fight. Install has to come first, since a slot without a noted offset is passed over.
 */
#include "battle/fight/BattleScene.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Template.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "map/people/RoleModel.h"
#include "model/roles/RoleData.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"

REGISTER_CLASS(BattleScene);

FIELDS_OF(BattleScene, Component, Camera, TargetGroup, AllyPos, EnemyPos)

Task<> BattleScene::Install()
{
    auto fight = BattleHelper::FightContent();
    // UnInstall recycles the stage, so offsets from an earlier fight could still be here.
    AllyPositionTable.Clear();
    EnemyPositionTable.Clear();
    co_await SetRolePosition(fight->Allies, true);
    // A list of NPC roles doesn't convert to a list of roles as a whole, so it is built anew from
    // its elements.
    co_await SetRolePosition({fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end()}, false);
    SetCamera();
    Camera->AddLayer("Light");
    Camera->AddLayer("RoleBuff");
}

void BattleScene::UnInstall() { GameHelper::Recycle(Trans(), true); }

void BattleScene::SetCamera()
{
    // Without this the targets would add up each time the camera is set.
    TargetGroup->Clear();
    TargetGroup->Add(AllyPos.at(1), 1.6f, 0.5f);
    TargetGroup->Add(EnemyPos.at(1), 1.6f, 0.5f);
    // Beside the last ones the screen has their cards, also where it is narrow.
    constexpr float cards = 1.8f;
    TargetGroup->Add(AllyPos.at(2), 0, cards);
    TargetGroup->Add(EnemyPos.at(2), 0, cards);
}

// --- Figures ---

// The same as on the map, whatever the story has made of it. What lasts on him is shown by his states.
static Ref<RoleModel> CopyFromMap(const Ref<RoleModel>& look)
{
    auto copy = CopyOf(look->Owner());
    // Each effect's path below the original leads to its twin in the copy, and only the twin is
    // destroyed. Effects that are gone, or that have no twin, are passed over.
    for (auto& fx : look->FxList)
        if (auto shown = fx ? copy->Find(fx->Path(look->Owner())) : nullptr)
            shown->Destroy();
    return copy->Get<RoleModel>();
}

// The path is taken by value because the coroutine still needs it after the caller's text may be
// gone. The result is none if loading fails, and callers have to test for that.
static Task<Ref<RoleModel>> MakeFigure(std::string path, int32_t roleId)
{
    auto figure = std::make_shared<Ref<RoleModel>>();
    co_await GameHelper::Alloc<RoleModel>(path, [figure](Ref<RoleModel> copy) { *figure = std::move(copy); });
    if (!*figure)
        Log::Error("[Error]读取角色模型错误：" + ToText(roleId));
    co_return *figure;
}

static void Place(const Ref<RoleModel>& figure, const Ref<BattleRole>& role, const Ref<Transform>& anchor, Vec2 offset,
                  bool isAlly)
{
    // The inner turn is cleared, so the direction depends only on the whole figure, which is
    // turned by 180 degrees for enemies below.
    figure->Scale->SetLocalAngles({});
    GameHelper::RestTransform(figure->Trans(), anchor);
    figure->Trans()->SetLocalPosition({offset.X, offset.Y, 0});
    figure->Install(role, false);
    if (!isAlly)
        figure->Trans()->SetLocalAngles({0, 180, 0});
    // Not every figure has a fighting pose; those without it keep their own default.
    const bool canFight = figure->CheckSpriteAnimExist("battle_idle");
    if (canFight)
        figure->SpriteAnim->DefaultName = "battle_idle";
    figure->PlayIdle(canFight);
}

Task<> BattleScene::SetRolePosition(std::vector<Ref<BattleRole>> roles, bool isAlly)
{
    constexpr float offsets[] = {0.3f, -0.3f, 0.27f};
    const auto anchors = isAlly ? AllyPos : EnemyPos;
    auto& table = isAlly ? AllyPositionTable : EnemyPositionTable;
    // All three slots are gone through, so that an empty one has an offset for whoever moves there
    // later. Two roles stand at 0.3 and -0.3, while a single one stands right on its anchor.
    for (int32_t slot = 0; slot < 3; ++slot) {
        const Vec2 offset{0, roles.size() > 1 ? offsets[slot] : 0};
        if (slot < static_cast<int32_t>(roles.size())) {
            auto role = roles[slot];
            // A role with a figure on the map gets a copy of that; otherwise one is loaded by its
            // Res.
            auto onMap = role->Model.Lock();
            auto figure =
                onMap ? CopyFromMap(onMap) : co_await MakeFigure(RoleModel::PathOf(role->Data->Res), role->Data->Id);
            if (!figure)
                continue;
            Place(figure, role, anchors.at(slot).Lock(), offset, isAlly);
            // CopyFromMap has removed the effects from the copy, so the buffs have to show theirs
            // again.
            co_await role->Data->ReloadBuffFX();
        }
        table[slot] = offset;
    }
}

Task<> BattleScene::UpdateRolePosition()
{
    auto fight = BattleHelper::FightContent();
    auto moves = Sequence::Create();
    // These references are weak, since a figure may disappear while the moves are running.
    std::vector<Weak<RoleModel>> figures;
    for (bool isAlly : {true, false})
        for (auto& [slot, role] : isAlly ? fight->AlliesPos : fight->EnemiesPos) {
            // A slot may map to nobody.
            auto figure = role ? role->Model.Lock() : nullptr;
            auto* offset = (isAlly ? AllyPositionTable : EnemyPositionTable).Find(slot);
            // Whoever fights unseen has only the one on the map, and that one stays there.
            if (!figure || !offset || !figure->Owner()->IsBelow(Owner()))
                continue;
            // With the slot's anchor as its parent, the figure's goal is simply the noted offset.
            figure->Owner()->SetParent((isAlly ? AllyPos : EnemyPos).at(slot)->Owner(), true);
            const Vec3 goal{offset->X, offset->Y, 0};
            // Whoever is already in place gets no move. The others move together, so it takes half
            // a second however many they are.
            if (Distance(figure->Trans()->LocalPosition(), goal) > 1e-5f)
                moves->Join(
                    Tweens::Change(figure->Trans(), &Transform::LocalPosition, &Transform::SetLocalPosition, goal, 0.5f));
            // Figures that didn't move are listed too, so their displays are also brought into
            // line.
            figures.push_back(figure);
        }
    co_await Until([moves] { return !moves->IsRunning(); });
    for (auto& figure : figures)
        if (figure && figure->Hud)
            figure->Hud->FollowRolePos();
}

Task<> BattleScene::ReplaceRoleModel(Ref<BattleRole> role, std::string path)
{
    const bool isAlly = role && role->IsAlly();
    const auto& anchors = isAlly ? AllyPos : EnemyPos;
    // Whoever fights unseen has nothing to swap.
    if (!role || role->PositionInBattle < 0 || role->PositionInBattle >= static_cast<int32_t>(anchors.size()))
        co_return;
    auto anchor = anchors[role->PositionInBattle].Lock();
    // The new figure is loaded before the old one is touched: if that fails, the old one simply
    // stays.
    auto figure = co_await MakeFigure(std::move(path), role->Data->Id);
    if (!figure)
        co_return;
    // It stays hidden until the old one has had its time to die, or both would be seen at once.
    figure->Owner()->SetActive(false);
    auto old = role->Model.Lock();
    if (old)
        old->PlayModelAnim("Death");
    co_await Seconds(1.5f);
    // Without an old figure this stays zero, and the new one stands right on the anchor.
    Vec3 place;
    if (old) {
        // The place must be read before the old figure is recycled. The new one takes over its X
        // and Y, so it keeps the slot's offset.
        place = old->Trans()->LocalPosition();
        old->UnInstall();
        GameHelper::Recycle(old->Trans(), true);
    }
    Place(figure, role, anchor, place.Flat(), isAlly);
    figure->Owner()->SetActive(true);
    // The new figure shows nothing yet of the role's coma, so the tip is set one way or the other.
    if (role->CheckComaNeedConCheck())
        co_await figure->ShowComaTip();
    else
        figure->CloseComaTip();
}
