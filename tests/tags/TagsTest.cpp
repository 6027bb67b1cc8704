#include "battle/fight/BattleFightContent.h"
#include "engine/draw/Camera.h"
#include "events/EventData.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "model/items/ItemData.h"
#include "model/items/ItemStorageData.h"
#include "services/LocalizationManager.h"
#include "story/UINarratorPanel.h"
#include "tags/BaseTagConfig.h"
#include "tags/TagsConfig.h"
#include "tests/battle/LoadedDice.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using enum EDiceResult;

namespace {

using List = std::vector<std::string>;

// Notes what is offered, and chooses what the test wants; "..." is the menu that comes again after a tag.
class Menu final : public UIOptionOperationPanel
{
public:
    using UIOptionOperationPanel::Open;
    Task<bool> Open(Ref<MapUnitElement>, Ref<OperationViewData> view, bool) override
    {
        // The names of one menu are joined into a single entry, so a test sees both how many menus
        // came and what stood in each, such as "a, b" and then "b".
        std::string names;
        for (auto& option : view->Options)
            names += (names.empty() ? "" : ", ") + option.OptionName;
        Offered.push_back(names);
        EXPECT_FALSE(GameWorld::Instance()->PlotState()) << "the player has no way out of the menu";
        for (auto& option : view->Options)
            if (!Wanted.empty() && option.OptionName == Wanted.front()) {
                // The wish is taken off before the callback runs, because the callback may open
                // the next menu within this one, which must look at the next wish.
                Wanted.erase(Wanted.begin());
                co_await option.Callback();
                // One opening means one choice. With no wish left, or none that fits, the menu is
                // noted and nothing is chosen.
                break;
            }
        co_return true; // he doesn't walk away
    }
    Task<> TagAwakenOpen(Ref<MapUnitElement>) override
    {
        Offered.push_back("...");
        EXPECT_FALSE(GameWorld::Instance()->PlotState());
        return {};
    }
    Task<> OfferAgain(Ref<MapUnitElement>) override
    {
        // Only counted and not added to Offered, so lists compared through Take() hold no trace of
        // it.
        ++OfferedAgain;
        return {};
    }
    // Empties the list as it hands it over, so each check sees only the menus since the last one.
    // OfferedAgain is not reset and adds up over a test.
    List Take() { return std::exchange(Offered, {}); }

    List Offered, Wanted;
    int OfferedAgain = 0;
};

// Keeps the keys and not the translated text, so the order of what is spoken can be compared in
// any language.
class Narrator final : public UINarratorPanel
{
public:
    Task<> Open(std::string key, Ref<Sprite>, ESpeakerRole) override
    {
        Told.push_back(key);
        return {};
    }
    List Told;
};

class Hints final : public UIMsgHintPanel
{
public:
    Task<> ShowPopup(std::string key, bool) override
    {
        Told.push_back(key);
        return {};
    }
    List Told;
};

// Chooses the first thing, or nothing.
class Pockets final : public UIItemStoragePanel
{
public:
    using UIItemStoragePanel::Open;
    Task<> Open(Ref<MapUnitElement>, Ref<ItemStorageData> storage, std::string) override
    {
        // A storage already holds ids, while the other openings get item objects. Both end up as
        // ids in Shown.
        Shown = storage->Items;
        return {};
    }
    Task<> Open(Ref<MapUnitElement>, std::vector<Ref<ItemData>> items) override { return ItemOpen(nullptr, items); }
    Task<> ItemOpen(Ref<MapUnitElement>, std::vector<Ref<ItemData>> items) override
    {
        Shown.clear();
        for (auto& item : items)
            Shown.push_back(item->Id);
        // The selection is set on every opening, to null if nothing is to be chosen or nothing is
        // there, so an earlier choice can't leak into a later one.
        SelectItemData = Chooses && !items.empty() ? items.front() : nullptr;
        return {};
    }
    std::vector<int32_t> Shown;
    bool Chooses = true;
};

// The tests set its IsOpen by hand, and OnLate is emptied so that the panel does none of its own
// work there.
class Shop final : public UIMapShopPanel
{
public:
    void OnLate() override {}
};

class TagsTest : public Script
{
protected:
    static Ref<TagsConfig> Tags(const std::string& list)
    {
        return Read<TagsConfig>(R"({"$type": "TagsConfig", "Tags": [)" + list + "]}");
    }
    // Writes one entry of the list. Tag("AudioTagConfig", "", 1) gives a Config with only "$type"
    // and "$id": 1; other fields follow after a comma, which is left out when there are none. The
    // id is part of the key under which use is recorded, as in "1_TagRecord", so tags in one list
    // need different ids if they are to be remembered apart.
    static std::string Tag(const std::string& type, const std::string& fields, int id = 1, const std::string& kind = "None")
    {
        return Format(R"({"TipTitle": "it", "Tag": "{3}", "Config": {"$type": "{0}", "$id": {2}{1}}})", type,
                      fields.empty() ? "" : ", " + fields, ToText(id), kind);
    }
    // The words that a tag leaves behind.
    List Use(EDiceResult outcome, const std::string& type, const std::string& fields, Ref<MapUnitElement> unit = nullptr)
    {
        // The outcome has to be loaded before the run starts, since the tag may roll at once.
        Dice->Next = outcome;
        Finish(Tags(Tag(type, fields))->ActiveTagRun(EMapTag::None, unit ? unit : Ref<MapUnitElement>(Well), -1, "it"));
        // Whichever way the tag ended, the scene must be over by now, or the player would stay
        // without control.
        EXPECT_FALSE(GameWorld::Instance()->PlotState());
        return Words();
    }
    // Lists the names in the order of the tags. An option without a callback is shown but can't be
    // chosen, and gets " (not now)" after its name.
    List Offered(const Ref<TagsConfig>& tags, const Ref<MapUnitElement>& unit)
    {
        std::vector<OptionViewData> options;
        tags->GetOption(unit, options);
        List names;
        for (auto& option : options)
            names.push_back(option.OptionName + (option.Callback ? "" : " (not now)"));
        return names;
    }

