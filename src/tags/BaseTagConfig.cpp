/*
 * Carries one use of a map unit's tag from its button to the menu that follows. GetOption decides
 * whether there is a button and puts TagRun behind it; TagRun lets the family prepare, records the
 * use, runs the family's Use and then opens the menu that its answer asks for. SaveUseRecord
 * writes what CheckCreatOption looks up later, so both have to agree on key and record type.
 * Scenes share the world's PlotKeys, which keeps the states hidden until the last of several
 * overlapping scenes has ended.
 */
#include "tags/BaseTagConfig.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "events/MapEventHelper.h"
#include "events/dice/SkillContent.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "model/records/RecordHelper.h"
#include "services/LocalizationManager.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

static constexpr auto States = "RoleBuff";

PlotScene::PlotScene(const BaseTagConfig& tag)
{
    // Without IsPlot the weak _world stays unset, which is how the destructor knows that it has
    // nothing to undo.
    if (!tag.IsPlot)
        return;
    _key = tag.BaseKey();
    _world = GameWorld::Instance();
    // One entry for each living scene, duplicates included: two scenes of the same tag enter its
    // key twice, and each destructor takes one out.
    _world->PlotKeys.push_back(_key);
    _camera = BattleHelper::MapCam();
    if (_camera)
        _camera->CullingMask &= ~Layers::Mask(States);
}

PlotScene::~PlotScene()
{
    if (!_world)
        return;
    auto& keys = _world->PlotKeys;
    if (auto own = std::find(keys.begin(), keys.end(), _key); own != keys.end())
        keys.erase(own);
    // With keys A and B in the list, the end of A leaves B there and the states hidden; the end of
    // B brings them back.
    if (_camera && keys.empty())
        _camera->AddLayer(States);
}

// --- Using it ---

Task<bool> BaseTagConfig::Prepare(Ref<MapUnitElement>) { co_return true; }

Task<> BaseTagConfig::TagRun(Ref<MapUnitElement> element)
{
    // Prepare comes before the record, so a refusal leaves the tag unused.
    if (!element || !co_await Prepare(element))
        co_return;
    auto next = EMenu::Never;
    {
        // The block closes the scene before any menu below is opened.
        PlotScene scene(*this);
        const MapEventHelper::Telling telling;
        // Written before Use, so that a save or a check made while it runs already finds the
        // record.
        SaveUseRecord(element);
        next = co_await Use(element);
    }
    // EMenu::Never matches neither branch, and the flow ends without a menu.
    if (next == EMenu::AsAuthored)
        co_await TagOver(element);
    else if (next == EMenu::AsBefore && IsThere(element)) {
        BattleHelper::MapHero()->CurrentPlayerState = EPlayerState::None; // whoever has begun it waits for him
        co_await UIOptionOperationPanel::Instance()->Open(element, true);
    }
}

Task<> BaseTagConfig::TagOver(Ref<MapUnitElement> element)
{
    return IsNoAwakeOpen ? Task<>() : OpenMenu(std::move(element));
}

// It may have taken him elsewhere, into a fight, or to his end; or the unit to its own.
bool BaseTagConfig::IsThere(const Ref<MapUnitElement>& element)
{
    auto hero = BattleHelper::MapHero();
    return hero && element && element->Owner()->IsActiveInTree() && element->RoomKey == hero->RoomKey &&
           !BattleHelper::IsInBattle() && !BattleHelper::HeroInfo()->IsDeath();
}

Task<> BaseTagConfig::OpenMenu(Ref<MapUnitElement> element)
{
    if (!IsThere(element))
        return {};
    auto menu = UIOptionOperationPanel::Instance();
    if (!IsAnyOpen<UIMapShopPanel>())
        return menu->TagAwakenOpen(std::move(element));
    // Not awaited, so the caller's flow ends here instead of lasting as long as the shop is open.
    Forget(menu->OfferAgain(std::move(element))); // when he has left the shop
    return {};
}

// --- What is remembered ---

std::string BaseTagConfig::RecordKey() const { return _baseKey.empty() ? ToText(Identity()) : _baseKey; }

void BaseTagConfig::SaveUseRecord(const Ref<MapUnitElement>& element)
{
    // A repeatable tag leaves no record, and CheckCreatOption doesn't look for one either.
    if (!IsDouble && element && element->ViewData())
        RecordHelper::SaveRecord(BaseKey(), SaveToWorld ? ERecordType::World : ERecordType::Element, element);
}

bool BaseTagConfig::CheckCreatOption(const Ref<MapUnitElement>& element) const
{
    if (!element || IsCloseEnter || !MapEventHelper::IsReach(TagChecks, element))
        return false;
    return IsDouble ||
           !RecordHelper::LoadRecord(BaseKey(), SaveToWorld ? ERecordType::World : ERecordType::Element, element);
}

// --- Its button ---

std::optional<OptionViewData> BaseTagConfig::GetOption(const Ref<MapUnitElement>& element)
{
    return GetOptionViewData(element);
}

OptionDetailedDes BaseTagConfig::DescribeCheck(EExploreSkill skill, const std::string& against) const
{
    const auto attribute = GetCheckAttribute();
    // Without a skill or an attribute nothing is rolled, and the button gets no text about a
    // check.
    if (skill == EExploreSkill::None && attribute == EHeroAttribute::None)
        return {};
    auto check = Make<SkillContent>();
    check->TrackData.CheckSkill = skill;
    check->TrackData.CheckAttr = attribute;
    check->TrackData.CheckDifficulty = Needed();
    check->IsDouble = RollsAgain();
    check->CanUseLuck = _canUseLuck;
    return GameHelper::GetOptionSkillDes(check, Effort(), against);
}

std::optional<OptionViewData> BaseTagConfig::GetOptionViewData(const Ref<MapUnitElement>& element)
{
    if (!CheckCreatOption(element))
        return std::nullopt;
    OptionViewData button;
    button.OptionName = Localized(IsCustomBtnName ? CustomName : _name);
    button.OptionDes = DescribeCheck(GetCheckSkill());
    if (IsCustomBtnName)
        button.OptionDes.OtherDes = Localized(CustomDes);
    button.IsSkillBtn = GetCheckSkill() != EExploreSkill::None || GetCheckAttribute() != EHeroAttribute::None;
    button.IsDouble = RollsAgain();
    auto map = BattleHelper::MapContent();
    // Under alert the button is still shown, but without a Callback, and the hint replaces the
    // whole description, the author's text included. NegotiationTagConfig recognises this case by
    // the empty Callback.
    if (BanTagType == EBanTagType::Alert && map && map->IsExitAlertRole())
        button.OptionDes = {Localized("event_common_button_banactiontip_01"), "", ""};
    else
        button.Callback = [self = Ref<BaseTagConfig>(this), element] { return self->TagRun(element); };
    return button;
}

RECORD_FIELDS_OF(BaseTagConfig, _baseKey, TagChecks, IsCloseEnter, IsNoAwakeOpen, IsDouble, IsPlot, BanTagType, SaveToWorld,
                 OtherDes, IsCustomBtnName, CustomName, CustomDes)
