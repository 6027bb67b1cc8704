#pragma once

#include "battle/Kinds.h"
#include "core/helpers/OperationViewData.h"
#include "events/BaseBranchCheck.h"
#include "model/Kinds.h"
#include "tags/Kinds.h"

#include <optional>

class BaseTagConfig;
class Camera;
class GameWorld;
class MapUnitElement;

// While one of these lives, a tag plays its scene, if it is one that does: the player has no control, and the map shows
// nobody's states. It ends with the flow that holds it, however that ends. Never keep it while a menu waits for him.
class PlotScene
{
public:
    explicit PlotScene(const BaseTagConfig& tag);
    ~PlotScene();
    PlotScene(const PlotScene&) = delete;

private:
    std::string _key;
    Weak<GameWorld> _world;
    Weak<Camera> _camera;
};

// One thing that the investigator can do with a unit of the map. Each family of tags is a class, and tells in Use what
// happens:
//
//     class TouchTriggerConfig final : public BaseTagConfig
//     {
//         std::vector<Ref<BaseOption>> Opts;
//         FIELDS(BaseTagConfig, Opts)
//
//         TouchTriggerConfig() : BaseTagConfig("common_tags_name_trigger") {}
//         Task<EMenu> Use(Ref<MapUnitElement> element) override { ... }
//     };
//
// Configs are shared by all who use their asset, so a use changes no field.
class BaseTagConfig : public Object
{
public:
    std::vector<Ref<BaseBranchCheck>> TagChecks;
    bool IsCloseEnter = false;  // never offered
    bool IsNoAwakeOpen = false; // the menu stays shut afterwards
    bool IsDouble = false;      // can be used again and again
    bool IsPlot = false;        // plays a scene
    EBanTagType BanTagType = EBanTagType::None;
    bool SaveToWorld = false; // used once is used everywhere
    std::string OtherDes;     // for authors
    bool IsCustomBtnName = false;
    std::string CustomName, CustomDes;

    // The whole use, from the first step to the menu of what is left. A use counts as soon as it has begun.
    Task<> TagRun(Ref<MapUnitElement> element);
    // Its button; none if it isn't offered now.
    virtual std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element);
    // Whether it may be offered again after a tag was used.
    virtual bool CheckIsAwaken(const Ref<MapUnitElement>& element) { return CheckCreatOption(element); }
    // The skill that is rolled on, or the attribute in its place.
    virtual EExploreSkill GetCheckSkill() const { return _skill; }
    virtual EHeroAttribute GetCheckAttribute() const { return EHeroAttribute::None; }
    const char* GetTagActionName() const { return _name; }
    bool CanUseLuckRunTag() const { return _canUseLuck; }

    // Whether the unit has it and it isn't used up.
    bool CheckCreatOption(const Ref<MapUnitElement>& element) const;
    // The menu again, with what is left to do.
    virtual Task<> TagOver(Ref<MapUnitElement> element);
    // What saves know it by; and its use.
    std::string RecordKey() const;
    std::string BaseKey() const { return RecordKey() + "_TagRecord"; }

    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }

protected:
    // Whether the menu comes again afterwards. Usually the author says so. After a try that decided nothing it is as before.
    enum class EMenu { AsAuthored, Never, AsBefore };

    explicit BaseTagConfig(const char* name = "", EExploreSkill skill = EExploreSkill::None, bool canUseLuck = false)
        : _name(name), _skill(skill), _canUseLuck(canUseLuck)
    {
    }

    // What happens before it counts as used. False: it can't be done now.
    virtual Task<bool> Prepare(Ref<MapUnitElement>);
    virtual Task<EMenu> Use(Ref<MapUnitElement> element) = 0;
    virtual void SaveUseRecord(const Ref<MapUnitElement>& element);

    // Whether the investigator still has to do with it.
    static bool IsThere(const Ref<MapUnitElement>& element);
    // Whether a failed try can be made good by another one.
    virtual bool RollsAgain() const { return IsDouble; }
    // What a try takes of his strength.
    virtual int32_t Effort() const { return 0; }
    // What the dice have to show at least.
    virtual EDiceResult Needed() const { return EDiceResult::Success; }
    static Task<> OpenMenu(Ref<MapUnitElement> element);

    std::optional<OptionViewData> GetOptionViewData(const Ref<MapUnitElement>& element);
    // What the menu tells about a check on this skill.
    OptionDetailedDes DescribeCheck(EExploreSkill skill, const std::string& against = "") const;

private:
    std::string _baseKey;
    const char* _name; // of the button
    EExploreSkill _skill;
    bool _canUseLuck;
};
