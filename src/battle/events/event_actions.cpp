/*
 * Carries out the actions of scenario events. CarryOut looks up the handler for an action's type,
 * and the handler finds nations and hexes anew by name or place, as they may have left the game.
 * Process books an action as done, so a handler that wants another try returns without it. The
 * Ending tells the caller how to go on with the event. Handlers take what is news from the state
 * before they change it, then tell players and peers and refresh the map where needed.
 */
#include "battle/events/event_actions.h"

#include "base/log.h"
#include "battle/combat/bombing.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/capitulation.h"
#include "battle/events/unread_messages.h"
#include "battle/moves/deployment.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/purchase/purchase.h"
#include "battle/town_owners.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/nations.h"
#include "battle/turn/unit_upkeep.h"
#include "battle/victory.h"
#include "board/board.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/units/figures.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "ports/peers.h"

namespace {

Player* Find(Symbol name) {
    return GameData::Instance().TryFindPlayerByName(name);
}
Player* FindOther(const EventAction& action) {  // no nation has a treaty with itself
    return action.TargetPlayerName2 == action.TargetPlayerName1 ? nullptr : Find(action.TargetPlayerName2);
}
Tile* TileOf(const EventAction& action) {
    Tile* tile = GameData::Instance().map->FindTile(action.PosX, action.PosY);
    // A hex without its tileGO counts as missing too, so callers use tileGO without testing it.
    if (!tile || !tile->tileGO) {
        Log::Warning(QString("A scenario event names the hex %1, %2, which the map lacks.")
                         .arg(action.PosX)
                         .arg(action.PosY));
        return nullptr;
    }
    return tile;
}

void RefreshAfterChangeOfLand() {
    // The recount goes first, so that the refresh and the check for the end don't work with old
    // counts of towns.
    RecountCapturedMajorVPs();
    DiplomacyChanged(true);
    CheckIfEndOfScenario();
}

// Adds a name to the nation's unread note of this type: however many units arrive or towns change hands, the
// nation gets one note of each type.
void AddToNote(Symbol owner, NotificationTypes type, QPointF place, const QString& name = {}) {
    // News of one's own or an ally's reinforcements is the only kind not marked as important.
    const bool isImportant =
        type != NotificationTypes::REINFORCEMENTS_PLAYER && type != NotificationTypes::REINFORCEMENTS_ALLIES;
    // A reference into the note itself: what is appended here shows up in the note.
    QString& names =
        Notification::Unread({.Type = type, .OwnerName = owner, .IsImportant = isImportant}, place)
            .Description;
    // Names are joined by semicolons, as in "12:7;13:7". Notes without names stay empty however
    // often they are added to.
    names += names.isEmpty() ? name : ';' + name;
}

// Money and income
Ending ChangeTreasury(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    if (!player) return Ending::Completes;
    const int32_t amount = action.MoneyAmount;
    // Multiplies before it divides, in 64 bits, and drops the fraction: 50 percent of 155 is 7750
    // / 100 = 77.
    const auto percentOf = [amount](int64_t money) { return int32_t(money * amount / 100); };
    switch (action.Type) {
        case ActionTypes::ADD_MONEY:
            // Money from a timed event is set aside in EventMoneyToProcess; from other events it
            // reaches the treasury at once.
            if (IsTimed(run.event)) {
                player->EventMoneyToProcess += amount;
            } else {
                AddMoney(*player, amount);
            }
            break;
        case ActionTypes::ADD_HQ_POINTS:
            AddHQPoints(*player, action.HQPointsAmount);
            break;
        case ActionTypes::RESET_INCOME:
            // A timed reset also cancels one turn's income: with an income of 120,
            // EventMoneyToProcess falls by 120. The treasury is emptied in both cases.
            if (IsTimed(run.event)) player->EventMoneyToProcess -= player->CalculateTurnIncome();
            if (Peers::IsRealtimeMultiplayer()) {
                RemoveMoney(*player, player->MoneyAmount);
            } else {
                player->MoneyAmount = 0;
            }
            break;
        case ActionTypes::SET_FIXED_INCOME:
            SetFixedIncome(*player, amount);
            break;
        case ActionTypes::SET_FIXED_INCOME_PERCENT:
            SetFixedIncome(*player, percentOf(player->FixedIncome));
            break;
        case ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT:
            // Brings baseIncome up to date before it is read. With a base of 500, of which 100 is
            // fixed, 50 percent gives (500 - 100) / 2 = 200 as the new fixed income. The second
            // call works that into the turn's income.
            player->CalculateTurnIncome();
            SetFixedIncome(*player, percentOf(int64_t(player->baseIncome) - player->FixedIncome));
            player->CalculateTurnIncome();
            break;
        default:
            // By the table below, only ADD_FIXED_INCOME gets here. A negative amount lowers the
            // income.
            SetFixedIncome(*player, player->FixedIncome + amount);
            break;
    }
    action.Process();
    return Ending::Completes;
}

// Relations. People decide for themselves unless the event forces them.
bool MayDecideFor(const Player& player, const EventRun& run) {
    return !IsPersons(player) || run.event.ForceHumanApplyEvent;
}

// Only what has changed is news: scenarios also order what has long come to pass.
void MakePeace(Player& player, Player& other) {
    // Read before RemoveWarWith, after which the two are no longer at war.
    const bool isNews = player.IsAtWarWith(&other);
    RemoveWarWith(player, other);
    if (!isNews) return;
    AddTruceWith(player, other);  // without a truce, computers declare war again in the same week
    TellNews(player.FamiliarName(), other.FamiliarName(), "relationship-made peace",
             ConcernedByPeace({&player, &other}));
    Peers::Tell(Calls::SignedPeace{player.Name, other.Name});
}

Ending MakePeace(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    Player* other = FindOther(action);
    // Only the first nation is asked, so a computer's nation can be ordered to make peace with a
    // person. Where the person may refuse, the action is left unbooked.
    if (!player || !other || !MayDecideFor(*player, run)) return Ending::Completes;
    MakePeace(*player, *other);
    action.Process();
    return Ending::Completes;
}

Ending MakePeaceWithFaction(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    if (!player || !MayDecideFor(*player, run)) return Ending::Completes;
    // A copy that keeps the nations alive and the loop steady while relations change.
    const auto players = GameData::Instance().listOfPlayers;
    for (const std::shared_ptr<Player>& other : players) {
        if (other.get() != player && other->Faction == action.TargetFactionName) MakePeace(*player, *other);
    }
    // Booked once for the whole faction, even when nobody in it was at war with the player.
    action.Process();
    return Ending::Completes;
}

Ending MakeAlliance(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    Player* other = FindOther(action);
    if (!player || !other || !MayDecideFor(*player, run)) return Ending::Completes;
    const bool isNews = !player->IsAlliedWith(other);
    // Runs for old allies as well: it also ends a war between the two and sets off events that
    // wait for this alliance.
    AddAllianceWith(*player, *other);
    action.Process();
    DiplomacyChanged(false);
    if (!isNews) return Ending::Completes;
    TellNews(player->FamiliarName(), other->FamiliarName(), "relationship-made alliance",
             ConcernedByAlliance({player, other}));
    Peers::Tell(Calls::AllianceMade{player->Name, other->Name});
    return Ending::Completes;
}

// Gives both nations of a war a faction: neutral nations never attack, not even for a person who leads them.
void TakeSides(Player& attacker, Player& attacked) {
    // Sets the factions directly instead of through ChangeFaction, which would end the alliances
    // and wars that both nations have. An attacker with a faction keeps it.
    attacker.Faction = SideAfterWar(attacker, attacked);
    if (attacked.Faction != Player::DEFAULT_FACTION) return;
    const Symbol side = SideAgainst(attacker.Faction, attacked);
    // A neutral attacked by the Axis joins the Allies. Where SideAgainst has no answer, as for a
    // communist nation attacked by the Communists, the country's own name becomes its faction.
    attacked.Faction = side.isEmpty() ? attacked.Country : side;
}

Ending DeclareWar(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    Player* other = FindOther(action);
    if (!player || !MayDecideFor(*player, run) || !other) return Ending::Completes;
    const bool isNews = !player->IsAtWarWith(other);
    if (isNews) TellRelation(*player, *other, "relationship-war declaration");
    // Comes before AddWarWith, which sends both nations to the peers on a new war, so that their
    // new factions go along.
    TakeSides(*player, *other);
    AddWarWith(*player, *other, true);
    action.Process();
    if (isNews) Peers::Tell(Calls::WarDeclaration{player->Name, other->Name});
    DiplomacyChanged(false);
    return Ending::Completes;
}

// Whether the nation keeps its faction because the person here is at war with it, whatever history says.
bool IsFactionChangeVetoed(const Player& player, Symbol faction) {
    const Player* human = Seats::now().here();
    // Only the person at this device can hold a nation back, and only while at war with it.
    if (!human || !human->IsAtWarWith(&player)) return false;
    const bool leaves = faction == Player::DEFAULT_FACTION;
    // On other maps than the official ones, an enemy may change to another side but can't turn
    // neutral.
    if (!GameData::Instance().map->IsOfficial) return leaves;
    if (faction == "Winter War" || faction == "Baltic States") return true;
    // On official maps, a person leading Germany keeps any enemy from turning neutral. Other
    // persons do so too, except against the Soviet Union, and a person leading Finland holds
    // nobody back this way.
    return leaves && (human->Country == Countries::Germany ||
                      (human->Country != Countries::Finland && player.Country != Countries::SovietUnion));
}

// A nation that changes sides stays at war with persons who have no ally on the new side.
void ChangeSides(Player& player, Symbol faction) {
    // Holds the nations by shared pointers, so the plain pointers in `opponents` stay valid
    // through the change.
    const auto players = GameData::Instance().listOfPlayers;
    std::vector<Player*> opponents;
    for (const std::shared_ptr<Player>& other : players) {
        // Gathered before ChangeFaction, which wipes the wars that this test looks for.
        if (IsPersons(*other) && other->IsAtWarWith(&player)) opponents.push_back(other.get());
    }
    ChangeFaction(player, faction, true);
    // A nation that turns neutral doesn't resume its wars with persons.
    if (faction == Player::DEFAULT_FACTION) return;
    for (Player* opponent : opponents) {
        // Looks for a third nation allied with both. If there is one, the person and the nation
        // are now on friendly terms and the old war stays ended; otherwise it is taken up again.
        const bool hasFriends = std::any_of(players.begin(), players.end(), [&](const auto& other) {
            return other.get() != &player && other->IsAlliedWith(&player) &&
                   opponent->IsAlliedWith(other.get());
        });
        // Not declared: an old war goes on, so events that wait for a declaration must not run.
        if (!hasFriends) AddWarWith(player, *opponent, false);
    }
}

Ending ChangeFaction(EventAction& action, const EventRun& run) {
    Player* player = Find(action.TargetPlayerName1);
    const Symbol faction = action.TargetFactionName;
    if (!player) return Ending::Completes;
    if (player->Faction == faction && IsTimed(run.event)) {
        action.Process();  // its day has come: tried again each round, it would undo later changes of side
        return Ending::Completes;
    }
    // Passed over without Process, so the action stays open: the person may be replaced by a
    // computer, or the nation may leave this faction and be called back.
    if (!MayDecideFor(*player, run) || player->Faction == faction) return Ending::PassedOver;
    if (IsFactionChangeVetoed(*player, faction)) {
        // A vetoed change is booked, so it isn't tried again once the person's war is over, and
        // the event's run ends here.
        action.Process();
        return Ending::EndsRun;
    }
    // Must exist before ChangeSides, to compare the wars from before and after.
    const ChangeOfWars wars(*player);
    ChangeSides(*player, faction);
    action.Process();
    DiplomacyChanged(false);
    TellAll(player->Country, {}, WriteWords({"relationship-joined faction", {KeptWord::Faction, faction}}));
    wars.Tell();
    return Ending::Completes;
}

// Reinforcements
struct Recruit {
    std::shared_ptr<Unit> unit;
    Player* owner = nullptr;
};

// None when the action has to wait or there is nothing left to wait for.
std::optional<Recruit> MakeUnit(EventAction& action, Ending& ending) {
    ending = Ending::Completes;
    Player* owner = Find(action.TargetPlayerName1);
    if (!owner) return {};
    // Works on a clone, so the event's own unit stays as the scenario gave it.
    const auto unit =
        action.Unit ? action.Unit->Clone(true) : Utils::GenerateNewUnit(action.UnitName, action.UnitCountry);
    ending = Ending::PassedOver;
    if (!Utils::IsUnitRegistered(*unit, false)) {
        Log::Error("Unit not registered: " + unit->Name.text() + ' ' + unit->Country.text());
        // Booked although no unit comes: another try would find the same unknown unit.
        action.Process();
        return {};
    }
    Utils::PatchUnit(*unit);
    unit->SetBaseFromClass(Utils::FindUnitClass(unit->Name, unit->Country));
    WorkOutFigures(*unit);
    Replenish(*unit);
    // Has to wait until the figures are worked out, or the unit would start with the strength of
    // an older MaxHP.
    unit->CurrHP = unit->MaxHP;
    unit->CalculateAndSetManpowerCost();
    if (unit->MaxPurchaseTime > 0) {
        if (unit->IsCommander) unit->IsWinterSpecialized = true;
        // Units with a purchase time are limited in number. At the limit the action is booked and
        // the unit is lost, not kept for later.
        if (owner->HasReachedMaxPurchaseLimit(*unit)) {
            action.Process();
            return {};
        }
    }
    while (unit->Lvl < action.UnitLevel && unit->Lvl < Unit::MAX_LEVEL) unit->AddXP(1);
    return Recruit{unit, owner};
}

void Join(EventAction& action, const Recruit& recruit) {
    // An arrival counts against the same limit as a purchase, so a gift from an event leaves room
    // for one less.
    if (recruit.unit->MaxPurchaseTime > 0) CountPurchase(*recruit.owner, recruit.unit->Name);
    AddUnit(*recruit.owner, recruit.unit);
    action.Process();
}

void TellOfReinforcements(const Recruit& recruit, QPointF place) {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        // The owner is tested first, so it gets the note for its own units and not the one for
        // allies. Only the owner reads the unit's name; nations that are neither allied nor at war
        // hear nothing.
        if (player.get() == recruit.owner) {
            AddToNote(player->Name, NotificationTypes::REINFORCEMENTS_PLAYER, place,
                      recruit.unit->Name.text());
        } else if (player->IsAlliedWith(recruit.owner)) {
            AddToNote(player->Name, NotificationTypes::REINFORCEMENTS_ALLIES, place);
        } else if (player->IsAtWarWith(recruit.owner)) {
            AddToNote(player->Name, NotificationTypes::REINFORCEMENTS_ENEMIES, place);
        }
    }
}

