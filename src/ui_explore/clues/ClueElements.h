#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

class Image;
class Text;
struct TrackClueConfig;

// Lines of the notebook, which take their colours from it.

// One clue: in the list of those that are open, or under the stage where it was settled.
class UIClueBtnElement final : public Component
{
public:
    enum class EClueBtnType { ClueBtn, StageBtn };

    void Refesh(const TrackClueConfig& clue, EClueBtnType type);
    void SwitchToSelect();
    void SwitchToNoneState();

    void Describe(Fields& f) override;

private:
    void Show(bool isSelected);

    Ref<Sprite> SelectSpr, NotSelectSpr;
    Weak<Image> Image_BtnBg;
    Weak<Text> Text_NameText;
    Weak<SceneObject> Image_Com;
};

// A stage with settled clues. A tap opens it, another one closes it.
class UIStageBtnElement final : public Component
{
public:
    std::string StageName;
    std::vector<Weak<UIClueBtnElement>> ClueBtnEles;

    void Refesh(const std::string& stageName);
    void SwitchToSelect() { Show(true); }
    void SwitchToNotSelect() { Show(false); }

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void Show(bool isSelected);

    bool StageOpen = false;
    Ref<Sprite> _selectSpr, _notSpr;
    Weak<Image> Image_StateNameBg;
    Weak<Text> Text_StageName;
    Weak<SceneObject> Image_Line;
};
