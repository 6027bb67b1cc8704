#pragma once

#include "engine/files/Resources.h"
#include "engine/task/Task.h"
#include "skills/BaseKeyword.h"

class BaseBranchCheck;
class BaseOption;
class ChangeInfoData;
class RoleData;
class SpecialityData;

// Whom an effect of a speciality works on, this once.
struct SpecialityUse
{
    Ref<SpecialityData> Source;
    Ref<RoleData> Target;
    // Where it tells what it does; none on the way back, and where nobody is to read it.
    Ref<ChangeInfoData> Change;
};

// What one group of a speciality does.
class BaseSpecialitySkill : public Object
{
public:
    Ref<BaseKeyword> KeywordCfg;

    Task<> Run(Ref<SpecialityData> source, Ref<ChangeInfoData> changeData);
    // Dice are rolled anew.
    Task<> ReverseRun(Ref<SpecialityData> source);

    virtual Task<> DoEffect(bool /*reverse*/, SpecialityUse) { return {}; }
};

// "effectparam" and "value" are lists: "302|301" and "5|1D6". A group of skills stands for those in it that the role
// has.
class ChangeSkillValueSpeciality final : public BaseSpecialitySkill
{
public:
    Task<> DoEffect(bool reverse, SpecialityUse use) override;
};

// The same for attributes, and from 100 on for other values of a role.
class ChangeAttributeValueSpeciality final : public BaseSpecialitySkill
{
public:
    Task<> DoEffect(bool reverse, SpecialityUse use) override;
};

// Closes the battle card "effectparam" to the role.
class BanBattleSkillSpeciality final : public BaseSpecialitySkill
{
public:
    Task<> DoEffect(bool reverse, SpecialityUse use) override;
};

// The role has to roll the skill "effectparam", however good it is.
class SkillResultSpeciality final : public BaseSpecialitySkill
{
public:
    Task<> DoEffect(bool reverse, SpecialityUse use) override;
};

// Steps of a story that a speciality sets off: where the checks hold the first list, else the second.
class SpecialityCardData final : public DataAsset
{
public:
    struct SpecialityCardElement
    {
        std::vector<Ref<BaseBranchCheck>> Checks;
        std::vector<Ref<BaseOption>> TrueOptions, FalseOptions;

        void Describe(Fields& f);
    };
    std::vector<SpecialityCardElement> Elements;

    SpecialityCardData();
    ~SpecialityCardData() override;

    void Describe(Fields& f) override;
};

// Runs the asset "effectparam". There is no way back.
class LoadConfigSpeciality final : public BaseSpecialitySkill
{
public:
    Task<> DoEffect(bool reverse, SpecialityUse use) override;
};

// What has to be so for a speciality to work, beside its occasion.
class BaseSpecialityCondition : public Object
{
public:
    std::string CheckParam;
    bool Not = false;

    bool IsFulfilled(const SpecialityParam& param) const { return Check(param) != Not; }

protected:
    virtual bool Check(const SpecialityParam&) const { return true; }
};

// So many things were bought, at least.
class CheckItemBought final : public BaseSpecialityCondition
{
    bool Check(const SpecialityParam& param) const override;
};

// The investigator has used something with one of these tags.
class CheckItemUsage final : public BaseSpecialityCondition
{
    bool Check(const SpecialityParam& param) const override;
};

// One group of a speciality's row.
class FixedSpecialityKeyword final : public BaseKeyword
{
public:
    // None for a group without one.
    Ref<BaseSpecialitySkill> CreateSkill();
    Ref<BaseSpecialityCondition> CreateCondition() const;
};
