/*
 * Replays wars to see that a game which merely hears of them reaches the same state, and feeds
 * single calls into a game to see what it makes of them. The broad tests let TwoDevices play a
 * scenario as master and then hear it as guest, comparing on the way. The others open a scenario
 * or lay out a small battlefield, pass calls through Hear and read the result from GameData, the
 * units or the view. Game, turn and settings are global, so the fixture resets the settings before
 * a test begins.
 */
#include "base/random.h"
#include "battle/turn/told_turn.h"
#include "calls/scope.h"
#include "core/content/shipped_files.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/scenario_events.h"
#include "core/world/towns.h"
#include "host/assets.h"
#include "host/before_next_scene.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"
#include "ports/map_camera.h"
#include "realtime/room_nations.h"
#include "support/battlefield.h"
#include "support/captions.h"
#include "support/host.h"
#include "support/two_devices.h"
#include "view/camera_go.h"

namespace {

struct MirrorTest : HostTest {
    MirrorTest() {
        PlayerSettings::Reset();
        PlayerSettings::Instance().IsQuickMovement = true;
        PlayerSettings::Instance().AutosavesAmount = 0;
        WriteAllFilesToDisk();
    }
    static QString FileOf(const char* scenario) {
        return Assets::ContentFolder() + "/Standalone Scenarios/" + scenario + ".sav";
    }
    // The file is read while the callback is being made, not when it runs: the capture holds the
    // finished game, and the callback moves it into GameData. It has to be set before Load, as it
    // is meant for the next scene.
    static void Open(const char* scenario) {
        Scenes::BeforeNext([game = Utils::ReadGame(FileOf(scenario))] {
            GameData::Instance().SetData(std::move(*game));
            for (const auto& player : GameData::Instance().listOfPlayers) player->IsComputer = true;
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
    }
};

// Sends a call through bytes, as a peer would: its values are packed here, and Apply unpacks them
// and decides whether the sender may do this. Without a named sender it comes from the master, so
// tests that aren't about rights can leave him out.
void Hear(const auto& call, const Sender& from = {.isMaster = true}) {
    MultiplayerManager::Apply(call.kName, Utils::ConvertObjectToByteArray(Peers::ValuesOf(call)), from);
}

// Finnish towns that the Soviet Union has held for long.
void LetFinlandRise(GameData& game) {
    int towns = 0;
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        // The counter stands last in the condition, so it goes up only for Soviet towns that are
        // victory points. With twelve of them the fifth and the tenth are marked, and the others
        // stay as they are.
        if (!tile->IsVictoryPoint || tile->OwnerName != "Soviet Union" || ++towns % 5 != 0) continue;
        tile->OriginalCountryOwner = "Finland";
        tile->NumberOfTurnsSinceVPGotCaptured = 30;
    }
}

}  // namespace

// Walks, fights, captures, purchases, research, events, weather, partisans. `./dev simulate --peer` tells
// what differs.
TEST_F(MirrorTest, WhoeverHearsAWarComesToTheSameGame) {
    Random::MakeRepeatable(1);
    TwoDevices devices(FileOf("Winter War 1939"));
    devices.onOpen = LetFinlandRise;
    devices.PlayAsMaster(8);
    int compared = 0;
    // A replay that compared nothing would find no difference either, so the comparisons are
    // counted and must reach the 8 that the master was asked to play.
    devices.onCompared = [&compared](bool) { ++compared; };
    // The guest draws from another seed than the master. With the same one he might roll the same
    // numbers by himself, and a result that the master hadn't told would go unnoticed.
    Random::MakeRepeatable(2);
    const auto difference = devices.HearAsGuest();
    EXPECT_FALSE(difference);
    EXPECT_GE(compared, 8);
    for (const char* call : {"RPC_MoveUnit", "RPC_AttackUnit", "RPC_KillUnit", "RPC_CaptureVP"})
        EXPECT_TRUE(devices.told.contains(call)) << call;
    EXPECT_TRUE(GameData::Instance().TryFindPlayerByName("Finland")->PurchasedUnits.contains("Partisans"));
}

// The master's events come between the steps of a new round. Here they give the land on which one unit stands
// to its own side, so that it may stay. Another unit has to go.
TEST_F(MirrorTest, WhoMustLeaveForeignLandIsKnownAfterTheEvents) {
    Random::MakeRepeatable(1);
    TwoDevices devices(FileOf("Operation Weserubung"));
    devices.onOpen = [](GameData& game) {
        Player &germany = *game.TryFindPlayerByName("Nazi Germany"),
               &denmark = *game.TryFindPlayerByName("Denmark");
        germany.PlayersAtWar->remove(denmark.Name);
        denmark.PlayersAtWar->remove(germany.Name);
        // MaxMP goes to zero along with CurrMP, so filling the points up again gives nothing, and
        // no German unit can walk off a foreign hex by itself.
        for (const std::shared_ptr<Unit>& unit : germany.ListOfUnits) unit->MaxMP = unit->CurrMP = 0;
        const auto place = [&game](Tile::Coordinates from, Tile::Coordinates to) {
            Tile &home = *game.map->FindTile(from.X, from.Y), &abroad = *game.map->FindTile(to.X, to.Y);
            // The swap amounts to a move because one hex is occupied and the other empty. When the
            // assertion fails it leaves just this lambda: the test is marked as failed, yet the
            // play goes on.
            ASSERT_TRUE(home.GroundUnit && !abroad.GroundUnit);
            std::swap(home.GroundUnit, abroad.GroundUnit);
        };
        place({29, 0}, {29, 6});    // Jutland
        place({11, 49}, {41, 31});  // Sweden, which stays Swedish
    };
    devices.PlayAsMaster(2);
    Random::MakeRepeatable(2);
    EXPECT_FALSE(devices.HearAsGuest());
}

// A person's units are supplied as his turn begins, a computer's aren't.
TEST_F(MirrorTest, WhoeverHearsTooLateThatAPersonIsBackKnowsHisTurnAtItsEnd) {
    Random::MakeRepeatable(1);
    TwoDevices devices(FileOf("Winter War 1939"), false);
    devices.onOpen = [](GameData& game) {
        Player& finland = *game.TryFindPlayerByName("Finland");
        finland.UserId = game.listOfPlayers.front()->UserId;
        for (const auto& unit : finland.ListOfUnits) {
            unit->AutoSupplies = true;
            unit->NoAmmoTurn1 = true;
        }
    };
    // While somebody else plays, Finland is handed back to its person under the EachByItself
    // scope. The LeadNation call goes out in Finland's own turn, when that turn has already begun
    // as a person's here and as a computer's for whoever listens.
    devices.giveOrders = [](const Player& person) {
        Player& finland = *GameData::Instance().TryFindPlayerByName("Finland");
        if (&person == &finland) return Peers::Tell(Calls::LeadNation{finland.Name, false});
        const Peers::Scope scope(Peers::Doing::EachByItself);
        if (finland.IsComputer) RoomNations::LetLead(finland, false);
    };
    devices.PlayAsMaster(2);
    Random::MakeRepeatable(2);
    EXPECT_FALSE(devices.HearAsGuest());
}

// Denmark's burning towns become German as a round begins, and the land around them too.
TEST_F(MirrorTest, ATownThatAnEventGivesAwayIsRepairedEverywhere) {
    Random::MakeRepeatable(1);
    TwoDevices devices(FileOf("Operation Weserubung"));
    devices.onOpen = [](GameData& game) {
        const auto event = Event::New(900);
        event->SetCheckType(CheckTypes::TURN_COUNT);
        event->CheckTurnCount = 2;
        // Chance 100 takes the dice out of it, and a single execution lets the event happen at
        // turn count 2 and not again.
        event->Chance = 100;
        event->MaxExecutions = event->ExecutionsLeft = 1;
        event->EventActions.clear();
        const Player& first = *game.listOfPlayers.front();
        for (int32_t column = 0; column < game.map->SizeX; ++column) {
            for (int32_t row = 0; row < game.map->SizeY; ++row) {
                Tile* const tile = game.map->FindTile(column, row);
                if (!tile || !tile->IsVictoryPoint || tile->OwnerName != "Denmark") continue;
                tile->NumberOfTurnsAtLowProd = 5;
                const auto action = EventAction::New();
                action->Type = ActionTypes::CHANGE_VP_OWNERSHIP;
                action->TargetPlayerName1 = first.Name;
                action->PosX = column;
                action->PosY = row;
                event->EventActions.push_back(action);
            }
        }
        // Without a Danish town the event would do nothing, and both games would agree without
        // having been put to the test.
        ASSERT_FALSE(event->EventActions.empty());
        game.map->Events = {event};
    };
    devices.PlayAsMaster(2);
    Random::MakeRepeatable(2);
    EXPECT_FALSE(devices.HearAsGuest());
}

// Gives the Finnish towns away in one long message that arrives in pieces. Nothing may change
// before the last piece is there. Then the land, counted by terrainOwner, must follow, though the
// message speaks of the towns alone.
TEST_F(MirrorTest, TheLandAroundATownThatAnEventGivesAwayIsOpenToItsNewOwner) {
    Open("Winter War 1939");
    const GameData& game = GameData::Instance();
    const Player& soviets = *game.TryFindPlayerByName("Soviet Union");
    const auto countLand = [&] {
        return std::ranges::count_if(game.map->TilesTable,
                                     [&](const auto& tile) { return tile->terrainOwner == &soviets; });
    };
    QByteArray news;
    QDataStream written(&news, QIODevice::WriteOnly);
    for (const Tile* town : Towns::now().victoryPoints) {
        const auto told = std::make_shared<Tile>(*town);
        told->AirUnit = told->GroundUnit = nullptr;
        if (told->OwnerName == "Finland") told->OwnerName = soviets.Name;
        const Calls::SyncTile call{told->GetCoord(), told};
        written << QByteArray(call.kName) << Utils::ObjectToBlob(Peers::ValuesOf(call));
    }
    news = Utils::Compress(news);
    const auto before = countLand();
    const auto part = [&news](qsizetype from, qsizetype end) {  // a message may not hold all
        // The values are the bytes, whether they are the last ones, and where they begin in the
        // whole. So part(0, 1000) begins at 0 and isn't the end, while part(2000, news.size())
        // begins at 2000 and is.
        return Calls::EventsRun{{news.begin() + from, news.begin() + end}, end == news.size(), int32_t(from)};
    };
    Hear(part(0, 1000));  // from a host who has gone in the middle of it
    // A piece that begins at 0 starts the message over. If these 2000 bytes were added to the 1000
    // from before, the receiver would hold 3000, and the last piece, which begins at 2000,
    // wouldn't fit.
    Hear(part(0, 2000));
    EXPECT_EQ(countLand(), before);
    Hear(part(2000, news.size()));
    EXPECT_GT(countLand(), before + 1000);
}

// Only the player who has the turn gives its orders, and each player draws for his own nation alone.
TEST_F(MirrorTest, NobodySpeaksForOthers) {
    const QUuid mika = QUuid::createUuid(), anna = QUuid::createUuid();
    Open("Winter War 1939");
    GameData& game = GameData::Instance();
    Player &first = *game.listOfPlayers[0], &second = *game.listOfPlayers[1];
    first.IsComputer = second.IsComputer = false;
    first.UserId = mika;
    second.UserId = anna;
    Turn::now().currPlayer = &first;
    // Gives the change that a call brought about: 5 when it was accepted, 0 when it was turned
    // away. The money goes to the second nation whoever sends it.
    const auto money = [&](const QUuid& from, bool isMaster = false) {
        const int32_t before = second.MoneyAmount;
        Hear(Calls::AddMoney{second.Name, 5}, {from, isMaster});
        return second.MoneyAmount - before;
    };
    // Mika has the turn and may pay even into Anna's nation. Anna may not, although the nation is
    // hers, unless she is the master.
    EXPECT_EQ(money(mika), 5);
    EXPECT_EQ(money(anna), 0);
    EXPECT_EQ(money(anna, true), 5);
    game.map->BackUpPlayerPlaying = second.Name;
    EXPECT_EQ(money(anna), 0) << "she may have led the room when her turn ended, and doesn't any more";

    const auto line = std::make_shared<LineData>();
    EXPECT_TRUE(
        MaySend({anna}, "RPC_SyncPlayerData", Peers::ValuesOf(Calls::ChangeDrawings{second.Name, {line}})));
    EXPECT_FALSE(
        MaySend({anna}, "RPC_SyncPlayerData", Peers::ValuesOf(Calls::ChangeDrawings{first.Name, {line}})));
    EXPECT_FALSE(MaySend({mika}, "RPC_SyncEvents", {}));
    EXPECT_FALSE(MaySend({mika, true}, "RPC_FormatDisk", {}));
}

// What others tell of the player's nation may be older than his drawing.
TEST_F(MirrorTest, WhatSomebodyHasJustDrawnStays) {
    Open("Winter War 1939");
    Player& player = *GameData::Instance().listOfPlayers[0];
    // Copied before the line is drawn, so this record holds the older drawings. Taking it over
    // whole would lose the new line.
    const auto told = std::make_shared<Player>(player);
    told->ListOfUnits.clear();
    const std::vector<std::shared_ptr<LineData>> lines{std::make_shared<LineData>()};
    Hear(Calls::ChangeDrawings{player.Name, lines});
    Hear(Calls::SyncPlayer{told});
    EXPECT_EQ(player.LineDatas.size(), lines.size());
}

// A second record of the unit would use the same counter, and still do so when the first is gone.
TEST_F(MirrorTest, NobodyAddsAUnitThatIsThere) {
    Open("Winter War 1939");
    Player& player = *GameData::Instance().listOfPlayers[0];
    const std::shared_ptr<Unit> unit = player.ListOfUnits.front();
    const size_t army = player.ListOfUnits.size();
    Hear(Calls::AddUnit{player.Name, unit});
    Hear(Calls::PurchaseUnit{player.Name, unit, 10, 10});
    const auto nation = std::make_shared<Player>("Atlantis");
    nation->ListOfUnits = {unit};
    // The new nation goes to index 0, so listOfPlayers[0] means Atlantis from here on, while the
    // reference player still means the nation that was there before.
    Hear(Calls::AddPlayer{nation, 0});
    EXPECT_EQ(player.ListOfUnits.size(), army);
    EXPECT_TRUE(GameData::Instance().listOfPlayers[0]->ListOfUnits.empty());
    // This clone must have an ID of its own, or the recruit would be refused like the unit above.
    const auto recruit = unit->Clone(true);
    Hear(Calls::AddUnit{player.Name, recruit});
    EXPECT_EQ(player.ListOfUnits.back()->ID, recruit->ID);
}

// Selecting the unit draws its way, which must lie on the map.
TEST_F(MirrorTest, AUnitFromAPeerGoesOnlyToHexesOfTheMap) {
    Open("Winter War 1939");
    const std::shared_ptr<Unit> unit = GameData::Instance().listOfPlayers[0]->ListOfUnits.front();
    const std::shared_ptr<Unit> sent = unit->Clone(false);
    // Three steps are sent: one without coordinates, one on the map and one off it. The bad ones
    // are dropped singly, so they don't cost the unit the rest of its way.
    sent->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        std::vector<std::vector<int32_t>>{{}, {3, 4}, {-1, 4000}});
    Hear(Calls::SyncUnit{sent, false});
    EXPECT_EQ(*unit->Waypoints, (std::vector<std::vector<int32_t>>{{3, 4}}));
}