    Ref<LoadedDice> Dice = StandIn<LoadedDice>();
    Ref<Told> Tips = StandIn<Told>();
    Ref<Menu> Choices = StandIn<Menu>();
    Ref<Narrator> Voice = StandIn<Narrator>();
    Ref<Hints> Popups = StandIn<Hints>();
    Ref<Pockets> Things = StandIn<Pockets>();
    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    // Belongs to the world as it is now. After SaveAndLoad() it has to be fetched again, as must
    // Hero, while Tamsin() is looked up at each call.
    Ref<MapNodeElement> Well = Node("well");
};

// One word for each of the four lists, so the word that comes back tells which list was played:
// "#great" in the data is "great" in Words().
const std::string Lists = R"("SucOpt": [#good], "FailOpt": [#bad], "CreatSucOpt": [#great], "CreatFailOpt": [#worst])";

// The rows differ in what becomes of great outcomes. Audio, scout, lock and occultism tags play
// the ordinary lists for them; repair, stealth, move and steal tags have lists of their own.
// Stealth falls back on the ordinary lists when its own are missing, as its second row shows. A
// plain failure to move plays the success list unless IsCustomFail is set, and with a target of
// GreatSuccess a mere Success counts as a failure.
TEST_F(TagsTest, EachFamilyHasItsWayWithGreatOutcomes)
{
    const struct
    {
        const char* Type;
        std::string Fields;
        const char *GreatSuccess, *Success, *Fail, *GreatFail;
        int Cost; // of strength
    } families[] = {
        {"AudioTagConfig", Lists, "good", "good", "bad", "bad", 0},
        {"ScoutTagConfig", Lists, "good", "good", "bad", "bad", 0},
        {"LockTagConfig", Lists + R"(, "ConstomPower": 2)", "good", "good", "bad", "bad", 2},
        {"OccultismTagConfig", Lists, "good", "good", "bad", "bad", 0},
        {"RepairTagConfig", Lists, "great", "good", "bad", "worst", 1},
        {"StealthTagConfig", Lists, "great", "good", "bad", "worst", 1},
        {"StealthTagConfig", R"("SucOpt": [#good], "FailOpt": [#bad])", "good", "good", "bad", "bad", 1},
        {"MoveTagConfig", Lists, "great", "good", "good", "worst", 0},
        {"MoveTagConfig", Lists + R"(, "IsCustomFail": true, "TarResult": "GreatSuccess")", "great", "bad", "bad", "worst",
         0},
        {"StealTagConfig", Lists, "great", "good", "bad", "worst", 0},
    };
    // Ten rows with four outcomes each. All run on the well, where a theft gone wrong has nobody
    // to fight and so goes straight to its words.
    for (auto& [type, fields, greatSuccess, success, fail, greatFail, cost] : families)
        for (auto [outcome, word] :
             {std::pair(GreatSuccess, greatSuccess), {Success, success}, {Fail, fail}, {GreatFail, greatFail}}) {
            // Strength and health are filled up before each run, since the tags spend strength and
            // a failed move hurts. A lock with "ConstomPower": 2 has to leave 5 - 2 = 3, whatever
            // the outcome.
            Hero->StagePower = 5;
            Hero->Hp = Hero->MaxHp;
            EXPECT_THAT(Use(outcome, type, R"("IsDouble": true, )" + fields), ElementsAre(word))
                << type << EnumText(outcome);
            EXPECT_EQ(Hero->StagePower, 5 - cost) << type;
        }
    // Repair doesn't fall back as stealth does: without a list for the great success it leaves no
    // word, even though SucOpt is there.
    EXPECT_THAT(Use(GreatSuccess, "RepairTagConfig", R"("SucOpt": [#good])"), IsEmpty());
}

TEST_F(TagsTest, WhatWasUsedIsUsedAlsoInTheNextProcess)
{
    // Builds new objects on each call, so nothing that a tag object remembers by itself can make
    // the test pass.
    auto tags = [] {
        return Tags(Tag("AudioTagConfig", "", 1) + "," + Tag("DataTagConfig", R"("SaveToWorld": true)", 2) + "," +
                    Tag("TouchTriggerConfig", R"("IsDouble": true)", 3) + "," +
                    Tag("TouchTriggerConfig", R"("IsCloseEnter": true)", 4) + "," +
                    Tag("TouchTriggerConfig", R"("TagChecks": [{"$type": "IsHeroCheck"}])", 5));
    };
    const List all = Offered(tags(), Well);
    // Three of the five are offered. The one with IsCloseEnter is not in the menu, and IsHeroCheck
    // fails for the well.
    EXPECT_THAT(all, SizeIs(3));
    Dice->Next = Fail;
    // The index picks the tag from the list. The failed roll of the audio tag uses it up as well.
    for (int i = 0; i < 3; ++i)
        Finish(tags()->ActiveTagRun(static_cast<EMapTag>(0), Well, i, ""));
    EXPECT_THAT(Choices->Take(), ElementsAre("...", "...", "..."));
    SaveAndLoad();
    Well = Node("well");
    // Only the tag with IsDouble can be used again.
    EXPECT_THAT(Offered(tags(), Well), ElementsAre(all[2]));
    // Tamsin has her own record, so the audio tag is still open to her, while the one with
    // SaveToWorld is gone for her too.
    EXPECT_THAT(Offered(tags(), Tamsin()), ElementsAre(all[0], all[2])) << "one is used for the whole world";
}

TEST_F(TagsTest, NothingElseCanBeDoneWithWhatIsBroken)
{
    auto tags = Tags(Tag("TouchTriggerConfig", "", 1) + "," + Tag("RepairTagConfig", R"("IsDouble": true)", 2, "Repair"));
    Well->NodeData->MapEventData->Tags = tags;
    const List broken = Offered(tags, Well);
    // While the repair is outstanding it hides the touch tag beside it.
    EXPECT_THAT(broken, SizeIs(1));
    // The failure comes first, because the success ends the broken state. At the start of both
    // rounds the offer must still be the repair alone.
    for (auto outcome : {Fail, Success}) {
        EXPECT_EQ(Offered(tags, Well), broken);
        std::vector<OptionViewData> again;
        tags->GetAwakenOption(Well, again);
        EXPECT_TRUE(again.empty());
        Dice->Next = outcome;
        Finish(tags->ActiveTagRun(EMapTag::Repair, Well, -1, ""));
        // After a failure the full menu comes back with the repair in it; after a success the
        // short one follows.
        EXPECT_THAT(Choices->Take(), ElementsAre(outcome == Fail ? broken[0] : "...")) << "it can be tried again";
    }
    // Now the touch tag has taken the place of the repair, which is gone in spite of its IsDouble.
    EXPECT_THAT(Offered(tags, Well), testing::AllOf(SizeIs(1), testing::Ne(broken)));
    // The well is mended by now, so the great failure is tried on Tamsin. It leaves nothing at
    // all: neither another try nor the touch tag that waited behind the repair.
    Dice->Next = GreatFail;
    Finish(tags->ActiveTagRun(EMapTag::Repair, Tamsin(), -1, ""));
    EXPECT_THAT(Offered(tags, Tamsin()), IsEmpty());
}

TEST_F(TagsTest, WithoutStrengthALockIsNotTried)
{
    Hero->StagePower = 0;
    // The dice would succeed, so the missing "good" can only come from the missing strength. Use()
    // also goes past the menu, which shows that the run itself checks the strength.
    EXPECT_THAT(Use(Success, "LockTagConfig", Lists), IsEmpty());
    EXPECT_THAT(Use(Success, "StealthTagConfig", Lists), IsEmpty());
    EXPECT_THAT(Popups->Told, ElementsAre("common_tag_consumepower_tips", "common_tag_consumepower_tips"));
    EXPECT_EQ(Choices->OfferedAgain, 2) << "there may be something else to do";
    EXPECT_THAT(Offered(Tags(Tag("LockTagConfig", "") + "," + Tag("StealthTagConfig", "")), Well), SizeIs(1));
}

TEST_F(TagsTest, AContainerRemembersWhatWasFoundInIt)
{
    const std::string drawer = R"("SuccessOpt": #found, "FailOpt": #missed, "SuccessStorage": {"Items": [5001]},
        "DefaultStorage": {"Items": [5004]})";
    // The outcome decides both the word and the storage: 5001 on success, 5004 otherwise.
    EXPECT_THAT(Use(Success, "StorageConfig", drawer), ElementsAre("found"));
    EXPECT_THAT(Things->Shown, ElementsAre(5001));
    SaveAndLoad();
    Well = Node("well");
    // Cleared, so that the 5001 seen next comes from the second opening and not from the first.
    Things->Shown.clear();
    // The loaded failure changes nothing: the remembered success opens the same storage, and its
    // words are not said twice.
    EXPECT_THAT(Use(Fail, "StorageConfig", drawer), IsEmpty());
    EXPECT_THAT(Things->Shown, ElementsAre(5001));
    // The result is kept for each unit, so Tamsin gets a roll of her own.
    EXPECT_THAT(Use(Fail, "StorageConfig", drawer, Tamsin()), ElementsAre("missed"));
    EXPECT_THAT(Things->Shown, ElementsAre(5004));

