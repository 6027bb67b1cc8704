#pragma once

#include "engine/task/Task.h"

// A panel is opened, closed and opened again while flows of its earlier openings still wait. Each opening has its token,
// so that an old flow never answers for a new one:
//
//     Task<bool> UIMsgConfirmPanel::Ask()
//     {
//         auto opening = _opening.Begin();
//         co_await _opening.End(opening);   // a tap, Close() or the next Ask() ends it
//         co_return _opening.IsCurrent(opening) && _confirmed;
//     }
class Opening
{
public:
    // Ends the one before.
    uint32_t Begin()
    {
        _isOpen = true;
        return ++_last;
    }
    void Close() { _isOpen = false; }

    bool IsOpen() const { return _isOpen; }
    bool IsOpen(uint32_t token) const { return _isOpen && IsCurrent(token); }
    // Whether no other opening has begun since.
    bool IsCurrent(uint32_t token) const { return token == _last; }

    auto End(uint32_t token) const
    {
        return Until([this, token] { return !IsOpen(token); });
    }

private:
    uint32_t _last = 0;
    bool _isOpen = false;
};
