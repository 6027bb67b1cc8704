/*
 * Shows a small titled tip and keeps it in place. ShowInfo fills and reveals it, OnLate puts it at
 * the followed object or the fixed point in each late update, and Close or a tap on the mask hides
 * it.
 */
#include "ui_explore/hud/UIFollowTipPanel.h"

#include "engine/data/Classes.h"
#include "engine/ui/Text.h"
#include "services/InputListenerManager.h"

REGISTER_CLASS(UIFollowTipPanel);

void UIFollowTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    BIND_ALL("Anim_Content/", Image_Mask, Rect_Content);
    f.Bind("Anim_Content/Rect_Content/BG/Text_Title", Text_Title);
    f.Bind("Anim_Content/Rect_Content/Rect_ShowInfo", Rect_ShowInfo);
    f.Bind("Anim_Content/Rect_Content/Rect_ShowInfo/Text_Des", Text_Des);
}

void UIFollowTipPanel::Initialize()
{
    Anim_Content->SetActive(false);
    InputListenerManager::RegisterInputEvent(Image_Mask.Lock(),
                                             {.ClickCallBack = [self = Weak<UIFollowTipPanel>(this)] { self->Close(); }},
                                             InputListenerManager::UITigger);
}

void UIFollowTipPanel::ShowInfo(Vec3 pos, Vec2 pivot, const std::string& title, const std::string& des)
{
    // Drops the target of the tip before, so a caller who wants this one to follow something must
    // set Follow after ShowInfo.
    Follow = nullptr;
    FollowPos = pos;
    Text_Title->SetContent(title);
    Text_Des->SetContent(des);
    Rect_Content->SetPivot(pivot);
    Rect_ShowInfo->SetActive(true);
    Anim_Content->SetActive(true);
}

// Once the followed object is gone, the weak reference is empty and FollowPos counts again.
void UIFollowTipPanel::OnLate() { Rect_Content->SetPosition(Follow ? Follow->Trans()->Position() : FollowPos); }

void UIFollowTipPanel::Close()
{
    Follow = nullptr;
    Rect_ShowInfo->SetActive(false);
    Anim_Content->SetActive(false);
}
