#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "story/DialogBoxData.h"
#include "ui_explore/Kinds.h"

#include <array>

class Animator;
class Canvas;
class Image;
class RoleModel;
class Text;
class UIImageSwitch;

// What somebody says or feels, in a bubble over his head. It comes from PoolResManager::Pool_Dialog, and whatever it was
// about to do ends when it goes back there.
class UIDialogBoxElement final : public Component
{
public:
    bool IsActive = false;   // it hangs on somebody
    bool IsSpeaking = false; // words, not a feeling
    bool IsAsking = false;   // they stay until they are tapped away
    bool IsCheckClick = false;
    Weak<RoleModel> Model;
    std::vector<std::string> GroupArr; // the pages
    // Of words said aloud, and of thoughts.
    std::array<Color, 2> NameColors, TextColors;

    void Install(const Ref<Transform>& target, Vec3 offset);
    // Back to the pool.
    void UnInstall();
    Task<> ShowContent(Ref<RoleModel> model, HeadIconDialogData headIconData, DialogBoxData data);
    void ShowExpression(EExpression type);
    void ShowExpression(EExpression type, float time);
    // One of them stays until somebody taps.
    static bool IsAnyAsking();

    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void Clear();
    void KeepOnScreen();
    void ShowSpeaker(const HeadIconDialogData& head, bool isThought);
    Task<> ShowPage(std::string page, DialogBoxData data);
    Task<> Express(EExpression type, float time);

    Weak<Canvas> _canvas;
    Weak<Transform> _target;
    Vec3 _offsetPos;
    int _firstOrder = 0;

    Weak<SceneObject> Trans_Canvas, Trans_Dialog, Trans_DialogShowType, Trans_Seat, Trans_Name, Trans_Expression;
    Weak<UIImageSwitch> ImageSwitch_noheadbg, ImageSwitch_headbg, ImageSwitch_DialogCorner, ImageSwitch_NextStepTip,
        ImageSwitch_Divide, ImageSwitch_ExpressionBg, ImageSwitch_Expression;
    Weak<RectTransform> _words;
    Weak<Image> Image_head;
    Weak<Text> Text_Content_Base, Text_Content, Text_Name;
    Weak<Animator> Anim_Expression;
};
