/*
 * Builds a complete game from a scenario, a base map, the tile table and the unit classes. Maker
 * first turns the scenario's facts into rules, nations, wars, tiles, towns and goals, in steps
 * that hand their results on through shared lookups by country, town and tile kind. MakeGame then
 * deploys the armies on that map, orders them by fronts, adds reserves, counts manpower and writes
 * the events last. JoinCampaign is a separate step that changes a finished game in place and may
 * be repeated for another campaign.
 */
#include "make_game.h"

#include "climate_line.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "deployment.h"
#include "events.h"
#include "fronts.h"
#include "places.h"
#include "way_choice.h"
#include "way_layer.h"

#include <algorithm>

namespace {

// 'd' gives a Plain just as '.' does, but inDesert() counts it as sand, so its tile is looked up
// for the Desert season. A mark that isn't here yields an empty name, at which terrain() throws.
const QMap<char, const char*> kTerrain = {
    {'~', "Sea"},        {'o', "Lake"},         {'.', "Plain"},      {'h', "Hill"},  {'A', "Mountain"},
    {'t', "ThinForest"}, {'T', "ThickForest"},  {'H', "HillForest"}, {'m', "Marsh"}, {'d', "Plain"},
    {'u', "Dunes"},      {'r', "Desert rocks"}, {'b', "Bocage"},     {'J', "Jungle"}};

// A nation that has lost as many partisans as this raises no others for the length of any battle.
constexpr int16_t kMoreThanAnyoneDares = 1000;

// Keeps references to the scenario and the base map and bare pointers into the tile table, so
// these must outlive it. make() works once per Maker: a second call would find the nations already
// in players_ and throw.
class Maker {
  public:
    Maker(const Scenario& scenario, const BaseMap& base, const TileTable& table)
        : scenario_(scenario),
          base_(base),
          snow_(scenario.fact("snow-line")),
          ice_(scenario.fact("ice-line")),
          places_(scenario, base) {
        // The key is the name and the season run together, such as "PlainSummer"; tile() and
        // coasts() build it the same way. If two tiles share a key, the later one in the table
        // wins.
        for (const auto& tile : table) kinds_.insert(tile->Name.text() + tile->Season.text(), tile.get());
    }

    // The order is binding. facts() sets the season and the quiet flags for the later steps, and
    // wars() needs the players. foundPlaces() replaces tiles that terrain() laid, so goals() may
    // take hold of tiles only after it.
    std::unique_ptr<GameData> make() {
        auto game = std::make_unique<GameData>();
        map_ = game->map = std::make_shared<Map>(base_.columns, base_.rows);
        facts();
        nations(*game);
        wars(*game);
        terrain();
        foundPlaces();
        refuseDecidedWar();
        goals();
        winters();
        coasts();
        return game;
    }
    const Places& places() const { return places_; }

  private:
    // The fallback holds for a fact that is absent. One that is present goes through
    // Scenario::number together with its line.
    int number(const QString& fact, int otherwise) const {
        return scenario_.facts.contains(fact) ? Scenario::number(scenario_.lineOf(fact), scenario_.fact(fact))
                                              : otherwise;
    }

