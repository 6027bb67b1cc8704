/*
 * Puts a small set of texts and skills in place of the sheets and checks what LocalizationManager
 * makes of them. GetValue starts from a key and GetFinalValue from a text with tags, while labels
 * set through GameHelper change along with the language. The chosen language is kept in
 * Preferences and so outlives the manager.
 */
#include "core/config/SheetManager.h"
#include "core/helpers/GameHelper.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "tests/Game.h"

class LocalizationTest : public Game
{
protected:
    LocalizationTest()
    {
        auto tables = Make<sheets::Table>();
        auto say = [&](const char* key, const char* chinese, const char* english) {
            auto row = Make<sheets::LocalizationSheet>();
            row->Key = key;
            row->Chinese = chinese;
            row->English = english;
            tables->LocalizationSheet.Add(row);
        };
        say("lamp", "灯{0}", "lamp {0}");
        say("mute", "哑", "");
        say("ring", "{$BOLDKEY:gnir}", "");
        say("gnir", "{$BOLDKEY:ring}", "");
        for (int id : {301, 302}) {
            auto skill = Make<sheets::VoroSkillSheet>();
            skill->SkillId = id;
            skill->SkillName = id == 301 ? "Listen" : "Scout";
            tables->VoroSkillSheet.Add(skill);
        }
        SheetManager::Instance()->MainSheet = tables;
    }
};

TEST_F(LocalizationTest, TagsBecomeNamesAndColours)
{
    // A tag that cannot be resolved stays as it was written, but an unknown id within a list just
    // leaves its place empty: 301,9 gives Listen, a line break and nothing after it.
    for (auto [text, expected] : std::initializer_list<std::pair<const char*, const char*>>{
             {"a {$REDUCE:5} b {$REDUCE:5}", "a <color=#A55554>5</color> b <color=#A55554>5</color>"},
             {"{$SKILL:301,302}", "<color=#3F789A>【Listen】</color>\n<color=#3F789A>【Scout】</color>"},
             {"{$SKILL:301,9}", "<color=#3F789A>【Listen】</color>\n"},
             {"{$NORMALKEY:mute}", "<color=#CF752B>哑</color>"},
             {"{0} {$WHAT:1} {$NORMALKEY:a:b} {$BUFF:x} {} {\n}", "{0} {$WHAT:1} {$NORMALKEY:a:b} {$BUFF:x} {} {\n}"},
             {"", ""},
         })
        EXPECT_EQ(LocalizationManager::Instance()->GetFinalValue(text), expected) << text;
}

TEST_F(LocalizationTest, TextsThatNameEachOtherComeToAnEnd)
{
    // ring and gnir name each other, so the exact text matters less than that the expansion stops
    // early.
    EXPECT_LT(LocalizationManager::Instance()->GetValue("ring").size(), 500u);
}

TEST_F(LocalizationTest, LabelsFollowTheLanguage)
{
    auto label = SceneObject::CreateRect("Label")->Add<Text>();
    GameHelper::SetLocalization(label, "lamp", {"3"});
    EXPECT_EQ(label->Content(), "灯3");
    LocalizationManager::Instance()->ChangeLanguege(ELanguageType::English);
    EXPECT_EQ(label->Content(), "lamp 3");
    EXPECT_EQ(LocalizationManager::Instance()->GetFinalValue("{$BOLDKEY:lamp}"), "<b>lamp {0}</b>") << "no brackets";
    // An empty translation stays empty and does not fall back to Chinese, while an unknown key
    // comes back as itself.
    EXPECT_EQ(LocalizationManager::Instance()->GetValue("mute"), "");
    EXPECT_EQ(LocalizationManager::Instance()->GetValue("no such key"), "no such key");

    // The choice lasts, unless it is none of ours.
    LocalizationManager::DestroyInstance();
    EXPECT_EQ(LocalizationManager::Instance()->CurrentLanguage, ELanguageType::English);
    Preferences::Set("ELanguageType", 2);
    LocalizationManager::DestroyInstance();
    // The stored 2 is no known language. The manager falls back to Chinese but leaves the stored
    // value alone.
    EXPECT_EQ(LocalizationManager::Instance()->CurrentLanguage, ELanguageType::SimpleChinese);
    EXPECT_EQ(Preferences::GetInt("ELanguageType"), 2);
}
