/*
 * Ends the hero's story by taking him out of the current room and into a death room built on the
 * spot. CheckHero decides whether and how he died, DeathFunc starts the jump without waiting for
 * it, and JumpToDeathRoom does the work. The world state HeroDead serves as the lock against a
 * second jump.
 */
#include "events/places/SwitchDeathRoomOption.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Log.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "story/UINarratorPanel.h"

REGISTER_CLASS(SwitchDeathRoomOption);

static Ref<LevelRoomData> DeathRoom()
{
    auto data = Make<LevelRoomData>();
    data->Key = "DieRoom";
    data->ArtPath = "GameModule/Common/Prefabs/Room_Die";
    return data;
}

Task<> SwitchDeathRoomOption::JumpToDeathRoom(EDeathType deathType, std::string story)
{
    auto record = BattleHelper::Record();
    auto hero = record ? record->HeroModel.Lock() : nullptr;
    // Nobody dies before his story begins, nor twice, though body and mind may go in the same moment.
    if (!hero || GameWorld::Instance()->GameworldState == EGameworldState::HeroDead)
        co_return;
    // Set before the first wait, so that a second call arriving meanwhile is turned away above.
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead;
    Launcher::CloseAllUI();
    co_await hero->SetActive(false);
    if (auto room = record->CurrentActiveRoom())
        room->SetActive(false);

    auto room = Make<BattleRoom>();
    room->CreateRoom(DeathRoom());
    if (!room->RoomArt) {
        // Better home than nowhere.
        Log::Error("there is no room to die in");
        Forget(Launcher::BackToTitle());
        co_return;
    }
    record->Rooms.push_back(room);
    co_await room->CreateMap();
    co_await hero->EnterRoom(room, {}, false);
    co_await hero->SetActive(false);
    // A module that revives him takes over from here: no narrator and no ending branch.
    if (auto module = record->LevelModule(); module && co_await module->RevivesHero())
        co_return;
    if (!story.empty())
        co_await UINarratorPanel::Instance()->Open(story, nullptr, ESpeakerRole::None);
    // Branch 2 is for a lost mind, branch 1 for any other death.
    co_await room->SwitchBranch(deathType == EDeathType::Spirit ? 2 : 1, true);
}

void SwitchDeathRoomOption::CheckHero(const std::string& story)
{
    // Death of the body is asked first, so a hero with neither health nor sanity goes by Health,
    // with the story. Spirit gets none.
    auto hero = BattleHelper::HeroInfo();
    if (hero && hero->IsDeath())
        DeathFunc(EDeathType::Health, story);
    else if (hero && hero->Data->San() <= 0)
        DeathFunc(EDeathType::Spirit);
}

void SwitchDeathRoomOption::DeathFunc(EDeathType type, const std::string& story)
{
    auto option = Make<SwitchDeathRoomOption>();
    option->Type = type;
    option->_story = story;
    // The jump takes its own copy of the story and needs no unit, so it doesn't depend on this
    // option staying alive.
    Forget(option->Run(nullptr));
}