    void facts() {
        const QStringList day = scenario_.fact("date").split('-');
        if (day.size() != 3) throw SourceError(scenario_.lineOf("date"), "a date is needed: 1939-09-01");
        Map& map = *map_;
        map.Date = Date(day[0].toInt(), day[1].toInt(), day[2].toInt());
        map.NumberOfDaysThatGoesByPerTurn = number("days-per-turn", 1);
        map.NumberOfTurnsToWin = number("turns", 0);
        // Without the fact the map keeps the value it was constructed with.
        map.BaseCoreUnitValue = number("core-units", map.BaseCoreUnitValue);
        map.ScenarioName = scenario_.fact("name");
        map.FileName = map.ScenarioName;
        map.ScenarioDescription = scenario_.fact("description");
        map.ScenarioVictoryText = scenario_.fact("victory");
        map.ScenarioDefeatText = scenario_.fact("defeat");
        map.AllowSnowInWinter = scenario_.fact("snow") == "yes";
        map.IsTutorial = scenario_.fact("tutorial") == "yes";
        map.IsOfficial = true;
        map.GenerateDefaultWeatherTable();
        map.WeatherSeed = 1939;  // the same in every build; a new game draws its own
        map.SetIsWinterBasedOnCurrentDate();
        season_ = scenario_.fact("season", "Summer");
        // Each word names the Map flag that switches its rule off: "research,weather" sets
        // DisableResearch and DisableWeather. Partisans and risings have no such flag and work
        // through homeOf() and nations() instead.
        const QMap<QString, bool Map::*> rules = {{"purchases", &Map::DisablePurchases},
                                                  {"research", &Map::DisableResearch},
                                                  {"upkeep", &Map::DisableUpkeep},
                                                  {"manpower", &Map::DisableManpower},
                                                  {"weather", &Map::DisableWeather}};
        for (const QString& rule : Scenario::split(scenario_.fact("without"), ',')) {
            if (rule == "partisans" || rule == "risings") {
                (rule == "risings" ? isPopulationQuiet_ : isOccupationQuiet_) = true;
                continue;
            }
            if (!rules.contains(rule))
                throw SourceError(scenario_.lineOf("without"), "no rule to go without: " + rule);
            map.*rules[rule] = true;
        }
    }

    void nations(GameData& game) {
        // A copy, because the nations that events bring in are appended to those of the scenario.
        // They have no line in the source, hence the 0.
        QList<Scenario::Nation> nations = scenario_.nations;
        // If the game added such a nation later, it would get a random name, which no other event could use.
        for (const QString& country : NationsThatEnter(scenario_))
            nations << Scenario::Nation{0, country, "Neutral"};
        for (const auto& nation : nations) {
            // players_ and shares_ hold one entry per country, so a second nation of the same
            // country would displace the first.
            if (players_.contains(nation.country))
                throw SourceError(nation.line, "this nation plays already");
            auto player = std::make_shared<Player>();
            // Name and country are the same, which lets wars() fill the sets with country names
            // and other code ask them by Name.
            player->Name = player->Country = nation.country;
            player->Faction = nation.faction;
            player->MoneyAmount = nation.money;
            player->FixedIncome = nation.fixedIncome;
            player->IncomeModifier = 10;
            player->HighCommandPoints = int16_t(nation.headquartersPoints);
            player->Rank = 1;
            player->IsPlayingFirst = player->IsPlaying = nation.isFirst;
            player->IsComputer = !nation.isFirst;
            // The sets must exist before wars() reaches into them. A nation counts as its own ally
            // from the start, even a neutral one, which wars() allies with nobody else.
            player->PlayersAtWar.emplace();
            player->AlliedPlayers.emplace();
            player->AlliedPlayers->insert(player->Name);
            player->Truces.emplace();
            if (isPopulationQuiet_) player->NumberOfPartisansLost = kMoreThanAnyoneDares;
            // A bare pointer for lookups; the game's list owns the player.
            players_[nation.country] = player.get();
            shares_[nation.country] = nation.share;
            game.listOfPlayers.push_back(player);
        }
        const auto plays = [](const Scenario::Nation& nation) { return nation.isFirst; };
        // Later code relies on this: complainOfSharedTexts() dereferences the first player without
        // asking whether there is one. value(0) also copes with a scenario that has no nations.
        if (std::count_if(nations.begin(), nations.end(), plays) != 1)
            throw SourceError(nations.value(0).line, "exactly one nation must play first");
        // Only now do all players exist, and a text addressed to a side has to reach each of its
        // nations.
        for (const auto& texts : scenario_.texts) tell(game, texts);
    }

