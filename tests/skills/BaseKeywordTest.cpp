/*
 * Checks how text made of key:value pieces is cut up, and how the families differ over empty, bare
 * or repeated ones.
 */
#include "skills/BaseKeyword.h"

#include "tests/Game.h"

using namespace testing;

class BaseKeywordTest : public Game
{
};

TEST_F(BaseKeywordTest, AnswersZeroForWhatIsNotThere)
{
    // The line break is dropped, so id is found under its bare name although it follows one.
    auto keyword = ReadKeyword<BaseKeyword>("effect:attr,\nid:1, value:5", EKeywordFamily::Item);
    EXPECT_EQ(keyword->GetEffectParams("id"), "1");
    EXPECT_EQ(keyword->GetEffectParams("switch"), "0");
    EXPECT_FALSE(keyword->HaveEffectParams("switch"));
    EXPECT_FALSE(keyword->HaveEffectParams("value")) << "the blank belongs to the key";
    EXPECT_FALSE(ReadKeyword<BaseKeyword>("\n", EKeywordFamily::Item));
}

TEST_F(BaseKeywordTest, CheckedFamiliesLogBadPiecesAndKeepTheRest)
{
    // Only effect:attr has one key and one value. The pieces value, a:b:c and the empty one after
    // the last comma are logged one by one, behind the whole text.
    auto pairs = ParseKeywords("effect:attr,\nvalue,a:b:c,", EKeywordFamily::Buff);
    EXPECT_EQ(pairs.Count(), 1u);
    EXPECT_THAT(Errors(),
                ElementsAre("错误buff效果：effect:attr,value,a:b:c,,value", "错误buff效果：effect:attr,value,a:b:c,,a:b:c",
                            "错误buff效果：effect:attr,value,a:b:c,,"));
    EXPECT_EQ(ParseKeywords("a:1\n", EKeywordFamily::ItemInteraction).At("a"), "1\n");
}

TEST_F(BaseKeywordTest, TheOthersThrowOrTakeWhatTheyCan)
{
    EXPECT_EQ(ParseKeywords("target:1:2", EKeywordFamily::Card).At("target"), "1");
    EXPECT_ANY_THROW(ParseKeywords("target:1,", EKeywordFamily::Card));
    EXPECT_ANY_THROW(ParseKeywords("id:1,id:2", EKeywordFamily::Item));
    // A repeated key is passed over before its value is looked for, so the bare id at the end does
    // no harm, while alone it throws.
    EXPECT_EQ(ParseKeywords("id:1,id:2,id", EKeywordFamily::Shop).At("id"), "1");
    EXPECT_ANY_THROW(ParseKeywords("id", EKeywordFamily::Shop));
}
