/*
 * Lets figures on the map, the hero and the narrator speak in turn. NpcEachDialogOption goes
 * through its lines in order, finds the speaker of each with FindSpeaker, turns and shows it, and
 * then runs the line's own steps before the next line. NpcShowDialogOption is the same talk with a
 * single line, while HeroShowDialogOption addresses the hero directly and can let the list go on.
 */
#include "story/plots/DialogOptions.h"

#include "core/helpers/BattleHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/saves/GameWorldRecord.h"
#include "story/UINarratorPanel.h"

REGISTER_CLASS(NpcEachDialogOption);

namespace {

// Who is found may be a figure on the map or one that only stands there, as on a picture of the room.
struct Speaker
{
    // Look shows the words and Role can be turned. Without a Look the line isn't shown, and
    // without a Role the figure speaks but keeps its direction.
    Ref<RoleModel> Look{};
    Ref<BaseRoleModel> Role{};
};

Speaker SpeakerOf(const Ref<BaseRoleModel>& role) { return role ? Speaker{role->Model.Lock(), role} : Speaker{}; }

Speaker AtPlace(const std::vector<Weak<SceneObject>>& places, int32_t index)
{
    // An index outside the list, or a place that is gone, gives an empty speaker instead of an
    // error.
    auto place = index >= 0 && index < static_cast<int32_t>(places.size()) ? places[index].Lock() : nullptr;
    if (!place)
        return {};
    if (auto role = place->Get<BaseRoleModel>())
        return SpeakerOf(role);
    auto look = place->GetInChildren<RoleModel>(true);
    return look ? Speaker{look, look->Model.Lock()} : Speaker{};
}

// The first match wins: the hero, then the key, then the unit. The unit is touched only in the
// last case, so it must be there for lines that have neither IsHero nor a key.
Speaker FindSpeaker(const NpcEachDialogOption::EachData& line, const Ref<MapUnitElement>& unit)
{
    if (line.IsHero)
        return SpeakerOf(BattleHelper::MapHero());
    if (!line.NpcKey.empty())
        return SpeakerOf(BattleHelper::MapContent()->GetNpcRoleModel(line.NpcKey));
    if (auto npc = unit->Npc()) {
        auto link = npc->Owner()->Get<MapNpcLink>();
        // For an npc, index 0 is the npc itself and 2 is Trans_Nodes[2] of its link, so entry 0 of
        // that list isn't reached from here. For a node, index 0 is Trans_Nodes[0].
        return line.NpcIndex == 0 ? SpeakerOf(npc) : link ? AtPlace(link->Trans_Nodes, line.NpcIndex) : Speaker{};
    }
    auto node = unit->Node();
    return node ? AtPlace(node->Trans_Nodes, line.NpcIndex) : Speaker{};
}

void Turn(const Speaker& speaker, NpcEachDialogOption::EachData::EDir dir)
{
    if (dir == NpcEachDialogOption::EachData::EDir::None || !speaker.Role)
        return;
    // Whatever isn't Left counts as Right here, since None has already returned. FreshDir follows
    // the new value.
    speaker.Role->Dir = dir == NpcEachDialogOption::EachData::EDir::Left ? ERoleDir::Left : ERoleDir::Right;
    speaker.Role->FreshDir();
}

void Stand(const Ref<HeroRoleModel>& hero) { hero->EnterState(EMapRoleState::Idle, true); }

class NpcShowDialogOption final : public BaseOption
{
    EDialogBoxType ShowType = EDialogBoxType::Dialog;
    EExpression Expression = EExpression::Angry;
    DialogBoxData Data;
    std::string TarSpeakName;
    bool IsCloseHead = false;
    // Nobody reads these.
    Vec3 OffsetPos;
    ESpeakerRole Spreak = ESpeakerRole::None;
    bool IsUnBlock = false;
    bool CustomTarRole = false;
    FIELDS(BaseOption, ShowType, Expression, Data, TarSpeakName, IsCloseHead, OffsetPos, Spreak, IsUnBlock, CustomTarRole)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The fields are copied into a talk of one line, so the search for the speaker and the
        // checks exist only once. With an empty TarSpeakName the element decides who speaks.
        auto talk = Make<NpcEachDialogOption>();
        auto& line = talk->Dialogs.emplace_back();
        line.ShowType = ShowType;
        line.Expression = Expression;
        line.Data = Data;
        line.NpcKey = TarSpeakName;
        line.IsCloseHead = IsCloseHead;
        return talk->Run(element);
    }
};
REGISTER_CLASS(NpcShowDialogOption);

class HeroShowDialogOption final : public BaseOption
{
    EDialogBoxType ShowType = EDialogBoxType::Dialog;
    EExpression Expression = EExpression::Angry;
    DialogBoxData Data;
    bool IsUnBlock = false; // the list goes on meanwhile
    bool IsCloseHead = false;
    FIELDS(BaseOption, ShowType, Expression, Data, IsUnBlock, IsCloseHead)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::MapHero();
        // Stopped only if the list waits for him; otherwise he keeps the state he is in while he
        // speaks.
        if (!IsUnBlock)
            Stand(hero);
        auto said = ShowType == EDialogBoxType::Dialog ? hero->Model->ShowDialog(Data, IsCloseHead)
                                                       : hero->Model->ShowExpression(Expression);
        return IsUnBlock ? Task<>() : std::move(said);
    }
};
REGISTER_CLASS(HeroShowDialogOption);

} // namespace

Task<> NpcEachDialogOption::Run(Ref<MapUnitElement> element)
{
    Stand(BattleHelper::MapHero());
    // Asked again before each line, because the record or the element may have gone while the last
    // line or its steps were awaited.
    for (size_t i = 0; i < Dialogs.size() && BattleHelper::Record() && GoesOn(element); ++i) {
        const auto& line = Dialogs[i];
        if (line.IsNarrator)
            co_await UINarratorPanel::Instance()->Open(line.DesKey, line.CloseupSprite, line.OverrideSpeaker);
        else if (auto speaker = FindSpeaker(line, element); speaker.Look) {
            // The speaker is looked up line by line, so a figure that earlier steps brought in or
            // took away is taken as it is now.
            Turn(speaker, line.Dir);
            if (line.ShowType == EDialogBoxType::Dialog)
                co_await speaker.Look->ShowDialog(line.Data, line.IsCloseHead);
            else
                co_await speaker.Look->ShowExpression(line.Expression);
        }
        // These run for every kind of line, even if no speaker was found and nothing was shown.
        if (!line.Opts.empty())
            co_await BattleHelper::TriggerOpts(line.Opts, element);
    }
}

RECORD_FIELDS_OF(NpcEachDialogOption::EachData, IsNarrator, OverrideSpeaker, DesKey, CloseupSprite, IsHero, NpcIndex,
                 NpcKey, ShowType, Expression, Dir, Data, IsCloseHead, Opts)

FIELDS_OF(NpcEachDialogOption, BaseOption, Dialogs)
