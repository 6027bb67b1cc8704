/*
 * Runs the script steps that change what the hero or an NPC owns: items, charges and gold, and the
 * opening of storages. Steps that give things or take listed ones first change the data, then
 * gather the changes in one tip and show it at the end. The storage step asks what was already
 * taken out of the unit before it opens its panel.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "engine/base/Text.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapUnitElement.h"
#include "model/items/DropRewardItemData.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/items/ItemStorageData.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "ui_explore/items/UIItemStoragePanel.h"

// Steps that give things and money, and take them.
namespace {

// Where a thing came from, as achievements remember it.
std::string Origin(const Ref<MapUnitElement>& unit)
{
    auto view = unit->ViewData();
    // Not every unit has view data; without it the origin stays empty.
    return view ? view->Key : "";
}

Ref<ChangeInfoData> NewTip(EChangeType type = EChangeType::Item)
{
    auto tip = Make<ChangeInfoData>();
    tip->TitleType = type;
    return tip;
}

void Tell(const Ref<ChangeInfoData>& tip, int32_t id, bool isLost)
{
    // An unknown id stops the script with an error that names it, before the tip is given an item
    // that does not exist.
    if (!ResManager::Instance()->BattleItemFactory->Find(id))
        throw std::runtime_error("there is no item " + ToText(id));
    tip->CreatItemData(id, isLost);
}

class AddItemOption final : public BaseOption
{
    int32_t Id = 0; // if Ids is empty
    std::vector<int32_t> Ids;
    FIELDS(BaseOption, Id, Ids)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto tip = Ids.empty() ? Make<ChangeInfoData>(EChangeType::Item) : NewTip();
        // Ids wins over Id: with Id 5 and Ids 7 and 8, the hero gets 7 and 8. The loop runs over a
        // copy that lives until it ends, so the awaits inside cannot disturb it.
        for (auto id : Ids.empty() ? std::vector{Id} : Ids) {
            co_await BattleHelper::HeroInfo()->Data->AddItem(id, Origin(unit));
            Tell(tip, id, false);
        }
        co_await tip->Show();
    }
};
REGISTER_CLASS(AddItemOption);

class DeleteItemOption final : public BaseOption
{
    std::vector<int32_t> IdList;
    FIELDS(BaseOption, IdList)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto tip = NewTip();
        for (auto id : IdList) {
            co_await BattleHelper::HeroInfo()->Data->RemoveItem(id);
            Tell(tip, id, true);
        }
        co_await tip->Show();
    }
};
REGISTER_CLASS(DeleteItemOption);

class RandomDeleteItemOption final : public BaseOption
{
    std::string Tag;
    FIELDS(BaseOption, Tag)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::HeroData();
        std::vector<int32_t> ids;
        // Ids are gathered per bag entry, so an item held twice is listed twice and is twice as
        // likely to be drawn.
        for (auto& item : hero->BagItems)
            if (auto& tags = item->Config->Sheet->Tag; std::find(tags.begin(), tags.end(), Tag) != tags.end())
                ids.push_back(item->Id);
        if (ids.empty())
            return {};
        // This counts on RandomRange leaving out its upper bound: three ids need an index from 0
        // to 2.
        return hero->RemoveItem(ids[BattleHelper::RandomRange(0, static_cast<int32_t>(ids.size()))]);
    }
};
REGISTER_CLASS(RandomDeleteItemOption);

class ChangeItemChargeOption final : public BaseOption
{
    std::string RoleKey;
    int32_t Id = 0;
    int32_t AddChange = 0;
    int32_t SetChange = 0; // 0 leaves it
    FIELDS(BaseOption, RoleKey, Id, AddChange, SetChange)

    Ref<BattleRole> Owner() const
    {
        if (RoleKey.empty())
            return BattleHelper::HeroInfo();
        // An NPC who is not found gives no role, and Run then ends without a change.
        auto npc = BattleHelper::MapContent()->GetNpcRoleModel(RoleKey);
        return npc ? npc->Role : nullptr;
    }

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto role = Owner();
        if (!role)
            co_return;
        auto items = role->AllItem();
        auto found = std::find_if(items.begin(), items.end(), [this](auto& item) { return item->Id == Id; });
        // Only the first item with this id is looked at. If it is missing or has no charge,
        // nothing happens.
        if (found == items.end() || !(*found)->IsExitCharge())
            co_return;
        auto item = *found;
        // Adding comes first, so a set value has the last word. From a charge of 2, AddChange 3
        // asks for 5; if SetChange is 4, the item is then set to 4.
        if (AddChange != 0)
            co_await item->SetCharge(role, item->GetCharge(role->Data) + AddChange);
        if (SetChange != 0)
            co_await item->SetCharge(role, SetChange);
    }
};
REGISTER_CLASS(ChangeItemChargeOption);

class AddGoldOption final : public BaseOption
{
    float Gold = 0;
    FIELDS(BaseOption, Gold)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Must be read before the change, as the tip needs both amounts. The later amount is read
        // anew, not added up here, so the tip tells what the hero really has.
        const int32_t before = BattleHelper::GetExtraVaule(ERoleExtraAttribute::Gold);
        co_await BattleHelper::HeroData()->ChangeDataValue(ERoleExtraAttribute::Gold, EHeroAttribute::None,
                                                           EExploreSkill::None, ToText(Gold), "");
        auto tip = NewTip(EChangeType::Attr);
        tip->CreatExtraData(ERoleExtraAttribute::Gold, before, BattleHelper::GetExtraVaule(ERoleExtraAttribute::Gold), "");
        co_await tip->Show();
    }
};
REGISTER_CLASS(AddGoldOption);

class RewardOption final : public BaseOption
{
    Ref<DropRewardItemData> Data;
    FIELDS(BaseOption, Data)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto tip = NewTip();
        // The drops are one text with commas: "12,30" gives items 12 and 30. An id for which the
        // factory returns nothing is skipped and does not stop the others.
        if (!Data->FixedDrop.empty())
            for (auto& piece : Split(Data->FixedDrop, ","))
                if (auto item = ResManager::Instance()->BattleItemFactory->GetData(ParseInt(piece))) {
                    co_await BattleHelper::HeroInfo()->Data->AddItem(item, Origin(unit));
                    Tell(tip, item->Id, false);
                }
        co_await tip->Show();
    }
};
REGISTER_CLASS(RewardOption);

// Opens a drawer, a chest, a coat. The unit remembers under the step's key what was taken out.
class StorageOption final : public BaseOption
{
    bool IsCloseAutoCheck = false; // it opens only while something is in it and the checks hold
    std::vector<Ref<BaseBranchCheck>> EnterChecks;
    Ref<ItemStorageData> Data = Make<ItemStorageData>();
    FIELDS(BaseOption, IsCloseAutoCheck, EnterChecks, Data)

    bool CheckEnter(const Ref<MapUnitElement>& unit) override
    {
        if (!IsCloseAutoCheck)
            return true;
        const auto taken = Data->GetTakeOutItems(unit->ViewData(), GetKey());
        // Something is left if at least one listed id has not been taken. With items 3 and 4 and
        // only 3 taken, 4 is left; once both are taken, the storage no longer opens by itself.
        const bool isLeft = std::any_of(Data->Items.begin(), Data->Items.end(), [&](int32_t id) {
            return std::find(taken.begin(), taken.end(), id) == taken.end();
        });
        return isLeft && MapEventHelper::IsReach(EnterChecks, unit);
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // The check is made again here, since things may have changed after the step was offered.
        // The panel gets the same key that CheckEnter reads with; another key would make taken
        // items count as still there.
        return CheckEnter(unit) ? UIItemStoragePanel::Instance()->Open(unit, Data, GetKey()) : Task<>();
    }
};
REGISTER_CLASS(StorageOption);

} // namespace
