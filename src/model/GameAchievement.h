#pragma once

#include "engine/base/Object.h"

// Something that an investigator has done, and when.
class BaseRecord : public Object
{
public:
    std::string Stamp;
};

class SpecialityGetRecord final : public BaseRecord
{
public:
    explicit SpecialityGetRecord(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
};

namespace GameAchievement {

// Only while a story runs.
inline void AddRecord(const Ref<BaseRecord>&) {}

} // namespace GameAchievement
