#include "battle/dice/UIDicePanel.h"
#include "core/objects/PoolResManager.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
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

template <class... P>
struct Panels
{
    static constexpr int Count = sizeof...(P);
    template <class F>
    static void ForEach(F run)
    {
        (run.template operator()<P>(), ...);
    }
};

// Whatever lives as long as the program. They are made in this order, so that of two with the same sorting order the later
// one covers the other, and closed in it.
using AllPanels =
    Panels<UIGameSetPanel, UIMsgConfirmPanel, UIMsgHintPanel, UILoadingPanel, UIScreenTipPanel, UILoginPanel, UIHallPanel,
           UIRoleChangeInfoTipPanel, UIOptionOperationPanel, UIDetailedTipPanel, UICommonInfoPanel, UINarratorPanel,
           UIStoryTimePanel, UIDevListPanel, UIMapPanel, UIMapEventPanel, UIDicePanel, UICharacterInfoPanel,
           UIClueInfoPanel, UIFollowTipPanel, UIRewardPanel, UIBattleOverPanel, UISetAndTimeCtrlPanel, UIFirstPersonPanel,
           UIVisualExitPanel, UIItemStoragePanel, UIMapViewPanel, UILibraryPanel, UIMapShopPanel, UIModuleClearPanel,
           UISkillDetailsPanel, UICreateCharacterPanel, UISavePanel, UIChooseModulePanel, UIModuleDetailsPanel>;

constexpr double SecondsInAFrame = 0.003;

// A panel that can't be made counts as done: the game starts without it.
template <class P>
Task<> Preload(std::shared_ptr<int> done)
{
    try {
        // With its template there it is made at once, and in this frame.
        auto content = Resources::Load<Template>(P::ResKey);
        co_await P::CreateInstance();
        co_await Until([] { return !P::IsLoad(); });
    } catch (const std::exception& failure) {
        Log::Exception(failure, P::ResKey);
    }
    ++*done;
}

template <class P>
void Close(P& panel)
{
    if constexpr (std::is_void_v<decltype(panel.Close())>)
        panel.Close();
    else
        Forget(panel.Close());
}
void Close(UIMapPanel& panel) { panel.SetActive(false); }
void Close(UIMapViewPanel& panel) { panel.CloseAllMaps(); }
void Close(UINarratorPanel& panel) { panel.CloseForAll(); }
void Close(UIStoryTimePanel& panel) { panel.Close(false); }
void Close(UIFirstPersonPanel& panel) { Forget(panel.ClosePanel()); }
void Close(UILoadingPanel&) {} // the curtain stays as it is

} // namespace

Task<> Launcher::LoadAllUI()
{
    IsLoadOver = false;
    auto done = std::make_shared<int>(0);
    std::vector<Task<> (*)(std::shared_ptr<int>)> preloads;
    AllPanels::ForEach([&]<class P> { preloads.push_back(&Preload<P>); });
    // The settings come first: the others fit themselves to the screen by them.
    co_await preloads[0](done);
    co_await NextFrame();
    for (size_t next = 1; *done < AllPanels::Count;) {
        // As many in a frame as it has room for.
        for (const double start = Clock::Seconds(); next < preloads.size() && Clock::Seconds() - start < SecondsInAFrame;)
            Forget(preloads[next++](done));
        if (auto start = UIGameStartTipPanel::Existing())
            start->SetProgress(ToText(static_cast<float>(*done) / (AllPanels::Count - 1) * 100) + "%");
        co_await EndOfFrame();
    }
    IsLoadOver = true;
    if (auto settings = UIGameSetPanel::Existing())
        settings->ResetValue();
    if (auto root = UIRoot::Existing())
        root->AddOutBoundAdaptate();
}

void Launcher::CloseAllUI()
{
    AllPanels::ForEach([]<class P> {
        try {
            if (auto panel = P::Existing())
                Close(*panel);
        } catch (const std::exception& failure) {
            Log::Exception(failure, P::ResKey); // the others have to close all the same
        }
    });
}

void Launcher::ClearAllUI()
{
    AllPanels::ForEach([]<class P> { P::DestroyInstance(); });
    ClearPools();
}

void Launcher::ClearPools()
{
    if (auto pools = GamePoolManager::Existing())
        pools->ClearPoolCache();
    if (auto pools = PoolResManager::Existing())
        pools->ClearPoolCache();
}