Ending AddToReserve(EventAction& action, const EventRun&) {
    Ending ending;
    const auto recruit = MakeUnit(action, ending);
    if (!recruit) return ending;
    // Set before Join, so the unit enters the owner's list as a reserve.
    recruit->unit->IsReserve = true;
    Join(action, *recruit);
    TellOfReinforcements(*recruit, {});
    return Ending::Completes;
}

Ending SpawnOnMap(EventAction& action, const EventRun&) {
    Tile* tile = TileOf(action);
    if (!tile) return Ending::PassedOver;
    Ending ending;
    const auto recruit = MakeUnit(action, ending);
    if (!recruit) return ending;
    const Symbol type = recruit->unit->Type;
    TileGO& hex = *tile->tileGO;
    // Planes and ground units have separate places on a hex, so a tank doesn't keep a plane out.
    // Boats need a sea hex besides. The test precedes Join: until there is room, nothing is
    // counted or booked, and the unit made here is dropped.
    if ((type == UnitTypes::Plane ? hex.airUnitGO : hex.groundUnitGO) ||
        (type == UnitTypes::Boat && tile->enumType != TileTypes::SEA)) {
        return Ending::PassedOver;  // to be tried again until there is room
    }
    Join(action, *recruit);
    SpawnUnit(hex, recruit->unit, {.hexes = {&hex}});
    TellOfReinforcements(*recruit, hex.position());
    return Ending::Completes;
}

