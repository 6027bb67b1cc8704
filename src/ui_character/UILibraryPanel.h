#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

class Button;
class FastPrefabPool;
class HeroRoleData;
class Image;
class RectTransform;
class RoleData;
class RoleLibraryData;
class ScrollView;
class Slider;
class Text;
class UIRoleCardElement;

// The investigators of the hall. Opened for a story, it leads one of them into it, or back to one of his saves.
class UILibraryPanel : public PrefabSingleton<UILibraryPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILibraryPanel/UILibraryPanel";

    std::vector<Weak<UIRoleCardElement>> RolesCards;
    Weak<UIRoleCardElement> SelectRoleCard;
    // The one who was chosen.
    Ref<HeroRoleData> CardData;
    bool IsOpen = false;
    // Opened to go on with a story.
    bool IsEnterSaveData = false;

    // With isEnterLib everybody is here; else those who may play the current story, or who have a save of it.
    virtual void Open(bool isEnterLib, bool IsContinue);
    virtual void Close();
    // From a page about one investigator, once that has closed. He is the chosen one then, if he is here.
    Task<> ComeBack(bool isContinue, Ref<RoleData> role);
    void FreshCards(bool isLoad, bool isEnterLib);
    void FreshSelectRoleMessage(const Ref<HeroRoleData>& role);
    void ActiveSliders();
    void ActivePanel(bool active);
    void EnterGame();

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    void ShowExperience(const std::vector<int32_t>& stories);
    static void Connect(const Weak<ScrollView>& view, const Weak<Slider>& slider);
    static void BeginAtTop(const Weak<ScrollView>& view, const Weak<RectTransform>& content, const Weak<Slider>& slider);
    void AddCard(const Ref<RoleLibraryData>& role, bool isElsewhere = false);
    void AddPlayers();
    void _ClearRoleCards();
    void Choose(const Ref<RoleData>& role);
    void ChooseNewcomer();
    void _OnMakeSureClick();
    void _OnRoleDetailClick();
    void Create();
    void Leave();
    void BeginAgain();

    Opening _return;
    Weak<FastPrefabPool> Pool_RolesLib;
    Weak<SceneObject> Anim_Content, Trans_CardMessage, Trans_NoExperience, Trans_NoCards;
    Weak<Image> Image_RoleHead;
    Weak<Text> Text_Name, Text_NameDetail, Text_Profession, Text_ProfessionDetail, Text_GenderDetail, Text_Experience;
    Weak<ScrollView> ScrollView_Experience, ScrollView_Cards;
    Weak<RectTransform> Rect_ExperienceContent, Rect_RolesContent;
    Weak<Slider> Slider_Experience, Slider_Roles;
    Weak<Button> Button_RoleDetails, Button_CreateRole, Button_MakeSureToUse, Button_Close;
};
