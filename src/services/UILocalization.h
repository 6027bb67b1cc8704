#pragma once

#include "engine/scene/SceneObject.h"

// Keeps the text beside it in the player's language.
//
//     {"Name": "Text_Start", "Text": {}, "UILocalization": {"Key": "ui_login_start"}}
class UILocalization final : public Component
{
public:
    void FreshKey(std::string key);
    // For the places "{0}", "{1}" of the text. They are keys, too, or stand for themselves.
    void FreshValue(std::vector<std::string> values);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;

private:
    void Fresh();

    std::string _key;
    std::vector<std::string> _values;
    // A name that sentences use, like "the jetty", begins with a capital here.
    bool _standsAlone = false;
    uint32_t _listener = 0;
};
