#pragma once

#include "engine/scene/Component.h"
#include "engine/task/Task.h"

#include <vector>

class IOptionFunction;

// Tasks and missions as the story may hand them out one day. The mission that runs is a number in the world's record.

class TaskConfig final : public Object
{
public:
    enum EType { Master, Branch };

    int32_t Id = 0;
    EType Type = Branch;
    int32_t TimeLimit = 0;
    std::string Des;
    bool IsComplete = false;
    std::vector<Ref<IOptionFunction>> CompleteEvents;
    std::vector<Ref<IOptionFunction>> FailEvents;
};

class TaskData final : public Object
{
public:
    Ref<TaskConfig> Cfg;
    int32_t CurrentTime = 0;
    int32_t CurrentCount = 0;
    std::vector<Ref<IOptionFunction>> CompleteEvents;
    std::vector<Ref<IOptionFunction>> FailEvents;

    Task<> Check() { return {}; }
};

class MissionData final : public Component
{
};

class MissionRecord final : public Object
{
public:
    enum EState { None, InProgress, Clear };

    std::string Id;
    int32_t ProgressId = 0;
    bool IsMain = false;
    EState State = None;
};
