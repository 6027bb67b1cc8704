#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

// Listeners in the order in which they came. They may come and go while the event is raised: those who leave are not
// called any more, those who join are called from the next time on. Even the event itself may go then, as with a button
// whose click closes its panel. A listener holds its panel weakly.
template <class... A>
class Event
{
public:
    using Listener = std::function<void(A...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { RemoveAll(); }

    uint32_t Add(Listener listener)
    {
        if (!_state)
            _state = std::make_shared<State>();
        _state->Entries.push_back(std::make_unique<Entry>(++_last, std::move(listener)));
        return _last;
    }
    void Remove(uint32_t token)
    {
        RemoveIf([token](const Entry& entry) { return entry.Token == token; });
    }
    void RemoveAll()
    {
        RemoveIf([](const Entry&) { return true; });
    }
    bool IsEmpty() const
    {
        return !_state || std::ranges::all_of(_state->Entries, [](const auto& entry) { return !entry->Token; });
    }

    void Raise(A... arguments)
    {
        if (!_state)
            return;
        struct Guard
        {
            std::shared_ptr<State> State;
            ~Guard()
            {
                if (--State->Raising == 0 && State->HasGone)
                    State->Sweep();
            }
        } guard{_state};
        auto& entries = guard.State->Entries;
        ++guard.State->Raising;
        for (size_t i = 0, count = entries.size(); i < count; ++i) {
            auto& entry = *entries[i];
            if (entry.Token)
                entry.Call(arguments...);
        }
    }

private:
    struct Entry
    {
        Entry(uint32_t token, Listener call) : Token(token), Call(std::move(call)) {}
        uint32_t Token; // 0 once removed
        Listener Call;
    };
    struct State
    {
        std::vector<std::unique_ptr<Entry>> Entries;
        int Raising = 0;
        bool HasGone = false;

        // What a listener holds may use this event while it goes, so the list is in order before the first one dies.
        void Sweep()
        {
            HasGone = false;
            std::vector<std::unique_ptr<Entry>> all, gone;
            all.swap(Entries);
            for (auto& entry : all)
                (entry->Token ? Entries : gone).push_back(std::move(entry));
        }
    };

    template <class P>
    void RemoveIf(P matches)
    {
        auto state = _state;
        if (!state)
            return;
        for (auto& entry : state->Entries)
            if (entry->Token && matches(*entry)) {
                entry->Token = 0;
                state->HasGone = true;
            }
        // A listener that runs right now must outlive its call.
        if (state->HasGone && !state->Raising)
            state->Sweep();
    }

    std::shared_ptr<State> _state;
    uint32_t _last = 0;
};