    // Whoever has the key needs no dice.
    Hero = BattleHelper::HeroData();
    // Another _baseKey means another record. With the first key the well would answer with the
    // success it remembers, and the item would prove nothing.
    const std::string locked = R"("_baseKey": "locked", "CheckSkill": "None", "CheckItems": [4001], )" + drawer;
    Finish(Hero->AddItem(4001, ""));
    EXPECT_THAT(Use(Fail, "StorageConfig", locked), ElementsAre("found"));

    // The step asks for the record while it is running. The key is made of "RollResult", the
    // _baseKey "chest" and "_TagRecord", so "known" appears only if the result was written before
    // the words are played.
    const std::string saving = R"("_baseKey": "chest", "SuccessOpt": {"$type": "CheckOption", "SuccessOpts": [#known],
        "Checks": [{"$type": "RecordCheck", "Type": "Element", "ElementKey": "RollResultchest_TagRecord"}]})";
    EXPECT_THAT(Use(Success, "StorageConfig", saving), ElementsAre("known")) << "or a save in the step has him roll again";
}

TEST_F(TagsTest, TheMenuTellsHowOftenSomethingCanBeTried)
{
    auto told = [](const std::string& type, const std::string& fields, const Ref<MapUnitElement>& unit) {
        std::vector<OptionViewData> options;
        Tags(Tag(type, fields))->GetOption(unit, options);
        // at() throws if nothing is offered, where an index into an empty vector would be
        // undefined.
        return options.at(0).OptionDes;
    };
    using testing::StartsWith;
    EXPECT_THAT(told("AudioTagConfig", R"("IsDouble": true)", Well).SecondDes,
                StartsWith(Localized("common_jiaohu_jiandingduoci")));
    EXPECT_THAT(told("StorageConfig", "", Well).SecondDes, StartsWith(Localized("common_jiaohu_jiandingyici")));
    EXPECT_THAT(told("StorageConfig", R"("CheckAttr": "STR")", Well).FirstDes,
                testing::HasSubstr(BattleHelper::GetLocalization(EHeroAttribute::STR, true)));
    const auto great = testing::HasSubstr(BattleHelper::GetLocalization(GreatSuccess));
    EXPECT_THAT(told("MoveTagConfig", R"("TarResult": "GreatSuccess")", Well).FirstDes, great);
    // In the data of this type the field is spelled "TarTesult", in that of the move tag
    // "TarResult".
    EXPECT_THAT(told("OccultismTagConfig", R"("TarTesult": "GreatSuccess")", Well).FirstDes, great);
    // It leads to four tries, and each tells about itself.
    auto talk = told("NegotiationTagConfig", R"("IsCustomBtnName": true, "CustomDes": "gently")", Tamsin());
    EXPECT_THAT(List({talk.FirstDes, talk.SecondDes, talk.OtherDes}), ElementsAre("", "", "gently"));
}

