/*
 * Checks small helpers with input that sits on an edge: lists in one cell, rounding, coloured
 * text, picture sizes, copies and pools. The pool tests follow one object through being taken,
 * given back and taken again, and compare references to learn whether it is the same one. Wrong
 * use of a pool shows in the log and not as an exception.
 */
#include "core/helpers/GameHelper.h"

#include "core/objects/FastPrefabPool.h"
#include "core/objects/ObjectPool.h"
#include "core/objects/PoolResManager.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"
#include "engine/ui/Image.h"
#include "events/talk/BranchContent.h"
#include "tests/Game.h"

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::SizeIs;

class GameHelperTest : public Game
{
};

TEST_F(GameHelperTest, ListsStandInOneCell)
{
    // Empty parts between the bars are left out and don't count as 0.
    EXPECT_THAT(GameHelper::ToList("|3||5"), ElementsAre(3, 5));
    EXPECT_THAT(GameHelper::ToList(""), IsEmpty());
    // A bar stands before every number, the first as well, which is the form that ToList reads.
    EXPECT_EQ(GameHelper::ToSaveString({1, -2}), "|1|-2");
}

TEST_F(GameHelperTest, NumbersAndTextsForThePlayer)
{
    // Halves go up and not away from zero, so 2.5 gives 3 but -2.5 gives -2.
    EXPECT_EQ(GameHelper::GetRoundInt(2.5f), 3);
    EXPECT_EQ(GameHelper::GetRoundInt(-2.5f), -2);
    // The title shows amounts without their sign: -3 from "-1D3" ends as "[1D3]=3". If the formula
    // is just the number itself, it isn't shown twice.
    EXPECT_THAT(GameHelper::GetTitleStr("Luck", -3, "-1D3"), EndsWith("[1D3]=3"));
    EXPECT_THAT(GameHelper::GetTitleStr("Luck", 4, "4"), EndsWith(" 4"));
    // Once there is a colour in the text, the closed bold pair goes too, but the lone <i> stays.
    // Without a colour, or with a tag that is cut off, the text comes back as it was.
    EXPECT_EQ(GameHelper::RemoveColor("<b>a</b><color=#111>lamp</color>s<i>"), "alamps<i>");
    EXPECT_EQ(GameHelper::RemoveColor("<b>lamp</b>"), "<b>lamp</b>");
    EXPECT_EQ(GameHelper::RemoveColor("</color"), "</color");
}

TEST_F(GameHelperTest, PicturesFitTheirPlace)
{
    struct Case
    {
        // Adjusted is the size after AdjustImage, Limited the one after SetNativeSizeMax.
        Vec2 Picture, Limit, Adjusted, Limited;
    };
    for (auto [picture, limit, adjusted, limited] : {
             // AdjustImage goes by the longer side alone: 200 by 100 is halved to reach the width
             // 100, and the height 50 may pass its limit of 10. A picture that fits, such as 80 by
             // 60, is not enlarged. 400 by 100 is quartered to 100 by 25.
             Case{{200, 100}, {100, 10}, {100, 50}, {200, 100}},
             {{100, 200}, {10, 100}, {50, 100}, {100, 200}},
             {{80, 60}, {100, 100}, {80, 60}, {80, 60}},
             {{400, 100}, {100, 100}, {100, 25}, {100, 25}},
         }) {
        auto image = SceneObject::CreateRect("Image")->Add<Image>();
        auto sprite = Make<Sprite>(Make<Texture>(1, 1));
        sprite->Size = picture;
        image->SetSprite(sprite);
        GameHelper::AdjustImage(image, limit);
        EXPECT_EQ(image->Rect()->Size(), adjusted);
        // The rect has already been changed above, so this must start from the size of the sprite:
        // the first case goes from 100 by 50 back to 200 by 100.
        GameHelper::SetNativeSizeMax(image, limit);
        EXPECT_EQ(image->Rect()->Size(), limited);
    }
}

