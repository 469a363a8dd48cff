// Wars by turns, played with the game itself: a player who logs in sees and commands his own nation.
#include "core/players/seats.h"

#include "battle/events/unread_messages.h"
#include "battle/saving.h"
#include "battle/turn/nations.h"
#include "battle/turn/turn_manager.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "online/client/server.h"
#include "players.h"
#include "ports/shell.h"
#include "service/bans.h"
#include "support/host.h"
#include "support/small_disk.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"

namespace {

// Client and service run in one process: the client's requests go straight into office.service,
// and three guests use that one client by turns. The nations play in this order: Manchukuo
// (computer), Japan (Mika), Mongolia (computer), Soviet Union (Anna), China (Olga). So Mika and
// Anna each have a computer before them, and Olga follows Anna directly.
class OnlineSeats : public HostTest {
  protected:
    OnlineSeats() {
        errors.Expect("[");
        Scenes::Program().Add<Server>();
        Scenes::Load(Scene::MainMenu);  // with which each program begins
        Host::RunFor(0.1);
        // The handler answers before it returns, so the function it hands back has nothing left to
        // do. It reads isReachable at each request, which lets a test cut the connection in
        // mid-war.
        ports_.Install(Web::Send, [this](const WebRequest& request, const Web::Answered& answered) {
            isReachable ? answered({office.service->Answer(request, "127.0.0.1"), {}})
                        : answered({{}, "error-cannot reach server"});
            return std::function<void()>([] {});
        });
        QByteArray war;
        {
            World world(8, 4);
            int column = 0;
            for (const char* name : {"Manchukuo", "Japan", "Mongolia", "Soviet Union", "China"})
                world.nation(name).town(name, ++column, 1);
            world.player("Manchukuo").IsComputer = world.player("Mongolia").IsComputer = true;
            world.player("Manchukuo").IsPlayingFirst = world.player("Manchukuo").IsPlaying = true;
            world.map().turnCount = 1;
            world.game.isPBEM = true;
            war = Utils::ConvertObjectToByteArray(Boxed::borrow(world.game));
        }
        session = IdIn(mika.Host(war));
        int seat = 1;
        // Seats count the nations from 0, computers included: Mika takes 1, the step of 2 passes
        // over Mongolia to 3 for Anna, and Olga gets 4.
        for (const Guest* guest : {&mika, &anna, &olga}) {
            EXPECT_EQ(guest->Join(session, seat), "204");
            seat += guest == &mika ? 2 : 1;
        }
    }
    ~OnlineSeats() override {
        Host::Reset();
        GameData::Instance().ResetData();
    }