TEST_F(TagsTest, MedicineIsSpentOnWhoeverIsTreated)
{
    const std::string scene = R"("IsDouble": true, "IsPlot": true, )" + Lists;
    // The tag is offered only if the hero carries something to heal with and the unit is a person:
    // first the bag is empty, then the well is asked, and only then do both hold.
    auto heal = Tags(Tag("HealthTagConfig", scene));
    Hero->BagItems.clear();
    EXPECT_THAT(Offered(heal, Tamsin()), IsEmpty());
    Finish(Hero->AddItem(2002, ""));
    EXPECT_THAT(Offered(heal, Well), IsEmpty());
    EXPECT_THAT(Offered(heal, Tamsin()), SizeIs(1));

    auto her = Tamsin()->NpcData();
    // Low enough that any healing shows.
    her->Hp = 1;
    Things->Chooses = false;
    // Closing the bag without a choice is no attempt: no words, no menu, and the medicine stays.
    EXPECT_THAT(Use(Success, "HealthTagConfig", scene, Tamsin()), IsEmpty());
    EXPECT_THAT(Choices->Take(), IsEmpty());
    EXPECT_THAT(Hero->BagItems, SizeIs(1));
    Things->Chooses = true;
    EXPECT_THAT(Use(Success, "HealthTagConfig", scene, Tamsin()), ElementsAre("good"));
    EXPECT_GT(her->Hp, 1u);
    EXPECT_THAT(Hero->BagItems, IsEmpty());
}

