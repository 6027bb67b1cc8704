/*
 * A plain bundle of settings for one screen tip, without logic of its own; by default it names no
 * speaker and carries neither text nor options.
 */
#pragma once

#include "events/BaseOption.h"
#include "services/Kinds.h"

#include <vector>

// What UIScreenTipPanel tells.
struct ScreenTipData
{
    ESpeakerRole OverrideSpeakRole = ESpeakerRole::None;
    std::string Des; // text key; lines are separated by "|"
    bool IsHideBlack = false;
    float Duration = 0;
    std::vector<Ref<BaseOption>> Opts;
    bool IsNoWaitProcess = false;
    bool IsClickBack = false;
    bool IsCloseAnim = false;
    Weak<MapUnitElement> Element;
    bool IsPlayStartAnim = false;
};
