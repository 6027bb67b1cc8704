/*
 * Tries out a figure on its own: the fixture makes one from its prefab and a bare role beside it,
 * and Install joins the two before anything is checked. After that the animations, effects and
 * points of the figure are read directly, while helpers such as Seconds, Until and Finish let time
 * pass. What the figure starts runs over several frames, so a check that comes too early sees the
 * state before it.
 */
#include "core/objects/PoolResManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "tests/Panels.h"
#include "tests/map/Village.h"
#include "ui/UIRoot.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"

namespace {

class RoleModelTest : public Game
{
protected:
    RoleModelTest()
    {
        _look = Template::Load("Charator/Prefabs/Model_Tamsin")->Create();
        _model = _look->Get<RoleModel>();
        _role->IsHero = false;
        _role->Data = Make<NpcRoleData>();
    }
    // Counts what hangs on the head point alone. The comparisons with 0 rely on the prefab having
    // nothing of its own there.
    size_t Effects() { return _model->Trans_Head->Owner()->Children().size(); }

    Ref<SceneObject> _look;
    Ref<RoleModel> _model;
    Ref<BattleRole> _role = Make<BattleRole>();
};

TEST_F(RoleModelTest, WhatHangsOnAFigureFollowsItsMovements)
{
    _model->Install(_role, false);
    const float standing = _model->Trans_Head->LocalPosition().Y;
    const Vec3 front = _model->Trans_Front->LocalPosition();
    // The form with a count returns a number above 0 when the animation starts, and 0 when it is
    // running already or the key is unknown. In both of those cases the current animation stays as
    // it was.
    EXPECT_GT(_model->PlaySpriteAnim("death", false, 1), 0);
    EXPECT_LT(_model->Trans_Head->LocalPosition().Y, standing / 2);
    EXPECT_LT(_model->Collider->Size.Y, standing / 2);
    EXPECT_EQ(_model->Trans_Front->LocalPosition(), front);
    EXPECT_EQ(_model->PlaySpriteAnim("death", false, 1), 0) << "it plays already";
    EXPECT_EQ(_model->PlaySpriteAnim("dance", false, 1), 0);
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "death");
    _model->PlayIdle(true);
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "battle_idle");
    EXPECT_FLOAT_EQ(_model->Trans_Head->LocalPosition().Y, standing);
    // This form is a task. Once it is over, the figure has gone back to idle by itself.
    Finish(_model->PlaySpriteAnim("attack", true));
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "idle");
}

TEST_F(RoleModelTest, BlowsMayBeShortOrLong)
{
    _model->Install(_role, false);
    auto& all = _model->SpriteAnim->AnimationList;
    auto& blow = *std::ranges::find(all, "attack", &SpriteAnimationData::Key);
    // A longer interval stretches the blow, so that the death begins while the blow still runs.
    // Its late end must not put another animation over the death.
    blow.IntervalTime = 0.4f;
    _model->PlayBattleAnim("attack", "");
    Seconds(0.5f);
    Forget(_model->PlayDeath()); // the other one was quicker
    Seconds(2);
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "death");

    _model->PlayIdle(false);
    // blow refers into the figure's own list, so the change takes effect at once. Even a blow of a
    // single picture has to end and give way to idle.
    blow.Sprites.resize(1);
    Forget(_role->OnAttack(nullptr, 0));
    Seconds(1);
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "idle");
}

TEST_F(RoleModelTest, EffectsComeAndGo)
{
    _model->Install(_role, false);
    auto blow = _model->PlayFx("Prefabs/FXHit", false, ERolePointType::Head);
    // The effect needs some frames to appear, hence the wait before it is counted. As it doesn't
    // loop, it is gone when its task ends.
    Until([&] { return Effects() == 1; });
    Finish(std::move(blow));
    EXPECT_EQ(Effects(), 0u);
    for (int i = 0; i < 2; ++i)
        Finish(_model->PlayFx("Prefabs/FXDazzyTip", true, ERolePointType::Head));
    // Looping effects outlast their tasks. A part of the name is enough to remove one, and after
    // two starts one is left.
    _model->RemoveFx("Dazzy");
    EXPECT_EQ(Effects(), 1u);
    Finish(_model->ShowComaTip());
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "coma");
    _model->UnInstall();
    EXPECT_EQ(Effects(), 0u);
    EXPECT_EQ(_model->SpriteAnim->CurrentPlayAnimKey, "idle");
    EXPECT_FALSE(_model->Role);

    // It goes while one still plays.
    Forget(_model->PlayFx("Prefabs/FXHit", false, ERolePointType::Head));
    Frames(2);
    _look->Destroy();
    // Nothing is compared here: the forgotten task merely has to get through these two seconds
    // without its figure.
    Seconds(2);
}

TEST_F(RoleModelTest, TheCopyForThePanelLeavesTheRoleAlone)
{
    // Must come before Install, which hangs something below this root for the figure.
    Finish(UIRoot::CreateInstance());
    _model->Install(_role, false);
    auto copy = Template::Load("Charator/Prefabs/Model_Tamsin")->Create()->Get<RoleModel>();
    copy->Install(_role, true);
    // With true as second argument the copy knows the role, but the role keeps its first figure.
    // The two installs add one child each, 1 + 1 = 2, and both ways of leaving take theirs along.
    EXPECT_EQ(_role->Model, _model);
    EXPECT_EQ(copy->Role, _role);
    auto floats = UIRoot::Instance()->Trans_ChildElement->Owner();
    EXPECT_EQ(floats->Children().size(), 2u);
    copy->Owner()->Destroy();
    _model->UnInstall();
    EXPECT_EQ(floats->Children().size(), 0u);
}

TEST_F(RoleModelTest, ARecoveryFlashesAndIsOver)
{
    // The pool has to exist before PlayRecover. The children are counted beforehand because the
    // centre may hold some already, so the flash shows as one more.
    Finish(PoolResManager::CreateInstance());
    _model->Install(_role, false);
    const size_t before = _model->Trans_Center->Owner()->Children().size();
    _model->PlayRecover();
    EXPECT_EQ(_model->Trans_Center->Owner()->Children().size(), before + 1);
    Seconds(0.6f);
    EXPECT_EQ(_model->Trans_Center->Owner()->Children().size(), before);
}

} // namespace
