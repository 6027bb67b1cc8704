/*
 * Packs rectangles into a page by keeping the outline of those already placed as steps from left
 * to right. Place tries the left end of each step, takes the lowest spot and raises the outline
 * there. The steps cover the page's width without gaps, and HeightAt relies on that to stop before
 * the list ends.
 */
#include "engine/draw/Packing.h"

#include <algorithm>
#include <limits>

// The height at which a rectangle would rest on the skyline from this step on; beyond the page where it doesn't fit.
int Packing::HeightAt(size_t step, int width) const
{
    if (_skyline[step].X + width > _width)
        return std::numeric_limits<int>::max();
    int height = 0;
    for (int left = width; left > 0; left -= _skyline[step++].Width)
        height = std::max(height, _skyline[step].Y);
    return height;
}

bool Packing::Place(int width, int height, int& x, int& y)
{
    size_t best = 0;
    int lowest = std::numeric_limits<int>::max();
    for (size_t i = 0; i < _skyline.size(); ++i)
        if (int at = HeightAt(i, width); at < lowest) {
            lowest = at;
            best = i;
        }
    // Taken from the page's height, since adding to the value for "no room" would overflow.
    if (width <= 0 || height <= 0 || lowest > _height - height)
        return false;

    x = _skyline[best].X;
    y = lowest;
    _skyline.insert(_skyline.begin() + best, {x, y + height, width});
    // Steps under the new one are cut or dropped: on an empty page 100 wide, a rectangle 30 wide
    // leaves steps of 30 and 70.
    for (size_t next = best + 1; next < _skyline.size();) {
        int covered = x + width - _skyline[next].X;
        if (covered <= 0)
            break;
        if (covered < _skyline[next].Width) {
            _skyline[next].X += covered;
            _skyline[next].Width -= covered;
            break;
        }
        _skyline.erase(_skyline.begin() + next);
    }
    return true;
}
