// What the pages of the gallery do. Each component belongs to the page of its name.
#include "engine/data/Classes.h"
#include "engine/data/Template.h"
#include "engine/draw/Camera.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/task/Time.h"
#include "engine/text/Markup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/PlaySpriteAnimation.h"

namespace {

// Its tab shows it.
class GalleryPage : public Component
{
public:
    // The whole object goes on or off, so whatever acts on being enabled or disabled, as
    // GalleryWriting and GalleryPictures do, begins and ends with the page.
    void Show(bool isOn) { Owner()->SetActive(isOn); }
    // The number is cast without a check, so it must be the value of an ELanguageType.
    void Speak(int language) { LocalizationManager::Instance()->ChangeLanguege(static_cast<ELanguageType>(language)); }
};
REGISTER_CLASS(GalleryPage);
REGISTER_OPERATION(GalleryPage, Show);
REGISTER_OPERATION(GalleryPage, Speak);

// A slip that fades away and comes back.
class GalleryNote : public Component
{
public:
    // The flag decides the direction, not the alpha of the moment: the first call fades to 0, the
    // second back to 1, and a call in mid-fade turns it round. Only the alpha changes; the object
    // stays active.
    void Switch()
    {
        auto group = Owner()->Get<CanvasGroup>();
        _isGone = !_isGone;
        Tweens::Change(group, &CanvasGroup::Alpha, _isGone ? 0.0f : 1.0f, 0.25f);
    }

private:
    // False means that the note has to start out visible, or the first switch would show no
    // change.
    bool _isGone = false;
};
REGISTER_CLASS(GalleryNote);
REGISTER_OPERATION(GalleryNote, Switch);

// A text that is typed as soon as it is seen.
class GalleryWriting : public Component
{
public:
    // Starts from nothing each time the object is enabled, so coming back to the page types the
    // text anew.
    void OnEnabled() override
    {
        auto text = Owner()->Get<Text>();
        text->VisibleCharacters = 0;
        // A float, for the time below is a fraction: 90 characters at 60 a second take 1.5
        // seconds, where whole numbers would make it 1.
        auto count = static_cast<float>(CountVisible(text->Content()));
        // The lambda holds a raw pointer and keeps nothing alive, so it must not run once the text
        // is gone. Linear easing keeps the typing at one pace.
        Tweens::Run(text, count / 60, [text = text.Raw(), count](float progress) {
            // Cut down to whole characters: halfway through 45 of them 22 are shown, and the last
            // one comes only at progress 1.
            text->VisibleCharacters = static_cast<size_t>(progress * count);
        })->Ease(EEase::Linear);
    }
};
REGISTER_CLASS(GalleryWriting);

// One beat of a moth's wings, which are so wide.
Ref<Sprite> PaintMoth(float width)
{
    constexpr int size = 96;
    // Four bytes for each pixel, all zero at first; every one is written below, also where the
    // moth isn't.
    Picture picture{size, size, std::vector<uint8_t>(size * size * 4)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // Measured from the middle of each pixel. The absolute value folds left onto right, so
            // u is nearly 1 at both sides and one wing paints two; v runs from -1 to 1.
            float u = std::abs((x + 0.5f) / size * 2 - 1), v = (y + 0.5f) / size * 2 - 1;
            // Each hypot is the distance from the middle of an ellipse, with 1 at its rim. Width
            // scales both place and radius of wing and tail: the wing's outer rim lies at 0.95 of
            // the width, so 0.95 for a width of 1 and about 0.43 for 0.45. The body knows no width
            // and stays as it is.
            float wing = std::hypot((u - 0.45f * width) / (0.5f * width), (v + 0.15f + 0.3f * u) / 0.42f);
            float tail = std::hypot((u - 0.3f * width) / (0.33f * width), (v - 0.35f) / 0.32f);
            float body = std::hypot(u / 0.09f, v / 0.5f);
            // The smallest distance joins the three shapes into one outline.
            float edge = std::min({wing, tail, body});
            auto* pixel = &picture.Pixels[(static_cast<size_t>(y) * size + x) * 4];
            // The body wins where it overlaps the wings, which get a darker rim beyond 0.8.
            float shade = body < 1 ? 0.45f : std::min(wing, tail) > 0.8f ? 0.7f : 1;
            pixel[0] = static_cast<uint8_t>(227 * shade);
            pixel[1] = static_cast<uint8_t>(212 * shade);
            pixel[2] = static_cast<uint8_t>(177 * shade);
            // A soft border: opaque up to about 0.92, gone at 1. An edge of 0.95 gives 0.05 * 12 =
            // 0.6 of full alpha.
            pixel[3] = static_cast<uint8_t>(Clamp01((1 - edge) * 12) * 255);
        }
    return Make<Sprite>(Make<Texture>(picture));
}

class GalleryPictures : public Component
{
public:
    void OnCreated() override { Find("Dissolve")->Get<Image>()->SetSprite(PaintMoth(1)); }
    // A second look at the ground, drawn into a texture.
    void OnEnabled() override
    {
        // Made anew at each enabling and destroyed in OnDisabled, so the two must stay a pair or
        // mirrors pile up under the ground.
        _mirror = SceneObject::Create("Mirror", Scene::Find("Gallery/Ground"));
        _mirror->Trans()->SetLocalPosition({0, 0, -100});
        auto camera = _mirror->Add<Camera>();
        camera->OrthographicSize = 120;
        // Copied once; if the other camera changes its colour later, this one doesn't follow.
        camera->BackgroundColor = Scene::Find("Gallery/Ground/Camera")->Get<Camera>()->BackgroundColor;
        camera->Target = Make<RenderTexture>(288, 160);
        // The sprite is made from the texture the camera draws into, so the picture needs no
        // update of its own.
        Find("Camera")->Get<Image>()->SetSprite(Make<Sprite>(camera->Target));
    }
    void OnDisabled() override
    {
        // The pointer is weak, and the ground that holds the mirror may have gone first.
        if (_mirror)
            _mirror->Destroy();
    }
    // Scaled by the time of the frame: one whole offset in five seconds, at any frame rate.
    void OnFrame() override { Find("Scrolling")->Get<Image>()->OwnMaterial()->Offset.X += Time::Delta() / 5; }

private:
    Ref<SceneObject> Find(const std::string& cell) const { return Owner()->Find("Sheet/Grid/" + cell + "/Picture"); }
    Weak<SceneObject> _mirror;
};
REGISTER_CLASS(GalleryPictures);

class GalleryMotion : public Component
{
public:
    void OnStarted() override
    {
        for (auto& row : Owner()->Find("Eases")->Children()) {
            // The row's name says which ease it shows, so a row has to be named like a value of
            // EEase.
            EEase ease{};
            ParseEnum(row->Name(), ease);
            Tweens::Change(row->Find("Runner")->Rect(), &RectTransform::AnchoredPosition,
                           &RectTransform::SetAnchoredPosition, {208, 0}, 1.5f)
                ->Ease(ease)
                ->Repeat(-1, true);
        }
        auto moth = Owner()->Find("Stage/Moth")->Get<PlaySpriteAnimation>();
        auto wide = PaintMoth(1), half = PaintMoth(0.7f), narrow = PaintMoth(0.45f);
        // Half stands there twice, so the wings close and open again. Wide isn't repeated at the
        // end, or it would stay for two beats whenever the loop starts over.
        moth->AnimationList = {{"fly", 0.08f, true, {wide, half, narrow, half}, {}}};
        moth->Play("fly", true, 1);
        // Held weakly, so that the door's listeners don't keep the text alive.
        Door()->Happened.Add([names = Weak(Names())](auto& name) { names->SetContent("动画事件 Event: " + name); });
    }
    void Deal()
    {
        auto rect = Card()->Rect();
        auto group = Card()->Get<CanvasGroup>();
        // Both helpers capture by reference and are used up while the sequence is built; they must
        // not be kept beyond this method.
        auto move = [&](Vec2 to) {
            return Tweens::Change(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, to, 0.4f);
        };
        auto fade = [&](float to) { return Tweens::Change(group, &CanvasGroup::Alpha, to, 0.4f); };
        _dealing = Sequence::Create();
        // Each Join runs beside the step appended before it: 0.4 seconds away, 0.2 of waiting, 0.4
        // back, so one second before the words change.
        _dealing->Append(move({100, -20}))
            ->Join(fade(0.2f))
            ->Wait(0.2f)
            ->Append(move({0, -20}))
            ->Join(fade(1))
            ->Call([names = Weak(Names())] { names->SetContent("都做完了 All done"); });
    }
    void Shake() { Tweens::Shake(Card()->Rect(), 0.5f, {6, 3, 0}, 30); }
    void Push() { Door()->SetTrigger("Push"); }
    void Finish()
    {
        // Before the first deal there is no sequence to complete.
        if (_dealing)
            _dealing->Complete();
    }

private:
    Ref<SceneObject> Card() const { return Owner()->Find("Stage/Card"); }
    Ref<Animator> Door() const { return Owner()->Find("Stage/Door")->Get<Animator>(); }
    Ref<Text> Names() const { return Owner()->Find("Stage/Names")->Get<Text>(); }

