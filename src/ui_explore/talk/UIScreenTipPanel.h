#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"
#include "engine/task/Opening.h"
#include "ui_explore/talk/ScreenTipData.h"

class Animator;
class Button;
class CanvasGroup;
class FastPrefabPool;
class Image;
class Text;

// Words on a dark screen, and the dark itself.
class UIScreenTipPanel : public PrefabSingleton<UIScreenTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIScreenTipPanel/UIScreenTipPanel";

    // A tip is running.
    bool IsRun = false;
    // It and those that wait behind it.
    std::vector<ScreenTipData> CacheList;

    // It covers what lies below, perhaps only for a moment more.
    bool IsDark() const;
    // A script keeps it dark: what is said meanwhile is said in the dark.
    bool StaysDark() const { return IsRun || _isCovered; }
    // Until this one and all that wait with it are told.
    virtual Task<> AutoShowTip(ScreenTipData data);
    // The colour comes, or goes, in so many seconds.
    virtual Task<> OpenScreen(float time, Color screenColor);
    virtual Task<> CloseScreen(float time);
    virtual Task<> AutoShowScreen(float time, Color screenColor);
    // What `begin` begins happens in the dark. It lifts while somebody asks for a tap below it: nobody could give one.
    Task<> Darken(std::function<Task<>()> begin);
    // Light at once, and nothing more to tell: whoever waits goes on.
    virtual void Close();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Task<> TellAll(uint32_t opening);
    Task<> TellWithin(ScreenTipData data, uint32_t opening);
    Task<> EnterTip(ScreenTipData data, uint32_t opening);
    Task<> ShowLine(ScreenTipData data, size_t index, uint32_t opening);
    Task<> Leave(uint32_t opening);
    void Prepare(const ScreenTipData& data);
    void ShowColor(Color color);

    Weak<FastPrefabPool> Pool_TipText;
    Weak<Animator> Anim_Content;
    Weak<SceneObject> Trans_Black, Trans_White, Trans_Next;
    Weak<Image> Image_Mask, Image_White;
    Weak<Button> Button_Action;
    Weak<CanvasGroup> _contentGroup;
    std::vector<Weak<Text>> _tipsTextList;
    bool _isClick = false;
    bool _isCovered = false; // by a colour that somebody has to take away
    bool _isTelling = false; // lines, one text at a time
    // What happens in the dark, which may need words of its own; and the texts that are told meanwhile.
    int _acting = 0, _within = 0;
    Opening _opening, _color;
};
