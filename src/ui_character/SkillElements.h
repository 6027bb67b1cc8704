#pragma once

#include "engine/scene/SceneObject.h"

class Button;
class FastPrefabPool;
class HeroRoleData;
class Image;
class ScrollView;
class SquareDisplay;
class Text;
namespace sheets {
struct VoroSkillSheet;
}

// How skills are shown, to somebody who looks at them and to somebody who spends points on them.

// One skill: its name and a row of squares.
class UISkillStripElement final : public Component
{
public:
    std::vector<Weak<SquareDisplay>> Squares;
    Ref<sheets::VoroSkillSheet> Skill;
    // Where it began, while points are spent on it.
    int32_t OriginPoint = 0;
    int32_t CurrentPoint = 0;
    // The profession of the investigator who is being made knows more about it.
    bool IsGoodAt = false;

    // To spend points on. The investigator who is being made gets the skill.
    void Init(const Ref<sheets::VoroSkillSheet>& skill, int32_t point);
    // As the investigator has it; 0 if he doesn't.
    void Init(const Ref<sheets::VoroSkillSheet>& skill, const Ref<HeroRoleData>& hero);
    // Takes points of those that are left, or gives them back, as far as that goes.
    void Fresh(int32_t addValue);
    void BeSelect(bool isselect);

    // What it began with, and what was added.
    void ShowPoints(const std::vector<Weak<SquareDisplay>>& squares) const;

    void Describe(Fields& f) override;

private:
    void Name(const Ref<sheets::VoroSkillSheet>& skill, std::function<void()> onClick);

    Weak<SceneObject> Image_Select, Image_Star;
    Weak<Text> Text_SkillName;
    Weak<Button> Button_Click;
};

// A group of skills side by side. What has no room is scrolled.
class SkillGroupElement : public Component
{
public:
    std::vector<Weak<UISkillStripElement>> Skills;
    Ref<sheets::VoroSkillSheet> Skill;
    float OffSet = 0; // how far an arrow goes, of the whole way

    void Select(int32_t skill);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    template <class F>
    void Fill(const Ref<sheets::VoroSkillSheet>& group, F init);
    void _Move(int32_t Dir);
    bool CanScroll() const { return Skills.size() > 3; }
    virtual void ShowArrows(bool canGoLeft, bool canGoRight) = 0;

    Weak<FastPrefabPool> Pool_Strips;
    Weak<Text> Text_Name;
    Weak<ScrollView> ScrollView_Skills;
    Weak<Button> Button_Left, Button_Right;
};

// To spend points on.
class UISkillTypeElement final : public SkillGroupElement
{
public:
    void Init(const Ref<sheets::VoroSkillSheet>& skill, int32_t point);

    void Describe(Fields& f) override;

private:
    void ShowArrows(bool canGoLeft, bool canGoRight) override;

    Weak<SceneObject> Image_Left, Image_LeftOff, Image_Right, Image_RightOff;
};

// To look at.
class UISkillsClassifyTypeElement final : public SkillGroupElement
{
public:
    void Init(const Ref<sheets::VoroSkillSheet>& skill, const Ref<HeroRoleData>& hero);

    void Describe(Fields& f) override;

private:
    void ShowArrows(bool canGoLeft, bool canGoRight) override;
};

// One of the great successes that a skill needs to grow.
class UISkillGrowthElement final : public Component
{
public:
    void Fresh(bool notEmpty);

    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Image_Blue, Image_Empty;
};
