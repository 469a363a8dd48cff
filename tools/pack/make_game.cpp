#include "base_map.h"
#include "climate_line.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "deployment.h"
#include "scenario.h"
#include "way_choice.h"
#include "way_layer.h"

#include <QSet>

#include <stdexcept>

namespace {

const QMap<char, const char*> kTerrain = {
    {'~', "Sea"},        {'o', "Lake"},         {'.', "Plain"},      {'h', "Hill"},  {'A', "Mountain"},
    {'t', "ThinForest"}, {'T', "ThickForest"},  {'H', "HillForest"}, {'m', "Marsh"}, {'d', "Plain"},
    {'u', "Dunes"},      {'r', "Desert rocks"}, {'b', "Bocage"},     {'J', "Jungle"}};

struct Place {
    QPoint hex;
    QString kind;  // a name of the catalogue
    QString name;
    int rank;
    QString country;
};

class Maker {
  public:
    Maker(const Scenario& scenario, const BaseMap& base, const TileTable& table)
        : scenario_(scenario),
          base_(base),
          snow_(scenario.fact("snow-line")),
          ice_(scenario.fact("ice-line")),
          settled_(base.columns, base.rows) {
        for (const auto& tile : table) kinds_.insert(tile->Name.text() + tile->Season.text(), tile.get());
    }

    std::unique_ptr<GameData> make() {
        auto game = std::make_unique<GameData>();
        map_ = game->map = std::make_shared<Map>(base_.columns, base_.rows);
        facts();
        nations(*game);
        places();
        convoys();
        terrain();
        foundPlaces();
        goals();
        winters();
        coasts();
        return game;
    }

  private:
    bool water(QPoint at) const {
        if (!base_.terrain.contains(at.x(), at.y())) return false;
        const char mark = base_.terrain.at(at.x(), at.y());
        return mark == '~' || mark == 'o';
    }
    // The side that looks most openly onto the sea; -1 inland.
    int seaSide(QPoint at) const {
        int best = -1, most = 0;
        for (int side = 0; side < 6; ++side) {
            int open = 0;
            for (int turn : {-1, 0, 1})
                open += water(HexLayout::Neighbour(at.x(), at.y(), (side + turn + 6) % 6)) * (turn ? 1 : 2);
            if (water(HexLayout::Neighbour(at.x(), at.y(), side)) && open > most) {
                most = open;
                best = side;
            }
        }
        return best;
    }

    void facts() {
        const QStringList day = scenario_.fact("date").split('-');
        if (day.size() != 3) throw std::runtime_error("the scenario needs a date: 1939-09-01");
        Map& map = *map_;
        map.Date = Date(day[0].toInt(), day[1].toInt(), day[2].toInt());
        map.NumberOfDaysThatGoesByPerTurn = scenario_.fact("days-per-turn", "1").toInt();
        map.NumberOfTurnsToWin = scenario_.fact("turns", "0").toInt();
        map.ScenarioName = scenario_.fact("name");
        map.FileName = map.ScenarioName;
        map.ScenarioDescription = scenario_.fact("description");
        map.AllowSnowInWinter = scenario_.fact("snow") == "yes";
        map.IsTutorial = scenario_.fact("tutorial") == "yes";
        map.IsOfficial = true;
        map.GenerateDefaultWeatherTable();
        map.WeatherSeed = 1939;  // the same in every build; a new game draws its own
        map.SetIsWinterBasedOnCurrentDate();
        season_ = scenario_.fact("season", "Summer");
    }

    void nations(GameData& game) {
        for (const auto& nation : scenario_.nations) {
            auto player = std::make_shared<Player>();
            player->Name = player->Country = nation.country;
            player->Faction = nation.faction;
            player->MoneyAmount = nation.money;
            player->IncomeModifier = 10;
            player->Rank = 1;
            player->IsPlayingFirst = player->IsPlaying = nation.first;
            player->IsComputer = !nation.first;
            player->PlayersAtWar.emplace();
            player->AlliedPlayers.emplace();
            player->AlliedPlayers->insert(player->Name);
            player->Truces.emplace();
            players_[nation.country] = player.get();
            game.listOfPlayers.push_back(player);
        }
        const auto plays = [](const Scenario::Nation& nation) { return nation.first; };
        if (std::count_if(scenario_.nations.begin(), scenario_.nations.end(), plays) != 1) {
            throw std::runtime_error("exactly one nation must play first");
        }
        const auto known = [this](const QString& name) {
            Player* player = players_.value(name);
            if (!player) throw std::runtime_error("a war of an unknown nation: " + name.toStdString());
            return player;
        };
        for (const auto& [one, other] : scenario_.wars) {
            for (const QString& a : one) {
                for (const QString& b : other) {
                    known(a)->PlayersAtWar->insert(Symbol(b));
                    known(b)->PlayersAtWar->insert(Symbol(a));
                }
            }
        }
        for (const auto& a : game.listOfPlayers) {
            for (const auto& b : game.listOfPlayers) {
                const bool friends = a->Faction == b->Faction && a->Faction != "Neutral" &&
                                     !a->PlayersAtWar->contains(b->Name);
                if (friends) a->AlliedPlayers->insert(b->Name);
            }
        }
    }

