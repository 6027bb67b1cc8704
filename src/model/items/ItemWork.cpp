/*
 * Handles breaking, repairing, improving and decrypting an item. The last three start with
 * RollSkill, which shows the dice panel and hands back its result; a result of None ends them
 * before anything has changed. Any other result is turned into changes of the item's attributes,
 * tags, charges or extra dice, or into something that the role gains or loses. RepairItem also
 * redraws the item in an open character panel through FreshShownItem.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "model/items/ItemData.h"
#include "model/records/HeroChange.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

// None for somebody who has never learned it.
static Task<EDiceResult> RollSkill(Ref<BattleRole> role, EExploreSkill id)
{
    // A missing role and a role without the skill both give None, which the callers take as no
    // roll at all, not as a failed one.
    auto skill = role ? role->Data->FindSkill(id) : nullptr;
    if (!skill)
        co_return EDiceResult::None;
    CheckDiceData check;
    check.TypeName = BattleHelper::GetLocalization(id);
    check.CheckVaule = skill->Value();
    check.RollType = EDiceValueType::Skill;
    check.RollId = static_cast<int32_t>(id);
    check.Source = role;
    check.UserId = check.TargeId = role->Data->Id;
    // The panel is one shared instance, so its result is read straight after the wait, before
    // another roll can replace it.
    auto panel = UIDicePanel::Instance();
    co_await panel->Roll(EDiceShowType::None, check, true, EDiceResult::Success, 0);
    co_return panel->CurrentResult;
}

// "5,7" becomes 5 and 7, in that order and with duplicates kept.
static std::vector<int32_t> ReadIds(const std::string& text)
{
    std::vector<int32_t> ids;
    for (const auto& id : Split(text, ","))
        ids.push_back(ParseInt(id));
    return ids;
}

void ItemData::FreshShownItem()
{
    if (IsAnyOpen<UICharacterInfoPanel>())
        UICharacterInfoPanel::Instance()->UpdateCurrentItemShow(Ref<ItemData>(this));
}

// Attribute and tag belong together: RepairItem takes both away again, so a change here needs its
// counterpart there.
void ItemData::Break()
{
    AddAttr(EItemAttr::Broken);
    AddTag(EItemTag::CanRepair);
}

Task<> ItemData::RepairItem(Ref<BattleRole> role)
{
    const auto result = co_await RollSkill(role, EExploreSkill::SleightOfHand);
    if (result == EDiceResult::None)
        co_return;
    // Holds on to the item past RemoveItem, since its name and its place in the panel are still
    // needed afterwards.
    const Ref<ItemData> self(this);
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddRepairItemLog(role, self, result);

    // Any result that IsSuccess refuses costs the item, not just a GreatFail.
    if (!BattleHelper::IsSuccess(result)) {
        co_await RemoveItem(role);
        FreshShownItem();
        if (!BattleHelper::FightContent()) // whose log has told it
            co_await UIMsgHintPanel::Instance()->ShowPopup(Format(Localized("can_repair_lost"), Name()), true);
        co_return;
    }
    RemoveAttr(EItemAttr::Broken);
    RemoveTag(EItemTag::CanRepair);
    // What shoots bullets, lives on other things or never runs out has nothing to refill.
    if (!HaveBindItemCharge() && Config && Config->Sheet->MaxChargeCount > 0)
        co_await SetCharge(role, Config->Sheet->MaxChargeCount);
    FreshShownItem();
    role->ClearBattleItemUsage(self);
}

// What gains dice by an improvement: "skill:101,102", "attr:3,104", or every check.
static std::vector<std::pair<EDiceValueType, int32_t>> ReadImproved(const std::vector<std::string>& cells)
{
    if (cells.empty())
        return {{EDiceValueType::None, -1}};
    std::vector<std::pair<EDiceValueType, int32_t>> result;
    for (const auto& cell : cells) {
        const auto pair = Split(cell, ":");
        // Malformed cells, like pieces that are no number, are skipped. A list of nothing else
        // therefore gives no dice, unlike an empty list.
        if (pair.size() != 2 || (pair[0] != "skill" && pair[0] != "attr"))
            continue;
        for (const auto& piece : Split(pair[1], ",")) {
            int32_t id;
            if (!TryParse(piece, id))
                continue;
            // "attr:3,104" gives Attr 3 and ExtraAttr 104, while ids after "skill" are not split
            // by size.
            const auto attribute = id < 100 ? EDiceValueType::Attr : EDiceValueType::ExtraAttr;
            result.emplace_back(pair[0] == "skill" ? EDiceValueType::Skill : attribute, id);
        }
    }
    return result;
}

Task<> ItemData::ImproveItem(Ref<BattleRole> role)
{
    // A roll takes this attribute away unless it is a GreatFail, so an item that has its new
    // quality ends here.
    if (!HaveAttr(EItemAttr::Unimproved))
        co_return;
    const auto result = co_await RollSkill(role, EExploreSkill::ScienceTechnology);
    if (result == EDiceResult::None)
        co_return;

    if (result == EDiceResult::GreatFail)
        Break(); // and may be tried again once it is repaired
    else {
        const bool isSuccess = BattleHelper::IsSuccess(result);
        const bool isGreat = result == EDiceResult::GreatSuccess;
        RemoveAttr(EItemAttr::Unimproved);
        AddAttr(isGreat ? EItemAttr::BestQuality : isSuccess ? EItemAttr::Improved : EItemAttr::PoorQuality);
        // Success and failure touch the same entries: a failure sets the fourth argument, and a
        // GreatSuccess passes 2 where the others pass 1.
        for (const auto& [type, id] : ReadImproved(Config->Sheet->ImprovedList))
            AddAdditionalDice(type, id, false, !isSuccess, isGreat ? 2 : 1);
    }
    role->ClearBattleItemUsage(Ref<ItemData>(this));
}

Task<> ItemData::DecryptItem(Ref<BattleRole> role)
{
    const auto result = co_await RollSkill(role, EExploreSkill::Erudite);
    if (result == EDiceResult::None)
        co_return;
    // Whatever comes of it, it was one try.
    co_await SetCharge(role, GetCharge(role->Data) - 1);

    OrderedMap<int32_t, std::vector<int32_t>> rewards;
    // "1:5,7" files items 5 and 7 under key 1; a later cell with the same key replaces the list.
    for (const auto& cell : Config->Sheet->GetItem)
        if (const auto pair = Split(cell, ":"); pair.size() == 2)
            rewards[ParseInt(pair[0])] = ReadIds(pair[1]);
    if (Config->Sheet->GetItem.size() < 2)
        co_return;

    if (BattleHelper::IsSuccess(result)) {
        // Key 1 lists the finds of a GreatSuccess, key 2 those of a plain success.
        const auto& ids = rewards.At(result == EDiceResult::GreatSuccess ? 1 : 2);
        const int32_t id = ids.at(BattleHelper::RandomRange(0, static_cast<int32_t>(ids.size())));
        co_await role->Data->AddItem(id, "");
        co_await UIRoleChangeInfoTipPanel::Instance()->OpenOnceDefaultItemChange(id);
    } else {
        if (result == EDiceResult::GreatFail) // some things are better left unread
            co_await HeroChange::Apply(ERoleExtraAttribute::CurrentSan, -DiceValueData("1D6").GetValue());
        // The charge was taken above, so zero means that this failed try was the last one.
        if (IsShowCharge() && _chargeCount == 0)
            co_await UIMsgHintPanel::Instance()->ShowPopup("can_decrypt_over", false);
    }
    role->ClearBattleItemUsage(Ref<ItemData>(this));
}
