#include "battle/events/capitulation.h"

#include "base/log.h"
#include "battle/turn/map_refresh.h"
#include "battle/victory.h"
#include "board/board.h"
#include "core/persistence/boxed.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/readouts.h"
#include "units/unit.h"

namespace {

using Places = std::initializer_list<Coordinates>;

// On the map of the European theatre
constexpr int kSouthOfVichy = 101;  // rows
constexpr int kSouthOfCroatia = 93;
constexpr int kNorthernFrance = 70;  // from here on towns go back to Germany
constexpr Coordinates kKeysOfVichy[] = {{32, 37}, {35, 39}, {41, 42}, {43, 43}};
constexpr Coordinates kLeftToTheVictor[] = {{88, 88}, {93, 94},  {94, 93},  {94, 94},
                                            {94, 98}, {94, 101}, {116, 100}};
constexpr Coordinates kCroatia[] = {{148, 91}, {149, 92}, {150, 89}, {146, 84}, {150, 84}, {151, 84},
                                    {152, 84}, {155, 87}, {157, 89}, {158, 83}, {158, 84}, {157, 81},
                                    {156, 80}, {163, 82}, {155, 78}, {160, 78}, {157, 74}, {158, 74}};
constexpr Coordinates kEasternPoland[] = {
    {182, 132}, {181, 132}, {182, 131}, {176, 128}, {177, 128}, {181, 129}, {174, 125}, {174, 124},
    {182, 125}, {183, 126}, {176, 121}, {176, 120}, {183, 121}, {183, 120}, {179, 116}, {180, 115},
    {183, 115}, {177, 112}, {176, 111}, {177, 111}, {182, 110}, {174, 108}, {179, 107}};

template <size_t N>
bool IsIn(const Coordinates (&places)[N], const Tile& tile) {
    return std::find(std::begin(places), std::end(places), Coordinates{tile.PosX, tile.PosY}) !=
           std::end(places);
}

bool IsHistorical() {
    return PlayerSettings::Instance().ISHistoricalFocus;
}

bool MayStatesRise() {
    const Map& map = *GameData::Instance().map;
    const bool isEurope = map.SizeX == 300 || map.SizeY == 220;
    return !Peers::IsRealtimeMultiplayer() && IsHistorical() && isEurope &&
           (map.ScenarioName.isEmpty() || map.ScenarioName.toLower().contains("europe"));
}

Player* OfCountry(Symbol country) {
    return GameData::Instance().TryFindPlayerByCountry(country);
}

void GiveLand(Tile& tile, Player& owner) {
    tile.terrainOwner = &owner;
    HandOverTile(tile, owner);
}

void Mobilise(Player& player) {
    player.SetAvailableManpower(player.CalculateMaxManpower() - player.GetFieldedManpower());
}

// Towns whose home country is the loser's.
template <typename Visit>
void ForEachHomeTown(const Player& loser, Visit visit) {
    const auto towns = Session::now().victoryPoints;
    for (TileGO* town : towns) {
        if (town->tile->OriginalCountryOwner == loser.Country) visit(*town->tile);
    }
}

void ChangeSides(const std::shared_ptr<Unit>& unit, Player& from, Player& to) {
    to.ListOfUnits.push_back(unit);
    std::erase(from.ListOfUnits, unit);
    unit->OwnerName = to.Name;
    unit->OwnerPlayer = &to;
    if (unit->unitGO) unit->unitGO->SetSprite();
}

// It gives up when its last towns overseas are lost.
void AddCapitulationOf(const Player& vichy) {
    Map& map = *GameData::Instance().map;
    const auto event = Event::New(map.GetNewEventID());
    event->Name = "Capitulation : Vichy France";
    event->MasterPlayer = vichy.Country;
    event->Group = vichy.Country;
    event->ExecutionsLeft = 1;
    event->AIonly = event->HistoricalFocusOnly = true;
    event->SetCheckType(CheckTypes::VPS_LOSSES);
    event->VPsToBeLost.assign(std::begin(kKeysOfVichy), std::end(kKeysOfVichy));
    const auto action = EventAction::New();
    action->Type = ActionTypes::CAPITULATION;
    action->TargetPlayerName1 = vichy.Name;
    event->EventActions = {action};
    map.Events.push_back(event);
}

void CreateVichyFrance(Player* capturing, Player& loser) {
    if (!MayStatesRise() || loser.Country != Countries::France) return;
    const Player* germany = OfCountry(Countries::Germany);
    if (!germany || !germany->IsAlliedWith(capturing) || OfCountry(Countries::VichyFrance)) return;
    loser.ChangeFaction(Player::DEFAULT_FACTION, false, true);
    Player& vichy = AddPlayer(Countries::VichyFrance, "Axis", true, 7);
    ForEachHomeTown(loser, [&](Tile& town) {
        if (town.PosY > kSouthOfVichy || IsIn(kLeftToTheVictor, town)) return;
        GiveLand(town, vichy);
        if (IsIn(kKeysOfVichy, town)) town.OriginalCountryOwner = vichy.Country;
        if (town.GroundUnit && town.GroundUnit->OwnerName == loser.Name) {
            ChangeSides(std::shared_ptr<Unit>(town.GroundUnit), loser, vichy);
        }
    });
    Mobilise(vichy);
    AddCapitulationOf(vichy);
}

void CreateCroatia(const Player* capturing, const Player& loser) {
    if (!MayStatesRise() || loser.Country != Countries::Yugoslavia || !capturing ||
        capturing->Faction != "Axis" || OfCountry(Countries::Croatia)) {
        return;
    }
    Player& croatia = AddPlayer(Countries::Croatia, "Axis", true, 8);
    croatia.FixedIncome = 100;
    ForEachHomeTown(loser, [&](Tile& town) {
        if (town.PosY <= kSouthOfCroatia && IsIn(kCroatia, town)) GiveLand(town, croatia);
    });
    Mobilise(croatia);
}

void PartitionPoland(const Player* capturing, const Player& loser) {
    const bool isPartition =
        capturing && (capturing->Faction == "Axis" || capturing->Faction == "Communists");
    Player* soviets = OfCountry(Countries::SovietUnion);
    if (!MayStatesRise() || loser.Country != Countries::Poland || !isPartition || !soviets) return;
    ForEachHomeTown(loser, [&](Tile& town) {
        if (IsIn(kEasternPoland, town)) GiveLand(town, *soviets);
    });
}

void Disarm(Player& loser, Player* capturing) {
    loser.MoneyAmount = 0;
    Log::Info(QString("%1 capitulates: its %2 units in the field lay down their arms")
                  .arg(loser.Name.text())
                  .arg(loser.CountOurUnits()));
    loser.DestroyAndResetAllUnits(Peers::IsRealtimeMultiplayer() ? nullptr : capturing);
}

// Allies of the victor get their own towns back.
Player& HeirOf(const Tile& town, const Player& loser, Player& capturing) {
    if (town.PosY >= kNorthernFrance && loser.Country == Countries::VichyFrance &&
        capturing.Faction == "Allies") {
        if (Player* germany = OfCountry(Countries::Germany)) return *germany;
    }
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
            town->tileGO->SetVPFlag();
        }
        TellPeersOfTile(*town, reason);
    }
}

}  // namespace

