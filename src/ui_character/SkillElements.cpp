/*
 * Draws skills as strips of squares and puts the strips into groups that scroll sideways. A strip
 * has two ways to start: for a new investigator it adds the skill to CreateRoleData and then
 * trades points with the creation panel, for an existing one it just shows the value.
 * SkillGroupElement::Fill does what both kinds of group share and gets the strip's start as a
 * callable, while the derived groups bind the widgets and draw the arrows. A tapped strip puts
 * itself into its panel's SelectSkill and has the message refreshed.
 */
#include "ui_character/SkillElements.h"

#include "core/config/HallConfig.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui/widgets/SquareDisplay.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/creation/UICreateCharacterPanel.h"

REGISTER_CLASS(UISkillStripElement);
REGISTER_CLASS(UISkillTypeElement);
REGISTER_CLASS(UISkillsClassifyTypeElement);
REGISTER_CLASS(UISkillGrowthElement);

namespace {

// What a square's points are.
enum ESquare { Had, First, Added };

using Squares = std::vector<Weak<SquareDisplay>>;

// From one point of a row of squares to another.
void Show(const Squares& squares, ESquare kind, int32_t from, int32_t to)
{
    const int32_t unit = HallWorld::Instance()->Config->SkillUnit;
    for (size_t i = 0; i < squares.size(); ++i) {
        const int32_t start = static_cast<int32_t>(i) * unit;
        // With a unit of 20, from 30 to 70 leaves square 0 alone (20 to 20), fills the second half
        // of square 1 (10 to 20), all of square 2 and the first half of square 3 (0 to 10).
        const int32_t before = std::clamp(from - start, 0, unit), after = std::clamp(to - start, 0, unit);
        if (after == before)
            continue;
        const float share = static_cast<float>(after - before) / static_cast<float>(unit);
        if (before == 0)
            squares[i]->Fresh(kind, false, share, 0);
        else // beside what was there before
            squares[i]->Fresh(First, true, share, static_cast<float>(before) / static_cast<float>(unit));
    }
}

void Empty(const Squares& squares)
{
    // Show skips squares in which nothing changes, so a row that is drawn anew has to be emptied
    // first.
    for (auto& square : squares)
        square->Fresh(Had, false, 0, 0);
}

} // namespace

// --- A skill ---

void UISkillStripElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("Squares", Squares);
    BIND_ALL("", Image_Select, Text_SkillName);
    f.Bind("Text_SkillName/Image_Star", Image_Star);
    f.Bind("Button_Click", Button_Click);
}

void UISkillStripElement::Name(const Ref<sheets::VoroSkillSheet>& skill, std::function<void()> onClick)
{
    Skill = skill;
    Text_SkillName->SetContent(Localized(skill->SkillName));
    // Both Init methods set IsGoodAt before they call Name, because the star is drawn from it.
    Image_Star->SetActive(IsGoodAt);
    BeSelect(false);
    // Strips come from a pool and are named again; without this a tap would also run the handlers
    // of former uses.
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add(std::move(onClick));
}

void UISkillStripElement::Init(const Ref<sheets::VoroSkillSheet>& skill, int32_t point)
{
    auto panel = UICreateCharacterPanel::Instance();
    IsGoodAt = Creation::IsGoodAt(*panel->CurrentCareer, skill->SkillId);
    OriginPoint = CurrentPoint = point;
    auto learned = Make<InterestSkill>(static_cast<EExploreSkill>(skill->SkillId), point);
    learned->Self = panel->CreateRoleData;
    panel->CreateRoleData->InterestSkills.push_back(learned);
    Name(skill, [self = Weak<UISkillStripElement>(this)] {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        auto panel = UICreateCharacterPanel::Instance();
        panel->SelectSkill = self;
        panel->FreshSkillMessage();
    });
    ShowPoints(Squares);
}

void UISkillStripElement::Init(const Ref<sheets::VoroSkillSheet>& skill, const Ref<HeroRoleData>& hero)
{
    auto learned = hero->FindSkill(static_cast<EExploreSkill>(skill->SkillId));
    IsGoodAt = false;
    // Nothing is being spent here, so all points are drawn as one run of Had from 0.
    OriginPoint = 0;
    CurrentPoint = learned ? learned->Value() : 0;
    Name(skill, [self = Weak<UISkillStripElement>(this)] {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        auto panel = UISkillDetailsPanel::Instance();
        panel->SelectSkill = self;
        panel->FreshSkillMessage();
    });
    Empty(Squares);
    Show(Squares, Had, 0, CurrentPoint);
}

void UISkillStripElement::Fresh(int32_t addValue)
{
    auto panel = UICreateCharacterPanel::Instance();
    // StepSkill works on this copy; what is left has to be written back, or the points spent would
    // still count as free.
    Creation::Purse purse{panel->CurrentSkillPoint, panel->MaxSkillPoint};
    const int32_t most = Creation::GetMaxPoint(*panel->CurrentCareer, IsGoodAt);
    CurrentPoint = Creation::StepSkill(CurrentPoint, OriginPoint, most, addValue, purse);
    panel->CurrentSkillPoint = purse.Left;
    ShowPoints(Squares);
}

