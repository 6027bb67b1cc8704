/*
 * Answers the conditions of scripts that concern rooms, visibility, story time, records, clues and
 * the panels that are open. Each class reads the live state when IsReach is called and keeps
 * nothing from it, so the same condition may answer differently a step later. Records of the world
 * and of units are both fetched through Remembered, which picks the key that belongs to the kind
 * of record. A panel that isn't open is treated as one with nothing in it.
 */
#include "core/helpers/BattleHelper.h"
#include "core/worlds/HallWorld.h"
#include "events/BaseBranchCheck.h"
#include "events/Kinds.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/items/ShopData.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

// Conditions about places, about the time, and about what has happened.
namespace {

using Unit = Ref<MapUnitElement>;

bool Contains(const std::vector<std::string>& list, const std::string& text)
{
    return std::find(list.begin(), list.end(), text) != list.end();
}

// --- Places ---

// Where somebody is.
class RoomCheck final : public BaseBranchCheck
{
    std::string RoomKey;
    bool IsMuti = false;
    std::vector<std::string> RoomKeys;
    EExitType Type = EExitType::Exit;
    std::string NpcKey;
    FIELDS(BaseBranchCheck, RoomKey, IsMuti, RoomKeys, Type, NpcKey)

    bool IsReach(const Unit& element) override
    {
        // A key that finds nobody doesn't fall back to the unit.
        auto target = NpcKey.empty() ? element : Unit(BattleHelper::MapContent()->GetNpcRoleModel(NpcKey));
        // Somebody who isn't found is in no room and not outside one either: Exit and NoExit both
        // fail.
        if (!target)
            return false;
        // IsMuti chooses which field counts. With it set RoomKey is ignored, and an empty RoomKeys
        // contains no room, so NoExit holds.
        return Matches(Type, IsMuti ? Contains(RoomKeys, target->RoomKey) : target->RoomKey == RoomKey);
    }
};
REGISTER_CLASS(RoomCheck);

// Which variant of his room the hero sees.
class RoomIndexCheck final : public BaseBranchCheck
{
    enum class EType { Same, NoSame };
    BOOST_DESCRIBE_NESTED_ENUM(EType, Same, NoSame)

    int32_t Index = 0;
    EType Type = EType::Same;
    FIELDS(BaseBranchCheck, Index, Type)

    bool IsReach(const Unit&) override
    {
        auto room = BattleHelper::Record()->CurrentActiveRoom();
        // No room, or a room without its art, counts as a different variant, whatever the Index.
        const bool isSame = room && room->RoomArt && room->RoomArt->ActiveBranchId == Index;
        // Compares two yes-or-no answers: variant 2 with Index 1 gives false on the left, and
        // NoSame gives false on the right, so it holds.
        return isSame == (Type == EType::Same);
    }
};
REGISTER_CLASS(RoomIndexCheck);

// Whether something or somebody can be seen.
class GameObjectCheck final : public BaseBranchCheck
{
    enum class EType { Active, UnActive };
    BOOST_DESCRIBE_NESTED_ENUM(EType, Active, UnActive)

    std::string NodeKey;
    std::string NpcKey;
    EType Type = EType::Active;
    FIELDS(BaseBranchCheck, NodeKey, NpcKey, Type)

    bool IsReach(const Unit& element) override
    {
        // The later one wins: the node over the NPC, the NPC over the unit. A key that finds
        // nothing leaves no target, instead of the one before.
        auto target = element;
        if (!NpcKey.empty())
            target = BattleHelper::MapContent()->GetNpcRoleModel(NpcKey);
        if (!NodeKey.empty())
            target = BattleHelper::GetTarNode(NodeKey);
        // What isn't found can't be seen, so UnActive holds for it and Active doesn't.
        return (target && target->Owner()->IsActiveInTree()) == (Type == EType::Active);
    }
};
REGISTER_CLASS(GameObjectCheck);

// --- Time and memories ---

Ref<MapRecordValue> Remembered(ERecordType type, const std::string& elementKey, const std::string& worldKey,
                               const Unit& element)
{
    // Only the key that fits the kind is used. Whatever is authored in the other has no effect.
    return RecordHelper::LoadRecord(type == ERecordType::World ? worldKey : elementKey, type, element);
}

// In hours of the story; counted from a record, if there is to be one.
class TimeCheck final : public BaseBranchCheck
{
    bool IsLoadRecord = false;
    std::string ElementKey;
    std::string WorldKey;
    ERecordType RecordType = ERecordType::World;
    float Time = 0;
    ECompareType Type = ECompareType::Equal;
    FIELDS(BaseBranchCheck, IsLoadRecord, ElementKey, WorldKey, RecordType, Time, Type)

