#pragma once

#include "engine/base/OrderedMap.h"
#include "events/BaseOption.h"
#include "map/people/BaseAI.h"
#include "services/Kinds.h"

class SpecialityData;

// What an NPC keeps when his stage begins anew.
struct NpcRetraceData
{
    std::string Key;
    std::string RoomKey;
    Vec3 Rot, Pos;
    bool IsActive = true;
    int32_t San = 0;
    OrderedMap<int32_t, std::vector<Ref<SpecialityData>>> Specialities;
    std::vector<std::string> RecordSigns;
};

// Somebody who wakes up when the hero comes near his rooms.
class TownsendNpc : public BaseAI
{
public:
    bool IsMonster = false;
    // Where the hero's arrival means something to him.
    std::vector<std::string> TriggerActionRooms;

    Task<> Reset(NpcRetraceData retraceData);

    void Describe(Fields& f) override;

protected:
    // Of what the whole story remembers.
    bool CheckWorldKey(const std::string& key) const;
    // The nearest one alive in his room.
    Ref<NpcRoleModel> GetNearNpcs(bool isMonster) const;
    bool IsHeroInMyRoom() const;
    bool IsConcerned() const;
    // His round, if the hero is there to see it; else one room further. Not out of the one that the hero has just left.
    Task<> Wander();
    Task<> NextRoom();
    // In his room, unless he is busy with the hero or on his round already.
    void KeepPatrolling();
};

// Goes his rounds until something lures him away.
class RoleAI_NormalMonster final : public TownsendNpc
{
public:
    std::string RS_Attract; // what is written down when it does
    Ref<BaseOption> Opt_Attract;

    void Describe(Fields& f) override;

protected:
    Task<> ActionSign() override;
    Task<> ActionEnterRoom() override;
    void ActionUpdate() override;
};

class RoleAI_Ryan_Enemy final : public TownsendNpc
{
protected:
    Task<> ActionEnterRoom() override;
    void ActionUpdate() override { KeepPatrolling(); }
};

// Clears each room of monsters before he goes on.
class RoleAI_Ryan_Npc final : public TownsendNpc
{
protected:
    Task<> ActionEnterRoom() override;

private:
    Task<> _KillMonster();
};

// The two have a talk: Wender begins it, once, when the first record is written. Horn comes later if the second one is
// still missing.
class RoleAI_Horn final : public TownsendNpc
{
public:
    std::vector<Ref<BaseOption>> EnterWende_Opt, EnterTalk_Opt, EntryWende_Opt;

    void Describe(Fields& f) override;
};

class RoleAI_Wender final : public TownsendNpc
{
public:
    std::string RS_First, RS_HornCome;
    std::vector<Ref<BaseOption>> Talk_Opt, TalkEnd_Opt;

    Task<> EnterFirstTalkPlot();
    Task<> EnterHornComePlot();
    Task<> EnterTalkEndPlot();

    void Describe(Fields& f) override;

protected:
    Task<> ActionSign() override;

private:
    bool _EnterFirstTalk = false;
};

// Has a music of his own. Whoever meets him hears it, also after a load.
class RoleAI_Ronald final : public BaseAI
{
public:
    RoleAI_Ronald() { TriggerEnterRoom(); }

    AudioClipData BGM;

    void Describe(Fields& f) override;

protected:
    Task<> ActionEnterRoom() override;
};

class RoleAI_GhoulHeadmaster final : public BaseAI
{
};

// Gives somebody another behaviour. All who get this one share it.
class SetNpcAI final : public BaseOption
{
public:
    std::string NpcKey;
    Ref<LevelRoleAIConfig> AIConfig;

    Task<> Run(Ref<MapUnitElement> element) override;
    void Describe(Fields& f) override;
};
