// Installing a game that comes from a file or a peer: first it is checked and repaired, then it takes the
// place of the running one.
#include "base/log.h"
#include "base/random.h"
#include "core/persistence/boxed.h"
#include "core/persistence/game_data.h"
#include "core/persistence/mod_property_bag.h"
#include "core/persistence/unit_numbers.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/units/lost_waypoints.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "core/world/unread_message.h"
#include "ports/peers.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <limits>
#include <unordered_set>

namespace {

bool IsWholeGrid(const Map& map) {
    // Both sides must lie between 1 and 32767 and agree with the table. The search for null hexes
    // comes last, and the repairs rely on it: they follow the tiles without testing them.
    constexpr int32_t kMostSide = std::numeric_limits<int16_t>::max();
    const auto& tiles = map.TilesTable;
    return map.SizeX > 0 && map.SizeY > 0 && map.SizeX <= kMostSide && map.SizeY <= kMostSide &&
           tiles.columns() == map.SizeX && tiles.rows() == map.SizeY &&
           std::find(tiles.begin(), tiles.end(), nullptr) == tiles.end();
}

bool HasHexTwice(const Map& map) {
    // Hexes are compared by address: two slots that share one Tile object are a fault, while two
    // equal hexes are not. The search ends at the first repeat.
    std::unordered_set<const Tile*> seen(map.TilesTable.size());
    return !std::all_of(map.TilesTable.begin(), map.TilesTable.end(),
                        [&seen](const auto& tile) { return seen.insert(tile.get()).second; });
}

void Tell(int repairs, const char* what) {
    if (repairs) Log::Warning(QString("Loaded GameData is repaired: %1 (%2).").arg(what).arg(repairs));
}

// Nations are told apart by their names.
void SanitizeNames(std::vector<std::shared_ptr<Player>>& players) {
    // Compared by address, so only the same object listed again is dropped. Two different nations
    // with one name both stay, and the later is renamed below.
    std::unordered_set<const Player*> seen;
    Tell(int(std::erase_if(players, [&seen](const auto& one) { return !seen.insert(one.get()).second; })),
         "nations listed twice");
    std::unordered_set<Symbol> taken;
    // The number runs on through all nations. With France three times and then Spain twice, the
    // names become France, France 2, France 3, Spain and Spain 4.
    int renamed = 0, number = 1;
    for (const std::shared_ptr<Player>& player : players) {
        // The empty name is tested first, so that it never gets into the set of taken names.
        if (!player->Name.isEmpty() && taken.insert(player->Name).second) continue;
        Symbol name = player->Name.isEmpty() ? player->Country : player->Name;
        if (name.isEmpty()) name = "Nation";
        player->Name = name;
        // A name borrowed from the country may still be free, and then it is used without a
        // number.
        while (!taken.insert(player->Name).second) {
            player->Name = QString("%1 %2").arg(name.text()).arg(++number);
        }
        ++renamed;
    }
    Tell(renamed, "nations without a name of their own");
}

// A game that doesn't say whose turn it is goes by the nation that ended the last turn, or else by the one
// that opens the rounds: both must exist.
void SanitizeTurnOrder(GameData& game) {
    // The lookup goes by name, so the names must have been made unique before.
    if (!game.TryFindPlayerByName(game.map->BackUpPlayerPlaying)) game.map->BackUpPlayerPlaying = Symbol();
    const auto& players = game.listOfPlayers;
    if (players.empty()) return;
    const auto opens = [](const auto& player) { return player->IsPlayingFirst; };
    // Only a complete lack of an opening nation is mended. If several are marked, they stay
    // marked.
    if (std::none_of(players.begin(), players.end(), opens)) players.front()->IsPlayingFirst = true;
}

// Land may still name a nation that has left the game, and in edited maps one that an author has removed.
void PassOnLandOfNobody(GameData& game) {
    int towns = 0;
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        if (tile->OwnerName.isEmpty() || game.TryFindPlayerByName(tile->OwnerName)) continue;
        // Only a victory point is passed to an heir. Other hexes, and towns for which no heir is
        // found, are left without an owner.
        const Player* heir = tile->IsVictoryPoint ? game.FindHeirOf(tile->OwnerName) : nullptr;
        tile->OwnerName = heir ? heir->Name : Symbol();
        // The flag adds 0 or 1, so the log counts towns alone and says nothing of the other land.
        towns += tile->IsVictoryPoint;
    }
    Tell(towns, "towns of nobody");
}

