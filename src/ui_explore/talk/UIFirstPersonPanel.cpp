/*
 * Puts one prefab at a time into a content node and takes it away again. ShowPanel creates it and
 * keeps its UIFirstShowElement in CurrentShowElement, which PlayBgm reads for the music and
 * RemoveView empties. The element moves and animates its own view on request, and its tasks last
 * as long as the time they are given.
 */
#include "ui_explore/talk/UIFirstPersonPanel.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "services/AudioManager.h"

REGISTER_CLASS(UIFirstShowElement);
REGISTER_CLASS(UIFirstPersonPanel);

void UIFirstShowElement::OnCreated()
{
    if (!MoveNodes.empty())
        Trans_Move->SetPosition(MoveNodes.front()->Position());
}

Task<> UIFirstShowElement::SwitchPos(int32_t index, float time)
{
    // An index outside MoveNodes returns at once, without waiting the time.
    if (index < 0 || index >= static_cast<int32_t>(MoveNodes.size()))
        co_return;
    // The move is started, not awaited; the wait below holds the caller for the same time.
    Tweens::Change(Trans_Move.Lock(), &Transform::Position, &Transform::SetPosition, MoveNodes[index]->Position(), time);
    co_await Seconds(time);
}

Task<> UIFirstShowElement::EnterAnim(std::string name, float time)
{
    Anim->Play(name);
    co_await Seconds(time);
}

FIELDS_OF(UIFirstShowElement, Component, BGM, Anim, Trans_Move, MoveNodes)

void UIFirstPersonPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Trans_Content", Trans_Content);
}

void UIFirstPersonPanel::Initialize() { Anim_Content->SetActive(false); }

Task<> UIFirstPersonPanel::ShowPanel(Ref<Template> res)
{
    RemoveView(); // the map doesn't show between two of them
    auto view = res ? res->Create(Trans_Content.Lock()) : nullptr;
    CurrentShowElement = view ? view->Get<UIFirstShowElement>() : nullptr;
    // RemoveView reaches a view through its element, so one created without that element has to be
    // destroyed here.
    if (!CurrentShowElement) {
        if (view)
            view->Destroy();
        co_return co_await ClosePanel();
    }
    GameHelper::RestTransform(view->Trans(), Trans_Content->Trans());
    Anim_Content->SetActive(true);
    IsOpen = true;
}

void UIFirstPersonPanel::RemoveView()
{
    // The field is emptied before the view goes, so a second call finds nothing to destroy.
    if (auto view = std::exchange(CurrentShowElement, nullptr).Lock())
        view->Owner()->Destroy();
}

Task<> UIFirstPersonPanel::ClosePanel()
{
    RemoveView();
    Anim_Content->SetActive(false);
    IsOpen = false;
    return {};
}

void UIFirstPersonPanel::PlayBgm()
{
    if (auto audio = AudioManager::Existing(); CurrentShowElement && CurrentShowElement->BGM && audio)
        audio->SetBgmFadeInOut(CurrentShowElement->BGM, 1);
}
