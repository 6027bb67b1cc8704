#pragma once

#include "model/Kinds.h"
#include "model/roles/Ratio.h"

class RoleData;
namespace sheets {
struct VoroSkillSheet;
}

// One skill of a role, from 0 to 90.
class InterestSkill final : public Object
{
public:
    static constexpr int32_t Highest = 90;

    InterestSkill() : InterestSkill(EExploreSkill::None, 0) {}
    InterestSkill(EExploreSkill id, int32_t value);

    Weak<RoleData> Self;
    EExploreSkill Id = EExploreSkill::None;
    // An empty row for a skill that the tables don't have; never none.
    Ref<sheets::VoroSkillSheet> Cfg;
    bool CanUse = true;
    int32_t GreatSuccessCount = 0;

    // With the multipliers that are on it.
    int32_t Value() const { return _ratio.Apply(_value); }
    int32_t StoredValue() const { return _value; }
    // The same for somebody whose eyes, hands or legs may be hurt.
    int32_t GetValue() const;
    std::string Name() const;
    std::string Des() const;

    void SetValue(int32_t value);
    // To what is stored, whatever multiplies it right now.
    void AddValue(int32_t change) { SetValue(_value + change); }
    void AddRatio(float ratio) { _ratio.Add(ratio); }
    void ReturnRatio(float ratio) { _ratio.Return(ratio); }
    // After a load, and whenever the tables may have changed.
    void Reload(const Ref<RoleData>& role);
    // After a great success: some skills need several of them.
    void Grow();

    void Describe(Fields& f) override;

private:
    void FindCfg();

    Ratio _ratio;
    int32_t _value = 0;
};
