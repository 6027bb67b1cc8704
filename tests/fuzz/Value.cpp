#include "engine/data/Value.h"

#include <cstdlib>

// Whatever a text says, it is refused or comes back the same from its own print.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size)
{
    try {
        auto value = Value::Parse({bytes, size});
        auto printed = value.Print();
        if (Value::Parse(printed).Print() != printed || Value::Parse(value.Print(true)).Print() != printed)
            std::abort();
    } catch (const Value::Broken&) {
    }
    return 0;
}
