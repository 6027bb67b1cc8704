#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui/Kinds.h"

class Text;

// Brings a line in, lets it be read and takes it away again.
class UILabelShowAnim final : public Component
{
public:
    enum class EMoveDir { None, Left, Right };
    BOOST_DESCRIBE_NESTED_ENUM(EMoveDir, None, Left, Right)

    // The line that is shown.
    LabelShowAnimViewData Data;
    float ShowTime = 2; // to fade in, or to write all of it
    float DelayTime = 2;
    float HideTime = 1;
    float Speed = 15; // drifts so many units in a second
    EMoveDir MoveDir = EMoveDir::None;

    Task<> ShowContent(LabelShowAnimViewData data);
    Task<> Show() { return ShowContent(Data); }
    Task<> CloseContent();

    void OnCreated() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    Task<> Appear();

    Weak<Text> Label;
    float _drifted = 0;
};

// Writes a text into the world, letter by letter.
class TextShowAnim final : public Component
{
public:
    std::string Content;
    float Speed = 0.05f; // seconds for a letter

    void OnStarted() override;
    void Describe(Fields& f) override;
};

// Never quite still.
class UINoiseAnimComponent final : public Component
{
public:
    float Amplitude = 1, Frequency = 0.98f;
    int32_t Octaves = 2;
    float Hold = 0.2f; // what each octave counts, compared to the one before

    static Vec3 Shake2D(int32_t octaves, float amplitude, float frequency, float hold, float time);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    float _orginValue = 0; // so that several don't move in step
    Vec3 _orginPos;
};

// Moments of the dice panel's opening animation, by these names.
class UIAnimEvents final : public Component
{
public:
    void DicePanelShowPoint(const std::string& msg);
    void DicePanelShowResult();

    void OnCreated() override;
};
