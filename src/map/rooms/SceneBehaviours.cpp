/*
 * Components that move scenery, follow the hero, fit cameras to the screen and show a line of
 * talk. They don't depend on each other and are driven by their own start and frame callbacks. In
 * the swing manager, OnStarted notes where the pieces rest and where the middle of the screen
 * lies, OnFrame lets a smoothed point trail the pointer, and Place turns that point's distance
 * from the middle into an offset for each piece.
 */
#include "map/rooms/SceneBehaviours.h"

#include "core/helpers/BattleHelper.h"
#include "core/worlds/Launcher.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Operations.h"
#include "engine/draw/Camera.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/task/Time.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "ui/UIRoot.h"

REGISTER_CLASS(SceneObjectSwingManager);
REGISTER_CLASS(SceneObjectFollowHero);
REGISTER_CLASS(SceneCameraRatioAdjust);
REGISTER_CLASS(AutoAddCameraStack);
REGISTER_CLASS(SceneLibMain);
REGISTER_OPERATION(SceneLibMain, SetDialog);
REGISTER_OPERATION(SceneLibMain, Close);

// --- Drifting ---

namespace {

using SwingDirection = SceneObjectSwingManager::SwingDirection;
using SwingConfigs = std::vector<SceneObjectSwingManager::SwingConfig>;

// Flips the lowest bit, which swaps Up (0) with Down (1) and Left (2) with Right (3). It depends
// on the order in the enum: opposites must stay neighbours, the first of them even.
SwingDirection Opposite(SwingDirection direction) { return static_cast<SwingDirection>(static_cast<int>(direction) ^ 1); }

// The result points into the list and is good only until that grows.
const SceneObjectSwingManager::SwingConfig* Find(const SwingConfigs& configs, SwingDirection direction)
{
    auto found = std::find_if(configs.begin(), configs.end(), [&](auto& each) { return each.Direction == direction; });
    return found == configs.end() ? nullptr : &*found;
}

void Complete(SwingConfigs& configs)
{
    // Goes over a copy, because push_back could move the list under the loop. If only Left is
    // given, with a rate of 0.5, Right gets the same rate and the same maximum.
    for (auto given : SwingConfigs(configs))
        if (!Find(configs, Opposite(given.Direction))) {
            given.Direction = Opposite(given.Direction);
            configs.push_back(given);
        }
}

// Away from the place where the piece rests.
float Swing(const SwingConfigs& configs, SwingDirection direction, float distance)
{
    auto* config = Find(configs, direction);
    if (!config)
        return 0;
    // The sign comes from the direction alone; distance gives only the size. With a rate of 0.5
    // and a maximum of 2, a distance of -6 to the Left gives -2: 3 cut down to 2, then negated.
    const bool isForth = direction == SwingDirection::Right || direction == SwingDirection::Up;
    return (isForth ? 1 : -1) * std::min(config->ChangeRate * std::abs(distance), config->MaxMoveDistance);
}

Vec2 ScreenSize() { return {static_cast<float>(Window::Width()), static_cast<float>(Window::Height())}; }

Vec3 PointerPoint(const Camera& camera, Vec2 at) { return camera.ScreenToWorld({at.X, at.Y, 0}); }

} // namespace

void SceneObjectSwingManager::OnStarted()
{
    auto camera = Camera::Main();
    if (!camera)
        return;
    // Both points start in the middle, so the pieces set out from their resting places instead of
    // jumping to the pointer.
    _centerPoint = _currentPoint = PointerPoint(*camera, ScreenSize() * 0.5f);
    // Place divides by this, so a value near zero gives way to the default.
    if (_moveTriggerDistance < 1e-5f)
        _moveTriggerDistance = 0.1f;
    for (auto& element : _swingElements) {
        Complete(element.SwingConfigElements);
        if (element.Root) {
            element.InitPos = element.Root->LocalPosition();
            element.Root->IsAdrift = true;
        }
    }
}

// A finger jumps from place to place; the scenery doesn't.
void SceneObjectSwingManager::OnFrame()
{
    if (auto camera = _swingElements.empty() ? nullptr : Camera::Main()) {
        const Vec3 pointer = PointerPoint(*camera, Input::Position());
        // Covers twice Delta of what is left: a tenth in a frame of 0.05 s. The limit of 1 keeps a
        // frame longer than half a second from overshooting the pointer.
        Place(_currentPoint + (pointer - _currentPoint) * std::min(2 * Time::Delta(), 1.0f));
    }
}

