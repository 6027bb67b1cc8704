/*
 * Answers two questions from the state of the interface panels: is the investigator held up, and
 * does something wait for a tap. The two lists overlap without being equal, so a new panel has to
 * be judged for each.
 */
#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "story/UINarratorPanel.h"
#include "story/UIStoryTimePanel.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/items/UIRewardPanel.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

// For panels that can exist without being open, so their state is asked too. The test is a plain
// function pointer, so lambdas passed here can't capture anything.
template <class P>
static bool Is(bool (*asks)(const P&))
{
    return P::HasInstance() && asks(*P::Existing());
}

// Menus that belong to walking about, as the options of what is near, are none of them.
bool BattleHelper::IsScreenOpen()
{
    return IsAnyOpen<UILoadingPanel, UIMsgHintPanel, UIMapEventPanel, UIDicePanel, UINarratorPanel,
                     UIRoleChangeInfoTipPanel, UIItemStoragePanel, UIStoryTimePanel>() ||
           Is<UIMsgConfirmPanel>([](auto& panel) { return panel.IsOpen(); });
}

bool BattleHelper::IsAsking()
{
    // UILoadingPanel counts only in IsScreenOpen; options, running tips, rewards and dialogue
    // boxes count only here.
    return IsAnyOpen<UIMsgHintPanel, UIMapEventPanel, UIOptionOperationPanel, UIDicePanel, UINarratorPanel,
                     UIItemStoragePanel, UIStoryTimePanel, UIRoleChangeInfoTipPanel>() ||
           Is<UIScreenTipPanel>([](auto& panel) { return panel.IsRun; }) ||
           Is<UIMsgConfirmPanel>([](auto& panel) { return panel.IsOpen(); }) ||
           Is<UIRewardPanel>([](auto& panel) { return panel.IsOpen(); }) || UIDialogBoxElement::IsAnyAsking();
}
