/*
 * Draws a frame through the running cameras and notes whether something in it moved fast. DrawAll
 * clears the screen, draws the ordinary cameras, then those overlays that no camera stacks. Draw
 * may do this twice, when textures arrive after the first round.
 */
#include "engine/draw/Screen.h"

#include "engine/draw/Batch.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/FileTexture.h"
#include "engine/draw/Window.h"
#include "engine/task/Time.h"

#include <algorithm>

static bool hasMoved = false;
static constexpr float SlowSpeed = 0.15f; // heights of the screen in a second

static void DrawAll()
{
    auto& device = Device::Current();
    device.SetTarget(0, Window::Width(), Window::Height());
    device.Clear({0, 0, 0, 1});

    auto& cameras = Camera::Running();
    for (auto* camera : cameras)
        if (!camera->IsOverlay)
            camera->Draw();
    // Panels are there with and without a map behind them.
    auto isStacked = [&](auto* overlay) {
        return std::any_of(cameras.begin(), cameras.end(), [&](auto* camera) { return camera->Stacks(*overlay); });
    };
    for (auto* camera : cameras)
        if (camera->IsOverlay && !isStacked(camera))
            camera->Draw();
}

void Screen::Draw()
{
    FileTexture::Step();
    FileTexture::Gather();
    DrawAll();
    Device::Current().Prepare();
    // Measured before a second round can disturb it. Frames shorter than 0.01 seconds count as
    // that long, so the limit stays at 0.0015 heights or more.
    hasMoved = Batch::TakeLongestWay() > SlowSpeed * std::max(Time::RealDelta(), 0.01f);
    if (FileTexture::Fetch()) {
        DrawAll();
        Batch::TakeLongestWay(); // the same again
    }
}

bool Screen::HasMoved() { return hasMoved; }