    bool IsReach(const Unit& element) override
    {
        // Without a record this is a moment of the story; with one it is the time since the
        // recorded value.
        float target = Time;
        if (IsLoadRecord) {
            auto record = Remembered(RecordType, ElementKey, WorldKey, element);
            // What was never recorded can't be counted from: every comparison fails, also Less.
            if (!record)
                return false;
            // A recorded 10 and a Time of 5 make 15. At a game time of 16 GreaterEqual holds and
            // Less doesn't.
            target += record->Value;
        }
        return Compare(BattleHelper::Record()->GameTime, Type, target);
    }
};
REGISTER_CLASS(TimeCheck);

class RecordCheck final : public BaseBranchCheck
{
    enum class EState { Exit, NoExit, ResultSame, ResultNoSame };
    BOOST_DESCRIBE_NESTED_ENUM(EState, Exit, NoExit, ResultSame, ResultNoSame)

    std::string ElementKey;
    std::string WorldKey;
    ERecordType Type = ERecordType::World;
    EState State = EState::Exit;
    float Value = 0;
    FIELDS(BaseBranchCheck, ElementKey, WorldKey, Type, State, Value)

    bool IsReach(const Unit& element) override
    {
        auto record = Remembered(Type, ElementKey, WorldKey, element);
        switch (State) {
        // For Exit and NoExit the Value isn't looked at: a record that holds 0 is there as well.
        case EState::Exit: return bool(record);
        case EState::NoExit: return !record;
        case EState::ResultSame: return record && record->Value == Value;
        // The exact opposite of ResultSame, so it also holds where there is no record. Scripts
        // that need one with another value have to ask for Exit besides.
        case EState::ResultNoSame: return !record || record->Value != Value;
        }
        return false;
    }
};
REGISTER_CLASS(RecordCheck);

class NpcRecordCheck final : public BaseBranchCheck
{
    std::string Name;
    std::string EventName;
    EExitType State = EExitType::Exit;
    FIELDS(BaseBranchCheck, Name, EventName, State)

    bool IsReach(const Unit&) override
    {
        auto record = BattleHelper::MapContent()->GetNpcRecord(Name);
        // An NPC without a record has no signs, so NoExit holds for a Name that nobody has.
        return Matches(State, record && Contains(record->RecordSigns, EventName));
    }
};
REGISTER_CLASS(NpcRecordCheck);

// There is a save to go back to.
class SaveCheck final : public BaseBranchCheck
{
    bool IsReach(const Unit&) override
    {
        // Asks for the role that is current in the hall, not for the unit.
        return SaveManager::Instance()->CheckIsHaveSaveData(HallWorld::Instance()->CurrentRoleKey);
    }
};
REGISTER_CLASS(SaveCheck);

class ClueCheck final : public BaseBranchCheck
{
    std::string ClueKey;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, ClueKey, Type)

    bool IsReach(const Unit&) override
    {
        auto& clues = BattleHelper::HeroData()->Info.ClueRecords;
        // The key must match exactly. Without any clues Exit fails and NoExit holds.
        return Matches(Type, std::any_of(clues.begin(), clues.end(), [&](auto& clue) { return clue.ClueKey == ClueKey; }));
    }
};
REGISTER_CLASS(ClueCheck);

// --- What is open right now ---

class ShopItemCheck final : public BaseBranchCheck
{
    int32_t ItemId = 0;
    FIELDS(BaseBranchCheck, ItemId)

    bool IsReach(const Unit&) override
    {
        // An ItemId of 0 never holds, even if the panel should answer 0 as well. HasInstance
        // stands before Instance so that the panel is asked only where there is one.
        return ItemId && UIMapShopPanel::HasInstance() && UIMapShopPanel::Instance()->SelectedItemId() == ItemId;
    }
};
REGISTER_CLASS(ShopItemCheck);

class ShopRecordCheck final : public BaseBranchCheck
{
    std::string RecordKey;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, RecordKey, Type)

    bool IsReach(const Unit&) override
    {
        // A closed shop and an open one without a record come to the same: none of the keys is
        // there, and NoExit holds.
        auto shop = UIMapShopPanel::HasInstance() ? UIMapShopPanel::Instance()->ShopRecord : nullptr;
        return Matches(Type, shop && Contains(shop->ShopRecord, RecordKey));
    }
};
REGISTER_CLASS(ShopRecordCheck);

class MapRecordCheck final : public BaseBranchCheck
{
    std::string RecordKey;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, RecordKey, Type)

    bool IsReach(const Unit&) override
    {
        // The panel is asked for its records only when it exists. While it doesn't, NoExit holds
        // for every key.
        return Matches(Type, UIMapViewPanel::HasInstance() && Contains(UIMapViewPanel::Instance()->Records(), RecordKey));
    }
};
REGISTER_CLASS(MapRecordCheck);

} // namespace
