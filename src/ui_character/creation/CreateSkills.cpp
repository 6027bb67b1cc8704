/*
 * Covers the choice of a profession and the points for skills. FreshProfession lists the
 * professions, and a click on one leads to FreshRoleMessage, which sets CurrentCareer and copies
 * its looks into CreateRoleData. FreshPageTwo then builds the skills of the role from its
 * attributes, and ChangeSkill moves points in the selected one. What a profession needs and gives
 * depends on the attributes, so MarkProfessions and ShowCareerDes run again after each step on the
 * left of page one.
 */
#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/LocalizationManager.h"
#include "story/StoryModuleData.h"
#include "story/UIModuleDetailsPanel.h"
#include "ui/widgets/SquareDisplay.h"
#include "ui_character/SkillElements.h"
#include "ui_character/creation/CreateElements.h"
#include "ui_character/creation/UICreateCharacterPanel.h"

// Page one, on the right, and page two: the profession, and the skills that it gives points for.

void UICreateCharacterPanel::DescribeSkills(Fields& f)
{
    BIND_ALL("", Pool_Professions, Pool_SkillTypes, Pool_SkillPoint, Pool_SkillAddPoint);
    const std::string career = "Anim_Content/Trans_CreateRole/BG/Right/BG/Right/",
                      skill = "Anim_Content/Trans_AddSkills/BG/Right/Trans_SkillDes/",
                      change = skill + "ButtonChangePoints/";
    f.Bind(career + "Top/Text_ProName", Text_ProName);
    f.Bind(career + "Medium/Scroll View/Viewport/Content/Text_CreateRoleDes", Text_CreateRoleDes);
    f.Bind(career + "Down/Money/Text_Coin", Text_Coin);
    f.Bind(career + "Down/SkillGoodAt/Content/Text_SkillGoodAt", Text_SkillGoodAt);
    f.Bind("Anim_Content/Trans_AddSkills/BG/Right/BG/Trans_RestPoint/Text_RestPoint", Text_RestPoint);
    f.Bind(skill + "Text_SkillName", Text_SkillName);
    f.Bind(skill + "Medium/Text_Value", Text_Value);
    f.Bind(skill + "Scroll View/Viewport/Content/Text_SkillDes", Text_SkillDes);
    f.Bind(change + "Button_ReducePoint", Button_ReducePoint);
    f.Bind(change + "Button_ReducePoint/Image_CantReduce", Image_CantReduce);
    f.Bind(change + "Button_AddPoint", Button_AddPoint);
    f.Bind(change + "Button_AddPoint/Image_CantAdd", Image_CantAdd);
}

// --- The profession ---

// Whoever came through the pages of a story, or is in one, finds only the professions that fit it.
bool UICreateCharacterPanel::IsAllowed(const sheets::VoroCareerSheet& career) const
{
    auto module = HallWorld::Instance()->GetCurrentModule();
    // HasInstance() comes first, so that Instance() is asked only where the details panel is
    // already there.
    const bool isForStory = UIModuleDetailsPanel::HasInstance() && UIModuleDetailsPanel::Instance()->IsBackTo;
    // Without a module, or with neither a record nor a way back to the story's pages, every
    // profession is allowed.
    if (!module || (!BattleHelper::Record() && !isForStory))
        return true;
    // Within a story, a missing row or an empty CanUseCareers allows none; FreshProfession deals
    // with that case.
    auto row = module->Config();
    return row && std::ranges::count(row->CanUseCareers, career.Id) > 0;
}

bool UICreateCharacterPanel::IsMet(const sheets::VoroCareerSheet& career) const
{
    // Both limits are checked against the attributes as they are now, so the answer can change
    // with each step.
    return Creation::CheckProfessionNeedsMin(career.NeedsMin, CreateRoleData->Attribute) &&
           Creation::CheckProfessionNeedsMax(career.NeedsMax, CreateRoleData->Attribute);
}

