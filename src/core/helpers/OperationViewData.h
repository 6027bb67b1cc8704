#pragma once

#include "engine/task/Task.h"

#include <functional>
#include <string>
#include <vector>

class BaseOption;
class BranchContent;
class MapUnitElement;
class OptionData;
class ShowContent;
class ShowContentOption;
class SkillContent;

// The texts beside an option; empty ones are not shown.
struct OptionDetailedDes
{
    std::string FirstDes;
    std::string SecondDes;
    std::string OtherDes;
};

// One button of the option menu.
struct OptionViewData
{
    std::string OptionName;
    OptionDetailedDes OptionDes;
    bool IsDouble = false;
    bool IsSkillBtn = false;
    std::function<Task<>()> Callback;
};

// All buttons that a unit or a page of a dialogue offers.
class OperationViewData final : public Object
{
public:
    std::vector<OptionViewData> Options;
};

// Make buttons of authored content, and add them to a menu.
namespace GameHelper {

// One button that runs all these steps, if any of them can be entered.
void GetOption(const std::vector<Ref<BaseOption>>& steps, const std::string& optionName, const std::string& optionDes,
               const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
void GetOption(const std::vector<Ref<SkillContent>>& skills, const Ref<MapUnitElement>& element,
               std::vector<OptionViewData>& options);
void GetOption(const std::vector<Ref<OptionData>>& choices, const Ref<BranchContent>& branch,
               const Ref<ShowContent>& content, const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
void GetOption(const std::vector<Ref<ShowContentOption>>& dialogues, const Ref<MapUnitElement>& element,
               std::vector<OptionViewData>& options);
// Does what the choice does, and turns to the page that follows.
Task<> Choose(Ref<OptionData> choice, Ref<BranchContent> branch, Ref<ShowContent> content, Ref<MapUnitElement> element);
bool CheckOptionsEnter(const std::vector<Ref<BaseOption>>& steps, const Ref<MapUnitElement>& element);
// What a try takes of his strength, and whose skill it has to beat, if it is a contest.
OptionDetailedDes GetOptionSkillDes(const Ref<SkillContent>& content, int32_t effort = 0, const std::string& against = "");

} // namespace GameHelper
