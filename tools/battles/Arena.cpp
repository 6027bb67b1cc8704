#include "tools/battles/Arena.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/Frame.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/task/Time.h"
#include "map/BattleMapContent.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "story/UINarratorPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/items/UIRewardPanel.h"

#include <chrono>
#include <set>

namespace {

// --- Panels that answer for themselves ---

// Without what the real ones show.
template <class P>
class Unseen : public P
{
public:
    // The object that StandIn describes has a Rect and this component but no children, so the
    // panel's own setup has nothing to work on and is left out.
    void Initialize() override {}
    void Uninitialize() override {}
    void Describe(Fields& f) override
    {
        // StandIn writes the component with no fields, so for Authored use only those of Component
        // are described. Any other use still gets the fields of P.
        if (f.Use() == Authored)
            Component::Describe(f);
        else
            P::Describe(f);
    }
};

// Overrides that return an empty task or do nothing let the battle go straight on. The work is in
// ShowRoundTip, which counts, SwitchSelectPanel, which decides for the player, and the two that
// roll dice and write the log.
class UnseenBattlePanel final : public Unseen<UIBattlePanel>
{
    Task<> Open() override { return {}; }
    Task<> Close() override { return {}; }
    void UpdateRoundTip(int) override {}
    void UpdateWaveTip(bool) override {}
    void ClearActionBehaviorSelect() override {}
    void UpdateAllCharacterElements(bool) override {}
    void UpdateRoleBuffShow(const Ref<BattleRole>&) override {}
    void ShowBattleMessagePanel() override {}
    void HideBattleMessagePanel() override {}
    void ClearBattleMessageText() override {}
    void AddLogButtonElement(const Ref<BattleLogData>&) override {}

    static void Note(const char* kind, const std::string& name)
    {
        // Kind and name make one key, such as "item 1008", so the same number under another kind
        // is counted apart. An empty name is left out.
        if (!name.empty())
            ++Arena::Seen[std::string(kind) + " " + name];
    }

    Task<> ShowRoundTip(EFightPhase phase) override
    {
        // Only the call for ResultStage counts; the calls for other phases return at once, so one
        // choice is not counted again in each phase.
        if (phase != EFightPhase::ResultStage)
            return {};
        auto fight = BattleHelper::FightContent();
        // A copy, so that adding the enemies leaves the fight's own list of allies alone. Only the
        // wave now fighting is added.
        std::vector<Ref<BattleRole>> fighters = fight->Allies;
        fighters.insert(fighters.end(), fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end());
        for (auto& role : fighters) {
            auto& choice = *role->CurrentBehaviourData;
            Note("plan", EnumText(role->CurrentPlanActionData->Type));
            Note("defence", EnumText(role->CurrentDefenseData->Type));
            // An item in use hides any card chosen beside it. A card also counts its weapon, under
            // the same kind as used items, so both uses of one thing add to one number.
            if (choice.BehaviorType == BattleActiveBehaviorType::UseItem && choice.ItemUsageData)
                Note("item", ToText(choice.ItemUsageData->Item->Id));
            else if (choice.SkillData) {
                Note("card", ToText(choice.SkillData->Id));
                if (auto& weapon = choice.SkillData->MasterHandWeapon)
                    Note("item", ToText(weapon->Id));
            }
            // States count in each result stage in which they are present: one state on two
            // fighters through three such stages adds 6.
            for (auto& buff : role->Data->BuffList)
                Note("state", ToText(buff->Id));
        }
        return {};
    }

    void SwitchSelectPanel(EShowType type) override
    {
        // This method can't wait, so the choice runs on as a task of its own. With no name in
        // Player nothing is chosen here, and the decision stays open.
        if (type == EShowType::Action && !Arena::Player.empty())
            Forget(Choose());
    }

