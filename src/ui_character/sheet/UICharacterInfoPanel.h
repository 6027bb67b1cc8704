#pragma once

#include "core/objects/PrefabSingleton.h"
#include "ui_explore/Kinds.h"

class BattleRole;
class HeroRoleData;
class ItemData;
class NpcRoleModel;
class RoleData;
class RoleModel;

// Everything about one role: what he is, wears and carries.
class UICharacterInfoPanel : public PrefabSingleton<UICharacterInfoPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICharacterInfoPanel/UICharacterInfoPanel";

    // Which hand takes the next weapon when both are full.
    inline static int32_t _index = 0;

    bool IsOpen = false;
    // Whom it shows; in the hall nobody else owns him.
    Ref<BattleRole> DisplayRole;
    // The figure that it shows.
    Weak<RoleModel> Model;

    virtual void Open(const Ref<NpcRoleModel>& model);
    virtual void Open(const Ref<HeroRoleData>& data, MainPageType type, bool isEnter, bool isFromLib);
    virtual void Close();
    // After any change of the role; nothing while it is closed.
    virtual void FreshData();
    virtual void FreshRoleMessage(const Ref<RoleData>& data);
    virtual void UpdateCurrentItemShow(const Ref<ItemData>& item);
};
