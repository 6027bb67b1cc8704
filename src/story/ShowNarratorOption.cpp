#include "story/ShowNarratorOption.h"

#include "engine/data/Fields.h"
#include "story/UINarratorPanel.h"

REGISTER_CLASS(ShowNarratorOption);

Task<> ShowNarratorOption::Run(Ref<MapUnitElement>)
{
    return UINarratorPanel::Instance()->Open(DesKey, ShowSprite, IsOverrideSpeeker);
}

void ShowNarratorOption::Describe(Fields& f)
{
    BaseOption::Describe(f);
    f("IsOverrideSpeeker", IsOverrideSpeeker);
    f("DesKey", DesKey);
    f("ShowSprite", ShowSprite);
}