TEST_F(GameHelperTest, ACloneIsFreeOfItsPattern)
{
    auto dialogue = Make<BranchContent>();
    dialogue->SetIdentity(7);
    dialogue->Contents.push_back(Make<ShowContent>());
    dialogue->Contents[0]->Id = "first";
    // The copy goes down into the contents, or the new name would show in the pattern as well. The
    // identity is carried over, and a null reference gives null.
    auto copy = GameHelper::Clone(dialogue);
    copy->Contents[0]->Id = "other";
    EXPECT_EQ(dialogue->Contents[0]->Id, "first");
    EXPECT_EQ(copy->Identity(), 7);
    EXPECT_FALSE(GameHelper::Clone(Ref<BranchContent>()));
}

TEST_F(GameHelperTest, PooledCopiesComeAndGo)
{
    Resources::Give("Lamp.json", R"({"Name": "Lamp"})");
    Ref<SceneObject> first, second;
    // The callback runs when loading is done and not within the call, so first is still empty on
    // the next line.
    auto loading = GameHelper::Alloc<SceneObject>("Lamp", [&](Ref<SceneObject> lamp) { first = lamp; });
    EXPECT_FALSE(first);
    Finish(std::move(loading));
    EXPECT_EQ(first->Path(), "resPool/Lamp");

    // A returned copy is switched off and kept, which is why the next Alloc gives the same object.
    // With true it is destroyed instead, and references to it then test as false.
    GameHelper::Recycle(first->Trans());
    EXPECT_FALSE(first->IsActive());
    Finish(GameHelper::Alloc<SceneObject>("Lamp", [&](Ref<SceneObject> lamp) { second = lamp; }));
    EXPECT_EQ(first, second);
    GameHelper::Recycle(second->Trans(), true);
    EXPECT_FALSE(second);

    auto stranger = SceneObject::Create("Stranger");
    // An object that came from no pool is left as it is, still active, and only a line in the log
    // tells of it.
    GameHelper::Recycle(stranger->Trans());
    EXPECT_TRUE(stranger->IsActive());
    EXPECT_THAT(Lines(), Contains("Stranger,回收非对象池目标"));
}

TEST_F(GameHelperTest, PanelsKeepTheirRowsInAPool)
{
    // Content is a path seen from the pool's own object and says where rows go. The child Row is
    // the pattern; it is taken out of the children on loading.
    Resources::Give("List.json", R"({"Name": "List", "Children": [
        {"Name": "Rows"},
        {"Name": "Pool_Row", "FastPrefabPool": {"Content": "../Rows"}, "Children": [
            {"Name": "Row", "Children": [{"Name": "Mark"}]}]}]})");
    auto list = GameHelper::Alloc<SceneObject>("List");
    auto pool = list->Find("Pool_Row")->Get<FastPrefabPool>();
    EXPECT_THAT(list->Find("Pool_Row")->Children(), IsEmpty()) << "the pattern is no row";

    auto row = pool->Alloc();
    EXPECT_EQ(row->Owner()->Path(), "List/Rows/Row");
    EXPECT_TRUE(row->Owner()->Find("Mark"));
    pool->Recycle(row);
    EXPECT_THAT(list->Find("Rows")->Children(), IsEmpty());
    // A parent given to Alloc takes the place of Content.
    EXPECT_EQ(pool->Alloc(list->Trans())->Owner()->Path(), "List/Row");

    pool->Recycle(list->Trans());
    EXPECT_THAT(Errors(), ElementsAre("回收非对象池资源:List"));
}

TEST_F(GameHelperTest, PlainObjectsAreTakenAgain)
{
    ObjectPool<PoolObject> pool;
    auto object = pool.Alloc();
    pool.Recycle(object);
    // The second return is refused with an error. Were it accepted, the pool would hold the object
    // twice and hand it to two users, which the two Allocs below would show.
    pool.Recycle(object);
    EXPECT_THAT(Errors(), SizeIs(1));
    EXPECT_EQ(object->PoolVersion, 1u);
    EXPECT_EQ(pool.Alloc(), object);
    EXPECT_FALSE(pool.Alloc() == object);

    // Whoever doesn't know what a pool holds can use it, too.
    IObjectPool& any = pool;
    any.RecycleObject(object);
    EXPECT_EQ(any.AllocObject(), object);
    PoolObjectExt::RecycleToObjectPool(object, &pool);
    // Clear reaches this local pool as well, so what was just given back is gone and the next
    // Alloc makes a new object.
    ObjectPoolManager::Clear();
    EXPECT_FALSE(pool.Alloc() == object);
}
