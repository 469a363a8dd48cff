// A guest's deed, or the end of his turn, sets off events, which the host runs. What they do is the same on
// all devices, and happens once, whoever leads the room by the time that it is told.
#include "base/enum_names.h"
#include "base/random.h"
#include "battle/combat/attack.h"
#include "battle/diplomacy/diplomacy.h"
#include "battle/events/event_processing.h"
#include "battle/moves/transport.h"
#include "battle/moves/walk.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/turn/told_turn.h"
#include "battle/turn/turn_manager.h"
#include "board/unit_go.h"
#include "calls/masters_events.h"
#include "calls/war_digest.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/policy.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "host/before_next_scene.h"
#include "realtime/hall.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/senders.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "support/own_catalogue.h"

#include <QDir>

#include <span>

namespace {

using enum ActionTypes;

// The two units also bear their column as their ID, so kHome and kPrey name a unit as well as a
// hex.
constexpr int kHome = 1, kTown = 3, kPrey = 8;  // columns in the row of Finland's army
constexpr int kRow = 5;

// KnowsEachActionAndTrigger demands an entry for each action type, so a new type needs one here.
// The first entry is also used by its index. The places on the map have to fit the towns that
// SmallWorldWith lays out: (3, 1), (7, 1) and (9, 1), for example, are Turkish.
const EventAction kActionOfEach[] = {
    {.Type = ADD_MONEY, .TargetPlayerName1 = "Finland", .MoneyAmount = 100},
    {.Type = ADD_HQ_POINTS, .TargetPlayerName1 = "Finland", .HQPointsAmount = 5},
    {.Type = SET_FIXED_INCOME, .TargetPlayerName1 = "Spain", .MoneyAmount = 50},
    {.Type = SET_FIXED_INCOME_PERCENT, .TargetPlayerName1 = "Spain", .MoneyAmount = 150},
    {.Type = ADD_FIXED_INCOME, .TargetPlayerName1 = "Spain", .MoneyAmount = 7},
    {.Type = SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, .TargetPlayerName1 = "Italy", .MoneyAmount = 50},
    {.Type = RESET_INCOME, .TargetPlayerName1 = "Italy"},
    {.Type = SPAWN_UNIT,
     .TargetPlayerName1 = "Finland",
     .PosX = 1,
     .PosY = 1,
     .UnitName = "Jaegers",
     .UnitCountry = "Finland"},
    {.Type = ADD_UNIT_RESERVE,
     .TargetPlayerName1 = "Finland",
     .UnitName = "Jaegers",
     .UnitCountry = "Finland"},
    {.Type = DECLARE_WAR, .TargetPlayerName1 = "Spain", .TargetPlayerName2 = "Portugal"},
    {.Type = MAKE_PEACE, .TargetPlayerName1 = "Italy", .TargetPlayerName2 = "Greece"},
    {.Type = MAKE_PEACE_FACTION, .TargetPlayerName1 = "Turkey", .TargetFactionName = "Greece"},
    {.Type = MAKE_ALLIANCE, .TargetPlayerName1 = "Spain", .TargetPlayerName2 = "Italy"},
    {.Type = FACTION_CHANGE, .TargetPlayerName1 = "Greece", .TargetFactionName = "Axis"},
    {.Type = CHANGE_VP_OWNERSHIP, .TargetPlayerName1 = "Greece", .PosX = 3, .PosY = 1},
    {.Type = ADD_VP, .TargetPlayerName1 = "Spain", .PosX = 5, .PosY = 1},
    {.Type = REMOVE_VP, .TargetPlayerName1 = "Turkey", .PosX = 7, .PosY = 1},
    {.Type = DESTROY_TILE, .PosX = 9, .PosY = 1},
    {.Type = SET_TILE, .PosX = 1, .PosY = 3, .TileName = "City", .TileSeason = "Summer"},
    {.Type = SET_TILE_NAME, .PosX = 1, .PosY = 3, .CityName = "Monte Rosa"},
    {.Type = SHOW_MESSAGE, .MessageText = "The ice holds"},
    {.Type = COUNTRY_CHANGE, .TargetPlayerName1 = "Turkey", .TargetCountryName = "Ottoman Empire"},
    {.Type = ADD_PLAYER, .TargetFactionName = "Axis", .TargetCountryName = "Estonia", .PlayerIndex = 3},
    {.Type = REMOVE_PLAYER, .TargetPlayerName1 = "Portugal"},
    {.Type = CAPITULATION, .TargetPlayerName1 = "Norway"},
};

// Gives the event one of the triggers that a deed sets off: the next one each time.
void SetOff(Event& event, std::initializer_list<CheckTypes> triggers) {
    // The ID picks the trigger, so events with successive IDs take turns: of three triggers, the
    // event with ID 4 gets the one at index 1, since 4 % 3 = 1.
    event.CheckType = *(triggers.begin() + event.ID % std::ssize(triggers));
}

// A deed together with the trigger that answers it. SmallWorldWith calls setUp for the events it
// makes, and Device::Do calls act once the game is open. Both are plain function pointers, so the
// lambdas in the table can't capture anything.
struct Answered {
    const char* name;
    void (*setUp)(Event& event);
    void (*act)(GameData& game);
    void (Unit::*boards)() = nullptr;  // the army is aboard, and has come to the town already
    // Events of an alliance come in the middle of the host's deed, and after a guest's.
    bool isInTheMiddle = false;
};

// There must be a ground unit on the hex. One that is aboard a plane is in AirUnit instead, and
// isn't found here.
Unit& OnHex(const GameData& game, int column) {
    return *game.map->FindTile(column, kRow)->GroundUnit;
}

void AwaitTown(Event& event) {
    SetOff(event, {CheckTypes::VP_LOSS, CheckTypes::VPS_LOSSES, CheckTypes::VPS_LOSSES_ONE_OF});
    // The place is given both as a pair of coordinates and as a list, so that the event is
    // complete whichever of the three triggers it has got.
    event.CheckTileCoordinateX = kTown;
    event.CheckTileCoordinateY = kRow;
    event.VPsToBeLost = {{kTown, kRow}};
}

// The first two deeds are also used by their index, so their places matter. The names become names
// of tests, and have to differ even without their spaces.
const Answered kDeeds[] = {
    {"a town taken", AwaitTown,
     [](GameData& game) {
         UnitGO& unitGO = *OnHex(game, kHome).unitGO;
         SelectUnit(unitGO, false);
         // The goal lies one hex behind the town, so the town is taken in passing and the unit's
         // move isn't over with the capture. WhoeverHasTakenATownOnItsWayStandsInIt cuts the tape
         // between the two.
         EXPECT_TRUE(MoveUnitToTile(unitGO, *game.map->FindTile(kTown + 1, kRow)->tileGO));
     }},
    {"a unit destroyed",
     [](Event& event) {
         event.CheckType = CheckTypes::UNIT_DESTROYED;
         event.CheckUnitID = kPrey;
     },
     [](GameData& game) {
         // The attacker is found through his nation, not on his hex: in
         // WhoeverDoesMoreWaitsForAllAnswers he has already marched away from kHome when he
         // attacks.
         Unit& attacker = *game.listOfPlayers[0]->ListOfUnits[0];
         attacker.FinalDamage = 1000;
         Attack(*attacker.unitGO, *OnHex(game, kPrey).unitGO);
     }},
    {"a war declared",
     [](Event& event) {
         event.CheckType = CheckTypes::WAR_DECLARATION;
         event.Player1Check = "Finland";
         event.Player2Check = "Denmark";
     },
     [](GameData& game) {
         // The event awaits this very declaration, with Finland as the first of the two.
         DeclareWar(*game.TryFindPlayerByName("Finland"), *game.TryFindPlayerByName("Denmark"));
     }},
    {"a friend won",
     [](Event& event) {
         event.CheckType = CheckTypes::ALLIANCE_MADE;
         event.Player1Check = "Denmark";
         event.Player2Check = "Finland";
     },
     [](GameData& game) {
         Player& finland = *game.TryFindPlayerByName("Finland");
         EXPECT_FALSE(InviteToFaction(finland, *game.TryFindPlayerByName("Denmark")).areRefused());
     },
     nullptr, true},
    {"an alliance made by the attacked",
     [](Event& event) {
         event.CheckType = CheckTypes::ALLIANCE_MADE;
         event.Player1Check = "Denmark";
         event.Player2Check = "Britain";
     },
     [](GameData& game) {
         // The deed is the same as in "a war declared", but the event waits for what follows from
         // it: Denmark, once attacked, allies itself with Britain.
         DeclareWar(*game.TryFindPlayerByName("Finland"), *game.TryFindPlayerByName("Denmark"));
     },
     nullptr, true},
    {"a town taken from a train", AwaitTown,
     [](GameData& game) { EmbarkDisembarkTrain(*OnHex(game, kTown).unitGO); }, &Unit::EmbarkDisembarkTrain},
    {"a town taken from the air", AwaitTown,
     [](GameData& game) { DropParatrooper(*game.map->FindTile(kTown, kRow)->AirUnit->unitGO); },
     &Unit::EmbarkDisembarkPlane},
    {"a turn ended",
     [](Event& event) {
         SetOff(event, {CheckTypes::TURN_COUNT, CheckTypes::DATE});
         // The world starts in round 1 with Finland as the last to play, so that the end of its
         // turn opens round 2.
         event.CheckTurnCount = 2;
     },
     [](GameData&) { TurnManager::instance->NextTurn(); }},
};

// A world with an event for each action. What these bring about sets off others.
QByteArray SmallWorldWith(const Answered& deed, std::span<const EventAction> actions = kActionOfEach) {
    World world(12, 8);
    GameData& game = world.game;
    for (const char* name : {"Finland", "Sweden", "Norway", "Denmark", "Britain", "Spain", "Portugal",
                             "Italy", "Greece", "Turkey"}) {
        world.nation(name);
        world.player(name).IsComputer = true;
        world.player(name).MoneyAmount = 500;
    }
    // These are the accounts that Device logs in with, by which a program knows its own nation.
    // The other nations are played by the computer.
    game.listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game.listOfPlayers[1]->UserId = Hall::IdOf("Anna");
    game.listOfPlayers[0]->IsComputer = game.listOfPlayers[1]->IsComputer = false;
    // Sweden began the round and Finland is in its turn, which makes Finland the last in the
    // circle.
    game.listOfPlayers[0]->IsPlaying = game.listOfPlayers[1]->IsPlayingFirst = true;
    // Enters the war on both sides, and adds to a set that is there already: Greece gets Italy
    // first and then Turkey. It writes to the players directly, as nobody declares a war here.
    const auto war = [&](const char* one, const char* other) {
        for (const auto& [a, b] : {std::pair{one, other}, std::pair{other, one}}) {
            auto& enemies = world.player(a).PlayersAtWar;
            if (!enemies) enemies.emplace();
            enemies->insert(b);
        }
    };
    war("Finland", "Norway");
    war("Italy", "Greece");
    war("Turkey", "Greece");
    // Denmark has to be free to choose, since Finland wins it in one deed and Britain in another.
    world.player("Denmark").Faction = Player::DEFAULT_FACTION;
    world.player("Britain").Faction = "Allies";
    world.player("Finland").Faction = "Axis";
    world.nation("Finland").town("Turku", 0, 0);
    world.nation("Denmark").town("Aarhus", 11, 0);
    // Norway keeps Bergen when Oslo falls, so the loss of the one town doesn't leave it without
    // any.
    world.nation("Norway").town("Oslo", kTown, kRow).town("Bergen", 11, 7);
    world.at(kTown, kRow).OriginalCountryOwner = "Denmark";  // its heir if Norway surrenders
    world.nation("Turkey").town("Izmir", 3, 1).town("Bursa", 7, 1).town("Konya", 9, 1);
    world.at(9, 1).FilterType = "FilterVP";  // may be destroyed
    for (const auto& [owner, column] : {std::pair{"Finland", kHome}, std::pair{"Norway", kPrey}}) {
        world.nation(owner);
        const auto unit = std::make_shared<Unit>(Kinds::Infantry());
        // Enough to walk from column 1 to column 4 in one go. A later test counts what is left of
        // these 9.
        unit->MaxMP = unit->CurrMP = unit->BaseMaxMP = 9;
        unit->ID = column;
        unit->Country = unit->OwnerName = owner;
        unit->OwnerPlayer = &world.player(owner);
        world.player(owner).ListOfUnits.push_back(unit);
        // Only Finland's army boards. It then starts on the town's hex instead of kHome, because
        // leaving the train or the plane there is the deed itself.
        const bool isThere = deed.boards && column == kHome;
        // Has to come before the unit is put on its hex: boarding changes IsDropable, which
        // decides between the places in the air and on the ground.
        if (isThere) (*unit.*deed.boards)();
        Tile& hex = world.at(isThere ? kTown : column, kRow);
        (unit->IsDropable ? hex.AirUnit : hex.GroundUnit) = unit;
    }
    // Waits for the war between Spain and Portugal, which the event with DECLARE_WAR starts. Thus
    // one event sets off another, and the chain has to be the same on all devices as well.
    const auto answerWar = [](Event& event) {
        event.CheckType = CheckTypes::WAR_DECLARATION;
        event.Player1Check = "Spain";
        event.Player2Check = "Portugal";
    };
    for (const EventAction& action : actions) {
        // The event is added to the map before the next ID is asked for, so the IDs differ and
        // SetOff spreads its triggers over the events.
        const auto event = Event::New(world.map().GetNewEventID());
        action.Type == ADD_HQ_POINTS ? answerWar(*event) : deed.setUp(*event);
        // One more than needed. Were it 1, an event that ran twice would go unnoticed; this way
        // the counter has to stand at exactly 1 after the deed.
        event->ExecutionsLeft = 2;
        event->ForceHumanApplyEvent = true;
        // A copy for each event, so that nothing which happens to the game reaches the table of
        // constants.
        event->EventActions = {std::make_shared<EventAction>(action)};
        world.map().Events.push_back(event);
    }
    game.gameSettings.finiteManpower = true;  // else manpower isn't counted
    world.map().turnCount = 1;
    world.map().timePlayed = 5;
    return Utils::ConvertObjectToByteArray(Boxed::borrow(game));
}

// One call as it would go over the line: its name and its packed arguments. A Tape keeps them in
// the order in which they were told, and can be cut anywhere to play a line that broke.
struct Told {
    QByteArray kind, content;
};
using Tape = std::vector<Told>;

// The program of one player, without a line: what it would tell is kept in told, and what it hears
// is handed to Hear(). The game itself is global, so the newest Device owns it. An older one may
// not be used any more, and a state that is still needed has to be taken before the next Device is
// made.
class Device {
  public:
    Device(const QByteArray& game, const char* player, bool isMaster) : isMaster(isMaster) {
        ports_.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports_.Install(Peers::IsMasterClient, [this] { return this->isMaster; });
        // The arguments are packed at once, so that the tape keeps them as they were when told,
        // whatever the game does to its objects afterwards.
        ports_.Install(Peers::RPC, [this](const QString& name, const Peers::Arguments& values) {
            told.push_back({name.toUtf8(), Utils::ConvertObjectToByteArray(values)});
        });
        PlayerSettings::Instance().UserId = Hall::IdOf(player);
        PlayerSettings::Instance().IsQuickMovement = true;
        // Keeps the disk out of it. A test that wants autosaves has to turn them on after it has
        // made its Device.
        PlayerSettings::Instance().AutosavesAmount = 0;
        // The seed comes from the name. Mika's program throws the same dice each time it is
        // started, so his deed can be repeated exactly; Anna's throws others, so equal games can't
        // be due to equal luck.
        Random::MakeRepeatable(qHash(QString(player)));
        // The game is unpacked only when the scene changes, just before the new scene needs it.
        // The next line makes that happen, while the bytes are still there to be read.
        Scenes::BeforeNext([&game] {
            const auto read = Utils::ConvertByteArrayToObject(game).to<std::shared_ptr<GameData>>();
            GameData::Instance().SetData(std::move(*read), Opening::Resumed);
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
        Host::Frame(0.02);
        AgreeOnTurn();
        // Opening the game may have told something already. The tape is to begin with the deed.
        told.clear();
    }
    // Applies the calls in their order and lets a frame pass only after the last. A test that
    // wants one between two calls has to pass the tape in pieces.
    void Hear(const Tape& tape, const Sender& sender) {
        for (const Told& call : tape) MultiplayerManager::Apply(call.kind, call.content, sender);
        Host::Frame(0.05);
    }
    void Do(const Answered& deed) {
        Turn::now().currPlayer->TotalDamageDealt = 7;  // told at the end of the turn, like most changes
        deed.act(GameData::Instance());
        Host::Frame(0.05);
    }
    void Lead() {
        // Must come first: the port answers with this field, and RunAwaited() is to find this
        // program leading.
        isMaster = true;
        RunAwaited();
    }
    // The current game as bytes, for comparison as a whole. It belongs to whichever Device was
    // made last, and what is still unrecorded is put on record first, for otherwise it would be
    // missing from the bytes.
    static QByteArray State() {
        PutOnRecord();
        const SharedGame shared;
        return Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    }

    static Tile& on(int column) { return *GameData::Instance().map->FindTile(column, kRow); }

    Tape told;
    // Read afresh by the port each time that it is asked, so a change counts at once.
    bool isMaster;

  private:
    // The functions installed here hold on to this Device, so it has to stay where it was made.
    PortInstallations ports_;
};

// The second value says whether the sender leads the room. Mika is a guest here; the tests in
// which he or Olga leads make a sender of their own.
const Sender kMika{Hall::IdOf("Mika"), false}, kAnna{Hall::IdOf("Anna"), true};

class EventsWordTest : public HostTest {
  protected:
    // The actions that bring a new unit ask for "Jaegers" by name, so the catalogue must know them
    // before a game is opened.
    EventsWordTest() { catalogue.add(Kinds::Infantry(), "Jaegers"); }
    // Where they differ, both games are kept for whoever wants to look at them.
    static void ExpectSame(const QByteArray& one, const QByteArray& other, const char* what) {
        EXPECT_TRUE(one == other) << what;
        // With STATES set to a folder, two games that differ are written there side by side, named
        // after the check that failed.
        if (one == other || !qEnvironmentVariableIsSet("STATES")) return;
        Files::Write(qEnvironmentVariable("STATES") + '/' + what + " 1.sav", one);
        Files::Write(qEnvironmentVariable("STATES") + '/' + what + " 2.sav", other);
    }
    OwnCatalogue catalogue;
};
struct AnsweredDeed : EventsWordTest, testing::WithParamInterface<Answered> {};

}  // namespace

TEST_P(AnsweredDeed, HappensOnceAndEverywhere) {
    const Answered& deed = GetParam();
    const QByteArray game = SmallWorldWith(deed);
    // In the order of the talk: what Mika tells of his deed, what Anna answers as the host, what
    // Mika tells after that, and what Olga tells if she has to take over.
    Tape done, word, rest, nextWord;
    QByteArray asHost, atHost, atGuest;
    {
        // The measure for the guest: the same deed when Mika leads the room himself and the events
        // run on his own device.
        Device mika(game, "Mika", true);
        mika.Do(deed);
        asHost = Device::State();
    }
    {
        Device mika(game, "Mika", false);
        mika.Do(deed);
        done = mika.told;
        // As a guest he runs none of the events, and goes on waiting for the host's word.
        EXPECT_FALSE(Peers::MastersEvents::now().areOver());
    }
    {
        Device anna(game, "Anna", true);
        anna.Hear(done, kMika);
        word = anna.told;
        atHost = Device::State();
        // From 2 down to 1: each event has run, and none has run twice.
        for (const auto& event : GameData::Instance().map->Events) EXPECT_EQ(event->ExecutionsLeft, 1);
    }
    {
        Device mika(game, "Mika", false);
        mika.Do(deed);
        // His program starts anew with the same dice and repeats the deed, so these calls are in
        // done already. Only what follows the host's word is wanted in rest.
        mika.told.clear();
        // Counted before he hears the word. A unit that he has destroyed himself may not be
        // credited to him again when the host tells what came of it.
        const int kills = GameData::Instance().listOfPlayers[0]->TotalUnitsDestroyed;
        mika.Hear(word, kAnna);
        EXPECT_FALSE(Peers::Scope::isMasterAwaited());
        // Some changes, such as the damage set in Do(), are told only now. That is why Anna gets
        // rest as well before her game is compared with his.
        TellOrders();
        rest = mika.told;
        EXPECT_EQ(GameData::Instance().listOfPlayers[0]->TotalDamageDealt, 7)
            << "what he did before is undone";
        EXPECT_EQ(GameData::Instance().listOfPlayers[0]->TotalUnitsDestroyed, kills);
        atGuest = Device::State();
        // An event in the middle of the deed finds another state than one that runs after it, so
        // for these deeds the two games needn't be equal.
        if (!deed.isInTheMiddle) ExpectSame(atGuest, asHost, "it ends as if he led the room");
    }
    {
        Device anna(game, "Anna", true);
        anna.Hear(done, kMika);
        anna.Hear(rest, kMika);
        ExpectSame(Device::State(), atGuest, "the guest has the host's game");
    }
    // The host is lost before or after her word has reached Olga, who then leads. In the first
    // case she has to run the events herself, in the second she must not run them again. Both have
    // to end in the game that Anna had.
    for (const bool hasHeard : {false, true}) {
        Device olga(game, "Olga", false);
        olga.Hear(done, kMika);
        if (hasHeard) olga.Hear(word, kAnna);
        olga.Lead();
        ExpectSame(Device::State(), atHost,
                   hasHeard ? "heard before the line broke" : "the line broke before");
        // Only here did Olga run the events and tell of them; in the other case Anna's word had
        // done it.
        if (!hasHeard) nextWord = olga.told;
    }
    Device per(game, "Per", false);
    // Per has never heard Anna. Mika's deed and Olga's word have to be enough for him.
    per.Hear(done, kMika);
    per.Hear(nextWord, {Hall::IdOf("Olga"), true});
    ExpectSame(Device::State(), atHost, "the next host has told all that she did");
}

TEST_P(AnsweredDeed, OfTheHostHappensOnceToo) {
    const QByteArray game = SmallWorldWith(GetParam());
    Tape done;
    QByteArray atHost;
    {
        Device mika(game, "Mika", true);
        mika.Do(GetParam());
        // Without this the tape would lack the changes that are kept back until the end of the
        // turn, and the guest's game would differ.
        TellOrders();
        done = mika.told;
        atHost = Device::State();
    }
    Device anna(game, "Anna", false);
    anna.Hear(done, {kMika.account, true});
    ExpectSame(Device::State(), atHost, "a guest has the host's game");
    // A host runs the events along with his deed and tells what they did. Whoever leads after him
    // may find none that still waits.
    anna.Lead();
    ExpectSame(Device::State(), atHost, "nothing is left for the next host");
}

// The guest's program may end before it has told where his unit has come to stand.
TEST_F(EventsWordTest, WhoeverHasTakenATownOnItsWayStandsInIt) {
    const QByteArray game = SmallWorldWith(kDeeds[1]);  // no event answers it
    Tape done;
    {
        Device mika(game, "Mika", false);
        mika.Do(kDeeds[0]);
        done = mika.told;
    }
    Device anna(game, "Anna", true);
    const std::shared_ptr<Unit> taker = anna.on(kHome).GroundUnit;
    // The tape is cut right behind this call: whoever hears only that much knows of the capture,
    // but not of the hex behind the town.
    const auto capture = std::ranges::find(done, Calls::CaptureVP::kName, &Told::kind);
    ASSERT_NE(capture, done.end());
    anna.Hear({done.begin(), capture + 1}, kMika);
    EXPECT_EQ(anna.on(kTown).GroundUnit, taker);
    EXPECT_FALSE(anna.on(kHome).GroundUnit);
    EXPECT_TRUE(taker->HasMoved);
    // He pays for the two hexes that he has entered, columns 2 and 3, out of his 9 points.
    EXPECT_EQ(taker->CurrMP, 9 - anna.on(kTown - 1).MPCost - anna.on(kTown).MPCost)
        << "he may not begin anew there";
    // In the game he is in the town at once, while his figure still stands at home and needs time
    // for the way. The check after 21 seconds finds it there.
    EXPECT_EQ(taker->unitGO->position, QVector2D(anna.on(kHome).tileGO->position()))
        << "it is seen to walk there";
    Host::RunFor(21);
    EXPECT_EQ(taker->unitGO->position, QVector2D(anna.on(kTown).tileGO->position()));
    // The rest of the same tape may still come. It has to lead him on from the town, not from
    // where he set out.
    anna.Hear({capture + 1, done.end()}, kMika);
    EXPECT_EQ(anna.on(kTown + 1).GroundUnit, taker);
    EXPECT_FALSE(anna.on(kTown).GroundUnit);

    // Another device hears the same beginning, but then the unit's death instead of its arrival.
    // The call names the unit by its ID, which is kHome, though it stands in the town by then.
    Device olga(game, "Olga", false);
    olga.Hear({done.begin(), capture + 1}, kMika);
    MultiplayerManager::Apply(
        Calls::KillUnit::kName,
        Utils::ConvertObjectToByteArray(Peers::ValuesOf(Calls::KillUnit{kHome, "Finland"})), kMika);
    EXPECT_FALSE(olga.on(kTown).GroundUnit) << "a mine lay behind the town";
}

// The guest takes a town, and the defender falls before the host has heard of that.
TEST_F(EventsWordTest, WhoeverDoesMoreWaitsForAllAnswers) {
    // Two events that pay money. Both are made to await the town, and begin() then turns the first
    // to the fallen unit, so that each of the two deeds has an answer of its own.
    const EventAction pay[] = {kActionOfEach[0], kActionOfEach[0]};
    const QByteArray game = SmallWorldWith(kDeeds[0], pay);
    Tape done, word;
    qsizetype taken = 0;
    // Changes the opened game, not the bytes, so it has to be called on each device before the
    // first deed.
    const auto begin = [] { kDeeds[1].setUp(*GameData::Instance().map->Events[0]); };
    const auto act = [&](Device& mika) {
        begin();
        mika.Do(kDeeds[0]);
        // Marks where the calls of the first deed end, so that Anna can hear and answer it before
        // she learns of the second.
        taken = std::ssize(mika.told);
        mika.Do(kDeeds[1]);
    };
    {
        Device mika(game, "Mika", false);
        act(mika);
        done = mika.told;
    }
    size_t first = 0;
    {
        Device anna(game, "Anna", true);
        begin();
        anna.Hear({done.begin(), done.begin() + taken}, kMika);
        first = anna.told.size();
        anna.Hear({done.begin() + taken, done.end()}, kMika);
        word = anna.told;
    }
    Device mika(game, "Mika", false);
    act(mika);
    for (size_t i = 0; i < word.size(); ++i) {
        // The answer to the first deed must not release him while the second is still open. He is
        // free only after the very last call of the word.
        EXPECT_TRUE(Peers::Scope::isMasterAwaited()) << i << " of " << first;
        mika.Hear({word[i]}, kAnna);
    }
    EXPECT_FALSE(Peers::Scope::isMasterAwaited());
}

// The nation may be that of the guest who waits, or the host's.
TEST_F(EventsWordTest, TheWarGoesOnWithoutANationThatADeedEnds) {
    for (const char* ended : {"Finland", "Sweden"}) {
        const EventAction end[] = {{.Type = REMOVE_PLAYER, .TargetPlayerName1 = ended}};
        const QByteArray game = SmallWorldWith(kDeeds[0], end);
        Tape done, word;
        Symbol turn;
        {
            Device mika(game, "Mika", false);
            mika.Do(kDeeds[0]);
            done = mika.told;
        }
        {
            Device anna(game, "Anna", true);
            // The last call is held back for a frame, so that the host has already dealt with the
            // deed, and perhaps lost a nation by it, when the question arrives.
            anna.Hear({done.begin(), done.end() - 1}, kMika);
            anna.Hear({done.end() - 1, done.end()}, kMika);  // Mika asks what the events do, perhaps too late
            word = anna.told;
            turn = Turn::now().currPlayer->Name;
        }
        Device mika(game, "Mika", false);
        mika.Do(kDeeds[0]);
        mika.Hear(word, kAnna);
        EXPECT_FALSE(GameData::Instance().TryFindPlayerByName(ended));
        EXPECT_EQ(Turn::now().currPlayer->Name, turn) << ended;
        // The turn passes on only if it was Finland's own nation that ended. If Sweden goes,
        // Finland is still in its turn.
        EXPECT_EQ(turn == "Finland", Symbol(ended) != "Finland");
        EXPECT_FALSE(Peers::Scope::isMasterAwaited());
        // Nothing is checked after this; the game just has to run on for a while without the
        // nation.
        Host::RunFor(1);
    }
}

// The guest's points no longer pay for a policy, and an event brings him money.
TEST_F(EventsWordTest, WhoeverBeginsARoundAsAGuestHasAllOfItsNewsAndEvents) {
    World world(8, 8);
    world.nation("Finland").town("Turku", 0, 0);
    world.nation("Sweden").town("Lund", 5, 5);
    const auto& nations = world.game.listOfPlayers;
    nations[0]->UserId = Hall::IdOf("Mika");
    nations[1]->UserId = Hall::IdOf("Anna");
    // Sweden is the last of round 3, so when Anna ends her turn Finland opens round 4. Her program
    // leads, and Mika hears of the new round as a guest.
    nations[0]->IsPlayingFirst = nations[1]->IsPlaying = true;
    world.game.gameSettings.policies = true;
    world.map().turnCount = 3;
    world.map().timePlayed = 5;
    Event& payday = *world.map().Events.emplace_back(Event::New(7));
    payday.SetCheckType(CheckTypes::TURN_COUNT);
    payday.ExecutionsLeft = 1;
    payday.EventActions = {std::make_shared<EventAction>(
        EventAction{.Type = ADD_FIXED_INCOME, .TargetPlayerName1 = "Finland", .MoneyAmount = 5})};
    // Finland has one piece of news that was seen in an earlier round and one that is new. Only
    // the new one may be left later, beside the news of the policy.
    for (const bool isOld : {true, false}) {
        const auto attack = std::make_shared<Notification>();
        attack->OwnerName = "Finland";
        attack->HasBeenShown = isOld;
        world.map().Notifications.push_back(attack);
    }
    const QByteArray blob = Utils::ConvertObjectToByteArray(Boxed::borrow(world.game));
    const auto finland = [] { return GameData::Instance().listOfPlayers[0]; };
    Tape word;
    for (const char* player : {"Anna", "Mika"}) {
        // Anna comes first, while the tape is still empty, and leads. Mika gets her tape, and is a
        // guest for that reason.
        Device device(blob, player, word.empty());
        // The policies are added to the opened game on each device in the same way, since the
        // bytes were packed without them.
        for (const auto& policy : Policies::GetAllPolicies()) {
            using enum Policies::Type;
            const bool isHeld = policy->Type == Mutual_Support_Pact || policy->Type == Army_training ||
                                policy->Type == Total_mobilization;
            if (isHeld) finland()->ListActivePolicies.push_back(policy);
        }
        // Only now, since the constructor of Device has turned autosaves off.
        PlayerSettings::Instance().AutosavesAmount = PlayerSettings::Instance().AutosavesFrequency = 1;
        if (word.empty()) {
            TurnManager::instance->NextTurn();
            word = device.told;
        } else {
            device.Hear(word, kAnna);
        }
        Host::RunFor(0.1);
        const auto& news = GameData::Instance().map->Notifications;
        ASSERT_EQ(news.size(), 2u) << player << " has the attack and the policy";
        EXPECT_TRUE(news[0]->HasBeenShown && news[1]->HasBeenShown);
        const auto save = Utils::GetMostRecentSaveFile();
        ASSERT_TRUE(save);
        // The income of 5 comes from the event, so the autosave of the new round has to be written
        // after the events have run, on the guest's device too.
        EXPECT_EQ(Utils::ReadGame(save->filePath())->listOfPlayers[0]->FixedIncome, 5) << player;
        // Otherwise Mika's pass could find Anna's save and succeed without having written one.
        QFile::remove(save->filePath());
    }
}

// The player's line was lost for a while.
TEST_F(EventsWordTest, WhoeverHearsOfSeveralRoundsAtOnceKeepsHisFormerSaves) {
    const QByteArray blob = SmallWorldWith(kDeeds[0]);
    const auto round = [] { return GameData::Instance().map->turnCount; };
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.AutosavesAmount = 0;
    Tape word;
    {
        Device anna(blob, "Anna", true);
        // Anna's program ends turn after turn, whoever's it is, until three rounds have gone by.
        // The goal is worked out once, before the first step.
        for (const int last = round() + 3; round() < last;) TurnManager::instance->NextTurn();
        word = anna.told;
    }
    Device mika(blob, "Mika", false);
    settings.AutosavesAmount = 9;
    settings.AutosavesFrequency = 1;
    mika.Hear(word, kAnna);
    Host::RunFor(0.1);
    // Saves may still be on their way to the disk, and would be missed by the count.
    Utils::FinishSaves();
    // No such save is written; its path only tells in which folder the autosaves are.
    const QFileInfo any(Utils::PathOfSave(GameData::Instance(), "any"));
    // Three rounds came at once, but only one of them may be saved. Three saves would push out
    // older ones that the player may still want.
    EXPECT_EQ(any.dir().entryList(QDir::Files).size(), 1);
}

TEST_F(EventsWordTest, KnowsEachActionAndTrigger) {
    // Goes by the names of the types themselves, so a new action fails here until it has an entry
    // in the table. The value 0 needs none.
    for (const auto& [name, type] : NamesOf(ActionTypes()).values)
        EXPECT_TRUE(type == 0 || std::ranges::count(kActionOfEach, ActionTypes(type), &EventAction::Type))
            << name;
    std::set<int32_t> triggers{0};
    // SetOff chooses by the remainder of the ID, from lists of two or three. The IDs 0 to 5 cover
    // both: each trigger of either list comes up at least once.
    for (Event event; event.ID < 6; ++event.ID) {
        for (const Answered& deed : kDeeds) {
            deed.setUp(event);
            triggers.insert(int32_t(event.CheckType));
        }
    }
    for (const auto& [name, type] : NamesOf(CheckTypes()).values)
        EXPECT_TRUE(triggers.contains(type)) << name;
}

// The test framework takes only letters, digits and underscores in these names, hence the removal
// of the spaces.
INSTANTIATE_TEST_SUITE_P(EventsWord, AnsweredDeed, testing::ValuesIn(kDeeds),
                         [](const auto& deed) { return QString(deed.param.name).remove(' ').toStdString(); });