// Land
void MakeRoomFor(const Player& newOwner, std::shared_ptr<Unit>& slot) {
    // A second pointer that keeps the unit alive after the slot is cleared, as the peers still
    // have to hear of it.
    const std::shared_ptr<Unit> unit = slot;
    // Only the new owner's unit may stay; even an ally's goes back to the reserve.
    if (!unit || unit->OwnerName == newOwner.Name) return;
    ReturnToReserve(*unit, "its town has a new owner");
    slot = nullptr;
    Peers::Tell(Calls::SyncUnit{unit, false});
    Peers::Tell(Calls::DespawnUnit{unit->ID, unit->OwnerName});
}

Ending Finish(EventAction& action, Tile& changed) {
    // Shared by handlers whose whole effect lies in one hex: the peers get the hex as it is after
    // the change.
    action.Process();
    Peers::Tell(Calls::SyncTile{changed.GetCoord(), Calls::Lend(changed), action.Type});
    return Ending::Completes;
}

bool MayTakeTown(const Tile& town, const Player* holder, const Player& capturer, const EventAction& action,
                 const Event& event) {
    // An event for computers may name the nation that loses towns by it. Such an event takes no town from a
    // person, whether the person leads that nation or another one that holds the town by now.
    const Symbol pays = event.MasterPlayer;
    // An empty name, "None" or the capturer's own country means that no payer is named.
    const bool isPayerNamed = !pays.isEmpty() && pays != "None" && pays != capturer.Country;
    if (event.AIonly && isPayerNamed && holder && IsPersons(*holder)) return false;
    if (!action.OriginalOwnerOnly) return true;
    const Symbol home = town.OriginalCountryOwner;
    // With OriginalOwnerOnly, the town must be home to the holder or to the capturer. A Polish
    // town held by Germany can go to Poland, but not to the Soviet Union.
    const bool isAnybodysHome = (holder && holder->Country == home) || capturer.Country == home;
    // In a dated event, a town between two nations at war is left to the fighting.
    const bool isFoughtFor = event.CheckType == CheckTypes::DATE && holder && holder->IsAtWarWith(&capturer);
    return isAnybodysHome && !isFoughtFor;
}

