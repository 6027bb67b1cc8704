/*
 * Runs one event step as a coroutine and keeps its failures from the caller. Enter checks whether
 * the element may go on, for a blocking step marks the element in the record and holds the hero,
 * then awaits Run.
 */
#include "events/BaseOption.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/MapEventHelper.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/saves/GameWorldRecord.h"

#include <optional>

namespace {

// What the running step belongs to. A step may run others, which find it told and leave it so.
class Triggering
{
public:
    explicit Triggering(Ref<MapUnitElement> element) : _element(std::move(element)), _record(BattleHelper::Record())
    {
        // The record is kept only by whoever set the mark, so a nested step for the same element
        // doesn't clear it early.
        if (_record && _record->CurrentTriggerNode != _element)
            _record->CurrentTriggerNode = _element;
        else
            _record = nullptr;
    }
    ~Triggering()
    {
        // Cleared only if it is still this element; a mark set by another step meanwhile stays.
        if (_record && _record->CurrentTriggerNode == _element)
            _record->CurrentTriggerNode = nullptr;
    }
    Triggering(const Triggering&) = delete;

private:
    Ref<MapUnitElement> _element;
    Ref<GameWorldRecord> _record;
};

} // namespace

bool BaseOption::GoesOn(const Ref<MapUnitElement>& element)
{
    return element && (element->Hero() || MapEventHelper::RunsNow(element));
}

Task<> BaseOption::Enter(Ref<MapUnitElement> element, bool isBlock)
{
    if (!GoesOn(element))
        co_return;
    // Declared outside the try, so both last across every suspension of Run and end after a
    // failure is logged, the hold first.
    std::optional<Triggering> triggering;
    std::optional<HeroRoleModel::Hold> hold;
    if (isBlock) {
        triggering.emplace(element);
        hold.emplace(BattleHelper::MapHero());
    }
    try {
        co_await Run(element);
    } catch (const std::exception& failure) {
        // A standard exception ends here, and whoever awaits this step continues as after a
        // success.
        auto kind = Classes::Of(*this);
        Log::Exception(failure, (kind ? kind->Name : "a step") + (element ? " of " + element->Name() : ""));
    }
}

std::string BaseOption::GetKey() { return _baseKey.empty() ? ToText(Identity()) : _baseKey; }

Ref<BaseRoleModel> BaseOption::GetRole(const std::string& npcKey)
{
    // An empty key means the hero of the map.
    if (npcKey.empty())
        return BattleHelper::MapHero();
    return BattleHelper::GetTarNpcModel(npcKey);
}

RECORD_FIELDS_OF(BaseOption, _baseKey)
