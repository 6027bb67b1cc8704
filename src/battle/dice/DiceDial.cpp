/*
 * Works out where the outcomes of one check begin and end, and turns rolls into angles on the
 * dial. The constructor fixes the borders, and the angles are then measured from them within the
 * arc of the outcome.
 */
#include "battle/dice/DiceDial.h"

#include "battle/dice/BattleDiceHelper.h"

#include <algorithm>

using enum EDiceShowType;

DiceDial::DiceDial(EDiceShowType type, int32_t checkValue)
    : _isContest(type == SkillDice || type == DarkSkill), _value(checkValue)
{
    // A great outcome that is ruled out keeps its default, -1 or 101, which the header reads as
    // having none.
    const bool isPlain = type == NotBigAll || type == DarkNotBigAll;
    if (!isPlain && type != NotBigSuc && type != DarkNotBigSuc)
        _greatSuccess = BattleDiceHelper::GetGreatSuccessValue(checkValue);
    if (!isPlain && type != NotBigFail && type != DarkNotBigFail)
        _greatFail = BattleDiceHelper::GetGreatFailureValue(checkValue);
    // For 45 this is 23 in a contest, otherwise 5, or 1 without a great success.
    _firstSuccess = (_isContest ? BattleDiceHelper::GetDifficultySuccessValue(checkValue) : std::max(_greatSuccess, 0)) + 1;
}

// So many rolls further on in an arc that has room for `count`. Where there is none, all lie at its beginning.
static float Along(DiceDial::Arc arc, int32_t rolls, int32_t count)
{
    // Angles shrink as rolls grow, so To is the lower limit of the clamp.
    return count <= 0 ? arc.From
                      : std::clamp(arc.From - arc.Width() * static_cast<float>(rolls) / static_cast<float>(count), arc.To,
                                   arc.From);
}

int32_t DiceDial::MiddleCount() const
{
    const int32_t end = std::min(_greatFail, 100);
    return _isContest ? end - _firstSuccess : end - std::max(_greatSuccess, 0);
}

float DiceDial::ValueAngle() const
{
    // Outside a contest, 45 lies 41 of 90 rolls along, at about 7.6 degrees.
    return Along(MiddleArc(), _value - (_isContest ? _firstSuccess : std::max(_greatSuccess, 0)), MiddleCount());
}

float DiceDial::AngleOf(int32_t roll, EDiceResult result) const
{
    switch (result) {
    case EDiceResult::GreatSuccess: return Along(GreatSuccess, roll - 1, _greatSuccess - 1);
    case EDiceResult::DiffSuc: return Along(HardSuccess, roll - _greatSuccess, _firstSuccess - 1 - _greatSuccess);
    // With great success, 100 lands exactly at the arc's end; without it, a little before.
    case EDiceResult::GreatFail: return Along(GreatFail, roll - _greatFail, (HasGreatSuccess() ? 100 : 101) - _greatFail);
    default: return Along(MiddleArc(), roll - _firstSuccess, MiddleCount());
    }
}
