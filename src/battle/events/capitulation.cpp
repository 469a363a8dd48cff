/*
 * Carries out a nation's surrender. Everybody is told first, while the loser still bears its
 * country's name. Then it either goes over to the victor's side with its land, as Italy and
 * Romania can, or its towns are handed out, new states and neighbours take their shares of its
 * homeland, and its army is disbanded. The shares come from will events in the scenario. The order
 * matters: heirs of towns depend on wars that later steps end, and garrisons must change sides
 * before the loser's units are destroyed.
 */
#include "battle/events/capitulation.h"

#include "base/log.h"
#include "battle/army.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/town_owners.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/nations.h"
#include "battle/victory.h"
#include "board/board.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "ports/peers.h"

#include <algorithm>

namespace {

// Towns that a scenario leaves to the heir of a nation that capitulates, as a will lists them
// (Event::IsWill). Without an heir: the towns without which the nation gives up.
std::vector<Coordinates> TownsLeftBy(Symbol loser, Symbol heir) {
    // The first will that fits counts. No will gives an empty list, which callers take as no share
    // for that heir.
    for (const std::shared_ptr<Event>& event : GameData::Instance().map->Events) {
        const bool isWill = event->IsWill() && event->Player1Check == loser;
        if (isWill && (event->Player2Check == heir || (heir.isEmpty() && event->Player2Check.isEmpty())))
            return event->VPsToBeLost;
    }
    return {};
}

bool IsIn(const std::vector<Coordinates>& places, const Tile& tile) {
    return std::find(places.begin(), places.end(), Coordinates{tile.PosX, tile.PosY}) != places.end();
}

bool IsHistorical() {
    return Rules::now().historicalFocus;
}

bool MayStatesRise() {
    // New states rise only with historical focus, and not in realtime multiplayer.
    return !Peers::IsRealtimeMultiplayer() && IsHistorical();
}

Player* OfCountry(Symbol country) {
    return GameData::Instance().TryFindPlayerByCountry(country);
}

void GiveLand(Tile& tile, Player& owner) {
    tile.terrainOwner = &owner;
    HandOverTile(tile, owner);
}

void Mobilise(Player& player) {
    // Fills the reserve up to the limit: with room for 500 men and 120 in the field, 380 become
    // available.
    player.SetAvailableManpower(player.CalculateMaxManpower() - player.GetFieldedManpower());
}

// Towns whose home country is the loser's.
template <typename Visit>
void ForEachHomeTown(const Player& loser, const std::vector<Coordinates>& left, Visit visit) {
    // Walks a copy of the list, since a visit hands towns over.
    const auto towns = Towns::now().victoryPoints;
    for (Tile* town : towns) {
        // Goes by home country and not by present owner, so it still finds towns that LoseLand has
        // just given to the victor.
        if (town->OriginalCountryOwner == loser.Country && IsIn(left, *town)) visit(*town);
    }
}

// `unit` must not refer to an element of the old owner's list, which the erase would move or
// destroy; the caller passes a pointer of its own.
void ChangeSides(const std::shared_ptr<Unit>& unit, Player& from, Player& to) {
    to.ListOfUnits.push_back(unit);
    std::erase(from.ListOfUnits, unit);
    unit->OwnerName = to.Name;
    unit->OwnerPlayer = &to;
    if (unit->unitGO) unit->unitGO->SetSprite();
}

void AddCapitulationOf(const Player& vichy, const std::vector<Coordinates>& keys) {
    Map& map = *GameData::Instance().map;
    const auto event = Event::New(map.GetNewEventID());
    event->Name = "Capitulation : Vichy France";
    event->MasterPlayer = vichy.Country;
    event->Group = vichy.Country;
    // Vichy France gives up once, when the towns in `keys` are lost.
    event->ExecutionsLeft = 1;
    event->AIonly = event->HistoricalFocusOnly = true;
    event->SetCheckType(CheckTypes::VPS_LOSSES);
    event->VPsToBeLost = keys;
    const auto action = EventAction::New();
    action->Type = ActionTypes::CAPITULATION;
    action->TargetPlayerName1 = vichy.Name;
    event->EventActions = {action};
    map.Events.push_back(event);
}

void CreateVichyFrance(Player* capturing, Player& loser) {
    if (!MayStatesRise() || loser.Country != Countries::France) return;
    const Player* germany = OfCountry(Countries::Germany);
    // Needs Germany in the game as an ally of the victor, and no Vichy France as yet.
    if (!germany || !germany->IsAlliedWith(capturing) || OfCountry(Countries::VichyFrance)) return;
    const auto left = TownsLeftBy(loser.Country, Countries::VichyFrance);
    const auto keys = TownsLeftBy(Countries::VichyFrance, {});
    if (left.empty()) return;
    // France drops its old wars and alliances before the new state enters the game.
    ChangeFaction(loser, Player::DEFAULT_FACTION, false);
    Player& vichy = AddPlayer(Countries::VichyFrance, "Axis", true, 7);
    ForEachHomeTown(loser, left, [&](Tile& town) {
        GiveLand(town, vichy);
        // A key town becomes Vichy's home soil, so HeirOf and ForEachHomeTown treat it as Vichy's
        // from now on.
        if (IsIn(keys, town)) town.OriginalCountryOwner = vichy.Country;
        // The garrison goes with its town. Left with France, it would be destroyed by the Disarm
        // that follows in Capitulate.
        if (town.GroundUnit && town.GroundUnit->OwnerName == loser.Name) {
            ChangeSides(std::shared_ptr<Unit>(town.GroundUnit), loser, vichy);
        }
    });
    Mobilise(vichy);
    if (!keys.empty()) AddCapitulationOf(vichy, keys);
}

void CreateCroatia(const Player* capturing, const Player& loser) {
    if (!MayStatesRise() || loser.Country != Countries::Yugoslavia || !capturing ||
        capturing->Faction != "Axis" || OfCountry(Countries::Croatia)) {
        return;
    }
    const auto left = TownsLeftBy(loser.Country, Countries::Croatia);
    if (left.empty()) return;
    Player& croatia = AddPlayer(Countries::Croatia, "Axis", true, 8);
    // Croatia takes over its friends' wars: nobody declares war on a state without an army.
    ChangeFactionWithNews(croatia, "Axis");
    croatia.FixedIncome = 100;
    ForEachHomeTown(loser, left, [&](Tile& town) { GiveLand(town, croatia); });
    Mobilise(croatia);
}

void PartitionPoland(const Player* capturing, const Player& loser) {
    // The Soviet share is due whether the Axis or the Communists took Poland. Without a will the
    // list is empty and no town moves.
    const bool isPartition =
        capturing && (capturing->Faction == "Axis" || capturing->Faction == "Communists");
    Player* soviets = OfCountry(Countries::SovietUnion);
    if (!MayStatesRise() || loser.Country != Countries::Poland || !isPartition || !soviets) return;
    ForEachHomeTown(loser, TownsLeftBy(loser.Country, soviets->Country),
                    [&](Tile& town) { GiveLand(town, *soviets); });
}

void Disarm(Player& loser, Player* capturing) {
    loser.MoneyAmount = 0;
    // Logged before the units are destroyed, while the count still holds.
    Log::Info(QString("%1 capitulates: its %2 units in the field lay down their arms")
                  .arg(loser.Name.text())
                  .arg(loser.CountOurUnits()));
    DestroyAndResetAllUnits(loser, Peers::IsRealtimeMultiplayer() ? nullptr : capturing);
}

// Who gets a town of the loser: the nation whose home it is, or the victor if the two are at war. Germany
// gets what Vichy France leaves it if the victor is one of the Allies.
Player& HeirOf(const Tile& town, const Player& loser, Player& capturing) {
    Player* const germany = OfCountry(Countries::Germany);
    if (germany && loser.Country == Countries::VichyFrance && capturing.Faction == "Allies" &&
        IsIn(TownsLeftBy(loser.Country, germany->Country), town)) {
        return *germany;
    }
    // A town whose home is a third nation returns there, unless that nation fights the victor. For
    // the loser's own towns `home` is the loser itself, and only its war with the victor passes
    // them on.
    Player* home = GameData::Instance().TryFindPlayerByCountry(town.OriginalCountryOwner);
    return home && !home->IsAtWarWith(&capturing) ? *home : capturing;
}

void LoseLand(Player& loser, Player* capturing, ActionTypes reason) {
    for (const std::shared_ptr<Tile>& town : GameData::Instance().map->TilesTable) {
        if (!town->IsVictoryPoint || town->OwnerName != loser.Name) continue;
        town->NumberOfTurnsSinceVPGotCaptured = 0;
        if (capturing) {
            HandOverTile(*town, HeirOf(*town, loser, *capturing));
        } else {
            // Without a victor the town keeps its owner and only its flag is redrawn.
            town->tileGO->SetVPFlag();
        }
        Peers::Tell(Calls::SyncTile{town->GetCoord(), Calls::Lend(*town), reason});
    }
}

}  // namespace

