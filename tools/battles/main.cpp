/*
 * Fights the same battles many times over and prints how they ended. Play runs one pairing with a
 * new seed for each fight and prints a line of averages. Meanwhile a listener on the log, set up
 * before the arena opens, counts each error by its text. When the fights are over, TellUnused
 * compares the sheets with what Arena::Seen holds, and the counted errors follow.
 */
#include "battle/Kinds.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/files/Folders.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "tools/battles/Arena.h"

#include <cstdio>
#include <cstdlib>
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace {

// Empty pieces are left out, so "2,,2" gives 2 and 2. Doubles stay, for each is a fighter of his
// own.
std::vector<int32_t> ReadRows(const std::string& text)
{
    std::vector<int32_t> rows;
    for (auto& row : Split(text, ","))
        if (!row.empty())
            rows.push_back(ParseInt(row));
    return rows;
}

// Row 0 is answered before the sheet is asked, and a row that the sheet lacks is shown by its
// number.
std::string NameOf(int32_t row)
{
    if (row == 0)
        return "Somebody bookish";
    auto role = SheetManager::Instance()->MainSheet->RoleSetSheet.Find(row);
    return role ? Localized(role->Name) : ToText(row);
}

std::string NamesOf(const std::vector<int32_t>& rows)
{
    std::vector<std::string> names;
    for (int32_t row : rows)
        names.push_back(NameOf(row));
    return Join(names, ", ");
}

using enum EBattleOverCheck;

struct Battle
{
    const char *Sides, *Enemies;
    EBattleOverCheck Victory = AllDead;
};

// "1+4 2,2": the investigator of row 1 and his friend of row 4 against two of row 2.
void Play(const std::string& sides, const std::string& enemies, int count, EBattleOverCheck victory = AllDead)
{
    // "1+4" becomes "1,4" and so the rows 1 and 4. The first is the one who is restored for each
    // fight, the rest are his friends, so at least one row must be given.
    const auto all = ReadRows(ReplaceAll(sides, "+", ","));
    Arena::Plan plan{.Enemies = ReadRows(enemies), .Friends = {all.begin() + 1, all.end()}};
    int wins = 0, rounds = 0, longest = 0, badly = 0;
    for (plan.Seed = 0; plan.Seed < count; ++plan.Seed) {
        // Restored before each fight and before the gifts, so that a fight does not start from
        // what the last one left of him.
        Arena::Restore(all.front());
        if (Arena::Player == "Anything")
            Arena::GiveEverything();
        // A new one for each fight, so that nothing noted in it carries over to the next.
        plan.Ends = Make<BattleOverCheckData>();
        plan.Ends->VictoryCheckType = victory;
        const auto end = Arena::Fight(plan);
        // Logged as errors, these reach the listener in main, which counts equal texts together.
        for (auto& fault : Arena::Examine())
            Log::Error(fault);
        wins += end.Result == EFightResult::HeroWin;
        // Counted among victories only, since the percentage below is one of the victories, not of
        // all fights.
        badly += end.Result == EFightResult::HeroWin && end.State >= ELifeState::SevereWound;
        rounds += end.Rounds;
        longest = std::max(longest, end.Rounds);
    }
    // Whole division cuts the percentages: 6 victories in 8 fights give 75%, and 2 of these 6
    // badly hurt give 33%. Without a victory the second is 0, for there is nothing to divide by.
    // Rounds are divided as a double and keep one decimal.
    std::printf("%s against %s: won %d%%, of these %d%% badly hurt; %.1f rounds, at most %d\n", NamesOf(all).c_str(),
                NamesOf(plan.Enemies).c_str(), wins * 100 / count, wins ? badly * 100 / wins : 0,
                static_cast<double>(rounds) / count, longest);
    std::fflush(stdout);
}

// The id is a pointer to the member that holds a row's number. Kind and number make the key, as in
// "card 101", so the kind must be spelt as it is in Arena::Seen.
template <class Sheet, class Id>
void TellUnused(const char* kind, const Sheet& sheet, Id id)
{
    std::string unused;
    for (auto& row : sheet)
        if (!Arena::Seen.contains(std::string(kind) + " " + ToText((*row).*id)))
            unused += " " + ToText((*row).*id);
    std::printf("%s never seen:%s\n", kind, unused.empty() ? " none" : unused.c_str());
}

} // namespace

// Plays battles and tells how they went, so that enemies and cards can be tuned:
//
//     battles 1000                     the fights of the stories, a thousand times each
//     battles 1000 1 2,2               the investigator of row 1 against two of row 2; of row 0, somebody bookish
//     battles 1000 1+4 2,2 Anything    with a friend of row 4, by a player who has everything and taps anything
int main(int count, char** arguments)
{
    // The false keeps a value that is set already. Otherwise the battles get a folder beside the
    // player's own, with "-battles" at the end of its name.
    setenv("HOLLOWMERE_HOME", (Folders::Player() + "-battles").c_str(), false);
    std::map<std::string, int> errors;
    const auto listener = Log::Lines().Add([&](const LogLine& line) {
        if (line.Kind == ELogKind::Error || line.Kind == ELogKind::Exception)
            ++errors[line.Text];
    });
    LocalizationManager::Instance()->CurrentLanguage = ELanguageType::English;
    // Without a number, each pairing is fought 100 times.
    const int battles = count > 1 ? ParseInt(arguments[1]) : 100;
    if (count > 4)
        Arena::Player = arguments[4];
    Arena::Open();
    Arena::BeginWorld(1);
    // Both sides must be named. With only one of them given, the fights of the stories are played.
    if (count > 3)
        Play(arguments[2], arguments[3], battles);
    else
        for (auto& [allies, enemies, victory] : std::initializer_list<Battle>{{"1", "2"},
                                                                              {"0", "2"},
                                                                              {"1+7", "2,25,23", AllComa},
                                                                              {"0+7", "2,25,23", AllComa},
                                                                              {"1+4", "24"},
                                                                              {"0+4", "24"},
                                                                              {"1", "22"},
                                                                              {"0", "22"},
                                                                              {"1+4+7", "21,2"},
                                                                              {"1+4+7", "2,2,2,2"}})
            Play(allies, enemies, battles, victory);

    auto& tables = *SheetManager::Instance()->MainSheet;
    TellUnused("card", tables.BattleCardSheet, &sheets::BattleCardSheet::ID);
    TellUnused("state", tables.BuffStateSheet, &sheets::BuffStateSheet::Id);
    TellUnused("item", tables.ItemWeaponSheet, &sheets::ItemWeaponSheet::ID);
    for (auto& [error, times] : errors)
        std::printf("%d times: %s\n", times, error.c_str());
    // The listener refers to the map of errors above, so it goes before that does.
    Log::Lines().Remove(listener);
#if __has_feature(address_sanitizer)
    // LeakSanitizer usually looks for leaks at a normal exit, which _Exit skips, so it is asked
    // here.
    __lsan_do_recoverable_leak_check();
#endif
    // What stands still now needs no taking down.
    std::fflush(stdout);
    // Runs no destructors of static objects and writes out no buffers, hence the flush before it.
    // The status is 0 even when errors were counted; they show in the output alone.
    std::_Exit(0);
}
