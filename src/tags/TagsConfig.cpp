/*
 * Turns the tags of a unit into menu buttons, starts those that react to somebody coming near, and
 * finds single ones for scripts. GetOption adds the buttons directly or, with BaseContent, one
 * entry whose callback goes through Enter, which runs the first steps and then opens a menu of its
 * own. Both ways end in GetTagOption, where an unfinished repair displaces the other tags.
 * TriggerTag and ActiveTagRun pay no heed to repairs.
 */
#include "tags/TagsConfig.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "map/people/HeroRoleModel.h"
#include "services/LocalizationManager.h"
#include "story/ShowNarratorOption.h"
#include "tags/OnlyTriggerConfig.h"
#include "tags/RepairTagConfig.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(BaseContentData);
REGISTER_CLASS(TagsConfig);

BaseContentData::BaseContentData() : Opts(Make<ShowNarratorOption>()) {}

// --- What is offered ---

Ref<BaseTagConfig> TagsConfig::CheckTagUse(const Ref<MapUnitElement>& element) const
{
    for (auto& tag : Tags)
        if (tag.Tag == EMapTag::Repair) {
            auto repair = Cast<RepairTagConfig>(tag.Config);
            // A ruined repair is no success either, so it is still returned. Its GetOption then
            // gives no button, and the unit offers nothing from its tags. A Repair entry whose
            // config is missing or of another kind blocks nothing.
            return repair && !repair->CheckRepairIsSuc(element) ? repair : nullptr;
        }
    return nullptr;
}

// The tag must not be null, which the callers check. A tag that returns no option adds nothing.
static void Add(const Ref<BaseTagConfig>& tag, const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options)
{
    if (auto button = tag->GetOption(element))
        options.push_back(std::move(*button));
}

std::vector<OptionViewData> TagsConfig::GetTagOption(const Ref<MapUnitElement>& element)
{
    std::vector<OptionViewData> options;
    if (auto repair = CheckTagUse(element))
        Add(repair, element, options);
    else
        for (auto& tag : Tags)
            if (tag.Config)
                Add(tag.Config, element, options);
    return options;
}

// Takes its references by value, so the tags and the unit stay alive while this is suspended, even
// if the callback that started it is gone.
static Task<> Enter(Ref<TagsConfig> tags, Ref<MapUnitElement> element)
{
    if (auto hero = BattleHelper::MapHero())
        hero->LookAtTarget(element->Trans());
    if (auto first = tags->BaseContent->Opts)
        co_await first->Enter(element, true);
    if (!element)
        co_return;
    auto menu = Make<OperationViewData>();
    // Gathered after the first steps, so whatever those changed already counts for the buttons.
    menu->Options = tags->GetTagOption(element);
    auto panel = UIOptionOperationPanel::Instance();
    if (menu->Options.empty())
        Forget(panel->OfferAgain(element)); // there may be something else to do there
    else
        co_await panel->Open(element, menu, true);
}

void TagsConfig::GetOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options)
{
    if (!BaseContent) {
        auto own = GetTagOption(element);
        std::move(own.begin(), own.end(), std::back_inserter(options));
        return;
    }
    // This entry appears even if no tag has anything to offer; that shows in Enter, once it is
    // pressed.
    auto& entry = options.emplace_back();
    entry.OptionName = Localized(BaseContent->ButtonName);
    entry.Callback = [self = Ref<TagsConfig>(this), element] { return Enter(self, element); };
}

void TagsConfig::GetAwakenOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options)
{
    if (CheckTagUse(element))
        return;
    // A tag has to be awake and still return a button. BaseContent is passed over here, so its
    // steps do not run again.
    for (auto& tag : Tags)
        if (tag.Config && tag.Config->CheckIsAwaken(element))
            Add(tag.Config, element, options);
}

// --- What starts by itself ---

void TagsConfig::TriggerTag(bool isHero, const Ref<MapUnitElement>& element, const Ref<MapUnitElement>& target)
{
    // Asked whenever somebody passes anything: most have no such tag.
    if (std::any_of(Tags.begin(), Tags.end(), [](auto& tag) { return tag.Tag == EMapTag::OnlyTrigger; }))
        Forget(TriggerAll(isHero, element, target));
}

Task<> TagsConfig::TriggerAll(bool isHero, Ref<MapUnitElement> element, Ref<MapUnitElement> target)
{
    // The triggers run one after another, each waiting for the one before. The index and the size
    // read anew hold even if Tags changes during a wait, which an iterator would not survive.
    for (size_t i = 0; i < Tags.size(); ++i)
        if (auto trigger = Cast<OnlyTriggerConfig>(Tags[i].Config); trigger && Tags[i].Tag == EMapTag::OnlyTrigger)
            co_await trigger->TagAreaTrigger(isHero, element, target);
}

Ref<BaseTagConfig> TagsConfig::FindTag(EMapTag type, int32_t index, const std::string& key) const
{
    // Comes first so that Tags[index] below stays within range.
    if (index >= static_cast<int32_t>(Tags.size()))
        return nullptr;
    // The end stands for not found yet, so an empty key leaves the search to type and index. A
    // match by title is taken whatever its type.
    auto found = key.empty() ? Tags.end() : std::ranges::find(Tags, key, &GameTag::TipTitle);
    // With the tags Lock, Steal, Lock and the type Lock, index -1 finds the first, 2 the third,
    // and 1 nothing, because Steal stands there.
    if (found == Tags.end() && index < 0)
        found = std::ranges::find(Tags, type, &GameTag::Tag);
    else if (found == Tags.end() && Tags[index].Tag == type)
        found = Tags.begin() + index;
    return found == Tags.end() ? nullptr : found->Config;
}

Task<> TagsConfig::ActiveTagRun(EMapTag type, Ref<MapUnitElement> element, int32_t index, std::string key)
{
    auto tag = element ? FindTag(type, index, key) : nullptr;
    // Without a unit or a matching tag the caller gets an empty task.
    return tag ? tag->TagRun(element) : Task<>();
}

RECORD_FIELDS_OF(BaseContentData, ButtonName, Opts)

RECORD_FIELDS_OF(GameTag, TipTitle, Tag, Config)

RECORD_FIELDS_OF(TagsConfig, BaseContent, Tags)
