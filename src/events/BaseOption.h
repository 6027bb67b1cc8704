#pragma once

#include "engine/data/Classes.h"
#include "events/IOptionFunction.h"

class BaseRoleModel;

// Every step derives from this and tells in Run what it does. Steps are shared by all who use their asset, and one may
// run in two lists at once: Run keeps what it works with in locals and changes no field.
//
// A family of steps is one source file in the folder of what they do, and a new one needs no more than this there:
//
//     class DelayOption final : public BaseOption
//     {
//         float Duration = 0;
//         FIELDS(BaseOption, Duration)
//
//         Task<> Run(Ref<MapUnitElement>) override { co_await Seconds(Duration); }
//     };
//     REGISTER_CLASS(DelayOption);
//
// Nearly every step wants two headers: this one, and core/helpers/BattleHelper.h for the hero, the map and the world's record.
// Only a step that other code makes as well has a header. Conditions are written likewise, from BaseBranchCheck.
class BaseOption : public IOptionFunction
{
public:
    // A failure inside the step is logged, and the list it stands in goes on.
    Task<> Enter(Ref<MapUnitElement> element, bool isBlock) override;
    Task<> Run(Ref<MapUnitElement>) override { return {}; }
    // Whether a button that leads to this step is worth showing.
    virtual bool CheckEnter(const Ref<MapUnitElement>&) { return true; }
    // Whoever goes on from before it has lost nothing.
    virtual bool IsOnlyTalk() const { return false; }

    // What saved records know the step by: the authored key, or else its lasting number.
    std::string GetKey() override;
    // The hero for an empty key, else the NPC of that key.
    static Ref<BaseRoleModel> GetRole(const std::string& npcKey);

    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }

protected:
    // Whoever has died leaves the scripts of all that he met behind.
    static bool GoesOn(const Ref<MapUnitElement>& element);

private:
    std::string _baseKey;
};
