/*
 * A unit on the map that offers options, answers triggers and looks after items lying in its room.
 * For the items CurrentRecordData is what counts: RecordSceneItems reads the room into it,
 * ActiveSceneItemNode changes a single entry, and FreshSceneItemTip carries it back to the items
 * and their search tips. Install creates the record and fills it from the room, while Reload only
 * applies the one that is there.
 */
#include "map/units/MapNodeElement.h"

#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/OperationViewData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "events/MapEventHelper.h"
#include "map/rooms/BattleRoom.h"
#include "model/records/UnitRecordData.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(BattleMapCardData);
REGISTER_CLASS(MapNodeElement);

// Each card gets an event of its own to start with, so its fields can be filled in right away.
BattleMapCardData::BattleMapCardData() : MapEventData(Make<EventData>()) {}

RECORD_FIELDS_OF(BattleMapCardData, Tag, PosData, MapEventData)

Ref<UnitRecordData> MapNodeElement::ViewData() const { return CurrentRecordData; }

Task<> MapNodeElement::Install(Ref<BattleRoom> room)
{
    co_await MapUnitElement::Install(std::move(room));
    // A new record replaces any earlier one. It must exist before RecordSceneItems, which writes
    // to it unchecked when there are items.
    CurrentRecordData = Make<UnitRecordData>();
    CurrentRecordData->Key = RoomKey + Name();
    RecordSceneItems();
}

Task<> MapNodeElement::UnInstall()
{
    co_await MapUnitElement::UnInstall();
    ClearFxItemTip();
}

void MapNodeElement::Reload()
{
    MapUnitElement::Reload();
    // Doesn't read the room first: that would overwrite the saved state of the items with the one
    // they have in the room now.
    FreshSceneItemTip();
}

Task<> MapNodeElement::SetActive(bool active)
{
    co_await MapUnitElement::SetActive(active);
    RecordSceneItems();
}

Ref<OperationViewData> MapNodeElement::GetOptions()
{
    // Callers get a menu in any case; without an event it has no options from here.
    auto menu = Make<OperationViewData>();
    auto event = NodeData ? NodeData->MapEventData : nullptr;
    if (!event)
        return menu;
    Ref<MapUnitElement> self(this);
    // The order of these calls is the order in which options are added: tags, skills, then the
    // click event. Only the last depends on the click checks.
    if (event->Tags)
        event->Tags->GetOption(self, menu->Options);
    GameHelper::GetOption(event->SkillContents, self, menu->Options);
    if (BattleHelper::TriggerChecks(event->ClickChecks, self))
        GameHelper::GetOption(event->ClickEventContents, event->ClickEventName, event->ClickEventDes, self, menu->Options);
    return menu;
}

Task<> MapNodeElement::OnTriggerEvent(ETriggerType type)
{
    if (!NodeData || !NodeData->MapEventData)
        return {};
    return MapEventHelper::OnTriggerEvent(NodeData->MapEventData->Triggers, type, Ref<MapUnitElement>(this));
}

Task<> MapNodeElement::ActiveUnitNode(int index, bool active) { return ActiveNode(*this, Trans_Nodes, index, active); }

void MapNodeElement::ShowOnLook(bool active)
{
    // Indexed by the flag below: 0 is the usual material, 1 the one for being looked at. With
    // fewer than two nothing changes.
    auto& looks = BattleConfig::Instance()->ModelMaterials;
    if (LinkRender && looks.size() > 1)
        for (auto& sprite : LinkRender->AllInChildren<SpriteRenderer>(!active)) // some may be switched off by now
            sprite->Material = looks[active];
}

// --- Items that lie in the room ---

Ref<SceneObject> SceneItemTipData::GetBind(const Ref<BattleRoom>& room) const
{
    // A direct binding wins over the path. The path is looked up from the room's art, so without a
    // room or its art there is no item.
    if (Bind)
        return Bind.Lock();
    return Path.empty() || !room || !room->RoomArt ? nullptr : room->RoomArt->Owner()->Find(Path);
}

RECORD_FIELDS_OF(SceneItemTipData, Path, Bind, Offset)

static void Note(UnitRecordData& record, int index, bool isThere)
{
    // Keeps one entry for each index. A known entry changes only IsActive; a new one starts with
    // IsCreate false.
    auto& items = record.SceneItemActive;
    auto found = std::find_if(items.begin(), items.end(), [&](auto& item) { return item.Index == index; });
    if (found == items.end())
        items.push_back({index, isThere, false});
    else
        found->IsActive = isThere;
}

void MapNodeElement::RecordSceneItems()
{
    if (SceneItems.empty())
        return;
    auto room = Room();
    for (size_t i = 0; i < SceneItems.size(); ++i) {
        auto item = SceneItems[i].GetBind(room);
        // An item counts as there only if it is found and both it and this unit are active. A
        // missing one is still noted, as not there.
        Note(*CurrentRecordData, static_cast<int>(i), item && item->IsActive() && Owner()->IsActive());
    }
    FreshSceneItemTip();
}

void MapNodeElement::ActiveSceneItemNode(int index, bool active)
{
    // The index is noted as given; its range is checked when the record is applied. The record
    // must exist.
    Note(*CurrentRecordData, index, active);
    FreshSceneItemTip();
}

void MapNodeElement::FreshSceneItemTip()
{
    // A reload may come when there is no record yet; then there is nothing to apply.
    if (!CurrentRecordData)
        return;
    auto room = Room();
    auto tips = room && room->RoomArt ? room->RoomArt->SceneTipRoot.Lock() : nullptr;
    for (auto& record : CurrentRecordData->SceneItemActive) {
        // Entries may come from a save or a script, so an index need not fit the list of items.
        // Such an entry is logged and skipped, and the others are still applied.
        bool isKnown = record.Index >= 0 && record.Index < static_cast<int32_t>(SceneItems.size());
        auto item = isKnown ? SceneItems[record.Index].GetBind(room) : nullptr;
        if (!item) {
            Log::Error(Name() + "道具节点丢失" + ToText(record.Index));
            continue;
        }
        item->SetActive(record.IsActive);
        // At most one tip for each item: it is made only while none is there, however often this
        // runs, and ends when the item is no longer active.
        auto& tip = _itemTips[record.Index];
        if (!record.IsActive && tip)
            tip->Destroy();
        if (record.IsActive && !tip && tips) {
            tip = BattleHelper::CreateFxToNode(tips, "Effect/FX/SearchTip/FX_Searchitemtip");
            // The tip hangs under the room's tip root, not under the item, so it has to be put at
            // the item's world position plus its offset.
            if (tip)
                tip->Trans()->SetPosition(item->Trans()->Position() + SceneItems[record.Index].Offset);
        }
        record.IsCreate = record.IsActive;
    }
}

void MapNodeElement::ClearFxItemTip()
{
    // Tips that have already gone are passed over. Clearing the list afterwards lets a later
    // refresh make new ones.
    for (size_t i = 0; i < _itemTips.Count(); ++i)
        if (auto tip = _itemTips.EntryAt(i).second.Lock())
            tip->Destroy();
    _itemTips.Clear();
}

// What scripts can't change comes from the template, also after a load.
void MapNodeElement::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    f("Key", Key, Authored | Copied);
    f("CurrentRecordData", CurrentRecordData, Saved);
    f("Trans_Nodes", Trans_Nodes, Authored | Copied);
    f("SceneItems", SceneItems, Authored | Copied);
    f("NodeData", NodeData, Authored | Copied);
    f("LinkRender", LinkRender, Authored | Copied);
}