TEST_F(TagsTest, AnItemIsUsedByTheFirstRuleThatItFits)
{
    // The rules are tried in order. The things used below don't fit the first one, so 5001 gets to
    // the second and leaves "lit".
    const std::string rules = R"("CanUseItems": [
        {"ItemTags": ["CanHeal"], "Opts": [#dressed], "IsRemoveItem": true}, {"Items": [5001], "Opts": [#lit], "IsRemoveItem": true}])";
    Hero->BagItems.clear();
    EXPECT_THAT(Use(Success, "ItemTagConfig", rules), IsEmpty());
    EXPECT_THAT(Popups->Told, ElementsAre("common_tip_wujiaohudaoju_des"));
    Finish(Hero->AddItem(5004, ""));
    Finish(Hero->AddItem(5001, ""));
    EXPECT_THAT(Use(Success, "ItemTagConfig", rules), ElementsAre("lit"));
    // The panel shows only what some rule can use; 5004 is in the bag but isn't offered.
    EXPECT_THAT(Things->Shown, ElementsAre(5001));
    // Only the used 5001 is removed, as its rule has IsRemoveItem.
    EXPECT_THAT(Hero->BagItems, SizeIs(1));
}

TEST_F(TagsTest, AThiefTakesOneThing)
{
    auto her = Tamsin()->NpcData();
    her->BagItems.clear();
    for (int i = 0; i < 2; ++i)
        Finish(her->AddItem(5001, ""));
    // Both things have the same id, so the object itself is kept to tell which one was taken.
    auto second = her->BagItems[1];
    Hero->BagItems.clear();
    // The next random answer is 1, the index of the second thing. That very object has to change
    // bags.
    BattleHelper::Record()->Random.Answer({1});
    EXPECT_THAT(Use(Success, "StealTagConfig", Lists, Tamsin()), ElementsAre("good"));
    EXPECT_THAT(Hero->BagItems, ElementsAre(second));
    EXPECT_THAT(her->BagItems, SizeIs(1));
}

TEST_F(TagsTest, WhoeverIsCaughtHasToFight)
{
    Dice->Next = GreatFail;
    auto world = GameWorld::Instance();
    // Started without Finish(), because the theft waits for the fight and the test has to end that
    // fight first.
    auto theft = Tags(Tag("StealTagConfig", Lists))->ActiveTagRun(EMapTag::None, Tamsin(), 0, "");
    Until([&] { return world->IsWaitBattleOverCheck; });
    EXPECT_THAT(world->FightContent->CreateInfo->Enemeys, ElementsAre(Tamsin()->Role));
    // The words of the great failure belong after the fight, so there are none yet.
    EXPECT_THAT(Words(), IsEmpty());
    // Does by hand what ends a fight: the result, the way out of it and back onto the map. The
    // flag is taken back before the theft is waited for.
    world->FightContent->CurrentResult = EFightResult::HeroWin;
    Finish(world->ExitBattle());
    world->MapContent->EnterMap();
    world->IsWaitBattleOverCheck = false;
    Finish(std::move(theft));
    EXPECT_THAT(Words(), ElementsAre("worst"));
    EXPECT_THAT(Choices->Take(), ElementsAre("..."));
    Finish(Tamsin()->SetActive(false));
    Use(Fail, "StealTagConfig", Lists, Tamsin());
    EXPECT_THAT(Choices->Take(), IsEmpty()) << "whoever has died of it has nothing more to offer";
    Errors(); // there is no stage to fight on
}

TEST_F(TagsTest, AlertedEnemiesForbidSome)
{
    auto climb = Tags(Tag("MoveTagConfig", ""));
    EXPECT_THAT(Offered(climb, Well), Not(ElementsAre(testing::HasSubstr("not now"))));
    Tamsin()->CurrentState = EAlertState::Alert;
    // The option stays in the list but has lost its callback, so the player sees what he can't do
    // at the moment.
    EXPECT_THAT(Offered(climb, Well), ElementsAre(testing::HasSubstr("not now")));
}

TEST_F(TagsTest, WhoeverMovesGetsThereOrFalls)
{
    auto door = [](const std::string& fields) {
        return R"("MoveToRoom": true, "UseDoorKey": true, "DoorKey": "parlour door", "TarResult": "Success", )" + fields;
    };
    // Signed, so a difference that goes the wrong way comes out negative and not as a huge number.
    const int32_t hp = Hero->Hp;
    Use(Fail, "MoveTagConfig", door(Lists));
    EXPECT_THAT(hp - static_cast<int32_t>(Hero->Hp), testing::AllOf(testing::Ge(1), testing::Le(3)));
    // A failed move costs 1 to 3 health and leaves the hero in the room where he was.
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "yard");
    // A round maximum makes the loss exact: the great failure takes 6 of 20 and leaves 14.
    // IsForceMove brings him through the door all the same.
    Hero->Hp = Hero->MaxHp = 20;
    Use(GreatFail, "MoveTagConfig", door(R"("IsForceMove": true)"));
    EXPECT_EQ(Hero->Hp, 14u);
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "parlour");
    // Back to the yard, because the last move goes to the well itself and not through a door.
    Finish(BattleHelper::MapHero()->EnterRoom(Room("yard"), {}, false));
    Use(Success, "MoveTagConfig", "");
    EXPECT_EQ(BattleHelper::MapHero()->Trans()->Position(), Vec3(0, 1, 0)) << "on the mark of the well";
}

