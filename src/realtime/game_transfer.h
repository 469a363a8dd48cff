// Whole games between the members of a room, in slices: when a game starts, and again for everybody when
// somebody enters later. Lives as long as the program.
//
// The service numbers what members send. With a game comes the number of the last call that it contains, so
// that whoever receives it can apply the later ones once its scene stands.
#pragma once

#include "host/component.h"
#include "realtime/missed_calls.h"

#include <map>
#include <memory>
#include <set>

struct GameData;

class GameTransfer : public Component {
    Q_OBJECT

  public:
    static inline Handle<GameTransfer> Instance;
    static constexpr int CHUNK_SIZE = 16384;
    static constexpr float SYNC_EXPIRE_TIME = 60;  // seconds for a whole game; at a start, for its next slice

    // From the lobby: the master closes the room, gives each member the nation of his property "Nm", the
    // first turn to that of the room's "Frst", sends the game to all and opens the battle on every device. A
    // start that fails tells the player why and opens the room again.
    void StartGame(std::shared_ptr<GameData> game);
    Listeners<bool> onLoading;  // a game is on its way: the loading panel is shown, or hidden since it failed

    void SendRunningGame();  // of the master, to all others
    bool isAnybodyWaiting() const { return !newcomers_.empty(); }
    // A game is coming: calls of peers are for its scene.
    bool isHolding() const { return !incoming_.empty() || isInstalling_; }
    void CatchUp();  // with them, now that it stands
    // The master is loading another one: what happens here until it arrives is no part of it.
    bool isReplaced() const { return isReplaced_; }
    void NoteOwnCall(const QByteArray& kind, const QByteArray& content, bool isSent);
    bool hasGame() const { return isInstalling_; }  // for the next scene

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    struct Slice;
    struct Incoming {
        std::vector<QByteArray> slices;
        int64_t received = 0;
        int32_t total = 0;
        uint32_t begun = 0;    // the number of its first slice
        uint32_t applied = 0;  // the last call that the game contains
        int sender = 0;
        bool isStart = false;
        double until = 0;
    };

    Routine CR_StartGame(std::shared_ptr<GameData> game);
    Routine CR_SendRunningGame(QByteArray blob, uint32_t applied);
    Routine CR_SendChunks(QByteArray blob, uint32_t applied, bool isStart, bool& isSent);
    void Hear(const RoomClient::Message& message);
    void Receive(const RoomClient::Message& message);
    Incoming& TransferOf(const Slice& slice, const RoomClient::Message& message);
    void Finish(const QString& id);  // all of it has come
    void Install(const Incoming& transfer, const QByteArray& blob);
    void GiveUp();  // the game that was coming: this one goes on
    void Forget();  // the room
    bool IsBattleComing() const;
    void WaitForBattle();
    void EnterAnew();

    std::map<QString, Incoming> incoming_;
    MissedCalls missed_;
    std::set<int> newcomers_;      // who have no game yet
    uint32_t lastNumber_ = 0;      // heard
    MissedCalls::Game installed_;  // the last one; without a sender it is the own one
    bool isInstalling_ = false;
    bool isReplaced_ = false;
    bool isUnheard_ = false;       // peers lack calls of this device: its game has gone a way of its own
    bool hasToldFailure_ = false;  // in this room
    bool isBattleComing_ = false;  // he sits in the menu until it opens
    bool hasEnteredAnew_ = false;  // for it
    double heardAt_ = 0;           // of it
    RunningRoutine sending_;
};