Ending Capitulate(EventAction& action, const EventRun& run) {
    Player* loser = GameData::Instance().TryFindPlayerByName(action.TargetPlayerName1);
    if (!loser) return Ending::Completes;
    Player* capturing = run.capturing;
    const auto tellPeers = [&] { Peers::RunRPC("RPC_SyncPlayer", "O", {Boxed::borrow(*loser)}); };

    loser->NumberOfPartisansLost = 25;  // nobody rises for a while
    Dialogs::ShowRelationshipChangeMessage(loser->Country, {},
                                           LocalizationManager::GetLocalizedCountry(loser->Country) + ' ' +
                                               LocalizationManager::Translate("relationship-capitulated"));
    if (!run.hasCapture()) loser->Country = "Neutral";
    tellPeers();

    const Symbol victor = capturing ? capturing->Faction : Symbol();
    if (IsHistorical() && loser->Country == Countries::Italy && victor == "Allies") {
        Disarm(*loser, capturing);
        loser->ChangeFaction(victor, true, true);
    } else if (IsHistorical() && loser->Country == Countries::Romania && victor == "Communists") {
        loser->MoneyAmount = 0;
        loser->ChangeFaction(victor, true, true);
    } else {
        LoseLand(*loser, capturing, action.Type);
        if (IsHistorical() && loser->Country == Countries::VichyFrance && victor == "Allies") {
            loser->ChangeFaction(Player::DEFAULT_FACTION, true, true);
        } else {
            CreateVichyFrance(capturing, *loser);
            CreateCroatia(capturing, *loser);
            PartitionPoland(capturing, *loser);
        }
        Disarm(*loser, capturing);
    }
    action.Process();
    DiplomacyChanged(true);
    CheckIfEndOfScenario();
    Readouts::UpdateVPtext();
    tellPeers();
    return Ending::Completes;
}