void SceneObjectSwingManager::Place(Vec3 point)
{
    _currentPoint = point;
    // In units of the trigger distance: 0.3 from the middle at a distance of 0.1 makes 3.
    const Vec3 way = (point - _centerPoint) * (1 / _moveTriggerDistance);
    auto horizontal = way.X < 0 ? SwingDirection::Left : SwingDirection::Right;
    auto vertical = way.Y > 0 ? SwingDirection::Up : SwingDirection::Down;
    // Swapping the directions also swaps which config applies, so a reversed piece moving Right
    // uses the rate and maximum of Right.
    if (_reverse) {
        horizontal = Opposite(horizontal);
        vertical = Opposite(vertical);
    }
    // Reckoned from the resting place each time, not from the last position, so offsets don't add
    // up over the frames. Z stays as it was.
    for (auto& element : _swingElements)
        if (element.Root)
            element.Root->SetLocalPosition(element.InitPos + Vec3(Swing(element.SwingConfigElements, horizontal, way.X),
                                                                  Swing(element.SwingConfigElements, vertical, way.Y), 0));
}

RECORD_FIELDS_OF(SceneObjectSwingManager::SwingConfig, Direction, ChangeRate, MaxMoveDistance)

RECORD_FIELDS_OF(SceneObjectSwingManager::SceneObjectSwingElement, Root, SwingConfigElements)

void SceneObjectSwingManager::Describe(Fields& f)
{
    Component::Describe(f);
    f("_swingElements", _swingElements, Authored | Copied);
    f("_moveTriggerDistance", _moveTriggerDistance, Authored | Copied);
    f("_reverse", _reverse, Authored | Copied);
}

// --- Following the hero ---

static Ref<Transform> PointOf(const RoleModel& model, ERolePointType type)
{
    switch (type) {
    case ERolePointType::Head: return model.Trans_Head.Lock();
    case ERolePointType::Base: return model.Trans();
    case ERolePointType::Front: return model.Trans_Front.Lock();
    case ERolePointType::Back: return model.Trans_Back.Lock();
    // None, the default of SceneObjectFollowHero, ends up here as well and means the centre.
    default: return model.Trans_Center.Lock();
    }
}

void SceneObjectFollowHero::OnLate()
{
    auto hero = BattleHelper::MapHero();
    auto point = hero && hero->Model ? PointOf(*hero->Model.Lock(), Type) : nullptr;
    if (!point)
        return;
    Vec3 place = Trans()->Position();
    // All passes both tests. The axis that isn't followed keeps its value, and so does Z.
    if (CurrentType != FollowType::Y)
        place.X = point->Position().X;
    if (CurrentType != FollowType::X)
        place.Y = point->Position().Y;
    Trans()->SetPosition(place);
    Trans()->IsAdrift = true;
}

void SceneObjectFollowHero::Describe(Fields& f)
{
    Component::Describe(f);
    f("CurrentType", CurrentType, Authored | Copied);
    f("Type", Type, Authored | Copied);
}

// --- Cameras ---

void SceneCameraRatioAdjust::OnLate()
{
    const Vec2 screen = ScreenSize();
    // The narrower the screen, the larger the size. With 4 at 16:9, a 4:3 screen gets 4 / 0.75 =
    // 5.33, and half the width is 7.11 in both cases. A window without height is skipped, as the
    // ratio would divide by zero.
    if (auto camera = Owner()->Get<VirtualCamera>(); camera && screen.Y > 0)
        camera->OrthographicSize = AdjustSize / (screen.X / screen.Y / AdjustRatio);
}

void SceneCameraRatioAdjust::Describe(Fields& f)
{
    Component::Describe(f);
    f("AdjustSize", AdjustSize, Authored | Copied);
    f("AdjustRatio", AdjustRatio, Authored | Copied);
}

void AutoAddCameraStack::OnStarted()
{
    if (!Launcher::HasInstance())
        return;
    // Off until OnFrame has put the panels on its stack; otherwise the scene would be drawn
    // without them for a while.
    Cam = Owner()->Get<Camera>();
    if (Cam)
        Cam->SetEnabled(false);
}

void AutoAddCameraStack::OnFrame()
{
    // Tried again on each frame until the UI root is there.
    if (!Cam || !UIRoot::HasInstance())
        return;
    auto root = UIRoot::Instance();
    for (auto& overlay : {root->UICamera, root->NoBlurUICamera})
        if (overlay)
            Cam->AddToStack(overlay.Lock());
    Cam->SetEnabled(true);
    // The work is done once; switching itself off keeps the cameras from being added on every
    // frame.
    SetEnabled(false);
}

// --- Lines ---

void SceneLibMain::SetDialog()
{
    if (TextDialog)
        TextDialog->SetContent(Talk);
}

// Switches off the whole object, not only the text.
void SceneLibMain::Close() { Owner()->SetActive(false); }

void SceneLibMain::Describe(Fields& f)
{
    Component::Describe(f);
    f("Talk", Talk, Authored | Copied);
    f("TextDialog", TextDialog, Authored | Copied);
}
