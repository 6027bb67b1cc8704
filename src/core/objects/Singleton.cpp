/*
 * Keeps the destroy functions of created singletons, so that they can run in reverse order.
 */
#include "core/objects/Singleton.h"

#include <vector>

namespace {

std::vector<void (*)()> created;

} // namespace

void Singletons::Remember(void (*destroy)())
{
    // A singleton that is created again moves to the end and is not listed twice.
    std::erase(created, destroy);
    created.push_back(destroy);
}

void Singletons::DestroyAll()
{
    while (!created.empty()) {
        auto* destroy = created.back();
        // Taken off before the call, because destroy may itself create a singleton and push here.
        created.pop_back();
        destroy();
    }
}
