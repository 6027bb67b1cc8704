/*
 * Picks a room's music by testing its conditions in list order for the hero on the map, then fades
 * over to it, or fades out if the choice has no clip.
 */
#include "map/rooms/AudioTrigger.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "events/BaseBranchCheck.h"
#include "map/people/HeroRoleModel.h"
#include "services/AudioManager.h"

REGISTER_CLASS(AudioTrigger);

void AudioTrigger::PlayBgm(float fade)
{
    if (!AudioManager::HasInstance())
        return;
    auto music = DefaultAudio;
    for (auto& each : AudioTriggers)
        if (BattleHelper::TriggerChecks(each.Checks, BattleHelper::MapHero())) {
            // An entry that holds ends the search even without a clip.
            music = each.Audio;
            break;
        }
    if (music)
        AudioManager::Instance()->SetBgmFadeInOut(music, fade);
    else
        AudioManager::Instance()->SetBgmFadeOut(fade);
}

RECORD_FIELDS_OF(AudioTrigger::Conditional, Checks, Audio)

RECORD_FIELDS_OF(AudioTrigger, DefaultAudio, AudioTriggers)
