/*
 * Rolls for hiding at a place and charges stage power for the try, whether it succeeds or not. On
 * a success Hide sets the stealth state, starts the animation and sends the hero to the spot
 * before the power is taken. TriggerOption follows, and after a great failure the enemies in the
 * active room are alerted last. A plain failure differs from the other results in the menu value
 * that Use returns.
 */
#include "core/helpers/BattleHelper.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/records/HeroChange.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "tags/JudgeTagConfig.h"

namespace {

// A place to hide: who finds it stays unseen there until the player moves him.
class StealthTagConfig final : public JudgeTagConfig
{
public:
    StealthTagConfig() : JudgeTagConfig(EMapTag::Stealth) {}

    bool IsCustomPos = false; // else where the unit is
    Vec3 TarWorldPos;
    bool IsLocal = false; // counts from the unit
    // A change, not a price: -1 takes one point, and Effort turns it into 1.
    int32_t ConstomPower = -1;
    FIELDS(JudgeTagConfig, IsCustomPos, TarWorldPos, IsLocal, ConstomPower)

    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        return TagHelper::CheckPowerCanUse() ? GetOptionViewData(element) : std::nullopt;
    }

protected:
    int32_t Effort() const override { return -ConstomPower; }
    Task<bool> Prepare(Ref<MapUnitElement> element) override { return TagHelper::AskForPower(element); }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        // Lives until Use is finished, so it covers the roll, the walk, the steps and the alert.
        const HeroRoleModel::Hold busy(BattleHelper::MapHero()); // whoever has seen him waits until that is told
        const auto result = co_await Roll();
        if (BattleHelper::IsSuccess(result))
            co_await Hide(element);
        co_await HeroChange::Apply(ERoleExtraAttribute::StagePower, ConstomPower);
        co_await TriggerOption(result, element);
        if (result == EDiceResult::GreatFail)
            AlertEnemies();
        co_return result == EDiceResult::Fail ? EMenu::AsBefore : EMenu::AsAuthored;
    }

    // This is no coroutine: state and animation are set as soon as it is called, and the walk is
    // the task it returns.
    Task<> Hide(Ref<MapUnitElement> element)
    {
        auto hero = BattleHelper::MapHero();
        // Without a hero or a unit nothing changes and the task is empty, but Use still charges
        // the power and triggers the option.
        if (!hero || !element)
            return {};
        BattleHelper::HeroData()->ExploseStateData.HideState = ERoleHideState::Stealth;
        if (hero->Model)
            hero->Model->PlayModelAnim("Hide");
        // With the unit at (2, 0, 5) and TarWorldPos (1, 0, 0), the hero goes to (2, 0, 5) by
        // default, to (1, 0, 0) with IsCustomPos, and to (3, 0, 5) with IsLocal as well. IsLocal
        // alone has no effect.
        const Vec3 place = element->Trans()->Position();
        return hero->AutoMoveToPos(!IsCustomPos ? place
                                   : IsLocal    ? place + TarWorldPos
                                                : TarWorldPos,
                                   ETriggerAuthority::OnlyMove, 0.1f);
    }

    static void AlertEnemies()
    {
        auto record = BattleHelper::Record();
        if (auto room = record ? record->CurrentActiveRoom() : nullptr)
            for (auto& npc : room->Npcs)
                if (npc && npc->NpcType == ENpcType::Enemey)
                    npc->CurrentState = EAlertState::Alert;
    }
};
REGISTER_CLASS(StealthTagConfig);

} // namespace
