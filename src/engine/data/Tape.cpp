/*
 * Plays the noted steps back into a Value. A cursor runs through the pages in order, and a stack
 * of pointers tells what is open: entering pushes, leaving pops, and the other steps fill the top.
 */
#include "engine/data/Tape.h"

#include <cstring>

Value Tape::Play() const
{
    Value result;
    const char* at = nullptr;
    // Copied bytewise, as numbers lie unaligned behind their one-byte steps.
    auto read = [&at]<class T>(T value) {
        std::memcpy(&value, at, sizeof value);
        at += sizeof value;
        return value;
    };
    auto text = [&] {
        const auto size = read(uint32_t{});
        at += size;
        return std::string_view(at - size, size);
    };
    // The pointers hold because only the top one's list or map grows, while nothing inside it is
    // open.
    std::vector<Value*> open = {&result};
    for (auto& page : _pages)
        for (at = page.data(); at != page.data() + page.size();) {
            auto& value = *open.back();
            switch (*at++) {
            case 'e': {
                auto& map = value.ToMap();
                if (map.empty())
                    map.reserve(8);
                open.push_back(&map.emplace_back(text(), Value()).second);
                break;
            }
            case 'i': open.push_back(&value.Add({})); break;
            case 'l': open.pop_back(); break;
            case 'b': value = read(false); break;
            case 'n': value = read(int64_t{}); break;
            case 'd': value = read(double{}); break;
            case 't': value = text(); break;
            case 's': value.ToList(); break;
            case 'm': value.ToMap(); break;
            // The size counts bytes: 12 makes three numbers.
            case 'f': {
                auto& numbers = value.ToList();
                numbers.resize(read(uint32_t{}) / sizeof(float));
                for (auto& number : numbers)
                    number = read(float{});
                break;
            }
            }
        }
    return result;
}
