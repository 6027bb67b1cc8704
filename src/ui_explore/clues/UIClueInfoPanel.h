/*
 * Declares the single page on which a hero's clues are listed, either as one flat list or in
 * groups under a string key. The menu of the map calls Open with the hero's data and Close when
 * another page takes over or the menu shuts. What was read from the hero is held in the two record
 * containers, apart from the buttons that show it.
 */
#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/OrderedMap.h"
#include "model/records/RecordSignConfig.h"
#include "ui_explore/clues/ClueElements.h"

class Button;
class FastPrefabPool;
class HeroRoleData;
class RectTransform;
class ScrollView;
class Text;

// What the investigator has found out: clues that are open, and those that were settled, by stage.
class UIClueInfoPanel : public PrefabSingleton<UIClueInfoPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIClueInfoPanel/UIClueInfoPanel";

    enum class EPanelType { None, Conduct, End };

    bool IsOpen = false;
    // Of labels on dark and on light ground.
    Color WhiteUseColor, BlackUseColor;

    virtual void Open(const Ref<HeroRoleData>& roleData);
    virtual void Close();
    void OnClickClueBtn(const TrackClueConfig& clueData, const Ref<UIClueBtnElement>& clueElement);
    void OnClickShowStageInfo(const std::string& stageName, const Ref<UIStageBtnElement>& stageEle);
    void OnClickCloseStageInfo();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void SlideIn();
    void ReadClues(const HeroRoleData& hero);
    void Show(EPanelType type);
    void ShowList();
    void ShowStages();
    void ClearText();
    void ClearDisplay();
    Ref<UIClueBtnElement> AddClue(const TrackClueConfig& clue, UIClueBtnElement::EClueBtnType type);

    // Held by value, so the page has its own copies of these configs.
    std::vector<TrackClueConfig> _conductRecord;
    OrderedMap<std::string, std::vector<TrackClueConfig>> _endRecordDict;
    // Weak, as are the two selections below: a list entry doesn't keep its button alive, so it has
    // to be tested or locked before use.
    std::vector<Weak<UIClueBtnElement>> _clueElements;
    std::vector<Weak<UIStageBtnElement>> _stageElements;
    // None until a list has been chosen.
    EPanelType _eType = EPanelType::None;
    Weak<UIClueBtnElement> _selectClue;
    Weak<UIStageBtnElement> _selectStage;
    Vec2 _areaStart;

    Weak<FastPrefabPool> Pool_ClueBtn, Pool_StageBtn;
    Weak<SceneObject> Anim_Content, Trans_RightPanelLeft, Trans_RightPanelRight, Trans_TarTrs, Trans_NonePanel,
        Image_TitleBg, Image_DecBg;
    Weak<RectTransform> Trans_ClueNames, Trans_ClueDec, Trans_AreaName;
    Weak<ScrollView> _list, ScrollView_DecView;
    Weak<Button> Button_BgBtn, Button_ConductBtn, Button_EndBtn;
    Weak<Text> Text_ConductText, Text_EndText, Text_NameText, Text_DecText, Text_TarText, Text_NoneText;
};