// A player who comes back in the middle of his turn goes on with what the others have heard of it.
TEST_F(MirrorTest, WhoeverHasAttackedHasActedForAll) {
    Open("Winter War 1939");
    const auto& nations = GameData::Instance().listOfPlayers;
    const std::shared_ptr<Unit> attacker = nations[0]->ListOfUnits.front(),
                                attacked = nations[1]->ListOfUnits.front(), sent = attacker->Clone(false);
    attacker->ActionPoints = 2;
    sent->ActionPoints = 1;
    sent->HasAttacked = sent->HasMoved = true;
    Hear(Calls::AttackUnit{sent, attacked->Clone(false)});
    EXPECT_TRUE(attacker->HasAttacked && attacker->HasMoved);
    EXPECT_EQ(attacker->ActionPoints, 1);
}

// CustomName comes in the sender's language and must not replace the name that this game gives the
// unit. ForcedCustomName is shown as it was sent. The unit is told both by itself and within its
// nation, since either could bring the foreign name along.
TEST_F(MirrorTest, AUnitIsCalledInTheLanguageOfWhoeverReadsIt) {
    Open("Winter War 1939");
    Player& player = *GameData::Instance().listOfPlayers[0];
    const std::shared_ptr<Unit> unit = player.ListOfUnits.front();
    const QString name = unit->GetUnitName();
    const auto army = std::make_shared<Player>(player);
    // A copied player may still point to the same units, so the army gets a copy of the unit
    // before a foreign name is written into it.
    army->ListOfUnits = {std::make_shared<Unit>(*unit)};
    army->ListOfUnits[0]->CustomName = "3. Infanteriegeschütz";
    const auto nameAfter = [&](const auto& call) {
        unit->CustomName.clear();
        Hear(call);
        return unit->GetUnitName();
    };
    EXPECT_EQ(nameAfter(Calls::SyncUnit{army->ListOfUnits[0], false}), name);
    EXPECT_EQ(nameAfter(Calls::SyncPlayer{army}), name);
    army->ListOfUnits[0]->ForcedCustomName = "Alte Hasen";
    EXPECT_EQ(nameAfter(Calls::SyncUnit{army->ListOfUnits[0], false}), "Alte Hasen") << "a person's choice";
}