// Older programs left a bridge burning after its repair, and only towns recover by themselves.
void PutOutBridges(const Map& map) {
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        if (tile->Bridge && !tile->IsBridgeDestroyed && !tile->IsVictoryPoint)
            tile->NumberOfTurnsAtLowProd = 0;
    }
}

// A nation that wins by holding a town can't hold one that lies off the map.
void DropTownsOffTheMap(Map& map) {
    auto& towns = map.listOfVPThatNeedsToBeHeld;
    if (towns.empty()) return;
    // Towns are compared by address with the hexes of the grid. An entry whose tile is a separate
    // object is dropped, even if its contents equal those of a hex on the map.
    std::unordered_set<const Tile*> hexes;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) hexes.insert(tile.get());
    const size_t dropped =
        towns.removeIf([&](const auto& entry) { return !hexes.contains(entry.first.get()); });
    Tell(int(dropped), "towns to hold that aren't on the map");
}

// Each unit belongs to one nation and stands in one place.
class Roster {
  public:
    // The nations' lists are read before the hexes, because place() has to know which units are
    // listed. The first nation to list a unit keeps it. The sets and counts are never reset, so
    // one Roster serves for one game.
    void sanitize(GameData& game) {
        map_ = game.map.get();
        for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
            // The insertion also fails for a unit that is listed twice by the same nation, and
            // that counts here as well.
            twiceOwned_ += int(std::erase_if(player->ListOfUnits, [this](const std::shared_ptr<Unit>& unit) {
                return !owned_.insert(unit.get()).second;
            }));
            for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) sanitize(*unit);
        }
        for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
            place(tile->GroundUnit, game);
            place(tile->AirUnit, game);
        }
        for (const std::shared_ptr<Event>& event : game.map->Events) {
            for (const std::shared_ptr<EventAction>& action : event->EventActions) {
                // Units that wait in events only have their waypoints mended. They aren't entered
                // as owned or placed, and their health and names stay as stored.
                if (action->Unit) lostWaypoints_ += DropLostWaypoints(*action->Unit, *map_);
            }
        }
        Tell(twiceOwned_, "units of two nations");
        Tell(twicePlaced_, "units on two hexes");
        Tell(nobodys_, "units of nobody");
        Tell(unnamed_, "units without a name");
        Tell(lostWaypoints_, "waypoints that aren't on the map");
    }

  private:
    void place(std::shared_ptr<Unit>& slot, const GameData& game) {
        if (!slot) return;
        // A unit that no nation lists may stay if its owner's name belongs to a nation in the
        // game. It leaves the hex only when both are lacking.
        if (!owned_.contains(slot.get()) && !game.TryFindPlayerByName(slot->OwnerName)) {
            slot.reset();
            ++nobodys_;
        } else if (!placed_.insert(slot.get()).second) {
            slot.reset();
            ++twicePlaced_;
        } else if (owned_.insert(slot.get()).second) {
            sanitize(*slot);
        }
    }
    void sanitize(Unit& unit) {
        constexpr int32_t kMostHealth = 100'000;  // far above the health of any unit
        // Each value is clamped by itself, so negative health becomes 0, and current health above
        // the maximum is left as it is.
        unit.MaxHP = std::clamp(unit.MaxHP, 0, kMostHealth);
        unit.CurrHP = std::clamp(unit.CurrHP, 0, kMostHealth);
        lostWaypoints_ += DropLostWaypoints(unit, *map_);
        if (!unit.Name.isEmpty()) return;
        unit.Name = unit.Type.isEmpty() ? Symbol("Unit") : unit.Type;
        ++unnamed_;
    }

    // Borrowed from the game, and set before the first unit is looked at.
    const Map* map_ = nullptr;
    // Addresses serve only to recognise a unit again; the sets don't own the units.
    std::unordered_set<const Unit*> owned_, placed_;
    int twiceOwned_ = 0, twicePlaced_ = 0, nobodys_ = 0, unnamed_ = 0, lostWaypoints_ = 0;
};

