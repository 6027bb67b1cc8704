/*
 * Puts effects on people, on spots of a room or over the screen, and takes them away from people
 * again. A step finds its target by its own keys or in the unit that Run is handed. The task it
 * returns decides whether the list waits: an empty one lets it go on at once. An effect without a
 * duration is handed over together with a record, and clearing a role empties its records as well.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/data/Template.h"
#include "events/BaseOption.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/records/UnitRecordData.h"
#include "ui/effects/FXScreenTip.h"

// Steps that show effects, and end them.
namespace {

class ShowFXToNodeOption final : public BaseOption
{
    std::string Fx;
    std::string PerformanceNodeKey; // where in the room, if nobody gets it
    bool IsHero = false;
    std::string NpcKey;
    std::string SpriteAnim; // what he does meanwhile
    bool IsNoBackDefaultAnim = false;
    ERolePointType Type = ERolePointType::None;
    float Duartion = 0; // 0: until somebody ends it, also after a load
    bool IsUnBlock = false;
    FIELDS(BaseOption, Fx, PerformanceNodeKey, IsHero, NpcKey, SpriteAnim, IsNoBackDefaultAnim, Type, Duartion, IsUnBlock)

    Task<> Show(Ref<SceneObject> effect, Ref<MapUnitElement> owner, ERolePointType point)
    {
        // The spot's key is noted only for an owner that is no role; for a role it stays empty.
        const FXRecordData record{Fx, point, owner->Role() ? "" : PerformanceNodeKey};
        owner->AddFxElement(effect, Duartion > 0 ? nullptr : &record);
        // With Duartion 0 the task ends here and the effect stays. With 3 it is destroyed after
        // three seconds, unless it has gone by then.
        if (Duartion <= 0)
            co_return;
        co_await Seconds(Duartion);
        if (effect)
            effect->Destroy();
    }

    Task<> Run(Ref<MapUnitElement> element) override
    {
        Task<> shown;
        if (!IsHero && NpcKey.empty() && !element->Npc())
            shown = Show(BattleHelper::CreateFxToNode(element->SpotOrSelf(PerformanceNodeKey), Fx), element,
                         ERolePointType::None);
        else {
            // IsHero goes before NpcKey, and NpcKey before the unit's own NPC. A key that finds
            // nobody ends the step without an effect.
            auto role = IsHero || !NpcKey.empty() ? GetRole(IsHero ? "" : NpcKey) : Ref<BaseRoleModel>(element->Npc());
            if (!role)
                return {};
            // Not waited for, so the effect does not hang back until the movement is done.
            if (!SpriteAnim.empty())
                Forget(role->Model->PlaySpriteAnim(SpriteAnim, !IsNoBackDefaultAnim));
            shown = Show(BattleHelper::CreateFxToRole(role->Model.Lock(), Fx, Type), role, Type);
        }
        return IsUnBlock ? Task<>() : std::move(shown);
    }
};
REGISTER_CLASS(ShowFXToNodeOption);

class ShowFXSreenOption final : public BaseOption
{
    std::string Fx;
    bool IsUnBlock = false; // the list goes on as soon as the effect allows it
    FIELDS(BaseOption, Fx, IsUnBlock)

    Task<> Run(Ref<MapUnitElement>) override { return FXScreenTip::Show(Fx, IsUnBlock); }
};
REGISTER_CLASS(ShowFXSreenOption);

class DeletFXOption final : public BaseOption
{
    bool IsHero = false;  // else the unit, if it is an NPC
    bool IsClear = false; // all that he has
    Ref<Template> Fx;
    FIELDS(BaseOption, IsHero, IsClear, Fx)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto role = IsHero ? Ref<BaseRoleModel>(BattleHelper::MapHero()) : Ref<BaseRoleModel>(element->Npc());
        // IsClear goes before Fx. The records must go too, or the role's data would still list
        // effects that were cleared.
        if (role && IsClear) {
            role->ClearFxElement();
            role->ViewData()->FxRecords.clear();
        } else if (role && Fx)
            role->RemoveFxElement(Fx->Name());
        return {};
    }
};
REGISTER_CLASS(DeletFXOption);

} // namespace
