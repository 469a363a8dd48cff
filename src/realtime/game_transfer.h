// The game that the room plays, and how this device comes to show it: sent by the master when a game starts,
// and to whoever lacks it later. Lives as long as the program.
//
// The service counts the calls of the room's battle and keeps them. Whatever game is here says how many it
// has heard (RoomClient::Play), and hears the rest in their order. Therefore all calls go through here, both
// ways: the own ones stay until they have come back, since a lost line swallows them.
#pragma once

#include "realtime/game_sender.h"

#include <deque>
#include <optional>
#include <vector>

class GameTransfer : public Component {
    Q_OBJECT

  public:
    static inline Handle<GameTransfer> Instance;
    static constexpr float SYNC_EXPIRE_TIME = 60;  // seconds that a game may take for its next slice

    // Where the game stands that the room plays, or will play, and this device doesn't yet.
    enum class Phase {
        None,      // there is none
        Starting,  // the master sends it to all
        Awaited,   // the master will send it: what is done here until then is void
        Coming,    // its slices are, and then the calls that it has missed
        Here       // it is whole, and the next scene opens with it
    };
    Phase phase() const { return phase_; }
    double lastNews() const { return lastNews_; }  // when the phase began, or the last slice came

    // From the lobby, by the master: the game goes to all (GameSender), and the battle opens on every device.
    void StartGame(std::shared_ptr<GameData> game);
    Listeners<bool> onLoading;  // the menu waits for its battle, or no longer, since that won't come

    void SendRunningGame();  // of the master, to all who lack it
    // The next scene, or the one that opens, shows another war than the battle before.
    bool bringsAnotherWar() const { return phase_ == Phase::Here && isAnother_; }
    void Open();    // the battle stands: it hears what its game has missed
    void Forget();  // the room
    static void TellThatNoneCame();

    // What the battle tells its peers, and what they tell it: neither is of a game that it doesn't show.
    void SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder);
    Listeners<const RoomClient::Message&> onCall;
    Listeners<> onReturned;  // the line is back, and the battle has heard what it has missed

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    // Who has sent a game. It contains his own calls up to that number, though he hadn't heard them himself.
    struct Peer {
        int member = 0;
        uint32_t told = 0;
    };
    struct Incoming {
        GameSlice first;
        Peer from;
        SlicedGame slices{first};
    };
    struct Own {
        QByteArray kind, content;
        bool isOrder;  // he may tell it whoever leads the room
    };

    void GoTo(Phase phase);
    bool isLeftBehind() const;  // the open battle isn't the room's
    void Lack();                // it is void, until the master's comes
    void Disown();              // likewise, and nobody else knows it yet
    void GiveUp();              // what has come of it
    void Miss();
    Routine CR_LeaveBattle();
    void OpenScene(const QString& scene);  // of the battle that begins
    void Return();                         // to the room of the open battle
    void BeginToCatchUp();
    void HearOfGame(bool isRooms);
    void CatchUp();

    void Hear(const RoomClient::Message& message);
    void HearCall(const RoomClient::Message& call);
    void HearSlice(const RoomClient::Message& message);
    void Finish();  // all of it has come
    void Install(const QByteArray& blob, bool isStart);

    GameSender& sender_ = Add<GameSender>();

    Phase phase_ = Phase::None;
    double lastNews_ = 0;
    std::optional<Incoming> incoming_;  // while it is coming
    bool hasToldFailure_ = false;       // of a transfer

    // The game here: of which battle, and how much of it
    RoomClient::Progress game_;
    static constexpr uint32_t kVoid = 0xFFFFFFFF;  // more than anybody else will hear
    Peer from_;
    bool isAnother_ = false;   // than the battle before
    std::deque<Own> unheard_;  // told since, and not yet come back
    bool isBehind_ = false;    // what it has missed comes, and will happen all at once
    std::vector<RoomClient::Message> missed_;
};
