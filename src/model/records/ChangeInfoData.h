#pragma once

#include "engine/task/Task.h"
#include "model/Kinds.h"

#include <vector>

// One line of a change tip.
class BaseChangeData : public Object
{
public:
    EChangeType Type = EChangeType::Clue;
    // Lines about values show it instead of their own words.
    std::string TitleStr;
    std::string DecStr;

    // Writes the line; whoever makes it has filled in all else.
    virtual void CreatChangeDec();
    void SetDefaultTitleStr();
};

class ClueChange final : public BaseChangeData
{
public:
    std::string ClueKey;

    void CreatChangeDec() override;
};

// From one value to another.
class ValueChange : public BaseChangeData
{
public:
    int32_t UpVaule = 0;   // before
    int32_t NextVaule = 0; // after

protected:
    bool IsLoss() const { return NextVaule < UpVaule; }
    // By the keys of what is said when it rose, when it fell, and when nothing happened.
    void Tell(const std::string& name, const char* addKey, const char* reduceKey, const char* sameKey);
};

class RoleAttrChange final : public ValueChange
{
public:
    EHeroAttribute AttrType = EHeroAttribute::None;
    bool IsShowTipsMask = false;

    void CreatChangeDec() override;
};

class RoleExtraChange final : public ValueChange
{
public:
    ERoleExtraAttribute ExtraType = ERoleExtraAttribute::None;
    // The screen flashes before it is told.
    bool IsShowTipsMask = false;

    void CreatChangeDec() override;
};

class SkillChange final : public ValueChange
{
public:
    EExploreSkill SkillType = EExploreSkill::None;

    void CreatChangeDec() override;
};

class SkillGrowChange final : public ValueChange
{
public:
    EExploreSkill SkillType = EExploreSkill::None;
    int32_t GrowVaule = 0;

    void CreatChangeDec() override;
};

class ItemChange final : public BaseChangeData
{
public:
    int32_t ItemId = 0;
    bool IsDestory = false;

    void CreatChangeDec() override;
};

class SpecAddChange final : public BaseChangeData
{
public:
    int32_t SpecId = 0;

    void CreatChangeDec() override;
};

// What the player is told about a change of a role: a title and a line for each thing that changed.
class ChangeInfoData final : public Object
{
public:
    // While one of these lives, no change of a role is news: nothing is shown or logged, and none leaves a mark. Never
    // keep it across a wait.
    class Silence
    {
    public:
        Silence() { ++_count; }
        ~Silence() { --_count; }
        Silence(const Silence&) = delete;
        static bool Reigns() { return _count > 0; }

    private:
        static inline int _count = 0;
    };

    ChangeInfoData() = default;
    // With the usual title of this type.
    explicit ChangeInfoData(EChangeType type);

    // Without one the panel takes the title of the type.
    std::string TitleStr;
    EChangeType TitleType = EChangeType::Clue;
    std::vector<Ref<BaseChangeData>> datas;
    // The effect of a speciality has told it already.
    bool Triggered = false;

    void SetDefaultTitleStr(EChangeType type);
    void CreatItemData(int32_t itemId, bool isDestory);
    void CreatClueData(const std::string& clueKey);
    // `titleStr` replaces the words of the line; empty for the usual ones.
    void CreatAttrData(EHeroAttribute attrType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr);
    void CreatExtraData(ERoleExtraAttribute extraType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr);
    void CreatSkillData(EExploreSkill skillType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr);
    void CreatSpecData(int32_t specId);
    // The skill has grown already.
    void CreatSkillGrowData(EExploreSkill skillType, int32_t changeVaule);
    // Until the player has read it.
    Task<> Show();

    // How the screen flashes before the lines: 1 for lost sanity, 2 for lost hit points, in the order of the lines.
    std::vector<int32_t> GetShowMaskTipsData() const;
};
