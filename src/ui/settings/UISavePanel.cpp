/*
 * Lists the saves of the current role as pooled rows and offers pooled buttons for the chosen one.
 * A tap on a row sets SelectData and lets ActiveToggles build the buttons; a tap on a button goes
 * through Ask, which as a rule puts a question first, to LoadEvent, SaveEvent or DeleteEvent.
 * These read SelectData when they run, not when the button was made. Rows and buttons are also
 * kept in two caches, so that they can go back to their pools before new ones are taken.
 */
#include "ui/settings/UISavePanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/task/Busy.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/settings/UISaveElements.h"

REGISTER_CLASS(UISavePanel);

namespace {

constexpr float TipSeconds = 1;

Ref<PlayerSaveRecord> CurrentSaves()
{
    // Looked up anew on each call, since the current role can change during a wait. The callers
    // allow for null.
    return SaveManager::Instance()->GetPlayerSaveInfo(HallWorld::Instance()->CurrentRoleKey);
}

} // namespace

void UISavePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_SaveInfo, Pool_Buttons, Anim_Content);
    BIND_ALL("Anim_Content/Trans_Center/BG/", Text_Title, Trans_Empty);
    BIND_ALL("Anim_Content/", Trans_Buttons, Button_Close);
    f.Bind("Anim_Tip", Anim_Tip);
}

void UISavePanel::Initialize() { OnTap(Button_Close, this, &UISavePanel::Close); }

// --- Open and closed ---

void UISavePanel::Open()
{
    if (IsOpen)
        return;
    IsOpen = true;
    Anim_Content->SetActive(true);
    if (auto role = HallWorld::Instance()->GetCurrentRole())
        GameHelper::SetLocalization(Text_Title.Lock(), "ui_savePanel_title", {role->BaseData->Name()});
    FreshSaveRecord();
    // FreshSaveRecord leaves the buttons alone, so those of an earlier choice are hidden here.
    ResetSelectState();
    Anim_Content->GetInChildren<ScrollView>()->BeginAtTop();
}

void UISavePanel::Close()
{
    if (!IsOpen)
        return;
    IsOpen = false;
    Anim_Content->SetActive(false);
}

Task<> UISavePanel::SetActiveAutoSaveTip(bool isActive)
{
    // Switched on for closing too, since "Close" is itself an animation that has to be seen.
    Anim_Tip->Owner()->SetActive(true);
    Anim_Tip->Play(isActive ? "Show" : "Close");
    co_await Seconds(TipSeconds);
}

// --- The list ---

void UISavePanel::FreshSaveRecord()
{
    for (auto& row : _cacheSaveDatas) {
        // The pool may hand the same row out again for another save, so it goes back with its
        // action view closed.
        row->CloseActionView();
        Pool_SaveInfo->Recycle(row->Trans());
    }
    _cacheSaveDatas.clear();
    if (BattleHelper::Record())
        AddRow(nullptr);
    if (auto record = CurrentSaves()) {
        // While SaveEvent replaces the automatic save, its row is left out.
        if (!record->AutoSave->IsEmpty && !_isReplacing)
            AddRow(record->AutoSave);
        // Runs backwards, so the last entry is shown first: with three saves, i is 2, 1, 0. The
        // comparison comes before the decrement, so an empty list ends at once and the unsigned i
        // is never used after wrapping.
        for (size_t i = record->Saves.size(); i-- > 0;)
            if (!record->Saves[i]->IsEmpty)
                AddRow(record->Saves[i]);
    }
    Trans_Empty->SetActive(_cacheSaveDatas.empty());
}

void UISavePanel::AddRow(const Ref<SaveData>& data)
{
    auto row = Pool_SaveInfo->Alloc<UISaveDataElement>();
    if (!row)
        return;
    // Null data stands for the place of a new save, so the second argument is false there.
    row->FreshData(data, bool(data));
    _cacheSaveDatas.push_back(row);
}

void UISavePanel::OnClickSaveDataElement(const Ref<UISaveDataElement>& element)
{
    SelectData = element->Data;
    // Closing every row first leaves one action view open at most. For the place of a new save it
    // ends here, without buttons.
    ResetSelectState();
    if (element->IsAddSave)
        return;
    element->OpenActionView();
    ActiveToggles(true);
}

void UISavePanel::AddSave()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    auto record = CurrentSaves();
    if (SaveManager::Instance()->IsSave || !record)
        return;
    SelectData = nullptr;
    ResetSelectState();
    Forget(record->AddSave());
}

