/*
 * Steps here write, delete and read records, add clues to the hero's knowledge and move the story
 * to another stage. A record belongs either to the world or to the unit, and RecordType also picks
 * which of the two keys counts. Changes to world records and newly learnt clues go out through
 * OnRecordChange, and the step waits for those who react. To keep reactions from setting each
 * other off without end, an unchanged value or a deletion that removed nothing is not announced.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Log.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/GameAchievement.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"

// Steps that write down what has happened, so that conditions can ask for it. What the whole world may know is told to
// everybody at once.
namespace {

// Records of a unit change silently: for them the task is empty and there is nothing to wait for.
Task<> TellEverybody(ERecordType type)
{
    return type == ERecordType::World ? BattleHelper::MapContent()->OnRecordChange() : Task<>();
}

// --- Records ---

class SaveRecordOption final : public BaseOption
{
    enum class EResult { None, Constant, Random, GameTime };
    BOOST_DESCRIBE_NESTED_ENUM(EResult, None, Constant, Random, GameTime)

    std::string ElementKey;
    std::string WorldKey;
    EResult Result = EResult::None;
    ERecordType RecordType = ERecordType::World;
    // Values to draw from; one that stands here twice is twice as likely as one that stands here
    // once, if the draw is even.
    std::vector<int32_t> RandomList;
    int32_t Value = 0;
    // At the latest the draw with this number gives the last value; 0 for never.
    int32_t RecordCount = 0;
    int32_t FinalFixedValue = 0;
    FIELDS(BaseOption, ElementKey, WorldKey, Result, RecordType, RandomList, Value, RecordCount, FinalFixedValue)

    int32_t Draw(int32_t count) const
    {
        // With RecordCount 3 and FinalFixedValue 7, draws 1 and 2 come from the list, while the
        // third and all later ones give 7.
        if (RecordCount != 0 && count >= RecordCount)
            return FinalFixedValue;
        // An empty list makes at() throw.
        return RandomList.at(BattleHelper::RandomRange(0, static_cast<int32_t>(RandomList.size())));
    }

    Task<> Run(Ref<MapUnitElement> element) override
    {
        const auto& key = RecordType == ERecordType::World ? WorldKey : ElementKey;
        // Has to be asked before SaveRecord, which supplies a record in any case; afterwards a new
        // one couldn't be told from an old one.
        const bool isNew = !RecordHelper::LoadRecord(key, RecordType, element);
        auto record = RecordHelper::SaveRecord(key, RecordType, element);
        const float before = record->Value;
        switch (Result) {
        case EResult::None: break;
        case EResult::Constant: record->Value = static_cast<float>(Value); break;
        // The count is kept in the record and raised before the draw, so the first draw has number
        // 1.
        case EResult::Random: record->Value = static_cast<float>(Draw(++record->Count)); break;
        case EResult::GameTime: record->Value = BattleHelper::Record()->GameTime; break;
        }
        // Writing the constant 5 twice is announced the first time only. A new record is always
        // news, even if its value stays as it was, and so is a random draw that repeats the last
        // value.
        if (!isNew && Result != EResult::Random && record->Value == before)
            co_return; // many who write when they hear of something would keep each other busy
        // Taken before the announcement, since those who hear it may bring the world to an end. If
        // the reference is empty afterwards, that is only logged.
        auto world = BattleHelper::Record();
        co_await TellEverybody(RecordType);
        if (!world)
            GameHelper::MyDebug("事件记录变更进行了重置操作，记录KEY： " + key, 4);
    }
};
REGISTER_CLASS(SaveRecordOption);

class DeleteRecordOption final : public BaseOption
{
    ERecordType RecordType = ERecordType::World;
    std::string ElementKey;
    std::string WorldKey;
    FIELDS(BaseOption, RecordType, ElementKey, WorldKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        const bool isNews =
            RecordHelper::DeleteRecord(RecordType == ERecordType::World ? WorldKey : ElementKey, RecordType, element);
        // Listeners are called only if something was really deleted.
        return isNews ? TellEverybody(RecordType) : Task<>();
    }
};
REGISTER_CLASS(DeleteRecordOption);

class DeleteMutiRecordOption final : public BaseOption
{
    ERecordType RecordType = ERecordType::World;
    std::vector<std::string> ElementKeys;
    std::vector<std::string> WorldKeys;
    FIELDS(BaseOption, RecordType, ElementKeys, WorldKeys)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        bool isNews = false;
        // The |= doesn't cut the evaluation short, so each key is deleted even after a hit.
        // Listeners hear of it once, after the last key, and never see the list half deleted.
        for (auto& key : RecordType == ERecordType::World ? WorldKeys : ElementKeys)
            isNews |= RecordHelper::DeleteRecord(key, RecordType, element);
        return isNews ? TellEverybody(RecordType) : Task<>();
    }
};
REGISTER_CLASS(DeleteMutiRecordOption);

// The step for the number that was written down.
class SwitchOption final : public BaseOption
{
    std::string ElementKey;
    std::string WorldKey;
    ERecordType RecordType = ERecordType::Element;
    OrderedMap<int32_t, Ref<IOptionFunction>> SwitchDict;
    FIELDS(BaseOption, ElementKey, WorldKey, RecordType, SwitchDict)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto record =
            RecordHelper::LoadRecord(RecordType == ERecordType::World ? WorldKey : ElementKey, RecordType, element);
        // The fraction is dropped, so 2.9 picks the step for 2. A missing record isn't a 0: it
        // picks nothing, even if there is a step for 0.
        auto* step = record ? SwitchDict.Find(static_cast<int32_t>(record->Value)) : nullptr;
        return step ? (*step)->Enter(element, true) : Task<>();
    }
};
REGISTER_CLASS(SwitchOption);

// --- What an NPC knows ---

class SaveNpcRecordOption final : public BaseOption
{
    // These signs go past RecordHelper and straight to the map content, whose task the script
    // waits for.
    std::string Name;
    std::string EventName;
    FIELDS(BaseOption, Name, EventName)

    Task<> Run(Ref<MapUnitElement>) override { return BattleHelper::MapContent()->AddNpcEventSign(Name, EventName); }
};
REGISTER_CLASS(SaveNpcRecordOption);

class DeleteNpcRecordOption final : public BaseOption
{
    std::string Name;
    std::string EventName;
    FIELDS(BaseOption, Name, EventName)

    Task<> Run(Ref<MapUnitElement>) override { return BattleHelper::MapContent()->RemoveNpcEventSign(Name, EventName); }
};
REGISTER_CLASS(DeleteNpcRecordOption);

// --- Clues ---

// Finding something out is worth a little luck.
class SetClueStateOption final : public BaseOption
{
    struct ClueRecordData
    {
        std::string ClueKey;
        RECORD_FIELDS(ClueKey)
    };
    std::string ClueKey;
    // Chooses the source: data if set, otherwise ClueKey alone.
    bool SetMultiple = false;
    std::vector<ClueRecordData> data;
    FIELDS(BaseOption, ClueKey, SetMultiple, data)

    // False for what he knows already.
    static Task<bool> Learn(std::string key, Ref<ChangeInfoData> tip)
    {
        constexpr auto luck = EHeroAttribute::Luck;
        // There must be a hero by now; his data is used without asking.
        auto hero = BattleHelper::HeroData();
        auto& known = hero->Info.ClueRecords;
        if (std::any_of(known.begin(), known.end(), [&](auto& clue) { return clue.ClueKey == key; }))
            co_return false;
        // Noted before the first wait, so that the same clue can't be rewarded again meanwhile.
        // The empty stage name marks it as found in the present stage, until SettleClues fills it
        // in.
        known.push_back({key, ""});
        const auto clues = BattleHelper::Record()->Data->ChaptClueConfigs();
        auto config = std::find_if(clues.begin(), clues.end(), [&](auto& clue) { return clue.ClueKey == key; });
        // A clue without a config still counts as known and is recorded by its key alone.
        GameAchievement::AddRecord(config == clues.end()
                                       ? Make<ClueGetRecord>(key)
                                       : Make<ClueGetRecord>(key, config->IsAchievement, config->ClueDec));

        // Luck is read before and after the change, so the tip shows what he really gained and not
        // just what the config grants.
        const int32_t before = BattleHelper::GetAttrVaule(luck);
        co_await hero->ChangeDataValue(ERoleExtraAttribute::None, luck, EExploreSkill::None,
                                       ToText(BattleConfig::Instance()->ClueRecoveryLuck), "");
        tip->CreatClueData(key);
        tip->CreatAttrData(luck, before, BattleHelper::GetAttrVaule(luck), "");
        co_return true;
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        // One tip gathers all the clues of this step, to be shown together.
        auto tip = Make<ChangeInfoData>(EChangeType::Clue);
        bool isNews = false;
        if (SetMultiple)
            for (auto& clue : data)
                isNews |= co_await Learn(clue.ClueKey, tip);
        else
            isNews = co_await Learn(ClueKey, tip);
        // A list brings up the tip even if nothing in it was new; a single known clue stays quiet.
        if (isNews || SetMultiple)
            co_await tip->Show();
        if (isNews)
            co_await BattleHelper::MapContent()->OnRecordChange();
    }
};
REGISTER_CLASS(SetClueStateOption);

// --- Stages ---

// The story goes on somewhere else; what the investigator knows goes with him.
class SaveStageOption final : public BaseOption
{
    std::string StageName;
    FIELDS(BaseOption, StageName)

    // The notebook keeps them under the stage that is over.
    static void SettleClues()
    {
        auto hero = BattleHelper::HeroData();
        auto stage = BattleHelper::Record()->CurrentStage;
        // Only empty names are filled in, so clues from earlier stages keep theirs. This has to
        // happen before the switch, while CurrentStage is still the one that is ending.
        if (hero && stage)
            for (auto& clue : hero->Info.ClueRecords)
                if (clue.StageName.empty())
                    clue.StageName = stage->Data->NameLocalization;
    }

    static Task<> Switch(Ref<StageConfig> stage)
    {
        Launcher::CloseAllUI();
        // The old map has to be gone before SetStage brings in the new one.
        co_await GameWorld::Instance()->ClearMap();
        // Whoever waits for the end of a fight that goes on would wait for ever.
        if (auto fight = BattleHelper::FightContent(); fight && fight->CurrentResult == EFightResult::None)
            GameWorld::Instance()->IsWaitBattleOverCheck = false;
        Forget(GameWorld::Instance()->ExitBattle());
        co_await GameWorld::Instance()->SetStage(stage);
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto& stages = BattleHelper::Record()->Data->Stages;
        auto stage = std::find_if(stages.begin(), stages.end(), [&](auto& each) { return each->Data->Name == StageName; });
        // An unknown name leaves everything as it is, before the curtain or the clues are touched.
        if (stage == stages.end())
            co_return;
        SettleClues();
        co_await Curtain::Open();
        // A failure is logged and goes no further, so that the curtain closes in either case.
        // Closing comes after the handler because co_await isn't allowed inside one.
        try {
            co_await Switch(*stage);
        } catch (const std::exception& failure) {
            Log::Exception(failure, "entering the stage " + StageName);
        }
        co_await Curtain::Close();
    }
};
REGISTER_CLASS(SaveStageOption);

} // namespace
