/*
 * Drives sprites and their animations from small components: a scale taken from a rectangle, a
 * shared opacity, an animation at the start, and a viewer for role models. The first two work anew
 * in OnLate, so a changed size or alpha arrives without a call. The viewer goes step by step:
 * FreshAnimPrefab fills the lists, OnChangeRoleModel creates the model named by TarModelName and
 * takes over its animation names, and PlayAnim plays LookAnim on it.
 */
#include "ui/widgets/SpriteWidgets.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Folders.h"
#include "engine/motion/Animator.h"
#include "map/people/RoleModel.h"
#include "ui/widgets/PlaySpriteAnimation.h"

#include <filesystem>

REGISTER_CLASS(SpriteAdjustRectTransform);
REGISTER_CLASS(SpriteGroupAlpha);
REGISTER_CLASS(FXGroupSpriteAlpha);
REGISTER_CLASS(PlayerAnim);
REGISTER_CLASS(LookAnimTools);

void SpriteAdjustRectTransform::OnLate()
{
    // With a width of 200, a height of 100 and a factor of 0.01 the scale becomes 2 by 1.
    if (Rect_Target)
        Trans()->SetLocalScale({Rect_Target->Width() * ScaleFactor, Rect_Target->Height() * ScaleFactor, 0});
}

FIELDS_OF(SpriteAdjustRectTransform, Component, Rect_Target, ScaleFactor)

void SpriteGroupAlpha::FreshSprite()
{
    // The search is repeated while the list is empty; the exchange comes first, so the flag is
    // cleared either way.
    if (std::exchange(_isNeedFresh, false) || _renders.empty()) {
        auto found = Owner()->AllInChildren<SpriteRenderer>(true);
        _renders.assign(found.begin(), found.end());
    }
    for (auto& renderer : _renders)
        if (renderer)
            renderer->Color.A = Alpha;
}

FIELDS_OF(SpriteGroupAlpha, Component, Alpha)

void PlayerAnim::OnStarted()
{
    if (Anim)
        Anim->Play(AnimName);
    if (SpriteAnim)
        SpriteAnim->Play(AnimName, IsLoop, 1);
}

FIELDS_OF(PlayerAnim, Component, Anim, SpriteAnim, IsLoop, AnimName)

void LookAnimTools::OnStarted()
{
    _isStartGame = true;
    PlayAnim();
}

void LookAnimTools::PlayAnim()
{
    auto player = _isStartGame && _curShowModel ? _curShowModel->GetInChildren<PlaySpriteAnimation>() : nullptr;
    if (player)
        player->Play(LookAnim, IsLoop, 1);
}

void LookAnimTools::FreshAnimPrefab()
{
    Animitons.clear();
    TarKeys.clear();
    std::error_code failure;
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception, and is reported below.
    for (auto& file : std::filesystem::directory_iterator(Folders::Content(RoleModel::PathOf("")), failure))
        if (auto model = Template::Load(RoleModel::PathOf(file.path().stem().string()))) {
            Animitons.push_back(model);
            TarKeys.push_back(model->Name());
        }
    if (failure)
        GameHelper::MyDebug("无法load", 3);
}

void LookAnimTools::OnChangeRoleModel()
{
    auto chosen = std::ranges::find_if(Animitons, [&](auto& model) { return model->Name() == TarModelName; });
    if (chosen == Animitons.end())
        return GameHelper::MyDebug("没有人物模型", 4);
    // Removes the model shown before; a name that isn't found has returned above and leaves it
    // standing.
    OnDestroyed();
    _curShowModel = (*chosen)->Create(Owner());
    auto player = _curShowModel ? _curShowModel->GetInChildren<PlaySpriteAnimation>() : nullptr;
    if (!player || player->AnimationList.empty())
        return;
    AnimNames.clear();
    for (auto& animation : player->AnimationList)
        AnimNames.push_back(animation.Key);
    LookAnim = AnimNames.front();
}

void LookAnimTools::OnDestroyed()
{
    if (_curShowModel)
        _curShowModel->Destroy();
}

FIELDS_OF(LookAnimTools, Component, TarModelName, LookAnim, IsLoop)
