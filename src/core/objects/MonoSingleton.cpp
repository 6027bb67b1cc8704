/*
 * Cuts a readable class name behind its last colon: "game::Panel" becomes "Panel".
 */
#include "core/objects/MonoSingleton.h"

#include <boost/core/demangle.hpp>

std::string ShortName(const std::type_info& type)
{
    auto name = boost::core::demangle(type.name());
    auto scope = name.rfind(':');
    return scope == name.npos ? name : name.substr(scope + 1);
}
