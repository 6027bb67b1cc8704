/*
 * Plays the conversation of a unit as a row of exchanges, in the order in which they are
 * configured. Use goes through the row once and runs what CanSpeak allows at that moment, either
 * at once or behind a button. An exchange is then recorded on the unit, unless it may repeat. If
 * the player leaves while a button waits, the rest of the row is dropped, but the steps in Opt
 * still follow. CheckIsAwaken asks the same exchanges whether something new is left.
 */
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Text.h"
#include "events/MapEventHelper.h"
#include "map/units/MapUnitElement.h"
#include "model/records/RecordHelper.h"
#include "services/LocalizationManager.h"
#include "story/plots/DialogOptions.h"
#include "tags/BaseTagConfig.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Talk in bubbles over people's heads.
namespace {

// One exchange of a conversation. The unit remembers by its lasting number that it was had.
class TagSpeakData final : public Object
{
public:
    // Who says something only in a Loop has nothing new to tell.
    enum class SpeakMode { Ordinary, Psy, Loop };
    BOOST_DESCRIBE_NESTED_ENUM(SpeakMode, Ordinary, Psy, Loop)

    std::string OtherDes; // for authors
    SpeakMode Mode = SpeakMode::Ordinary;
    bool ShowBtn = false; // said at once only if it comes first; else the player has to ask
    bool IsDouble = false;
    std::vector<Ref<BaseBranchCheck>> EnterCheck;
    Ref<NpcEachDialogOption> DialogOption = Make<NpcEachDialogOption>();

    void Describe(Fields& f) override
    {
        DescribeAll(f, "OtherDes, Mode, ShowBtn, IsDouble, EnterCheck, DialogOption", OtherDes, Mode, ShowBtn, IsDouble,
                    EnterCheck, DialogOption);
    }
    // The identity is the record key in CanSpeak and SpeakFunc, so an exchange whose identity
    // changed would count as not yet had.
    bool NeedsIdentity() const override { return true; }

    bool CanSpeak(const Ref<MapUnitElement>& element) const
    {
        // EnterCheck has to hold in any case; IsDouble lifts just the rule that an exchange is had
        // once.
        return MapEventHelper::IsReach(EnterCheck, element) &&
               (IsDouble || !RecordHelper::LoadRecord(ToText(Identity()), ERecordType::Element, element));
    }
    // Use still speaks a Loop exchange, but one that is left alone does not keep the tag awake.
    bool CheckIsAwaken(const Ref<MapUnitElement>& element) const { return Mode != SpeakMode::Loop && CanSpeak(element); }

    // False if the player has left before it.
    Task<bool> Run(Ref<MapUnitElement> element, bool isStart)
    {
        // Whoever can't walk away needn't ask.
        if (!ShowBtn || isStart || GameWorld::Instance()->PlotState()) {
            co_await SpeakFunc(element);
            co_return true;
        }
        co_return co_await ShowSpeakBtn(element);
    }

private:
    Task<> SpeakFunc(Ref<MapUnitElement> element)
    {
        co_await DialogOption->Enter(element, true);
        // Written when the dialogue is over, so until then CanSpeak still counts the exchange as
        // new.
        if (!IsDouble && element)
            RecordHelper::SaveRecord(ToText(Identity()), ERecordType::Element, element);
    }
    Task<bool> ShowSpeakBtn(Ref<MapUnitElement> element)
    {
        auto menu = Make<OperationViewData>();
        auto& button = menu->Options.emplace_back();
        button.OptionName = Localized("track_chapt00_library_aimi_dialog_04_option_02");
        // The callback holds references to the exchange and the unit, so both outlive this
        // function until the button is pressed.
        button.Callback = [self = Ref<TagSpeakData>(this), element] { return self->SpeakFunc(element); };
        return UIOptionOperationPanel::Instance()->Open(element, menu, false);
    }
};
REGISTER_CLASS(TagSpeakData);

class SpeakConfig final : public BaseTagConfig
{
public:
    SpeakConfig() : BaseTagConfig("common_tags_name_duihua") {}

    bool AddReadEvent = false;
    std::vector<Ref<BaseOption>> SpeakReadOpts; // before everything else, with AddReadEvent
    std::vector<Ref<TagSpeakData>> Configs;
    bool IsCustomConfig = false; // for authors
    std::vector<Ref<BaseOption>> Opt;
    FIELDS(BaseTagConfig, AddReadEvent, SpeakReadOpts, Configs, IsCustomConfig, Opt)

    bool CheckIsAwaken(const Ref<MapUnitElement>& element) override
    {
        if (!element || IsCloseEnter || !MapEventHelper::IsReach(TagChecks, element))
            return false;
        // Without exchanges the tag stays awake for the sake of its other steps. With nothing but
        // Loop exchanges it is not.
        return Configs.empty() ||
               std::ranges::any_of(Configs, [&](auto& each) { return each && each->CheckIsAwaken(element); });
    }

protected:
    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        if (AddReadEvent)
            co_await BattleHelper::TriggerOpts(SpeakReadOpts, element);
        // isStart goes to the first exchange that can be spoken, not to the first in the list. If
        // number 0 was already had, number 1 gets true and number 2 gets false.
        bool isStart = true, isHere = true;
        // CanSpeak is asked right before each exchange, so an earlier one can open or close a
        // later one through its checks. The copied reference keeps the exchange alive while Run is
        // suspended.
        for (size_t i = 0; i < Configs.size() && isHere; ++i)
            if (auto each = Configs[i]; each && element && each->CanSpeak(element))
                isHere = co_await each->Run(element, std::exchange(isStart, false));
        co_await BattleHelper::TriggerOpts(Opt, element);
        co_return isHere ? EMenu::AsAuthored : EMenu::Never;
    }
};
REGISTER_CLASS(SpeakConfig);

} // namespace
