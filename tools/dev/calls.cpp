// Random calls of peers, each well-formed: the player who has the turn in a room may send them, and none of
// them may hurt the others' programs.
#include "base/files.h"
#include "base/random.h"
#include "calls/tell.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/drawings.h"
#include "core/players/player.h"
#include "core/players/policy.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "dice.h"
#include "host/host.h"
#include "open_scenario.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/received_call.h"
#include "realtime/senders.h"

#include <QDataStream>
#include <QTemporaryDir>

#include <cstdio>

namespace {

// Makes calls about units, hexes and nations that are in the game, or were.
class Stranger {
  public:
    // The dice take this seed; numbers from Random::rules follow the one that PlayWith sets.
    explicit Stranger(unsigned seed) : dice_(seed) {}

    struct Sent {
        QByteArray kind, content;
    };
    // Takes the values of a random form as a pattern and replaces them with random ones of the
    // same types. The content is the packed list, as MultiplayerManager::Apply takes it.
    Sent Make() {
        const Received::Form form = dice_.OneOf(forms_);
        // Chosen before the values, which are drawn around it. A value that holds told calls runs
        // Make again and so changes the subject for the values after it.
        subject_ = AnyUnit();
        Peers::Arguments values = form.values();
        for (Boxed& value : values) FillBox(value);
        const bool isReasonLast = !values.empty() && values.back().is<ActionTypes>();
        if (isReasonLast && dice_.Percent(50)) values.pop_back();  // a call may lack its reason
        const bool areNews = form.kind == Calls::EventsRun::kName;
        if (areNews && dice_.Percent(90)) values[2] = int32_t(0);  // no rest of earlier messages
        return {form.kind, Utils::ConvertObjectToByteArray(values)};
    }

  private:
    static const GameData& Game() { return GameData::Instance(); }

    using Values = std::tuple<std::shared_ptr<Unit>, std::shared_ptr<Player>, std::shared_ptr<Tile>,
                              std::shared_ptr<Policy>, std::vector<std::shared_ptr<LineData>>,
                              std::vector<std::shared_ptr<Notification>>, std::vector<std::shared_ptr<Event>>,
                              Tile::Coordinates, std::vector<Tile::Coordinates>, ActionTypes, Symbol, QString,
                              bool, int32_t, int16_t, uint8_t, float, std::vector<uint8_t>, QUuid>;

    // Tries the types of Values until one matches the type in the box. A new type of value needs
    // an entry there and a Fill of its own.
    void FillBox(Boxed& box) {
        if (box.is<Calls::SyncActions>()) return;  // this value says which call it is, and stays
        const auto fill = [&]<typename V>(const V&) {
            if (!box.as<V>()) return false;
            V value{};
            Fill(value);
            box = value;
            return true;
        };
        const bool isFilled =
            std::apply([&](const auto&... values) { return (fill(values) || ...); }, Values());
        // Ends the program, so that a new type can't go untested unnoticed.
        if (!isFilled) qFatal("A call carries what no stranger can make yet: see Values in calls.cpp");
    }

    // Needs at least one player, which the loop in PlayWith checks before each call.
    Player& AnyPlayer() { return *dice_.OneOf(Game().listOfPlayers); }
    // Most values of a call belong to one unit, as in honest ones.
    std::shared_ptr<Unit> AnyUnit() {
        // Nine times in ten a copy of a unit in the game joins known_, then any of known_ is
        // returned. So units come back in an earlier state, or after they have gone. Without any,
        // a blank unit is made.
        const auto& units = AnyPlayer().ListOfUnits;
        if (!units.empty() && !dice_.Percent(10))
            known_.push_back(std::make_shared<Unit>(*dice_.OneOf(units)));
        return known_.empty() ? std::make_shared<Unit>() : dice_.OneOf(known_);
    }