// A game that was saved while the unit walked knows how far it had come.
TEST_F(MirrorTest, AUnitWalksNoPartOfItsWayTwice) {
    Battlefield field(6, 1);
    const Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    Turn::now().currPlayer = &field.player("Finland");
    PlayerSettings::Instance().IsQuickMovement = false;
    const auto hearWalk = [&](std::vector<Tile::Coordinates> path) {
        Hear(Calls::MoveUnit{walker.Clone(false), std::move(path)});
        Host::Frame(0.001);
        return walker.unitGO->position.x();
    };
    const auto placeOf = [&](int column) { return float(field.at(column, 0).tileGO->position().x()); };
    EXPECT_LT(hearWalk({{0, 0}, {2, 0}}), placeOf(1));
    // This path begins at column 0 again, but the one before had already led to column 2. The walk
    // is taken up there and covers columns 2 to 4, instead of going back to the start.
    EXPECT_GE(hearWalk({{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}}), placeOf(2));
    Host::RunFor(2);
    EXPECT_EQ(walker.unitGO->position.x(), placeOf(4));
}

// A friend has ended her turn while her unit still walks.
TEST_F(MirrorTest, NobodySeesAFriendsWalkToItsEndInHisOwnTurn) {
    Battlefield field(12, 1);
    const Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    Player& own = field.nation("Sweden").player("Sweden");
    own.UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    PlayerSettings::Instance().IsQuickMovement = false;
    std::vector<Tile::Coordinates> path;
    for (int16_t column = 0; column < 12; ++column) {
        path.push_back({column, 0});
        field.at(column, 0).tileGO->RemoveFogOfWar(false);
    }
    int glides = 0;
    PortInstallations screen;
    screen.Install(MapCamera::GlideTo, [&glides](QPointF, float) { ++glides; });
    Turn::now().currPlayer = &field.player("Finland");
    Hear(Calls::MoveUnit{walker.Clone(false), path});
    Host::RunFor(0.5);
    // Reads the count and sets it back to 0, so the last check sees just the glides of the own
    // turn. The path must be long enough for the unit to be still walking now.
    EXPECT_GT(std::exchange(glides, 0), 0);
    Turn::now().currPlayer = &own;
    Host::RunFor(3);
    EXPECT_EQ(glides, 0);
}

