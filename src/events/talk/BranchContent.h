#pragma once

#include "engine/draw/Sprite.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "services/Kinds.h"

#include <vector>

class OperationViewData;
class SkillContent;

// One choice under a page of a dialogue.
class OptionData final : public Object
{
public:
    std::vector<Ref<BaseBranchCheck>> Checks;
    std::string Description;
    std::string OptionTip;
    std::vector<Ref<IOptionFunction>> Funcs;

    void Describe(Fields& f) override;
};

class BranchContent;

// A page of a dialogue: texts one after another, then choices.
class ShowContent final : public Object
{
public:
    std::vector<std::string> ShowStrs;
    Ref<Sprite> TrackImage;
    bool IsScreenTextShow = false;
    std::vector<Ref<BaseOption>> TriggerContents;
    // The dialogue ends with this page, and ConfirmFuncs run.
    bool IsConfirmClose = false;
    bool IsUseSelectTab = false;
    std::vector<Ref<SkillContent>> Skills;
    std::vector<Ref<OptionData>> Options = std::vector<Ref<OptionData>>(2);
    std::vector<Ref<BaseOption>> ConfirmFuncs;
    // A page without one also follows the page before it by itself.
    std::string Id;
    static constexpr const char* Nobody = "-"; // as OverrideName: the page is told, and has no speaker
    std::string OverrideName;
    std::string OverrideCharaSprite;
    ESpeakerRole OverrideSpeaker = ESpeakerRole::None;

    Ref<OperationViewData> GetOptions(const Ref<BranchContent>& branch, const Ref<MapUnitElement>& element);
    void Describe(Fields& f) override;
};

// A dialogue.
class BranchContent final : public Object
{
public:
    bool IsUseOrginSelect = false;
    bool IsNoMoveCamera = false;
    std::vector<Ref<IBranchCheck>> Checks;
    std::string Name;
    bool IsUseRealScene = false;
    ESpeakerRole Speaker = ESpeakerRole::None;
    Ref<Sprite> CharaSprite;
    std::string CharaObj;
    std::string SceneSprite;
    std::string SceneBgObj;
    std::vector<Ref<ShowContent>> Contents;

    bool Check(const Ref<MapUnitElement>& element) const;
    // The page that follows this one by itself, or none.
    Ref<ShowContent> PageAfter(const Ref<ShowContent>& page) const;
    void Describe(Fields& f) override;
};

class ShowContentOption final : public BaseOption
{
public:
    Ref<BranchContent> Data;

    Task<> Run(Ref<MapUnitElement> element) override;
    void Describe(Fields& f) override;
};

// Turns the open dialogue to the page of this id.
class SwitchContentOption final : public BaseOption
{
public:
    std::string TargetId;

    Task<> Run(Ref<MapUnitElement> element) override;
    void Describe(Fields& f) override;
};
