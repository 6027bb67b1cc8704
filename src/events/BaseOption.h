#pragma once

#include "events/IOptionFunction.h"

class BaseRoleModel;

// Every step derives from this and tells in Run what it does. Steps are shared by all who use their asset, and one may
// run in two lists at once: Run keeps what it works with in locals and changes no field.
class BaseOption : public IOptionFunction
{
public:
    // A failure inside the step is logged, and the list it stands in goes on.
    Task<> Enter(Ref<MapUnitElement> element, bool isBlock) override;
    virtual Task<> Run(Ref<MapUnitElement>) { return {}; }
    // Whether a button that leads to this step is worth showing.
    virtual bool CheckEnter(const Ref<MapUnitElement>&) { return true; }

    // What saved records know the step by: the authored key, or else its lasting number.
    std::string GetKey() override;
    // The hero for an empty key, else the NPC of that key.
    static Ref<BaseRoleModel> GetRole(const std::string& npcKey);

    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }

private:
    std::string _baseKey;
};
