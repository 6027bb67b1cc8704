/*
 * Runs the script steps for resting and saving. A rest goes through a fixed chain: the rest
 * trigger, the hero's recovery, the screen effect and its pause, the after-rest trigger, and last
 * the units of the current room. The automatic save marks the unit as done before it writes and
 * takes the mark back if writing fails. The save point only opens its panel and lets the script go
 * on.
 */
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "engine/files/SaveFiles.h"
#include "events/BaseOption.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/effects/FXScreenTip.h"
#include "ui/settings/UISavePanel.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Steps that let the investigator sleep, and the player stop.
namespace {

class EnterRestState final : public BaseOption
{
    static constexpr const char* SCREEN_FX_PREFAB_PATH = "Effect/Prefabs/FXScreen_Black";

    Task<> Run(Ref<MapUnitElement>) override
    {
        co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnRest, {});
        BattleHelper::HeroData()->RecoverAttrOnRest();
        co_await FXScreenTip::Show(SCREEN_FX_PREFAB_PATH, false);
        co_await Seconds(1.2f);
        co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnAfterRest, {});
        // Things change overnight; people have their own hours.
        auto room = BattleHelper::Record()->CurrentActiveRoom();
        // Each trigger is awaited and may change Nodes meanwhile, so the loop goes by index and
        // reads the size anew. A unit that no longer exists locks to null and is passed over;
        // without a room nothing runs.
        for (size_t i = 0; room && i < room->Nodes.size(); ++i)
            if (auto node = room->Nodes[i].Lock())
                co_await BattleHelper::OnTrigger(node, ETriggerType::AfterRest);
    }
};
REGISTER_CLASS(EnterRestState);

// Nobody changes the settings while the story is being written.
class WithoutSettings
{
public:
    // Kept as a local of a coroutine, the object lives across its co_await, so the button comes
    // back on co_return and on an exception too.
    WithoutSettings() { Show(false); }
    ~WithoutSettings() { Show(true); }
    // A copy would show the button again as soon as it died, while the first object still wants it
    // hidden.
    WithoutSettings(const WithoutSettings&) = delete;

private:
    static void Show(bool isShown)
    {
        if (auto panel = UISetAndTimeCtrlPanel::Existing())
            panel->ActiveSetbtn(isShown);
    }
};

class AutoSaveDataOption final : public BaseOption
{
    bool IsMutiTrigger = false; // else once for each unit
    FIELDS(BaseOption, IsMutiTrigger)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        WithoutSettings saving;
        const std::string done = IsMutiTrigger ? "" : GetKey() + "_AutoSave";
        if (!IsMutiTrigger) {
            if (RecordHelper::LoadRecord(done, ERecordType::Element, element))
                co_return;
            RecordHelper::SaveRecord(done, ERecordType::Element, element); // the save has to know it, too
        }
        const bool isSaved = co_await SaveManager::Instance()->AutoSave();
        // The mark was set before the outcome was known. After a failed save it must go, or this
        // unit would never save again.
        if (!isSaved && !IsMutiTrigger)
            RecordHelper::DeleteRecord(done, ERecordType::Element, element);
    }
};
REGISTER_CLASS(AutoSaveDataOption);

class SavePointOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        UISavePanel::Instance()->Open();
        if (auto menu = UIOptionOperationPanel::Existing())
            Forget(menu->OfferAgain(std::move(element))); // when he has written
        return {};
    }
};
REGISTER_CLASS(SavePointOption);

// What older versions left beside the saves.
class DeleteGameSaveOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        for (auto* file : {"AutoSave", "ReStartSave", "StaticHeroData"})
            SaveFiles::Delete(file);
        return {};
    }
};
REGISTER_CLASS(DeleteGameSaveOption);

} // namespace
