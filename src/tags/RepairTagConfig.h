#pragma once

#include "tags/JudgeTagConfig.h"

// Something broken: as long as it is, nothing else can be done with it. A great failure ruins it for good.
class RepairTagConfig final : public JudgeTagConfig
{
public:
    RepairTagConfig() : JudgeTagConfig(EMapTag::Repair) { BanTagType = EBanTagType::Alert; }

    bool CheckRepairIsSuc(const Ref<MapUnitElement>& element) const;
    // Whether nothing is decided yet.
    bool CheckRepairDone(const Ref<MapUnitElement>& element) const;
    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override;
    bool CheckIsAwaken(const Ref<MapUnitElement>&) override { return false; }

protected:
    int32_t Effort() const override { return 1; }
    Task<EMenu> Use(Ref<MapUnitElement> element) override;
};