Ending ChangeOwnerOfVP(EventAction& action, const EventRun& run) {
    Player* capturer = Find(action.TargetPlayerName1);
    Tile* tile = TileOf(action);
    if (!capturer || !tile || !tile->IsVictoryPoint) return Ending::Completes;
    if (tile->OwnerName == capturer->Name) {  // the nation holds the town already, and keeps it
        // The town is awarded here and on a real change of hands, but not when MayTakeTown
        // refuses.
        TownAtStake::Award(*tile);
        action.Process();
        return Ending::Completes;
    }
    const Player* loser = Find(tile->OwnerName);  // not always run.losing, whose loss set off the event
    if (!MayTakeTown(*tile, loser, *capturer, action, run.event)) {
        action.Process();
        return Ending::Completes;
    }
    // Awarded before HandOverTile, while the old owner is still on the hex.
    TownAtStake::Award(*tile);
    tile->NumberOfTurnsSinceVPGotCaptured = 0;
    HandOverTile(*tile, *capturer);
    const QPointF place = tile->tileGO->position();
    // Towns go into the notes by their coordinates, such as "12:7", which AddToNote strings
    // together.
    const QString town = QString("%1:%2").arg(tile->PosX).arg(tile->PosY);
    // There is no loser when nobody held the town, or when its holder has left the game.
    if (loser) {
        AddToNote(loser->Name, NotificationTypes::TERRITORY_LOSS, place, town);
        TellFriendsOfLoss(*tile, *loser, *capturer);
    }
    AddToNote(capturer->Name, NotificationTypes::TERRITORY_GAIN, place, town);
    // Both slots are cleared before the hex is sent to the peers below, so they don't get the old
    // garrison with it.
    MakeRoomFor(*capturer, tile->GroundUnit);
    MakeRoomFor(*capturer, tile->AirUnit);
    action.Process();
    Peers::Tell(Calls::SyncTile{tile->GetCoord(), Calls::Lend(*tile), action.Type});
    RefreshAfterChangeOfLand();
    return Ending::Completes;
}

