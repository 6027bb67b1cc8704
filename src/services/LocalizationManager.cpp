#include "services/LocalizationManager.h"

void LocalizationManager::ChangeLanguege(ELanguageType language)
{
    CurrentLanguage = language;
    LanguageModifiers.Raise();
}

std::string LocalizationManager::GetValue(const std::string& key) const
{
    return key;
}

std::string LocalizationManager::GetFinalValue(const std::string& text) const
{
    return text;
}
