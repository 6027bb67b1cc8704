#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// An effect over the whole screen.
class FXScreenTip final : public Component
{
public:
    float DelayLenth = 0; // seconds after which scripts go on
    float AnimLenth = 0;  // of the whole effect

    // Until its end, or with isUnBlock until scripts go on. It ends whatever happens meanwhile.
    static Task<> Show(std::string path, bool isUnBlock);
    // Back to the pool.
    void UnInstall();
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Task<> Play();
};
