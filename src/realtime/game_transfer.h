// The game that the room plays, and how this device comes to show it: sent by the master when a game starts,
// and to whoever lacks it later. Lives as long as the program.
//
// The service keeps the calls of the room's battle. This device tells how many of them its game has heard
// (RoomClient::Play), and hears the rest in their order (BattleCalls). Once the game isn't the room's any
// more, the player waits for the game of the room's master. If none comes, the player leaves the battle. If
// he is the master himself, he goes on with his own game.
#pragma once

#include "core/persistence/file_note.h"
#include "realtime/battle_calls.h"
#include "realtime/game_sender.h"

#include <optional>

class GameTransfer : public Component {
    Q_OBJECT

  public:
    static inline Handle<GameTransfer> Instance;
    static constexpr float SYNC_EXPIRE_TIME = 60;  // seconds that a game may take for its next slice

    // Where the game is that the room plays, or will play, and this device doesn't show yet.
    enum class Phase {
        None,      // there is none
        Starting,  // this device, the master's, sends it to all
        Awaited,   // the master will send it: what is done here until then is void
        Coming,    // its slices are coming in
        Here       // it is whole, and the next scene opens with it
    };
    Phase phase() const { return phase_; }

    // From the lobby, by the master: the game goes to all (GameSender), and the battle opens on every device.
    void StartGame(std::shared_ptr<GameData> game);
    Listeners<bool> onLoading;  // true: the menu waits for a battle to open; false: it won't open

    void SendRunningGame() { isWanted_ = true; }  // by the master, to all who lack it
    // The next scene, or the one that opens, shows another war than the battle before.
    bool bringsAnotherWar() const { return phase_ == Phase::Here && isAnother_; }
    void TellInBattleToo(const QString& text);  // now, and again in the battle that opens
    void Open();                                // the battle stands
    void OpenForAll();  // by the master: the game that is here begins the room's next battle

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    struct Incoming {
        GameSlice first;
        int from = 0;
        SlicedGame slices{first};
    };

    void GoTo(Phase phase);
    bool isAwaiting() const { return phase_ == Phase::Awaited || phase_ == Phase::Coming; }
    bool isWaitingInMenu() const;
    bool isLeftBehind() const;  // the open battle isn't the room's any more
    void WaitForMastersGame();  // what is done here until it comes is void
    void AskForMastersGame();   // tells the service that this device lacks it, and waits
    void GiveUpWaiting();
    static void TellThatNoneCame();
    void ForgetRoom();
    static void TellWhoWentBack();
    Routine CR_LeaveBattle();
    void OpenBattle();  // of a game that begins, on the master's word

    void Hear(const RoomClient::Message& message);
    void HearSlice(const GameSlice& slice, int from);
    void Finish();  // all slices have come
    void Install(const std::shared_ptr<GameData>& game, bool isStart);
    void Enter();          // the battle of the game that is here
    bool GoOnWhereLeft();  // with the player's save, if the service can tell the calls that it lacks

    GameSender& sender_ = Add<GameSender>();

    Phase phase_ = Phase::None;
    double lastNews_ = 0;  // when the phase began, or the last slice came
    double asked_ = 0;
    std::optional<Incoming> incoming_;  // the game whose slices are coming in
    bool hasToldFailure_ = false;       // the player has read that a transfer failed

    std::optional<FileNote> left_;  // the room's former battle, which the player has left

    bool isAnother_ = false;  // the game that is here is of another war than the battle before
    bool goesBack_ = false;   // the game that is here lacks what the player has played of its war
    bool isWanted_ = false;   // a member lacks the running game
    QStringList toldAgain_;   // what the battle that opens tells again
};
