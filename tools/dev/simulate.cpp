// Plays rounds of a world of nations without a window: what they earn, keep and recruit, and how they stand
// to each other. Units don't move.
#include "base/files.h"
#include "base/hash.h"
#include "command.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/object_blob.h"
#include "core/settings/player_settings.h"
#include "support/battlefield.h"
#include "support/statesmen.h"

#include <QCoreApplication>

#include <cstdio>

namespace {

// Six nations with two towns and three units each.
void BuildSmallWorld(Battlefield& field) {
    const char* names[] = {"Nazi Germany", "Great Britain", "Soviet Union", "Italy", "Sweden", "Turkey"};
    int column = 0;
    for (const char* name : names) {
        field.nation(name).town("Capital", column, 0).town("Harbour", column, 2);
        for (Tile* town : {&field.at(column, 0), &field.at(column, 2)}) {
            town->MoneyProductionPerTurn = 60;
            town->OccupiedMoneyProductionPerTurn = 20;
            town->Manpower = 4000;
        }
        int row = 0;
        for (const Unit& kind : {Kinds::Infantry(), Kinds::Tank(), Kinds::Plane()}) {
            Unit& unit = field.put(name, kind, column, row++);
            unit.Name = kind.Type;
            unit.Cost = 100 * row;
            unit.manpowerCost = 50 * row;
        }
        ++column;
    }
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    field.map().turnCount = 1;
}

void PrepareNations() {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->SetupIdeology();
        player->CheckForMissingUnitsCategories();
        player->NumberOfAvailableResearchPoints =
            std::max<int16_t>(player->NumberOfAvailableResearchPoints, 1);
        player->SetAvailableManpower(player->CalculateMaxManpower() - player->GetFieldedManpower());
    }
}

QString Digest() {
    const auto& players = GameData::Instance().listOfPlayers;
    return Sha256(Utils::ObjectToBlob(players)).toHex().left(12);
}

void PrintRound() {
    const GameData& game = GameData::Instance();
    int64_t money = 0, income = 0, manpower = 0, units = 0, policies = 0, research = 0;
    size_t wars = 0, alliances = 0, truces = 0;
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        money += player->MoneyAmount;
        income += player->turnIncome;
        manpower += player->GetAvailableManpower();
        units += int64_t(player->ListOfUnits.size());
        policies += int64_t(player->ListActivePolicies.size());
        research += player->NumberOfAvailableResearchPoints;
        for (const std::shared_ptr<Player>& other : game.listOfPlayers) {
            if (other == player) break;
            wars += player->IsAtWarWith(other.get());
            alliances += player->IsAlliedWith(other.get());
            truces += player->HasTruceWith(*other);
        }
    }
    std::printf("%5d %s %9lld %8lld %9lld %6lld %5zu %9zu %6zu %8lld %8lld  %s\n", game.map->turnCount,
                qPrintable(game.map->Date.toIsoText()), static_cast<long long>(money),
                static_cast<long long>(income), static_cast<long long>(manpower),
                static_cast<long long>(units), wars, alliances, truces, static_cast<long long>(policies),
                static_cast<long long>(research), qPrintable(Digest()));
}

void PrintNations() {
    std::printf("\n%-20s %-12s %9s %8s %8s %9s %6s %5s\n", "nation", "faction", "money", "income", "upkeep",
                "manpower", "units", "wars");
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        std::printf("%-20s %-12s %9d %8d %8d %9d %6zu %5zu\n", qPrintable(player->Name.text()),
                    qPrintable(player->Faction.text()), player->MoneyAmount, player->turnIncome,
                    player->upkeepCost, player->ManpowerAvailable, player->ListOfUnits.size(),
                    player->PlayersAtWar ? player->PlayersAtWar->size() : 0);
    }
}

int Simulate(const QStringList& arguments) {
    QStringList rest = arguments;
    int rounds = 100;
    if (const qsizetype at = rest.indexOf("--rounds"); at >= 0) {
        rounds = rest.value(at + 1).toInt();
        rest.remove(at, std::min<qsizetype>(2, rest.size() - at));
    }
    if (rounds < 1 || rest.size() > 1) {
        std::fputs("usage: ./dev simulate [SAVE] [--rounds N]\n", stderr);
        return 2;
    }
    Battlefield field(6, 4);
    PlayerSettings::Reset();
    try {
        if (rest.isEmpty()) {
            BuildSmallWorld(field);
        } else {
            Files::SetDataFolder(QCoreApplication::applicationDirPath() + "/content/catalogues");
            OfficialUnits::Load();
            Session::reset();
            GameData::Instance().Load(rest.front());
            Scenes::Load(Scene::Game);
            Host::Frame(0);
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    PrepareNations();
    std::puts(
        "round date           money   income  manpower  units  wars alliances truces policies research  "
        "digest");
    Statesmen statesmen(1);
    for (int i = 0; i < rounds; ++i) {
        statesmen.PlayRound();
        PrintRound();
    }
    PrintNations();
    return 0;
}

const DevCommand kSimulate(
    "simulate", "[SAVE] [--rounds N]  play rounds of a world of nations, print figures and a digest",
    Simulate);

}  // namespace
