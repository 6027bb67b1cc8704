#pragma once

#include "core/objects/MonoSingleton.h"
#include "engine/base/Event.h"
#include "services/Kinds.h"

// The texts of the game in the player's language.
class LocalizationManager final : public MonoSingleton<LocalizationManager>
{
public:
    ELanguageType CurrentLanguage = ELanguageType::SimpleChinese;
    // Labels write themselves anew.
    Event<> LanguageModifiers;

    void Initialize() override;
    void ChangeLanguege(ELanguageType language);
    // A key without a text is its own text, so callers may pass either.
    std::string GetValue(const std::string& key) const;
    // Puts names and colours in the place of the tags of a text: "{$SKILL:301}" becomes the skill's name in blue. What
    // makes no sense stays as it is, and so do the places "{0}" of a format.
    std::string GetFinalValue(const std::string& text) const;

    // A name as it stands in a sentence. English has no brackets for that; there the colour or the weight has to do.
    std::string Bracketed(const std::string& name) const;

private:
    std::string Expand(const std::string& tag, const std::string& argument) const;
};

// The text of this key in the player's language.
std::string Localized(const std::string& key);
// Languages differ in their blanks and marks, too.
bool IsEnglish();

// Begins every sentence with a capital: a name like "the jetty" can't know where it will stand. Chinese stays as it is.
std::string BeginSentences(std::string text);