Ending Capitulate(EventAction& action, const EventRun& run) {
    Player* loser = GameData::Instance().TryFindPlayerByName(action.TargetPlayerName1);
    if (!loser) return Ending::Completes;
    // An earlier action of the event may have taken the victor out of the game.
    Player* capturing =
        run.capturing ? GameData::Instance().TryFindPlayerByName(run.capturing->Name) : nullptr;
    const auto tellPeers = [&] { Peers::Tell(Calls::SyncPlayer{Calls::Lend(*loser)}); };

    // No partisans rise for the loser for a while, or ever where a scenario forbids them by a higher number.
    loser->NumberOfPartisansLost = std::max<int16_t>(loser->NumberOfPartisansLost, 25);
    // Has to come before the country is overwritten below, or the news would name "Neutral".
    TellAll(loser->Country, {},
            WriteWords({{KeptWord::Nation, loser->Country}, " ", "relationship-capitulated"}));
    // With no victor the nation loses its country, so none of the cases below that ask for a
    // certain country applies.
    if (!capturing) loser->Country = "Neutral";
    tellPeers();

    const Symbol victor = capturing ? capturing->Faction : Symbol();
    if (IsHistorical() && loser->Country == Countries::Italy && victor == "Allies") {
        // Italy keeps its towns but loses army and money, and then joins the Allies. Romania below
        // loses only its money.
        Disarm(*loser, capturing);
        ChangeFactionWithNews(*loser, victor);
    } else if (IsHistorical() && loser->Country == Countries::Romania && victor == "Communists") {
        loser->MoneyAmount = 0;
        ChangeFactionWithNews(*loser, victor);
    } else {
        // Must run before the changes of faction below: they end the loser's wars, and HeirOf
        // would then leave the loser its own towns.
        LoseLand(*loser, capturing, action.Type);
        if (IsHistorical() && loser->Country == Countries::VichyFrance && victor == "Allies") {
            ChangeFaction(*loser, Player::DEFAULT_FACTION, true);
        } else {
            CreateVichyFrance(capturing, *loser);
            CreateCroatia(capturing, *loser);
            PartitionPoland(capturing, *loser);
        }
        // Comes last, so that garrisons handed to Vichy France are no longer among the loser's
        // units.
        Disarm(*loser, capturing);
    }
    action.Process();
    DiplomacyChanged(true);
    CheckIfEndOfScenario();
    // The peers had the loser's state before its fall; this sends the result.
    tellPeers();
    return Ending::Completes;
}
