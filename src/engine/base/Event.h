#pragma once

#include <cstdint>
#include <functional>
#include <vector>

// Listeners in the order in which they came. They may come and go while the event is raised: those who leave are not
// called any more, those who join are called from the next time on. A listener holds its panel weakly.
template <class... A>
class Event
{
public:
    using Listener = std::function<void(A...)>;

    uint32_t Add(Listener listener)
    {
        _listeners.push_back({++_last, std::move(listener)});
        return _last;
    }
    void Remove(uint32_t token)
    {
        for (size_t i = 0; i < _listeners.size(); ++i)
            if (_listeners[i].Token == token) {
                if (_raising)
                    _listeners[i] = {};
                else
                    _listeners.erase(_listeners.begin() + i);
                return;
            }
    }
    void RemoveAll()
    {
        if (!_raising)
            return _listeners.clear();
        for (auto& entry : _listeners)
            entry = {};
    }
    bool IsEmpty() const { return _listeners.empty(); }

    void Raise(A... arguments)
    {
        struct Guard
        {
            Event& Self;
            ~Guard()
            {
                if (--Self._raising == 0)
                    std::erase_if(Self._listeners, [](const Entry& entry) { return !entry.Call; });
            }
        } guard{*this};
        ++_raising;
        for (size_t i = 0, count = _listeners.size(); i < count; ++i) {
            // A copy: the listener may remove itself while it runs.
            if (auto call = _listeners[i].Call)
                call(arguments...);
        }
    }

private:
    struct Entry
    {
        uint32_t Token = 0;
        Listener Call;
    };
    std::vector<Entry> _listeners;
    uint32_t _last = 0;
    int _raising = 0;
};
