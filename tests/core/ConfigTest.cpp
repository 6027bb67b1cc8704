/*
 * Checks that the shipped configuration names sounds and texts that exist, and that a unit of 0
 * doesn't get through. The tests read the real files, except where one gives its own text for a
 * path.
 */
#include "core/config/BattleConfig.h"
#include "core/config/ConfigureFactory.h"
#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Value.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Mixer.h"
#include "tests/Game.h"

// The shipped configuration, with all that it names.
class ConfigTest : public Game
{
protected:
    ~ConfigTest() override { Mixer::Close(); }
};

TEST_F(ConfigTest, EverySoundIsThere)
{
    // Goes through the file itself and not the config object, so an entry is checked even if no
    // field reads it.
    auto file = Value::Parse(*Resources::ReadText("Config/BattleConfig.json"));
    for (auto& [name, clip] : file["SoundFxCfg"].AsMap())
        EXPECT_TRUE(Resources::Load<AudioClip>(clip["AudioRes"].AsText())) << name;
    auto config = BattleConfig::Instance();
    EXPECT_EQ(config->SoundFxCfg.RollDice.AudioRes, "Sound/Audio/FX/Dice");
    EXPECT_EQ(config->ModelMaterials.size(), 2u);
    EXPECT_GT(HallConfig::Instance()->MaxAttrPoint, 0);
}

TEST_F(ConfigTest, BarsAreNeverDividedByNothing)
{
    // Given before Instance() is asked in this test; the 0 has to come out as 1.
    Resources::Give("Config/Hall/HallConfig.json", R"({"$type": "HallConfig", "SkillUnit": 0})");
    EXPECT_EQ(HallConfig::Instance()->SkillUnit, 1);
}

TEST_F(ConfigTest, EverythingHasItsTexts)
{
    SheetManager::Instance()->Load();
    auto& texts = SheetManager::Instance()->MainSheet->LocalizationSheet;
    auto check = [&](auto& views) {
        // An empty list would pass the loop below without checking anything.
        EXPECT_FALSE(views.empty());
        for (auto& view : views)
            EXPECT_TRUE(texts.Find(view.Name) && texts.Find(view.Des)) << view.Name;
    };
    auto factory = ConfigureFactory::Instance();
    check(factory->SkillPlanViews);
    check(factory->SkillDefenseViews);
    check(factory->RoleAttrViews);
    check(factory->BodyDisableInfluences);
    EXPECT_EQ(BattleHelper::GetLocalization(EPlanActionType::SearchCover), "找掩护");
    // None has no text of its own and gives an empty one, not a key.
    EXPECT_EQ(BattleHelper::GetLocalization(EPlanActionType::None), "");
}
