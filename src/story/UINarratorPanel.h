#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/draw/Sprite.h"
#include "engine/task/Opening.h"
#include "services/Kinds.h"

class Button;
class Image;
class ScrollView;
class Text;

// The voice from beyond the lamp.
class UINarratorPanel : public PrefabSingleton<UINarratorPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UINarratorPanel/UINarratorPanel";

    bool IsOpen = false;
    int32_t MaxShowLineCount = 2; // told at once
    std::vector<std::string> GroupArr;

    // A key or a text, told group by group until the player has read all of it. Nobody interrupts the narrator: what another
    // script tells beside it comes afterwards.
    virtual Task<> Open(std::string desKey, Ref<Sprite> closeUpSprite, ESpeakerRole overrideSpeaker);
    virtual void Close();
    // Whatever still waits for its turn isn't told any more.
    void CloseForAll();
    // Says what is there, for whoever writes it.
    void TestButton();

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    Task<> Tell(size_t group, ESpeakerRole speaker, uint32_t opening);
    void MakeRoom();

    Weak<SceneObject> Anim_Content, Trans_Closeup, Trans_Contiue, Image_CloseBtn;
    Weak<Image> Image_Closeup;
    Weak<ScrollView> ScrollView_Content;
    Weak<RectTransform> Rect_Vertical;
    Weak<Text> Text_Contiue, Text_NarrText, Text_NarrText_Base;
    Weak<Button> Button_BreakBtn;
    bool _isClickContine = false, _isClickEndTalk = false;
    Opening _opening, _line; // whoever waits stands in line
};
