#pragma once

#include "engine/data/Template.h"
#include "engine/scene/Component.h"

#include <functional>

class Button;
class InputField;
class Text;

// A value and what happens with it.
class DebugDataSetElement final : public Component
{
public:
    enum class InputType { Text, Button };
    using Callback = std::function<void(std::string)>;

    // A button hands the value over, whatever it is; a text does so whenever there is a new one.
    void Install(const std::string& name, const std::string& value, InputType inputType, Callback callback);
    void Describe(Fields& f) override;

private:
    Weak<Text> m_KeyName;
    Weak<InputField> m_Input;
    Weak<Button> m_Button;
};

// A list of them, for those who work on the game.
class DebugPanel : public Component
{
public:
    static bool HasInstance() { return bool(_instance); }

    void OnStarted() override { Init(); }
    void Describe(Fields& f) override;

protected:
    virtual void Init() {}
    // At the end of the list.
    void CreatDataSetElement(const std::string& name, const std::string& value, DebugDataSetElement::InputType type,
                             DebugDataSetElement::Callback callback);

    inline static Weak<DebugPanel> _instance;

private:
    Weak<SceneObject> m_DataSetElement; // the first of its kind, which stays hidden
    Weak<Transform> m_Content;
};