    // A nation's own texts win over those of its side.
    void tell(GameData& game, const Scenario::Texts& texts) const {
        // The addressee is tried as a country first and then as a faction. Own texts are looked
        // for in the whole scenario, not among those already given out, so the order in the source
        // doesn't matter.
        const auto give = [&texts](Player& player) {
            player.ScenarioDescription = texts.briefing;
            player.ScenarioVictoryText = texts.victory;
            player.ScenarioDefeatText = texts.defeat;
        };
        const auto hasOwn = [this](const Player& player) {
            return std::any_of(scenario_.texts.begin(), scenario_.texts.end(),
                               [&](const auto& other) { return other.country == player.Country.text(); });
        };
        if (players_.contains(texts.country)) return give(*players_[texts.country]);
        bool isRead = false;
        for (const auto& player : game.listOfPlayers) {
            if (player->Faction != texts.country) continue;
            // Set before the check for own texts: a side whose nations all have their own is still
            // a known side and no error.
            isRead = true;
            if (!hasOwn(*player)) give(*player);
        }
        if (!isRead) throw SourceError(texts.line, texts.country + " doesn't play");
    }

    // The scenario's own texts speak for the nation that begins, unless it has others.
    void complainOfSharedTexts(const GameData& game) const {
        // An empty victory text marks a player who reads the scenario's common texts. If the
        // beginning nation reads them too, an enemy would be told the goals of the other side.
        // That is worth a warning but doesn't stop the build.
        const auto& players = game.listOfPlayers;
        const auto readsCommonOnes = [](const Player& player) {
            return player.ScenarioVictoryText.isEmpty();
        };
        const auto first = std::find_if(players.begin(), players.end(),
                                        [](const auto& player) { return player->IsPlayingFirst; });
        if (map_->ScenarioVictoryText.isEmpty() || !readsCommonOnes(**first)) return;
        for (const auto& player : players) {
            if ((*first)->PlayersAtWar->contains(player->Name) && readsCommonOnes(*player)) {
                Warn(QString("%1: %2 reads the texts of its enemy %3")
                         .arg(map_->ScenarioName, player->Country.text(), (*first)->Country.text()));
            }
        }
    }

    // Turns a country into its player, or throws with the line that named it. Some callers, as for
    // the holders in wars(), want nothing but that check.
    Player& known(int line, const QString& country) const {
        Player* player = players_.value(country);
        if (!player) throw SourceError(line, country + " doesn't play");
        return *player;
    }

    void wars(GameData& game) {
        for (const auto& war : scenario_.wars) {
            // Everyone on one side is at war with everyone on the other, entered both ways: A and
            // B against C gives A-C and B-C, but nothing between A and B.
            for (const QString& a : war.one) {
                for (const QString& b : war.other) {
                    known(war.line, a).PlayersAtWar->insert(Symbol(b));
                    known(war.line, b).PlayersAtWar->insert(Symbol(a));
                }
            }
        }
        // Runs after all wars are entered, since nations of one faction that fight each other must
        // not become allies. Each pair is visited in both orders, which makes alliances mutual.
        // "Neutral" is no side, so its members stay unallied.
        for (const auto& a : game.listOfPlayers) {
            for (const auto& b : game.listOfPlayers) {
                const bool friends = a->Faction == b->Faction && a->Faction != "Neutral" &&
                                     !a->PlayersAtWar->contains(b->Name);
                if (friends) a->AlliedPlayers->insert(b->Name);
            }
        }
        complainOfSharedTexts(game);
        for (const auto& holder : scenario_.holders) {
            known(holder.line, holder.country);
            for (const QString& town : holder.towns) {
                places_.known(holder.line, town);
                // If a town is listed twice, the later holder counts.
                holders_[town] = holder.country;
            }
        }
    }

    // The base map can carry several grids of owners, and the scenario's "owners" fact picks one
    // by name. If there is no such grid the result is empty, which is no player's name.
    QString holder(QPoint hex) const {
        const auto owners = base_.owners.constFind(scenario_.fact("owners"));
        return owners == base_.owners.constEnd() ? QString() : owners->at(hex.x(), hex.y()).text();
    }

    // A place whose country is "Neutral" is assigned to whoever holds its hex in the grid of
    // owners.
    QString countryOf(const Place& place) const {
        return place.country == "Neutral" ? holder(place.town) : place.country;
    }

