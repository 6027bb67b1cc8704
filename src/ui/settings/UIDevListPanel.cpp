/*
 * Shows a list that rolls by itself, with two avatars that start anew when their buttons are
 * pressed. Open switches everything on and starts MoveContent, which moves the list a little in
 * each fixed step. It goes on until the end is reached, a touch sets IsStopPlay, or _opening tells
 * it that its opening is over.
 */
#include "ui/settings/UIDevListPanel.h"

#include "engine/data/Classes.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "services/InputListenerManager.h"
#include "services/OnTap.h"

REGISTER_CLASS(UIDevListPanel);

void UIDevListPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("Speed", Speed);
    f.Bind("Anim_Content", Anim_Content);
    BIND_ALL("Anim_Content/Avatar/", Anim_AvatarOne, Anim_AvatarTwo);
    f.Bind("Anim_Content/ScrollView_List", ScrollView_List);
    f.Bind("Anim_Content/ScrollView_List/Viewport/Trans_NameList", Trans_NameList);
    const std::string names =
        "Anim_Content/ScrollView_List/Viewport/Trans_NameList/Trans_Message/Trans_DesignContent/Text_Design/";
    BIND_ALL(names, Button_AvatarOne, Button_AvatarTwo);
    f.Bind("Anim_Content/Button_BackBtn", Button_BackBtn);
}

void UIDevListPanel::Initialize()
{
    OnTap(Button_BackBtn, this, &UIDevListPanel::Close);
    for (auto [button, avatar] :
         {std::pair(Button_AvatarOne, Anim_AvatarOne), std::pair(Button_AvatarTwo, Anim_AvatarTwo)}) {
        button->OnClick.RemoveAll();
        button->OnClick.Add([avatar] {
            // Coming again, they begin from the beginning.
            avatar->SetActive(false);
            avatar->SetActive(true);
        });
    }
    // Uninitialize takes this back, with the same object as the key.
    InputListenerManager::RegisterTouchDownEvent(Ref(this), [this] { IsStopPlay = true; });
}

void UIDevListPanel::Uninitialize() { InputListenerManager::UnRegisterTouchDownEvent(Ref(this)); }

void UIDevListPanel::Open()
{
    if (IsOpen)
        return;
    IsOpen = true;
    IsStopPlay = false;
    Anim_AvatarOne->SetActive(true);
    Anim_AvatarTwo->SetActive(true);
    Anim_Content->SetActive(true);
    // Laid out before the list is put at its top, since the scroll position depends on the height
    // of the content.
    Layout::Rebuild(Anim_Content.Lock());
    ScrollView_List->BeginAtTop();
    Forget(MoveContent());
}

Task<> UIDevListPanel::MoveContent()
{
    // Marks this run. After a quick Close and Open, the old loop finds its mark outdated and
    // stops; otherwise two loops would move the list at double speed.
    const uint32_t opening = _opening.Begin();
    while (_opening.Is(opening) && !IsStopPlay && ScrollView_List->NormalizedPosition().Y > 0) {
        // Speed is per second: 14 with a step of 0.02 seconds would be 0.28 units.
        Trans_NameList->SetPosition(Trans_NameList->Position() + Vec3(0, Speed * Time::FixedDelta, 0));
        co_await NextFixedStep();
    }
}

void UIDevListPanel::Close()
{
    if (!IsOpen)
        return;
    IsOpen = false;
    _opening.End();
    Anim_AvatarOne->SetActive(false);
    Anim_AvatarTwo->SetActive(false);
    Anim_Content->SetActive(false);
}
