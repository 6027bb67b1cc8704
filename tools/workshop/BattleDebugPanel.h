#pragma once

#include "engine/task/Task.h"
#include "tools/workshop/DebugPanel.h"

// Changes the running game by hand: what the investigator has and can, where he is, how his rolls and fights end. The
// Home key opens it and puts it away. It can do away with saves, so only those have it who play in the workshop's folder.
class BattleDebugPanel final : public DebugPanel
{
public:
    float ShowTime = 1; // seconds over which the frames are counted

    static void CreateDebugPanel();
    static void DestoryDebugPanel();

    // For buttons that a template puts beside the list. Two lines of the story, one after the other; and the next feeling
    // over the investigator's head.
    Task<> Test();
    Task<> Test2();

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void Init() override;

private:
    void CountFrames();
    void FollowKeys();

    int32_t index = 0; // of that feeling
    Weak<SceneObject> Content;
    Weak<Text> Text_Fps, Text_Edition;
    int32_t _fpscount = 0;
    float _fpsDeltaTime = 0;
};