    // At peace a town belongs to its country, whatever the coarse grid says of its hex.
    QString ownerOf(const Place& place) const {
        // A place without a name keeps its country, and a holder named by the scenario beats the
        // grid. Otherwise, for a town of A on a hex that the grid gives to B: A keeps it if the
        // two are at peace or B doesn't play, and B has it if they are at war or A doesn't play.
        if (place.name.isEmpty()) return place.country;
        if (holders_.contains(place.name)) return holders_[place.name];
        const QString owner = holder(place.town);
        const Player *country = players_.value(countryOf(place)), *other = players_.value(owner);
        return country && (!other || !country->PlayersAtWar->contains(other->Name)) ? countryOf(place)
                                                                                    : owner;
    }

    void terrain() {
        WayLayer ways(base_, places_.settled);
        for (const auto& river : base_.rivers) ways.layRiver(river);
        const WayChoice choice(base_);
        // A railway or road that can't be laid is reported by its name and first hex, and the
        // build goes on without it.
        const auto miss = [this](const BaseMap::Course& way) {
            Warn(QString("%1: no way for %2 from %3,%4")
                     .arg(scenario_.fact("map"), way.name)
                     .arg(way.hexes.first().x())
                     .arg(way.hexes.first().y()));
        };
        for (const auto& railway : choice.railways) {
            if (!ways.layRailway(railway)) miss(railway);
        }
        for (const auto& road : choice.roads) {
            if (!ways.layRoad(road)) miss(road);
        }
        ways.trim();

        for (int column = 0; column < base_.columns; ++column) {
            for (int row = 0; row < base_.rows; ++row) {
                const char mark = base_.terrain.at(column, row);
                QString name = kTerrain.value(mark);
                if (name.isEmpty()) throw std::runtime_error(std::string("no terrain is written ") + mark);
                // Desert is asked first and beats the cold. The scenario's season applies only
                // where the snow line calls a hex cold; elsewhere it is Summer, even in a winter
                // scenario.
                const QString season = inDesert(column, row)       ? QString("Desert")
                                       : snow_.isCold(column, row) ? season_
                                                                   : QString("Summer");
                // Ways give no piece to a settled hex. Where foundPlaces() later lays a place's
                // own tile, only the season of this one lives on.
                const QString piece = places_.settled.at(column, row) ? QString() : ways.pieceAt(column, row);
                map_->TilesTable.at(column, row) = tile(piece.isEmpty() ? name : piece, season);
            }
        }
    }

    void foundPlaces() {
        for (const Place& place : places_.all) {
            auto& spot = map_->TilesTable.at(place.hex.x(), place.hex.y());
            spot = tile(place.kind, spot->Season.text());
            // A fort is just a tile here: it gets no name, owner or income and is no victory
            // point.
            if (place.kind == "Fort") continue;
            spot->IsVictoryPoint = true;
            spot->CityName = place.name;
            spot->PrimaryObjective = place.rank == 1;
            spot->SecondaryObjective = place.rank == 2;
            spot->NumberOfTurnsSinceVPGotCaptured = 255;
            const QString owner = ownerOf(place);
            // Checked here so that refuseDecidedWar() can look up the owner of a town without
            // finding none.
            if (!players_.contains(owner)) {
                throw SourceError(scenario_.lineOf("owners"),
                                  QString("%1 at %2,%3 belongs to %4, which doesn't play")
                                      .arg(place.name)
                                      .arg(place.hex.x())
                                      .arg(place.hex.y())
                                      .arg(owner));
            }
            spot->OwnerName = owner;
            // The owner holds the town now, while this records whose land it was. The two differ
            // in occupied towns.
            spot->OriginalCountryOwner = homeOf(place, owner);
            pay(*spot, shares_[owner]);
        }
    }

    // Partisans rise where their own country was.
    Symbol homeOf(const Place& place, const QString& owner) const {
        // If A's town is held by its enemy B, the home is A, or the default faction when the
        // scenario goes without partisans. If the town's country doesn't play, the owner counts as
        // home.
        const Player* home = players_.value(countryOf(place));
        const bool isOccupied = home && home->PlayersAtWar->contains(owner);
        if (isOccupied && isOccupationQuiet_) return Player::DEFAULT_FACTION;
        return home ? home->Country : Symbol(owner);
    }

