#pragma once

#include "core/objects/PrefabSingleton.h"

#include <functional>

class Button;
class CanvasGroup;
class Text;

// Tells how far the start has got, and the first player how to begin.
class UIGameStartTipPanel : public PrefabSingleton<UIGameStartTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIGameStartTipPanel/UIGameStartTipPanel";

    // Fades in over so many seconds.
    virtual void Open(float time);
    // Until it has faded out.
    virtual Task<> Close(float time);
    virtual void SetProgress(const std::string& text);
    // All is ready; the next tap calls back.
    virtual void FreshNextTip(std::function<void()> callback);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Weak<CanvasGroup> CanvasGroup_Content;
    Weak<Button> Button_Close;
    Weak<Text> Text_BaseTip;
};