    // The guests share one client, so the id, name and token of the one before have to be replaced
    // before PlayTurn asks for the game.
    void Play(const Guest& guest) {
        PlayerSettings::Instance().UserId = guest.id;
        PlayerSettings::Instance().Username = guest.name;
        Server::Instance->ApplyToken({.Value = guest.token, .ExpirationUtc = UtcNow().addSeconds(3600)});
        Server::Instance->errands.Run([this]() -> Later<void> {
            Later<bool> opened = Server::GameService().PlayTurn(session);
            EXPECT_TRUE(co_await opened);
        });
        Host::RunFor(0.2);
    }
    // The nation whose side the screen shows, once the computers before it have played.
    static QString Here() {
        if (Scenes::Active() != Scene::Game) return "the menu";
        if (HandOverPanel::IsCovering()) return "covered";
        const Seats& seats = Seats::now();
        const Turn& turn = Turn::now();
        // Taken before the computers play and compared again afterwards: if the seat has moved, or
        // a computer is still playing after 600 steps of 0.1 seconds, the answer is "a
        // stranger's".
        const Player* const here = seats.here();
        if (BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
        for (int i = 0; i < 600 && turn.currPlayer->IsComputer; ++i) Host::RunFor(0.1);
        return turn.currPlayer == here && seats.here() == here ? here->Name.text() : "a stranger's";
    }
    // Waits at most a minute of the host's time. Running out of it is no failure in itself, so
    // callers check the scene or the awaited player afterwards.
    static void EndTurn() {
        TurnManager::instance->NextTurn();
        for (int i = 0; i < 600 && Scenes::Active() == Scene::Game; ++i) Host::RunFor(0.1);
    }
    QString Awaited() { return olga.See(session).ActivePlayerUsername; }

    Office office;
    Guest mika{office, "Mika"}, anna{office, "Anna"}, olga{office, "Olga"};
    QUuid session;
    bool isReachable = true;

  private:
    // Declared last and so destroyed first, while the office and the flag that the handler uses
    // still exist.
    PortInstallations ports_;
};

}  // namespace

TEST_F(OnlineSeats, EachPlaysHisOwnNationWhateverComputersComeBefore) {
    for (int round = 0; round < 2; ++round) {
        for (const auto& [guest, nation] : std::initializer_list<std::pair<const Guest*, const char*>>{
                 {&mika, "Japan"}, {&anna, "Soviet Union"}, {&olga, "China"}}) {
            ASSERT_EQ(Awaited(), guest->name);
            Play(*guest);
            EXPECT_EQ(Here(), nation);
            EndTurn();
            EXPECT_EQ(Here(), "the menu");
        }
    }
}

TEST_F(OnlineSeats, WhoeverLosesHisNationWhileComputersPlayBeforeHimHoldsNobodyUp) {
    Play(mika);
    // Here() isn't called first: it would start the briefing and let Manchukuo finish, and Japan
    // has to fall before its own turn comes.
    ASSERT_EQ(Turn::now().currPlayer->Name, "Manchukuo");
    RemovePlayer(*Seats::now().here());
    Host::RunFor(0.2);
    EXPECT_EQ(Awaited(), "Anna");
    Play(anna);
    EXPECT_EQ(Here(), "Soviet Union");
}

TEST_F(OnlineSeats, WhoeverLeavesWhileComputersPlayComesBackToHisOwnSide) {
    Play(mika);
    EXPECT_EQ(Here(), "Japan");
    TurnManager::instance->NextTurn();
    // The host hasn't run since NextTurn, so the save catches Mongolia's turn, with Japan's
    // already over.
    ASSERT_EQ(Turn::now().currPlayer->Name, "Mongolia");
    SaveBattle("Left");
    const auto left = Utils::ReadGame(Utils::PathOfSave(GameData::Instance(), "Left"));
    const auto reopen = [&] {
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        // Each opening gets a copy, so both begin from the same saved state although the first is
        // played on.
        GameData::Instance().SetData(GameData(*left), Opening::Resumed);
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
    };
    reopen();
    EXPECT_EQ(Seats::now().here()->Name, "Japan");
    BriefingPanel::instance->Start();
    for (int i = 0; i < 600 && Scenes::Active() == Scene::Game; ++i) Host::RunFor(0.1);
    EXPECT_EQ(Awaited(), "Anna");

    PlayerSettings::Instance().UserId = QUuid::createUuid();  // another player at the same device
    reopen();
    // Either will do, a war that doesn't open or a covered screen, as long as Japan's side isn't
    // shown to him.
    EXPECT_TRUE(Scenes::Active() != Scene::Game || HandOverPanel::IsCovering());
}

TEST_F(OnlineSeats, WhoeverLeavesATurnThatIsNeitherSentNorKeptIsAsked) {
    Play(mika);
    EXPECT_EQ(Here(), "Japan");
    isReachable = false;
    errors.Expect("File too large");
    // With the service out of reach and the disk too small for a save, the turn can go nowhere.
    // The object has to live until the battle has been left below.
    const SmallDisk disk(100);
    TurnManager::instance->NextTurn();
    for (int i = 0; i < 600 && !HandOverPanel::IsCovering(); ++i) Host::RunFor(0.1);
    ConfirmationWindowGO::active->Close();  // the question whether to send the turn again
    Host::RunFor(0.1);
    EXPECT_TRUE(HandOverPanel::instance->explanation.text().contains("could not upload"));
    Shell::LeaveBattle();
    Host::RunFor(0.1);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    EXPECT_TRUE(ConfirmationWindowGO::active->description_text.text().contains("couldn't be saved"));
}

TEST_F(OnlineSeats, WhoeverGivesUpOrIsBannedIsPlayedByTheComputerForTheNext) {
    Play(mika);
    EXPECT_EQ(Here(), "Japan");
    EndTurn();
    EXPECT_EQ(anna.Forfeit(session), "204");
    ASSERT_EQ(Awaited(), "Olga");
    Play(olga);
    EXPECT_EQ(Here(), "China");
    ASSERT_TRUE(FindUnreadMessage());
    EXPECT_EQ(FindUnreadMessage()->text, "relationship-surrendered");
    EndTurn();
    EXPECT_EQ(Awaited(), "Mika");
}

TEST_F(OnlineSeats, WhoeverGivesUpWhileAnotherHasLeftHisTurnHalfPlayedIsNewsForAll) {
    Play(mika);
    EXPECT_EQ(Here(), "Japan");
    Shell::LeaveBattle();
    Host::RunFor(0.2);
    EXPECT_EQ(anna.Forfeit(session), "204");
    // Mika's turn was begun before Anna gave up, Olga's is opened later; both must find the news,
    // and find it once.
    for (const Guest* guest : {&mika, &olga}) {
        Play(*guest);
        // Called only for what it does on the way: it starts the briefing and runs the computers'
        // turns.
        Here();
        ASSERT_TRUE(FindUnreadMessage()) << guest->name.toStdString();
        EXPECT_EQ(FindUnreadMessage()->country, "Soviet Union");
        CloseMessage(*FindUnreadMessage());
        EXPECT_FALSE(FindUnreadMessage()) << "once is enough";
        EndTurn();
    }
}
