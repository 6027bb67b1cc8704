#include "core/sheets/Table.h"

#include <cstdlib>

// A table file from anywhere is read or refused, and what was read survives being written.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    auto table = Make<sheets::Table>();
    try {
        table->Deserialize({reinterpret_cast<const char*>(data), size});
    } catch (const std::runtime_error&) {
    }
    auto written = table->Serialize();
    auto copy = Make<sheets::Table>();
    copy->Deserialize(written);
    if (copy->Serialize() != written)
        std::abort();
    return 0;
}
