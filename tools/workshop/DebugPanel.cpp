/*
 * Builds the rows of a debug list by copying one template row and tying the copy's input field or
 * button to a callback. Install reaches the widgets through the references that Describe binds by
 * name, so those must be in place first.
 */
#include "tools/workshop/DebugPanel.h"

#include "core/objects/GamePoolManager.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

REGISTER_CLASS(DebugDataSetElement);

void DebugDataSetElement::Install(const std::string& name, const std::string& value, InputType inputType, Callback callback)
{
    m_KeyName->SetContent(name);
    // Set before the listener is added below, so the starting value isn't reported as a change.
    m_Input->SetContent(value);
    m_Button->Owner()->SetActive(inputType == InputType::Button);
    if (inputType == InputType::Button)
        m_Button->OnClick.Add([input = m_Input, callback] { callback(input->Content()); });
    else
        m_Input->OnChange.Add([callback](const std::string& text) {
            // Emptying the field to type "12" over "5" reports nothing, while a button passes on
            // even an empty text.
            if (!text.empty())
                callback(text);
        });
}

void DebugDataSetElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Name", m_KeyName);
    f.Bind("Input", m_Input);
    f.Bind("Button", m_Button);
}

void DebugPanel::CreatDataSetElement(const std::string& name, const std::string& value, DebugDataSetElement::InputType type,
                                     DebugDataSetElement::Callback callback)
{
    auto row = CopyOf(m_DataSetElement.Lock());
    row->Get<DebugDataSetElement>()->Install(name, value, type, std::move(callback));
    GameHelper::RestTransform(row->Trans(), m_Content.Lock());
    row->SetName(name);
    // Comes last because the copied row starts out hidden like its template; by now it is wired,
    // placed and named.
    row->SetActive(true);
}

void DebugPanel::Describe(Fields& f)
{
    Component::Describe(f);
    f("m_DataSetElement", m_DataSetElement);
    f("m_Content", m_Content);
}
