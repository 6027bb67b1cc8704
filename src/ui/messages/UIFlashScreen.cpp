/*
 * Switches its object on for a set time, or returns at once when the game's channel is a different
 * one.
 */
#include "ui/messages/UIFlashScreen.h"

#include "engine/data/Classes.h"
#include "services/SDKManager.h"

REGISTER_CLASS(UIFlashScreen);

Task<> UIFlashScreen::Show()
{
    if (Type != ChannelType::None && Type != SDKManager::Instance()->CurChannel)
        co_return;
    Owner()->SetActive(true);
    co_await Seconds(Duartion);
    Owner()->SetActive(false);
}

FIELDS_OF(UIFlashScreen, Component, Type, Duartion)
