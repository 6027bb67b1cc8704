#include "story/UINarratorPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UINarratorPanel);

Task<> UINarratorPanel::Open(std::string desKey, Ref<Sprite> closeUpSprite, ESpeakerRole overrideSpeaker)
{
    return {};
}

void UINarratorPanel::Close()
{
    IsOpen = false;
}
