/*
 * Registers UIPromptPanel, so that it can be found as a class.
 */
#include "ui/UIPromptPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIPromptPanel);