    void Fill(std::shared_ptr<Unit>& unit) {
        // A copy, so the changes below reach neither the game nor known_.
        unit = std::make_shared<Unit>(dice_.Percent(70) ? *subject_ : *AnyUnit());
        unit->unitGO = nullptr;
        if (dice_.Percent(10)) unit->ID = int32_t(Random::rules().next());
        if (dice_.Percent(10)) unit->OwnerName = AnyPlayer().Name;
        if (dice_.Percent(10)) unit->IsReserve = !unit->IsReserve;
        if (dice_.Percent(10)) unit->Type = AnyUnit()->Type;
    }
    void Fill(std::shared_ptr<Player>& player) {
        player = std::make_shared<Player>(AnyPlayer());
        if (dice_.Percent(30)) player->Name = AnyPlayer().Name;
        if (dice_.Percent(10)) player->Name = "Atlantis";
        if (dice_.Percent(50)) player->ListOfUnits = AnyPlayer().ListOfUnits;
        auto& units = player->ListOfUnits;
        // The last unit gives way to a second entry of the first; with a single unit nothing
        // changes.
        if (!units.empty() && dice_.Percent(20)) units.back() = units.front();
    }
    void Fill(std::shared_ptr<Tile>& tile) {
        tile = std::make_shared<Tile>(**(Game().map->TilesTable.begin() + AnyHex()));
        if (dice_.Percent(70)) tile->AirUnit = tile->GroundUnit = nullptr;
        if (dice_.Percent(30)) tile->OwnerName = AnyPlayer().Name;
    }
    void Fill(std::shared_ptr<Policy>& policy) {
        policy = std::make_shared<Policy>();
        policy->Type = Policies::Type(dice_.Below(40));
    }
    void Fill(std::vector<std::shared_ptr<LineData>>& lines) { lines = {std::make_shared<LineData>()}; }
    void Fill(std::vector<std::shared_ptr<Notification>>& news) {
        news.assign(size_t(dice_.Below(3)), std::make_shared<Notification>());
    }
    void Fill(std::vector<std::shared_ptr<Event>>& events) {
        events = Game().map->Events;
        if (!events.empty()) events.erase(events.begin() + dice_.Below(int(events.size())));
    }
    ptrdiff_t AnyHex() { return dice_.Below(int(Game().map->TilesTable.size())); }
    // The hex of the call's unit, one close by, or any.
    Tile::Coordinates AnyPlace() {
        // For a unit that stands on one hex with neighbours: 40 % its own hex, 40 % a neighbour,
        // 20 % any hex of the map. A unit that is gone is found nowhere and gets any hex.
        for (const auto& tile : Game().map->TilesTable) {
            const bool isItsHex = (tile->GroundUnit && tile->GroundUnit->ID == subject_->ID) ||
                                  (tile->AirUnit && tile->AirUnit->ID == subject_->ID);
            if (!isItsHex || dice_.Percent(20)) continue;
            if (dice_.Percent(50) || tile->neighbours.empty()) return tile->GetCoord();
            return tile->neighbours[size_t(dice_.Below(int(tile->neighbours.size())))]->GetCoord();
        }
        return (*(Game().map->TilesTable.begin() + AnyHex()))->GetCoord();
    }
    void Fill(Tile::Coordinates& place) { place = AnyPlace(); }
    void Fill(std::vector<Tile::Coordinates>& path) {
        // Counts down to 0 inclusive: one to four places, never an empty path.
        for (int i = dice_.Below(4); i >= 0; --i) path.push_back(AnyPlace());
    }
    void Fill(ActionTypes& reason) { reason = ActionTypes(dice_.Below(30)); }
    void Fill(Symbol& name) {
        // The chances apply one after another: 70 % the owner, 21 % a player's name, 4.5 % each a
        // country and a faction.
        name = dice_.Percent(70)   ? subject_->OwnerName
               : dice_.Percent(70) ? AnyPlayer().Name
               : dice_.Percent(50) ? AnyPlayer().Country
                                   : AnyPlayer().Faction;
    }
    void Fill(QString& text) {
        static const std::vector<QString> kWords = {"Ship",      "Train",  "DropPara", "LoadPara",
                                                    "Submarine", "Attack", "UI",       "Movement"};
        text = dice_.OneOf(kWords);
    }
    void Fill(bool& isSo) { isSo = dice_.Percent(50); }
    void Fill(int32_t& number) {
        // 70 % the unit's ID, 24 % a number below 100, 6 % an arbitrary one.
        number = dice_.Percent(70)   ? subject_->ID
                 : dice_.Percent(80) ? dice_.Below(100)
                                     : int32_t(Random::rules().next());
    }
    void Fill(int16_t& number) {  // columns and rows come in pairs
        // The first of a pair draws a place and gives its column, the second gives the row of the
        // same place. Both fields outlast the call: after an odd number of such values the next
        // call starts with a row.
        if (!isRow_) place_ = AnyPlace();
        number = std::exchange(isRow_, !isRow_) ? int16_t(place_.Y) : int16_t(place_.X);
    }
    void Fill(uint8_t& number) { number = uint8_t(dice_.Below(8)); }
    void Fill(QUuid& account) { account = AnyPlayer().UserId.value_or(QUuid()); }
    // From -1 to 1.99, so also outside the range of a share.
    void Fill(float& share) { share = float(dice_.Below(300) - 100) / 100; }
    void Fill(std::vector<uint8_t>& calls) {  // calls that events have told, now and then damaged
        QByteArray bytes;
        QDataStream written(&bytes, QIODevice::WriteOnly);
        for (int i = dice_.Below(4); i > 0; --i) {
            const Sent call = Make();
            // Unpacked, since the whole is packed once below.
            written << call.kind << Utils::Decompress(call.content);
        }
        if (dice_.Percent(90)) bytes = Utils::Compress(bytes);
        // Cuts off anything from nothing to the whole; mostly this hits the packed form, in one
        // case of ten the plain one.
        if (dice_.Percent(20)) bytes.chop(dice_.Below(int(bytes.size()) + 1));
        if (dice_.Percent(20) && !bytes.isEmpty())
            bytes[dice_.Below(int(bytes.size()))] = char(dice_.Below(256));
        calls.assign(bytes.begin(), bytes.end());
    }

