#pragma once

#include "engine/base/Object.h"
#include "model/Kinds.h"

#include <vector>

// One line of a change tip.
class BaseChangeData : public Object
{
public:
    EChangeType Type = EChangeType::Clue;
    std::string TitleStr;
    std::string DecStr;
};

class RoleAttrChange final : public BaseChangeData
{
public:
    EHeroAttribute AttrType = EHeroAttribute::None;
    int32_t UpVaule = 0;   // before
    int32_t NextVaule = 0; // after
};

class RoleExtraChange final : public BaseChangeData
{
public:
    ERoleExtraAttribute ExtraType = ERoleExtraAttribute::None;
    int32_t UpVaule = 0;
    int32_t NextVaule = 0;
};

class SpecAddChange final : public BaseChangeData
{
public:
    int32_t SpecId = 0;
};

class SkillGrowChange final : public BaseChangeData
{
public:
    EExploreSkill SkillType = EExploreSkill::None;
    int32_t GrowVaule = 0;
};

// What the player is told about a change of a role: a title and a line for each thing that changed.
class ChangeInfoData final : public Object
{
public:
    std::string TitleStr;
    EChangeType TitleType = EChangeType::Clue;
    std::vector<Ref<BaseChangeData>> datas;
    // The effect of a speciality has told it already.
    bool Triggered = false;

    void SetDefaultTitleStr(EChangeType type);
    void CreatAttrData(EHeroAttribute attrType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr);
    void CreatExtraData(ERoleExtraAttribute extraType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr);
    void CreatSpecData(int32_t specId);
    void CreatSkillGrowData(EExploreSkill skillType, int32_t changeVaule);
};
