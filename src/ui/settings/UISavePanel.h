#pragma once

#include "core/objects/PrefabSingleton.h"
#include "ui/Kinds.h"

class Animator;
class Button;
class FastPrefabPool;
class PlayerSaveRecord;
class SaveData;
class Text;
class UISaveButtonElement;
class UISaveDataElement;

// The saves of the current investigator. While a story runs, it can be saved here as well.
class UISavePanel : public PrefabSingleton<UISavePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISavePanel/UISavePanel";

    bool IsOpen = false;
    // What was chosen last; none for a new one.
    Ref<SaveData> SelectData;

    virtual void Open();
    virtual void Close();
    virtual void FreshSaveRecord();
    // Until the mark of an automatic save has come or gone.
    virtual Task<> SetActiveAutoSaveTip(bool isActive);

    // For the rows.
    void OnClickSaveDataElement(const Ref<UISaveDataElement>& element);
    void OnClickButtonElement(const Ref<UISaveButtonElement>& element);
    void AddSave();
    void ActiveToggles(bool active);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void ResetSelectState();
    void AddRow(const Ref<SaveData>& data);
    void AddButton(ESavePanelButtonState state);
    void Ask(ESavePanelButtonState state);
    void LoadEvent();
    Task<> SaveEvent();
    void DeleteEvent();

    bool _isReplacing = false; // the automatic save
    std::vector<Weak<UISaveDataElement>> _cacheSaveDatas;
    std::vector<Weak<UISaveButtonElement>> _cacheSaveButtons;
    Weak<FastPrefabPool> Pool_SaveInfo, Pool_Buttons;
    Weak<SceneObject> Anim_Content, Trans_Buttons, Trans_Empty;
    Weak<Text> Text_Title;
    Weak<Button> Button_Close;
    Weak<Animator> Anim_Tip;
};
