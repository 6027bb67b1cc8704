#pragma once

#include "engine/data/Classes.h"
#include "events/IOptionFunction.h"

// Every condition derives from this and tells in IsReach whether it holds.
class BaseBranchCheck : public IBranchCheck
{
public:
    bool IsReach(const Ref<MapUnitElement>&) override { return true; }
    std::string GetKey() override;

    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }

private:
    std::string _key;
};