    // What can't be chosen is no reason to wait for ever.
    Task<> Choose()
    {
        // Puts the decision off until the call to SwitchSelectPanel has returned.
        co_await NextFrame();
        auto hero = BattleHelper::HeroInfo();
        // A new script is made for each decision, so it carries nothing over in its own fields. It
        // needs Self before EnterAction.
        auto script = Cast<BattleBaseAI>(Classes::Find(Arena::Player)->Create());
        script->Self = hero;
        co_await script->EnterAction(hero);
        BattleHelper::FightContent()->OnActionOver();
        // Set last, and whatever the script has chosen, after its action and OnActionOver are
        // through.
        hero->IsActionDecision = true;
    }

    Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> targets, bool) override
    {
        for (auto& dice : targets)
            if (dice && BattleDiceHelper::IsRolled(*dice))
                BattleDiceHelper::Roll(dice);
        return {};
    }

    Task<> UpdateBattleMessageAfterActionEnd() override
    {
        auto log = BattleHelper::FightContent()->LogRecorder;
        if (!log->HaveLogMessage())
            return {};
        // The result has to be brought up to date before ActionResultString is read on the next
        // line. The list is cleared at the end, once its messages have gone into the log.
        log->UpdateActionResultMessage();
        log->AddActionStringToLogString(log->ActionResultString);
        log->UpdateFinalBattleMessageString();
        for (auto& message : log->BuffMessage)
            log->AddActionStringToLogString(message.Content);
        log->ClearBattleMessageList();
        return {};
    }
};
// The registered name is the key under which StandIn writes the component, so the strings in
// Arena::Open have to match it.
REGISTER_CLASS(UnseenBattlePanel);

class UnseenOverPanel final : public Unseen<UIBattleOverPanel>
{
    Task<> Open(bool) override
    {
        auto world = GameWorld::Instance();
        auto fight = world->FightContent;
        // Runs over a copy, because other code may change the allies while this waits.
        for (auto& ally : std::vector(fight->Allies))
            co_await ally->SetAbnormalState(EAbnormalState::None);
        co_await world->ExitBattle();
        world->MapContent->RefreshBindNpcModel();
        world->MapContent->EnterMap();
        // The flag falls only when the battle has been left and the map entered, so whoever waits
        // for it finds both done.
        world->IsWaitBattleOverCheck = false;
    }
    void Close() override {}
};
REGISTER_CLASS(UnseenOverPanel);

class UnseenQuestion final : public Unseen<UIMsgConfirmPanel>
{
    Task<> Show(std::string) override { return {}; }
    Task<> ShowOpt(std::string, std::string, std::string, std::function<void()> yes, std::function<void()> no) override
    {
        // State is set before the callback runs, so a callback that reads it finds the answer.
        // SaysYes is read at each question and may be changed between them; an empty callback is
        // skipped.
        State = Arena::SaysYes ? EState::Yes : EState::No;
        if (auto& answer = Arena::SaysYes ? yes : no)
            answer();
        return {};
    }
    void Close() override {}
};
REGISTER_CLASS(UnseenQuestion);

class UnseenNarrator final : public Unseen<UINarratorPanel>
{
    Task<> Open(std::string, Ref<Sprite>, ESpeakerRole) override { return {}; }
    void Close() override {}
};
REGISTER_CLASS(UnseenNarrator);

class UnseenReward final : public Unseen<UIRewardPanel>
{
    using UIRewardPanel::ShowReward;
    Task<> ShowReward(std::vector<Ref<ItemData>> rewards) override
    {
        // Set before the first wait, so the list is complete while the things are still being
        // added one after another.
        RewardItems = rewards;
        for (auto& item : rewards)
            co_await BattleHelper::HeroData()->AddItem(item, "");
    }
    void Close() override {}
};
REGISTER_CLASS(UnseenReward);

class UnseenChange final : public Unseen<UIRoleChangeInfoTipPanel>
{
    Task<> Open(Ref<ChangeInfoData>, bool) override { return {}; }
    Task<> OpenOnceDefaultItemChange(int32_t) override { return {}; }
    void Close() override {}
};
REGISTER_CLASS(UnseenChange);

template <class Panel>
void StandIn(const std::string& name)
{
    const std::string key = Panel::ResKey;
    Resources::Give(key + ".json",
                    R"({"Name": ")" + key.substr(key.rfind('/') + 1) + R"(", "Rect": {}, ")" + name + R"(": {}})");
    Panel::DestroyInstance();
    for (Forget(Panel::CreateInstance()); Panel::IsLoad();)
        Frame::Step(0.02f);
}

} // namespace

