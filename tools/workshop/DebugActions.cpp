/*
 * Holds the commands by which a developer changes the running game, and the table that offers
 * them. Each entry of All joins a label and a starting value to a function that takes the text of
 * a field and returns a task. Number and Pair read that text and throw when it doesn't fit; the
 * functions then act on the hero, the current record, or the shared panels and managers. Some
 * build a step of an event script as data and have RunStep run it. Commands that reach for the
 * hero or the record count on a game in progress.
 */
#include "tools/workshop/DebugActions.h"

#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/fight/FightCreateInfo.h"
#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/FieldReader.h"
#include "engine/draw/VirtualCamera.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "map/levels/LevelModules_Townsend.h"
#include "map/people/BaseAI.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "skills/buffs/BuffHelper.h"
#include "story/UIModuleClearPanel.h"
#include "tools/workshop/AudioHttpsCtrl.h"
#include "ui/hall/UIHallPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_explore/hud/UIMapPanel.h"

namespace {

constexpr int DeveloperLog = 3;

// Throws instead of falling back to 0, so a slip of the keyboard doesn't act on whatever has the
// number 0. In functions that aren't coroutines this happens at the call itself, before there is a
// task.
int32_t Number(const std::string& text)
{
    int32_t number = 0;
    if (!TryParse(text, number))
        throw std::runtime_error("\"" + text + "\" is no number");
    return number;
}

// "3|50"
std::pair<std::string, std::string> Pair(const std::string& text)
{
    // Parts after the second are ignored: "3|50|9" gives "3" and "50".
    const auto parts = Split(text, "|");
    if (parts.size() < 2)
        throw std::runtime_error("\"" + text + "\" needs two parts");
    return {parts[0], parts[1]};
}

// Needs a current record. SwitchLight and Blur ask for one first, because they may be pressed
// without it.
Ref<BattleRoom> ActiveRoom() { return BattleHelper::Record()->CurrentActiveRoom(); }

// A step of an event script, with these fields.
Task<> RunStep(std::string type, std::vector<std::pair<std::string, Value>> fields)
{
    // The step is put together as data, so the compiler checks neither the type's name nor those
    // of the fields. Whoever renames an option or one of its fields must change the text here as
    // well.
    Value step;
    step.Set("$type", type);
    for (auto& [name, value] : fields)
        step.Set(name, value);
    FieldReader reader(Authored, "debug");
    auto option = Cast<BaseOption>(reader.ReadWhole(step));
    reader.Connect();
    return option->Run(BattleHelper::MapHero());
}

// --- Stories ---

Task<> EnterQuickly(std::string module)
{
    auto hall = HallWorld::Instance();
    // StartGame takes no arguments, so the module, the role's key and the library's card must all
    // be in place before it is called.
    hall->CurrentModuleId = Number(module);
    // One of the library, where nobody has the usual number.
    auto card = hall->GetRole(4) ? hall->GetRole(4) : hall->GetRole(1);
    hall->CurrentRoleKey = card->SaveKey;
    UILibraryPanel::Instance()->CardData = card->BaseData;
    UIHallPanel::Instance()->StartGame();
    co_return;
}

Task<> ResetTownsend(std::string)
{
    // Does nothing when the level that runs is of another kind.
    if (auto town = Cast<LevelModules_Townsend>(BattleHelper::Record()->LevelModule()))
        co_await town->RestTownSendRecord();
}

Task<> EnterRoom(std::string index)
{
    // The text is a position in Rooms, counted from 0, and not a room's key. A position past the
    // end throws.
    return BattleHelper::MapHero()->EnterRoom(BattleHelper::Record()->Rooms.at(Number(index)), {}, false);
}

Task<> SwitchBranch(std::string index) { return ActiveRoom()->SwitchBranch(Number(index), true); }

Task<> SetStage(std::string index)
{
    // Taken out before anything is torn down, so a wrong number throws while the map still stands.
    // After that each step is waited for: the map is cleared and the battle left before the new
    // stage is set.
    auto stage = BattleHelper::Record()->Data->Stages.at(Number(index));
    auto world = GameWorld::Instance();
    Launcher::CloseAllUI();
    co_await world->ClearMap();
    co_await world->ExitBattle();
    co_await world->SetStage(stage);
}

Task<> SaveKey(std::string key)
{
    Log::Error("存储记录：" + key);
    RecordHelper::SaveRecord(key, ERecordType::World, BattleHelper::MapHero());
    // Walks a copy of the list. OnTrigger is waited for, and a room added or removed meanwhile
    // would break a loop over the record's own list. The units may hold nulls, which are skipped.
    for (auto& room : std::vector(BattleHelper::Record()->Rooms))
        for (auto& unit : room->AllUnits())
            if (unit)
                co_await BattleHelper::OnTrigger(unit, ETriggerType::PlotChange);
}

// Has only those react who are in the hero's room and have an AI, as though he had just come in.
Task<> RefreshRoom(std::string)
{
    const auto room = BattleHelper::MapHero()->RoomKey;
    for (auto& npc : BattleHelper::MapContent()->GetAllNpc())
        if (npc->AI && npc->RoomKey == room)
            npc->AI->TriggerEnterRoom();
    co_return;
}

Task<> ShowStick(std::string)
{
    UIMapPanel::Instance()->Trans_StickArea->SetActive(true);
    co_return;
}

Task<> EraseLibrary(std::string)
{
    SaveManager::Instance()->ResetHallData();
    Log::Error("角色库数据初始化!");
    co_return;
}

Task<> ShowLog(std::string)
{
    Launcher::Instance()->ShowReporterGUI();
    co_return;
}

// --- The investigator ---

Task<> AddAllItems(std::string)
{
    // Hidden rows, those with IsHide 1, are left out. Each item is waited for before the next is
    // added.
    for (auto& row : SheetManager::Instance()->MainSheet->ItemWeaponSheet)
        if (row->IsHide != 1)
            co_await BattleHelper::HeroData()->AddItem(row->ID, "");
}

Task<> AddAllSpecialities(std::string)
{
    // Gathers the ids first, so that they go over in one call, unlike the items, which go one by
    // one.
    std::vector<int32_t> ids;
    for (auto& row : SheetManager::Instance()->MainSheet->RoleSpecialitySheet)
        ids.push_back(row->Id);
    return BattleHelper::HeroData()->AddSpeciality(ids, ESpecialityDropTrigger::None, true);
}

Task<> ChangeHp(std::string value)
{
    // "-3" becomes a step with EattrType "CurrentHp" and ChangeValue -3.
    return RunStep("ChangeHeroValueOption", {{"EattrType", "CurrentHp"}, {"ChangeValue", Number(value)}});
}

// The loss is the same for both outcomes, so "1D3" is what the step gets whether the check
// succeeds or fails.
Task<> CheckSan(std::string loss) { return RunStep("SanCheckOption", {{"SuccessValue", loss}, {"FailValue", loss}}); }
Task<> Die(std::string) { return BattleHelper::HeroInfo()->SetLiftState(ELifeState::Death); }
Task<> AddItem(std::string id) { return BattleHelper::HeroData()->AddItem(Number(id), ""); }
Task<> AddClue(std::string key) { return RunStep("SetClueStateOption", {{"ClueKey", key}}); }

Task<> AddBullets(std::string)
{
    // The field isn't read; the amount is fixed. AddGold does the same with 100.
    return BattleHelper::HeroData()->ChangeRoleExtraAttribute(ERoleExtraAttribute::Bullet, "10", "");
}

Task<> AddGold(std::string)
{
    return BattleHelper::HeroData()->ChangeRoleExtraAttribute(ERoleExtraAttribute::Gold, "100", "");
}

Task<> ChangeAttribute(std::string value)
{
    const auto [kind, change] = Pair(value);
    const int32_t type = Number(kind), amount = Number(change);
    auto hero = BattleHelper::HeroData();
    auto tip = Make<ChangeInfoData>(EChangeType::Attr);
    // The number alone tells the two kinds apart: 101 and above are extra attributes, 100 and
    // below the hero's own. "3|50" with a value of 40 changes attribute 3 by 50, and the tip tells
    // of 40 and 90. The old value has to be read before the change, or the tip would start from
    // the new one.
    if (type > 100) {
        const auto attribute = static_cast<ERoleExtraAttribute>(type);
        const int32_t before = hero->GetRoleExtraAttrValue(attribute);
        tip->CreatExtraData(attribute, before, before + amount, "");
        co_await hero->ChangeRoleExtraAttribute(attribute, ToText(amount), "");
    } else {
        const auto attribute = static_cast<EHeroAttribute>(type);
        const int32_t before = BattleHelper::GetAttrVaule(attribute);
        tip->CreatAttrData(attribute, before, before + amount, "");
        co_await hero->ChangeHeroAttribute(attribute, amount);
    }
    co_await tip->Show();
}

// Sets the value and doesn't add to it: "3|60" leaves skill 3 at 60, whatever it was. A skill the
// hero has may be given by name or by number.
Task<> ChangeSkill(std::string value)
{
    const auto [skill, amount] = Pair(value);
    auto hero = BattleHelper::HeroData();
    for (auto& known : hero->InterestSkills)
        if (EnumText(known->Id) == skill || ToText(static_cast<int32_t>(known->Id)) == skill) {
            known->SetValue(Number(amount));
            co_return;
        }
    // Reached only for a skill that the hero lacks. Here the number is needed, since a name makes
    // Number throw. Reload ties the skill to the hero before it joins his list.
    auto learned = Make<InterestSkill>(static_cast<EExploreSkill>(Number(skill)), Number(amount));
    learned->Reload(hero);
    hero->InterestSkills.push_back(learned);
}

Task<> AddSpeciality(std::string id)
{
    return BattleHelper::HeroData()->AddSpeciality({Number(id)}, ESpecialityDropTrigger::None, false);
}

Task<> RemoveSpeciality(std::string id) { return BattleHelper::HeroData()->RemoveSpeciality(Number(id)); }

Task<> AddBuff(std::string id)
{
    return BuffHelper::AddBuff(BattleHelper::HeroInfo(), BattleHelper::HeroInfo(), Number(id), "");
}

Task<> RemoveBuff(std::string id) { return BuffHelper::RemoveBuff(BattleHelper::HeroInfo(), Number(id)); }

// --- Battles and dice ---

Task<> Fight(std::vector<int32_t> enemies, int32_t mission, Ref<BattleOverCheckData> over)
{
    std::vector<Ref<BattleNpcRole>> others;
    for (auto id : enemies) {
        auto role = Make<BattleNpcRole>();
        auto data = Make<NpcRoleData>();
        // Role and data refer to each other, so both are made first; the data is filled by id, and
        // only then is it given to the role.
        data->Install(id, role);
        role->Install(data);
        others.push_back(role);
    }
    return GameWorld::Instance()->EnterBattle(mission, {BattleHelper::HeroInfo()}, others, over, true);
}

// Parts that aren't numbers are passed over and don't throw: "3;x;5" fights 3 and 5. Text without
// a number gives an empty list, which goes on to Fight as it is. The mission is 1.
Task<> FightThose(std::string ids)
{
    std::vector<int32_t> enemies;
    for (auto& part : Split(ids, ";"))
        if (int32_t id = 0; TryParse(part, id))
            enemies.push_back(id);
    return Fight(enemies, 1, Make<BattleOverCheckData>());
}

Task<> FightAgainstTime(std::string mission)
{
    auto hero = BattleHelper::HeroData();
    // The battle is lost when the hero's age gets to zero, so one without an age would start with
    // that already true. The enemy is fixed; the field gives the mission.
    if (hero->Age <= 0)
        hero->Age = 18;
    auto over = Make<BattleOverCheckData>();
    over->FailCheckType = EBattleOverCheck::HeroAgeToZero;
    return Fight({15}, Number(mission), over);
}

Task<> Win(std::string) { return DebugActions::EndBattle(true); }
Task<> Lose(std::string) { return DebugActions::EndBattle(false); }

CheckDiceData Check(const char* name, int32_t value, int32_t reward = 0, int32_t punishment = 0)
{
    CheckDiceData check;
    check.TypeName = name;
    check.CheckVaule = value;
    check.RewardDiceCount = reward;
    check.PunishDiceCount = punishment;
    return check;
}

// The first part picks the test, the rest fix the dice. "22|35" hands 35 to the roll, while "22"
// hands it -1. "111|20|80" hands 20 and 80 to the contest; "111" with any other number of parts
// hands it -1 twice. Text that names no test gives an empty task.
Task<> TryDice(std::string value)
{
    const auto parts = Split(value, "|");
    const auto& test = parts[0];
    auto dice = UIDicePanel::Instance();
    // Both helpers capture by reference, which holds because they are called before this function
    // returns.
    auto roll = [&](EDiceShowType type, int32_t reward, int32_t punishment) {
        return dice->Roll(type, Check("意志", 70, reward, punishment), false, EDiceResult::Success,
                          parts.size() == 2 ? Number(parts[1]) : -1);
    };
    auto contest = [&](EDiceShowType type, int first, int second) {
        return dice->RollSkill(type, Check("意志", 70), Check("说服", 60), false, EDarkType::None, first, second);
    };
    if (test == "11")
        return roll(EDiceShowType::None, 1, 4);
    if (test == "22")
        return roll(EDiceShowType::None, 0, 0);
    if (test == "33")
        return roll(EDiceShowType::DarkDiceNone, 1, 4);
    if (test == "44")
        return roll(EDiceShowType::DarkNotBigAll, 1, 4);
    if (test == "111" && parts.size() == 3)
        return contest(EDiceShowType::DarkSkill, Number(parts[1]), Number(parts[2]));
    if (test == "111" || test == "1111")
        return contest(test == "111" ? EDiceShowType::DarkSkill : EDiceShowType::SkillDice, -1, -1);
    if (test == "h")
        return RunStep("DarkDiceCheckOption", {{"EType", "DarkNotBigAll"},
                                               {"IsRole", false},
                                               {"NpcKey", "霍恩"},
                                               {"CheckSkill", "Psychology"},
                                               {"CheckDifficulty", "Success"}});
    return {};
}

// --- How it looks ---

Task<> SetCameraSize(std::string value)
{
    float size = 0;
    auto room = ActiveRoom();
    // The room, its art, the explored room and its camera may each be missing, and then the view
    // stays as it is.
    auto art = room && room->RoomArt ? room->RoomArt->ExploreRoom() : nullptr;
    if (!TryParse(value, size))
        GameHelper::MyDebug("房间为空", DeveloperLog);
    else if (art && art->VirtualCam)
        art->VirtualCam->OrthographicSize = size;
    co_return;
}

Task<> SwitchLight(std::string value)
{
    auto room = BattleHelper::Record() ? ActiveRoom() : nullptr;
    if (!room || !room->RoomArt)
        GameHelper::MyDebug("房间为空", DeveloperLog);
    else
        room->RoomArt->SwitchWeatherLight(value == "1" ? EWeatherType::Night : EWeatherType::Day, true);
    co_return;
}

Task<> Blur(std::string value)
{
    GameHelper::MyDebug(value == "1" ? "开启模糊" : "关闭模糊", DeveloperLog);
    auto room = BattleHelper::Record() ? ActiveRoom() : nullptr;
    // "1" turns the blur on and any other text turns it off; without a room that has its art,
    // neither happens.
    if (room && room->RoomArt)
        value == "1" ? room->RoomArt->OpenVagueEffect() : room->RoomArt->CloseVagueEffect();
    co_return;
}

Task<> Say(std::string text)
{
    // Falls back to default settings when the narrator has no voice of his own. This form of
    // GetSpeakAudio refuses only empty text, and a line that already has its file is played
    // without asking the service.
    auto voice = BattleConfig::Instance()->RoleParams.ValueOr(ESpeakerRole::NarrRole, SpeakRoleParames());
    return AudioHttpsCtrl::Instance()->GetSpeakAudio(voice, text, [](Ref<AudioClip> clip) {
        AudioManager::Instance()->StopVoice();
        AudioManager::Instance()->CurrentPlayVoiceId = AudioManager::Instance()->PlaySound(clip, 1);
    });
}

} // namespace

