/*
 * Translates between values and names by walking the table from its start, with plain numbers as
 * the fallback both ways.
 */
#include "engine/base/Enum.h"

std::string EnumText(EnumNames names, int32_t value)
{
    for (auto& entry : names)
        if (entry.Value == value)
            return entry.Name;
    return ToText(value);
}

bool ParseEnum(EnumNames names, std::string_view text, int32_t& value)
{
    for (auto& entry : names)
        if (entry.Name == text) {
            value = entry.Value;
            return true;
        }
    // The number isn't checked against the table.
    return TryParse(text, value);
}
