#pragma once

#include "engine/ui/Text.h"

// A text with names that the player can tap to learn more. OnLink tells their targets, too.
class HyperlinkText final : public Text
{
public:
    std::function<void(const std::string&)> ClickCallBack;

    // Appends a name in brackets that leads to the link.
    void AddHyperlinkText(const std::string& link, const std::string& name);
    void SetHyperlinkTextClickCallBack(std::function<void(const std::string&)> callback);

    void OnCreated() override;
};
