// Each order as the only one of a turn: what it does at the device where it is given, and what another device
// makes of the calls that tell of it.
#include "base/enum_names.h"
#include "base/files.h"
#include "base/random.h"
#include "battle/saving.h"
#include "battle/turn/told_turn.h"
#include "calls/war_digest.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "host/before_next_scene.h"
#include "host/host.h"
#include "host/scenes.h"
#include "inspect.h"
#include "open_scenario.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_game.h"
#include "realtime/senders.h"
#include "support/person.h"

#include <QTemporaryDir>

#include <cstdio>
#include <map>

namespace {

// A recorded call: the name it was sent under and its arguments, already turned into bytes.
struct Told {
    QByteArray kind, content;

    // An AddMoney call carries an action as its second argument, so it is reported under that
    // action's name instead of its own. The action has to be among the named values, because the
    // result of the search is dereferenced at once.
    QString name() const {
        if (kind != Calls::AddMoney::kName) return QString::fromUtf8(kind);
        const auto values = Utils::ConvertByteArrayToObject(content).to<Peers::Arguments>();
        const auto& names = NamesOf(Calls::SyncActions()).values;
        const auto is = [action = int(values[1].to<Calls::SyncActions>())](auto& one) {
            return one.second == action;
        };
        return std::ranges::find_if(names, is)->first;
    }
};

// Plays one member of a room inside this process: the ports answer as in a multiplayer game, and
// outgoing calls land in `told` instead of travelling. The game and the settings are shared by the
// whole program, so two devices can't be used side by side. CompareOrders ends the first before it
// makes the second.
class Device {
  public:
    Device(const QByteArray& game, const QUuid& account, bool isMaster) {
        ports_.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports_.Install(Peers::IsMasterClient, [isMaster] { return isMaster; });
        ports_.Install(Peers::RPC, [this](const QString& name, const Peers::Arguments& values) {
            told.push_back({name.toUtf8(), Utils::ConvertObjectToByteArray(values)});
        });
        PlayerSettings::Instance().UserId = account;
        Scenes::BeforeNext([&game] {
            // Decoded afresh from the bytes, so what one device does to its game can't reach the
            // starting position of the next.
            const auto read = Utils::ConvertByteArrayToObject(game).to<std::shared_ptr<GameData>>();
            GameData::Instance().SetData(std::move(*read), Opening::Resumed);
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
        Host::Frame(0.02);
        // Calls made while the battle opens don't belong to an order. CompareOrders takes an empty
        // `told` as a sign that no order has succeeded yet.
        told.clear();
    }
    // Writes the running game to bytes and reads it back, which gives a copy that stays as it is
    // when the next device replaces the game. Both sides of a comparison take this way, so what
    // the format leaves out can't show up as a difference.
    static Boxed State() {
        PutOnRecord();
        const SharedGame shared;
        return Utils::ConvertByteArrayToObject(
            Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())));
    }
    std::vector<Told> told;

  private:
    PortInstallations ports_;
};

QByteArray BeginWith(const QString& scenario, int nation, const QUuid& account) {
    const auto game = Utils::ReadGame(FindScenario(scenario));
    RoomGame::Prepare(*game);
    // An index from 0. One that is too large throws, and so does -1, which turns into a huge
    // size_t.
    Player& person = *game->listOfPlayers.at(size_t(nation));
    for (const auto& player : game->listOfPlayers) {
        player->IsComputer = player.get() != &person;
        player->IsPlaying = !player->IsComputer;
    }
    person.UserId = account;
    // The money comes on top of what the scenario gives; the next two values replace the
    // scenario's own.
    person.MoneyAmount += 5000;
    person.HighCommandPoints = 100;
    person.NumberOfAvailableResearchPoints = 3;
    return Utils::ConvertObjectToByteArray(game);
}

// For each seed, gives an order on one device, replays the recorded calls on a second one that
// starts from the same bytes, and compares the two states. With first 1 and orders 100 the seeds
// are 1 to 100. The exit code is 1 as soon as one order came out differently.
int CompareOrders(const QCommandLineParser& given) {
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    PlayerSettings::Reset();
    PlayerSettings::Instance().IsQuickMovement = true;
    PlayerSettings::Instance().AutosavesAmount = 0;
    const QUuid account = QUuid::createUuid();
    const QByteArray game = BeginWith(given.positionalArguments().value(0, "Winter War 1939"),
                                      given.value("nation").toInt(), account);
    const unsigned first = given.value("first").toUInt(), count = given.value("orders").toUInt();
    std::map<QString, int> kinds;
    int different = 0;
    for (unsigned seed = first; seed < first + count; ++seed) {
        Random::MakeRepeatable(seed);
        std::vector<Told> told;
        Boxed sent;
        {
            Device device(game, account, false);
            AgreeOnTurn();
            Person person(seed);
            // The kind follows from the seed, so seeds in a row go through the kinds in turn. It
            // stops at the first try that makes the device tell something, or after 30.
            for (int tries = 0; tries < 30 && device.told.empty(); ++tries)
                person.GiveOrder(seed % Person::kKinds);  // not each order that the person tries is possible
            Host::RunFor(4);                              // walks and fights end
            if (given.isSet("enters")) AgreeOnlyOnHexes();
            if (!given.isSet("early")) TellOrders();
            // Both must be taken while this device lives: its calls go with it, and the next one
            // puts another game in place.
            sent = Device::State();
            told = device.told;
        }
        // Every try failed, so there is nothing to replay, and the seed is neither printed nor
        // counted.
        if (told.empty()) continue;
        // Other dice than the sender had: seed 1 becomes 4294967294. A result that was rolled but
        // not told can then come out differently here.
        Random::MakeRepeatable(~seed);
        Device device(game, QUuid::createUuid(), true);
        QStringList names;
        for (const Told& call : told) {
            MultiplayerManager::Apply(call.kind, call.content, {account, false});
            // Counted once per order: one that sends the same call three times adds 1 to that
            // kind, not 3.
            if (!names.contains(call.name())) names << call.name();
        }
        Host::RunFor(1);
        for (const QString& name : names) ++kinds[name];
        std::printf("%u: %s\n", seed, qPrintable(names.join(", ")));
        different += PrintDifference(sent, Device::State(), 20) > 0;
        // Into a pipe, output is held back in a buffer; this shows every row as soon as it is
        // known.
        std::fflush(stdout);
    }
    for (const auto& [name, orders] : kinds) std::printf("%5d  %s\n", orders, qPrintable(name));
    std::printf("%d orders came out differently\n", different);
    return different > 0;
}

const DevCommand kOrdersAlone(
    {.name = "orders",
     .what = "orders of all kinds, one by one: what each does, and what the others of a room make of it",
     .words = {{"[SCENARIO]", "or a save (Winter War 1939)"}},
     .options = {{"nation", "who gives them, by its place among all", "n", "0"},
                 {"enters", "somebody enters after the order: hexes aren't told at the turn's end"},
                 {"early", "compare before the turn's end, which tells the rest"},
                 {"first", "the number of the first", "n", "1"},
                 {"orders", "to give", "n", "100"}},
     .run = CompareOrders});

}  // namespace
