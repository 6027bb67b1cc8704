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

// A step may run others, which find the hero held and leave him so. Some free him on purpose; the next one takes him again.
class HeroStandsStill
{
public:
    explicit HeroStandsStill(Ref<MapUnitElement> element)
        : _element(std::move(element)), _record(BattleHelper::Record()), _hero(BattleHelper::MapHero())
    {
        if (_record && _record->CurrentTriggerNode != _element)
            _record->CurrentTriggerNode = _element;
        else
            _record = nullptr;
        if (_hero && _hero->CurrentPlayerState == EPlayerState::None)
            _hero->CurrentPlayerState = EPlayerState::Action;
        else
            _hero = nullptr;
    }
    ~HeroStandsStill()
    {
        if (_hero && _hero->CurrentPlayerState == EPlayerState::Action)
            _hero->CurrentPlayerState = EPlayerState::None;
        if (_record && _record->CurrentTriggerNode == _element)
            _record->CurrentTriggerNode = nullptr;
    }
    HeroStandsStill(const HeroStandsStill&) = delete;

private:
    Ref<MapUnitElement> _element;
    Ref<GameWorldRecord> _record;
    Ref<HeroRoleModel> _hero;
};

} // namespace

Task<> BaseOption::Enter(Ref<MapUnitElement> element, bool isBlock)
{
    // Whoever has died leaves the scripts of all that he met behind.
    if (!element || (!element->Hero() && !MapEventHelper::RunsNow(element)))
        co_return;
    std::optional<HeroStandsStill> still;
    if (isBlock)
        still.emplace(element);
    try {
        co_await Run(element);
    } catch (const std::exception& failure) {
        auto kind = Classes::Of(*this);
        Log::Exception(failure, (kind ? kind->Name : "a step") + (element ? " of " + element->Name() : ""));
    }
}

std::string BaseOption::GetKey()
{
    return _baseKey.empty() ? ToText(Identity()) : _baseKey;
}

Ref<BaseRoleModel> BaseOption::GetRole(const std::string& npcKey)
{
    if (npcKey.empty())
        return BattleHelper::MapHero();
    return BattleHelper::GetTarNpcModel(npcKey);
}

RECORD_FIELDS_OF(BaseOption, _baseKey)
