#pragma once

#include "battle/Kinds.h"

// Where rolls lie on the dial of the dice panel, for one check. Angles are degrees from the top and grow to the left:
// the dial begins with 1 at the lower left, and ends with 100 at the lower right. Each outcome has an arc of its own,
// which all its rolls share.
class DiceDial
{
public:
    struct Arc
    {
        float From = 0, To = 0;
        float Width() const { return From - To; }
    };
    static constexpr Arc GreatSuccess{138, 94}, HardSuccess{85, 49}, Middle{85, -85}, ContestMiddle{44, -85},
        GreatFail{-94, -138};

    DiceDial() = default;
    DiceDial(EDiceShowType type, int32_t checkValue);

    bool IsContest() const { return _isContest; }
    bool HasGreatSuccess() const { return _greatSuccess >= 0; }
    bool HasGreatFail() const { return _greatFail <= 100; }
    // Between the great ones.
    int32_t FirstMiddle() const { return _isContest ? _greatSuccess + 1 : _firstSuccess; }
    int32_t FirstSuccess() const { return _firstSuccess; }
    int32_t LastFail() const { return _greatFail - 1; }

    // Plain success and failure; hard success has an arc before them.
    Arc MiddleArc() const { return _isContest ? ContestMiddle : Middle; }
    // Where success ends.
    float ValueAngle() const;
    float AngleOf(int32_t roll, EDiceResult result) const;

private:
    int32_t MiddleCount() const;

    bool _isContest = false;
    int32_t _value = 0;
    int32_t _greatSuccess = -1, _firstSuccess = 1, _greatFail = 101;
};
