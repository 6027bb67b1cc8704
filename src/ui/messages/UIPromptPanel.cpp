/*
 * Registers the panel's class by name and adds no behaviour.
 */
#include "ui/messages/UIPromptPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIPromptPanel);
