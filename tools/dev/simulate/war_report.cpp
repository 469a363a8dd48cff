/*
 * Prints the course of a war as plain text, taking its figures from the one loaded GameData and
 * from the recorders that a WarReport owns. The constructor notes the opening position and prints
 * the column heads, so the game has to be loaded before. NoteRound then lets the recorders look at
 * the board and prints one line of sums over the nations. End fills in game_ first and prints the
 * tables afterwards, because PrintTables takes the complaints and the result line from there.
 */
#include "war_report.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <QElapsedTimer>

#include <cstdio>

namespace {

GameData& Game() {
    return GameData::Instance();
}

// The scenario's own limit goes before the wanted number: a limit of 30 with 100 wanted gives 30,
// a limit of 0 gives 100.
int RoundsOf(const Map& map, int wanted) {
    return map.NumberOfTurnsToWin > 0 ? map.NumberOfTurnsToWin : wanted;
}

void PrintNations() {
    std::printf("\n%-20s %-12s %6s %7s %7s %7s %9s %8s %9s %5s\n", "nation", "faction", "towns", "units",
                "lost", "killed", "money", "income", "manpower", "wars");
    for (const auto& player : Game().listOfPlayers) {
        std::printf("%-20s %-12s %6d %7d %7d %7d %9d %8d %9d %5zu\n", qPrintable(player->Country.text()),
                    qPrintable(player->Faction.text()), player->CountOurVPs(), player->CountOurUnits(),
                    player->TotalUnitsLost, player->TotalUnitsDestroyed, player->MoneyAmount,
                    player->turnIncome, player->GetAvailableManpower(),
                    player->PlayersAtWar ? player->PlayersAtWar->size() : 0);
    }
}

// Whether the armies reach what a scenario is about.
void PrintGoals() {
    const Map& map = *Game().map;
    if (map.listOfVPThatNeedsToBeHeld.empty()) return;
    std::printf("\n%-20s %-12s %-20s %s\n", "goal", "wanted by", "held by", "for rounds");
    for (const auto& [goal, faction] : map.listOfVPThatNeedsToBeHeld) {
        const Tile& town = *map.FindTile(goal->PosX, goal->PosY);
        // The rounds are capped by the age of the war: a counter of 50 in round 12 is printed as
        // 12.
        std::printf("%-20s %-12s %-20s %10d\n", qPrintable(town.CityName), qPrintable(faction.text()),
                    qPrintable(town.OwnerName.text()),
                    std::min<int>(town.NumberOfTurnsSinceVPGotCaptured, map.turnCount));
    }
}

void PrintLosses(const WarDiary& diary) {
    std::puts("\nlost by family");
    for (const auto& [family, units] : diary.losses())
        std::printf("%-20s %6d\n", qPrintable(family.text()), units);
    std::printf("\n%-20s %6s %6s\n", "troops over the sea", "landed", "lost");
    for (const auto& [nation, troops] : diary.crossings())
        std::printf("%-20s %6d %6d\n", qPrintable(nation.text()), troops.landed, troops.lost);
}

}  // namespace

// Several nations may share a faction, so each winning side is named once. A nation of the default
// faction isn't named even when its outcome is a victory.
QString FindWinner() {
    QStringList winners;
    for (const auto& player : Game().listOfPlayers) {
        const QString side = player->Faction.text();
        const bool hasWon = player->GameOutcome == GameOutcomes::VICTORY && side != Player::DEFAULT_FACTION;
        if (hasWon && !winners.contains(side)) winners << side;
    }
    return winners.empty() ? "nobody" : winners.join(" and ");
}

WarReport::WarReport(int rounds, const QString& followed)
    : decisions_(followed), complaints_(RoundsOf(*Game().map, rounds)) {
    complaints_.NoteStart();
    // Gives the first round something to compare with. Depots and open towns need no comparison
    // and are counted here already.
    wasted_.Note();
    std::puts("round date        nations   units    lost towns active       money seconds  digest");
}

void WarReport::NoteRound(const QString& digest, const QElapsedTimer& time) {
    const WarDiary::Round war = diary_.Note();
    complaints_.Note();
    wasted_.Note();
    game_.townsTaken += war.townsTaken;
    game_.digests.push_back(digest);
    // Money and losses are the nations' standing totals, added up afresh each round. The towns
    // taken are this round's alone, which is why they are summed up in game_.
    int64_t money = 0, lost = 0;
    for (const auto& player : Game().listOfPlayers) {
        money += player->MoneyAmount;
        lost += player->TotalUnitsLost;
    }
    std::printf("%5d %s %7zu %7lld %7lld %5d %5d%% %11lld %7.2f  %s\n", Game().map->turnCount,
                qPrintable(Game().map->Date.toIsoText()), Game().listOfPlayers.size(),
                static_cast<long long>(CountFielded()), static_cast<long long>(lost), war.townsTaken,
                war.percentActive, static_cast<long long>(money), double(time.elapsed()) / 1000,
                qPrintable(digest));
    // Output to a pipe or a file is buffered in blocks; without this the lines would come late and
    // in heaps.
    std::fflush(stdout);
}

PlayedGame WarReport::End() {
    game_.winner = FindWinner();
    game_.round = Game().map->turnCount;
    for (const QString& complaint : complaints_.List()) game_.complaints.push_back(complaint);
    PrintTables();
    return game_;
}

void WarReport::PrintTables() const {
    PrintNations();
    PrintGoals();
    PrintLosses(diary_);
    decisions_.Print();
    wasted_.Print();
    for (const QString& complaint : game_.complaints) std::printf("complaint: %s\n", qPrintable(complaint));
    // PlayOnce in simulate_all.cpp searches for exactly this wording, so both have to change
    // together.
    std::printf("\nresult: %s, round %d, %d towns taken\n", qPrintable(game_.winner), game_.round,
                game_.townsTaken);
}
