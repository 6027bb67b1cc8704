/*
 * Turns requests to change a role's numbers into new values and their consequences: battle log
 * entries, HUD updates, marks on the investigator, and death outside battle. ChangeDataValue takes
 * an amount as text and passes it to the methods for extra attributes, hero attributes and skills.
 * ChangeHeroAttribute then brings the derived limits into line, with the old limit still at hand
 * to tell who was at his best. The methods share the role's fields, and GetRoleExtraAttrValue
 * reads them back for the log, so a value must be read once before its change and once after.
 */
#include "model/roles/RoleData.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/sheets/RoleSheets.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "events/places/SwitchDeathRoomOption.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui_battle/HUDElement.h"
#include "ui_explore/hud/UIMapPanel.h"

#include <cmath>

// Everything that changes a role's numbers, with all that follows from it.

static constexpr int32_t OldestAge = 140;

// Adds without ever leaving the limits, whatever the amount; 0 if even the highest is below it.
template <class T>
static T Added(T value, int64_t change, int64_t highest = std::numeric_limits<int32_t>::max())
{
    // The sum is made in 64 bits, so it can't overflow an int32_t. With a highest of 10, 8 + 5
    // gives 10, and 3 - 5 gives 0. The inner max keeps the upper bound from falling below the
    // lower one, which std::clamp doesn't allow.
    return static_cast<T>(std::clamp<int64_t>(int64_t{value} + change, 0, std::max<int64_t>(0, highest)));
}

static void FreshHud()
{
    if (auto panel = UIMapPanel::Existing())
        panel->UpdataHeroInfoDisPlay();
}

static void LogChange(const RoleData& whose, const std::string& name, const std::string& before, const std::string& after,
                      bool isHp = false)
{
    // Outside a battle, or while Silence reigns, the change still happens but isn't logged.
    if (auto battle = BattleHelper::FightContent(); battle && !ChangeInfoData::Silence::Reigns())
        battle->LogRecorder->AddValueChangeLog(name, before, after, whose.NameInSentence(), isHp);
}

bool RoleData::IsInvestigator() const
{
    auto hero = BattleHelper::HeroInfo();
    // Compares addresses: equal values in another object don't make it the investigator. Without a
    // hero it is false.
    return hero && hero->Data.Raw() == this;
}

void RoleData::SetSan(int32_t value)
{
    // Stored as given; the limits are the caller's business. The value must be in place before
    // DeathFunc runs. In a battle, reaching 0 has no consequence here.
    _san = value;
    if (_san <= 0 && !BattleHelper::IsInBattle() && IsInvestigator())
        SwitchDeathRoomOption::DeathFunc(EDeathType::Spirit);
}

void RoleData::SetLifeState(ELifeState value)
{
    _lifeState = value;
    // The state is kept for every role, but only the investigator's death outside battle leads to
    // the death room.
    if (_lifeState != ELifeState::Death || BattleHelper::IsInBattle() || !IsInvestigator())
        return;
    Log::Info("玩家生命死亡！");
    SwitchDeathRoomOption::DeathFunc(EDeathType::Health);
}

Task<> RoleData::ChangeDataValue(ERoleExtraAttribute curAttrType, EHeroAttribute heroAttr, EExploreSkill skillType,
                                 std::string addValue, std::string param)
{
    Log::Info("ChangeDataValue, curAttrType:" + EnumText(curAttrType) + ", heroAttr:" + EnumText(heroAttr) +
              ", skillType:" + EnumText(skillType) + ", addValue:" + addValue);
    // Gets the raw text, since gold takes fractions where the other two take integers.
    if (curAttrType != ERoleExtraAttribute::None)
        co_await ChangeRoleExtraAttribute(curAttrType, addValue, param);
    int32_t amount = 0;
    // Without an integer, hero attribute and skill stay as they are, though the extra attribute
    // may have changed already.
    if (!TryParse(addValue, amount))
        co_return;
    if (heroAttr != EHeroAttribute::None)
        co_await ChangeHeroAttribute(heroAttr, amount);
    if (skillType != EExploreSkill::None)
        co_await ChangeSkillValue(skillType, amount, true);
}

