#include "ui_character/sheet/UICharacterInfoPanel.h"

#include "battle/roles/BattleRole.h"
#include "engine/data/Classes.h"
#include "ui_character/UILibraryPanel.h"

REGISTER_CLASS(UICharacterInfoPanel);

void UICharacterInfoPanel::Open(const Ref<NpcRoleModel>& model) {}
void UICharacterInfoPanel::Open(const Ref<HeroRoleData>& data, MainPageType type, bool isEnter, bool isFromLib)
{
    if (isFromLib && UILibraryPanel::HasInstance())
        Forget(UILibraryPanel::Instance()->ComeBack(UILibraryPanel::Instance()->IsEnterSaveData));
}

void UICharacterInfoPanel::Close()
{
    IsOpen = false;
}

void UICharacterInfoPanel::FreshData() {}
void UICharacterInfoPanel::FreshRoleMessage(const Ref<RoleData>& data) {}
void UICharacterInfoPanel::UpdateCurrentItemShow(const Ref<ItemData>& item) {}
