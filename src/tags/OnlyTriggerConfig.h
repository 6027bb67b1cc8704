#pragma once

#include "events/BaseOption.h"
#include "tags/BaseTagConfig.h"

// Runs its steps when somebody comes near. It has no button.
class OnlyTriggerConfig final : public BaseTagConfig
{
public:
    OnlyTriggerConfig() { IsNoAwakeOpen = true; }

    EAreaTriggerType AreaTriggerType = EAreaTriggerType::Hero;
    bool IsUseImportElement = true; // happens to whoever came, and once to each; else to the unit
    std::vector<Ref<BaseOption>> Trigger_Opt;
    FIELDS(BaseTagConfig, AreaTriggerType, IsUseImportElement, Trigger_Opt)

    Task<> TagAreaTrigger(bool isHero, Ref<MapUnitElement> self, Ref<MapUnitElement> target);
    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override;

protected:
    Task<bool> Prepare(Ref<MapUnitElement> element) override;
    Task<EMenu> Use(Ref<MapUnitElement> element) override;
};
