#include "tags/TagsConfig.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(TagsConfig);

void TagsConfig::GetOption(const Ref<MapUnitElement>&, std::vector<OptionViewData>&) {}
void TagsConfig::GetAwakenOption(const Ref<MapUnitElement>&, std::vector<OptionViewData>&) {}
void TagsConfig::TriggerTag(bool, const Ref<MapUnitElement>&, const Ref<MapUnitElement>&) {}
Task<> TagsConfig::ActiveTagRun(EMapTag, Ref<MapUnitElement>, int32_t, std::string) { return {}; }