Ending AddVictoryPoint(EventAction& action, const EventRun&) {
    Player* owner = Find(action.TargetPlayerName1);
    Tile* tile = TileOf(action);
    if (!owner || !tile) return Ending::Completes;
    tile->IsVictoryPoint = true;
    tile->terrainOwner = owner;
    // A home that the scenario has set stays. Only a hex without one becomes home soil of the new
    // owner, which later decides who inherits it in a capitulation.
    if (tile->OriginalCountryOwner.isEmpty()) tile->OriginalCountryOwner = owner->Country;
    tile->NumberOfTurnsSinceVPGotCaptured = 0;
    HandOverTile(*tile, *owner);
    // Follows the handover, so that whatever is worked out from the towns sees the new one
    // complete with its owner.
    TownsChanged();
    return Finish(action, *tile);
}

Ending RemoveVictoryPoint(EventAction& action, const EventRun&) {
    Tile* tile = TileOf(action);
    // The nation serves only as a condition: if it has left the game, the town stays.
    if (!Find(action.TargetPlayerName1) || !tile) return Ending::Completes;
    StrikeTown(*tile);
    return Finish(action, *tile);
}

Ending DestroyTile(EventAction& action, const EventRun&) {
    Tile* tile = TileOf(action);
    if (!tile) return Ending::Completes;
    // This call takes a hex and does the work. A hex that can't be destroyed is left alone, yet
    // the action is booked.
    if (IsDestroyable(*tile)) DestroyTile(*tile);
    action.Process();
    return Ending::Completes;
}

