/*
 * Gives buffs, adds, removes, resets and triggers the hero's specialities, and lets the player
 * make the investigator anew. The speciality steps work on the hero's data and leave out their
 * work if there is none. Creation takes the longest: the effects of what he wears come off, the
 * panel is waited for, then he wears his things again and gets his new model, in that order.
 */
#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "events/people/People.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "ui_character/creation/UICreateCharacterPanel.h"

// Steps about states and specialities, and the making of the investigator.
namespace {

class HeroAddBuff final : public BaseOption
{
    std::string NpcKey;
    bool IsUseTriggerRole = false;
    int32_t BuffId = 0;
    FIELDS(BaseOption, NpcKey, IsUseTriggerRole, BuffId)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // With IsUseTriggerRole the key is ignored, and the role is whoever the unit is.
        auto model = IsUseTriggerRole ? unit->Role() : GetRole(NpcKey);
        if (!model)
            return {};
        auto role = model->Model->Role.Lock();
        return BuffHelper::AddBuff(role, role, BuffId, "");
    }
};
REGISTER_CLASS(HeroAddBuff);

class AddSpecialityOption final : public BaseOption
{
    int32_t Id = 0;
    FIELDS(BaseOption, Id)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::HeroData();
        // Without a hero a finished task is returned, and the script goes on.
        return hero ? hero->AddSpeciality({Id}, ESpecialityDropTrigger::None, false) : Task<>();
    }
};
REGISTER_CLASS(AddSpecialityOption);

class RemoveSpecialityOption final : public BaseOption
{
    int32_t Id = 0;
    FIELDS(BaseOption, Id)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::HeroData();
        return hero ? hero->RemoveSpeciality(Id) : Task<>();
    }
};
REGISTER_CLASS(RemoveSpecialityOption);

// What worked once may work once more.
class ResetSpecialityOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto hero = BattleHelper::HeroData())
            hero->ResetAllSpeciality();
        // Waited for with or without a hero, so the next step comes after this frame either way.
        co_await EndOfFrame();
    }
};
REGISTER_CLASS(ResetSpecialityOption);

class TriggerSpecialityOption final : public BaseOption
{
    bool UseId = false;
    int32_t Id = 0;
    ESpecialityTrigger Trigger = ESpecialityTrigger::None;
    std::string Param;
    Ref<NPCModelData> ModelData; // whom the author had in mind; he is met as the unit
    FIELDS(BaseOption, UseId, Id, Trigger, Param, ModelData)

    SpecialityParam About(const Ref<MapUnitElement>& unit) const
    {
        // Param is for the other triggers; an empty one is passed as no parameter, not as an empty
        // text. Meeting an NPC passes his data, or null if the unit has none.
        if (Trigger != ESpecialityTrigger::OnInteractWithNPC)
            return Param.empty() ? SpecialityParam() : Param;
        auto npc = unit->Npc();
        return Ref<Object>(npc ? npc->NpcData() : nullptr);
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // Without UseId, -1 is passed whatever Id holds, even its default 0.
        if (auto hero = BattleHelper::HeroData())
            co_await hero->TriggerSpeciality(UseId ? Id : -1, Trigger, About(unit));
        co_await EndOfFrame();
    }
};
REGISTER_CLASS(TriggerSpecialityOption);

class CreateHeroOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::HeroInfo();
        if (!hero) {
            Log::Error("BattleHelper.HeroData数据为空");
            co_return;
        }
        // What he wears gives as much to whoever he becomes, and takes no more from him.
        auto worn = hero->Data->Equips;
        // This list is a copy, so his own equipment doesn't grow by the weapons.
        worn.insert(worn.end(), hero->Data->Weapons.begin(), hero->Data->Weapons.end());
        for (auto& item : worn)
            if (item)
                co_await item->ReverseEquipEffects(hero);
        auto panel = UICreateCharacterPanel::Instance();
        panel->Open(hero->HeroData());
        // Everything may be closed on the way to the title.
        co_await Until([panel] { return !panel || panel->IsOver || !panel->IsOpen; }, Wait::AtEndOfFrame);
        // Asked again because hero and world may have gone during the wait. Only a panel that is
        // over leads on; one that was merely closed ends the step here.
        if (!panel || !panel->IsOver || !hero->HeroData() || !GameWorld::HasInstance())
            co_return;
        hero->Data->StartWearing();
        // His looks go with his profession.
        GameWorld::Instance()->ReplaceHeroModel(RoleModel::PathOf(hero->HeroData()->Res));
    }
};
REGISTER_CLASS(CreateHeroOption);

} // namespace
