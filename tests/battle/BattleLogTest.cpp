/*
 * Checks which sentence the battle log picks for an action and whose names go into it. The
 * constructor replaces the texts of the message config by their own keys, so a test sees which
 * list was chosen. The Add calls collect messages, and Read turns them into the player's text and
 * empties the collection for the next step. The round log beneath keeps growing meanwhile, which
 * is why the last test can look back in it.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleMessageLocalizationConfig.h"
#include "core/config/GameConstants.h"
#include "core/objects/ResManager.h"
#include "engine/files/Folders.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"
#include "tests/core/Story.h"

#include <fstream>
#include <regex>

using testing::IsEmpty;

namespace {

using enum EDiceResult;
using Defence = EDefenseActionType;

// Every list of sentences tells its own name, and who is who in it.
class BattleLogTest : public Story
{
protected:
    BattleLogTest()
    {
        // Lists in the real config are cut down to one sentence like "HPChange {0} {1}", so the
        // expected text is exact and only the first two arguments show. This is done before Begin
        // and the log's Install, so that whatever is loaded from then on finds the replaced text.
        std::ifstream file(Folders::Content() + "/Config/BattleMessageLocalizationConfig.json");
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        Resources::Give("Config/BattleMessageLocalizationConfig.json",
                        std::regex_replace(text, std::regex(R"re("(\w+)": \[[^\]]*\])re"), R"("$1": ["$1 {0} {1}"])"));
        Begin();
        GameWorld::Instance()->FightContent = Make<BattleFightContent>();
        Log = GameWorld::Instance()->FightContent->LogRecorder;
        Log->Install();
        Log->AddRoundLog(1, 1);
        Card->Type = ESkillType::Attack;
        Card->MasterHandWeapon = Make<ItemData>(1003);
    }
    ~BattleLogTest() override { GameWorld::Instance()->FightContent = nullptr; }

    static Ref<BattleRole> MakeRole(const std::string& name)
    {
        auto role = Make<BattleNpcRole>();
        auto data = Make<NpcRoleData>();
        data->Install(2, role);
        // Both roles are installed with the same 2, so this name is what tells them apart in a
        // sentence.
        data->NameInBattle = name;
        role->Install(data);
        return role;
    }
    static Ref<DiceResultData> Rolled(EDiceResult result)
    {
        auto dice = Make<DiceResultData>();
        dice->Result = result;
        return dice;
    }
    // What the player reads now.
    std::string Read()
    {
        // The order matters: the results of the action are put together in ActionResultString,
        // then joined to the log, and only then made into BattleMessageString. The text is copied
        // before the two clearing calls, which keep this action out of the next Read.
        Log->UpdateActionResultMessage();
        Log->AddActionStringToLogString(Log->ActionResultString);
        Log->UpdateFinalBattleMessageString();
        const std::string text = Log->BattleMessageString;
        Log->ClearBattleMessageList();
        Log->ResetActionString();
        return text;
    }

    Ref<BattleRole> Ann = MakeRole("Ann"), Tom = MakeRole("Tom");
    Ref<BattleSkillData> Card = Make<BattleSkillData>();
    Ref<BattleLogRecorder> Log;
};

TEST_F(BattleLogTest, ABlowIsToldByHowBothDid)
{
    // A tie counts differently for the two defences: Success against Success is
    // AttackDodgeSuccessOther for a dodge but AttackStrickFailOther for a strike back. The
    // sentences also differ in whom they name first, so the names are compared along with the key.
    const struct
    {
        EDiceResult Blow;
        Defence Answers;
        EDiceResult Answer;
        const char* Sentence;
    } cases[] = {
        {DiffSuc, Defence::None, None, "AttackEmptySuccess Ann Tom"},
        {GreatFail, Defence::None, None, "AttackEmptyGreatFail Ann Tom"},
        {GreatSuccess, Defence::Dodge, GreatSuccess, "AttackDodgeSuccessGSToGS Ann Tom"},
        {Success, Defence::Dodge, GreatSuccess, "AttackDodgeSuccessNGSToGS Tom Ann"},
        {Success, Defence::Dodge, Success, "AttackDodgeSuccessOther Tom Ann"},
        {GreatFail, Defence::Dodge, GreatFail, "AttackDodgeSuccessGFToGF Ann Tom"},
        {GreatFail, Defence::Dodge, Fail, "AttackDodgeSuccessGFToNGF Ann Tom"},
        {Fail, Defence::Dodge, GreatFail, "AttackDodgeFailNGFToGF Tom Ann"},
        {DiffSuc, Defence::Dodge, Success, "AttackDodgeFailOther Tom Ann"},
        {GreatSuccess, Defence::StrikeBack, GreatSuccess, "AttackStrickFailGSToGS Tom Ann"},
        {GreatSuccess, Defence::StrikeBack, Fail, "AttackStrickFailGSToOther Tom Ann"},
        {Success, Defence::StrikeBack, GreatFail, "AttackStrickFailOtherToGF Tom Ann"},
        {Success, Defence::StrikeBack, Success, "AttackStrickFailOther Tom Ann"},
        {Fail, Defence::StrikeBack, Fail, "AttackStrickBothFail Tom Ann"},
        {Fail, Defence::StrikeBack, GreatSuccess, "AttackStrickSuccessNGSToGS Tom Ann"},
        {GreatFail, Defence::StrikeBack, Success, "AttackStrickSuccessGFToNGF Ann Tom"},
        {Fail, Defence::StrikeBack, Success, "AttackStrickSuccessOther Tom Ann"},
    };
    for (auto& [blow, defence, answer, sentence] : cases) {
        Tom->CurrentDefenseData->Type = defence;
        // None as the answer means that the defender made no roll, which is passed on as a null
        // pointer.
        Log->AddActiveSkillLogForRole(Ann, Tom, Card, Rolled(blow), answer == None ? nullptr : Rolled(answer));
        EXPECT_EQ(Read(), std::string("◇") + sentence)
            << EnumText(blow) << " " << EnumText(defence) << " " << EnumText(answer);
    }
    auto care = ResManager::Instance()->BattleCardFactory->GetCardData(103);
    for (auto [result, sentence] : {std::pair{Success, "EffectSkillSuccess"}, {GreatFail, "EffectSkillFail"}}) {
        Log->AddActiveSkillLogForRole(Ann, Ann, care, Rolled(result), nullptr);
        EXPECT_THAT(Read(), testing::HasSubstr(sentence));
    }
    // Whoever can't oppose it is hit by a stone that was thrown badly, too.
    Log->AddActiveSkillLogForRole(Ann, Tom, ResManager::Instance()->BattleCardFactory->GetCardData(105), Rolled(Fail),
                                  nullptr);
    EXPECT_THAT(Read(), testing::HasSubstr("EffectSkillSuccess"));
    // The same two rolls gave AttackStrickFailOther in the table; with ActionCount at 0 the log
    // tells nothing.
    Tom->CurrentDefenseData->ActionCount = 0;
    Log->AddActiveSkillLogForRole(Ann, Tom, Card, Rolled(Success), Rolled(Success));
    EXPECT_THAT(Read(), IsEmpty());
}

TEST_F(BattleLogTest, WhoHasNoNameOfHisOwnIsNamedAsInASentence)
{
    // The third role is the one who is hit. The target himself, nobody and somebody else each lead
    // to a list of their own.
    Log->AddStrayShotLog(Ann, Tom, Tom);
    EXPECT_EQ(Read(), "◇AttackRangeSuccess Ann Tom");
    Log->AddStrayShotLog(Ann, Tom, nullptr);
    EXPECT_EQ(Read(), "◇AttackRangeGreatFailWithNoTarget Ann Tom");

    auto texts = LocalizationManager::Instance();
    texts->CurrentLanguage = ELanguageType::English;
    Log->AddStrayShotLog(Ann, Tom, Ann);
    EXPECT_EQ(Read(), "◇AttackRangeGreatFail the Ann the Tom");
    // The point in 1.5 starts no sentence, and neither does a full stop with a closing quotation
    // mark behind it. After an opening mark the first letter is still raised.
    EXPECT_EQ(BeginSentences("the dog waits 1.5 hours. is it late? \"no.\" it was"),
              "The dog waits 1.5 hours. Is it late? \"No.\" it was");
    texts->CurrentLanguage = ELanguageType::SimpleChinese;
    // This sentence has a third place, for the one who is hit. That is the shooter Ann, so the
    // word for oneself stands there and not her name.
    BattleMessageLocalizationConfig::Instance()->AttackRangeGreatFail = {"{0} shoots at {1} and hits {2}"};
    Log->AddStrayShotLog(Ann, Tom, Ann);
    EXPECT_EQ(Read(), "◇Ann shoots at Tom and hits 自己");
}

TEST_F(BattleLogTest, SomeThingsHaveWordsOfTheirOwn)
{
    auto things = ResManager::Instance()->BattleItemFactory;
    auto bandages = things->GetData(2002), papers = things->GetData(4002);
    for (auto [result, key] : {std::pair{DiffSuc, "item_name_2002_works"}, {GreatFail, "item_name_2002_fails"}}) {
        Log->AddUseItemLog(Ann, Tom, bandages, result, "First aid", false);
        // The expected text comes from the same localized key, so the test doesn't depend on its
        // wording. Item 4002 below falls back to the general SkillUseItem.
        EXPECT_EQ(Read(), "◇" + Format(Localized(key), "Ann", "Tom"));
    }
    Log->AddUseItemLog(Ann, Tom, papers, Success, "Read", false);
    EXPECT_EQ(Read(), "◇SkillUseItem Ann Tom");
}

TEST_F(BattleLogTest, WhoeverComesBackIsNotCalledDead)
{
    // Whatever the buff itself adds to the log is read away first. After that the severe wound
    // (重伤) is told, but not the death that is set next.
    Finish(BuffHelper::AddBuff(Tom, Tom, GameConstants::GOLDENFINGER_BUFF_ID, ""));
    Read();
    for (auto state : {ELifeState::SevereWound, ELifeState::Death})
        Finish(Tom->SetLiftState(state));
    EXPECT_EQ(Read(), "◇DamageLifeStateChange Tom 重伤");
}

TEST_F(BattleLogTest, WhatAnActionBringsIsToldTogether)
{
    Log->AddValueChangeLog("", "9", "8", "Tom", true);
    EXPECT_EQ(Read(), "◇HPChange Tom 8") << "nobody acts";
    Log->AddValueChangeLog("", "9", "9", "Tom", true);
    EXPECT_THAT(Read(), IsEmpty()) << "nothing has changed";
    // Outside a role's action period each message gets a line of its own. Tom's drop to 3 is left
    // out because his change of life state is told, while Ann's drop stays.
    Log->AddValueChangeLog("", "8", "7", "Ann", true);
    Log->AddValueChangeLog("", "8", "3", "Tom", true);
    Log->AddLifeStateChangeLog(Tom, true, ELifeState::SevereWound, false);
    EXPECT_EQ(Read(), "◇HPChange Ann 7\n◇DamageLifeStateChange Tom 重伤");
    EXPECT_THAT(Log->LogList.back()->LogContent, testing::EndsWith("Ann 7\n◇DamageLifeStateChange Tom 重伤\n"));
    Log->AddValueChangeLog("", "7", "6", "Ann", true);
    Log->AddLifeStateChangeLog(Tom, true, ELifeState::Death, false);
    EXPECT_EQ(Read(), "◇HPChange Ann 6\n◇DamageLifeStateChange Tom 死亡") << "another one's";

    // From here on the messages share one line and are sorted by kind: the calls come as San, hit
    // points, armor, and the text as armor, hit points, San.
    Log->SetRoleActionPeriod(true);
    Log->AddValueChangeLog("San", "9", "8", "", false);
    Log->AddValueChangeLog("", "8", "3", "Tom", true);
    Log->AddArmorOffsetLog(Tom, -2);
    EXPECT_EQ(Read(), "◇ArmorChange Tom -2，HPChange Tom 3，ValueChange San 9");
    // A later change replaces the earlier one of the same person and value, and Tom's second turn
    // moves his hit points behind Ann's. Nine calls leave six parts: hit points, San and Mp for
    // two people.
    for (auto* whom : {"Tom", "Ann", "Tom"}) { // the last word about each
        Log->AddValueChangeLog("", "8", *whom == 'T' ? "3" : "4", whom, true);
        for (auto* value : {"San", "Mp"})
            Log->AddValueChangeLog(value, "9", "8", whom, false);
    }
    EXPECT_EQ(Read(),
              "◇HPChange Ann 4，HPChange Tom 3，ValueChange San 9，ValueChange Mp 9，ValueChange San 9，ValueChange Mp 9");
    Log->AddLifeStateChangeLog(Tom, true, ELifeState::SlightWound, false);
    Log->AddValueChangeLog("", "8", "3", "Tom", true);
    EXPECT_EQ(Read(), "◇DamageLifeStateChange Tom 轻伤");
    Log->AddValueChangeLog("", "3", "8", "Tom", true);
    EXPECT_EQ(Read(), "◇HPRecover Tom 8");
    // With no sentence for a recovery, the log falls back to the general HPChange.
    BattleMessageLocalizationConfig::Instance()->HPRecover.clear();
    Log->AddValueChangeLog("", "3", "8", "Tom", true);
    EXPECT_EQ(Read(), "◇HPChange Tom 8");

    // What a state does is told for itself, from the first sentence on.
    auto bleeding = Make<BuffData>();
    bleeding->Id = 106;
    // Between the two SetBuffAttrChange calls the changes are collected for the buff: both land in
    // one BuffMessage, with the comma still at its end, and the action's own text stays empty.
    Log->SetBuffAttrChange(true, bleeding, Tom);
    Log->AddValueChangeLog("", "3", "2", "Tom", true);
    Log->AddValueChangeLog("San", "9", "8", "", false);
    Log->SetBuffAttrChange(false, nullptr, nullptr);
    ASSERT_EQ(Log->BuffMessage.size(), 1u);
    EXPECT_EQ(Log->BuffMessage[0].Content, "HPChange Tom 2，ValueChange San 9，");
    EXPECT_THAT(Read(), IsEmpty());
    // Read clears the messages but not the round log, so the line about Tom's death still stands
    // there with the later armor line behind it.
    EXPECT_THAT(Log->LogList.back()->LogContent, testing::HasSubstr("死亡\n◇ArmorChange"));
}

} // namespace
