#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"

class Text;

// A title and a few words at a place in the world, until somebody taps beside them.
class UIFollowTipPanel : public PrefabSingleton<UIFollowTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIFollowTipPanel/UIFollowTipPanel";

    // What it stays with; none: where it is.
    Weak<SceneObject> Follow;
    Vec3 FollowPos;

    // The texts are shown as they are.
    virtual void ShowInfo(Vec3 pos, Vec2 pivot, const std::string& title, const std::string& des);
    virtual void Close();

    void Initialize() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Anim_Content, Image_Mask, Rect_ShowInfo;
    Weak<RectTransform> Rect_Content;
    Weak<Text> Text_Title, Text_Des;
};
