#pragma once

#include "engine/base/Text.h"

#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

// Every enumeration of the game is followed by BOOST_DESCRIBE_ENUM(EName, First, Second, ...) and so has names: for
// authored files, for keyword cells and for the log.

struct EnumEntry
{
    const char* Name;
    int32_t Value;
};
using EnumNames = std::span<const EnumEntry>;

template <class E>
EnumNames NamesOf()
{
    static_assert(boost::describe::has_describe_enumerators<E>::value, "describe it with BOOST_DESCRIBE_ENUM");
    static const auto names = [] {
        using Entries = boost::describe::describe_enumerators<E>;
        std::array<EnumEntry, boost::mp11::mp_size<Entries>::value> result{};
        size_t i = 0;
        boost::mp11::mp_for_each<Entries>(
            [&](auto entry) { result[i++] = {entry.name, static_cast<int32_t>(entry.value)}; });
        return result;
    }();
    return names;
}

// The name of a value; its number where it has none.
std::string EnumText(EnumNames names, int32_t value);
// Accepts a name, letter by letter, or a number.
bool ParseEnum(EnumNames names, std::string_view text, int32_t& value);

template <class E>
std::string EnumText(E value)
{
    return EnumText(NamesOf<E>(), static_cast<int32_t>(value));
}

template <class E>
bool ParseEnum(std::string_view text, E& value)
{
    int32_t number;
    if (!ParseEnum(NamesOf<E>(), text, number))
        return false;
    value = static_cast<E>(number);
    return true;
}
