/*
 * Hands text key, picture and speaker to the narrator panel and returns the panel's task for the
 * caller to await.
 */
#include "story/ShowNarratorOption.h"

#include "engine/data/Fields.h"
#include "story/UINarratorPanel.h"

REGISTER_CLASS(ShowNarratorOption);

Task<> ShowNarratorOption::Run(Ref<MapUnitElement>)
{
    return UINarratorPanel::Instance()->Open(DesKey, ShowSprite, IsOverrideSpeeker);
}

FIELDS_OF(ShowNarratorOption, BaseOption, IsOverrideSpeeker, DesKey, ShowSprite)
