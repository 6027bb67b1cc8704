/*
 * Changes hit points, attributes, skills and life states of people, and the clock of the world.
 * One record describes a change: it gives the amount, applies it, and tells the player the values
 * before and after. The steps that show a tip set up their changes first, then show it, and wait
 * for what comes of the changes last. There lost hit points go their own way, as damage; the step
 * for NPCs writes only the number.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/physics/Physics.h"
#include "events/people/People.h"
#include "map/people/MapNpcLink.h"
#include "map/rooms/SceneLinkTrigger.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"

// Steps that change the numbers and states of people, and of the world.
namespace {

using namespace People;

// One change. Several kinds change together; the player is told about the first of them.
struct ValueChangeData
{
    // A kind left at None is not told. Now, Name and Tell ask in the same order, extra attribute,
    // attribute, skill, so that the name and the numbers of a tip belong together: with CurrentHp
    // and a skill both set, all three speak of the hit points.
    ERoleExtraAttribute EattrType = ERoleExtraAttribute::None;
    EHeroAttribute EheroType = EHeroAttribute::None;
    EExploreSkill EskillType = EExploreSkill::None;
    bool IsRandomVaule = false;
    int32_t ChangeValue = 0;
    std::string ConfigStr; // dice such as "-1D3", instead of ChangeValue
    RECORD_FIELDS(EattrType, EheroType, EskillType, IsRandomVaule, ChangeValue, ConfigStr)

    bool IsHp() const { return EattrType == ERoleExtraAttribute::CurrentHp; }
    // Every call rolls again, so callers roll once and keep the amount. With "-1D3" a second call
    // might give -1 where the first gave -3, and the title would not fit the change.
    int32_t Roll() const { return IsRandomVaule ? DiceData::Parse(ConfigStr).value().GetValue() : ChangeValue; }

    // Not a coroutine itself: it hands copies of the kinds to a static one, so a change that still
    // runs doesn't need this record.
    Task<> Change(Ref<RoleData> role, int32_t amount, std::string param) const
    {
        return Apply(std::move(role), EattrType, EheroType, EskillType, amount, std::move(param));
    }
    // A skill would tell of itself, as if it were the investigator's; whoever calls this tells what is to be told.
    static Task<> Apply(Ref<RoleData> role, ERoleExtraAttribute extra, EHeroAttribute attribute, EExploreSkill skill,
                        int32_t amount, std::string param)
    {
        // The skill is left out here, as the next call changes it.
        co_await role->ChangeDataValue(extra, attribute, EExploreSkill::None, ToText(amount), std::move(param));
        co_await role->ChangeSkillValue(skill, amount, false);
    }

    // Of the investigator.
    int32_t Now() const
    {
        if (EattrType != ERoleExtraAttribute::None)
            return BattleHelper::GetExtraVaule(EattrType);
        if (EheroType != EHeroAttribute::None)
            return BattleHelper::GetAttrVaule(EheroType);
        // With no kind set this is 0, and Tell adds nothing to the tip.
        return EskillType != EExploreSkill::None ? BattleHelper::GetSkillVaule(EskillType) : 0;
    }

    std::string Name() const
    {
        if (EattrType != ERoleExtraAttribute::None)
            return BattleHelper::GetLocalization(EattrType);
        if (EheroType != EHeroAttribute::None)
            return BattleHelper::GetLocalization(EheroType, true);
        return BattleHelper::GetLocalization(EskillType);
    }

    // The value after the change is read in here, by Now. So a caller reads the value before,
    // starts the change, and calls this last.
    void Tell(const Ref<ChangeInfoData>& tip, int32_t before, const std::string& title) const
    {
        if (EattrType != ERoleExtraAttribute::None)
            tip->CreatExtraData(EattrType, before, Now(), title);
        else if (EheroType != EHeroAttribute::None)
            tip->CreatAttrData(EheroType, before, Now(), title);
        else if (EskillType != EExploreSkill::None)
            tip->CreatSkillData(EskillType, before, Now(), title);
    }

    // "Sanity decreased by [1D3]=2"; nothing where nothing was rolled.
    std::string Title(int32_t amount) const
    {
        return IsRandomVaule ? GameHelper::GetTitleStr(Name(), amount, ConfigStr) : "";
    }
};

// One tip takes in a whole list of changes.
Ref<ChangeInfoData> NewTip()
{
    auto tip = Make<ChangeInfoData>();
    tip->TitleType = EChangeType::Attr;
    return tip;
}

// Lost hit points wound, and may kill. In a fight nobody waits for that: whoever faints is told of on its own pages, and
// nobody turns those any more while scripts hear of its end.
Task<> Hurt(const Ref<RoleData>& role, int32_t amount)
{
    // The amount must be zero or less. It is widened before its sign is turned: -3 gives 3, and
    // even -2147483648, whose opposite no int32_t can hold, gives 2147483648.
    auto wound = role->Role->SetDamage(static_cast<uint32_t>(-int64_t{amount}));
    if (!BattleHelper::IsInBattle())
        return wound;
    Forget(std::move(wound));
    return {};
}

class ChangeRoleValueOption final : public BaseOption
{
    bool IsUseTriggerElement = false;
    std::string NpcKey;
    std::vector<ValueChangeData> ChangeDatas;
    bool IsUnBlock = false;
    FIELDS(BaseOption, IsUseTriggerElement, NpcKey, ChangeDatas, IsUnBlock)

    Task<> Run(Ref<MapUnitElement> unit) override { return WaitUnless(IsUnBlock, ChangeRoleValue(unit)); }

    Task<> ChangeRoleValue(Ref<MapUnitElement> unit)
    {
        // IsUseTriggerElement beats the key, and then the role is whoever the unit is.
        auto role = IsUseTriggerElement ? unit->Role() : GetRole(NpcKey);
        if (!role)
            co_return;
        auto data = role->GetRoleData();
        auto tip = NewTip();
        std::vector<Task<>> changes;
        for (auto& change : ChangeDatas) {
            // The value before is the investigator's, whoever is changed. That does no harm to
            // others, since the tip is shown only if the role is the hero.
            const int32_t amount = change.Roll(), before = change.Now();
            // Here 0 hit points count as damage of 0, too. Hurt takes only hit points; other kinds
            // in the same record are changed by Change alone.
            changes.push_back(change.IsHp() && amount <= 0 ? Hurt(data, amount) : change.Change(data, amount, ""));
            change.Tell(tip, before, change.Title(amount));
        }
        // Shown before the changes are waited for, so the player reads the numbers first and then
        // sees what follows from them.
        if (role->Hero())
            co_await tip->Show();
        for (auto& change : changes) // and what has come of them
            co_await change;
    }
};
REGISTER_CLASS(ChangeRoleValueOption);

class ChangesHeroValueOption final : public BaseOption
{
    std::vector<ValueChangeData> ChangeData;
    FIELDS(BaseOption, ChangeData)

    // Here the dice stand as they were written.
    static std::string Title(const ValueChangeData& change, int32_t amount)
    {
        if (!change.IsRandomVaule)
            return "";
        // The name gets a colour, a dot goes where the plain title has its dice, and the dice
        // follow at the end.
        return GameHelper::GetTitleStr("<color=#1E90FF>" + change.Name() + "</color>", amount, "·") + change.ConfigStr;
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        Ref<RoleData> hero = BattleHelper::HeroData();
        if (!hero)
            co_return;
        auto tip = NewTip();
        std::vector<Task<>> changes;
        for (auto& change : ChangeData) {
            const int32_t amount = change.Roll(), before = change.Now();
            // Only a real loss wounds; 0 goes through Change.
            changes.push_back(change.IsHp() && amount < 0 ? Hurt(hero, amount) : change.Change(hero, amount, ""));
            change.Tell(tip, before, Title(change, amount));
        }
        co_await tip->Show();
        for (auto& change : changes)
            co_await change;
    }
};
REGISTER_CLASS(ChangesHeroValueOption);

class ChangeHeroValueOption final : public BaseOption
{
    ValueChangeData Data;
    std::string ParamStr; // "none": the change leaves no mark on him
    bool IsNoTip = false;

    void Describe(Fields& f) override
    {
        // Data is described into the same fields, so in a file its values stand beside ParamStr
        // and IsNoTip, not in a record of their own.
        BaseOption::Describe(f);
        Data.Describe(f);
        f("ParamStr", ParamStr);
        f("IsNoTip", IsNoTip);
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        Ref<RoleData> hero = BattleHelper::HeroData();
        if (!hero)
            co_return;
        const int32_t amount = Data.Roll(), before = Data.Now();
        // ParamStr reaches only Change. Lost hit points go to Hurt, which takes no such text.
        auto change = Data.IsHp() && amount < 0 ? Hurt(hero, amount) : Data.Change(hero, amount, ParamStr);
        // IsNoTip hides the change but doesn't undo it; the script waits for it all the same.
        if (!IsNoTip) {
            auto tip = Make<ChangeInfoData>(EChangeType::Attr);
            Data.Tell(tip, before, Data.Title(amount));
            co_await tip->Show();
        }
        co_await change;
    }
};
REGISTER_CLASS(ChangeHeroValueOption);

// Only the number changes: nobody is wounded by this.
class ChangeNpcValueOption final : public BaseOption
{
    ValueChangeData Data;
    bool IsKeyFind = false;
    std::string TarNpcKey;

    void Describe(Fields& f) override
    {
        // Flat here, too: EattrType and the rest stand beside IsKeyFind.
        BaseOption::Describe(f);
        Data.Describe(f);
        f("IsKeyFind", IsKeyFind);
        f("TarNpcKey", TarNpcKey);
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // TarNpcKey counts only with IsKeyFind; otherwise the empty key makes Named take the
        // unit's own NPC.
        auto npc = Named(IsKeyFind ? TarNpcKey : "", unit);
        return npc ? Data.Change(npc->NpcData(), Data.Roll(), "") : Task<>();
    }
};
REGISTER_CLASS(ChangeNpcValueOption);

// Whoever is hit by something that falls or burns: all within the unit's own collider.
class AreaRoleSetStateOption final : public BaseOption
{
    enum class EShape { None, Box, Sphere };
    BOOST_DESCRIBE_NESTED_ENUM(EShape, None, Box, Sphere)

    bool IsContainHero = false;
    // Has to name the kind of collider that the unit has. None hits nobody.
    EShape Shape = EShape::None;
    // Made at once, so that there is one to enter even if a file gives none; its amount is then 0.
    Ref<ChangeNpcValueOption> Option = Make<ChangeNpcValueOption>();
    FIELDS(BaseOption, IsContainHero, Shape, Option)

    std::vector<Ref<Collider>> Hits(const Ref<SceneObject>& object) const
    {
        if (Shape == EShape::Box) {
            auto box = object->Get<BoxCollider>();
            return Physics::OverlapBox(box->WorldCenter(), box->Size, ETriggers::Ignored); // twice its size
        }
        if (Shape == EShape::None)
            return {};
        auto sphere = object->Get<SphereCollider>();
        return Physics::OverlapSphere(sphere->WorldCenter(), sphere->Radius, ETriggers::Ignored);
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        std::vector<Ref<BaseRoleModel>> roles;
        // Somebody with several colliders may be hit more than once but is kept once, so he pays
        // once. The hero is left out unless IsContainHero is set.
        for (auto& hit : Hits(unit->Owner()))
            if (auto found = SceneLinkTrigger::UnitOf(hit->Owner()))
                if (auto role = found->Role();
                    role && (IsContainHero || !role->Hero()) && std::find(roles.begin(), roles.end(), role) == roles.end())
                    roles.push_back(role);
        for (auto& role : roles) {
            Log::Error(role->Name() + "被砸中");
            // The role is entered as the unit, so without IsKeyFind the change goes to the NPC who
            // was hit. With a key it would go to the named one, once for each hit role.
            Forget(Option->Enter(role, true));
        }
        return {};
    }
};
REGISTER_CLASS(AreaRoleSetStateOption);

class SetRoleAttrOption final : public BaseOption
{
    ELifeState LifeState = ELifeState::None;
    std::vector<Weak<MapNpcLink>> Others; // instead of the unit
    FIELDS(BaseOption, LifeState, Others)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        std::vector<Ref<BattleRole>> roles;
        // Places that are gone, or have no NPC, are skipped. They don't bring the unit back in: it
        // counts only if Others is empty.
        for (auto& place : Others)
            if (auto npc = place ? place->Owner()->Get<NpcRoleModel>() : nullptr)
                roles.push_back(npc->Role);
        if (auto npc = Others.empty() ? unit->Npc() : nullptr)
            roles.push_back(npc->Role);
        // One after another: the next has to wait until the state of the one before is set.
        for (auto& role : roles)
            if (role)
                co_await role->SetLiftState(LifeState);
    }
};
REGISTER_CLASS(SetRoleAttrOption);

class ChangeGameAttrOption final : public BaseOption
{
    enum class EType { GameTime };
    BOOST_DESCRIBE_NESTED_ENUM(EType, GameTime)

    EType Type = EType::GameTime;
    int32_t Value = 0; // hours
    FIELDS(BaseOption, Type, Value)

    Task<> Run(Ref<MapUnitElement>) override { return GameWorld::Instance()->AddGameTime(static_cast<float>(Value)); }
};
REGISTER_CLASS(ChangeGameAttrOption);

class ChangeHeroLifeStateOption final : public BaseOption
{
    ELifeState State = ELifeState::None;

    void Describe(Fields& f) override
    {
        BaseOption::Describe(f);
        // The key in a file is ELifeState, though the member is called State; with another text
        // here, files that hold the old key would no longer match.
        f("ELifeState", State);
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Written straight into the hero's data, with nothing to wait for, while SetRoleAttrOption
        // goes through the fighting role and waits.
        if (auto hero = BattleHelper::HeroData())
            hero->SetLifeState(State);
        return {};
    }
};
REGISTER_CLASS(ChangeHeroLifeStateOption);

} // namespace
