/*
 * Plays the part of the player: it finds objects by path, puts a finger or a key on the engine's
 * input, and reads back what the screen shows. A gesture goes from Find() to PlaceOf(), which
 * turns the object into a pixel and fails the test if nobody could touch it there. From there on
 * it is touches with frames between them, since input has an effect only when a frame is stepped.
 */
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/Window.h"
#include "engine/task/Time.h"
#include "engine/text/Markup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "tests/Game.h"

#include <sanitizer/allocator_interface.h>

namespace {

constexpr int64_t Finger = 1;

// Depth first, and the path may begin at any depth: for "UIHallPanel/Button_Start" each object
// named UIHallPanel is asked for its Button_Start, and if that leads nowhere the search goes on
// among its children. With isActive, a match that is switched off is passed over in the same way.
Ref<SceneObject> Search(const std::vector<Ref<SceneObject>>& objects, std::string_view path, bool isActive)
{
    auto end = path.find('/');
    for (auto& object : objects) {
        if (object->Name() == path.substr(0, end))
            if (auto found = end == path.npos ? object : object->Find(path.substr(end + 1)))
                if (!isActive || found->IsActiveInTree())
                    return found;
        if (auto found = Search(object->Children(), path, isActive))
            return found;
    }
    return nullptr;
}

// Where a player would put the finger, in pixels; none if the object is nowhere to be touched.
std::optional<Vec2> PlaceOf(const std::string& path, const Ref<SceneObject>& object)
{
    // Find() has failed the test already, so there is nothing to add.
    if (!object)
        return {};
    if (!object->IsActiveInTree()) {
        ADD_FAILURE() << path << " is not active";
        return {};
    }
    auto rect = object->Rect();
    auto canvas = object->GetInParents<Canvas>();
    auto camera = canvas ? canvas->ShownBy() : Camera::Main();
    if (!camera) {
        ADD_FAILURE() << path << " is seen by no camera";
        return {};
    }
    Vec2 at = camera->WorldToScreen(rect ? rect->WorldCenter() : object->Trans()->Position()).Flat();
    // An object without a rect stands in the world, where the hits of the pointer say nothing
    // about it.
    if (!rect)
        return at;
    auto hits = Pointer::HitsAt(at);
    // The label of a button is touched with its button.
    if (hits.empty() || (hits[0] != object && !hits[0]->IsBelow(object) && !object->IsBelow(hits[0]))) {
        ADD_FAILURE() << path << (hits.empty() ? " can't be touched where it is" : " is covered by " + hits[0]->Path());
        return {};
    }
    return at;
}

bool IsStacked(const Camera& overlay)
{
    return std::any_of(Camera::Running().begin(), Camera::Running().end(),
                       [&](auto* camera) { return camera->Stacks(overlay); });
}

} // namespace

Ref<SceneObject> Game::Find(const std::string& path)
{
    // Two passes, so that an active object wins over an inactive one of the same name that comes
    // earlier in the tree.
    auto found = Search(Scene::Roots(), path, true);
    if (!found)
        found = Search(Scene::Roots(), path, false);
    if (!found)
        ADD_FAILURE() << "there is no " << path;
    return found;
}

Ref<SceneObject> Game::Show(const std::string& children)
{
    // The children are pasted in as text, so they must be a whole JSON array with its brackets.
    auto screen = Template::From(Value::Parse(R"({"Name": "Screen", "Transform": {}, "Children": [
        {"Name": "Camera", "Camera": {"CullingMask": ["UI"]}},
        {"Name": "Canvas", "Rect": {}, "Canvas": {"Camera": "../Camera"}, "Children": )" +
                                              children + "}]}"),
                                 "Screen");
    auto shown = screen->Create();
    Frames();
    return shown;
}

void Game::Tap(const std::string& path) { Drag(path, {}); }