    // A town stands on its own hex; its port, works and airfield on open ground beside it.
    void places() {
        for (const auto& town : base_.towns) settled_.at(town.hex.x(), town.hex.y()) = true;
        for (const auto& river : base_.rivers) {
            for (QPoint at : river.hexes) wet_.insert(at);
        }
        for (const auto& town : base_.towns) {
            const QString country = town.country == "Neutral" ? holder(town.hex) : town.country;
            const auto add = [&](QPoint hex, const QString& kind, int rank) {
                places_ << Place{hex, kind, town.name, rank, country};
                settled_.at(hex.x(), hex.y()) = true;
            };
            const bool port = town.kinds.contains("port"), city = town.kinds.contains("city");
            const int sea = seaSide(town.hex);
            if (port && sea >= 0 && (town.rank == 3 || !city)) {
                add(town.hex, QString("SmallHarbour%1").arg(sea + 1), town.rank);
            } else {
                add(town.hex,
                    city                             ? (town.rank == 3 ? "Town" : "City")
                    : town.kinds.contains("village") ? "Village"
                                                     : "Town",
                    town.rank);
                if (port) {
                    const QPoint quay = beside(town.hex, [this](QPoint at) { return seaSide(at) >= 0; });
                    if (quay.x() >= 0) add(quay, QString("Harbour%1").arg(seaSide(quay) + 1), 3);
                }
            }
            const QList<std::pair<const char*, const char*>> works = {
                {"factory", "Factory"}, {"refinery", "Refinery"}, {"airfield", "Airport"}, {"fort", "Fort"}};
            for (const auto& [kind, name] : works) {
                if (!town.kinds.contains(kind)) continue;
                const QPoint ground = beside(town.hex, [](QPoint) { return true; });
                if (ground.x() >= 0) add(ground, name, 3);
            }
        }
    }

    void convoys() {
        for (const auto& [country, hex] : scenario_.convoys) {
            if (!water(hex) || !players_.contains(country)) {
                throw std::runtime_error("a convoy route of " + country.toStdString() +
                                         " has no sea or owner");
            }
            places_ << Place{hex, "Naval convoy route", {}, 3, country};
        }
    }

    template <typename Fits>
    QPoint beside(QPoint town, Fits fits) const {
        for (int side = 0; side < 6; ++side) {
            const QPoint at = HexLayout::Neighbour(town.x(), town.y(), side);
            if (!base_.terrain.contains(at.x(), at.y()) || water(at) || settled_.at(at.x(), at.y()) ||
                wet_.contains(at))
                continue;
            if (base_.terrain.at(at.x(), at.y()) == 'A' || !fits(at)) continue;
            return at;
        }
        return {-1, -1};
    }

    QString holder(QPoint hex) const {
        const auto owners = base_.owners.constFind(scenario_.fact("owners"));
        return owners == base_.owners.constEnd() ? QString() : owners->at(hex.x(), hex.y()).text();
    }

    // At peace a town belongs to its country, whatever the coarse grid says of its hex.
    QString ownerOf(const Place& place) const {
        if (scenario_.holders.contains(place.name)) return scenario_.holders[place.name];
        const QString owner = holder(place.hex);
        const Player *country = players_.value(place.country), *other = players_.value(owner);
        return country && (!other || !country->PlayersAtWar->contains(other->Name)) ? place.country : owner;
    }

    void terrain() {
        WayLayer ways(base_, settled_);
        for (const auto& river : base_.rivers) ways.layRiver(river);
        const WayChoice choice(base_);
        QStringList lost;
        for (const auto& railway : choice.railways) {
            if (!ways.layRailway(railway)) lost << railway.name;
        }
        for (const auto& road : choice.roads) {
            if (!ways.layRoad(road)) lost << road.name;
        }
        ways.trim();
        if (!lost.isEmpty())
            qWarning("%s: no way for %s", qPrintable(base_.title), qPrintable(lost.join(", ")));

        for (int column = 0; column < base_.columns; ++column) {
            for (int row = 0; row < base_.rows; ++row) {
                const char mark = base_.terrain.at(column, row);
                QString name = kTerrain.value(mark);
                if (name.isEmpty()) throw std::runtime_error(std::string("no terrain is written ") + mark);
                const QString season = inDesert(column, row)       ? QString("Desert")
                                       : snow_.isCold(column, row) ? season_
                                                                   : QString("Summer");
                const QString piece = settled_.at(column, row) ? QString() : ways.pieceAt(column, row);
                map_->TilesTable.at(column, row) = tile(piece.isEmpty() ? name : piece, season);
            }
        }
    }

