/*
 * Builds the tip that tells the player what has changed, line by line. Each Creat method of
 * ChangeInfoData fills in a line of the fitting class and passes it to Add, which sets its type,
 * lets it word itself and appends it. Show then opens the panel with the whole tip. The wording is
 * fixed when a line is added, so later changes to the values do not reach it.
 */
#include "model/records/ChangeInfoData.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "map/rooms/MapData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/LocalizationManager.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

namespace {

constexpr const char* CHANGE_TITLE_FORMAT_ADD_KEY = "ui_changepanel_dec_01";
constexpr const char* CHANGE_TITLE_FORMAT_REDUCE_KEY = "ui_changepanel_dec_02";
// These two go through Localized just like the keys above, and {0} takes the name of what is
// counted.
constexpr const char* CHANGE_TITLE_FORMAT_NUM_ADD_KEY = "{0}数量提升";
constexpr const char* CHANGE_TITLE_FORMAT_NUM_REDUCE_KEY = "{0}数量减少";

// By EChangeType.
constexpr const char* TitleKeys[] = {"ui_changepanel_title_name_03", "ui_changepanel_title_name_02",
                                     "ui_changepanel_title_name_04", "ui_changepanel_title_name_01",
                                     "ui_changepanel_title_name_05", "ui_changepanel_title_name_04"};
// One entry longer than TitleKeys, so the two tables cannot share a bound.
constexpr const char* LineTitleKeys[] = {"ui_cluepanel_title_name_03", "ui_cluepanel_title_name_02",
                                         "ui_cluepanel_title_name_04", "ui_cluepanel_title_name_01",
                                         "ui_cluepanel_title_name_05", "",
                                         "ui_cluepanel_title_name_06"};

// Can be null, which is why the lines check it before they look up a row.
Ref<sheets::Table> Tables() { return SheetManager::Instance()->MainSheet; }

} // namespace

// --- Lines ---

void BaseChangeData::CreatChangeDec()
{
    if (TitleStr.empty())
        SetDefaultTitleStr();
}

void BaseChangeData::SetDefaultTitleStr()
{
    // As an unsigned index, a negative type would become huge and fail the range check as well.
    const auto type = static_cast<size_t>(Type);
    TitleStr = type < std::size(LineTitleKeys) ? Localized(LineTitleKeys[type]) : "";
}

void ClueChange::CreatChangeDec()
{
    BaseChangeData::CreatChangeDec();
    auto record = BattleHelper::Record();
    auto clues = record && record->Data ? record->Data->ChaptClueConfigs() : std::vector<TrackClueConfig>();
    auto clue = std::ranges::find(clues, ClueKey, &TrackClueConfig::ClueKey);
    if (clue == clues.end()) {
        // An unknown key leaves DecStr as it was, yet Add still puts the line into the tip.
        Log::Info("线索KEY异常： " + ClueKey);
        return;
    }
    DecStr = Format(Localized("common_clues_get"), clue->Name.empty() ? "错误KeyName:" + ClueKey : Localized(clue->Name));
}

// A title given by the caller replaces the whole description. Otherwise equal values give the name
// followed directly by the text of sameKey, and different ones put the name into the text for a
// loss or a gain. The callers skip BaseChangeData::CreatChangeDec for this reason: it would fill
// an empty title, and that would then be shown instead of the change.
void ValueChange::Tell(const std::string& name, const char* addKey, const char* reduceKey, const char* sameKey)
{
    if (!TitleStr.empty())
        DecStr = TitleStr;
    else if (UpVaule == NextVaule)
        DecStr = name + Localized(sameKey);
    else
        DecStr = Format(Localized(IsLoss() ? reduceKey : addKey), name);
}

void RoleAttrChange::CreatChangeDec()
{
    IsShowTipsMask = AttrType == EHeroAttribute::POW && IsLoss();
    Tell(BattleHelper::GetLocalization(AttrType), CHANGE_TITLE_FORMAT_ADD_KEY, CHANGE_TITLE_FORMAT_REDUCE_KEY,
         "ui_cluepanel_title_name_02");
}

void RoleExtraChange::CreatChangeDec()
{
    using enum ERoleExtraAttribute;
    // GetShowMaskTipsData later reads this flag to find the losses of health and sanity.
    IsShowTipsMask = (ExtraType == CurrentHp || ExtraType == CurrentSan) && IsLoss();
    // Gold and bullets are amounts, so their texts speak of a number that rises or falls.
    const bool isCounted = ExtraType == Gold || ExtraType == Bullet;
    Tell(BattleHelper::GetLocalization(ExtraType),
         isCounted ? CHANGE_TITLE_FORMAT_NUM_ADD_KEY : CHANGE_TITLE_FORMAT_ADD_KEY,
         isCounted ? CHANGE_TITLE_FORMAT_NUM_REDUCE_KEY : CHANGE_TITLE_FORMAT_REDUCE_KEY, "ui_cluepanel_title_name_02");
}

void SkillChange::CreatChangeDec()
{
    Tell(BattleHelper::GetLocalization(SkillType), CHANGE_TITLE_FORMAT_ADD_KEY, CHANGE_TITLE_FORMAT_REDUCE_KEY,
         "ui_cluepanel_title_name_04");
}