    Dice dice_;
    const std::vector<Received::Form> forms_ = Received::AllForms();
    std::shared_ptr<Unit> subject_;
    std::vector<std::shared_ptr<Unit>> known_;  // some are gone by now
    Tile::Coordinates place_{};
    bool isRow_ = false;
};

void PlayWith(const QString& scenario, unsigned seed, int calls, bool isMaster) {
    // Before the game opens, so that the draws made while opening it repeat too.
    Random::MakeRepeatable(seed);
    OpenGame(Utils::ReadGame(FindScenario(scenario)), Opening::New, [](GameData& game) {
        game.GenerateGameSettings(true);
        // All become people with an account: no computer player moves in between, and each call
        // can name its sender.
        for (const auto& player : game.listOfPlayers) {
            player->IsComputer = false;
            player->UserId = QUuid::createUuid();
        }
    });
    Host::RunFor(0.1);
    Stranger stranger(seed);
    // A call may end the game and empty the list of players, from which the stranger draws.
    for (int i = 0; i < calls && !GameData::Instance().listOfPlayers.empty(); ++i) {
        const auto [kind, content] = stranger.Make();
        // Asked anew each time, since a call may pass the turn.
        const Player* player = Turn::now().currPlayer;
        // Written before the call is applied, so after a crash the last line names the culprit.
        std::fprintf(stderr, "%d %s\n", i, kind.constData());
        MultiplayerManager::Apply(kind, content, {player ? *player->UserId : QUuid(), isMaster});
        // Four calls at a time arrive without the game running in between.
        if (i % 4 == 0) Host::RunFor(0.1);
    }
    Host::RunFor(2);
}

int PressCalls(const QCommandLineParser& given) {
    const QTemporaryDir folder;
    // Set before settings and files are touched, so that they land in a folder that vanishes at
    // the end.
    Files::SetDataFolder(folder.path());
    PlayerSettings::Reset();
    PlayerSettings::Instance().AutosavesAmount = 0;
    WriteAllFilesToDisk();
    PortInstallations room;
    // The game takes itself for a member of a room, not its master.
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    room.Install(Peers::IsMasterClient, [] { return false; });
    const unsigned first = given.value("seed").toUInt();
    for (unsigned seed = first; seed < first + given.value("games").toUInt(); ++seed) {
        std::printf("seed %u\n", seed);
        // Otherwise a crash would swallow a seed still in the buffer.
        std::fflush(stdout);
        PlayWith(given.positionalArguments().value(0, "Winter War 1939"), seed, given.value("calls").toInt(),
                 given.isSet("master"));
    }
    return 0;
}

// The default scenario in the words is only text; the one used stands in PressCalls.
const DevCommand kCalls({.name = "calls",
                         .what = "random calls of whoever has the turn in a room; best with PRESET=asan",
                         .words = {{"[SCENARIO]", "in which they are heard (Winter War 1939)"}},
                         .options = {{"seed", "of the first game", "n", "1"},
                                     {"games", "each with the next seed", "n", "20"},
                                     {"calls", "in a game", "n", "300"},
                                     {"master", "they come from the room's master"}},
                         .run = PressCalls});

}  // namespace