void Arena::Open()
{
    StandIn<UIBattlePanel>("UnseenBattlePanel");
    StandIn<UIBattleOverPanel>("UnseenOverPanel");
    StandIn<UIMsgConfirmPanel>("UnseenQuestion");
    StandIn<UINarratorPanel>("UnseenNarrator");
    StandIn<UIRewardPanel>("UnseenReward");
    StandIn<UIRoleChangeInfoTipPanel>("UnseenChange");
}

void Arena::BeginWorld(int32_t investigator)
{
    SheetManager::Instance()->Load();
    auto hall = HallWorld::Instance();
    auto card = hall->GetRole(investigator);
    hall->CurrentModuleId = card->InModuleId = 1;
    hall->CurrentRoleKey = card->SaveKey;
    auto record = GameHelper::Alloc<GameWorldRecord>(GameWorldRecord::ResKey);
    GameWorld::Instance()->WorldRecord = record;
    // Restore fills the role that it finds through BattleHelper::HeroInfo, so record and role must
    // both exist before it is called.
    record->HeroRole = Make<BattlePlayerRole>();
    Restore(investigator);
}

// A schoolmaster whom a player has made, with a stick and no liking for fights.
static void MakeSchoolmaster(HeroRoleData& data)
{
    data.IsCustomRole = true;
    data.Res = "Model_Hero_001";
    data.InitBaseData();
    // Comes after InitBaseData, so that the base values can't overwrite these.
    for (auto& skill : data.InterestSkills)
        skill->SetValue(30);
    data.Weapons = {Make<ItemData>(1008), nullptr};
}

void Arena::Restore(int32_t investigator)
{
    auto role = BattleHelper::HeroInfo();
    // The data is made anew, so wounds, states and things go with the old one, while the role
    // object stays the same for those who hold it. Investigator 0 is the schoolmaster made above;
    // any other number is read from its row.
    auto data = Make<HeroRoleData>();
    if (investigator == 0)
        MakeSchoolmaster(*data);
    else
        data->LoadConfigData(investigator);
    role->SetHeroData(data);
    data->Install(role);
    // Naming the class calls the version of BattleRole itself and passes over any override in the
    // player's role.
    role->BattleRole::Install();
}

std::vector<Ref<BattleNpcRole>> Arena::Bring(const std::vector<int32_t>& rows)
{
    std::vector<Ref<BattleNpcRole>> roles;
    for (int32_t row : rows) {
        // Each entry gets its own role and data, so {2, 2} brings two enemies that are hurt
        // separately. The order of the rows is kept.
        auto role = Make<BattleNpcRole>();
        auto data = Make<NpcRoleData>();
        data->Install(row, role);
        role->Install(data);
        roles.push_back(role);
    }
    return roles;
}

static std::vector<Ref<BattleRole>> HeroWith(const std::vector<int32_t>& friends)
{
    // The hero comes first and so takes place 0 in StandStill. He is the role of the record and
    // not a copy, so what a battle does to him lasts.
    std::vector<Ref<BattleRole>> allies{BattleHelper::HeroInfo()};
    for (auto& role : Arena::Bring(friends))
        allies.push_back(role);
    return allies;
}

// Nothing on him, and nothing with him.
static Task<> Strip(Ref<BattleRole> role)
{
    // RemoveBuff takes entries out of the list, so the loop needs a copy of it.
    for (auto& buff : std::vector(role->Data->BuffList))
        co_await BuffHelper::RemoveBuff(role, buff->Id);
    for (auto& item : role->AllItem())
        co_await item->TakeOff(role);
}