// The capture is told before the walk, and puts the unit into the town.
TEST_F(MirrorTest, AUnitIsSeenOnItsWayIntoTheTownThatItTakes) {
    Battlefield field(3, 1);
    const Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    field.nation("Soviet Union").town("Viipuri", 2, 0);
    field.war("Finland", "Soviet Union");
    Turn::now().currPlayer = &field.player("Finland");
    PlayerSettings::Instance().IsQuickMovement = false;
    const std::shared_ptr<Unit> told = walker.Clone(false);
    // Once the capture is heard, the unit's record is at column 2, while the path that follows
    // begins at column 0. The view must come to rest on the town's hex all the same.
    Hear(Calls::CaptureVP{told, 2, 0});
    Hear(Calls::MoveUnit{told, {{0, 0}, {1, 0}, {2, 0}}});
    Host::RunFor(3);
    EXPECT_EQ(walker.unitGO->position, QVector2D(field.at(2, 0).tileGO->position()));
}

// The call carries the marker kOverrun and no finished words, so the game that hears it has to
// translate. German is set first and must show up in the floating text.
TEST_F(MirrorTest, AnOverrunIsToldInTheLanguageOfWhoeverSeesIt) {
    Battlefield field(3, 3);
    field.at(1, 1).tileGO->RemoveFogOfWar(false);
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    LocalizationManager::SetLanguage(GameLanguages::DE);
    Hear(Calls::ShowDamage{1, 1, Calls::ShowDamage::kOverrun});
    const auto& words = Board::instance->floatingTexts.objects();
    ASSERT_FALSE(words.empty());
    EXPECT_EQ(words.back()->text, Translate("action-overrun"));
    LocalizationManager::SetActiveLocale({});
}

