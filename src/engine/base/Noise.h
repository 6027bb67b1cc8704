#pragma once

#include <cmath>
#include <cstdint>

// Gradient noise from 0 to 1: the same for the same point, soft in between, and a half on every whole number.
inline float Noise(float x, float y = 0)
{
    auto slope = [](int x, int y, float dx, float dy) {
        uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
        h = (h ^ h >> 13) * 1274126177u;
        constexpr float Ways[8][2]{{1, 0},
                                   {-1, 0},
                                   {0, 1},
                                   {0, -1},
                                   {0.7071f, 0.7071f},
                                   {-0.7071f, 0.7071f},
                                   {0.7071f, -0.7071f},
                                   {-0.7071f, -0.7071f}};
        auto& way = Ways[h >> 29];
        return way[0] * dx + way[1] * dy;
    };
    auto soft = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    // Far out there is nothing between the numbers any more; the noise starts anew before that.
    x = std::fmod(x, 65536.0f);
    y = std::fmod(y, 65536.0f);
    float left = std::floor(x), bottom = std::floor(y), dx = x - left, dy = y - bottom, sx = soft(dx), sy = soft(dy);
    int i = static_cast<int>(left), j = static_cast<int>(bottom);
    float low = slope(i, j, dx, dy) * (1 - sx) + slope(i + 1, j, dx - 1, dy) * sx;
    float high = slope(i, j + 1, dx, dy - 1) * (1 - sx) + slope(i + 1, j + 1, dx - 1, dy - 1) * sx;
    float noise = 0.5f + 0.7071f * (low * (1 - sy) + high * sy);
    return noise < 0 ? 0 : noise > 1 ? 1 : noise;
}
