/*
 * Builds the text that a player reads about an item: what it is, what its charges pay for, and a
 * part for each tag. GetDescribeInBattle puts the whole together and calls GetChargeCostDescribe
 * and, for a weapon tag, WeaponDescribe; the static functions turn the cells of the sheet row into
 * localized lines. Nothing is kept between calls, so the row, ChargeCostDic and the current hero
 * are read again. RefreshEffect must have filled ChargeCostDic before the costs can show.
 */
#include "core/config/GameConstants.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"

static std::string HandsText(int32_t needBothHands)
{
    // Only 0 and 1 give a text. Any other number gives an empty one, and WeaponLine then leaves
    // out the whole line with its break.
    if (needBothHands == 0)
        return Localized("item_onehandweapon");
    return needBothHands == 1 ? Localized("item_twohandweapon") : "";
}

static std::string AttackText(int32_t type)
{
    if (type == static_cast<int>(EAttackType::Melee))
        return Localized("item_damagetype_jinzhan");
    return type == static_cast<int>(EAttackType::Remote) ? Localized("item_damagetype_yuancheng") : "";
}

static std::string AttackEffectText(int32_t type)
{
    // The default has a text too, so WeaponDescribe can add this line with a bare line break,
    // without asking whether it is empty.
    switch (static_cast<EAttackEffectType>(type)) {
    case EAttackEffectType::NoDodging: return Localized("item_damageeffectcantdodge");
    case EAttackEffectType::NoStrikeBack: return Localized("item_damageeffectcantstrikeback");
    case EAttackEffectType::NoDodgingAndStrikeBack: return Localized("item_damageeffectcantdands");
    default: return Localized("item_damageeffectcandands");
    }
}

static std::string WeaponLine(const std::string& text)
{
    return text.empty() ? "" : Format(Localized("item_weaponcommon"), text) + "\n";
}

// The least and the most that a blow of the investigator does: "2D6+1" with his own bonus.
static std::string DamageText(const sheets::ItemWeaponSheet& row)
{
    if (row.EffectValue.empty())
        return "";
    int32_t least = 0, most = 0;
    auto hero = BattleHelper::HeroData();
    // Without a hero or bonus dice both ends stay 0. The row scales the bonus and the cast cuts
    // off the fraction: a bonus of 1 to 4 at a factor of 0.5 becomes 0 to 2.
    if (hero && !hero->DamageBonus.IsEmptyDice()) {
        least = static_cast<int32_t>(static_cast<float>(hero->DamageBonus.GetMinValue()) * row.DamageBonus);
        most = static_cast<int32_t>(static_cast<float>(hero->DamageBonus.GetValue(true)) * row.DamageBonus);
    }
    const auto terms = Split(row.EffectValue, "+");
    const int32_t flat = terms.size() == 2 ? ParseInt(terms[1]) : 0;
    const auto dice = Split(terms[0], "D");
    if (dice.size() > 2)
        return "";
    const int32_t count = ParseInt(dice[0]);
    // A term without a "D" counts as dice with one face, so count * faces is the number itself.
    const int32_t faces = dice.size() == 2 ? ParseInt(dice[1]) : 1;
    // A plain number with a bonus that cannot vary has one result, so one number is shown instead
    // of a range.
    if (dice.size() == 1 && least == most)
        return Format(Localized("item_damage"), flat + count + most);
    // "2D6+1" gives flat 1, count 2 and faces 6: 1 + 2 = 3 at the least and 1 + 12 = 13 at the
    // most. A bonus of 0 to 2 makes it 3 to 15.
    return Format(Localized("item_damagerange"), flat + count + least, flat + count * faces + most);
}

// Made anew each time: the language and the investigator's strength may have changed.
std::string ItemData::WeaponDescribe() const
{
    if (!HaveTag(EItemTag::CanWeapon) || !Config)
        return "";
    const auto& row = *Config->Sheet;
    const auto target = BattleHelper::GetLocalization(static_cast<ETargetSelect>(row.WeaponTargetType));
    GameHelper::MyDebug("targetType:" + target, 5);

    std::string text = WeaponLine(AttackText(row.AttackType)) + AttackEffectText(row.AttackEffectType) + "\n" +
                       WeaponLine(HandsText(row.NeedBothHands)) + Format(Localized("item_weaponcommon"), target) + "\n" +
                       Format(Localized("item_damagetime"), row.AttackMaxCount);
    // An exception from reading the damage cell costs only the damage line: it is logged, and the
    // text built so far is still returned.
    try {
        text += DamageText(row);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "WeaponDescribe");
    }
    return text;
}

std::string ItemData::GetChargeCostDescribe() const
{
    if (IsOnlyTry())
        return "";
    std::vector<std::string> lines;
    // The costs are positive here, because UpdateChargeCost turned the sign when it stored them.
    for (const auto& [trigger, cost] : ChargeCostDic)
        lines.push_back("<b>" +
                        LocalizationManager::Instance()->Bracketed(BattleHelper::GetLocalization(trigger->TriggerType)) +
                        "</b> " + Format(Localized(GameConstants::CHARGE_COST_TIP), cost));
    return Join(lines, "\n");
}

std::string ItemData::GetDescribeInBattle() const
{
    if (!Config)
        return "";
    const auto& row = *Config->Sheet;
    std::string text = row.Des.empty() ? "" : Localized(row.Des) + "\n";
    if (const auto costs = GetChargeCostDescribe(); !costs.empty())
        text += costs + "\n";

    // Each tag is told by the cell of the same number.
    std::vector<std::string> parts;
    // A tag beyond the end of DesKey has an empty part and falls back to the general description
    // of the tag below.
    for (size_t i = 0; i < ItemTags.size(); ++i) {
        std::string part = i < row.DesKey.size() ? Localized(row.DesKey[i]) : "";
        // The weapon lines come first. A cell that holds just "weapon" adds nothing to them; any
        // other text follows after a blank line.
        if (ItemTags[i] == EItemTag::CanWeapon && i < row.DesKey.size())
            part = WeaponDescribe() + (row.DesKey[i] == "weapon" || part.empty() ? "" : "\n\n" + part);
        parts.push_back(BattleHelper::GetName(ItemTags[i]) + "\n" +
                        (part.empty() ? BattleHelper::GetDesc(ItemTags[i]) : part));
    }
    return text + Join(parts, "\n\n");
}
