#pragma once

#include "model/roles/HeroRoleData.h"
#include "model/saves/PlayerSaveRecord.h"

// An investigator's card in the library: who he is, and what became of him in each story.
class RoleLibraryData final : public Object
{
public:
    // Empty, with a key that no other card has.
    RoleLibraryData();

    // The story that brings this investigator; 0 for one whom the player made, who may enter any.
    int32_t BelongKey = 0;
    int32_t Id = 0;
    // Names the folders of his saves.
    std::string SaveKey;
    // The story that he entered last.
    int32_t InModuleId = 0;
    Ref<PlayerSaveRecord> SaveRecord;
    std::vector<int32_t> Fails;
    std::vector<int32_t> Experience;
    Ref<HeroRoleData> BaseData;

    void Describe(Fields& f) override;
};
