/*
 * Lets the hero take things from an NPC, treat him or be treated, and strike him unawares. The
 * steps find the NPC through the unit or a key, and end quietly if there is none. The two thefts
 * first remove the items one by one and then offer them all together through the role they came
 * from. Treatment rolls on the shared dice panel, while the blow sets its result beforehand and
 * leaves the rest to the card.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/roles/BattleRole.h"
#include "core/sheets/ItemSheets.h"
#include "engine/base/Log.h"
#include "events/people/People.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/cards/BattleSkillData.h"

// Steps by which the investigator lays hands on somebody.
namespace {

// Some things nobody lets go of.
bool CanGrab(const Ref<ItemData>& item) { return item->Config && item->Config->Sheet->IsCanGrab == 0; }

class SleightOfHandOption final : public BaseOption
{
    int32_t Num = 0; // -1: everything, whatever it is
    FIELDS(BaseOption, Num)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = unit->Npc();
        if (!npc)
            co_return;
        Ref<BattleRole> role = npc->Role;
        // GetAllItem goes past CanGrab, so this also covers things that the loop below would leave
        // behind.
        if (Num == -1) {
            co_await role->GetAllItem();
            co_return;
        }
        std::vector<Ref<ItemData>> taken;
        for (int32_t i = 0; i < Num; ++i) {
            // Listed anew each round, since the last one removed something. The list is a copy, so
            // filtering it takes nothing from the NPC. With Num 5 and two items that can be
            // grabbed, the third round finds none and stops.
            auto items = role->AllItem();
            std::erase_if(items, [](auto& item) { return !CanGrab(item); });
            if (items.empty())
                break;
            auto item = items[BattleHelper::RandomRange(0, static_cast<int32_t>(items.size()))];
            co_await item->RemoveItem(role);
            // Keeps hold of the item after it has left its owner, until Offer gets the whole list.
            taken.push_back(item);
        }
        co_await role->Offer(std::move(taken));
    }
};
REGISTER_CLASS(SleightOfHandOption);

class StealItemOption final : public BaseOption
{
    std::string RoleKey;
    std::vector<int32_t> Items;
    FIELDS(BaseOption, RoleKey, Items)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = People::Found(RoleKey, unit);
        if (!npc || !npc->Role)
            co_return;
        Ref<BattleRole> role = npc->Role;
        std::vector<Ref<ItemData>> taken;
        for (auto id : Items) {
            // Fetched again for each id, so an id that stands twice in Items is looked for twice,
            // the second time among what is left.
            auto items = role->AllItem();
            auto found = std::find_if(items.begin(), items.end(), [id](auto& item) { return item->Id == id; });
            // Only the first item with this id is considered. If it is missing or can't be
            // grabbed, the step goes on to the next id.
            if (found == items.end() || !CanGrab(*found))
                continue;
            co_await (*found)->RemoveItem(role);
            taken.push_back(*found);
        }
        co_await role->Offer(std::move(taken));
    }
};
REGISTER_CLASS(StealItemOption);

// One treats the other: the investigator the NPC, or the NPC him.
class MedicineOption final : public BaseOption
{
    bool IsToHero = false;
    bool IgnoreGreatResult = false;
    FIELDS(BaseOption, IsToHero, IgnoreGreatResult)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = unit->Npc();
        if (!npc)
            co_return;
        Ref<BattleRole> healer = BattleHelper::HeroInfo(), patient = npc->Role;
        // From here on the code speaks only of healer and patient, so the roll, the healing and
        // the harm work the same in both directions.
        if (IsToHero)
            std::swap(healer, patient);
        const auto result = co_await Roll(healer, patient);
        // Drawn once and used for healing or harm alike. With 2, a Success restores 2, a
        // GreatSuccess 6, and a GreatFail hits the patient for 2 with the healer's BaseWeapon. A
        // plain Fail does nothing.
        const int32_t amount = BattleHelper::RandomRange(1, 4);
        if (BattleHelper::IsSuccess(result)) {
            co_await patient->RecoverSelf(result == EDiceResult::GreatSuccess ? 3 * amount : amount);
            co_await patient->SetAbnormalState(EAbnormalState::None);
        } else if (result == EDiceResult::GreatFail)
            co_await patient->OnHit(healer, amount, healer->Data->BaseWeapon);
        // Only the hero's skill can grow, so a GreatSuccess of the NPC teaches nobody.
        if (result == EDiceResult::GreatSuccess && !IsToHero)
            BattleHelper::HeroData()->SkillGrow(EExploreSkill::Medicine);
    }

    // Reads the skill from the healer's own data, so an NPC is rolled on his value and not on the
    // hero's. Unlike ExploreSkillHelper::Roll, it lets no time pass after a failure.
    Task<EDiceResult> Roll(Ref<BattleRole> healer, Ref<BattleRole> patient)
    {
        CheckDiceData check;
        check.TypeName = BattleHelper::GetLocalization(EExploreSkill::Medicine);
        check.CheckVaule = BattleHelper::GetSkillVaule(EExploreSkill::Medicine, healer->Data);
        check.RollType = EDiceValueType::Skill;
        check.RollId = static_cast<int32_t>(EExploreSkill::Medicine);
        check.UserId = healer->Data->Id;
        check.TargeId = patient->Data->Id;
        auto dice = UIDicePanel::Instance();
        co_await dice->UntilFree();
        co_await dice->Roll(IgnoreGreatResult ? EDiceShowType::NotBigAll : EDiceShowType::None, check, false,
                            EDiceResult::Success, -1);
        dice->Close();
        co_return dice->CurrentResult;
    }
};
REGISTER_CLASS(MedicineOption);

// A blow from behind, with bare hands, that can't fail.
class SneakOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto enemy = unit->Npc();
        if (!enemy)
            co_return;
        Ref<BattleRole> hero = BattleHelper::HeroInfo();
        auto cards = hero->Data->BattleSkills;
        // Works on a copy of the hero's cards, so he keeps those that are dropped here.
        std::erase_if(cards, [](auto& card) { return card->Id != RoleData::StrikeBackCard; });
        if (cards.empty()) {
            Log::Error("无法进行徒手攻击");
            co_return;
        }
        // Having no such card at all is logged as an error above; having one that can't be used
        // just now ends the step silently.
        auto card = std::find_if(cards.begin(), cards.end(), [&](auto& each) { return each->CheckCanUse(hero); });
        if (card == cards.end())
            co_return;
        // What equipment and buffs do on an attack is set off here, before the card acts. The
        // buffs are asked for their battle or their map effects, depending on where the blow
        // falls.
        if ((*card)->Type == ESkillType::Attack) {
            co_await hero->TriggerEquipsAttackEffect();
            co_await hero->TriggerBuffs(BattleHelper::IsInBattle() ? ESkillModuleType::Battle : ESkillModuleType::Map,
                                        EBuffTriggerType::Attack);
        }
        auto action = Make<BattleActionData>();
        // Has to be set before UseAction receives the action, as this is what makes the blow a
        // great success.
        action->RollDice->Result = EDiceResult::GreatSuccess;
        co_await (*card)->UseAction(hero, enemy->Role, action);
    }
};
REGISTER_CLASS(SneakOption);

} // namespace
