/*
 * Places two kinds of marks in the world and picks their picture. Both need ImageSwitch_Obj bound
 * by Describe before they are refreshed.
 */
#include "ui/effects/FXMarks.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "ui/widgets/UIImageSwitch.h"

REGISTER_CLASS(FXCharaMoveTip);
REGISTER_CLASS(FXSelectTip);

void FXCharaMoveTip::FreshRender(Vec3 pos, bool canMove)
{
    Pos = pos;
    Trans()->SetPosition(pos);
    // Picture 0 means he can stand there, picture 1 that he cannot.
    ImageSwitch_Obj->SetImage(canMove ? 0 : 1);
}

void FXCharaMoveTip::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Anim_Content/ImageSwitch_Obj", ImageSwitch_Obj);
}

void FXSelectTip::FreshTip(Vec3 pos)
{
    // It appears anew, with its movement.
    Owner()->SetActive(false);
    // Only going from inactive to active starts the movement again.
    Owner()->SetActive(true);
    Trans()->SetPosition(pos);
    ImageSwitch_Obj->SetImage(0);
}

void FXSelectTip::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("ImageSwitch_Obj", ImageSwitch_Obj);
}