std::vector<std::string> Arena::Examine()
{
    std::vector<std::string> faults;
    // Faults are gathered instead of ending the check, so one call can report several.
    const auto expect = [&](bool isSound, const std::string& fault) {
        if (!isSound)
            faults.push_back("after the battle " + fault);
    };
    auto role = BattleHelper::HeroInfo();
    auto& data = *role->Data;
    expect(!BattleHelper::IsInBattle() && !role->IsActing(), "he fights on");
    expect(data.Hp <= data.MaxHp && data.Mp <= data.MaxMp && data.San() <= data.MaxSan, "he has more than he can have");
    expect(data.AbnormalState == EAbnormalState::None && data.PlanStates.Count() == 0, "he is still in it");
    expect(data.Bullet >= 0 && data.Gold >= 0, "he is in debt");
    // A state is a fault if one of its rules ends it at BattleEnd without asking for a skill, an
    // attribute or an extra attribute, since such a rule should already have removed it. The dead
    // are let off.
    for (auto& buff : data.BuffList)
        for (auto& [module, rule] : buff->Dismiss)
            expect(role->IsDeath() || rule.TriggerType != EBuffTriggerType::BattleEnd ||
                       rule.Skill != EExploreSkill::None || rule.Attribute != EHeroAttribute::None ||
                       rule.ExtraAttr != ERoleExtraAttribute::None,
                   "he keeps state " + ToText(buff->Id));
    // Compares the objects and not their ids: two sticks with the same id are fine, but one stick
    // found in two places is reported.
    std::set<const ItemData*> seen;
    for (auto& item : role->AllItem()) {
        expect(seen.insert(item.Raw()).second, "he has item " + ToText(item->Id) + " twice");
        expect(role->IsDeath() || !item->ToRemove, "he keeps item " + ToText(item->Id) + ", which is gone");
        const bool isWorn = std::ranges::find(data.Equips, item) != data.Equips.end();
        const bool isInBag = std::ranges::find(data.BagItems, item) != data.BagItems.end();
        // The lists decide and InState has to agree. Equips goes before the bag, and a thing in
        // neither must say that it is in hand.
        expect(item->InState == (isWorn    ? EItemInState::InEquip
                                 : isInBag ? EItemInState::InBag
                                           : EItemInState::InHand),
               "item " + ToText(item->Id) + " is not where it says");
    }

    // Strip waits on other tasks, so frames are stepped until it is done. The checks below then
    // show whether states and things took their effects with them.
    for (auto strip = Strip(role); !strip.IsDone();)
        Frame::Step(0.25f);
    expect(data.BuffList.empty() && data.BodyDisables.empty(), "a state can't be ended");
    expect(data.RewardDiceList.empty() && data.PunishDiceList.empty(), "extra dice stay without a reason");
    // With nothing left on him, the value in use must equal the stored one: a skill stored as 30
    // that still gives 35 is reported.
    for (auto& skill : data.InterestSkills)
        expect(skill->GetValue() == skill->StoredValue(), "skill " + EnumText(skill->Id) + " stays changed");
    for (auto& [type, value] : data.Attribute.AttrDict)
        expect(data.Attribute.GetValue(type) == value, "attribute " + EnumText(type) + " stays changed");
    return faults;
}

void Arena::GiveEverything()
{
    auto& tables = *SheetManager::Instance()->MainSheet;
    auto& hero = *BattleHelper::HeroData();
    for (auto& row : tables.ItemWeaponSheet) {
        auto item = Make<ItemData>(row->ID);
        item->Install();
        // Things are put straight into the bag, so their state has to be set by hand; Examine
        // would otherwise find them in the wrong place.
        item->InState = EItemInState::InBag;
        hero.BagItems.push_back(item);
    }
    for (auto& row : tables.BattleCardSheet)
        Forget(BattleHelper::HeroInfo()->AddSkill(row->ID));
    hero.Bullet = 20;
}

