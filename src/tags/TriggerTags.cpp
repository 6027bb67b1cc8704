#include "core/helpers/BattleHelper.h"
#include "map/units/MapUnitElement.h"
#include "tags/OnlyTriggerConfig.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Tags that run their steps without a check.

REGISTER_CLASS(OnlyTriggerConfig);

Task<> OnlyTriggerConfig::TagAreaTrigger(bool isHero, Ref<MapUnitElement> self, Ref<MapUnitElement> target)
{
    using enum EAreaTriggerType;
    const bool isMeant = AreaTriggerType == HeroAndNpc || isHero == (AreaTriggerType != Npc);
    if (isMeant && CheckCreatOption(self))
        return TagRun(IsUseImportElement ? target : self);
    return {};
}

std::optional<OptionViewData> OnlyTriggerConfig::GetOption(const Ref<MapUnitElement>&)
{
    IsCloseEnter = false; // that is for buttons
    return std::nullopt;
}

// Whatever the player was about to choose, this comes first. A script's question stays: a cat on a mat is no answer.
Task<bool> OnlyTriggerConfig::Prepare(Ref<MapUnitElement> element)
{
    if (!CheckCreatOption(element))
        co_return false;
    if (auto menu = UIOptionOperationPanel::Existing(); menu && menu->IsOpen && !menu->IsAsked()) {
        if (auto unit = menu->Element.Lock())
            unit->ShowActionTip(false);
        menu->Close();
    }
    co_return true;
}

Task<BaseTagConfig::EMenu> OnlyTriggerConfig::Use(Ref<MapUnitElement> element)
{
    co_await BattleHelper::TriggerOpts(Trigger_Opt, element);
    Forget(UIOptionOperationPanel::Instance()->OfferNearest()); // he may still stand at what was put away for this
    co_return EMenu::AsAuthored;
}

namespace {

class TouchTriggerConfig final : public BaseTagConfig
{
public:
    TouchTriggerConfig() : BaseTagConfig("common_tags_name_trigger", EExploreSkill::None, true) {}

    std::vector<Ref<BaseOption>> Opts;
    FIELDS(BaseTagConfig, Opts)

protected:
    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        co_await BattleHelper::TriggerOpts(Opts, element);
        co_return EMenu::AsAuthored;
    }
};
REGISTER_CLASS(TouchTriggerConfig);

} // namespace
