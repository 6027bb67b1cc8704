#pragma once

#include "engine/task/Task.h"

#include <algorithm>
#include <vector>

// Calls that need the same box, one after another:
//
//     const uint32_t turn = _turns.Join();
//     co_await _turns.Comes(turn);
//     if (_turns.IsOver(turn))
//         co_return; // the box was closed while we waited
//     ...
//     _turns.Leave(turn);
class Turns
{
public:
    uint32_t Join()
    {
        _line.push_back(++_last);
        return _last;
    }
    void Leave(uint32_t turn) { std::erase(_line, turn); }
    // Sends everybody home, also whoever has the box.
    void Close() { _line.clear(); }

    bool IsOver(uint32_t turn) const { return std::find(_line.begin(), _line.end(), turn) == _line.end(); }
    bool IsFirst(uint32_t turn) const { return !_line.empty() && _line.front() == turn; }
    bool IsEmpty() const { return _line.empty(); }
    // Costs nothing if the box is free.
    auto Comes(uint32_t turn) const
    {
        return Until([this, turn] { return _line.empty() || _line.front() == turn || IsOver(turn); });
    }

private:
    std::vector<uint32_t> _line;
    uint32_t _last = 0;
};