TEST_F(TagsTest, WhatIsBetterNotUnderstoodCostsWill)
{
    // Reads the will anew before each run, as the losses add up from one call to the next. A
    // positive number is a loss.
    auto lost = [&](EDiceResult outcome, const std::string& fields) {
        const int32_t before = BattleHelper::GetAttrVaule(EHeroAttribute::POW);
        Use(outcome, "OccultismTagConfig", R"("IsDouble": true)" + fields);
        return before - BattleHelper::GetAttrVaule(EHeroAttribute::POW);
    };
    EXPECT_EQ(lost(GreatFail, ""), 3);
    EXPECT_THAT(lost(Fail, ""), testing::AllOf(testing::Ge(1), testing::Le(3)));
    // Success falls short of the GreatSuccess that is asked for, so the thing is not understood,
    // yet nothing is lost.
    EXPECT_EQ(lost(Success, R"(, "TarTesult": "GreatSuccess")"), 0) << "the will holds";
    // "many" can't be read as an amount: the cost is 0, and one error is reported.
    EXPECT_EQ(lost(Fail, R"(, "DiceConfigStr": "many")"), 0);
    EXPECT_THAT(Errors(), SizeIs(1));
}

TEST_F(TagsTest, ThereAreFourWaysToWinSomebodyOver)
{
    // SucOpt asks for "1_TagRecord", made of the tag's id and "_TagRecord", while it is being
    // played. "won" therefore shows that the use was recorded before the words began.
    const std::string talk =
        R"("IsPlot": true, "NpcDesKey": "her", "SucKey": "yes", "FailKey": "no", "CajoleFailKey": "liar",
        "SucOpt": [{"$type": "CheckOption", "Checks": [{"$type": "RecordCheck", "Type": "Element", "ElementKey": "1_TagRecord"}],
                    "SuccessOpts": [#won]}], "FailOpt": [#lost])"; // which may save
    const List ways = {Localized("common_tags_name_charm"), Localized("common_tags_name_cow"),
                       Localized("common_tags_name_cajole"), Localized("common_tags_name_persuade")};
    auto tags = Tags(Tag("NegotiationTagConfig", talk));
    EXPECT_THAT(Offered(tags, Well), IsEmpty());

    // A tie is lost, and the others are left; then one goes badly wrong.
    Choices->Wanted = {ways[0]};
    // An ordinary Success isn't enough here. The way that was tried disappears, and the menu
    // returns with the other three.
    EXPECT_THAT(Use(Success, "NegotiationTagConfig", talk, Tamsin()), ElementsAre("lost"));
    EXPECT_THAT(Choices->Take(), ElementsAre(ways[0] + ", " + ways[1] + ", " + ways[2] + ", " + ways[3],
                                             ways[1] + ", " + ways[2] + ", " + ways[3]));
    EXPECT_EQ(Choices->OfferedAgain, 0);
    Choices->Wanted = {ways[2]};
    // A great failure ends the talk at once, with no second menu, though the remaining ways are
    // kept for another time.
    EXPECT_THAT(Use(GreatFail, "NegotiationTagConfig", talk, Tamsin()), ElementsAre("lost"));
    EXPECT_THAT(Choices->Take(), SizeIs(1));
    EXPECT_EQ(Choices->OfferedAgain, 1) << "she may have something to sell";
    // Both talks begin with her own line. The cajoling that went badly wrong adds "liar" before
    // the common "no".
    EXPECT_THAT(std::exchange(Voice->Told, {}), ElementsAre("her", "no", "her", "liar", "no"));
    EXPECT_THAT(Offered(tags, Tamsin()), SizeIs(1));

    Choices->Wanted = {ways[3]};
    EXPECT_THAT(Use(GreatSuccess, "NegotiationTagConfig", talk, Tamsin()), ElementsAre("won"));
    // Charm and cajole were spent in the earlier talks, so two ways are left. Winning closes the
    // tag, even though one of them was never tried.
    EXPECT_THAT(Choices->Take(), ElementsAre(ways[1] + ", " + ways[3], "..."));
    EXPECT_THAT(Offered(tags, Tamsin()), IsEmpty());

    // In a shop it is she who bargains, not the shelf, and her menu comes when he has left.
    auto shop = StandIn<Shop>();
    shop->IsOpen = true;
    // The unit passed in is the well, but with the shop open the person who was addressed counts.
    BattleHelper::MapHero()->CurrentTriggerElement = Tamsin();
    Choices->Wanted = {ways[1]};
    EXPECT_THAT(Use(GreatSuccess, "NegotiationTagConfig", talk + R"(, "IsDouble": true)", Well), ElementsAre("won"));
    // Only the one way that Tamsin has left is shown. With the well's own record there would be
    // four.
    EXPECT_THAT(Choices->Take(), ElementsAre(ways[1]));
    EXPECT_EQ(Choices->OfferedAgain, 2);
    shop->IsOpen = false;
}

TEST_F(TagsTest, AreasFireOnceForEachWhoComes)
{
    auto tags =
        Tags(Tag("OnlyTriggerConfig", R"("AreaTriggerType": "HeroAndNpc", "Trigger_Opt": [#all])", 1, "OnlyTrigger") + "," +
             Tag("OnlyTriggerConfig", R"("IsUseImportElement": false, "Trigger_Opt": [#hero])", 2, "OnlyTrigger"));
    // TriggerTag gives nothing to wait for, so two frames are let pass before the words are
    // collected.
    auto come = [&](bool isHero, Ref<MapUnitElement> who) {
        tags->TriggerTag(isHero, Well, who);
        Frames(2);
        return Words();
    };
    Ref<MapUnitElement> hero = BattleHelper::MapHero();
    // Such tags answer to someone's coming and never stand in the menu.
    EXPECT_THAT(Offered(tags, Well), IsEmpty());
    EXPECT_THAT(come(false, Tamsin()), ElementsAre("all"));
    // That Tamsin was there before doesn't use up the hero's turn. The second tag has no
    // AreaTriggerType and answers to him alone.
    EXPECT_THAT(come(true, hero), ElementsAre("all", "hero"));
    EXPECT_THAT(come(true, hero), IsEmpty());
}

TEST_F(TagsTest, PeopleSayEverythingOnce)
{
    auto line = [](const std::string& fields, const std::string& word) {
        return Format(
            R"({"$type": "TagSpeakData", {0}, "DialogOption": {"Dialogs": [{"IsNarrator": true, "Opts": [{1}]}]}})", fields,
            word);
    };
    // Four lines: 11 fails its check, since Tamsin isn't the hero; 12 is said once; 13 waits
    // behind a button; 14 may be repeated. "bye" closes each talk.
    const std::string talk = R"("IsDouble": true, "Opt": [#bye], "Configs": [)" +
                             line(R"("$id": 11, "EnterCheck": [{"$type": "IsHeroCheck"}])", "#never") + "," +
                             line(R"("$id": 12)", "#first") + "," + line(R"("$id": 13, "ShowBtn": true)", "#asked") + "," +
                             line(R"("$id": 14, "IsDouble": true, "Mode": "Loop")", "#weather") + "]";
    const std::string ask = Localized("track_chapt00_library_aimi_dialog_04_option_02");
    EXPECT_THAT(Use(Success, "SpeakConfig", talk, Tamsin()), ElementsAre("first", "weather", "bye"));
    // No wish is set, so the question is shown but not asked, and its line stays unsaid.
    EXPECT_THAT(Choices->Take(), ElementsAre(ask, "..."));
    SaveAndLoad();
    // With 12 used up, 13 is told without a choice from the player. The repeated line and the
    // closing word come as before.
    EXPECT_THAT(Use(Success, "SpeakConfig", talk, Tamsin()), ElementsAre("asked", "weather", "bye"));
    std::vector<OptionViewData> again;
    Tags(Tag("SpeakConfig", talk))->GetAwakenOption(Tamsin(), again);
    // The line about the weather can still be said, but as a repetition it doesn't count as
    // something new.
    EXPECT_TRUE(again.empty()) << "she has nothing new to tell";
}

// However a scene ends.
TEST_F(TagsTest, AfterASceneThePlayerHasControl)
{
    auto camera = BattleHelper::MapCam();
    const uint32_t seen = camera->CullingMask;
    // The delay of one second keeps the scene open, so that its state can be looked at halfway.
    auto tags =
        Tags(Tag("TouchTriggerConfig", R"("IsPlot": true, "Opts": [{"$type": "DelayOption", "Duration": 1}, #done])"));
    auto running = tags->ActiveTagRun(EMapTag::None, Well, 0, "");
    // True without a frame having passed: the run goes on at once up to its first wait.
    EXPECT_TRUE(GameWorld::Instance()->PlotState());
    EXPECT_FALSE(BattleHelper::MapHero()->IsEnableControl());
    EXPECT_NE(camera->CullingMask, seen);
    Finish(std::move(running));
    EXPECT_FALSE(GameWorld::Instance()->PlotState());
    EXPECT_EQ(camera->CullingMask, seen);

    // This scene is left in the middle, and the loading has to give back control and the camera's
    // view in its place.
    Forget(tags->ActiveTagRun(EMapTag::None, Tamsin(), 0, ""));
    SaveAndLoad();
    EXPECT_FALSE(GameWorld::Instance()->PlotState());
    // The camera is fetched again, since the one from before belongs to the world that was left.
    EXPECT_EQ(BattleHelper::MapCam()->CullingMask, seen);
    Words();
    // Longer than the delay of one second. Had the old scene survived the loading, "done" would
    // appear now.
    Seconds(2);
    EXPECT_THAT(Words(), IsEmpty());
}

TEST_F(TagsTest, AUnitMayStandBehindALook)
{
    // With BaseContent the menu first shows only the look. The tags behind it come in a second
    // menu once its options have been played.
    auto tags =
        Read<TagsConfig>(R"({"$type": "TagsConfig", "BaseContent": {"ButtonName": "look", "Opts": #looked}, "Tags": [)" +
                         Tag("TouchTriggerConfig", R"("IsCustomBtnName": true, "CustomName": "touch")") + "]}");
    std::vector<OptionViewData> options;
    tags->GetOption(Well, options);
    // Stops the test here if nothing is offered, as the next lines use the first option.
    ASSERT_THAT(options, SizeIs(1));
    EXPECT_EQ(options[0].OptionName, "look");
    Finish(options[0].Callback());
    EXPECT_THAT(Words(), ElementsAre("looked"));
    EXPECT_THAT(Choices->Take(), ElementsAre("touch"));
    EXPECT_EQ(Choices->OfferedAgain, 0);
    // The callback is kept from before and reads the tags only when it runs, so it finds the
    // emptied list and passes on to the general offer.
    tags->Tags.clear();
    Finish(options[0].Callback());
    EXPECT_EQ(Choices->OfferedAgain, 1) << "what else can be done there";
}

} // namespace