    Ref<Sequence> _dealing;
};
REGISTER_CLASS(GalleryMotion);
REGISTER_OPERATION(GalleryMotion, Deal);
REGISTER_OPERATION(GalleryMotion, Shake);
REGISTER_OPERATION(GalleryMotion, Push);
REGISTER_OPERATION(GalleryMotion, Finish);

// Switches the lights and passes of the ground.
class GalleryLight : public Component
{
public:
    void OnStarted() override
    {
        auto row = Resources::Load<Template>("UI/Shared/Toggle");
        for (auto* group : {"Lights", "Passes"})
            for (auto& thing : Scene::Find(std::string("Gallery/Ground/") + group)->Children()) {
                auto toggle = row->Create(Owner()->Find("Choices"))->Get<Toggle>();
                // GalleryTest taps these toggles by the names of the things they switch.
                toggle->Owner()->SetName(thing->Name());
                toggle->Owner()->GetInChildren<Text>()->SetContent(thing->Name());
                // Set before the listener is added, so that showing the present state can't switch
                // anything.
                toggle->SetOn(thing->IsActive());
                toggle->OnChange.Add([thing = Weak(thing)](bool isOn) { thing->SetActive(isOn); });
            }
    }
};
REGISTER_CLASS(GalleryLight);

} // namespace