void SkillGrowChange::CreatChangeDec()
{
    auto hero = BattleHelper::HeroData();
    auto skill = hero ? hero->FindSkill(SkillType) : nullptr;
    // Only the growth is known, so the old value is worked out from the present one: 45 after a
    // growth of 5 gives 40. The skill must therefore have grown before the line is made. The lower
    // bound keeps 3 after a growth of 5 at 0, not -2. Without a hero or the skill both values are
    // 0 for any growth that is not negative, and Tell uses the text for no change.
    NextVaule = skill ? skill->Value() : 0;
    UpVaule = std::max(0, NextVaule - GrowVaule);
    Tell(BattleHelper::GetLocalization(SkillType), CHANGE_TITLE_FORMAT_ADD_KEY, CHANGE_TITLE_FORMAT_REDUCE_KEY,
         "ui_cluepanel_title_name_04");
}

void ItemChange::CreatChangeDec()
{
    BaseChangeData::CreatChangeDec();
    // Without a matching row the description stays as it was and only the title is set.
    if (auto row = Tables() ? Tables()->ItemWeaponSheet.Find(ItemId) : nullptr)
        DecStr = Format(Localized(IsDestory ? "道具销毁[{0}]" : "获得物品[{0}]"), Localized(row->Name));
}

void SpecAddChange::CreatChangeDec()
{
    BaseChangeData::CreatChangeDec();
    if (auto row = Tables() ? Tables()->RoleSpecialitySheet.Find(SpecId) : nullptr)
        DecStr = Format(Localized("common_spec_add"), Localized(row->Name));
}

// --- The whole tip ---

ChangeInfoData::ChangeInfoData(EChangeType type) : TitleType(type) { SetDefaultTitleStr(type); }

Task<> ChangeInfoData::Show()
{
    // Under silence the tip is dropped, not put off until later.
    if (Silence::Reigns())
        co_return;
    if (auto panel = UIRoleChangeInfoTipPanel::Instance())
        co_await panel->Open(Ref<ChangeInfoData>(this), false);
}

void ChangeInfoData::SetDefaultTitleStr(EChangeType type)
{
    // A type beyond the table leaves TitleStr untouched, whereas a line's title is cleared in that
    // case.
    if (const auto index = static_cast<size_t>(type); index < std::size(TitleKeys))
        TitleStr = Localized(TitleKeys[index]);
}

// The type has to be set before CreatChangeDec, which picks the default title by it. For the same
// reason the callers fill in ids and values before they come here.
static void Add(ChangeInfoData& tip, const Ref<BaseChangeData>& line, EChangeType type)
{
    line->Type = type;
    line->CreatChangeDec();
    tip.datas.push_back(line);
}

void ChangeInfoData::CreatItemData(int32_t itemId, bool isDestory)
{
    auto change = Make<ItemChange>();
    change->ItemId = itemId;
    change->IsDestory = isDestory;
    Add(*this, change, EChangeType::Item);
}

void ChangeInfoData::CreatClueData(const std::string& clueKey)
{
    auto change = Make<ClueChange>();
    change->ClueKey = clueKey;
    Add(*this, change, EChangeType::Clue);
}

// Sets what the lines with an old and a new value have in common. The caller adds the attribute or
// skill before Add words the line.
template <class T>
static Ref<T> NewValueChange(int32_t upVaule, int32_t nextVaule, const std::string& titleStr)
{
    auto change = Make<T>();
    change->TitleStr = titleStr;
    change->UpVaule = upVaule;
    change->NextVaule = nextVaule;
    return change;
}

void ChangeInfoData::CreatAttrData(EHeroAttribute attrType, int32_t upVaule, int32_t nextVaule, const std::string& titleStr)
{
    auto change = NewValueChange<RoleAttrChange>(upVaule, nextVaule, titleStr);
    change->AttrType = attrType;
    Add(*this, change, EChangeType::Attr);
}

void ChangeInfoData::CreatExtraData(ERoleExtraAttribute extraType, int32_t upVaule, int32_t nextVaule,
                                    const std::string& titleStr)
{
    auto change = NewValueChange<RoleExtraChange>(upVaule, nextVaule, titleStr);
    change->ExtraType = extraType;
    // Extra attributes share the type of the main ones, and so their headings.
    Add(*this, change, EChangeType::Attr);
}

void ChangeInfoData::CreatSkillData(EExploreSkill skillType, int32_t upVaule, int32_t nextVaule,
                                    const std::string& titleStr)
{
    auto change = NewValueChange<SkillChange>(upVaule, nextVaule, titleStr);
    change->SkillType = skillType;
    Add(*this, change, EChangeType::Skill);
}

void ChangeInfoData::CreatSpecData(int32_t specId)
{
    auto change = Make<SpecAddChange>();
    change->SpecId = specId;
    Add(*this, change, EChangeType::Speciality);
}

void ChangeInfoData::CreatSkillGrowData(EExploreSkill skillType, int32_t changeVaule)
{
    auto change = Make<SkillGrowChange>();
    change->SkillType = skillType;
    change->GrowVaule = changeVaule;
    Add(*this, change, EChangeType::SkillGrow);
}

// Gives 1 for each line of lost sanity and 2 for lost health, in the order of the lines, so two
// such losses of one kind appear twice. The 2 needs no check of its own, because RoleExtraChange
// sets the flag for these two attributes only.
std::vector<int32_t> ChangeInfoData::GetShowMaskTipsData() const
{
    std::vector<int32_t> masks;
    for (auto& line : datas)
        if (auto change = Cast<RoleExtraChange>(line); change && change->IsShowTipsMask)
            masks.push_back(change->ExtraType == ERoleExtraAttribute::CurrentSan ? 1 : 2);
    return masks;
}
