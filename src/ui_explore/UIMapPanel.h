#pragma once

#include "core/objects/PrefabSingleton.h"

class MapUnitElement;

// What the player sees while he walks about: his state, the stick, the menu.
class UIMapPanel : public PrefabSingleton<UIMapPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapPanel/UIMapPanel";

    bool IsOpen = false;
    // While false it comes and goes by itself with the map.
    bool IsNoAuto = false;
    bool IsCanSwitchMoveType = true;
    // The stick, and the room for it.
    Weak<SceneObject> Trans_JoyStick;
    Weak<SceneObject> Trans_StickArea;

    virtual void SetActive(bool isActive);
    virtual void SetHide(bool isHide);
    virtual void FreshView();
    virtual void UpdataHeroInfoDisPlay();
    virtual void UpdataHeroHpDisplay();
    virtual void UpdataHeroLifeState();
    virtual void UpdataHeroBuffList();
    virtual void UpdataMoveTypeBtn();
    virtual void SetJoyStickHide(bool isActive);
    // Whether the little tips of the state may open.
    virtual bool CheckShowTipsInfo();
    virtual Task<> ShowExploseTip(std::string des);
    virtual void OnVisualRoomClick(const Ref<MapUnitElement>& element);
    virtual void ActiveInfoDisplay(bool active);
    virtual void ActiveButtonMenu(bool active);
};
