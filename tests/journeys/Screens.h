#pragma once

#include "tests/Panels.h"

// Somebody who finds his way through the screens by what he sees and taps.
class Screens : public Game
{
protected:
    bool Sees(const std::string& path)
    {
        auto object = Scene::Find("UIRoot/Canvas/Views/" + path);
        return object && object->IsActiveInTree();
    }
    void WaitFor(const std::string& path)
    {
        Until([&] { return Sees(path); }, 60);
        Seconds(1); // until it has come to rest
    }
    // From the title.
    void EnterHall()
    {
        WaitFor("UILoginPanel/Anim_Content");
        Tap("UILoginPanel/Anim_Content/Button_Start");
        WaitFor("UIHallPanel/Anim_Content");
    }
};
