// A war on two devices of a room, one after the other, since there is one running game at a time: the first
// plays all nations as the room's master, the second hears only what the first has told. One nation is a
// person's, who gives orders of all kinds. The rules are those that players have.
#pragma once

#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "calls/war_digest.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/host.h"
#include "host/scenes.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/received_call.h"
#include "realtime/room_game.h"
#include "realtime/senders.h"
#include "support/person.h"

#include <QDataStream>
#include <QTemporaryFile>

// PlayAsMaster has to run before HearAsGuest on the same object, because the guest reads the tape
// that the master has written. A record on it is either a call, as its kind and its content, or a
// comparison, as an empty kind, a digest and the stored game.
class TwoDevices {
  public:
    struct Difference {
        QByteArray first, second;  // the games, stored
    };

    explicit TwoDevices(QString file, bool comparesTurns = true)
        : scenario_(std::move(file)), comparesTurns_(comparesTurns) {
        if (file_.open()) tape_.setDevice(&file_);
    }

    void PlayAsMaster(int rounds) {
        PortInstallations ports;
        ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports.Install(Peers::IsMasterClient, [] { return true; });
        ports.Install(Peers::RPC, [this](const QString& name, const Peers::Arguments& values) {
            // The comparison goes onto the tape before the call that ends the turn, so the guest
            // compares the war as it was just before that call. Without comparesTurns this happens
            // once a round, at the turn of the last nation in it.
            if (name == Calls::EndTurn::kName && (comparesTurns_ || IsLastOfRound()))
                tape_ << QByteArray() << quint64(DigestOfWar()) << State();
            Write(name.toUtf8(), values);
        });
        ports.Install(Peers::RaiseEvent, [this](int code, const Peers::Arguments& values) {
            Write(Received::KindOfEvent(code), values);
        });
        PlayerSettings::Instance().UserId = kAccount;
        Open();
        const Turn& turn = Turn::now();
        ComputersTurn::now().startAITurn = turn.currPlayer->IsComputer;
        // A war that opens in round 1 and is played for 3 rounds stops as soon as round 4 begins,
        // or earlier if the session is over.
        const int last = Game().map->turnCount + rounds;
        const auto isDone = [&] { return Game().map->turnCount >= last || Session::now().isOver; };
        while (!isDone()) {
            // Computers play within this call until it is the person's turn. The war may end
            // meanwhile, so isDone is asked again before he gives orders.
            Host::RunUntil([&] { return isDone() || !turn.currPlayer->IsComputer; });
            if (!isDone()) PlayAsPerson();
        }
        PlayerSettings::Instance().UserId = {};
    }

    // Stops where the games differ.
    std::optional<Difference> HearAsGuest() {
        PortInstallations ports;
        ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports.Install(Peers::IsMasterClient, [] { return false; });
        Open();
        // Writing has left the position at the end of the file, so the guest must go back to the
        // start.
        file_.seek(0);
        for (int heard = 0; !tape_.atEnd(); ++heard) {
            QByteArray kind, content;
            tape_ >> kind;
            if (!kind.isEmpty()) {
                tape_ >> content;
                MultiplayerManager::Apply(kind, content, {.isMaster = true});
                // Frames pass only after some of the calls: after an end of turn, and at records
                // 0, 20, 40 and so on. Comparisons count as records, too.
                if (heard % 20 == 0 || kind == Calls::EndTurn::kName) Host::Frame(0.05);
                continue;
            }
            // The fields must be read in the order and with the types in which PlayAsMaster wrote
            // them, or the rest of the tape is misread.
            quint64 digest = 0;
            tape_ >> digest >> content;
            const bool isSame = digest == DigestOfWar();
            if (onCompared) onCompared(isSame);
            // The master's game comes first, the guest's second. Nothing after this record is
            // heard.
            if (!isSame) return Difference{content, State()};
        }
        return {};
    }

    std::function<void(GameData& game)> onOpen;  // changes the scenario, on both
    std::function<void(bool isSame)> onCompared;
    std::function<void(Player& person)> giveOrders;  // instead of some of all kinds

    struct Told {
        int calls = 0;
        qint64 bytes = 0, most = 0;  // of all, of the longest
    };
    std::map<QByteArray, Told> told;  // by kind

  private:
    static GameData& Game() { return GameData::Instance(); }

    // Both devices begin with the same game.
    void Open() const {
        // The step is registered before the scene is loaded, since it puts the game in place for
        // that scene. onOpen comes last in it, so it can overrule who is a computer and whose
        // account a nation has.
        Scenes::BeforeNext([this, game = Utils::ReadGame(scenario_)] {
            Game().SetData(std::move(*game));
            RoomGame::Prepare(Game());
            for (const auto& player : Game().listOfPlayers) player->IsComputer = true;
            Game().listOfPlayers.front()->IsComputer = false;
            Game().listOfPlayers.front()->UserId = kAccount;
            if (onOpen) onOpen(Game());
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
    }

    void PlayAsPerson() {
        Player* player = Turn::now().currPlayer;
        if (giveOrders) giveOrders(*player);
        // An order may itself end the turn, so the loop stops when another nation is at turn, and
        // after 40 orders at the latest. With giveOrders set it does not run at all.
        for (int i = 0; !giveOrders && i < 40 && Turn::now().currPlayer == player; ++i) {
            person_.GiveOrder();
            Host::RunUntil([] {
                return !Selection::now().selectedUnitGO || !Selection::now().selectedUnitGO->isMoving;
            });
        }
        UnselectUnit();
        Host::RunFor(3);  // fights end
        // If the orders have already ended the turn, another call would end that of the next
        // nation.
        if (Turn::now().currPlayer == player) TurnManager::instance->NextTurn();
    }

    // A call without values gets empty content, which the guest reads back as such. After two
    // calls of 100 and 40 bytes of one kind, told has 2 calls, 140 bytes and 100 as the most.
    void Write(const QByteArray& kind, const Peers::Arguments& values) {
        const QByteArray content = values.empty() ? QByteArray() : Utils::ConvertObjectToByteArray(values);
        tape_ << kind << content;
        Told& sum = told[kind];
        ++sum.calls;
        sum.bytes += content.size();
        sum.most = std::max<qint64>(sum.most, content.size());
    }

    static QByteArray State() {
        const SharedGame shared;
        return Utils::ConvertObjectToByteArray(Boxed::borrow(Game()));
    }
    // The turn is the last one when the next nation in the list, counted around its end, opens the
    // round. Of three nations with the opener at 0, that is the one at 2, as (2 + 1) % 3 is 0.
    static bool IsLastOfRound() {
        const auto& players = Game().listOfPlayers;
        for (size_t i = 0; i < players.size(); ++i) {
            if (players[i]->IsPlaying) return players[(i + 1) % players.size()]->IsPlayingFirst;
        }
        return false;
    }

    static inline const QUuid kAccount = QUuid::createUuid();
    const QString scenario_;
    const bool comparesTurns_;
    Person person_{1};
    // The file is declared before the stream that uses it, so it is destroyed after the stream.
    QTemporaryFile file_;
    QDataStream tape_;
};
