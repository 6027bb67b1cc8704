#include "engine/base/Object.h"

Object::~Object()
{
    if (!_watch)
        return;
    _watch->Target = nullptr;
    Unwatch(_watch);
}

int32_t Object::Identity() const
{
    if (!_identity)
        throw std::logic_error("an object made in code has no lasting identity");
    return _identity;
}

void Object::Dispose()
{
    // The destructor may take and drop handles to what it destroys.
    _owners = 1u << 30;
    // Everybody else finds none from here on, not something half taken apart.
    if (_watch)
        _watch->Target = nullptr;
    delete this;
}

Object::Watch* Object::Watched()
{
    if (!_watch)
        _watch = new Watch{this, 1};
    return _watch;
}

void Object::Unwatch(Watch* watch)
{
    if (watch && --watch->Watchers == 0)
        delete watch;
}

void ThrowMissing() { throw MissingObject("the object is gone"); }
