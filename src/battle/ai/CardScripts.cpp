/*
 * Settles a role's round: plan and defence first, then a card or an item, and in some scripts the
 * targets last. The choice is written into the role behind Self, while the scripts keep no
 * changing fields of their own, so it rests on what they read at that moment: buffs, the round,
 * wounds, the bag or chance. A place without a card is passed on as it is, because the base class
 * copes with that. Several conditions serve directly as the card's place: false is 0, true is 1.
 */
#include "battle/ai/BattleBaseAI.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "story/DialogBoxData.h"

// Scripts that choose between the first two cards of their role. All of them but the first fight against the
// investigator, wherever they stand.
namespace {

using Plan = EPlanActionType;
using Defence = EDefenseActionType;
using BattleHelper::RandomRange;

class BaseAllyAI final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::BeAlert, Defence::StrikeBack);
        UseSkill(Card(0));
        return {};
    }
};
REGISTER_CLASS(BaseAllyAI);

class Melly final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::ConcentrateIn, Defence::StrikeBack);
        UseSkill(Card(0));
        return {};
    }
};
REGISTER_CLASS(Melly);

class GodBlood final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::BeAlert, Defence::StrikeBack);
        // The buff is looked for on the investigator, not on this role: without it the first card
        // is played, with it the second.
        UseSkill(Card(BuffHelper::HaveBuff(BattleHelper::FightContent()->Hero, GameConstants::PARASITIC_BUFF_ID)));
        return {};
    }
};
REGISTER_CLASS(GodBlood);

class BloodTongue final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::BeAlert, Defence::StrikeBack);
        const bool isOdd = BattleHelper::FightContent()->Round % 2 != 0;
        // RandomRange leaves out its upper bound, so this draws 0 to 99. Round 3 gives the first
        // card without a draw; in round 4 a 49 gives the second card and a 50 the first.
        UseSkill(Card(!isOdd && RandomRange(0, 100) < 50));
        return {};
    }
};
REGISTER_CLASS(BloodTongue);

class Orvagath final : public BattleBaseAI
{
    // The roles are taken by value, so the coroutine holds them while it waits. Asking first keeps
    // a role that already has the buff from getting it again.
    static Task<> Give(Ref<BattleRole> role, Ref<BattleRole> source, int32_t buff)
    {
        if (!BuffHelper::HaveBuff(role, buff))
            co_await BuffHelper::AddBuff(role, source, buff, "");
    }

    // Nobody is excused before it has had its fill: whoever falls has to get up again.
    Task<> OnBattleFirstRound() override
    {
        auto self = Self.Lock();
        if (!self)
            co_return;
        co_await Give(self, self, GameConstants::ORVAGATH_IMMU_BUFF_ID);
        co_await Give(BattleHelper::HeroInfo(), self, GameConstants::GOLDENFINGER_BUFF_ID);
    }
    Task<> OnSelectAction() override
    {
        Stand(Plan::None, Defence::None);
        // Draws 0 to 3; 2 and 3 give the second card, so both are equally likely.
        UseSkill(Card(RandomRange(0, 4) >= 2));
        return {};
    }
};
REGISTER_CLASS(Orvagath);

class Nora final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::Strike, Defence::StrikeBack);
        auto whole = Side(true);
        // Leaves only living others on the investigator's side who aren't fractured yet. AnyOf
        // gives none if nobody is left, which leads to the unaimed choice below.
        std::erase_if(whole, [this](auto& role) {
            return role == Self.Lock() || role->IsDeath() || BuffHelper::HaveBuff(role, GameConstants::FRACTURE_BUFF_ID);
        });
        if (auto target = AnyOf(whole)) {
            UseSkill(Card(1));
            Aim({target});
        } else
            UseSkill(Card(RandomRange(0, 2) == 0));
        return {};
    }
};
REGISTER_CLASS(Nora);

class Heretics final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        auto wave = Side(false);
        // The last one takes somebody to change places with.
        const int32_t plans = static_cast<int32_t>(Plan::ChangePosition) + (wave.size() < 2 ? 0 : 1);
        // With one role in the wave the bound is ChangePosition itself, which is never drawn. From
        // two on the bound is one higher, so it can be. This relies on the plans before it being
        // numbered from 0 without gaps.
        const auto plan = static_cast<Plan>(RandomRange(0, plans));
        auto& record = *Self->CurrentPlanActionData;
        if (plan == Plan::ChangePosition) {
            std::erase_if(wave, [this](auto& role) { return role == Self.Lock() || role->IsDeath(); });
            if (auto other = AnyOf(wave))
                record.TargetPosition = other->PositionInBattle;
        }
        record.SetPlan(plan);
        Self->CurrentDefenseData->SetDefenseType(Defence::Dodge);
        UseSkill(Card(0));
        return {};
    }
};
REGISTER_CLASS(Heretics);

