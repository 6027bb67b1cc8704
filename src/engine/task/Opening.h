#pragma once

#include <cstdint>

// A panel is opened, closed and opened again while flows of its earlier openings still wait. Each opening has its token,
// so that an old flow never answers for a new one:
//
//     auto opening = _opening.Begin();
//     co_await ...;
//     if (!_opening.Is(opening))
//         co_return;
class Opening
{
public:
    // Either ends the one before.
    uint32_t Begin() { return ++_current; }
    void End() { ++_current; }

    uint32_t Current() const { return _current; }
    bool Is(uint32_t token) const { return token == _current; }

private:
    uint32_t _current = 0;
};
