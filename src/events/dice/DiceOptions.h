#pragma once

#include "events/BaseOption.h"
#include "events/dice/SkillContent.h"

// The investigator tries something, and the outcome decides what follows.
class DiceCheckOption final : public BaseOption
{
public:
    EHeroAttribute CheckAttr = EHeroAttribute::None;
    EExploreSkill CheckSkillId = EExploreSkill::None; // before the attribute, and that before this:
    ERoleExtraAttribute CheckExtraId = ERoleExtraAttribute::None;
    // Whoever is this good needs no dice.
    bool NeedSkillPoint = false;
    int32_t PassSkillPoint = 0;
    bool IgnoreGreatResult = true;
    bool CanUseLuck = true;
    ResultFuncTable ResultFuncs;
    FIELDS(BaseOption, CheckAttr, CheckSkillId, CheckExtraId, NeedSkillPoint, PassSkillPoint, IgnoreGreatResult, CanUseLuck,
           ResultFuncs)

    Task<> Run(Ref<MapUnitElement> element) override;
    void Announce(OptionViewData& button, const Ref<MapUnitElement>& element) override;
    // Where it takes something of his strength, or can be tried again.
    void Announce(OptionViewData& button, int32_t effort, bool isDouble) const;

private:
    bool PassesWithoutDice(int32_t value) const;
};

// A check whose dice the player doesn't see: his own, or somebody else's.
class DarkDiceCheckOption final : public BaseOption
{
public:
    enum class EDiceType { DarkNone, DarkNotBigSuc, DarkNotBigFail, DarkNotBigAll };
    BOOST_DESCRIBE_NESTED_ENUM(EDiceType, DarkNone, DarkNotBigSuc, DarkNotBigFail, DarkNotBigAll)

    EDiceType EType = EDiceType::DarkNone;
    bool IsRole = true;
    std::string NpcKey;
    EExploreSkill CheckSkill = EExploreSkill::None;
    EHeroAttribute CheckAttr = EHeroAttribute::None;
    ERoleExtraAttribute CheckDialogSkill = ERoleExtraAttribute::None;
    EDiceResult CheckDifficulty = EDiceResult::None; // none: nothing to roll for
    bool IsLoop = false;
    std::vector<Ref<BaseOption>> SuccessOpts;
    std::vector<Ref<BaseOption>> FailOpts;
    FIELDS(BaseOption, EType, IsRole, NpcKey, CheckSkill, CheckAttr, CheckDialogSkill, CheckDifficulty, IsLoop, SuccessOpts,
           FailOpts)

    Task<> Run(Ref<MapUnitElement> element) override;
};
