/*
 * Makes the event types loadable: registers them by class and lists the fields that are read and
 * written for each. An EventData starts with a TagsConfig of its own, so there is one even where
 * no tags are loaded.
 */
#include "events/EventData.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "events/dice/SkillContent.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(TriggerEvent);
REGISTER_CLASS(EventData);

// The identity as text. MapEventHelper keeps it in the unit's view data to remember which triggers
// the hero has already come to, so two triggers of a unit must not share one.
std::string TriggerEvent::Key() const { return ToText(Identity()); }

RECORD_FIELDS_OF(TriggerEvent, Type, NpcTriggerType, Distance, IsContinued, StagePointChangeType, StagePointChangeValue,
                 Checks, Funcs)

EventData::EventData() : Tags(Make<TagsConfig>()) {}

RECORD_FIELDS_OF(EventData, Tags, Triggers, ClickEventName, ClickEventDes, ClickChecks, ClickEventContents, SkillContents)

namespace {

// What authors planned for a map as a whole. It can be loaded, and nothing asks for it.
struct BaseMapEvent
{
    std::string Name;
    std::vector<Ref<BaseOption>> Opts;
    RECORD_FIELDS(Name, Opts)
};

class BattleMapEventData final : public DataAsset
{
    enum class EType { None, Random, Condition };
    BOOST_DESCRIBE_NESTED_ENUM(EType, None, Random, Condition)

    EType Type = EType::None;
    std::vector<BaseMapEvent> Events;
    FIELDS(DataAsset, Type, Events)
};
REGISTER_CLASS(BattleMapEventData);

} // namespace