void MigratePlayerResearchData(Player& player) {
    // Two old names may lead to one current name. The set keeps it once.
    OrderedSet<Symbol> researched;
    for (const Symbol name : player.ListOfUnitsResearched) {
        researched.insert(Utils::GetUpdatedUnitName(name, player.Country));
    }
    player.ListOfUnitsResearched.assign(researched.begin(), researched.end());
    if (!player.CurrentUnitsResearch) return;
    OrderedMap<Symbol, float> underResearch;
    for (const auto& [name, progress] : *player.CurrentUnitsResearch) {
        const Symbol current = Utils::GetUpdatedUnitName(name, player.Country);
        // When two entries meet under one current name, the further progress wins: 0.3 and 0.6
        // leave 0.6, whichever comes first.
        if (!underResearch.insert(current, progress)) {
            underResearch[current] = std::max(underResearch[current], progress);
        }
    }
    player.CurrentUnitsResearch = std::move(underResearch);
}

// Older programs keep unread messages among the notes of mods.
void TakeOverMessages(GameData& game) {
    constexpr char kNote[] = "Unread messages";
    QString messages;
    if (!game._modDataBag || !game._modDataBag->TryGet(kNote, messages)) return;
    // The note is removed as the messages move over. Otherwise the next save would carry both, and
    // loading it would add each message again.
    game._modDataBag->Remove(kNote);
    // The game's present day stands in for messages that don't name their own.
    const QString today = WriteWords({{KeptWord::Day, game.map->Date.toIsoText()}});
    // Text that isn't a JSON array yields an empty array, and so no messages and no exception.
    // Missing fields become empty strings in the same way.
    for (const QJsonValue& one : QJsonDocument::fromJson(messages.toUtf8()).array()) {
        UnreadMessage message{.text = one["text"].toString(),
                              .country = one["country"].toString(),
                              .other = one["other"].toString(),
                              .day = one["day"].toString(today)};
        for (const QJsonValue& reader : one["nations"].toArray())
            message.readers.push_back(reader.toString());
        game.unreadMessages.push_back(std::make_shared<UnreadMessage>(std::move(message)));
    }
}

void SanitizePlayer(Player& player) {
    // A faction of nothing but blanks counts as missing.
    if (player.Faction.text().trimmed().isEmpty()) {
        Log::Warning("Player '" + player.Name.text() + "' has no faction. Defaulting to Neutral.");
        player.Faction = "Neutral";
    }
    // Older saves keep the password of a hot-seat player in the clear.
    if (!player.LocalPassword.trimmed().isEmpty() && !player.HasHashedLocalPassword()) {
        // The test for a hash keeps a password that is already hashed from being hashed again at
        // each load.
        player.StoreLocalPassword(player.LocalPassword);
    }
    MigratePlayerResearchData(player);
}

}  // namespace