void UISkillStripElement::BeSelect(bool isselect) { Image_Select->SetActive(isselect); }

void UISkillStripElement::ShowPoints(const std::vector<Weak<SquareDisplay>>& squares) const
{
    Empty(squares);
    // First goes before Added, because a square that both share gets the added part beside the
    // first.
    Show(squares, First, 0, OriginPoint);
    Show(squares, Added, OriginPoint, CurrentPoint);
}

// --- A group of skills ---

void SkillGroupElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("OffSet", OffSet);
    f.Bind("Pool_Strips", Pool_Strips);
}

void SkillGroupElement::OnCreated()
{
    for (auto& [button, direction] : {std::pair(Button_Left, -1), std::pair(Button_Right, 1)})
        OnTap(button, this, [direction](auto& group) { group._Move(direction); });
}

// The body can stay in this file because both Init methods that use it are here, too.
template <class F>
void SkillGroupElement::Fill(const Ref<sheets::VoroSkillSheet>& group, F init)
{
    Skill = group;
    Text_Name->SetContent(Localized(group->SkillName));
    // Empties Skills before the refill, so that CanScroll below counts the new strips alone.
    for (auto& strip : std::exchange(Skills, {}))
        Pool_Strips->Recycle(strip->Trans());
    for (auto& skill : Creation::GetSkillsOf(group->SkillId))
        if (auto strip = Pool_Strips->Alloc<UISkillStripElement>()) {
            init(*strip, skill);
            Skills.push_back(strip);
        }
    ScrollView_Skills->SetNormalizedPosition({0, 1});
    ScrollView_Skills->SetEnabled(CanScroll());
    // The view stands at its left end, so at most the right arrow is on. OnFrame skips groups that
    // can't scroll, so their arrows are settled here.
    ShowArrows(false, CanScroll());
}

void SkillGroupElement::Select(int32_t skill)
{
    for (auto& strip : Skills)
        strip->BeSelect(strip->Skill->SkillId == skill);
}

void SkillGroupElement::_Move(int32_t Dir)
{
    if (!CanScroll())
        return;
    ScrollView_Skills->Stop();
    // With an OffSet of 0.25, a tap to the right at 0.9 gives 1.15, which is cut to 1.
    const float place = ScrollView_Skills->NormalizedPosition().X + OffSet * static_cast<float>(Dir);
    ScrollView_Skills->SetNormalizedPosition({Clamp01(place), 1});
}

void SkillGroupElement::OnFrame()
{
    if (!CanScroll())
        return;
    const float place = ScrollView_Skills->NormalizedPosition().X;
    // An arrow goes out within 0.05 of its end, so a view that stops just short of it counts as
    // there: 0.97 turns the right arrow off.
    ShowArrows(place > 0.05f, place < 0.95f);
}

void UISkillTypeElement::Describe(Fields& f)
{
    SkillGroupElement::Describe(f);
    BIND_ALL("BG/", Text_Name, ScrollView_Skills, Button_Left);
    BIND_ALL("BG/Button_Left/", Image_Left, Image_LeftOff);
    f.Bind("BG/Button_Right", Button_Right);
    BIND_ALL("BG/Button_Right/", Image_Right, Image_RightOff);
}

void UISkillTypeElement::Init(const Ref<sheets::VoroSkillSheet>& skill, int32_t point)
{
    auto& attributes = UICreateCharacterPanel::Instance()->CreateRoleData->Attribute;
    // Fill runs this before it returns, so the references it captures stay valid.
    Fill(skill, [&](UISkillStripElement& strip, const Ref<sheets::VoroSkillSheet>& row) {
        strip.Init(row, Creation::GetFirstPoint(row->SkillId, point, attributes));
    });
}

void UISkillTypeElement::ShowArrows(bool canGoLeft, bool canGoRight)
{
    // Here an arrow that leads nowhere changes its picture; the button still takes taps, which
    // _Move cuts off at the end.
    Image_Left->SetActive(canGoLeft);
    Image_LeftOff->SetActive(!canGoLeft);
    Image_Right->SetActive(canGoRight);
    Image_RightOff->SetActive(!canGoRight);
}

void UISkillsClassifyTypeElement::Describe(Fields& f)
{
    SkillGroupElement::Describe(f);
    f.Bind("Text_SkillName", Text_Name);
    f.Bind("Skills/ScrollView_Skills", ScrollView_Skills);
    BIND_ALL("Buttons/", Button_Left, Button_Right);
}

void UISkillsClassifyTypeElement::Init(const Ref<sheets::VoroSkillSheet>& skill, const Ref<HeroRoleData>& hero)
{
    Fill(skill, [&](UISkillStripElement& strip, const Ref<sheets::VoroSkillSheet>& row) { strip.Init(row, hero); });
}

void UISkillsClassifyTypeElement::ShowArrows(bool canGoLeft, bool canGoRight)
{
    Button_Left->SetInteractable(canGoLeft);
    Button_Right->SetInteractable(canGoRight);
}

// --- Growth ---

void UISkillGrowthElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Blue, Image_Empty);
}

void UISkillGrowthElement::Fresh(bool notEmpty)
{
    Image_Blue->SetActive(notEmpty);
    Image_Empty->SetActive(!notEmpty);
}