    // The land itself pays a nation's share: its own factor is set by the difficulty when a game begins.
    static void pay(Tile& tile, int share) {
        // The share is in tenths, so 10 changes nothing. Adding 5 rounds to the nearest: 12 at
        // share 7 gives 89 / 10 = 8. A town that paid something keeps at least 1, as with 1 at
        // share 3, where the division gives 0.
        if (share == 10 || tile.MoneyProductionPerTurn == 0) return;
        tile.EditorOverwrite_income = int16_t(std::max(1, (tile.MoneyProductionPerTurn * share + 5) / 10));
        tile.MoneyProductionPerTurn = tile.EditorOverwrite_income;
    }

    // A side that holds all major towns in its turn has won: the first shot would end the war.
    void refuseDecidedWar() const {
        // Collects the factions that hold towns of rank 1. With none of these towns the set is
        // empty and passes, as it does when the sole holder is the default faction.
        QSet<QString> holders;
        for (const Place& place : places_.all) {
            if (place.kind != "Fort" && place.rank == 1)
                holders << players_.value(ownerOf(place))->Faction.text();
        }
        if (holders.size() == 1 && *holders.begin() != Player::DEFAULT_FACTION) {
            throw SourceError(scenario_.lineOf("map"),
                              *holders.begin() + " holds all major towns from the start");
        }
    }

    void goals() {
        for (const auto& goal : scenario_.goals) {
            // A damage of 0 means that the goal is about towns alone. The map has room for one
            // damage goal, so a later one replaces an earlier one.
            if (goal.damage) {
                map_->NumberOfDamageToWin = goal.damage;
                map_->DamageToWinFaction = goal.faction;
            }
            // The key is the tile object itself and not its position, so a tile replaced after
            // this step would lose its goal.
            for (const QString& town : goal.towns)
                map_->listOfVPThatNeedsToBeHeld[goalIn(goal, town)] = goal.faction;
        }
    }

    std::shared_ptr<Tile> goalIn(const Scenario::Goal& goal, const QString& town) const {
        // A town may cover several hexes. The goal's part picks the first whose tile has that
        // type; without a part the first hex is taken.
        for (const Place* place : places_.known(goal.line, town)) {
            const auto& tile = map_->TilesTable.at(place->hex.x(), place->hex.y());
            if (goal.part.isEmpty() || tile->Type == goal.part) return tile;
        }
        throw SourceError(goal.line, town + " has no " + goal.part);
    }

    // Where snow never lies the summer stays; of the cold lands' waters all but the sea freeze.
    void winters() {
        for (int column = 0; column < base_.columns; ++column) {
            for (int row = 0; row < base_.rows; ++row) {
                Tile& tile = *map_->TilesTable.at(column, row);
                if (tile.Season == "Desert") continue;
                const bool isFresh = tile.Name == "Lake" || tile.Type == "River" || tile.Bridge;
                // Freezing takes both lines: fresh water must lie on the cold side of the snow
                // line and of the ice line. Desert tiles were skipped above and keep what the
                // catalogue says.
                tile.SeasonNeverChanges = !snow_.isCold(column, row);
                tile.CanFreezeInWinter = isFresh && !tile.SeasonNeverChanges && ice_.isCold(column, row);
            }
        }
    }

    // The game shapes the coasts when it shows the map. They must be known before, for a coast follows the
    // seasons of its land.
    void coasts() {
        // Neighbours are linked first, and each tile is prepared before the first coast is shaped,
        // because a coast depends on the tiles around it.
        Utils::GetAllTilesNeighbours(*map_);
        for (const auto& tile : map_->TilesTable) tile->SetRuntimeOptimizations();
        for (const auto& tile : map_->TilesTable) {
            Utils::SetAutoCoasts(*tile);
            if (tile->Type != "Sea") continue;
            // The kind is looked up by the name and season that the tile has after SetAutoCoasts,
            // so this can't move before it.
            Utils::UpdateTileProperties(*tile, *kinds_[tile->Name.text() + tile->Season.text()], false);
        }
    }