Task<> RoleData::ChangeRoleExtraAttribute(ERoleExtraAttribute curAttrType, std::string addValue, std::string param)
{
    // Gold must branch off before the integer parse below, or its fraction would be lost. It isn't
    // logged either.
    if (curAttrType == ERoleExtraAttribute::Gold) {
        float amount = 0;
        if (TryParse(addValue, amount))
            SetGold(Gold + amount);
        co_return;
    }
    int32_t amount = 0;
    if (!TryParse(addValue, amount))
        co_return;

    // Must be read before the switch changes the value. Cases that break reach the log below;
    // those that co_return leave it out.
    const auto before = ToText(GetRoleExtraAttrValue(curAttrType));
    switch (curAttrType) {
    case ERoleExtraAttribute::CurrentHp: co_await ChangeHp(amount); break;
    case ERoleExtraAttribute::CurrentSan:
        SetSan(Added(_san, amount, MaxSan));
        // The mark is told the amount asked for, not what was left of it after the limit: at 98 of
        // 99, +5 stores 99 but passes 5. A param of "none" changes the value without a mark.
        if (param != "none")
            co_await LeaveMark(ESpecialityDropTrigger::OnSanIncrease, ESpecialityDropTrigger::OnSanDecrease, amount);
        break;
    case ERoleExtraAttribute::CurrentMp: Mp = Added(Mp, amount, MaxMp); break;
    case ERoleExtraAttribute::AddDamage: DamageBonus.AddValue = Added(DamageBonus.AddValue, amount); break;
    case ERoleExtraAttribute::Bullet:
        Bullet = Added(Bullet, amount);
        FreshHud();
        co_return;
    case ERoleExtraAttribute::StagePower: co_await ChangeStagePower(amount); co_return;
    case ERoleExtraAttribute::Armor: Armor = Added(Armor, amount); break;
    case ERoleExtraAttribute::Age: Age = Added(Age, amount, OldestAge); break;
    // The log shows this as a change of MaxPower(), for that is what GetRoleExtraAttrValue returns
    // for it.
    case ERoleExtraAttribute::ExtraStagePower: SetExtraPower(amount); break;
    default: co_return;
    }

    const auto after = ToText(GetRoleExtraAttrValue(curAttrType));
    LogChange(*this, BattleHelper::GetLocalization(curAttrType), before, after,
              curAttrType == ERoleExtraAttribute::CurrentHp);
}

// What happens to the investigator may stay with him.
Task<> RoleData::LeaveMark(ESpecialityDropTrigger onGain, ESpecialityDropTrigger onLoss, int32_t amount)
{
    // The sign picks the trigger, and an amount of 0 fires neither.
    if (amount != 0 && IsInvestigator() && !ChangeInfoData::Silence::Reigns())
        co_await SpecialityHelper::TriggerSpecialityDropEvent(amount > 0 ? onGain : onLoss, amount);
}

Task<> RoleData::ChangeHp(int32_t amount)
{
    // Settled before the wait below, so the death check at the end goes by where the role was when
    // the change came.
    const bool isOnMap = !BattleHelper::IsInBattle() && BattleHelper::MapContent();
    Hp = Added(Hp, amount, MaxHp);
    if (auto panel = UIMapPanel::Existing())
        panel->UpdataHeroHpDisplay();
    // Only show: the hit and the number aren't waited for, and a role without a model skips them.
    // The number is shown without its sign, and the flag says that it was a loss.
    if (auto model = Role ? Role->Model.Lock() : nullptr; model && isOnMap && amount != 0) {
        if (amount > 0)
            model->PlayRecover();
        else
            Forget(model->PlayHit("", ERolePointType::Center));
        if (auto hud = model->Hud.Lock())
            Forget(hud->ShowHudNum(std::abs(amount), model->Trans_Center.Lock(), amount < 0));
    }
    // Awaited, so that the mark is dealt with before death can follow. Hp is read again
    // afterwards, and whatever changed it meanwhile counts.
    co_await LeaveMark(ESpecialityDropTrigger::OnHpIncrease, ESpecialityDropTrigger::OnHpDecrease, amount);
    if (Hp == 0 && isOnMap)
        SetLifeState(ELifeState::Death);
}