// Those that he can take as he is come first; the others wait for his points.
void UICreateCharacterPanel::FreshProfession()
{
    for (auto& button : std::exchange(Professions, {}))
        Pool_Professions->Recycle(button->Trans());
    std::vector<Ref<sheets::VoroCareerSheet>> careers, allowed;
    // Rows without a name are not offered.
    for (auto& career : SheetManager::Instance()->MainSheet->VoroCareerSheet)
        if (!career->Name.empty())
            careers.push_back(career);
    // careers stays whole until the check below. If a story allows none, all of them are offered;
    // outside of one the list may end up empty.
    std::ranges::copy_if(careers, std::back_inserter(allowed), [this](auto& career) { return IsAllowed(*career); });
    // Nobody can leave this page in a story, whatever its author forgot.
    if (!allowed.empty() || !IsInGameWorld)
        careers = std::move(allowed);
    // Two passes over the same list, first those whose needs are met, then the rest, each in the
    // order of the table. If just B and D of A, B, C, D are met, the list reads B, D, A, C.
    for (bool isMet : {true, false})
        for (auto& career : careers)
            if (auto button = IsMet(*career) == isMet ? Pool_Professions->Alloc<UIProfessionButtonElement>() : nullptr) {
                button->Fresh(career->Id, Localized(career->Name));
                Professions.push_back(button);
            }
    // Needed before the click below, because Fresh doesn't set CanChoose and OnClick passes it on.
    MarkProfessions();
    // FreshPageOne clears CurrentCareer, so a fresh visit starts with the first button. A
    // profession that is already chosen is left alone.
    if (!Professions.empty() && !CurrentCareer)
        Professions.front()->OnClick();
}

void UICreateCharacterPanel::MarkProfessions()
{
    // Changes the marks but not the order, so buttons don't jump about while points are given out.
    for (auto& button : Professions)
        if (auto career = SheetManager::Instance()->MainSheet->VoroCareerSheet.Find(button->ProfessionId))
            button->SetCanChoose(IsMet(*career));
    // False as long as no profession is chosen.
    IsProfessionCanChoose = CurrentCareer && IsMet(*CurrentCareer);
}

void UICreateCharacterPanel::FreshRoleMessage(int32_t proid, bool CanChoose)
{
    auto tables = SheetManager::Instance()->MainSheet;
    IsProfessionCanChoose = CanChoose;
    // An id without a row leaves the profession as it was, so there must already be one in that
    // case.
    if (auto career = tables->VoroCareerSheet.Find(proid))
        CurrentCareer = career;
    CreateRoleData->Res = CurrentCareer->Model;
    CreateRoleData->HeadIcon = CurrentCareer->HeadIcon;
    CreateRoleData->Age = RoleData::UsualAge;
    auto head = Resources::Load<Sprite>("UI/Textures/Icon/HeadIcon/" + CreateRoleData->HeadIcon);
    Image_RoleHead->SetSprite(head);
    // Without a picture the image is switched off instead of showing an empty one.
    Image_RoleHead->SetEnabled(bool(head));

    std::vector<std::string> skills;
    // Skills that aren't in the table are left out of the list.
    for (int32_t id : Creation::GetGoodAt(*CurrentCareer))
        if (auto skill = tables->VoroSkillSheet.Find(id))
            skills.push_back(Localized(skill->SkillName));
    Text_ProName->SetContent(Localized(CurrentCareer->Name));
    Text_SkillGoodAt->SetContent(Join(skills, IsEnglish() ? ", " : "、"));
    Text_Coin->SetContent(Localized("金币:") + ToText(CurrentCareer->InitGold));
    ShowCareerDes();
}

// The points follow the attributes.
void UICreateCharacterPanel::ShowCareerDes()
{
    // FreshPageOne steps the attributes while there is no profession yet, so this has to be
    // checked.
    if (CurrentCareer)
        Text_CreateRoleDes->SetContent(Format(Localized(CurrentCareer->Des),
                                              Creation::GetCareerSkillPoint(*CurrentCareer, CreateRoleData->Attribute)));
}

// --- The skills ---

