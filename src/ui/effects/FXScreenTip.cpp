/*
 * Takes a screen effect from the pool, plays it for AnimLenth seconds and gives it back. Show can
 * let its caller go on earlier, after DelayLenth.
 */
#include "ui/effects/FXScreenTip.h"

#include "core/objects/GamePoolManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "ui/UIRoot.h"

REGISTER_CLASS(FXScreenTip);

Task<> FXScreenTip::Show(std::string path, bool isUnBlock)
{
    // The slot is shared with the callback, so it lives as long as either needs it.
    auto copy = std::make_shared<Ref<SceneObject>>();
    co_await GameHelper::Alloc<SceneObject>(path, [copy](Ref<SceneObject> made) { *copy = made; });
    auto effect = *copy ? (*copy)->Get<FXScreenTip>() : nullptr;
    if (*copy && !effect) {
        Log::Error(path + " is no effect for the screen, which has an FXScreenTip");
        // Nobody else holds this object, so it goes back here or stays out of the pool.
        GameHelper::Recycle((*copy)->Trans());
    }
    if (!effect)
        co_return;
    auto played = effect->Play();
    if (isUnBlock)
        co_await Seconds(effect->DelayLenth);
    else
        co_await played;
}

Task<> FXScreenTip::Play()
{
    co_await Seconds(AnimLenth);
    UnInstall();
}

void FXScreenTip::OnCreated()
{
    // The -1 keeps the sorting order authored in the prefab.
    if (UIRoot::HasInstance())
        UIRoot::SetCanvas(Owner(), -1);
}

void FXScreenTip::UnInstall() { GameHelper::Recycle(Trans()); }

FIELDS_OF(FXScreenTip, Component, DelayLenth, AnimLenth)