    void foundPlaces() {
        for (const Place& place : places_) {
            auto& spot = map_->TilesTable.at(place.hex.x(), place.hex.y());
            spot = tile(place.kind, spot->Season.text());
            if (place.kind == "Fort") continue;
            spot->IsVictoryPoint = true;
            spot->CityName = place.name;
            spot->PrimaryObjective = place.rank == 1;
            spot->SecondaryObjective = place.rank == 2;
            spot->NumberOfTurnsSinceVPGotCaptured = 255;
            const QString owner = ownerOf(place);
            if (!players_.contains(owner)) {
                throw std::runtime_error(
                    (place.name + " belongs to " + owner + ", which doesn't play").toStdString());
            }
            spot->OwnerName = owner;
            spot->OriginalCountryOwner = players_.contains(place.country) ? place.country : owner;
        }
    }

    void goals() {
        for (const auto& [town, faction] : scenario_.goals) {
            const auto place = std::find_if(places_.begin(), places_.end(),
                                            [&town](const Place& place) { return place.name == town; });
            if (place == places_.end()) throw std::runtime_error("a goal is no town: " + town.toStdString());
            map_->listOfVPThatNeedsToBeHeld[map_->TilesTable.at(place->hex.x(), place->hex.y())] = faction;
        }
    }

    // Where snow never lies the summer stays; of the cold lands' waters all but the sea freeze.
    void winters() {
        for (int column = 0; column < base_.columns; ++column) {
            for (int row = 0; row < base_.rows; ++row) {
                Tile& tile = *map_->TilesTable.at(column, row);
                if (tile.Season == "Desert") continue;
                const bool isFresh = tile.Name == "Lake" || tile.Type == "River" || tile.Bridge;
                tile.SeasonNeverChanges = !snow_.isCold(column, row);
                tile.CanFreezeInWinter = isFresh && !tile.SeasonNeverChanges && ice_.isCold(column, row);
            }
        }
    }

    // The game shapes the coasts when it shows the map. They must be known before, for a coast follows the
    // seasons of its land.
    void coasts() {
        GameData::Instance().map = map_;
        Utils::GetAllTilesNeighbours();
        for (const auto& tile : map_->TilesTable) tile->SetRuntimeOptimizations();
        for (const auto& tile : map_->TilesTable) {
            Utils::SetAutoCoasts(*tile);
            if (tile->Type != "Sea") continue;
            Utils::UpdateTileProperties(*tile, *kinds_[tile->Name.text() + tile->Season.text()], false);
        }
        GameData::Instance().map = nullptr;
    }

    // Heights and woods are written alike everywhere; between sand and rocks they belong to the desert.
    bool inDesert(int column, int row) const {
        const auto isSand = [](char mark) { return mark == 'd' || mark == 'u' || mark == 'r'; };
        const char own = base_.terrain.at(column, row);
        if (isSand(own)) return true;
        if (own == '.' || own == 'm' || own == '~' || own == 'o') return false;
        int sand = 0, land = 0;
        for (int x = std::max(0, column - 3); x <= std::min(base_.columns - 1, column + 3); ++x) {
            for (int y = std::max(0, row - 3); y <= std::min(base_.rows - 1, row + 3); ++y) {
                const char mark = base_.terrain.at(x, y);
                sand += isSand(mark);
                land += mark == '.' || mark == 't' || mark == 'T' || mark == 'm';
            }
        }
        return sand > land;
    }

    std::shared_ptr<Tile> tile(const QString& name, const QString& season) const {
        const Tile* kind = kinds_.value(name + season);
        if (!kind) kind = kinds_.value(name + "Summer");
        if (!kind) throw std::runtime_error(("the catalogue has no " + name + " in " + season).toStdString());
        return std::make_shared<Tile>(*kind);
    }

    const Scenario& scenario_;
    const BaseMap& base_;
    const ClimateLine snow_, ice_;
    QHash<QString, const Tile*> kinds_;
    std::shared_ptr<Map> map_;
    QHash<QString, Player*> players_;
    QString season_;
    Grid<char> settled_;
    QSet<QPoint> wet_;
    QList<Place> places_;
};

}  // namespace

std::unique_ptr<GameData> MakeGame(const Scenario& scenario, const BaseMap& base, const TileTable& table,
                                   const std::vector<std::shared_ptr<Unit>>& classes) {
    auto game = Maker(scenario, base, table).make();
    Deploy(scenario, base, classes, *game);
    return game;
}
