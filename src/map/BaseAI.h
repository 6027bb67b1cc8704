#pragma once

#include "engine/task/Task.h"

// How an NPC behaves on the map.
class BaseAI : public Object
{
public:
    virtual Task<> ActionEnterRoom() { return {}; }
    // Something that its scripts remember has changed.
    virtual void TriggerRecordSign() {}
};
