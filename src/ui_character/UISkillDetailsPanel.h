/*
 * Declares the singleton panel that lists skills by group and tells about the selected one; Open
 * fills and shows it, Close hides it.
 */
#pragma once

#include "core/objects/PrefabSingleton.h"

class FastPrefabPool;
class HeroRoleData;
class Text;
class UIRectangleElement;
class UISkillGrowthElement;
class UISkillStripElement;
class UISkillsClassifyTypeElement;

// The skills of the investigator.
class UISkillDetailsPanel : public PrefabSingleton<UISkillDetailsPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISkillDetailsPanel/UISkillDetailsPanel";

    bool IsOpen = false;
    // Open puts it back to the first skill. Call FreshSkillMessage after setting it, as the field
    // itself refreshes nothing.
    Weak<UISkillStripElement> SelectSkill;

    virtual void Open(const Ref<HeroRoleData>& hero);
    virtual void Close();
    // Tells about the selected skill.
    void FreshSkillMessage();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void _Fresh(const Ref<HeroRoleData>& hero);

    // Taken from the pool in Initialize and filled anew by Open, whereas the next two lists are
    // retaken for each selected skill.
    std::vector<Weak<UISkillsClassifyTypeElement>> SkillClassifys;
    std::vector<Weak<UIRectangleElement>> SKillInformationPoints;
    std::vector<Weak<UISkillGrowthElement>> Growths;
    Weak<FastPrefabPool> Pool_SkillClassification, Pool_SkillPointInfomation, Pool_SkillGrow;
    Weak<SceneObject> Anim_Content, Trans_Growth;
    Weak<Text> Text_SkillInformationName, Text_SKillPointInfomation, Text_SkillDesInformation;
};