// Units that hold a number first keep it, and only then do the others get the lowest free ones.
// With the numbers 5, 0, 5 and 1, the second unit gets 2 and the third gets 3. Numbering in a
// single pass could give away a number that a later unit already holds.
void NumberUnits(const GameData& game) {
    std::unordered_set<const Unit*> seen;
    // 0 is taken from the start, so a unit with 0 counts as one without a number.
    std::unordered_set<int32_t> taken{0};
    std::vector<Unit*> unnumbered;
    const auto note = [&](const std::shared_ptr<Unit>& unit) {
        // A unit is usually met twice, in its nation's list and on its hex. Without the first set,
        // the second visit would find the unit's own number taken and give it a new one.
        if (unit && seen.insert(unit.get()).second && !taken.insert(unit->ID).second)
            unnumbered.push_back(unit.get());
    };
    // The last number given is kept between calls, so the search goes on from there and doesn't
    // start at 1 again.
    auto number = [&taken, last = 0](Unit& unit) mutable {
        while (!taken.insert(++last).second) {
        }
        unit.ID = last;
    };
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) note(unit);
    }
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        note(tile->GroundUnit);
        note(tile->AirUnit);
    }
    for (Unit* unit : unnumbered) number(*unit);
    Tell(int(unnumbered.size()), "units without a number of their own");
    for (const std::shared_ptr<Event>& event : game.map->Events) {
        for (const std::shared_ptr<EventAction>& action : event->EventActions) {
            // Units in events come after all those in play, so that in a clash the unit in play
            // keeps its number.
            if (action->Unit && !taken.insert(action->Unit->ID).second) number(*action->Unit);
        }
    }
}

// Fault() must have found nothing, as the map and its hexes are used without tests. The order
// matters: names are made unique before the steps that look nations up by name, and the roster
// drops stray units before the rest are numbered.
void GameData::Repair() {
    constexpr int32_t kMostRounds = std::numeric_limits<int16_t>::max();  // events can't name later ones
    constexpr int32_t kMostDays = 36'500;
    map->turnCount = std::clamp(map->turnCount, 1, kMostRounds);
    map->NumberOfDaysThatGoesByPerTurn = std::clamp(map->NumberOfDaysThatGoesByPerTurn, 0, kMostDays);
    SanitizeNames(listOfPlayers);
    SanitizeTurnOrder(*this);
    PassOnLandOfNobody(*this);
    DropTownsOffTheMap(*map);
    PutOutBridges(*map);
    map->CheckIncorrectEvents();
    Roster().sanitize(*this);
    NumberUnits(*this);
    for (const std::shared_ptr<Player>& player : listOfPlayers) SanitizePlayer(*player);
    TakeOverMessages(*this);
    const int32_t war = map->WarNumber();
    // A table of any other length is replaced as a whole; one with twelve entries is kept without
    // a look at its values.
    if (map->WeatherChanceTable.size() != 12) map->GenerateDefaultWeatherTable();
    // A game that hasn't begun draws a new seed each time it is installed, except in realtime
    // multiplayer. Otherwise the war's number becomes the seed, and if that is 0 the stored seed
    // stays.
    if (!map->HasBegun() && !Peers::IsRealtimeMultiplayer()) {
        using Limits = std::numeric_limits<int32_t>;
        map->WeatherSeed = Random::rules().range(Limits::min(), Limits::max());
    } else if (war != 0) {
        map->WeatherSeed = war;
    }
}

// Returns null for a game that can be used, or else words that callers fit into a sentence after
// "has". The tests build on each other: the map must exist before its grid is looked at, and the
// grid must be whole before repeated hexes are sought.
const char* GameData::Fault() const {
    if (!map) return "a null map";
    if (listOfPlayers.empty()) return "no players";
    if (!IsWholeGrid(*map)) return "a map with missing hexes";
    return HasHexTwice(*map) ? "one hex in two places of its map" : nullptr;
}

void GameData::SetData(GameData&& game, Opening opening) {
    // Load has had this checked in ReadGame already, but games also arrive here by other ways.
    if (const char* fault = game.Fault()) {
        const QString message = QString("Loaded GameData has %1.").arg(fault);
        Log::Error(message);
        throw StoredDataError(message);
    }
    // Checks and repairs work on the incoming game alone. This one is replaced only at the end, so
    // an exception before that leaves it as it was.
    game.Repair();
    // Both are set after reading, so that the values that came with the game don't count.
    game.isFromMapEditor = false;
    game.opening = opening;
    Replace(std::move(game));
}
