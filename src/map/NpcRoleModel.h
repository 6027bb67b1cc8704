/*
 * Builds an NPC in three layers. NPCModelData holds what can happen with him, NpcLinkData joins
 * such data to a model template and a role key, and NpcRoleModel is the one on the map, with his
 * running role and AI beside the link data.
 */
#pragma once

#include "engine/data/Template.h"
#include "events/Kinds.h"
#include "map/BaseRoleModel.h"

class BaseAI;
class BaseBranchCheck;
class BaseOption;
class BattleNpcRole;
class ItemData;
class NpcRoleData;
class SkillContent;
class TagsConfig;
class TriggerEvent;

// What an NPC has to say and do.
class NPCModelData final : public DataAsset
{
public:
    NPCModelData();

    TransPosData PosData;
    Ref<TagsConfig> NpcTags;
    std::vector<Ref<TriggerEvent>> Triggers;
    std::string ClickEventName;
    std::string ClickEventDes;
    std::vector<Ref<BaseBranchCheck>> ClickChecks;
    std::vector<Ref<BaseOption>> ImmediateOpts;
    std::vector<Ref<SkillContent>> Skills;

    const std::string& Key() const { return _key; }
    void Describe(Fields& f) override;

private:
    // Private and read through Key(); of the code here only Describe can fill it.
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
    Ref<NPCModelData> ModelData;

    void Describe(Fields& f) override;
};

class NpcRoleModel final : public BaseRoleModel
{
public:
    // May be null; NpcData() and Reload() both check for that.
    Ref<BattleNpcRole> Role;
    // Starts as Npc, while NpcLinkData::Type starts as None.
    ENpcType NpcType = ENpcType::Npc;
    Ref<NpcLinkData> LinkData;
    Ref<BaseAI> AI;

    Ref<NpcRoleData> NpcData() const;
    void Reload() override;

    void Describe(Fields& f) override;
};
