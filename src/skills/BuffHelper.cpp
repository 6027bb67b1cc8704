/*
 * Leaves roles untouched: adding, removing, waking and immunizing do nothing, and both questions
 * are answered with false.
 */
#include "skills/BuffHelper.h"

Task<> BuffHelper::AddBuff(Ref<BattleRole>, Ref<BattleRole>, int32_t, std::string)
{
    return {};
}

Task<> BuffHelper::RemoveBuff(Ref<BattleRole>, int32_t)
{
    return {};
}

// False even straight after AddBuff, so don't wait for it to turn true.
bool BuffHelper::HaveBuff(const Ref<BattleRole>&, int32_t)
{
    return false;
}

void BuffHelper::ActiveBuff(const Ref<BattleRole>&, int32_t, bool)
{
}

Task<> BuffHelper::AddImmunizationBuff(Ref<BattleRole>, int32_t)
{
    return {};
}

void BuffHelper::RemoveImmunizationBuff(const Ref<BattleRole>&, int32_t)
{
}

bool BuffHelper::CheckBuffActive(const Ref<BattleRole>&, int32_t)
{
    return false;
}