    // Heights and woods are written alike everywhere; between sand and rocks they belong to the desert.
    bool inDesert(int column, int row) const {
        // Sand is desert by its own mark; plain, marsh and water never are. The other marks go by
        // the hexes up to three columns and rows away, cut off at the map's edge. Sand must
        // outnumber open and wooded land: 10 to 9 is desert, 9 to 9 is not. Hills and mountains
        // count for neither.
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

    // A kind that isn't drawn for the season falls back to its Summer form. The result is a copy,
    // so that each hex can have its own owner, income and seasons without changing the table.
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
    // The players belong to the game that make() returns.
    QHash<QString, Player*> players_;
    QHash<QString, int> shares_;       // of income, by country
    QHash<QString, QString> holders_;  // by town
    QString season_;
    bool isOccupationQuiet_ = false;  // nobody rises in land that was lost before
    bool isPopulationQuiet_ = false;  // nobody rises at all
    Places places_;
};

// An army comes from the whole country, not only from the towns on the map, and each of its men can be
// replaced once.
void CallUpMen(Player& player) {
    int32_t serving = 0;
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        // The cost is computed afresh before it is read. Units that cost 3 and 5 give a bonus of
        // 16.
        unit->CalculateAndSetManpowerCost();
        serving += unit->manpowerCost;
    }
    player.BonusManpower = 2 * serving;
}

}  // namespace

std::unique_ptr<GameData> MakeGame(const Scenario& scenario, const BaseMap& base, const TileTable& table,
                                   const std::vector<std::shared_ptr<Unit>>& classes) {
    Maker maker(scenario, base, table);
    auto game = maker.make();
    // The deployment is given the maker's own places, so the maker stays alive beside it until the
    // game is done.
    Deployment deployment(maker.places(), classes, *game, scenario.fact("lines") == "yes");
    for (const auto& army : scenario.armies) deployment.deploy(army);
    // Comes before the reserves because it sorts by the tiles on which units stand. A unit without
    // a tile would be taken to stand at point 0,0 and disturb the fronts.
    OrderByFronts(*game);
    for (const auto& reserve : scenario.reserves) deployment.keepInReserve(reserve);
    // Counts the units listed at this moment, thus after armies and reserves and before the events
    // are written.
    for (const auto& player : game->listOfPlayers) CallUpMen(*player);
    WriteEvents(scenario, maker.places(), deployment, *game);
    return game;
}

// Where there are many towns, each brings less, so that one battle makes nobody a field marshal.
static int32_t ExperienceForTown(const Map& map) {
    // 10 towns bring 24 / 10 = 2 each. With 5 the result 4 is cut to 3, and with 30 the result 0
    // is raised to 1. No towns count as one, which avoids a division by zero.
    constexpr int32_t kForAll = 24, kMost = 3;
    const auto towns = std::count_if(map.TilesTable.begin(), map.TilesTable.end(),
                                     [](const auto& tile) { return tile->SecondaryObjective; });
    return std::clamp(kForAll / std::max(int32_t(towns), 1), 1, kMost);
}

// Sets the same fields at each call, so a game can go from one campaign to the next. A missing
// follow-up map is stored as an empty name and doesn't keep the previous campaign's.
void JoinCampaign(GameData& game, const Scenario::Campaign& campaign) {
    Map& map = *game.map;
    map.XPperSecondaryVP = ExperienceForTown(map);
    map.IsCampaign = true;
    map.OriginalCampaignCountry = campaign.nation;
    map.NextMap = campaign.afterVictory.value(0);
    map.NextMap2 = campaign.afterVictory.value(1);
    map.NextMapDefeat = campaign.afterDefeat.value(0);
    map.NextMap2Defeat = campaign.afterDefeat.value(1);
    auto& players = game.listOfPlayers;
    const auto leader = std::find_if(players.begin(), players.end(),
                                     [&](const auto& player) { return player->Country == campaign.nation; });
    if (leader == players.end()) throw SourceError(campaign.line, campaign.nation + " doesn't play");
    // Puts the campaign's nation first and keeps the round of turns: A, B, C led by C becomes C,
    // A, B.
    std::rotate(players.begin(), leader, players.end());
    for (const auto& player : players) {
        // Replaces the choice made in nations(): the human now plays the leader, and the computer
        // plays the rest, including the nation that began in the scenario.
        player->IsPlaying = player->IsPlayingFirst = player == players.front();
        player->IsComputer = player != players.front();
    }
}
