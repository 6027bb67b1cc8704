#include "skills/BuffHelper.h"

Task<> BuffHelper::AddBuff(Ref<BattleRole>, Ref<BattleRole>, int32_t, std::string)
{
    return {};
}

Task<> BuffHelper::RemoveBuff(Ref<BattleRole>, int32_t)
{
    return {};
}

bool BuffHelper::HaveBuff(const Ref<BattleRole>&, int32_t)
{
    return false;
}
