/*
 * Moves and zooms the room's camera towards the investigator for the character sheet and back
 * again. PullCameraProcess stores the camera's values and starts the move; ResetCameraProcess uses
 * them for the way back, so it depends on an earlier pull.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleRoom.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

// Brings the room's camera close to the investigator, and lets it go again.

static constexpr float PullSeconds = 0.3f, CloseSize = 1.8f;

// Of the room that he is in right now: he may leave it on the way.
static Ref<VirtualCamera> RoomCamera()
{
    // Any link in this chain may be absent, and then there is no camera and nothing moves.
    auto hero = BattleHelper::MapHero();
    auto room = hero ? hero->Room() : nullptr;
    auto art = room && room->RoomArt ? room->RoomArt->ExploreRoom() : nullptr;
    return art ? art->VirtualCam.Lock() : nullptr;
}

static Ref<Tween> MoveView(const Ref<Object>& owner, float size, float x, float y)
{
    auto start = RoomCamera();
    if (!start)
        return nullptr;
    // The starting values are copied once, but the camera is looked up at every step, so a change
    // of room carries the move over to the new camera.
    auto move = [size, x, y, from = std::array{start->OrthographicSize, start->ScreenX, start->ScreenY}](float progress) {
        auto camera = RoomCamera();
        if (!camera)
            return;
        camera->OrthographicSize = Lerp(from[0], size, progress);
        camera->ScreenX = Lerp(from[1], x, progress);
        camera->ScreenY = Lerp(from[2], y, progress);
    };
    return Tweens::Run(owner, PullSeconds, move)->Ease(EEase::Linear);
}

void UICharacterInfoPanel::PullCameraProcess()
{
    auto camera = RoomCamera();
    if (!camera)
        return;
    // Stored before MoveView starts, or values from the middle of the move would be kept.
    _defaultCameraDistance = camera->OrthographicSize;
    _defaultCameraPosX = camera->ScreenX;
    _defaultCameraPosY = camera->ScreenY;
    _defaultDampingX = camera->DampingX;
    _defaultDampingY = camera->DampingY;
    const Vec2 screen = Canvas::ScreenSize();
    const Vec3 aim = Owner()->Trans()->ToLocal(Trans_AimPoint->Position());
    // The offset becomes a share of the screen around its middle, with Y reversed. On 1920 by 1080
    // an aim of (192, 108) gives 0.6 and 0.4.
    MoveView(Ref<Object>(this), CloseSize, 0.5f + aim.X / screen.X, 0.5f - aim.Y / screen.Y);
    camera->DampingX = camera->DampingY = 0; // it keeps up with him while it moves
}

void UICharacterInfoPanel::ResetCameraProcess()
{
    // A size of zero or less counts as nothing stored.
    if (_defaultCameraDistance <= 0)
        return;
    if (auto move = MoveView(Ref<Object>(this), _defaultCameraDistance, _defaultCameraPosX, _defaultCameraPosY))
        move->Then([self = Weak<UICharacterInfoPanel>(this)] {
            // Damping returns only after the move, so it doesn't lag on the way.
            if (auto camera = RoomCamera()) {
                camera->DampingX = self->_defaultDampingX;
                camera->DampingY = self->_defaultDampingY;
            }
        });
}