// A declaration that is heard sets off events in the master's game and leaves them alone in a
// guest's. ExecutionsLeft shows which it was: 1 while the event hasn't run, 0 once it has.
TEST_F(MirrorTest, AGuestsDeclarationOfWarSetsOffTheMastersEvents) {
    Open("Winter War 1939");
    const GameData& game = GameData::Instance();
    Player &attacker = *game.listOfPlayers[0], &other = *game.listOfPlayers[2];
    const auto event = Event::New(900);
    event->CheckType = CheckTypes::WAR_DECLARATION;
    event->Player1Check = attacker.Name;
    event->Player2Check = other.Name;
    event->ExecutionsLeft = 1;
    game.map->Events = {event};
    const Calls::WarDeclaration declaration{attacker.Name, other.Name};
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    bool isMaster = false;
    room.Install(Peers::IsMasterClient, [&isMaster] { return isMaster; });
    Hear(declaration);
    EXPECT_EQ(event->ExecutionsLeft, 1) << "it is the master's";
    isMaster = true;
    Hear(declaration);
    Host::Frame(0.01);
    EXPECT_EQ(event->ExecutionsLeft, 0);
}

// A player who is away gets the story with the game.
TEST_F(MirrorTest, WhatTheScenarioTellsIsKeptUntilAllHaveClosedIt) {
    Open("Winter War 1939");
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    const auto& nations = GameData::Instance().listOfPlayers;
    nations[0]->IsComputer = false;
    nations[1]->UserId = QUuid::createUuid();  // the nation of a friend, for whom the computer stands in
    ASSERT_TRUE(nations[1]->IsComputer);
    Hear(Calls::ShowMessage{"The ice holds", {}});
    // The check stands before the closing, so the message must still be there after the first of
    // the two has closed it, and goes with the second.
    for (const int person : {0, 1}) {
        EXPECT_FALSE(GameData::Instance().unreadMessages.empty());
        Hear(Calls::CloseMessage{nations[size_t(person)]->Name, "The ice holds"});
    }
    EXPECT_TRUE(GameData::Instance().unreadMessages.empty());
}

