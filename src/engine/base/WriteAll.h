#pragma once

#include <cerrno>
#include <string_view>

#include <unistd.h>

// Writes everything to an open file or tells that it can't. Safe in a signal handler.
inline bool WriteAll(int file, std::string_view bytes)
{
    while (!bytes.empty()) {
        auto written = write(file, bytes.data(), bytes.size());
        if (written > 0)
            bytes.remove_prefix(written);
        else if (written == 0 || errno != EINTR)
            return false;
    }
    return true;
}
