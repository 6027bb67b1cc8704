/*
 * Answers what options a unit offers. The four forms of GetOption() leave the caller's list as it
 * is, CheckOptionsEnter() says no to every input, and GetOptionSkillDes() gives a description with
 * default values.
 */
#include "core/OperationViewData.h"

#include "events/BranchContent.h"
#include "events/SkillContent.h"
#include "map/MapUnitElement.h"

// The list comes by reference and is neither cleared nor added to, so what the caller collected
// before stays in it.
void GameHelper::GetOption(const std::vector<Ref<BaseOption>>&, const std::string&, const std::string&,
                           const Ref<MapUnitElement>&, std::vector<OptionViewData>&)
{
}

void GameHelper::GetOption(const std::vector<Ref<SkillContent>>&, const Ref<MapUnitElement>&,
                           std::vector<OptionViewData>&)
{
}

void GameHelper::GetOption(const std::vector<Ref<OptionData>>&, const Ref<BranchContent>&, const Ref<ShowContent>&,
                           const Ref<MapUnitElement>&, std::vector<OptionViewData>&)
{
}

void GameHelper::GetOption(const std::vector<Ref<ShowContentOption>>&, const Ref<MapUnitElement>&,
                           std::vector<OptionViewData>&)
{
}

bool GameHelper::CheckOptionsEnter(const std::vector<Ref<BaseOption>>&, const Ref<MapUnitElement>&)
{
    return false;
}

OptionDetailedDes GameHelper::GetOptionSkillDes(const Ref<SkillContent>&)
{
    return {};
}
