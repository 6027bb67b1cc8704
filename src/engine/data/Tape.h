#pragma once

#include "engine/data/Value.h"

#include <algorithm>

// How a value comes about, noted step by step: that takes a fraction of the time, and any thread can play it.
class Tape
{
public:
    // A member or an item is open from here on, until Leave.
    void Enter(std::string_view member) { Note('e', member); }
    void Item() { Page(1) += 'i'; }
    void Leave() { Page(1) += 'l'; }
    // What is open is this.
    void Put(bool value) { Note('b', &value, sizeof value); }
    void Put(int64_t value) { Note('n', &value, sizeof value); }
    void Put(int32_t value) { Put(int64_t{value}); }
    void Put(double value) { Note('d', &value, sizeof value); }
    void Put(std::string_view value) { Note('t', value); }
    void Put(const char* value) { Put(std::string_view(value)); }
    void PutNumbers(const float* values, size_t count)
    {
        Note('f', std::string_view(reinterpret_cast<const char*>(values), count * sizeof(float)));
    }
    void PutList() { Page(1) += 's'; }
    void PutMap() { Page(1) += 'm'; }

    template <class T>
    void Member(std::string_view name, const T& value)
    {
        Enter(name);
        Put(value);
        Leave();
    }

    Value Play() const;

private:
    // For a step and all that it needs to know. Pages never move: growing would cost more than the steps.
    std::string& Page(size_t size)
    {
        if (_pages.empty() || _pages.back().capacity() - _pages.back().size() < size) {
            const size_t usual = _pages.empty() ? 1 << 10 : 1 << 16; // most objects are small
            _pages.emplace_back().reserve(std::max(size, usual));
        }
        return _pages.back();
    }
    void Note(char step, const void* bytes, size_t size)
    {
        auto& page = Page(1 + size);
        page += step;
        page.append(static_cast<const char*>(bytes), size);
    }
    void Note(char step, std::string_view text)
    {
        const auto size = static_cast<uint32_t>(text.size());
        auto& page = Page(1 + sizeof size + size);
        page += step;
        page.append(reinterpret_cast<const char*>(&size), sizeof size);
        page += text;
    }

    std::vector<std::string> _pages;
};
