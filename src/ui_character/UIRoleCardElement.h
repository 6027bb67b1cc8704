#pragma once

#include "engine/scene/SceneObject.h"
#include "ui_character/Kinds.h"

class Button;
class Image;
class RoleLibraryData;
class Text;

// An investigator's card in the library.
class UIRoleCardElement final : public Component
{
public:
    Ref<RoleLibraryData> Data;
    bool IsHaveSave = false; // shows the mark of a save
    // Whoever is in another story can't begin this one.
    bool IsLock = false;
    ERoleCardDisplayState DisplayState = ERoleCardDisplayState::None;

    void Fresh(const Ref<RoleLibraryData>& role, ERoleCardDisplayState State);
    void _OnSelectClick();
    void EnterAndExit(bool acitive);

    // The name as the player reads it: that of a story's investigator is a key, that of the player's own is what he wrote.
    static void ShowName(const Ref<Text>& text, const RoleLibraryData& role);

    void Describe(Fields& f) override;

private:
    void ShowChosen(bool isChosen);

    Weak<SceneObject> Trans_Frame, Trans_Click, Trans_Lock, Image_ClickFrame, Image_CardFrame, Image_LockFrame, Image_Save;
    Weak<Image> Image_Head;
    Weak<Text> Text_Name;
    Weak<Button> Button_Click;
};