void Game::Drag(const std::string& path, Vec2 units)
{
    Frames(); // whatever the last step opened is there now
    auto from = PlaceOf(path, Find(path));
    if (!from)
        return;
    // Something that is still fading in can be hit before it can be seen, and a player would wait
    // for it. A hit without a Graphic has nothing to wait for.
    Until([&] {
        auto hits = Pointer::HitsAt(*from);
        auto top = hits.empty() ? nullptr : hits[0]->Get<Graphic>();
        return !top || top->IsSeen();
    });
    constexpr int steps = 5;
    // From canvas units to pixels: on a canvas 1080 units high in a window of 720 pixels, 90 units
    // are 60 pixels.
    Vec2 way = units * (static_cast<float>(Window::Height()) / Canvas::ScreenSize().Y);
    Input::PutTouch(Finger, Touch::Began, *from);
    Frames();
    // A tap has no way to go and skips this, which leaves one frame for the touch and one for the
    // release. A drag of 100 units passes 20, 40, 60, 80 and 100, a frame for each.
    for (int i = 1; i <= steps && units != Vec2{}; ++i) {
        Input::PutTouch(Finger, Touch::Held, *from + way * (static_cast<float>(i) / steps));
        Frames();
    }
    Input::PutTouch(Finger, Touch::Ended, *from + way);
    Frames();
}

void Game::TapAgain(float pause)
{
    Seconds(pause);
    const Vec2 place = Input::Position();
    for (auto phase : {Touch::Began, Touch::Ended}) {
        Input::PutTouch(Finger, phase, place);
        Frames();
    }
}

// Looks only between taps, so the result is as coarse as one round: with a pause of 0.5 that is 25
// frames and 2 for the tap, 0.54 seconds. The first tap that finds the thing there starts the
// clock, and those after it may be what sends it away.
double Game::SeenFor(const std::function<bool()>& isThere, float pause)
{
    auto tapUntil = [&](bool is) {
        for (int taps = 0; isThere() != is; ++taps) {
            if (taps > 500)
                throw std::runtime_error("the finger taps in vain");
            TapAgain(pause);
        }
        return Time::Now();
    };
    const double came = tapUntil(true);
    return tapUntil(false) - came;
}

void Game::Press(EKey key)
{
    Input::PutKey(key, true);
    Input::PutKey(key, false);
    Frames();
}

void Game::Type(const std::string& text)
{
    Input::PutText(text);
    Frames();
}

std::string Game::ReadText(const std::string& path)
{
    std::string result;
    auto object = Find(path);
    for (auto& text : object ? object->AllInChildren<Text>() : std::vector<Ref<Text>>{}) {
        if (!text->IsRunning() || text->State().Alpha * text->Alpha() <= 0)
            continue;
        // Markup goes first, because VisibleCharacters is applied to the letters that show and not
        // to the tags.
        std::string content = text->Style().HasMarkup ? StripMarkup(text->Content()) : text->Content();
        std::string shown(FirstCharacters(content, text->VisibleCharacters));
        if (!shown.empty())
            result += (result.empty() ? "" : "\n") + shown;
    }
    return result;
}

int Game::CountAllocations(const std::function<void()>& action)
{
    // Static because the hooks are plain functions that can't capture anything. They are installed
    // once and stay for the rest of the process.
    static int count = 0;
    // Without the checks nobody counts.
    [[maybe_unused]] static const int installed = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});
    count = 0;
    action();
    return count;
}

Picture Game::TakePicture(int width, int height)
{
    Vec2 before{static_cast<float>(Window::Width()), static_cast<float>(Window::Height())};
    Window::Resize(width, height);
    Frames(2);
    // The window of a test keeps its first surface, so the screen is drawn once more, into a texture.
    auto screen = Make<RenderTexture>(width, height);
    // Overlays come in the second round, so that they lie on top. A camera with a target of its
    // own doesn't draw to the screen, and a stacked one is left to the camera that stacks it. The
    // list is copied, so drawing may change the original.
    for (bool isOverlay : {false, true})
        for (auto* camera : std::vector(Camera::Running()))
            if (camera->IsOverlay == isOverlay && !camera->Target && !IsStacked(*camera)) {
                camera->Target = screen;
                camera->Draw();
                camera->Target = nullptr;
            }
    Window::Resize(static_cast<int>(before.X), static_cast<int>(before.Y));
    return screen->Read();
}
