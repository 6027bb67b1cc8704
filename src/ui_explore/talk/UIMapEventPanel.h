#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

class Animator;
class BranchContent;
class Image;
class MapUnitElement;
class OptionData;
class ScrollView;
class ShowContent;
class TabButtons;
class Text;
class VirtualCamera;
enum class ESpeakerRole;

// Dialogues: somebody on a sheet of parchment says a few lines, waits for a tap, and lets the player choose.
class UIMapEventPanel : public PrefabSingleton<UIMapEventPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapEventPanel/UIMapEventPanel";

    bool IsOpen = false;
    Ref<BranchContent> TriggerBranch;
    // Somebody has tapped to go on.
    bool IsNextStep = false;
    // The answer that was taken on the panel itself.
    Ref<OptionData> CurrentOptData;

    // Until the first page is done, with all that follow it by themselves. Its questions are those of the unit, else of
    // the one whose script runs.
    virtual Task<> Open(Ref<BranchContent> branch, Ref<MapUnitElement> unit = nullptr);
    virtual Task<> ShowSessionContent(std::string contentId);
    virtual Task<> ShowSessionContent(Ref<ShowContent> content);
    // One text. No page: nobody speaks it.
    virtual Task<> ShowDialogContent(Ref<ShowContent> content, bool isScreenTip, std::string des);
    virtual void RegisterOptButton(int index, const Ref<OptionData>& optData);
    // A key. Who speaks from now on, except on pages that have a name of their own.
    virtual void SetContentName(const std::string& name);
    // Hide the panel and bring it back, while the dialogue goes on.
    virtual Task<> OpenAnim();
    virtual Task<> CloseAnim();
    // Also while it comes or goes.
    bool IsShown() const;
    // He has to read or to answer what stands there. Else it waits for a step.
    bool IsAsking() const { return IsOpen && _opening.Is(_asking); }
    // How often it has waited for the player, who reads or answers.
    uint32_t Waits() const { return _waits; }
    virtual Task<> Close();
    // Says the text once more.
    void TestButton();

    // What is shown at once: of documents each part, of speech two lines.
    static std::vector<std::string> Groups(const std::string& text, bool isScreenTip);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void ClearPage(const BranchContent& branch);
    void ShowSpeaker(const BranchContent& branch);
    void ShowName(const std::string& name);
    void ShowPage(const ShowContent& page);
    Task<bool> ShowGroup(std::string text, bool isScreenTip, ESpeakerRole speaker, uint32_t opening);
    Task<> OfferChoices(Ref<ShowContent> page, Ref<MapUnitElement> unit, uint32_t opening);
    Task<> _ShowOrginOption(Ref<ShowContent> page, Ref<MapUnitElement> unit, uint32_t opening);
    Task<> EndWithScript(uint32_t opening, uint32_t page);
    Task<> Follow(Ref<Transform> target);
    void LiftRoom();
    void LowerRoom();
    void ReturnObjects();

    Weak<Animator> Anim_Content, Anim_TextDes, Anim_DialogTip;
    Weak<Image> Image_SceneBg, Image_CharaBust, Image_TrackBust, Image_TriggerSelect;
    Weak<SceneObject> Trans_SceneBg, Trans_CharaBustPrefab, Trans_TrackBust, Trans_TrackText, Trans_ContentName;
    Weak<ScrollView> ScrollView_Track;
    Weak<Text> Text_TrackContent, Text_ContentName, Text_Des;
    Weak<TabButtons> TabButtons_SelectBox;

    Weak<MapUnitElement> _cacheTrigger;
    Weak<VirtualCamera> _lifted;
    Weak<SceneObject> _cacheCharaObj, _cacheSceneBg;
    Opening _opening, _shown; // of the dialogue, and of the panel, which may hide meanwhile
    uint32_t _pages = 0;      // counts them
    uint32_t _waits = 0;
    uint32_t _asking = 0;   // the opening that waits for him
    std::string _name;      // who speaks
    Ref<ShowContent> _said; // the page whose words stand there
};