Arena::End Arena::Fight(const Plan& plan)
{
    // Set before any role is made, so that what is drawn from this generator from here on starts
    // from the same point for the same seed.
    BattleHelper::Record()->Random = Random(plan.Seed);
    auto hero = BattleHelper::HeroInfo();

    // Nobody watches, so it may go fast.
    const float scale = Time::Scale();
    Time::SetScale(20);
    auto world = GameWorld::Instance();
    auto battle = world->EnterBattle(1, HeroWith(plan.Friends), Bring(plan.Enemies), plan.Ends, true);
    End end;
    // By the real clock: what it loads comes from the disk, however many frames pass meanwhile.
    auto moved = std::chrono::steady_clock::now();
    while (!battle.IsDone()) {
        // The content can be null while the task runs, so it is checked in each frame. End.Rounds
        // keeps the last round seen, and each new round starts the 20 seconds afresh.
        if (auto fight = world->FightContent; fight && fight->Round != end.Rounds) {
            end.Rounds = fight->Round;
            moved = std::chrono::steady_clock::now();
        }
        // Two limits: with MostRounds at 300, round 300 may still be fought and round 301 throws,
        // and so does a single round that lasts over 20 seconds.
        if (end.Rounds > plan.MostRounds || std::chrono::steady_clock::now() - moved > std::chrono::seconds(20))
            throw std::runtime_error("a battle never ends: seed " + ToText(plan.Seed) + ", round " + ToText(end.Rounds));
        Frame::Step(0.25f);
    }
    Time::SetScale(scale);
    end.Result = world->FightResult;
    end.HpLeft = hero->Data->Hp;
    end.SanLeft = hero->Data->San();
    end.State = hero->Data->LifeState();
    return end;
}

// The plan is taken by value because the task can outlive the caller's own. Only its enemies and
// friends are used here.
Task<> Arena::StandStill(Plan plan, int32_t mission)
{
    auto fight = GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    fight->CreateInfo = Make<FightCreateInfo>();
    fight->CreateInfo->MissionCfg = SheetManager::Instance()->MainSheet->MissionSheet.Find(mission);
    fight->CreateInfo->OverCheck = Make<BattleOverCheckData>();
    fight->Hero = BattleHelper::HeroInfo();
    fight->Allies = HeroWith(plan.Friends);
    fight->CurWaveEnemies = Bring(plan.Enemies);
    fight->EnemyWaves = {fight->CurWaveEnemies};
    auto place = [](auto& roles, auto& places) {
        // At least three places are gone through, so that empty ones are set to null: two roles
        // fill 0 and 1 and clear 2, while five fill 0 to 4.
        for (int32_t i = 0; i < std::max<int32_t>(3, roles.size()); ++i) {
            places[i] = i < static_cast<int32_t>(roles.size()) ? Ref<BattleRole>(roles[i]) : nullptr;
            if (!places[i])
                continue;
            places[i]->PositionInBattle = i;
            places[i]->Data->NameInBattle = places[i]->Data->NameAlone();
        }
    };
    place(fight->Allies, fight->AlliesPos);
    place(fight->CurWaveEnemies, fight->EnemiesPos);
    // One wave in all, to agree with the single entry in EnemyWaves.
    fight->Round = fight->CurWave = fight->TotalWave = 1;
    fight->CurrentPhase = EFightPhase::ActionStage;
    fight->LogRecorder->Install();
    // The callback stores the scene in the fight, which the next line relies on, and holds the
    // fight by value so that it lives through the loading.
    co_await GameHelper::Alloc<BattleScene>("Scene/BattleScene/Prefabs/" + fight->CreateInfo->MissionCfg->Res,
                                            [fight](Ref<BattleScene> scene) { fight->CurrentScene = scene; });
    co_await fight->CurrentScene->Install();

    // Made anew only when the fight, its places and its scene are ready, so the panel does not
    // carry over an earlier battle.
    UIBattlePanel::DestroyInstance();
    co_await UIBattlePanel::CreateInstance();
    auto panel = UIBattlePanel::Instance();
    fight->LogRecorder->AddRoundLog(1, 1);
    panel->UpdateRoundTip(1);
    panel->UpdateWaveTip(false);
    co_await panel->Open();
    panel->SwitchSelectPanel(EShowType::Action);
}

void Arena::EndStill()
{
    UIBattlePanel::DestroyInstance();
    // The world lets go of the fight first, while the local reference keeps it alive until its
    // scene is destroyed. With no fight, or one whose scene has not loaded, there is no scene to
    // destroy.
    if (auto fight = std::exchange(GameWorld::Instance()->FightContent, nullptr); fight && fight->CurrentScene)
        fight->CurrentScene->Owner()->Destroy();
}
