/*
 * Fills a change tip with its title and its lines. Each Creat method makes the line class for one
 * kind of change, marks its type and appends it to datas, so lines keep the order of the calls.
 */
#include "model/ChangeInfoData.h"

#include "services/LocalizationManager.h"

void ChangeInfoData::SetDefaultTitleStr(EChangeType type)
{
    // Indexed by the value of EChangeType, so both orders must match: Item is 3 and takes the key
    // ending in 01.
    static const char* const Keys[] = {"ui_changepanel_title_name_03", "ui_changepanel_title_name_02",
                                       "ui_changepanel_title_name_04", "ui_changepanel_title_name_01",
                                       "ui_changepanel_title_name_05", "ui_changepanel_title_name_04"};
    // SpecTri, 6, lies past the six keys and leaves TitleStr as it was.
    if (type < EChangeType::SpecTri)
        TitleStr = LocalizationManager::Instance()->GetValue(Keys[static_cast<int>(type)]);
}

void ChangeInfoData::CreatAttrData(EHeroAttribute attrType, int32_t upVaule, int32_t nextVaule,
                                   const std::string& titleStr)
{
    auto change = Make<RoleAttrChange>();
    change->Type = EChangeType::Attr;
    change->TitleStr = titleStr;
    change->AttrType = attrType;
    change->UpVaule = upVaule;
    change->NextVaule = nextVaule;
    datas.push_back(change);
}

void ChangeInfoData::CreatExtraData(ERoleExtraAttribute extraType, int32_t upVaule, int32_t nextVaule,
                                    const std::string& titleStr)
{
    auto change = Make<RoleExtraChange>();
    // Shares the type Attr with RoleAttrChange; a reader has to tell the two apart by class.
    change->Type = EChangeType::Attr;
    change->TitleStr = titleStr;
    change->ExtraType = extraType;
    change->UpVaule = upVaule;
    change->NextVaule = nextVaule;
    datas.push_back(change);
}

void ChangeInfoData::CreatSpecData(int32_t specId)
{
    auto change = Make<SpecAddChange>();
    change->Type = EChangeType::Speciality;
    change->SpecId = specId;
    datas.push_back(change);
}

void ChangeInfoData::CreatSkillGrowData(EExploreSkill skillType, int32_t changeVaule)
{
    auto change = Make<SkillGrowChange>();
    change->Type = EChangeType::SkillGrow;
    change->SkillType = skillType;
    change->GrowVaule = changeVaule;
    datas.push_back(change);
}