// Scripts of the map wait for points that come and go, and some buffs are worn off by walking.
Task<> RoleData::ChangeStagePower(int32_t amount)
{
    // exchange stores the new points and hands back the old ones: with 3 points, -5 leaves 0 and
    // before is 3. Nodes below get the -5.
    const int32_t before = std::exchange(StagePower, Added(StagePower, amount, MaxPower()));
    auto map = BattleHelper::MapContent();
    if (map)
        for (auto& node : map->GetAllNode())
            if (node)
                co_await BattleHelper::OnTriggerStagePoint(node, amount);
    FreshHud();
    // What such a state costs wakes none.
    if (StagePower >= before || _isPaying)
        co_return;
    struct Paying
    {
        explicit Paying(RoleData* role) : Role(role) { Role->_isPaying = true; }
        // Runs however the coroutine ends, also by an exception, so the flag can't stay set. Role
        // is released only after this body, which keeps the data alive for the write.
        ~Paying() { Role->_isPaying = false; }
        Ref<RoleData> Role;
    };
    const Paying paying(this);
    if (IsInvestigator())
        co_await BattleHelper::HeroInfo()->TriggerBuffs(ESkillModuleType::Map, EBuffTriggerType::AfterActionPointCost);
    // People on the map are found by their data, since RoleData has to match the very object that
    // paid.
    if (map)
        for (auto& npc : map->GetAllNpc())
            if (npc && npc->Role && npc->Role->Data.Raw() == this)
                co_await npc->Role->TriggerBuffs(ESkillModuleType::Map, EBuffTriggerType::AfterActionPointCost);
}

// No coroutine but a plain function: the numbers have changed before the caller awaits anything,
// and the mark is not waited for.
Task<> RoleData::ChangeHeroAttribute(EHeroAttribute heroAttr, int32_t addValue)
{
    const auto before = ToText(Attribute.GetValue(heroAttr));
    Attribute.AddValue(heroAttr, addValue);
    if (heroAttr != EHeroAttribute::Luck)
        LogChange(*this, BattleHelper::GetLocalization(heroAttr), before, ToText(Attribute.GetValue(heroAttr)));
    // Must follow AddValue, for the new limits are computed from Attribute.
    UpdateMaxValueOnHeroAttributeChange(heroAttr);
    using enum ESpecialityDropTrigger; // None stands for all others
    const bool isPower = heroAttr == EHeroAttribute::POW;
    Forget(LeaveMark(isPower ? OnPOWIncrease : None, isPower ? OnPOWDecrease : None, addValue));
    if (heroAttr == EHeroAttribute::Luck)
        FreshHud();
    return {};
}

// What else adds to his blows stays. A weak arm has no die, but one point by itself.
void RoleData::FollowStrength()
{
    // Taken before DamageBonus is replaced. If the old text gives 0 by itself and AddValue is 2, 2
    // were gained; a new text that gives 1 by itself then ends at 3.
    const int32_t gained = DamageBonus.AddValue - DiceValueData(DamageBonus.StrValue).AddValue;
    DamageBonus = DiceValueData(Attribute.DamageBonusText());
    DamageBonus.AddValue += gained;
}

// Whoever was at his best stays there.
template <class T>
static T Followed(T value, T oldMax, T newMax)
{
    // With the limit going from 10 to 12, 10 becomes 12 and 7 stays 7. With a new limit of 6, 7
    // becomes 6.
    return value == oldMax || value > newMax ? newMax : value;
}