class Work final : public BattleBaseAI
{
    // The key is taken by value because the coroutine may outlive the caller's string. A role
    // without a model says nothing, and the round goes on.
    Task<> Speak(std::string key)
    {
        DialogBoxData bubble;
        bubble.Type = DialogBoxData::EType::Dialog;
        bubble.Time = 1;
        bubble.Des = Localized(key);
        if (auto model = Self->Model.Lock())
            co_await model->ShowDialog(bubble, false);
    }

    // He doesn't want to. Hurt badly enough, he takes whatever he finds.
    Task<> OnSelectAction() override
    {
        Stand(Plan::BeAlert, Defence::None);
        if (!IsBadlyHurt(Self.Lock())) {
            co_await Speak("event_chapt01_lierenchanhui_battle_dialog01");
            UseSkill(Card(0));
            co_return;
        }
        co_await Speak("event_chapt01_lierenchanhui_battle_dialog02");
        // The weapon is equipped before the card is chosen. With an empty bag only that step is
        // skipped; the second card is still asked for.
        if (auto& bag = Self->Data->BagItems; !bag.empty())
            co_await bag.front()->EquipWeapon(Self.Lock(), 0);
        UseSkill(Card(1));
    }
};
REGISTER_CLASS(Work);

class Wiseman final : public BattleBaseAI
{
    static int32_t Need(const Ref<BattleRole>& role)
    {
        // Indexed by the number of the life state, so the order must match the enum. With 3 hit
        // points, state 1 gives 97, state 2 gives 997, and state 0 gives -3, which FindPatient
        // turns away. Within one state, fewer hit points mean more need.
        constexpr int32_t weights[] = {0, 100, 1000, 10000, -10000};
        return weights[static_cast<int>(role->Data->LifeState())] - static_cast<int32_t>(role->Data->Hp);
    }

    // Of several, whoever needs it most; alone, himself.
    static Ref<BattleRole> FindPatient(const Roles& wave)
    {
        if (wave.size() < 2)
            return !wave.empty() && IsBadlyHurt(wave.front()) ? wave.front() : nullptr;
        // Of equals the first in the wave wins. If even the greatest need isn't above 0, nobody is
        // treated.
        auto worst = std::ranges::max_element(wave, {}, Need);
        return Need(*worst) > 0 ? *worst : nullptr;
    }

    Task<> OnSelectAction() override
    {
        Stand(Plan::ConcentrateIn, Defence::Dodge);
        // Without a cure he would only strike him.
        auto patient = Card(1) ? FindPatient(Side(false)) : nullptr;
        UseSkill(Card(patient ? 1 : 0));
        // Whoever was found gets the second card; otherwise the first one goes to the
        // investigator. The conversion gives both branches the same type.
        const Ref<BattleRole> target = patient ? patient : Ref<BattleRole>(BattleHelper::HeroInfo());
        if (!target->IsDeath()) // else whoever is left
            Aim({target});
        return {};
    }
};
REGISTER_CLASS(Wiseman);

class Noy final : public BattleBaseAI
{
    static constexpr int32_t Net = 30041;

    Task<> OnSelectAction() override
    {
        Stand(Plan::ParryProtection, Defence::Dodge);
        auto net = FindItem(Net);
        auto others = Side(true);
        std::erase_if(others, [this](auto& role) { return role == Self.Lock() || role->IsDeath(); });
        // Needs both the net and a living target. If either is missing, the first card is played
        // instead.
        if (auto target = net ? AnyOf(others) : nullptr) {
            UseItem(net, EItemUsageType::Skill, static_cast<int32_t>(EExploreSkill::Motion), 0);
            // Names the target by its place in the battle instead of through Aim, after UseItem
            // has set up the action.
            Self->CurrentBehaviourData->TargetsPos.push_back({target->PositionInBattle, true});
        } else
            UseSkill(Card(0));
        return {};
    }
};
REGISTER_CLASS(Noy);

} // namespace
