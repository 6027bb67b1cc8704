#include "core/helpers/BattleHelper.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "ui_explore/talk/UIMapEventPanel.h"

// Steps that begin dialogues, steer the open one, and end it.
namespace {

class SelectContentsGroupOption final : public BaseOption
{
    std::vector<Ref<ShowContentOption>> SelectContents;
    FIELDS(BaseOption, SelectContents)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        for (auto& dialogue : SelectContents)
            if (dialogue->Data->Check(element))
                return dialogue->Enter(element, true);
        return {};
    }
};
REGISTER_CLASS(SelectContentsGroupOption);

// One more text in the open dialogue, which nobody speaks.
class AddEventContentOption final : public BaseOption
{
    std::string Name; // of the dialogue, from now on
    std::string Str;
    bool IsScreenTip = false;
    FIELDS(BaseOption, Name, Str, IsScreenTip)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto panel = UIMapEventPanel::Instance();
        if (!panel->IsOpen)
            throw std::runtime_error("no dialogue is open for " + Str);
        if (!panel->IsShown())
            co_await panel->OpenAnim(); // a step before has hidden it, and nobody could tap to go on
        if (!Name.empty())
            panel->SetContentName(Name);
        co_await panel->ShowDialogContent(nullptr, IsScreenTip, Str);
    }
};
REGISTER_CLASS(AddEventContentOption);

// Hides the dialogue for a while, without ending it.
class SetContentActiveOption final : public BaseOption
{
    bool Active = false;
    FIELDS(BaseOption, Active)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto panel = UIMapEventPanel::Instance();
        return Active ? panel->OpenAnim() : panel->CloseAnim();
    }
};
REGISTER_CLASS(SetContentActiveOption);

class ReplaceEventPanelButtonOption final : public BaseOption
{
    int32_t Index = 0;
    Ref<OptionData> Data;
    FIELDS(BaseOption, Index, Data)

    Task<> Run(Ref<MapUnitElement>) override
    {
        UIMapEventPanel::Instance()->RegisterOptButton(Index, Data);
        return {};
    }
};
REGISTER_CLASS(ReplaceEventPanelButtonOption);

class LeaveEventOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        if (auto room = element->Room(); room && room->RoomArt) // a shop's shelf is in no room
            co_await room->RoomArt->SetFollowCamera(BattleHelper::MapHero()->Model->Trans_Center.Lock());
        if (IsAnyOpen<UIMapEventPanel>())
            co_await UIMapEventPanel::Instance()->Close();
    }
};
REGISTER_CLASS(LeaveEventOption);

} // namespace
