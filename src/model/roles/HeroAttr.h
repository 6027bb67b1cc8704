#pragma once

#include "engine/base/OrderedMap.h"
#include "model/Kinds.h"
#include "model/roles/Ratio.h"

// The attributes that a role was born with or grew into, and the multipliers that effects put on them for a while.
class BaseAttribute
{
public:
    OrderedMap<EHeroAttribute, int32_t> AttrDict;
    OrderedMap<EHeroAttribute, Ratio> AttrRatioDict;

    // With the multipliers.
    int32_t GetValue(EHeroAttribute type) const;
    void SetValue(EHeroAttribute type, int32_t value);
    // Stays between 0 and the attribute's highest value.
    void AddValue(EHeroAttribute type, int32_t addValue);
    void AddRatio(EHeroAttribute type, float ratio);
    void ReturnRatio(EHeroAttribute type, float ratio);
    // -1 for no limit.
    static int32_t GetMaxValue(EHeroAttribute type);

    void Describe(Fields& f);
};

// What follows from the attributes.
class HeroAttr final : public BaseAttribute
{
public:
    int32_t STR() const { return GetValue(EHeroAttribute::STR); }
    int32_t DEX() const { return GetValue(EHeroAttribute::DEX); }
    int32_t INT() const { return GetValue(EHeroAttribute::INT); }
    int32_t POW() const { return GetValue(EHeroAttribute::POW); }
    int32_t APP() const { return GetValue(EHeroAttribute::APP); }
    int32_t CON() const { return GetValue(EHeroAttribute::CON); }
    int32_t Luck() const { return GetValue(EHeroAttribute::Luck); }

    void SetSTR(int32_t value) { SetValue(EHeroAttribute::STR, value); }
    void SetDEX(int32_t value) { SetValue(EHeroAttribute::DEX, value); }
    void SetINT(int32_t value) { SetValue(EHeroAttribute::INT, value); }
    // The investigator's sanity follows.
    void SetPOW(int32_t value);
    void SetAPP(int32_t value) { SetValue(EHeroAttribute::APP, value); }
    void SetCON(int32_t value) { SetValue(EHeroAttribute::CON, value); }
    void SetLuck(int32_t value) { SetValue(EHeroAttribute::Luck, value); }

    uint32_t MaxHp() const;
    uint32_t MaxMp() const;
    int32_t MaxSan() const { return POW(); }

    // The size of the die that strength adds to damage; 1 is just one point.
    int32_t InitAddDamage() const { return GetAddDamage(STR()); }
    static int32_t GetAddDamage(int32_t str);
    // The same as dice: "1", "1D2", "1D4".
    std::string DamageBonusText() const;

    int32_t InitExplorePoint() const { return Part(DEX() + INT(), 0.25f); }
    int32_t InitCommunicationPoint() const { return Part(APP() + INT(), 0.25f); }
    int32_t InitSportsPoint() const { return Part(DEX() + STR(), 0.25f); }
    int32_t InitBattlePoint() const { return Part(STR(), 0.5f); }
    int32_t InitDodgePoint() const { return Part(DEX(), 0.5f); }
    int32_t InitKnowledgePoint() const { return Part(INT(), 0.25f); }
    int32_t InitSkillPoint() const { return Part(STR() + DEX() + INT() + POW(), 0.125f); }

    uint32_t HpRecoverRate() const { return CON() < 50 ? 1 : 2; }
    int32_t SanRecoverRate() const { return POW() < 50 ? 1 : 2; }
    uint32_t MpRecoverRate() const { return INT() < 50 ? 1 : 2; }

private:
    // Rounded up, in single precision: a fifth of 50 is 10 there, and a little more in double.
    static int32_t Part(int32_t points, float ratio);
};
