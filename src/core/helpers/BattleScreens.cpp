#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "story/UINarratorPanel.h"
#include "story/UIStoryTimePanel.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"

// Menus that belong to walking about, as the options of what is near, are none of them.
bool BattleHelper::IsScreenOpen()
{
    return IsAnyOpen<UICharacterInfoPanel, UIClueInfoPanel, UISavePanel, UILoadingPanel, UIMsgHintPanel, UIMapEventPanel,
                     UIDicePanel, UINarratorPanel, UIRoleChangeInfoTipPanel, UIItemStoragePanel, UIStoryTimePanel>();
}
