#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"
#include "services/InputListenerManager.h"

class Canvas;
class GoldData;
class Image;
class ItemData;
class Text;

// A few words about what is pressed right now. While it is open, opening it again only moves it.
class UIDetailedTipPanel : public PrefabSingleton<UIDetailedTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDetailedTipPanel/UIDetailedTipPanel";

    bool IsOpen = false;

    virtual void Open(const std::string& des, Vec3 pos, const std::string& nameStr);
    virtual void Open(const Ref<GoldData>& gold, Vec3 pos);
    virtual void Open(int bulletCount, Vec3 pos);
    virtual void Open(const Ref<ItemData>& item, Vec3 pos);
    // With setBgPivot it hangs below the place, else it stands left of it.
    virtual void Open(Vec3 pos, const std::string& des, const std::string& nameStr, bool setBgPivot);
    virtual void Close();
    // As long as the player holds the target. The place is asked for when he presses it.
    static void OpenOnPress(const Ref<SceneObject>& target, InputListenerManager::PriorityType priority,
                            const std::string& des, const std::string& nameStr, std::function<Vec3()> pos);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void Show(const std::string& des, const std::string& nameStr);
    void KeepOnScreen();

    Weak<SceneObject> Trans_Content;
    Weak<Image> Image_BG, Image_NameLine;
    Weak<Text> Text_NameTitle, Text_NameContent;
    Weak<Canvas> _panelCanvas;
    Vec2 _originPos;
    int _defaultOrder = 0;
};