// --- What can be done with one ---

void UISavePanel::ResetSelectState()
{
    for (auto& row : _cacheSaveDatas)
        row->CloseActionView();
    ActiveToggles(false);
}

void UISavePanel::ActiveToggles(bool active)
{
    Trans_Buttons->SetActive(active);
    // Hidden buttons stay in the cache and are recycled only when the next set is built.
    if (!active)
        return;
    for (auto& button : _cacheSaveButtons)
        Pool_Buttons->Recycle(button->Trans());
    _cacheSaveButtons.clear();
    AddButton(ESavePanelButtonState::Load);
    if (BattleHelper::Record())
        AddButton(ESavePanelButtonState::Cover);
    // A manual save in a running story gets all three buttons, an automatic one outside a story
    // only Load.
    if (SelectData && !SelectData->IsAuto)
        AddButton(ESavePanelButtonState::Delete);
}

void UISavePanel::AddButton(ESavePanelButtonState state)
{
    // Indexed by the value of the state, so the order must match the enum, as must that of the
    // questions in Ask.
    static constexpr const char* labels[] = {"ui_savePanel_cover", "ui_savePanel_load", "ui_savePanel_delete"};
    auto button = Pool_Buttons->Alloc<UISaveButtonElement>();
    if (!button)
        return;
    button->Fresh(state, labels[static_cast<int>(state)]);
    // A pooled button may still look chosen from its last use.
    button->UnSelected();
    // Weak references, so that the stored action keeps neither the panel nor its own button alive.
    button->SetAction([self = Weak<UISavePanel>(this), button = Weak(button), state] {
        self->OnClickButtonElement(button.Lock());
        self->Ask(state);
    });
    _cacheSaveButtons.push_back(button);
}

void UISavePanel::OnClickButtonElement(const Ref<UISaveButtonElement>& element)
{
    for (auto& button : _cacheSaveButtons)
        button == element ? button->OnSelected() : button->UnSelected();
}

void UISavePanel::Ask(ESavePanelButtonState state)
{
    static constexpr const char* questions[] = {"ui_savePanel_coverdes", "ui_savePanel_Loaddes",
                                                "savedataelement_neirong_name"};
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Where no story runs, there is nothing to lose.
    if (state == ESavePanelButtonState::Load && !BattleHelper::Record())
        return LoadEvent();
    auto box = UIMsgConfirmPanel::Instance();
    if (!box)
        return;
    std::string question = Localized(questions[static_cast<int>(state)]);
    if (state == ESavePanelButtonState::Load)
        question += "\n" + Localized("ui_savePanel_unsaved");
    const Weak<UISavePanel> self(this);
    auto confirm = [self, state] {
        switch (state) {
        case ESavePanelButtonState::Cover: Forget(self->SaveEvent()); break;
        case ESavePanelButtonState::Load: self->LoadEvent(); break;
        case ESavePanelButtonState::Delete: self->DeleteEvent(); break;
        }
    };
    // Declining builds the buttons anew, which also takes the mark off the one that was tapped.
    Forget(
        box->ShowOpt(question, "common_queren_name", "common_quxiao_name", confirm, [self] { self->ActiveToggles(true); }));
}

void UISavePanel::LoadEvent()
{
    if (SelectData && !SelectData->IsEmpty)
        Forget(SelectData->Load());
}

Task<> UISavePanel::SaveEvent()
{
    ActiveToggles(false);
    auto record = CurrentSaves();
    // Held in locals, since the choice and the role may change while the save is being written.
    auto data = SelectData;
    if (!data || !record)
        co_return;
    if (!data->IsAuto)
        co_return co_await data->Save();
    // The old one goes only when the new one is on the disk. Nobody can choose it meanwhile.
    bool isDone = false;
    {
        // Covers the refresh and the wait. The block ends before the refresh below, so after a
        // failure the automatic save is listed again.
        const Busy replacing(_isReplacing);
        FreshSaveRecord();
        isDone = co_await record->AddSave();
    }
    if (!isDone)
        FreshSaveRecord();
    else if (record == CurrentSaves())
        SaveManager::Instance()->DeleteData(SaveData::AutoKey);
}

void UISavePanel::DeleteEvent()
{
    if (!SelectData)
        return;
    SaveManager::Instance()->DeleteData(SelectData->Key);
    // Cleared after its key was used, so that LoadEvent cannot load what was just deleted.
    SelectData = nullptr;
    FreshSaveRecord();
    ActiveToggles(false);
}
