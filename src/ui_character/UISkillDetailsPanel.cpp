/*
 * Shows a hero's skills group by group, with the name, description, points and growth of the
 * selected one. Initialize takes the group elements from their pool; Open hands them the rows of
 * the skill table and the hero, selects the first skill and then shows the panel.
 * FreshSkillMessage works from SelectSkill, so it has to run after each change of the selection.
 */
#include "ui_character/UISkillDetailsPanel.h"

#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/SquareDisplay.h"
#include "ui_character/SkillElements.h"
#include "ui_explore/hud/UIMapPanel.h"

REGISTER_CLASS(UISkillDetailsPanel);

// So many of them as the list ends up with.
template <class T>
static void Retake(const Weak<FastPrefabPool>& pool, std::vector<Weak<T>>& list, int32_t count)
{
    for (auto& element : std::exchange(list, {}))
        pool->Recycle(element->Trans());
    // The list is empty by now, since exchange took its content. Where the pool gives nothing it
    // ends up shorter than count, so loops go by its size. A count of 0 just empties it.
    for (int32_t i = 0; i < count; ++i)
        if (auto element = pool->template Alloc<T>())
            list.push_back(element);
}

void UISkillDetailsPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_SkillClassification, Pool_SkillPointInfomation, Pool_SkillGrow, Anim_Content);
    const std::string skill = "Anim_Content/Trans_Skills/SkillDetails/BG/Trans_InGameWorld/TopBG/";
    f.Bind(skill + "UP/Text_SkillInformationName", Text_SkillInformationName);
    f.Bind(skill + "Medium/Right/Text_SKillPointInfomation", Text_SKillPointInfomation);
    f.Bind(skill + "Down/Text_SkillDesInformation", Text_SkillDesInformation);
    f.Bind(skill + "Trans_Growth", Trans_Growth);
}

void UISkillDetailsPanel::Initialize()
{
    Retake(Pool_SkillClassification, SkillClassifys, Pool_SkillClassification->PreloadAmount);
}

void UISkillDetailsPanel::Open(const Ref<HeroRoleData>& hero)
{
    _Fresh(hero);
    IsOpen = true;
    Anim_Content->SetActive(true);
}

void UISkillDetailsPanel::Close()
{
    // Existing() is checked because the panel may be closed where there is no map panel.
    if (auto panel = UIMapPanel::Existing())
        panel->ActiveInfoDisplay(true);
    IsOpen = false;
    Anim_Content->SetActive(false);
}

void UISkillDetailsPanel::_Fresh(const Ref<HeroRoleData>& hero)
{
    // Moves on only for rows that are groups; groups beyond the last element are left out. The
    // front() calls below need at least one element with at least one skill.
    size_t next = 0;
    for (auto& row : SheetManager::Instance()->MainSheet->VoroSkillSheet)
        if (Creation::IsSkillGroup(row->SkillId) && next < SkillClassifys.size())
            SkillClassifys[next++]->Init(row, hero);
    SelectSkill = SkillClassifys.front()->Skills.front();
    FreshSkillMessage();
}

void UISkillDetailsPanel::FreshSkillMessage()
{
    const auto row = SelectSkill->Skill;
    const int32_t unit = HallWorld::Instance()->Config->SkillUnit, value = SelectSkill->CurrentPoint;
    // Rounded up, so that a started unit gets its square: with a unit of 5, 43 points give 47 / 5
    // = 9 squares, 40 give 8 and 0 give none. The unit must not be 0.
    Retake(Pool_SkillPointInfomation, SKillInformationPoints, (value + unit - 1) / unit);
    for (auto& square : SKillInformationPoints)
        square->Display->Fresh(0, false, 1, 0);
    Text_SkillInformationName->SetContent(Localized(row->SkillName));
    Text_SkillDesInformation->SetContent(Localized(row->Des));
    Text_SKillPointInfomation->SetContent(ToText(value));
    for (auto& group : SkillClassifys)
        group->Select(row->SkillId);

    auto hero = BattleHelper::HeroData();
    // Without a hero, or for a skill he doesn't have, the successes count as 0.
    auto skill = hero ? hero->FindSkill(static_cast<EExploreSkill>(row->SkillId)) : nullptr;
    const int32_t successes = skill ? skill->GreatSuccessCount : 0;
    Trans_Growth->SetActive(row->GrowCount > 0);
    Retake(Pool_SkillGrow, Growths, row->GrowCount);
    // With 3 marks and 2 successes they get true, true, false. Successes beyond the last mark
    // don't show.
    for (size_t i = 0; i < Growths.size(); ++i)
        Growths[i]->Fresh(static_cast<int32_t>(i) < successes);
}