Ending SetTile(EventAction& action, const EventRun&) {
    Tile* tile = TileOf(action);
    if (!tile) return Ending::Completes;
    const Map& map = *GameData::Instance().map;
    // Read before the hex is changed, since the old season counts: a hex under snow stays so, and
    // on a winter map others join it unless snow is off or their season is fixed.
    const bool isSnowy =
        tile->Season == "Winter" || (map.IsWinter && map.AllowSnowInWinter && !tile->SeasonNeverChanges);
    // A scratch hex that only carries name and season, to find the matching kind in the catalogue.
    Tile kind;
    kind.Name = action.TileName;
    // Only "Summer" gives way to snow; another season that the action asks for is taken as it is.
    kind.Season = action.TileSeason == "Summer" && isSnowy ? Symbol("Winter") : action.TileSeason;
    kind.SetTileSeason();
    tile->Name = action.TileName;
    // Old damage doesn't pass to the new kind: the bridge is whole and the time of low production
    // starts over.
    tile->IsBridgeDestroyed = false;
    tile->NumberOfTurnsAtLowProd = 0;
    Utils::UpdateTileProperties(*tile, Utils::GetOriginalTile(kind), false);
    tile->tileGO->SetSprite();
    return Finish(action, *tile);
}

Ending SetTileName(EventAction& action, const EventRun&) {
    Tile* tile = TileOf(action);
    if (!tile) return Ending::Completes;
    tile->CityName = action.CityName;
    tile->tileGO->SetCityName();
    return Finish(action, *tile);
}