// One town changes and exactly one call must tell of it, first in a plain room and then after
// AgreeOnlyOnHexes. The list is cleared right before TellOrders, so earlier calls don't count.
TEST_F(MirrorTest, WhatChangesOnHexesIsToldAlsoAfterSomebodyHasEntered) {
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    room.Install(Peers::IsMasterClient, [] { return true; });
    QStringList told;
    room.Install(Peers::RPC, [&told](const QString& name, const Peers::Arguments&) { told << name; });
    Open("Winter War 1939");
    for (const bool hasEntered : {false, true}) {
        if (hasEntered) AgreeOnlyOnHexes();
        ++Towns::now().victoryPoints.front()->NumberOfTurnsSinceVPGotCaptured;
        told.clear();
        TellOrders();
        EXPECT_EQ(told.count("RPC_SyncTile"), 1);
    }
}

// The event makes the town's owner capitulate when the town is lost. Once a call with ADD_VP has
// handed it over, the event must have lost that action, or the former owner could still give up
// because of it.
TEST_F(MirrorTest, NobodyGivesUpForATownThatAGuestHasGivenAway) {
    Open("Winter War 1939");
    const Tile& town = *Towns::now().victoryPoints.front();
    const auto event = Event::New(900);
    event->SetCheckType(CheckTypes::VP_LOSS);
    event->CheckTileCoordinateX = town.PosX;
    event->CheckTileCoordinateY = town.PosY;
    event->EventActions = {EventAction::New()};
    event->EventActions[0]->Type = ActionTypes::CAPITULATION;
    event->EventActions[0]->TargetPlayerName1 = town.OwnerName;
    GameData::Instance().map->Events = {event};
    const auto told = std::make_shared<Tile>(town);
    told->AirUnit = told->GroundUnit = nullptr;
    told->OwnerName = town.OwnerName == "Finland" ? "Soviet Union" : "Finland";
    Hear(Calls::SyncTile{told->GetCoord(), told, ActionTypes::ADD_VP});
    EXPECT_TRUE(event->EventActions.empty());
}

