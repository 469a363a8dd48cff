/*
 * Plays a friends' war in which one nation has a user but is led by the computer, and prints what
 * that did to the nation. An Estate is taken before the first turn and another after the last, and
 * the Print functions compare the two. In between, a handler on the passing of turns prints an
 * account each time the nation's own turn ends. The nation can drop out while the game runs, so it
 * is looked up again by name rather than kept as a pointer.
 */
#include "absence.h"

#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "core/world/unread_message.h"
#include "host/host.h"
#include "nation_account.h"
#include "open_scenario.h"
#include "ports/peers.h"
#include "ports/turns.h"
#include "ui/battle/news/notification_texts.h"

#include <cstdio>

namespace {

GameData& SharedGame() {
    return GameData::Instance();
}

// All that a nation has decided or owns, by name
struct Estate {
    explicit Estate(const Player& nation) {
        facts["faction"] = nation.Faction.text();
        facts["headquarters points"] = QString::number(nation.HighCommandPoints);
        for (const auto& other : SharedGame().listOfPlayers) {
            // War is asked about first, so it wins over an alliance if both should hold.
            const char* const stands = nation.IsAtWarWith(other.get())    ? "at war with us"
                                       : nation.IsAlliedWith(other.get()) ? "our ally"
                                                                          : "neither friend nor enemy";
            if (other.get() != &nation) facts[other->Name.text()] = stands;
        }
        for (const auto& policy : Policies::GetAllPolicies()) {
            // Only policies that are held get an entry; a missing one reads as "no" in PrintFacts.
            if (nation.HasPolicy(policy->Type)) facts["policy " + policy->Name] = "held";
        }
        for (const Tile* town : Towns::now().victoryPoints) {
            if (town->OwnerName == nation.Name) towns.push_back(town);
        }
        for (const auto& unit : nation.ListOfUnits) units.insert(unit->ID, unit->Name.text());
    }

    QMap<QString, QString> facts;
    std::vector<const Tile*> towns;
    OrderedMap<int32_t, QString> units;
};

// Counts equal names together: Tank, Tank, Ship prints as "3 (2 Tank, 1 Ship)". The list stops
// after twelve kinds, but the number in front counts all names.
void PrintCounted(const char* what, const QStringList& names) {
    QStringList kinds = names;
    kinds.removeDuplicates();
    for (QString& kind : kinds) kind.prepend(QString::number(names.count(kind)) + ' ');
    std::printf("%s: %d (%s)\n", what, int(names.size()), qPrintable(kinds.mid(0, 12).join(", ")));
}

void PrintFacts(const Estate& before, const Estate& after) {
    // The keys of both snapshots are joined, so that a fact that only one of them has is found
    // too. A policy taken up meanwhile prints as "held, was no".
    QStringList all = before.facts.keys() + after.facts.keys();
    all.removeDuplicates();
    for (const QString& fact : all) {
        const QString was = before.facts.value(fact, "no"), is = after.facts.value(fact, "no");
        if (was != is) std::printf("%s: %s, was %s\n", qPrintable(fact), qPrintable(is), qPrintable(was));
    }
}

void PrintArmy(const Player& nation, const Estate& before, const Estate& after) {
    QStringList gone, changed, bought;
    // Units are matched by number and not by name. One that keeps its number under a new name is
    // listed as changed, and so counts neither as gone nor as new.
    for (const auto& [id, name] : before.units) {
        const QString* const now = after.units.find(id);
        if (!now) gone << name;
        if (now && *now != name) changed << name + " became " + *now;
    }
    for (const auto& [id, name] : after.units) {
        if (!before.units.contains(id)) bought << name;
    }
    PrintCounted("units gone", gone);
    std::printf("fallen, besides buildings: %d\n", nation.TotalUnitsLost);
    PrintCounted("units of another class", changed);
    PrintCounted("new units", bought);
}

void PrintTowns(const Player& nation, const Estate& before) {
    QStringList lost;
    // Goes through the towns owned at the start and asks for their owner of today. Towns won
    // meanwhile aren't looked at, and one that was lost and retaken doesn't appear.
    for (const Tile* town : before.towns) {
        if (town->OwnerName != nation.Name) lost << "to " + town->OwnerName.text();
    }
    PrintCounted("towns lost", lost);
}

}  // namespace

void PlayForAbsentFriend(const QString& scenario, const QString& country, int rounds) {
    OpenScenario(scenario, country);
    const Symbol name = SharedGame().TryFindPlayerByCountry(country)->Name;
    // Gives null once the nation has left the game, which ends the run below.
    const auto find = [name] { return SharedGame().TryFindPlayerByName(name); };
    PortInstallations room;
    // Both questions are answered with yes, so the game behaves as on the device that leads a
    // realtime multiplayer game.
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    room.Install(Peers::IsMasterClient, [] { return true; });
    room.Install(Turns::HasPassed, [name](const Player& from, const Player&) {
        if (from.Name == name) PrintAccount(from);
    });
    // The user id makes the nation a person's, while the flag after it hands its turns to the
    // computer. Both are set before the snapshot and the first turn.
    find()->UserId = QUuid::createUuid();
    find()->IsComputer = ComputersTurn::now().startAITurn = true;
    const Estate before(*find());
    PrintAccountHead();
    // Starting in round 3 with 5 rounds to play, the run stops when the counter reads 8, unless
    // the game is over or the nation is gone earlier.
    const int last = SharedGame().map->turnCount + rounds;
    Host::RunUntil([&] { return SharedGame().map->turnCount >= last || Session::now().isOver || !find(); });
    const Player* const nation = find();
    if (!nation) return void(std::puts("His nation has left the game."));
    const Estate after(*nation);
    PrintFacts(before, after);
    PrintArmy(*nation, before, after);
    PrintTowns(*nation, before);
    for (const auto& news : SharedGame().map->Notifications) {
        if (news->OwnerName == name) std::printf("news: %s\n", qPrintable(DescribeNotification(*news)));
    }
    for (const auto& message : SharedGame().unreadMessages) {
        const QStringList words{message->country, ReadWords(message->text), message->other};
        // Messages are shared by all nations, so only those that still have this nation among
        // their readers are printed.
        if (std::ranges::find(message->readers, name) != message->readers.end())
            std::printf("message: %s\n", qPrintable(words.join(' ').simplified()));
    }
}
