#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/draw/Sprite.h"
#include "ui/widgets/Turns.h"

class Animator;
class Button;
class ChangeInfoData;
class FastPrefabPool;
class Image;
class Text;
class UIRoleChangeElement;

// Tells how a role has changed, one message after another.
class UIRoleChangeInfoTipPanel : public PrefabSingleton<UIRoleChangeInfoTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIRoleChangeInfoTipPanel/UIRoleChangeInfoTipPanel";

    bool IsOpen = false;

    // Until the player has read it. While a story is told on the dark screen nobody waits for it: that may be what has
    // changed him, and the message comes when it is over.
    virtual Task<> Open(Ref<ChangeInfoData> showData, bool isSetCanvasOrder);
    // That one item was gained.
    virtual Task<> OpenOnceDefaultItemChange(int32_t itemId);
    // Takes away what is shown. What waits comes after it.
    virtual void Close();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Task<> ShowInTurn(Ref<ChangeInfoData> message, bool isOnTop);
    Task<> Show(Ref<ChangeInfoData> message, bool isOnTop);
    // True if the lines are not worth telling after them.
    Task<bool> ShowMasks(std::vector<int32_t> masks);
    Task<> ListRows(Ref<ChangeInfoData> message);
    Task<> Hide();

    // Seconds in which the screen's colour comes, and goes.
    float ShowFxTime = 0.25f, HideFxTime = 0.6f;
    Ref<Sprite> SanMaskTwo, BloodMaskTwo;

    Weak<FastPrefabPool> Pool_ChangeItem;
    Weak<SceneObject> Trans_MaskPanel, Image_DownTips, Text_ContiueText;
    Weak<Image> Image_MaskImg, Image_PanelBg;
    Weak<Animator> Anim_Content;
    Weak<Button> Button_CloseBtn;
    // For a few lines, and for many.
    Weak<SceneObject> ScrollView_CenterScroll, ScrollView_AutoScroll;
    Weak<Transform> Trans_FixedContent, Trans_AutoContent;
    Weak<RectTransform> Trans_leftTrs;
    Weak<Text> Text_ChangeNameText;

    Turns _turns;
    std::vector<Ref<UIRoleChangeElement>> _elements;
    bool _canTouch = false;
    bool _isDismissed = false;
    int _defaultOrder = 0;
};