// Does nothing when no fight is on. The result is set before anyone dies, and the closing panel
// opens only after the deaths have been waited for.
Task<> DebugActions::EndBattle(bool isWon)
{
    auto fight = BattleHelper::FightContent();
    if (!fight)
        co_return;
    fight->CurrentResult = isWon ? EFightResult::HeroWin : EFightResult::EnemeyWin;
    if (isWon)
        for (auto& wave : std::vector(fight->EnemyWaves))
            for (auto& enemy : wave)
                co_await enemy->SetLiftState(ELifeState::Death);
    else
        co_await BattleHelper::HeroInfo()->SetLiftState(ELifeState::Death);
    co_await UIBattleOverPanel::Instance()->Open(true);
}

// Writes over the dice panel's result and rolls nothing. "1" to "3" set CurrentResult, "4" and "5"
// only tell whether the contest was won, and anything else, such as the "0" of the list or an
// empty field, makes a great success.
Task<> DebugActions::SetRoll(std::string value)
{
    auto dice = UIDicePanel::Instance();
    auto becomes = [&](EDiceResult result, const char* words) {
        dice->CurrentResult = result;
        GameHelper::MyDebug(words, DeveloperLog);
    };
    if (value == "1")
        becomes(EDiceResult::Success, "成功结果修改");
    else if (value == "2")
        becomes(EDiceResult::Fail, "失败结果修改");
    else if (value == "3")
        becomes(EDiceResult::GreatFail, "大失败结果修改");
    else if (value == "4" || value == "5") {
        dice->IsCombatVec = value == "4";
        GameHelper::MyDebug(value == "4" ? "对抗成功结果修改" : "对抗失败修改", DeveloperLog);
    } else
        becomes(EDiceResult::GreatSuccess, "大成功结果修改");
    co_return;
}