void RoleData::UpdateMaxValueOnHeroAttributeChange(EHeroAttribute attrType)
{
    // A number above 0 in the sheet fixes that limit, and the attribute no longer moves it.
    // Without a sheet nothing is fixed.
    const auto isFixed = [this](auto sheets::RoleSetSheet::* cell) { return Sheet && (*Sheet).*cell > 0; };
    switch (attrType) {
    case EHeroAttribute::STR:
        if (!Sheet || Sheet->Damage.empty())
            FollowStrength();
        break;
    case EHeroAttribute::INT:
        if (isFixed(&sheets::RoleSetSheet::SetMp))
            break;
        // The value goes first, while MaxMp is still the old limit; the other way round, nobody
        // would be seen to have been at his best. CON keeps the same order.
        Mp = Followed(Mp, MaxMp, Attribute.MaxMp());
        MaxMp = Attribute.MaxMp();
        break;
    case EHeroAttribute::POW: {
        if (isFixed(&sheets::RoleSetSheet::SetSan))
            break;
        // Here the limit is replaced first and the old one kept aside, so that MaxSan is already
        // right when SetSan brings on a death.
        const int32_t oldMax = std::exchange(MaxSan, Attribute.MaxSan());
        SetSan(Followed(_san, oldMax, MaxSan));
        break;
    }
    case EHeroAttribute::CON:
        if (isFixed(&sheets::RoleSetSheet::SetHp))
            break;
        Hp = Followed(Hp, MaxHp, Attribute.MaxHp());
        MaxHp = Attribute.MaxHp();
        break;
    default: break;
    }
}

Task<> RoleData::ChangeSkillValue(EExploreSkill skillType, int32_t addValue, bool showChangeTip)
{
    // A skill that the role doesn't have is left alone, without log or tip.
    auto skill = FindSkill(skillType);
    if (!skill)
        co_return;
    const int32_t before = skill->Value();
    skill->AddValue(addValue);
    LogChange(*this, skill->Name(), ToText(before), ToText(skill->Value()));
    if (!showChangeTip)
        co_return;
    auto change = Make<ChangeInfoData>(EChangeType::SkillGrow);
    // Shows the difference that really came about, which may not be addValue if the skill has
    // limits of its own.
    change->CreatSkillGrowData(skillType, skill->Value() - before);
    co_await change->Show();
}

void RoleData::SetGold(float value)
{
    // In hundredths: what is left of 20 after three times 0.1 is 19.7, not 19.699999.
    value = static_cast<float>(std::round(value * 100.0) / 100);
    // Debts end at 0.
    Gold = std::clamp(value, 0.f, std::numeric_limits<float>::max());
    FreshHud();
}

void RoleData::SetExtraPower(int32_t powerVaule)
{
    ExtraPower += powerVaule;
    // Only a loss touches the points: 5 of them become 3 when the limit falls to 3. A raised limit
    // gives room, but no points.
    if (powerVaule < 0)
        StagePower = std::min(StagePower, std::max(0, MaxPower()));
    FreshHud();
}

void RoleData::RecoverAttrOnRest()
{
    // Written directly: a rest leaves no log or marks, and refilling StagePower triggers no nodes.
    Hp = Added(Hp, HpRecoverRate(), MaxHp);
    Mp = Added(Mp, MpRecoverRate(), MaxMp);
    SetSan(Added(_san, SanRecoverRate(), MaxSan));
    StagePower = MaxPower();
    FreshHud();
}

int32_t RoleData::GetRoleExtraAttrValue(ERoleExtraAttribute type) const
{
    switch (type) {
    case ERoleExtraAttribute::CurrentHp: return static_cast<int32_t>(Hp);
    case ERoleExtraAttribute::CurrentSan: return _san;
    case ERoleExtraAttribute::CurrentMp: return static_cast<int32_t>(Mp);
    case ERoleExtraAttribute::AddDamage: return DamageBonus.AddValue;
    // Whole coins only, so a change of less than one may not show here.
    case ERoleExtraAttribute::Gold: return WholePart(Gold);
    case ERoleExtraAttribute::Bullet: return Bullet;
    case ERoleExtraAttribute::StagePower: return StagePower;
    case ERoleExtraAttribute::HpRecover: return static_cast<int32_t>(HpRecoverRate());
    case ERoleExtraAttribute::SanRecover: return SanRecoverRate();
    case ERoleExtraAttribute::MpRecover: return static_cast<int32_t>(MpRecoverRate());
    case ERoleExtraAttribute::Armor: return Armor;
    case ERoleExtraAttribute::Age: return Age;
    case ERoleExtraAttribute::ExtraStagePower: return MaxPower(); // the limit that it raises
    default: return 0;
    }
}

int32_t RoleData::GetSkillValue(EExploreSkill id) const
{
    auto skill = FindSkill(id);
    // A missing skill reads the same as one at 0.
    return skill ? skill->Value() : 0;
}
