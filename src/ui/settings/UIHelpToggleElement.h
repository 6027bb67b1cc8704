#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/Kinds.h"

#include <functional>

class Text;
class Toggle;

// A topic of the help, to be chosen from the list.
class UIHelpToggleElement final : public Component
{
public:
    std::string Name; // a key
    std::vector<ToggleData> DataList;
    Weak<Toggle> Toggle_Self;

    // The action hears of every change. The row comes from a pool, so it begins switched off.
    void Install(const std::string& name, const std::vector<ToggleData>& data, std::function<void(bool)> action);
    void Describe(Fields& f) override;

private:
    void Show(bool isOn);

    Weak<Text> Text_UnSelect, Text_Select;
};
