#include "battle/dice/UIDicePanel.h"
#include "core/objects/PoolResManager.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Log.h"
#include "story/UIChooseModulePanel.h"
#include "story/UIModuleClearPanel.h"
#include "story/UIModuleDetailsPanel.h"
#include "story/UINarratorPanel.h"
#include "story/UIStoryTimePanel.h"
#include "ui/UIRoot.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui/messages/UIGameStartTipPanel.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/settings/UIDevListPanel.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/hud/UIFollowTipPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/hud/UIVisualExitPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/items/UIRewardPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

// What the launcher does with every panel there is.

namespace {

// A panel that can't be made counts as done: the game starts without it. Each waits for its turn, or all would be made in
// one long frame.
template <class P>
Task<> Preload(std::shared_ptr<int> done, int turn)
{
    for (int frame = 0; frame < turn; ++frame)
        co_await NextFrame();
    try {
        co_await P::CreateInstance();
        co_await Until([] { return !P::IsLoad(); });
    } catch (const std::exception& failure) {
        Log::Exception(failure, P::ResKey);
    }
    ++*done;
}

template <class... P>
void PreloadAll(const std::shared_ptr<int>& done)
{
    constexpr int inAFrame = 2;
    int place = 0;
    (Forget(Preload<P>(done, place++ / inAFrame)), ...);
}

template <class P, class F>
void IfThere(F close)
{
    if (!P::HasInstance())
        return;
    try {
        close(*P::Instance());
    } catch (const std::exception& failure) {
        Log::Exception(failure, P::ResKey); // the others have to close all the same
    }
}

template <class... P>
void CloseAll()
{
    auto close = [](auto& panel) {
        if constexpr (std::is_void_v<decltype(panel.Close())>)
            panel.Close();
        else
            Forget(panel.Close());
    };
    (IfThere<P>(close), ...);
}

} // namespace

Task<> Launcher::LoadAllUI()
{
    IsLoadOver = false;
    auto done = std::make_shared<int>(0);
    co_await Preload<UIGameSetPanel>(done, 0);
    PreloadAll<UIMsgConfirmPanel, UIMsgHintPanel, UILoadingPanel, UIScreenTipPanel, UILoginPanel, UIHallPanel,
               UIRoleChangeInfoTipPanel, UIOptionOperationPanel, UIDetailedTipPanel, UICommonInfoPanel, UINarratorPanel,
               UIStoryTimePanel, UIDevListPanel, UIMapPanel, UIMapEventPanel, UIDicePanel, UICharacterInfoPanel,
               UIClueInfoPanel, UIFollowTipPanel, UIRewardPanel, UIBattleOverPanel, UISetAndTimeCtrlPanel,
               UIFirstPersonPanel, UIVisualExitPanel, UIItemStoragePanel, UIMapViewPanel, UILibraryPanel, UIMapShopPanel,
               UIModuleClearPanel, UISkillDetailsPanel, UICreateCharacterPanel, UISavePanel, UIChooseModulePanel,
               UIModuleDetailsPanel>(done);
    constexpr int others = 34;
    while (*done < 1 + others) {
        if (UIGameStartTipPanel::HasInstance())
            UIGameStartTipPanel::Instance()->SetProgress(ToText(static_cast<float>(*done) / others * 100) + "%");
        co_await EndOfFrame();
    }
    IsLoadOver = true;
    if (UIGameSetPanel::HasInstance())
        UIGameSetPanel::Instance()->ResetValue();
    if (UIRoot::HasInstance())
        UIRoot::Instance()->AddOutBoundAdaptate();
}

void Launcher::CloseAllUI()
{
    CloseAll<UILoginPanel, UIHallPanel>();
    IfThere<UIMapPanel>([](auto& panel) { panel.SetActive(false); });
    CloseAll<UICommonInfoPanel, UICharacterInfoPanel, UIClueInfoPanel, UIFollowTipPanel, UIRewardPanel,
             UIBattleOverPanel, UIVisualExitPanel, UIMsgConfirmPanel, UIMsgHintPanel, UIGameSetPanel,
             UISetAndTimeCtrlPanel, UIDicePanel, UIItemStoragePanel>();
    IfThere<UIMapViewPanel>([](auto& panel) { panel.CloseAllMaps(); });
    CloseAll<UIOptionOperationPanel, UIDetailedTipPanel, UILibraryPanel, UIRoleChangeInfoTipPanel, UIMapShopPanel,
             UISavePanel, UIModuleClearPanel, UIChooseModulePanel, UISkillDetailsPanel, UICreateCharacterPanel,
             UINarratorPanel>();
    IfThere<UIStoryTimePanel>([](auto& panel) { panel.Close(false); });
    CloseAll<UIDevListPanel>();
    IfThere<UIFirstPersonPanel>([](auto& panel) { Forget(panel.ClosePanel()); });
    CloseAll<UIMapEventPanel, UIScreenTipPanel, UIModuleDetailsPanel>();
}

template <class... P>
static void DestroyAll()
{
    (P::DestroyInstance(), ...);
}

void Launcher::ClearAllUI()
{
    DestroyAll<UILoginPanel, UIHallPanel, UIMapPanel, UIMapEventPanel, UICharacterInfoPanel, UIClueInfoPanel,
               UIFollowTipPanel, UIRewardPanel, UIBattleOverPanel, UIFirstPersonPanel, UIMsgConfirmPanel, UIMsgHintPanel,
               UILoadingPanel, UIScreenTipPanel, UIGameSetPanel, UISetAndTimeCtrlPanel, UIVisualExitPanel,
               UIItemStoragePanel, UIMapViewPanel, UIDetailedTipPanel, UILibraryPanel, UIRoleChangeInfoTipPanel,
               UIMapShopPanel, UISavePanel, UICommonInfoPanel, UIModuleClearPanel, UISkillDetailsPanel,
               UICreateCharacterPanel, UINarratorPanel, UIStoryTimePanel, UIDevListPanel, UIModuleDetailsPanel,
               UIChooseModulePanel>();
    ClearPools();
}

void Launcher::ClearPools()
{
    if (GamePoolManager::HasInstance())
        GamePoolManager::Instance()->ClearPoolCache();
    if (PoolResManager::HasInstance())
        PoolResManager::Instance()->ClearPoolCache();
}
