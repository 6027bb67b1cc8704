#pragma once

#include "battle/ai/BattleBaseAI.h"
#include "battle/fight/FightCreateInfo.h"

#include <map>
#include <string>

// Whole battles that nobody sees: a script decides for the player, and nobody waits for his taps. The rules are those of
// the game, and so is the chance.
//
//     Arena::Open();
//     Arena::BeginWorld(1);
//     auto end = Arena::Fight({.Enemies = {2, 2}, .Seed = 7});
namespace Arena {

// Who decides for the investigator, by the class of a battle script; empty for nobody.
inline std::string Player = "Sensible";
// The answer to every question.
inline bool SaysYes = true;
// How often each card, thing, plan, defence and state was to be seen, by both sides.
inline std::map<std::string, int> Seen;

// From now on the panels of battles are answered for.
void Open();
// A world of this investigator and nothing else, where none runs.
void BeginWorld(int32_t investigator);

struct Plan
{
    std::vector<int32_t> Enemies{}, Friends{}; // by their rows
    int32_t Seed = 0;
    Ref<BattleOverCheckData> Ends{};
    // Something is wrong with a battle that takes longer.
    int32_t MostRounds = 300;
};

struct End
{
    EFightResult Result = EFightResult::None;
    int32_t Rounds = 0;
    uint32_t HpLeft = 0;
    int32_t SanLeft = 0;
    ELifeState State = ELifeState::None;

    friend bool operator==(const End&, const End&) = default;
};

// New ones of these rows, ready to fight.
std::vector<Ref<BattleNpcRole>> Bring(const std::vector<int32_t>& rows);
End Fight(const Plan& plan);
// The same on the screen, where nothing goes on by itself: everybody stands in his place, and the player is choosing.
// All enemies come at once. Needs a panel root; EndStill takes it down.
Task<> StandStill(Plan plan, int32_t mission = 1);
void EndStill();
// Well and rested, with all his things: as he was in his row.
void Restore(int32_t investigator);
// What is wrong with the investigator after a battle, a line for each thing; nothing if he is sound. Takes all that he
// has off him, to see whether it leaves him as he was: Restore him afterwards.
std::vector<std::string> Examine();
// One of each thing and each card that the tables know.
void GiveEverything();

} // namespace Arena
