/*
 * Proves that a record is found only under the scope, the owner and the exact key it was saved
 * with: element records lie with the unit, world records with the hero.
 */
#include "model/records/RecordHelper.h"
#include "map/units/MapNodeElement.h"
#include "tests/model/Investigator.h"

class RecordHelperTest : public Investigator
{
protected:
    static Ref<MapUnitElement> Thing()
    {
        auto node = SceneObject::Create("Thing")->Add<MapNodeElement>();
        node->CurrentRecordData = Make<UnitRecordData>();
        return node;
    }
};

TEST_F(RecordHelperTest, KeepsEachScopeToItself)
{
    using namespace RecordHelper;
    auto lamp = Thing(), desk = Thing();
    SaveRecord("lit", ERecordType::Element, lamp)->Count = 2;
    SaveRecord("warned", ERecordType::World, nullptr)->Value = 1;

    // Saving under a key that is taken returns the record already there, so the Count of 2
    // survives.
    EXPECT_EQ(SaveRecord("lit", ERecordType::Element, lamp)->Count, 2);
    EXPECT_EQ(lamp->ViewData()->Records.size(), 1u);
    EXPECT_EQ(Hero->Info.EventRecords.size(), 1u);
    EXPECT_FALSE(LoadRecord("lit", ERecordType::Element, desk));
    EXPECT_FALSE(LoadRecord("lit", ERecordType::World, nullptr));
    EXPECT_FALSE(LoadRecord("lit", ERecordType::Element, nullptr));
    EXPECT_FALSE(LoadRecord("Lit", ERecordType::Element, lamp));

    // The key exists only in the world's scope, so deleting it from the lamp must change nothing.
    DeleteRecord("warned", ERecordType::Element, lamp);
    EXPECT_TRUE(LoadRecord("warned", ERecordType::World, nullptr));
    DeleteRecord("warned", ERecordType::World, nullptr);
    EXPECT_FALSE(LoadRecord("warned", ERecordType::World, nullptr));
}
