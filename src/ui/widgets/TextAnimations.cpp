/*
 * Animates text and reacts to moments of an animation. ShowContent takes a line through Appear, a
 * pause and CloseContent, one awaited after the other, while OnLate moves it sideways and notes
 * the way in _drifted for the next start. The other components write a text at the start, shake an
 * object by noise, and pass named animator events on to the dice panel.
 */
#include "ui/widgets/TextAnimations.h"

#include "battle/dice/UIDicePanel.h"
#include "engine/base/Log.h"
#include "engine/base/Noise.h"
#include "engine/base/Random.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/motion/Animator.h"
#include "engine/task/Time.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(UILabelShowAnim);
REGISTER_CLASS(TextShowAnim);
REGISTER_CLASS(UINoiseAnimComponent);
REGISTER_CLASS(UIAnimEvents);
REGISTER_OPERATION(UILabelShowAnim, Show);
REGISTER_OPERATION(UILabelShowAnim, CloseContent);

void UILabelShowAnim::OnCreated() { Label = Owner()->Get<Text>(); }

Task<> UILabelShowAnim::ShowContent(LabelShowAnimViewData data)
{
    Data = std::move(data);
    // The last line took it away, and may have drifted.
    Owner()->SetActive(true);
    // Takes back the drift alone and doesn't restore a stored position, so a move made by others
    // stays. After 2 seconds to the left at 15 the sum is -30, and the line goes 30 to the right.
    Trans()->SetPosition(Trans()->Position() - Trans()->Right() * std::exchange(_drifted, 0.0f));
    Label->SetContent(Localized(Data.Content));
    Label->Color = {};
    Label->VisibleCharacters = TextLayout::All;
    co_await Appear();
    co_await Seconds(DelayTime);
    co_await CloseContent();
}

Task<> UILabelShowAnim::Appear()
{
    using EShowType = LabelShowAnimViewData::EShowType;
    if (Data.ShowType == EShowType::Fade) {
        Label->SetAlpha(0);
        // The tween runs on its own; the wait of the same length keeps DelayTime from starting
        // before the line is fully visible.
        Tweens::Change(Label.Lock(), &Graphic::Alpha, &Graphic::SetAlpha, 1, ShowTime);
        co_await Seconds(ShowTime);
    }
    // ShowTime is for the whole line: 2 seconds and 20 characters make 0.1 seconds for a letter.
    if (Data.ShowType == EShowType::Step)
        co_await Label->Write(ShowTime / static_cast<float>(Label->Lines().CharacterCount()), 1);
}

Task<> UILabelShowAnim::CloseContent()
{
    if (Data.HideType == LabelShowAnimViewData::EHideType::Fade) {
        Tweens::Change(Label.Lock(), &Graphic::Alpha, &Graphic::SetAlpha, 0, HideTime);
        co_await Seconds(HideTime);
    }
    Label->SetContent("");
    Owner()->SetActive(false);
}

void UILabelShowAnim::OnLate()
{
    if (MoveDir == EMoveDir::None)
        return;
    const float way = (MoveDir == EMoveDir::Right ? Speed : -Speed) * Time::Delta();
    Trans()->SetPosition(Trans()->Position() + Trans()->Right() * way);
    _drifted += way;
}

FIELDS_OF(UILabelShowAnim, Component, Data, ShowTime, DelayTime, HideTime, Speed, MoveDir)

void TextShowAnim::OnStarted()
{
    auto text = Owner()->Get<Text>();
    text->SetContent(Content);
    Forget(text->Write(Speed));
}

FIELDS_OF(TextShowAnim, Component, Content, Speed)

void UINoiseAnimComponent::OnCreated() { _orginValue = static_cast<float>(Random::General().Range(0, 1000)); }

void UINoiseAnimComponent::OnFrame()
{
    if (_orginPos == Vec3{})
        _orginPos = Trans()->LocalPosition();
    const auto time = static_cast<float>(_orginValue + Time::Now());
    Trans()->SetLocalPosition(_orginPos + Shake2D(Octaves, Amplitude, Frequency, Hold, time));
}

Vec3 UINoiseAnimComponent::Shake2D(int32_t octaves, float amplitude, float frequency, float hold, float time)
{
    float weight = 1, sum = 0;
    Vec2 moved;
    // At least one octave, or sum would stay 0 and the division at the end would have no result.
    for (int32_t i = 0; i < std::max(octaves, 1); ++i) {
        // A frequency of 1 would divide by zero; 0.98 lets the first octave run through the noise
        // at five times the time.
        const float way = frequency != 1 ? time / (1 - frequency) / 10 : 0;
        moved += Vec2{2 * Noise(way, 0.5f) - 1, 2 * Noise(0.5f, way) - 1} * weight;
        sum += weight;
        weight *= hold;
        frequency *= 20;
    }
    // Divides the weights out again, so that more octaves don't make the swing larger: with a hold
    // of 0.2 two of them weigh 1.2 together.
    return Vec3(moved / sum * amplitude);
}

FIELDS_OF(UINoiseAnimComponent, Component, Amplitude, Frequency, Octaves, Hold)

void UIAnimEvents::OnCreated()
{
    auto animator = Owner()->Get<Animator>();
    if (!animator)
        return;
    animator->Happened.Add([self = Weak<UIAnimEvents>(this)](const std::string& name) {
        if (name == "DicePanelShowPoint")
            self->DicePanelShowPoint(name);
        else if (name == "DicePanelShowResult")
            self->DicePanelShowResult();
    });
}

void UIAnimEvents::DicePanelShowPoint(const std::string&)
{
    Log::Info("开始查看旋转动画");
    if (auto panel = UIDicePanel::Existing())
        panel->SetPointToTarAngle();
}

void UIAnimEvents::DicePanelShowResult()
{
    if (auto panel = UIDicePanel::Existing())
        panel->SetResultImage();
}
