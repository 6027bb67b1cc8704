/*
 * Changes one value of the investigator and then shows a tip with the value before and after. Both
 * overloads read the value anew after the change instead of adding the amount, so the tip tells
 * what really became of it. They differ in when they wait for the change: the extra attributes
 * after the tip, the hero attributes before it.
 */
#include "model/records/HeroChange.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Text.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/SaveManager.h"

static std::string Title(const std::string& name, int32_t amount, const std::string& dice)
{
    return dice.empty() ? "" : GameHelper::GetTitleStr(name, amount, dice);
}

Task<> HeroChange::Apply(ERoleExtraAttribute value, int32_t amount, std::string dice)
{
    auto hero = BattleHelper::HeroData();
    const int32_t before = BattleHelper::GetExtraVaule(value, hero);
    // The task is kept and awaited only after the tip, so that its consequences come when the
    // player has read the numbers.
    auto change = hero->ChangeRoleExtraAttribute(value, ToText(amount), "");
    SaveManager::Instance()->RememberNow(); // it holds also while he still reads about it
    auto tip = Make<ChangeInfoData>(EChangeType::Attr);
    tip->CreatExtraData(value, before, BattleHelper::GetExtraVaule(value, hero),
                        Title(BattleHelper::GetLocalization(value), amount, dice));
    co_await tip->Show();
    co_await change; // and what has come of it
}

Task<> HeroChange::Apply(EHeroAttribute value, int32_t amount, std::string dice)
{
    auto hero = BattleHelper::HeroData();
    const int32_t before = BattleHelper::GetAttrVaule(value, hero);
    co_await hero->ChangeHeroAttribute(value, amount);
    auto tip = Make<ChangeInfoData>(EChangeType::Attr);
    tip->CreatAttrData(value, before, BattleHelper::GetAttrVaule(value, hero),
                       Title(BattleHelper::GetLocalization(value), amount, dice));
    co_await tip->Show();
}
