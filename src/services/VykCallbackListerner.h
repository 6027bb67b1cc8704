#pragma once

#include "engine/scene/Component.h"

#include <string>

class Value;

// Takes the answers of the publisher's login, and does what they ask for. They may hold tokens: what reaches the log or
// the screen of them are only the members that VykCallbackListerner.cpp lists.
class VykCallbackListerner : public Component
{
public:
    static constexpr int64_t StatusCode_Success = 10010;

    // {"callbackType": "login", "code": 10010, "data": "…"}
    void OnVykSdkCallback(const std::string& jsonstr);

protected:
    virtual void OnInitCallback(int64_t code, const std::string& data);
    virtual void OnExitCallback(const std::string& data);
};
