#include "engine/draw/Standing.h"

#include "engine/data/Classes.h"
#include "engine/scene/Transform.h"

#include <bit>

REGISTER_CLASS(Standing);

uint32_t Standing::Line() const
{
    // The bits of numbers above 0 are in the order of the numbers, those below in the opposite one.
    auto bits = std::bit_cast<uint32_t>(-Trans().Raw()->Position().Y - Foot);
    return bits >> 31 ? ~bits : bits | 1u << 31;
}
