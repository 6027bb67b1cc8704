#pragma once

#include "core/objects/ResManager.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "tests/Panels.h"
#include "tests/battle/LoadedDice.h"
#include "tests/model/Investigator.h"
#include "tests/model/ReadTips.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"

// Remembers what the player was told.
class Messages final : public UIMsgConfirmPanel
{
public:
    Task<> Show(std::string text) override
    {
        Shown.push_back(text);
        return {};
    }
    std::vector<std::string> Shown;
};

// An investigator among things that the test describes row by row.
class Things : public Investigator
{
protected:
    Things()
    {
        Owner = BattleHelper::HeroInfo();
        Hero->Role = Owner;
        Hero->Weapons.resize(2);
        for (auto id : {EHeroAttribute::STR, EHeroAttribute::DEX})
            Hero->Attribute.SetValue(id, 50);
        StandIn<ReadTips>();
    }

    ItemResFactory& Factory() { return *ResManager::Instance()->BattleItemFactory; }
    template <class F>
    void Describe(int32_t id, F fill)
    {
        auto row = Make<sheets::ItemWeaponSheet>();
        row->ID = id;
        fill(*row);
        Factory().RefreshCard(row);
    }
    // In the investigator's bag.
    Ref<ItemData> Give(int32_t id)
    {
        auto item = Factory().GetData(id);
        Finish(Hero->AddItem(item, ""));
        return item;
    }
    int32_t Strength() const { return Hero->Attribute.STR(); }
    // In how many places of a role it lies: it should be one, or none once it is gone.
    static int Places(const RoleData& role, const Ref<ItemData>& item)
    {
        int places = role.HoldWeapon == item;
        for (auto* list : {&role.BagItems, &role.Equips, &role.Weapons})
            places += static_cast<int>(std::count(list->begin(), list->end(), item));
        return places;
    }

    Ref<BattleRole> Owner;
};