TEST_F(MirrorTest, AnAnnexedTownHasBeenHeldAsLongEverywhere) {
    Open("Winter War 1939");
    Tile& town = *Towns::now().victoryPoints.front();
    const auto told = std::make_shared<Tile>(town);
    told->AirUnit = told->GroundUnit = nullptr;
    told->NumberOfTurnsSinceVPGotCaptured = 9;
    Hear(Calls::SyncTile{town.GetCoord(), told, ActionTypes::ADD_VP});
    EXPECT_EQ(town.NumberOfTurnsSinceVPGotCaptured, 9);
}

// A member who has missed too much of the battle gets the whole game, and the scene opens anew.
TEST_F(MirrorTest, ANewSceneOfTheRoomIsSeenFromTheSamePlace) {
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    Open("Winter War 1939");
    // Place and zoom are set by hand before the same scene is loaded again. Neither the opening
    // nor the half second after it may move the camera.
    CameraGO::instance->position = {100, 150};
    CameraGO::instance->SetZoom(33);
    Scenes::BeforeNext([] { GameData::Instance().opening = Opening::Resumed; });
    Scenes::Load(Scene::Game);
    Host::RunFor(0.5);
    EXPECT_EQ(CameraGO::instance->position, QPointF(100, 150));
    EXPECT_EQ(CameraGO::instance->orthographicSize, 33);
}

// A failing call is reported once for its sender, however often he repeats it. Three senders with
// different accounts take part, and take() empties the recorder in between, so a count of 1
// belongs to one of them.
TEST_F(MirrorTest, ACallThatCannotBeReadIsTold) {
    Open("Winter War 1939");
    errors.Expect("could not be processed");
    PortRecorder recorder;
    const Sender master{.isMaster = true};
    MultiplayerManager::Apply("RPC_MoveUnit", "no stream", master);
    EXPECT_EQ(recorder.take().filter("could not be processed").size(), 1);
    // These bytes are a proper stream, but they hold 100,000 values where a walk is told with two.
    // That has to count as unreadable too.
    const Peers::Arguments swelling(100'000, Boxed(QString()));
    MultiplayerManager::Apply("RPC_MoveUnit", Utils::ConvertObjectToByteArray(swelling),
                              {.account = QUuid::createUuid()});
    EXPECT_EQ(recorder.take().filter("could not be processed").size(), 1);
    const Sender other{.account = QUuid::createUuid(), .isMaster = true};
    for (int i = 0; i < 100; i++) Hear(Calls::ShowDamage{-1, 4000, "-3"}, other);
    EXPECT_EQ(recorder.take().filter("could not be processed").size(), 1);  // only the first is told
    Hear(Calls::KillUnit{1, "Atlantis"});
    EXPECT_TRUE(recorder.take().filter("could not be processed").isEmpty());
}

TEST_F(MirrorTest, AGiftStaysTheSameRecord) {
    Open("Winter War 1939");
    GameData& game = GameData::Instance();
    Player &giver = *game.listOfPlayers[0], &receiver = *game.listOfPlayers[1];
    const auto reserve = std::find_if(giver.ListOfUnits.begin(), giver.ListOfUnits.end(),
                                      [](const auto& unit) { return !unit->unitGO; });
    // Both units are copied into the list before the first transfer. That matters because a
    // transfer takes an entry out of the giver's army, after which the iterator reserve could no
    // longer be relied on.
    for (const std::shared_ptr<Unit>& unit : {giver.ListOfUnits.front(), *reserve}) {
        Hear(Calls::TransferUnit{unit, receiver.Name});
        EXPECT_EQ(receiver.ListOfUnits.back(), unit);
        EXPECT_EQ(unit->OwnerPlayer, &receiver);
        EXPECT_EQ(std::count(giver.ListOfUnits.begin(), giver.ListOfUnits.end(), unit), 0);
    }
}
