// The game that the room plays, and how this device comes to show it: sent by the master when a game starts,
// and again for everybody when somebody enters later. Lives as long as the program.
//
// The service numbers what members send. With a game comes the number of the last call that it contains, so
// that whoever receives it can apply the later ones once its scene stands. Therefore all calls of the battle
// go through here, both ways.
#pragma once

#include "realtime/game_sender.h"
#include "realtime/war_knowledge.h"

#include <optional>

class GameTransfer : public Component {
    Q_OBJECT

  public:
    static inline Handle<GameTransfer> Instance;
    static constexpr float SYNC_EXPIRE_TIME = 60;  // seconds that a game may take for its next slice

    // Where the game stands that the room plays, or will play, and this device doesn't yet.
    enum class Phase {
        None,      // there is none
        Starting,  // the master sends it to all; what they tell until then is of another
        Awaited,   // the master has opened it, and will send it
        Coming,    // its slices are: calls of peers are kept for it
        Here       // it is whole, and the next scene opens with it
    };
    Phase phase() const { return phase_; }
    double lastNews() const { return lastNews_; }  // when the phase began, or the last slice came

    // From the lobby, by the master: the game goes to all (GameSender), and the battle opens on every device.
    void StartGame(std::shared_ptr<GameData> game);
    Listeners<bool> onLoading;  // the menu waits for its battle, or no longer, since that won't come

    void SendRunningGame();         // of the master, to all others
    bool isAnybodyWaiting() const;  // for this device's game
    // The next scene, or the one that opens, shows another war than the battle before.
    bool bringsAnotherWar() const { return phase_ == Phase::Here && installed_.isAnother; }
    void CatchUp();  // the battle stands: it hears what its game lacks
    void GiveUp();   // the game that was to come
    void Forget();   // the room
    static void TellThatNoneCame();

    // What the battle tells its peers, and what they tell it: neither is of a game that it doesn't show.
    void SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder);
    Listeners<const RoomClient::Message&> onCall;
    Listeners<> onReturned;  // the line is back, and the room has heard what it had swallowed

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    struct Origin {
        WarKnowledge::Game heard;  // without a sender it is the own one
        QString battle;            // of each that a master opens, also when it is an earlier save of one war
        bool isStart = false;
        bool isAnother = false;  // than the battle that is open
    };
    struct Incoming : Origin {
        SlicedGame slices;
    };

    void GoTo(Phase phase);
    bool isHolding() const { return phase_ == Phase::Coming || phase_ == Phase::Here; }
    bool isOutdated() const;      // he has played on at another device, and the game hasn't come yet
    bool hasRoomMovedOn() const;  // for that, or since it plays another war than the open battle
    void Miss();
    Routine CR_LeaveBattle();
    void Return();  // to the room of the open battle

    void Hear(const RoomClient::Message& message);
    void HearCall(const RoomClient::Message& call);
    void HearSlice(const RoomClient::Message& message);
    void BeginToReceive(const GameSlice& slice, const RoomClient::Message& message);
    void Finish();  // all of it has come
    void Install(const Origin& origin, const QByteArray& blob);

    GameSender& sender_ = Add<GameSender>();
    WarKnowledge known_;

    Phase phase_ = Phase::None;
    double lastNews_ = 0;
    std::optional<Incoming> incoming_;  // while it is coming
    Origin installed_;                  // of the game that was here last
    bool hasToldFailure_ = false;       // of a transfer
};