Task<> DebugActions::ShowEnding(std::string)
{
    return UIModuleClearPanel::Instance()->Open("ending_lit", "ending_lit_des");
}

const std::vector<DebugActions::Action>& DebugActions::All()
{
    // Built at the first call and kept for the rest of the run, so the reference handed out stays
    // good. The panel makes its buttons in this order. The second text is only what the field
    // starts with; the function gets what stands there when the button is pressed. A new command
    // needs its row here to be seen.
    static const std::vector<Action> actions{
        {"快速进入游戏", "1", &EnterQuickly},
        {"汤森镇重置", "", &ResetTownsend},
        {"增加所有道具", "", &AddAllItems},
        {"增加所有特质", "", &AddAllSpecialities},
        {"新进入战斗接口", "1", &FightThose},
        {"奥瓦加斯战斗测试", "1", &FightAgainstTime},
        {"修改HP", "1", &ChangeHp},
        {"SanCheck", "1D3", &CheckSan},
        {"死亡", "1", &Die},
        {"增加道具", "11", &AddItem},
        {"增加子弹", "11", &AddBullets},
        {"增加线索", "11", &AddClue},
        {"修改角色属性", "3|0", &ChangeAttribute},
        {"修改角色技能点", "3|0", &ChangeSkill},
        {"进入房间", "1", &EnterRoom},
        {"切换房间分支", "1", &SwitchBranch},
        {"设置阶段", "", &SetStage},
        {"设置全局记录", "", &SaveKey},
        {"战斗胜利", "", &Win},
        {"战斗失败", "", &Lose},
        {"进入游戏", "", &ShowStick},
        {"刷新房间", "", &RefreshRoom},
        {"增加特质", "11", &AddSpeciality},
        {"删除特质", "11", &RemoveSpeciality},
        {"色子测试", "11", &TryDice},
        {"清空角色库数据", "", &EraseLibrary},
        {"添加资金", "", &AddGold},
        {"Roll点结果修改", "0", &SetRoll},
        {"显示LogViewer界面", "1", &ShowLog},
        {"设置相机视角", "1", &SetCameraSize},
        {"光照测试", "1", &SwitchLight},
        {"相机模糊测试", "1", &Blur},
        {"添加buff", "1", &AddBuff},
        {"删除buff", "1", &RemoveBuff},
        {"结局界面", "1", &ShowEnding},
        {"合成语音", "", &Say},
    };
    return actions;
}
