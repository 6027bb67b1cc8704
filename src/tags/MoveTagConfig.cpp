/*
 * Takes the investigator across an obstacle, to a mark in the same place or into another room. Use
 * rolls the family's check and measures it against the level that the author asks for, which may
 * turn the rolled result into a plain success or failure. Depending on that he is moved, stumbles
 * or falls, and the author's steps run last, for the result as corrected. A stumble brings a
 * second roll, which decides about the harm.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/ways/PathFollower.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "model/records/HeroChange.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/DiceValueData.h"
#include "tags/JudgeTagConfig.h"

namespace {

// Something to climb over, jump across or squeeze through. Whoever fails may fall.
class MoveTagConfig final : public JudgeTagConfig
{
public:
    // Use casts these to EDiceResult by number (0, 1, 2), so their order has to go on matching
    // that enum.
    enum class EMoveCheck { None, GreatSuccess, Success };
    BOOST_DESCRIBE_NESTED_ENUM(EMoveCheck, None, GreatSuccess, Success)

    MoveTagConfig() : JudgeTagConfig(EMapTag::Move)
    {
        // By default the way stays open for another try, no menu follows, and the button does
        // nothing while there is an alert.
        IsNoAwakeOpen = IsDouble = true;
        BanTagType = EBanTagType::Alert;
    }

    bool MoveToRoom = false; // else to the unit's mark
    ESeekerType TargetPosType = ESeekerType::Base;
    bool UseDoorKey = false; // to this door:
    std::string DoorKey;
    Ref<BattleMapCardData> CardData;         // or to this thing
    bool IsCustomFail = false;               // the author's steps are all that a failure costs
    bool IsForceMove = false;                // he gets there in any case
    int32_t MaxVaule = 0;                    // only for those who are this good
    EMoveCheck TarResult = EMoveCheck::None; // what he needs; with None only a great failure is one
    FIELDS(JudgeTagConfig, MoveToRoom, TargetPosType, UseDoorKey, DoorKey, CardData, IsCustomFail, IsForceMove, MaxVaule,
           TarResult)

    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        // A lower bound, despite the name: with MaxVaule 50 a Motion of 49 gives no button and 50
        // gives one.
        const bool isAble = BattleHelper::GetSkillVaule(EExploreSkill::Motion) >= MaxVaule;
        return isAble ? GetOptionViewData(element) : std::nullopt;
    }

protected:
    EDiceResult Needed() const override
    {
        // The panel is told Success for None as well; the milder rule for None is applied in Use,
        // after the roll.
        return TarResult == EMoveCheck::GreatSuccess ? EDiceResult::GreatSuccess : EDiceResult::Success;
    }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        auto result = co_await Roll();
        const auto needed = BattleHelper::GetLevel(static_cast<EDiceResult>(TarResult));
        // The worst outcome is settled first, whatever level was asked for. A forced move comes
        // before the fall, so the hit plays where he has arrived.
        if (result == EDiceResult::GreatFail) {
            if (IsForceMove)
                co_await MoveToTarget(element);
            if (!IsCustomFail)
                co_await Fall(-6);
        } else if (result != EDiceResult::GreatSuccess && BattleHelper::GetLevel(result) < needed) {
            // Overwritten so that TriggerOption runs the steps for a failure: if GreatSuccess is
            // asked for, a rolled Success ends up here.
            result = EDiceResult::Fail;
            if (!IsCustomFail)
                co_await Stumble(element);
        } else {
            // Whatever reaches the level counts as a plain Success, even a rolled Fail if the
            // author asks for so little. A GreatSuccess is kept, for the steps of its own that it
            // may have.
            if (result != EDiceResult::GreatSuccess)
                result = EDiceResult::Success;
            co_await MoveToTarget(element);
        }
        co_await TriggerOption(result, element);
        co_return EMenu::AsAuthored;
    }

    // A check on DEX decides how the failure ends: GreatFail costs 3 points, Fail costs what the
    // die shows, and anything better costs nothing. Luck may be used here, although the Motion
    // check itself doesn't allow it.
    Task<> Stumble(Ref<MapUnitElement> element)
    {
        auto balance = TagHelper::PlainCheck(EExploreSkill::None, EHeroAttribute::DEX);
        const auto caught = co_await TagHelper::Roll(balance, true, EDiceShowType::NotBigSuc);
        if (IsForceMove)
            co_await MoveToTarget(element);
        const std::string dice = "-1D3";
        if (caught == EDiceResult::GreatFail)
            co_await Fall(-3);
        else if (caught == EDiceResult::Fail)
            co_await Fall(DiceData::Parse(dice)->GetValue(), dice);
    }

    static Task<> Fall(int32_t change, std::string dice = "")
    {
        // The hit is played to its end before the points are taken. Without a hero or his model
        // the loss is applied all the same.
        if (auto hero = BattleHelper::MapHero(); hero && hero->Model)
            co_await hero->Model->PlayHit("", ERolePointType::Center);
        co_await HeroChange::Apply(ERoleExtraAttribute::CurrentHp, change, dice);
    }

    // --- Where to ---

    Task<> MoveToTarget(Ref<MapUnitElement> element)
    {
        auto hero = BattleHelper::MapHero();
        if (!hero || !element)
            return {};
        // Set before either way of moving, since both place him afterwards.
        hero->SetSeekerLayer(TargetPosType);
        if (MoveToRoom)
            return JumpToTarRoom(hero, element);
        // The mark is held weakly; if it is gone, he stays where he is.
        if (auto mark = element->InteractiveTip.Lock()) {
            hero->PathFind->Teleport(mark->Trans()->Position());
            // Teleport moves him past the usual walking, so his position is refreshed by hand.
            hero->FreshPos();
        }
        return {};
    }

    Ref<MapNodeElement> Target() const
    {
        auto map = BattleHelper::MapContent();
        // The door takes precedence: with UseDoorKey set, CardData is not looked at.
        if (UseDoorKey)
            return map->GetDoor(DoorKey);
        // The first node with this card data is taken. Without CardData none matches, and
        // JumpToTarRoom then leaves him where he is.
        for (auto& node : map->GetAllNode())
            if (CardData && node->NodeData == CardData)
                return node;
        return nullptr;
    }

    Task<> JumpToTarRoom(Ref<HeroRoleModel> hero, Ref<MapUnitElement> element)
    {
        auto target = Target();
        if (!target)
            co_return;
        co_await hero->EnterRoom(target->Room(), target->Trans()->Position(), false);
        // The bare index is no leftover: it enters DoorKey in the unit's record with an empty
        // value, and the presence of the key is what gets remembered. This happens after he has
        // entered the room, and for doors alone.
        if (auto record = element && UseDoorKey ? element->ViewData() : nullptr)
            record->DynamicDataMap[DoorKey];
    }
};
REGISTER_CLASS(MoveTagConfig);

} // namespace
