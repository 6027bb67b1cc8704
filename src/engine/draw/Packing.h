#pragma once

#include <cstddef>
#include <vector>

// Finds room for rectangles on one page: along the lowest stretch of the skyline that those before left.
class Packing
{
public:
    Packing(int width, int height) : _width(width), _height(height), _skyline{{0, 0, width}} {}

    // False when the page is full for this size.
    bool Place(int width, int height, int& x, int& y);

private:
    struct Step
    {
        int X, Y, Width;
    };
    int HeightAt(size_t step, int width) const;

    int _width, _height;
    std::vector<Step> _skyline;
};