void UICreateCharacterPanel::FreshPageTwo()
{
    // Raised by a step of an attribute or by another profession. While it is down, the skills keep
    // the points they were given.
    if (IsFreshSkillPage) {
        auto& role = *CreateRoleData;
        role.InterestSkills.clear();
        size_t next = 0;
        for (auto& row : SheetManager::Instance()->MainSheet->VoroSkillSheet) {
            // Skips rows that aren't groups, and the groups that are left once every element has
            // its own.
            if (!Creation::IsSkillGroup(row->SkillId) || next == SkillTypes.size())
                continue;
            // The starting point follows from the attributes. The same number goes to the skill of
            // the role and to the element, so both begin alike.
            const int32_t point = Creation::GetGroupPoint(row->SkillId, role.Attribute);
            auto group = Make<InterestSkill>(static_cast<EExploreSkill>(row->SkillId), point);
            group->Self = CreateRoleData;
            role.InterestSkills.push_back(group);
            SkillTypes[next++]->Init(row, point);
        }
        // Init has given the elements new rows, so the selection starts over. There must be at
        // least one element with a skill.
        SelectSkill = SkillTypes.front()->Skills.front();
    }
    FreshLastSkillPoint();
    FreshSkillMessage();
}

void UICreateCharacterPanel::FreshSkillMessage()
{
    Text_SkillName->SetContent(Localized(SelectSkill->Skill->SkillName));
    Text_SkillDes->SetContent(Localized(SelectSkill->Skill->Des));
    // Every group is told, not just the one that has the skill, so that the others can drop their
    // mark.
    for (auto& group : SkillTypes)
        group->Select(SelectSkill->Skill->SkillId);
    ShowSkillPoint();
}

void UICreateCharacterPanel::ShowSkillPoint()
{
    // The limit depends on whether the profession is good at this skill.
    const int32_t most = Creation::GetMaxPoint(*CurrentCareer, SelectSkill->IsGoodAt), now = SelectSkill->CurrentPoint;
    const bool canAdd = CurrentSkillPoint != 0 && now < most;
    // Points can be taken back only if some were spent, and not below what the skill began with.
    // With a start of 20, 25 now, a limit of 70 and 0 of 100 points left, adding is off and
    // reducing is on.
    const bool canReduce = CurrentSkillPoint < MaxSkillPoint && SelectSkill->OriginPoint < now;
    Button_AddPoint->SetInteractable(canAdd);
    Button_ReducePoint->SetInteractable(canReduce);
    Image_CantAdd->SetActive(!canAdd);
    Image_CantReduce->SetActive(!canReduce);
    Text_Value->SetContent(ToText(now) + "/" + ToText(most));
    // The strip draws its points on the squares of this page, so it is handed their displays.
    std::vector<Weak<SquareDisplay>> squares;
    for (auto& square : AddSkillPoints)
        squares.push_back(square->Display);
    SelectSkill->ShowPoints(squares);
}

void UICreateCharacterPanel::ChangeSkill(int32_t sign)
{
    if (!SelectSkill)
        return;
    // The sign is -1 or 1: with a SkillAddPoint of 5, the strip is asked for -5 or 5. Its
    // CurrentPoint is read after that, for the role and for the page.
    SelectSkill->Fresh(sign * HallWorld::Instance()->Config->SkillAddPoint);
    // A skill that the role doesn't have is changed on the page alone.
    if (auto skill = CreateRoleData->FindSkill(static_cast<EExploreSkill>(SelectSkill->Skill->SkillId)))
        skill->SetValue(SelectSkill->CurrentPoint);
    FreshLastSkillPoint();
    ShowSkillPoint();
}

void UICreateCharacterPanel::FreshLastSkillPoint()
{
    for (auto& square : std::exchange(SkillPoints, {}))
        Pool_SkillPoint->Recycle(square->Trans());
    Text_RestPoint->SetContent(ToText(CurrentSkillPoint));
    const int32_t unit = HallWorld::Instance()->Config->SkillUnit;
    // Both divisions round down: with a unit of 5, 100 points in all make 20 squares, and 43 left
    // light the first 8, while the text still says 43. The unit must not be 0.
    for (int32_t i = 0; i < MaxSkillPoint / unit; ++i)
        if (auto square = Pool_SkillPoint->Alloc<UIRectangleElement>()) {
            const bool isLeft = i < CurrentSkillPoint / unit;
            square->Display->Fresh(isLeft ? 2 : 0, false, isLeft ? 1 : 0, 0);
            SkillPoints.push_back(square);
        }
}
