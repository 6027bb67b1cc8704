#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

class Animator;
class Button;
class FastPrefabPool;
class RectTransform;
class ScrollView;
class Text;
class Toggle;
class UIContactElement;

// What a story is about, and the way into it.
class UIModuleDetailsPanel : public PrefabSingleton<UIModuleDetailsPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIModuleDetailsPanel/UIModuleDetailsPanel";

    bool IsOpen = false;
    // The screens of the investigators lead back here instead of to the hall.
    bool IsBackTo = false;
    std::vector<Weak<UIContactElement>> ListContacts;
    // The reader has seen the end of this page.
    bool IsBottom = false;

    virtual void Open();
    virtual void Close();
    // Shows the choice of stories again with this panel over it, or closes both.
    virtual void ActiveModuleDetailChoose(bool active);
    // 1: what is known, 2: who asks for help, 3: what will help.
    Task<> TurnThePage(int32_t page);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void _FreshRightMessage(int32_t page);
    void ShowText(const std::string& titleKey, const std::string& textKey, const std::string& emptyKey);
    void _FreshContact();
    void ShowEmpty(const std::string& key);
    void _ActiveLoopArrow(int32_t page);
    void OnScroll(Vec2 position);
    void _RePage();
    void _ActiveLoadButton();
    void _EnterLibrary(bool IsLoad);
    void Return();

    int32_t _CurrentPage = 1;
    Weak<Animator> Anim_Content, Anim_BG;
    Weak<Toggle> Toggle_BG, Toggle_Contacts, Toggle_Skill;
    Weak<SceneObject> Trans_SelectBG, Trans_SelectContacts, Trans_SelectSkill;
    Weak<SceneObject> Trans_Right, Trans_Des, Trans_Contacts, Trans_Arrow, Trans_Empty, Trans_NoMap;
    Weak<ScrollView> ScrollView_Des, ScrollView_Contacts;
    Weak<RectTransform> Rect_DesContent, Rect_ContactsContent;
    Weak<Text> Text_Title, Text_Des, Text_Empty;
    Weak<Button> Button_Return, Button_New, Button_Continue;
    Weak<FastPrefabPool> Pool_Contacts;
    Opening _turning; // the page that was asked for last wins
};
