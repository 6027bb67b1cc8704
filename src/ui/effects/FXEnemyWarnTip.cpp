/*
 * Binds the warning's sprite renderer to the child object named Sprite_Render.
 */
#include "ui/effects/FXEnemyWarnTip.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(FXEnemyWarnTip);

void FXEnemyWarnTip::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Sprite_Render", Sprite_Render);
}
