/*
 * A press on the owner makes the dialogue panel say the line for the hall's present state. Nothing
 * is said while the choice of modules is open or while there is no dialogue panel.
 */
#include "ui/hall/HallNpcTrigger.h"

#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "services/InputListenerManager.h"
#include "story/UIChooseModulePanel.h"
#include "ui/hall/UIHallNpcDialogPanel.h"

REGISTER_CLASS(HallNpcTrigger);

static void Speak()
{
    const bool isBusy = IsAnyOpen<UIChooseModulePanel>();
    if (auto panel = UIHallNpcDialogPanel::Existing(); !isBusy && panel)
        panel->Run(HallWorld::Instance()->HallEnviorment);
}

void HallNpcTrigger::OnStarted()
{
    InputListenerManager::RegisterInputEvent(Owner(), {.PressCallBack = &Speak}, InputListenerManager::UI);
}

void HallNpcTrigger::OnDestroyed() { InputListenerManager::UnInputRegister(Owner()); }
