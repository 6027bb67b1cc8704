/*
 * Answers the conditions of scripts that concern the hero and the NPCs: what they carry, what they
 * can do and what state they are in. Each class takes its authored fields, finds its person by key
 * or through the unit that the script runs for, and compares one thing in IsReach, changing
 * nothing. Where nobody is found the classes differ: those that hand the result to Matches treat
 * it as not there, so NoExit holds, while the others fail whatever was asked.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/sheets/ItemSheets.h"
#include "engine/base/Log.h"
#include "events/BaseBranchCheck.h"
#include "events/Kinds.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"

// Conditions about the investigator and about everybody else.
namespace {

using Unit = Ref<MapUnitElement>;

// The investigator for an empty key. None for somebody who isn't on the map.
Ref<BattleRole> FindRole(const std::string& key)
{
    if (key.empty())
        return BattleHelper::HeroInfo();
    return BattleHelper::MapContent()->GetNpcRole(key);
}

// None for a missing unit as well, so callers needn't look at the unit themselves.
Ref<NpcRoleModel> NpcOf(const Unit& element) { return element ? element->Npc() : nullptr; }

// Passes on a missing NPC or role as missing data, which leaves callers a single thing to test.
Ref<RoleData> DataOf(const Ref<NpcRoleModel>& npc) { return npc && npc->Role ? npc->Role->Data : nullptr; }

// --- What somebody has ---

class ItemCheck final : public BaseBranchCheck
{
    std::string RoleKey;
    int32_t Id = 0;
    std::vector<int32_t> OneOfItems;
    std::vector<int32_t> NeedItems;
    std::string Tag;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, RoleKey, Id, OneOfItems, NeedItems, Tag, Type)

    // The first question that is asked counts.
    bool IsReach(const Unit&) override
    {
        auto role = FindRole(RoleKey);
        // Somebody who isn't found has nothing: Exit fails then and NoExit holds, except for an
        // empty question such as the one for NeedItems can't become.
        const auto items = role ? role->AllItem() : std::vector<Ref<ItemData>>();
        auto has = [&items](int32_t id) {
            return std::any_of(items.begin(), items.end(), [id](auto& item) { return item->Id == id; });
        };
        auto isTagged = [this](auto& item) {
            return item->Config && std::count(item->Config->Sheet->Tag.begin(), item->Config->Sheet->Tag.end(), Tag);
        };
        // Tag, NeedItems, OneOfItems, Id: the first that is filled in decides, and the rest aren't
        // looked at. With a Tag and an Id authored, the Id has no effect.
        if (!Tag.empty())
            return Matches(Type, std::any_of(items.begin(), items.end(), isTagged));
        // All of them are wanted. With 3 and 7 needed and only 3 carried, Exit fails and NoExit
        // holds, although one of them is there.
        if (!NeedItems.empty())
            return Matches(Type, std::all_of(NeedItems.begin(), NeedItems.end(), has));
        if (!OneOfItems.empty())
            return Matches(Type, std::any_of(OneOfItems.begin(), OneOfItems.end(), has));
        return Matches(Type, has(Id));
    }
};
REGISTER_CLASS(ItemCheck);

class MoneyCheck final : public BaseBranchCheck
{
    std::string RoleKey;
    ECompareType Type = ECompareType::GreaterEqual;
    float TatgetGold = 0;
    FIELDS(BaseBranchCheck, RoleKey, Type, TatgetGold)

    bool IsReach(const Unit&) override
    {
        auto role = FindRole(RoleKey);
        // Somebody who isn't found fails every comparison, also Less: he doesn't count as having
        // no money.
        return role && Compare(role->Data->Gold, Type, TatgetGold);
    }
};
REGISTER_CLASS(MoneyCheck);

// --- What somebody can do ---

class RoleValueCheck : public BaseBranchCheck
{
protected:
    ERoleExtraAttribute EattrType = ERoleExtraAttribute::None;
    EHeroAttribute EheroType = EHeroAttribute::None;
    EExploreSkill EskillType = EExploreSkill::None;
    ECompareType Type = ECompareType::Less;
    int32_t TargetValue = 0;

    // Of several kinds the last one counts.
    bool Holds(const RoleData& role) const
    {
        // Stays 0 if no kind is chosen, and is compared all the same: Less with a target of 5 then
        // holds for everybody.
        int32_t value = 0;
        // These are separate questions, not alternatives. If the extra attribute gives 4 and the
        // skill 60, it is 60 that gets compared.
        if (EattrType != ERoleExtraAttribute::None)
            value = role.GetRoleExtraAttrValue(EattrType);
        if (EheroType != EHeroAttribute::None)
            value = role.Attribute.GetValue(EheroType);
        if (EskillType != EExploreSkill::None)
            value = role.GetSkillValue(EskillType);
        return Compare(value, Type, TargetValue);
    }

public:
    FIELDS(BaseBranchCheck, EattrType, EheroType, EskillType, Type, TargetValue)
};

class HeroAttrCheck final : public RoleValueCheck
{
    // Asks about the hero whichever unit the script runs for.
    bool IsReach(const Unit&) override { return Holds(*BattleHelper::HeroData()); }
};
REGISTER_CLASS(HeroAttrCheck);

class NpcAttrCheck final : public RoleValueCheck
{
    bool IsIdFind = false;
    std::string TarNpcKey;
    FIELDS(RoleValueCheck, IsIdFind, TarNpcKey)

    bool IsReach(const Unit& element) override
    {
        auto npc = NpcOf(element);
        // The unit's own NPC goes first. The key is used only where the unit has none and IsIdFind
        // is set, so it can't redirect a script that runs on an NPC.
        if (!npc && IsIdFind && !TarNpcKey.empty()) {
            npc = BattleHelper::GetTarNpcModel(TarNpcKey);
            if (!npc)
                Log::Error("未找到对应ID的NPC数据： " + TarNpcKey);
        }
        auto data = DataOf(npc);
        // With nobody to ask the condition fails, whatever the comparison.
        return data && Holds(*data);
    }
};
REGISTER_CLASS(NpcAttrCheck);

// --- How somebody is ---

class RoleStateCheck final : public BaseBranchCheck
{
    std::string RoleKey;
    ELifeState State = ELifeState::None;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, RoleKey, State, Type)

    bool IsReach(const Unit& element) override
    {
        auto npc = NpcOf(element);
        // A key decides alone, and if nobody has it the unit's NPC doesn't step in. The hero isn't
        // reached by an empty key here as he is in FindRole: that means the unit's NPC.
        auto role = !RoleKey.empty() ? FindRole(RoleKey) : npc ? Ref<BattleRole>(npc->Role) : nullptr;
        // Nobody found counts as not being in the state, so NoExit holds for him.
        return Matches(Type, role && role->Data->LifeState() == State);
    }
};
REGISTER_CLASS(RoleStateCheck);

class RoleAbnormalCheck final : public BaseBranchCheck
{
    EAbnormalState State = EAbnormalState::None;
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, State, Type)

    bool IsReach(const Unit& element) override
    {
        auto data = DataOf(NpcOf(element));
        // A unit without an NPC has no abnormal state at all: even asked for None, Exit fails and
        // NoExit holds.
        return Matches(Type, data && data->AbnormalState == State);
    }
};
REGISTER_CLASS(RoleAbnormalCheck);

class NpcDeathCheck final : public BaseBranchCheck
{
    std::string NpcKey;
    bool IsDeath = false;
    FIELDS(BaseBranchCheck, NpcKey, IsDeath)

    bool IsReach(const Unit& element) override
    {
        auto data = DataOf(NpcKey.empty() ? NpcOf(element) : BattleHelper::MapContent()->GetNpcRoleModel(NpcKey));
        // Both sides are yes or no, so IsDeath false asks for somebody alive or in any state but
        // Death. Somebody who isn't found is neither, and fails both.
        return data && (data->LifeState() == ELifeState::Death) == IsDeath;
    }
};
REGISTER_CLASS(NpcDeathCheck);

class NpcStateCheck final : public BaseBranchCheck
{
    EAlertState Type = EAlertState::None;
    FIELDS(BaseBranchCheck, Type)

    bool IsReach(const Unit& element) override
    {
        auto npc = NpcOf(element);
        // Even None has to be the state of an actual NPC; a unit without one fails.
        return npc && npc->CurrentState == Type;
    }
};
REGISTER_CLASS(NpcStateCheck);

// Whether an enemy in the unit's room has noticed the hero.
class AlertStateCheck final : public BaseBranchCheck
{
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, Type)

    static bool IsAlerted(const Unit& element)
    {
        auto room = element ? element->Room() : nullptr;
        if (!room)
            return false;
        // The order of the list matters. An alert enemy before a dead one gives true; the same two
        // the other way round give false.
        for (auto& each : room->Npcs) {
            auto npc = each.Lock();
            // The room holds its NPCs weakly, and those that are gone are passed over.
            if (!npc)
                continue;
            // Whoever comes after somebody dead isn't seen; scripts count on it.
            if (auto data = DataOf(npc); data && data->LifeState() == ELifeState::Death)
                return false;
            // Others who are alert don't count, nor do enemies in any other state of alert.
            if (npc->NpcType == ENpcType::Enemey && npc->CurrentState == EAlertState::Alert)
                return true;
        }
        return false;
    }
    // No unit or no room is the same as nobody alert, so NoExit holds there.
    bool IsReach(const Unit& element) override { return Matches(Type, IsAlerted(element)); }
};
REGISTER_CLASS(AlertStateCheck);

class PerformanceStatusCheck final : public BaseBranchCheck
{
    std::string EventKey;
    std::string NpcKey;
    EExitType State = EExitType::Exit;
    FIELDS(BaseBranchCheck, EventKey, NpcKey, State)

    bool IsReach(const Unit& element) override
    {
        auto npc = NpcKey.empty() ? NpcOf(element) : BattleHelper::MapContent()->GetNpcRoleModel(NpcKey);
        // The NPC must be found for either answer: without him NoExit fails too, unlike in
        // RoleStateCheck.
        return npc && Matches(State, npc->PerformanceStateName == EventKey);
    }
};
REGISTER_CLASS(PerformanceStatusCheck);

class IsHeroCheck final : public BaseBranchCheck
{
    // Fails without a unit, and otherwise holds if the unit gives a hero.
    bool IsReach(const Unit& element) override { return element && element->Hero(); }
};
REGISTER_CLASS(IsHeroCheck);

class HeroCamouflageCheck final : public BaseBranchCheck
{
    bool IsReach(const Unit&) override
    {
        return BattleHelper::HeroData()->ExploseStateData.HideState == ERoleHideState::Disguise;
    }
};
REGISTER_CLASS(HeroCamouflageCheck);

// Nobody is ready for a fight of this kind yet.
class NpcCombatTagCheck final : public BaseBranchCheck
{
    EExitType Type = EExitType::Exit;
    FIELDS(BaseBranchCheck, Type)

    bool IsReach(const Unit&) override { return false; }
};
REGISTER_CLASS(NpcCombatTagCheck);

} // namespace
