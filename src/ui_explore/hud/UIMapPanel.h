#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "ui_explore/Kinds.h"

#include <array>

class Animator;
class Button;
class FastPrefabPool;
class Graphic;
class JoyStickControler;
class MapUnitElement;
class Text;
class UIBuffIconElement;
class UIEnergyBarCtrl;
class UIImageSwitch;

// What the player sees while he walks about: his state, the stick, the menu.
class UIMapPanel : public PrefabSingleton<UIMapPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapPanel/UIMapPanel";

    // In a scene of the story only the picture counts.
    enum class Type { None, Main, Plot };

    MainPageType CurrentPageType = MainPageType::None;
    Type CurrentType = Type::None;
    bool IsOpen = false;
    // While false it comes and goes by itself with the map.
    bool IsNoAuto = false;
    bool IsCanSwitchMoveType = true;
    // The stick, and the room for it.
    Weak<SceneObject> Trans_JoyStick;
    Weak<SceneObject> Trans_StickArea;
    Weak<JoyStickControler> JoySitck;
    // Between walking and running.
    Weak<Button> Button_SwitchMove;
    Weak<UIImageSwitch> MoveTypeImg;
    Weak<UIEnergyBarCtrl> EnergyBarCtrl;

    virtual void SetActive(bool isActive);
    virtual void SetHide(bool isHide);
    virtual void SetAutoActive(bool flag) { IsNoAuto = flag; }
    virtual void SwitchPanel(Type tp);
    virtual void SetJoyStickHide(bool isActive);
    virtual Task<> ShowExploseTip(std::string des);
    // In a room that is only looked at, a tap is as good as a visit.
    virtual void OnVisualRoomClick(const Ref<MapUnitElement>& element);

    // --- The investigator's state ---

    virtual void FreshView();
    virtual void UpdataHeroInfoDisPlay();
    virtual void UpdataHeroHpDisplay();
    virtual void UpdataHeroLifeState();
    virtual void UpdataHeroBuffList();
    virtual void UpdataMoveTypeBtn();
    // Whether the little tips of the state may open.
    virtual bool CheckShowTipsInfo();
    virtual void ActiveInfoDisplay(bool active);

    // --- The menu with his papers (MapMenu.cpp) ---

    virtual void RefreshButtonMenuState(MainPageType type);
    // The papers are put away.
    void CloseMenu();
    virtual void ActiveButtonMenu(bool active);

    void Initialize() override;
    void Uninitialize() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    // A value of his, and what it is called. The life state has no title of its own.
    struct Token
    {
        const char *Title, *Des;
        Vec3 Offset;
        Weak<SceneObject> Icon{};
    };
    struct Page
    {
        Weak<Button> Opener;
        Weak<SceneObject> Deselect, Select;
        Weak<Text> Label;
    };

    bool IsActivePanel() const;
    bool IsShowMainPanel() const;
    void ListenToTokens();
    void ShowTip(const Token& token);
    void SwitchMoveType();

    void DescribeMenu(Fields& f);
    void ListenToMenu();
    void OpenPage(MainPageType type);

    Weak<Animator> Anim_Content, Anim_Round, Anim_ButtonMenu;
    Opening _banner;
    Weak<SceneObject> Trans_InfoDisplay, Image_IconArrow;
    Weak<Text> Text_RoundTip, Text_BloodCount, Text_GoldText, Text_BulletCount, Text_PowerCount, Text_LuckCount;
    Weak<UIImageSwitch> _stateSwitch;
    Weak<FastPrefabPool> Pool_BuffIcon;
    std::vector<Weak<UIBuffIconElement>> _buffIcons;
    std::array<Token, 5> _tokens;
    uint32_t _shownHp = 0, _shownMaxHp = 0;

    Weak<Button> Button_OpenMenu, Button_CloseMenu;
    std::array<Page, 3> _pages; // in the order of MainPageType
};
