/*
 * Passes the player's saving and loading on to SaveManager, and makes and keeps what describes a
 * save: time, room and small picture. SaveManager::Write calls FreshData on a copy, takes the copy
 * over into the slot, and then gives the picture to SetScreenshot, which needs FolderPath to be
 * set by then. Pictures come from the active room's camera and are shrunk by _ScaleTexture.
 */
#include "model/saves/SaveData.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "engine/files/SaveFiles.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"

#include <cmath>

REGISTER_CLASS(SaveData);

namespace {

constexpr int ScreenshotWidth = 192, ScreenshotHeight = 112;

// The colour between four pixels, in pixels from the upper left corner.
void Sample(const Picture& source, float x, float y, uint8_t* result)
{
    // floor, not a plain cast, which would turn -0.5 into 0. At x = -0.5, left is -1 and right is
    // 0.5.
    const auto left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    const float right = x - static_cast<float>(left), below = y - static_cast<float>(top);
    auto pixel = [&](int column, int row) {
        // Beyond the border the nearest edge pixel counts, so the callers may ask for points half
        // a pixel outside.
        return source.At(std::clamp(column, 0, source.Width - 1), std::clamp(row, 0, source.Height - 1));
    };
    for (int i = 0; i < 4; ++i) {
        const float upper = std::lerp(float(pixel(left, top)[i]), float(pixel(left + 1, top)[i]), right);
        const float lower = std::lerp(float(pixel(left, top + 1)[i]), float(pixel(left + 1, top + 1)[i]), right);
        result[i] = static_cast<uint8_t>(std::lround(std::lerp(upper, lower, below)));
    }
}

// The middle of it, or a phone's picture would be full of thin people. Rows count from below here, as in the world.
Picture _ScaleTexture(const Picture& source, int width, int height)
{
    Picture result{width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 4)};
    // The smaller ratio keeps the cut within the source. For 1920 x 1080 the ratios are 10 and
    // about 9.64; 9.64 takes the full height and leaves about 34 pixels out on either side.
    const float step = std::min(static_cast<float>(source.Width) / width, static_cast<float>(source.Height) / height);
    const float left = (source.Width - step * width) / 2, below = (source.Height - step * height) / 2;
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const float x = left + step * column - 0.5f;
            // Row 0 is the lowest: with 1080 rows and nothing cut off below, y is 1079.5, and the
            // result goes to the last row in memory.
            const float y = source.Height - 0.5f - below - step * row;
            Sample(source, x, y, &result.Pixels[(static_cast<size_t>(height - 1 - row) * width + column) * 4]);
        }
    return result;
}

} // namespace

Task<> SaveData::Save()
{
    // The slot stays untouched, so a new place from AddSave is still empty and is removed again.
    if (SaveManager::Instance()->IsAutoSave) {
        Log::Info("自动存档,无法存档");
        co_return;
    }
    co_await SaveManager::Instance()->Save(Ref<SaveData>(this), true);
}

Task<> SaveData::Load() { co_await SaveManager::Instance()->LoadData(Ref<SaveData>(this)); }

// Behind the world itself, which must not wait for a picture to be packed.
static Task<> KeepPicture(Picture picture)
{
    co_await NextFrame();
    co_await SaveFiles::SavePicture("Screenshot.png", std::move(picture));
}

static Picture SeeRoom()
{
    auto record = BattleHelper::Record();
    auto room = record ? record->CurrentActiveRoom() : nullptr;
    auto camera = room && room->RoomArt ? room->RoomArt->Cam.Lock() : nullptr;
    auto picture = camera ? camera->Capture(Window::Width(), Window::Height()) : Picture();
    // Rooms have no holes: where one can be seen through, the graphics card is gone already.
    return picture.IsEmpty() || picture.Pixels[3] == 0 ? Picture() : std::move(picture);
}

Picture SaveData::TakeScreenshot()
{
    auto picture = SeeRoom();
    return picture.IsEmpty() ? Picture() : _ScaleTexture(picture, ScreenshotWidth, ScreenshotHeight);
}

Picture SaveData::FreshData(const std::string& folderPath, const std::string& location, Picture view)
{
    IsEmpty = false;
    FolderPath = folderPath;
    SaveTime = static_cast<int64_t>(Clock::LocalUnixSeconds());
    LocationName = location;
    // A view taken earlier belongs to the moment being saved, so no new one replaces it.
    if (!view.IsEmpty())
        return view;
    auto picture = SeeRoom();
    if (picture.IsEmpty())
        return {};
    // Must be made before the full picture is moved away into KeepPicture.
    auto small = _ScaleTexture(picture, ScreenshotWidth, ScreenshotHeight);
    Forget(KeepPicture(std::move(picture)));
    return small;
}

Ref<Sprite> SaveData::GetScreenshot()
{
    // Read from disk when first asked for, then kept. A place without a folder has none.
    if (!_screenshot && !FolderPath.empty())
        _screenshot = Sprite::From(SaveFiles::LoadPicture(FolderPath + "/screenshot.png"));
    return _screenshot;
}

void SaveData::SetScreenshot(Picture picture)
{
    // The sprite is made first, since saving moves the picture away. An empty picture deletes the
    // file, or the old view would stand beside the new save.
    _screenshot = Sprite::From(picture);
    const std::string file = FolderPath + "/screenshot.png";
    if (picture.IsEmpty())
        SaveFiles::Delete(file);
    else
        Forget(SaveFiles::SavePicture(file, std::move(picture)));
}

RECORD_FIELDS_OF(SaveData, Key, IsEmpty, IsAuto, LocationName, SaveTime, FolderPath)
