/*
 * Fills the Text on the same object with the translation of a key, and the places in it with
 * translated values. The setters, a language change and OnEnabled all end in Fresh, which starts
 * from the stored keys again.
 */
#include "services/UILocalization.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(UILocalization);

void UILocalization::FreshKey(std::string key)
{
    _key = std::move(key);
    Fresh();
}

void UILocalization::FreshValue(std::vector<std::string> values)
{
    _values = std::move(values);
    Fresh();
}

void UILocalization::Fresh()
{
    auto label = Owner()->Get<Text>();
    if (!label)
        return;
    // Translated in a copy, since _values must keep the keys for the next language.
    auto values = _values;
    std::ranges::transform(values, values.begin(), &Localized);
    auto text = Localized(_key);
    if (!values.empty())
        text = FormatPlaces(text, values);
    label->SetContent(_standsAlone ? BeginSentences(text) : text);
}

void UILocalization::OnCreated()
{
    // Held weakly, so the listener doesn't keep the component alive; OnDestroyed takes it off by
    // this number.
    _listener = LocalizationManager::Instance()->LanguageModifiers.Add([self = Weak<UILocalization>(this)] {
        if (self)
            self->Fresh();
    });
    // The listener hears only later changes, so the first text is set here.
    Fresh();
}

// What was made before the tables were there has its text by the time it is seen.
void UILocalization::OnEnabled() { Fresh(); }

void UILocalization::OnDestroyed()
{
    if (auto texts = LocalizationManager::Existing())
        texts->LanguageModifiers.Remove(_listener);
}

void UILocalization::Describe(Fields& f)
{
    Component::Describe(f);
    f("Key", _key);
    f("Values", _values, Copied);
    f("StandsAlone", _standsAlone, Authored | Copied);
}
