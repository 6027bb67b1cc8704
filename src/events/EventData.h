#pragma once

#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "events/Kinds.h"

#include <vector>

class SkillContent;
class TagsConfig;

// Something that happens to a map unit, and what it starts. Its lasting number is its key in saves.
class TriggerEvent final : public Object
{
public:
    ETriggerType Type = ETriggerType::None;
    ENpcTriggerType NpcTriggerType = ENpcTriggerType::None;
    // Along the way the hero would walk.
    float Distance = 0;
    // Fires all the time while he is in reach, not once each time he comes.
    bool IsContinued = false;
    ECompareType StagePointChangeType = ECompareType::Less;
    int32_t StagePointChangeValue = 0;
    std::vector<Ref<IBranchCheck>> Checks;
    std::vector<Ref<IOptionFunction>> Funcs;

    std::string Key() const;
    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }
};

// What can be done with a thing in a room.
class EventData final : public Object
{
public:
    EventData();

    Ref<TagsConfig> Tags;
    std::vector<Ref<TriggerEvent>> Triggers;
    std::string ClickEventName;
    std::string ClickEventDes;
    std::vector<Ref<BaseBranchCheck>> ClickChecks;
    std::vector<Ref<BaseOption>> ClickEventContents;
    std::vector<Ref<SkillContent>> SkillContents;

    void Describe(Fields& f) override;
};
