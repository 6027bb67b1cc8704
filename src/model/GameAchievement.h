#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"

// Something that an investigator has done, and when.
class BaseRecord : public Object
{
public:
    std::string Stamp;
};

class ItemGetRecord final : public BaseRecord
{
public:
    explicit ItemGetRecord(int32_t id = 0, std::string nodeName = "") : Id(id), NodeName(std::move(nodeName)) {}

    int32_t Id = 0;
    std::string Tag; // nobody writes it
    std::string NodeName;
};

class ItemUseRecord final : public BaseRecord
{
public:
    explicit ItemUseRecord(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
    bool IsNeedDice = false;
    EDiceResult DiceResult = EDiceResult::None;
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
