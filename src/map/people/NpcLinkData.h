#pragma once

#include "engine/data/Template.h"
#include "events/Kinds.h"
#include "map/Kinds.h"

class BaseBranchCheck;
class BaseOption;
class ItemData;
class LevelRoleAIConfig;
class RoleModel;
class SkillContent;
class TagsConfig;
class TriggerEvent;

// What an NPC has to say and do.
class NPCModelData final : public DataAsset
{
public:
    NPCModelData();

    TransPosData PosData; // where the hero stands to talk to him
    Ref<TagsConfig> NpcTags;
    std::vector<Ref<TriggerEvent>> Triggers;
    std::string ClickEventName;
    std::string ClickEventDes;
    std::vector<Ref<BaseBranchCheck>> ClickChecks;
    std::vector<Ref<BaseOption>> ImmediateOpts;
    std::vector<Ref<SkillContent>> Skills;

    const std::string& Key() const { return _key; }
    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;

private:
    std::string _key;
};

// Who stands there, and as what.
class NpcLinkData final : public Object
{
public:
    Ref<Template> Model;
    std::string RoleKey;
    std::string OverrideName;
    ENpcType Type = ENpcType::None;
    bool IsDialogNoLookHero = false;
    ERoleDir OriginDir = ERoleDir::Left;
    int32_t RoleConfigId = 0;
    std::vector<Ref<ItemData>> Items;
    Ref<LevelRoleAIConfig> AIConifg;
    Ref<NPCModelData> ModelData;

    // None without a template, or with one that is nobody.
    Ref<RoleModel> CreateModel(const Ref<SceneObject>& parent) const;

    void Describe(Fields& f) override;
};
