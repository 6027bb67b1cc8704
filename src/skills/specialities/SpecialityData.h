#pragma once

#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "skills/specialities/SpecialityResFactory.h"

class BaseSpecialityCondition;
class BaseSpecialitySkill;
class ChangeInfoData;
class RoleData;

// One effect of a speciality that a role has.
class SpecialityData : public Object
{
public:
    Weak<RoleData> Owner;
    int32_t Id = 0;
    int32_t Index = 0;
    ESpecialityTrigger Trigger = ESpecialityTrigger::None;
    std::string TriggerParam;
    // None if the tables don't have it any more: then it does nothing.
    Ref<SpecialityConfig> Config;
    bool TriggerOnce = false;
    bool MultiRoomTrigger = false;
    bool Effected = false;
    bool Enabled = false;
    std::vector<Ref<BaseSpecialityCondition>> Conditions;
    std::vector<Ref<BaseSpecialitySkill>> Skills;

    SpecialityData();
    ~SpecialityData() override;

    void Install(const Ref<SpecialityConfig>& config);
    // Finds the configuration again, after a load too. What happens only once may happen again.
    void Install();
    void Reset();

    // Whether it happens on this occasion. What happens once in each room takes note of the room.
    virtual bool Matches(ESpecialityTrigger type, const SpecialityParam& param);
    virtual bool CheckConditions(const SpecialityParam& param) const;
    // What changes is told in the record, if there is one.
    virtual Task<> OnSpecialityDoEffect(Ref<ChangeInfoData> changeData, int32_t id);
    // Passive effects work from the moment in which the speciality is gained.
    Task<> TriggerNoneEffect(Ref<ChangeInfoData> changeData, int32_t id);
    // Passive effects that work once are taken back; what the others did stays.
    virtual Task<> OnSpecialityRemoved();

    void Describe(Fields& f) override;

private:
    // Rooms count as the same by their kind and name.
    std::vector<std::pair<EArtRoomType, std::string>> _triggerRooms;
};