// Nations and news
Ending ChangeCountry(EventAction& action, const EventRun&) {
    Player* player = Find(action.TargetPlayerName1);
    if (!player) return Ending::Completes;
    // Kept because TakeCountry overwrites it, and the news names both the old country and the new.
    const Symbol before = player->Country;
    TakeCountry(*player, action.TargetCountryName);
    TakeOverResearch(*player);
    action.Process();
    Notification::Add({.Type = NotificationTypes::COUNTRY_CHANGED,
                       .OwnerName = player->Name,
                       .Description = player->Country,
                       .IsImportant = true});
    TellNews(before, player->Country,
             WriteWords({"notif-country change", {KeptWord::Nation, player->Country}}), {player});
    RedrawNation(*player);
    Peers::Tell(Calls::CountryChange{player->Name, player->Country});
    return Ending::Completes;
}

Ending ShowMessage(EventAction& action, const EventRun&) {
    // The nation's name is passed on as it stands, without a check that the nation is still in the
    // game.
    TellStory(action.MessageText, action.TargetPlayerName1);
    Peers::Tell(Calls::ShowMessage{action.MessageText, action.TargetPlayerName1});
    action.Process();
    return Ending::Completes;
}

Ending AddNation(EventAction& action, const EventRun&) {
    AddPlayer(action.TargetCountryName, action.TargetFactionName, true, action.PlayerIndex,
              action.TargetIdeology);
    action.Process();
    return Ending::Completes;
}

Ending RemoveNation(EventAction& action, const EventRun&) {
    Player* player = Find(action.TargetPlayerName1);
    if (!player) return Ending::Completes;
    RemovePlayer(*player);
    // Uses the name from the action, as `player` may no longer exist after RemovePlayer.
    Peers::Tell(Calls::RemovePlayer{action.TargetPlayerName1});
    action.Process();
    RefreshAfterChangeOfLand();
    return Ending::Completes;
}

// Seven types share ChangeTreasury, which tells them apart by action.Type. A new type of money
// needs a case there as well as an entry here: without the case it would fall to the default and
// raise the fixed income.
const std::unordered_map<ActionTypes, Ending (*)(EventAction&, const EventRun&)> kActions = {
    {ActionTypes::ADD_MONEY, ChangeTreasury},
    {ActionTypes::ADD_HQ_POINTS, ChangeTreasury},
    {ActionTypes::CAPITULATION, Capitulate},
    {ActionTypes::SPAWN_UNIT, SpawnOnMap},
    {ActionTypes::MAKE_PEACE, MakePeace},
    {ActionTypes::MAKE_ALLIANCE, MakeAlliance},
    {ActionTypes::FACTION_CHANGE, ChangeFaction},
    {ActionTypes::DECLARE_WAR, DeclareWar},
    {ActionTypes::ADD_UNIT_RESERVE, AddToReserve},
    {ActionTypes::CHANGE_VP_OWNERSHIP, ChangeOwnerOfVP},
    {ActionTypes::SHOW_MESSAGE, ShowMessage},
    {ActionTypes::MAKE_PEACE_FACTION, MakePeaceWithFaction},
    {ActionTypes::DESTROY_TILE, DestroyTile},
    {ActionTypes::COUNTRY_CHANGE, ChangeCountry},
    {ActionTypes::RESET_INCOME, ChangeTreasury},
    {ActionTypes::SET_FIXED_INCOME, ChangeTreasury},
    {ActionTypes::SET_FIXED_INCOME_PERCENT, ChangeTreasury},
    {ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, ChangeTreasury},
    {ActionTypes::ADD_FIXED_INCOME, ChangeTreasury},
    {ActionTypes::SET_TILE, SetTile},
    {ActionTypes::ADD_VP, AddVictoryPoint},
    {ActionTypes::REMOVE_VP, RemoveVictoryPoint},
    {ActionTypes::SET_TILE_NAME, SetTileName},
    {ActionTypes::ADD_PLAYER, AddNation},
    {ActionTypes::REMOVE_PLAYER, RemoveNation},
};

}  // namespace

Ending CarryOut(EventAction& action, const EventRun& run) {
    const auto found = kActions.find(action.Type);
    // A type without a handler completes without being booked and changes nothing.
    return found == kActions.end() ? Ending::Completes : found->second(action, run);
}
