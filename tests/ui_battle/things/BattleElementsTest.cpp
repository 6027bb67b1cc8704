/*
 * Checks small battle displays by what they show and report: an item slot, boxes that grow with
 * their texts, and the sign of a buff. The fixture puts a prefab into a placeholder on a canvas,
 * and its two static helpers turn ids into the items and buffs to feed it. The tests then tap the
 * element, or read its height and text back.
 */
#include "ui_battle/things/BattleElements.h"
#include "core/objects/ResManager.h"
#include "engine/data/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffResFactory.h"
#include "tests/map/Village.h"
#include "ui_character/CharacterBuffStateElement.h"
#include "ui_character/CharacterDetailElements.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class BattleElementsTest : public Village
{
protected:
    BattleElementsTest() { Begin(); }

    template <class T>
    Ref<T> Make(const char* element)
    {
        auto canvas = Show(R"([{"Name": "Place", "Rect": {"Size": [200, 300]}}])");
        return Resources::Load<Template>(element)->Create(Find("Place"))->template Get<T>();
    }
    static Ref<ItemData> Item(int32_t id) { return ResManager::Instance()->BattleItemFactory->GetData(id); }
    static Ref<BuffData> Buff(int32_t id, int32_t layers)
    {
        // The leading colons are needed: inside the fixture a plain Make would find its own
        // template, which builds elements from prefabs.
        auto buff = ::Make<BuffData>();
        buff->Install(ResManager::Instance()->BuffFactory->GetConfig(id));
        buff->CurLayer = layers;
        return buff;
    }
};

TEST_F(BattleElementsTest, ASlotIsPickedAndLetGo)
{
    auto slot = Make<UIBattleItemElement>("UI/Prefabs/UIBattlePanel/ItemSlot");
    std::vector<int32_t> picked;
    auto pick = [&](Ref<ItemData> item) {
        picked.push_back(item ? item->Id : 0);
        // The callback marks the slot but never unmarks it. So the first tap gives 2001, the
        // second gives no item (kept as 0) and must clear the mark without help, and the third
        // gives 2001 again.
        if (item)
            slot->SetSelectState(true);
    };
    slot->FreshData(Item(2001), pick);
    for (int i = 0; i < 3; ++i)
        Tap("UIBattleItemElement/Button_Click");
    EXPECT_THAT(picked, ElementsAre(2001, 0, 2001));
    // The third tap left the slot marked, so emptying it has to drop the mark as well.
    slot->FreshData(nullptr, pick);
    EXPECT_FALSE(slot->Select);
    Tap("UIBattleItemElement/Button_Click");
    EXPECT_EQ(picked.back(), 0);
}

TEST_F(BattleElementsTest, BoxesAreAsHighAsTheirTexts)
{
    auto about = Make<CharacterDetailInfoElement>("UI/Prefabs/UIBattlePanel/DetailInfo");
    auto height = [&](const std::string& text) {
        Finish(about->SetElement("About", text));
        return about->Trans()->AsRect()->Height();
    };
    const float line = height("One line."), lines = height("Two\nlines.");
    EXPECT_GT(line, 30);
    EXPECT_GT(lines, line + 10);

    auto states = Make<CharacterBuffDetailInfoElement>("UI/Prefabs/UIBattlePanel/BuffInfo");
    auto box = states->Trans()->AsRect();
    Finish(states->SetElement({Buff(106, 1)}));
    const float one = box->Height();
    EXPECT_GE(one, 20 + 20);
    Finish(states->SetElement({Buff(106, 1), Buff(105, 2)}));
    EXPECT_GE(box->Height(), one + 20);
    EXPECT_THAT(ReadText("CharacterBuffDetailInfoElement"), HasSubstr(Buff(105, 2)->Name()));
    Finish(states->SetElement({}));
    // An empty list does not shrink the box again; Clear does, down to its bare 20.
    EXPECT_GE(box->Height(), one + 20);
    states->Clear();
    EXPECT_EQ(box->Height(), 20);

    auto sign = Make<CharacterBuffStateElement>("UI/Prefabs/UIBattlePanel/BuffSign");
    for (int layers : {1, 2, 12}) {
        sign->SetBuffElement(Buff(106, layers));
        // A single layer goes without a number, while 2 and 12 are written out.
        EXPECT_EQ(ReadText("Text_Layer"), layers > 1 ? ToText(layers) : "");
    }
}

} // namespace
