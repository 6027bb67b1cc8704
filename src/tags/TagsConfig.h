#pragma once

#include "core/helpers/OperationViewData.h"
#include "tags/Kinds.h"

class BaseOption;
class BaseTagConfig;
class MapUnitElement;

// Stands before the tags of a unit: one button, and what it runs before they are offered.
class BaseContentData final : public Object
{
public:
    BaseContentData();

    std::string ButtonName = "common_tags_name_chakan";
    Ref<BaseOption> Opts;

    void Describe(Fields& f) override;
};

struct GameTag
{
    std::string TipTitle; // by which scripts find it
    EMapTag Tag = EMapTag::None;
    Ref<BaseTagConfig> Config;

    void Describe(Fields& f);
};

// What can be done with a unit beyond its own script: it can be stolen from, talked to, broken open.
//
// Whoever has something to mend offers nothing else until that is done. Only the first thing to mend counts.
class TagsConfig final : public Object
{
public:
    Ref<BaseContentData> BaseContent;
    std::vector<GameTag> Tags;

    // Add the buttons of the tags to a menu: all that are offered, or those that are left after one was used.
    void GetOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
    void GetAwakenOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
    std::vector<OptionViewData> GetTagOption(const Ref<MapUnitElement>& element);
    // Somebody touches the unit.
    void TriggerTag(bool isHero, const Ref<MapUnitElement>& element, const Ref<MapUnitElement>& target);
    // For scripts, whether it is offered or not: the tag with this title; else the first of the type, or the one at the
    // position if it is of the type.
    Ref<BaseTagConfig> FindTag(EMapTag type, int32_t index, const std::string& key) const;
    Task<> ActiveTagRun(EMapTag type, Ref<MapUnitElement> element, int32_t index, std::string key);

    void Describe(Fields& f) override;

private:
    // What has to be mended first; none if nothing has.
    Ref<BaseTagConfig> CheckTagUse(const Ref<MapUnitElement>& element) const;
    Task<> TriggerAll(bool isHero, Ref<MapUnitElement> element, Ref<MapUnitElement> target);
};
