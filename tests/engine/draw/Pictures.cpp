/*
 * Compares a drawn picture with the one kept under its name, allowing for small differences
 * between drivers. Compare goes through the tiles and answers with a reason, or with empty text if
 * the pictures agree; LooksLike turns this into a test result and saves a picture that differs.
 */
#include "tests/engine/draw/Pictures.h"

#include "engine/base/Text.h"
#include "engine/draw/Window.h"
#include "tests/SourceFolder.h"

#include <cstdlib>
#include <filesystem>

namespace {

constexpr int TileSize = 8;
// Four pixels turned from black to white make a tile 4 * 255 / 64 = 15.9 and fail, three pass. A
// shift of 2 everywhere passes in the tiles but not on average.
constexpr double MostInTile = 14, MostOnAverage = 1; // of 255

// The mean difference of the channels within one tile.
double Difference(const Picture& a, const Picture& b, int left, int top)
{
    // Tiles at the right and lower edge may be cut, so the sum is divided by their real area.
    int right = std::min(left + TileSize, a.Width), bottom = std::min(top + TileSize, a.Height);
    double sum = 0;
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            for (int c = 0; c < 3; ++c)
                sum += std::abs(a.At(x, y)[c] - b.At(x, y)[c]);
    return sum / ((right - left) * (bottom - top) * 3);
}

std::string Compare(const Picture& now, const Picture& kept)
{
    if (kept.IsEmpty())
        return "there is no kept picture";
    // Must come before the loop, which reads both pictures at the same places.
    if (now.Width != kept.Width || now.Height != kept.Height)
        return "the size is another";
    double sum = 0;
    int tiles = 0;
    for (int y = 0; y < now.Height; y += TileSize)
        for (int x = 0; x < now.Width; x += TileSize, ++tiles) {
            double difference = Difference(now, kept, x, y);
            sum += difference;
            if (difference > MostInTile)
                return "it differs at " + ToText(x) + ", " + ToText(y);
        }
    return sum / tiles > MostOnAverage ? "it differs all over" : "";
}

} // namespace

testing::AssertionResult LooksLike(const Picture& picture, const std::string& name)
{
    std::string kept = SourceFolder() + "/tests/pictures/" + name + ".png";
    auto difference = Compare(picture, Picture::Load(kept));
    if (difference.empty())
        return testing::AssertionSuccess();

    // Being set is enough, whatever the value: the new picture then replaces the kept one and the
    // test passes.
    bool isKept = std::getenv("HOLLOWMERE_KEEP_PICTURES");
    std::string folder = SourceFolder() + "/build/pictures/";
    std::filesystem::create_directories(folder);
    std::string file = isKept ? kept : folder + name + ".png";
    picture.Save(file);
    return isKept ? testing::AssertionSuccess() : testing::AssertionFailure() << difference << ": see " << file;
}

// Opens the window at the first call and finds it open later.
bool CanDraw() { return Window::IsOpen() || Window::Open({"Tests", 640, 360}); }
