// The online menu as a player uses it, with the service's own code behind it.
#include "battle/turn/turn_manager.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/online/account/account_deletion_menu.h"
#include "menus/online/account/local_user_menu.h"
#include "menus/online/account/user_profile_menu.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/sessions/archived_games_menu.h"
#include "menus/online/sessions/continue_game_menu.h"
#include "menus/online/sessions/game_session_actions_menu.h"
#include "menus/online/sessions/game_session_content_menu.h"
#include "menus/online/sessions/join_game_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "menus/online/sign_in/email_verification_menu.h"
#include "menus/online/sign_in/login_menu.h"
#include "menus/online/sign_in/register_menu.h"
#include "menus/open_battle.h"
#include "online.h"
#include "online/client/account_password.h"
#include "online/client/left_turns.h"
#include "online/client/unsent_turns.h"
#include "ports/shell.h"
#include "service/bans.h"
#include "support/application.h"
#include "support/world.h"
#include "ui/dialogs.h"

using namespace ServerDTOs;

namespace {

// Joins the real menus to a real service in the same process. Web::Send is replaced, so a request
// goes straight to Service::Answer, and the flags decide what the client hears of it. Tests press
// the buttons of the screens, and reach into the service's store where something has to happen at
// another device.
class OnlineMenu : public OnlineTest {
  protected:
    OnlineMenu() {
        errors.Expect("[");
        ports_.Install(Web::Send, [this](const WebRequest& request, const Web::Answered& answered) {
            // Keeps copies of the request and the receiver, because a slow answer runs after Send
            // has returned.
            const auto answer = [this, request, answered] {
                std::optional<WebReply> reply;
                // The order of these lines matters. An unreachable service never sees the request,
                // but a busy one or one whose replies are lost has already done the work when its
                // answer is replaced or dropped. Tests of lost replies rest on that difference.
                if (isReachable) reply = service.Answer(request, "127.0.0.1");
                if (isBusy) reply = WebReply{.status = 429};
                if (losesReplies) reply.reset();
                answered({reply, reply ? "" : "error-cannot reach server"});
            };
            // There is room for one late answer: another request in the meantime replaces the one
            // that waits.
            isSlow ? void(late = answer) : answer();
            return std::function<void()>();
        });
        // The scenario that HostKarelia picks later. Its two nations become the two seats, and its
        // file must exist before a game is hosted.
        World world(6, 4);
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        world.game.SaveData(dataFolder.filePath("Maps/Karelia.sav"));
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        MultiplayerMenuManager::Instance->Open();
    }
    // GameData is shared by the whole program, so a battle of this test would reach into the next
    // one.
    ~OnlineMenu() override { GameData::Instance().ResetData(); }

    // Gives a screen whether it is shown or not, so tests have to ask shown() themselves. It must
    // exist, as the pointer is followed unchecked.
    template <typename Screen>
    static Screen& On() {
        return *MultiplayerMenuManager::Instance->Find<Screen>();
    }
    // Needs an open question, since the active window is followed unchecked.
    static void Answer(bool isYes) {
        auto& question = *ConfirmationWindowGO::active;
        (isYes ? question.yes_button : question.no_button).Click();
    }

    // Starts from the login screen and makes an account without logging it in. LogInAs relies on
    // the password that is set here.
    void Register(const QString& name) {
        On<LoginMenu>().register_button.Click();
        auto& form = On<RegisterMenu>();
        form.username_inputfield.Type(" " + name);  // with a space, as a copied name may have
        form.email_inputfield.SetValue(name + "@example.org");
        form.password_inputfield.SetValue("password1");
        form.passwordConfirmation_inputfield.SetValue("password1");
        // The click opens the terms, and accepting them is what makes the register button usable.
        form.eula_toggle.Click();
        form.acceptEULA_button.Click();
        form.register_button.Click();
    }
    void LogInAs(const QString& name) {
        // Leaves the account before, if there was one, so a test can change between players at one
        // device.
        MultiplayerMenuManager::Instance->Logout();
        auto& login = On<LoginMenu>();
        login.username_inputfield.SetValue(name);
        login.password_inputfield.SetValue("password1");
        login.login_button.Click();
        ASSERT_TRUE(Server::IsUserAuthenticated());
    }
    // Hosts a game as the account that is logged in, with a password if one is given.
    void HostKarelia(const QString& password = {}) {
        On<MultiplayerGamesMenu>().ShowHostGameMenu();
        auto& host = On<HostGameMenu>();
        host.SelectScenario(QFileInfo(dataFolder.filePath("Maps/Karelia.sav")));
        // The choice of a scenario needs a moment before its nations are there and the game can be
        // hosted.
        Host::RunFor(0.2);
        host.password_inputfield.SetValue(password);
        host.hostPBEMgame_button.Click();
    }
    // Mika hosts it and has the first turn; Ada is logged in at the end.
    void BeginWarOfMikaAndAda() {
        for (const char* name : {"Ada", "Mika"}) Register(name);
        LogInAs("Mika");
        HostKarelia();
        Seat(0).join_button.Click();
        LogInAs("Ada");
        On<JoinGameMenu>().sessions[0].slotButton.Click();
        Seat(1).join_button.Click();
    }
    // Reads the list at each call, because the seats may have been looked at anew since the last
    // one.
    static GameContentSlotUI& Seat(int index) { return On<GameSessionContentMenu>().seats[index]; }

    // Members are set up in the order in which they stand here. The comma runs the call first and
    // then yields true, so the flag is just a place to hang it on.
    const bool hasApplication = (NeedApplication(), true);  // must come before the service
    // The limits are raised because a test logs in and registers many times within a minute, all
    // from one address.
    Service service{{.folder = dataFolder.path(), .loginsAMinute = 1000, .registrationsAnHour = 1000}};
    bool isReachable = true, losesReplies = false, isSlow = false, isBusy = false;
    std::function<void()> late;  // the answer that a slow service has yet to give

  private:
    // As the last member it is destroyed first, while the service and the flags that the installed
    // function uses still exist.
    PortInstallations ports_;
};

}  // namespace

TEST_F(OnlineMenu, AnAccountBeginsWithTheTermsAndOpensTheGames) {
    On<LoginMenu>().register_button.Click();
    auto& form = On<RegisterMenu>();
    EXPECT_FALSE(form.register_button.interactable());
    form.eula_toggle.Click();
    EXPECT_TRUE(form.eula_container.visible());
    form.disagreeEULA_button.Click();
    EXPECT_FALSE(form.eula_toggle.value() || form.register_button.interactable());
    form.eula_toggle.Click();
    form.acceptEULA_button.Click();
    // The repetition is left empty, so the two passwords differ.
    form.password_inputfield.SetValue("password1");
    form.register_button.Click();
    EXPECT_TRUE(said().contains(Translate("error-passwords dont match")));

    On<RegisterMenu>().back_button.Click();
    Register("Mika");
    EXPECT_TRUE(On<LoginMenu>().shown());
    EXPECT_EQ(On<LoginMenu>().password_inputfield.value(), "password1") << "nobody types it twice";
    On<LoginMenu>().login_button.Click();
    EXPECT_TRUE(On<JoinGameMenu>().shown() && !On<LoginMenu>().shown());
    EXPECT_TRUE(MultiplayerMenuManager::Instance->logout_button.visible());

    while (auto* message = Scenes::Root().Find<MessageBoxGO>()) message->close_button.Click();
    // With no message left on top, Escape reaches the menu itself. Leaving it also ends the login.
    Input::Press(KeyCode::Escape);
    Host::RunFor(0.1);
    EXPECT_FALSE(MultiplayerMenuManager::Instance->shown() || Server::IsUserAuthenticated());
}

TEST_F(OnlineMenu, ANewPasswordEndsTheLoginsOfOtherDevices) {
    Register("Mika");
    LogInAs("Mika");
    On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
    said();
    // Changes the password in the store, as another device would through the service. This client
    // still holds its old token.
    service.store().SetPassword(service.store().FindAccountNamed("Mika")->id, "new");
    // Nobody presses anything: the menu asks the service by itself within this time and meets the
    // refusal.
    Host::RunFor(20);
    EXPECT_TRUE(said().contains(Translate("server.problems.invalid_token")));
    EXPECT_TRUE(On<LoginMenu>().shown());
}

TEST_F(OnlineMenu, AMailCanBeAskedForOnceAMinute) {
    Register("Mika");
    auto& screen = On<EmailVerificationMenu>();
    MultiplayerMenuManager::Instance->ShowEmailVerification();
    // The registration has just caused a mail, so the screen opens with the full minute still to
    // wait.
    EXPECT_FALSE(screen.resendMail_button.interactable());
    EXPECT_TRUE(screen.info_text.text().endsWith(" 60s")) << screen.info_text.text().toStdString();
    Host::RunFor(61);
    ASSERT_TRUE(screen.resendMail_button.interactable());
    // The service refuses because this address is verified already. That refusal can only come
    // from a request, so it proves that the button works again.
    screen.email_inputfield.SetValue("Mika@example.org");
    screen.resendMail_button.Click();
    EXPECT_TRUE(said().contains(Translate("server.problems.email_already_verified"))) << "it has asked";
}

TEST_F(OnlineMenu, AWarGoesFromHostingToTheArchive) {
    Register("Ada");
    Register("Mika");
    LogInAs("Mika");
    // The password makes this game one that others must unlock, which the question further down
    // depends on.
    HostKarelia("winter");
    ASSERT_TRUE(On<GameSessionContentMenu>().shown()) << said().toStdString();
    Seat(0).join_button.Click();
    EXPECT_EQ(Seat(0).username.text(), "Mika") << "the seats are looked at anew";
    // It is his own seat, so he can leave it but not throw himself out, although he is the host.
    EXPECT_TRUE(Seat(0).leave_button.visible() && !Seat(0).kick_button.visible());
    On<MultiplayerGamesMenu>().ShowContinueGameMenu();
    // One of the two seats is empty, so there is no war to continue yet, and the screen says what
    // is missing.
    EXPECT_EQ(On<ContinueGameMenu>().empty.text(), Translate("info-room needs people"));

    LogInAs("Ada");
    auto& list = On<JoinGameMenu>();
    ASSERT_EQ(list.sessions.size(), 1);
    EXPECT_EQ(list.sessions[0].playerCount_text.text(), "1 / 2");
    list.sessions[0].slotButton.Click();
    auto& question = On<SessionPasswordMenu>();
    // The seats stay hidden until the password is right.
    ASSERT_TRUE(question.shown() && !On<GameSessionContentMenu>().shown());
    // A wrong password leaves the question open for another try.
    question.password_inputfield.SetValue("summer");
    question.verify_button.Click();
    EXPECT_TRUE(question.shown());
    // Spaces around the password are forgiven, as the host typed it without them.
    question.password_inputfield.SetValue(" winter ");
    question.verify_button.Click();
    EXPECT_FALSE(question.shown());
    EXPECT_FALSE(Seat(0).kick_button.visible()) << "only the host throws people out";
    Seat(1).join_button.Click();
    EXPECT_TRUE(On<ContinueGameMenu>().shown()) << "the last seat begins the war";

    auto& actions = On<GameSessionActionsMenu>();
    On<ContinueGameMenu>().sessions[0].slotButton.Click();
    // Mika has the first seat and the first turn. The button is shown to Ada all the same and
    // carries the reason why she can't use it.
    EXPECT_FALSE(actions.playTurn_button.interactable());
    EXPECT_EQ(actions.playTurn_button.refusal(), Translate("server.problems.not_your_turn"));
    LogInAs("Mika");
    On<MultiplayerGamesMenu>().ShowContinueGameMenu();
    On<ContinueGameMenu>().sessions[0].slotButton.Click();
    EXPECT_TRUE(actions.playTurn_button.interactable());
    EXPECT_TRUE(actions.forfeit_button.interactable());
    actions.forfeit_button.Click();
    EXPECT_TRUE(actions.shown()) << "it lies beside the other buttons";
    // The button merely asks. The war is given up with this yes, and as there were two people, it
    // is over and moves from the running wars to the archive.
    Answer(true);
    EXPECT_FALSE(actions.shown());
    EXPECT_TRUE(On<ContinueGameMenu>().sessions.IsEmpty());
    On<MultiplayerGamesMenu>().ShowArchivedGamesMenu();
    EXPECT_EQ(On<ArchivedGamesMenu>().sessions.size(), 1);
}

// Ada's list of games is older than the host's seat.
TEST_F(OnlineMenu, WhoeverTakesTheLastSeatIsLedToTheWar) {
    for (const char* name : {"Ada", "Mika"}) Register(name);
    LogInAs("Mika");
    HostKarelia();
    LogInAs("Ada");
    On<JoinGameMenu>().sessions[0].slotButton.Click();
    // Mika's seat is filled behind Ada's back, so her screen still shows both seats as free. Her
    // click takes the last one, and she must follow the service's answer and not her own list.
    StoredSession session = *service.store().FindSession(On<JoinGameMenu>().sessions[0].session.Id);
    session.seats[0].userId = service.store().FindAccountNamed("Mika")->id;
    ASSERT_TRUE(service.store().Save(session, {}, {}));
    Seat(1).join_button.Click();
    EXPECT_TRUE(On<ContinueGameMenu>().shown());
    EXPECT_EQ(On<ContinueGameMenu>().sessions.size(), 1);
}

TEST_F(OnlineMenu, WhoeverWaitsForHisTurnSeesThatItHasCome) {
    BeginWarOfMikaAndAda();
    // These two references are kept while the list renews itself. The test therefore also needs
    // the same button and the same seat to live on, with changed contents.
    const Button& play = On<GameSessionActionsMenu>().playTurn_button;
    EXPECT_FALSE(play.CanBeUsed());
    const GameContentSlotUI& seat = On<GameSessionActionsMenu>().seats[1];
    bool isMarked = seat.isPlaying;  // on the screen
    // Follows the signal as the screen does. A seat whose value changed without the signal would
    // look right in the last check of isPlaying but stay unmarked for the player.
    QObject::connect(&seat, &GameContentSlotUI::isPlayingChanged, [&] { isMarked = seat.isPlaying; });
    EXPECT_FALSE(isMarked);
    StoredSession session = *service.store().FindSession(On<ContinueGameMenu>().sessions[0].session.Id);
    session.active = service.store().FindAccountNamed("Ada")->id;
    // Dates the change after everything that the menu has read so far.
    session.details.UpdatedAtUtc = In(1);
    ASSERT_TRUE(service.store().Save(session, {}, {}));
    Host::RunFor(20);
    EXPECT_TRUE(play.CanBeUsed());
    EXPECT_TRUE(isMarked);

    LogInAs("Mika");
    // The sign for a turn of one's own depends on the account: the same war shows none to Mika and
    // one to Ada.
    EXPECT_FALSE(On<MultiplayerGamesMenu>().ownTurn.visible());
    LogInAs("Ada");
    EXPECT_TRUE(On<MultiplayerGamesMenu>().ownTurn.visible());
}

// Rows that are made anew would lead him back to the top of a long list.
TEST_F(OnlineMenu, AListThatRenewsItselfStaysWhereThePlayerReads) {
    Register("Mika");
    LogInAs("Mika");
    HostKarelia();
    const auto& games = On<JoinGameMenu>().sessions;
    // Remembers where the row and the seat lie in memory. The test compares these addresses later,
    // since equal contents would also be found in rows that were made anew.
    const GameSlotUI* const game = &games[0];
    const GameContentSlotUI* const seat = &Seat(0);
    StoredSession session = *service.store().FindSession(game->session.Id);
    session.seats[0].userId = service.store().FindAccountNamed("Mika")->id;  // at another device
    session.details.UpdatedAtUtc = In(1);
    ASSERT_TRUE(service.store().Save(session, {}, {}));
    // The same game is stored a second time under a new number and a later date. The newest stands
    // first, so the known row has to move from place 0 to place 1 without being replaced.
    session.details.Id = QUuid::createUuid();
    session.details.CreatedAtUtc = In(2);
    service.store().AddSession(session, {"game", "hash"});
    Host::RunFor(20);
    ASSERT_EQ(games.size(), 2);
    EXPECT_EQ(&games[1], game);
    // The row has stayed and still shows the seat that was taken meanwhile.
    EXPECT_EQ(game->playerCount_text.text(), "1 / 2");
    EXPECT_EQ(&Seat(0), seat);
    EXPECT_EQ(seat->username.text(), "Mika");
}

// Mika has hosted a war, and Ada takes the last seat while he does something else.
TEST_F(OnlineMenu, TheHostHearsThatTheWarHasBegun) {
    for (const char* name : {"Ada", "Mika"}) Register(name);
    LogInAs("Mika");
    auto& games = On<MultiplayerGamesMenu>();
    const auto wait = [] { Host::RunFor(20); };
    // A case runs in three steps: before brings Mika to a screen, then the war begins in the
    // store, and then lets his client find out. The three flags say whether he ends up at his
    // wars, whether a message tells him of the beginning, and whether the chat is still open.
    const struct {
        const char* what;
        std::function<void()> before, then;
        bool isAtHisWars, isTold, chatsOn;
    } cases[] = {
        {"he chats at his wars",
         [&] {
             games.ShowContinueGameMenu();
             games.OnClick_LobbyChat();
         },
         wait, true, false, true},
        {"he chats at the seats", [&] { games.OnClick_LobbyChat(); }, wait, false, true, true},
        {"he refreshes the seats", [] {}, [&] { games.refresh_button.Click(); }, true, false, false},
        {"he deletes the game", [] { On<GameSessionContentMenu>().deleteGame_button.Click(); },
         [] { Answer(true); }, true, true, false},
    };
    int wars = 0;
    for (const auto& [what, before, then, isAtHisWars, isTold, chatsOn] : cases) {
        HostKarelia();
        Seat(0).join_button.Click();
        // Read before the war begins, because a game that has begun leaves the list of those to
        // join.
        const QUuid war = On<JoinGameMenu>().sessions[0].session.Id;
        before();
        StoredSession session = *service.store().FindSession(war);
        session.seats[1].userId = service.store().FindAccountNamed("Ada")->id;
        session.details.State = GameSessionStates::ONGOING;
        // Each round dates its war a second further back: the first at -1, the second at -2. So
        // the new war isn't the latest, and the menu can't find it by taking the top of the list.
        // The counter also serves as the number of wars expected below.
        session.details.UpdatedAtUtc = In(-++wars);  // others have been played since
        ASSERT_TRUE(service.store().Save(session, {}, {}));
        // Drops what hosting and joining have said, so the next check hears just the news of the
        // beginning.
        said();
        then();
        EXPECT_EQ(said().contains(Translate("server.problems.game_has_begun")), isTold) << what;
        EXPECT_EQ(On<ContinueGameMenu>().shown(), isAtHisWars) << what;
        EXPECT_EQ(On<LobbyChatMenu>().shown(), chatsOn) << what;
        EXPECT_EQ(On<GameSessionActionsMenu>().shown(), !chatsOn) << "it would cover the chat";
        games.ShowContinueGameMenu();
        games.RefreshGamesListing();
        EXPECT_EQ(On<ContinueGameMenu>().sessions.size(), wars) << "nobody has deleted it";
        // The war that has just begun must be the chosen one, though it stands below the others.
        EXPECT_EQ(On<ContinueGameMenu>().chosen(), war.toString(QUuid::WithoutBraces)) << what;
        EXPECT_TRUE(On<GameSessionActionsMenu>().shown()) << what;
    }
}

TEST_F(OnlineMenu, WarsThatTheServiceDidNotTellAreNoNewOnes) {
    BeginWarOfMikaAndAda();
    // The list of wars stays empty because the service refuses to answer, not because there are
    // none.
    isBusy = true;
    MultiplayerMenuManager::Instance->ShowMultiplayerGames();
    On<MultiplayerGamesMenu>().ShowContinueGameMenu();
    ASSERT_TRUE(On<ContinueGameMenu>().sessions.IsEmpty());
    // Moves to a screen where a new war would be announced. When the service answers again, the
    // running war appears for the first time since, and must not be taken for one that has just
    // begun.
    On<MultiplayerGamesMenu>().ShowHostGameMenu();
    isBusy = false;
    said();
    Host::RunFor(20);
    EXPECT_EQ(said(), "");
}

// Follows one unfinished turn through everything that may happen before it is taken up again:
// another player at the device, a forgotten password, the end of the turn elsewhere, a service
// that is away or slow, a damaged file and a lost reply. The steps build on each other, as each
// leaves the files and the login for the next, so they can't be reordered or dropped one by one.
TEST_F(OnlineMenu, AHalfPlayedTurnGoesOnWhileItIsOpen) {
    BeginWarOfMikaAndAda();
    const QUuid session = On<ContinueGameMenu>().sessions[0].session.Id;
    // Opens the turn through the menu as the named player. Older messages are dropped just before
    // the button is pressed, so a later said() holds what the opening itself has told.
    const auto play = [this](const QString& name) {
        if (!MultiplayerMenuManager::Instance->shown()) MultiplayerMenuManager::Instance->Open();
        LogInAs(name);
        On<MultiplayerGamesMenu>().ShowContinueGameMenu();
        On<ContinueGameMenu>().sessions[0].slotButton.Click();
        said();
        On<GameSessionActionsMenu>().playTurn_button.Click();
        Host::RunFor(0.5);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        ASSERT_TRUE(Turn::now().currPlayer->IsLocalClientPlayer());
    };
    // Gives a reference, so the same helper sets the amount and reads it. 777 is the mark of the
    // half-played turn: a turn that begins anew has another amount.
    const auto money = []() -> int32_t& { return Turn::now().currPlayer->MoneyAmount; };
    const auto leave = [] {
        Shell::LeaveBattle();
        Host::RunFor(0.5);
        ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
    };
    // Refreshes the button first, because the newest save may have changed since the menu was
    // shown. The scene that it returns tells whether a battle has opened within half a second.
    const auto pressContinue = [] {
        MainMenu::instance->CheckContinueButton();
        Find(MainMenu::instance->entries, &MenuRow::entry, "btn-continue")->Click();
        Host::RunFor(0.5);
        return Scenes::Active();
    };
    const auto typePassword = [] {
        On<LoginMenu>().password_inputfield.SetValue("password1");
        On<LoginMenu>().login_button.Click();
        Host::RunFor(0.5);
    };
    play("Mika");
    money() = 777;
    // Without a token and with a password that no longer fits, the client can't log itself in when
    // it wants to ask about the turn.
    Server::Instance->ClearAccessToken();  // the night is over, and the player has a new password
    AccountPassword::Set("password of yesterday");
    for (const bool isFirst : {true, false}) {
        said();
        // Leaving the window and coming back is what makes the client ask. The failure is told the
        // first time and not repeated the second.
        for (const bool has : {false, true}) Host::SetFocus(has);
        EXPECT_EQ(said().isEmpty(), !isFirst) << "the service is asked once";
    }
    leave();
    const QFileInfo mikas = *Utils::GetMostRecentSaveFile();
    MultiplayerMenuManager::Instance->Open();
    LogInAs("Ada");  // at the same device
    EXPECT_FALSE(Utils::GetMostRecentSaveFile()) << "nobody continues with another's turn";
    // Opening the file directly doesn't get Ada into it either. The turn isn't marked as ended by
    // that, so Mika can still go on with it.
    OpenSave(mikas);
    Host::RunFor(0.5);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    EXPECT_FALSE(Utils::HasEnded(mikas));
    // The session is forgotten and another world is loaded and left in between. So the 777 that
    // Mika finds next must have been saved and can't be a leftover of the battle in memory.
    TurnPost::Forget(session);
    World between(4, 4);
    between.nation("Sweden").nation("Norway");
    Scenes::Load(Scene::Game);
    Host::RunFor(0.5);
    leave();
    play("Mika");
    EXPECT_EQ(money(), 777);
    leave();
    // Neither a token nor a password is left, so Continue stops at the login. The wish to play has
    // to be remembered through it, as nothing but the password is entered before the battle opens.
    Server::Instance->ClearAccessToken();
    AccountPassword::Forget();  // the system has kept none
    EXPECT_EQ(pressContinue(), Scene::MainMenu);
    typePassword();
    ASSERT_EQ(Scenes::Active(), Scene::Game) << "the password is all that he is asked for";
    EXPECT_EQ(money(), 777);
    leave();

    // Meanwhile Mika ends the turn on another device.
    const QFileInfo left = *Utils::GetMostRecentSaveFile();
    // Kept outside the folder of the saves, because the original disappears when the turn ends.
    // The cases below bring it back from here.
    const QString copy = dataFolder.filePath("copy");
    ASSERT_TRUE(QFile::copy(left.filePath(), copy));
    // Both turns are ended, so it is Mika's turn again, but a later one than the copy holds.
    for (const char* name : {"Mika", "Ada"}) {
        play(name);
        TurnManager::instance->NextTurn();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
        EXPECT_TRUE(On<ContinueGameMenu>().shown() && On<GameSessionActionsMenu>().shown());
    }
    // Brings back the state of a device that has missed the end of the turn. The copying fails if
    // the file is still there, so the assertion also shows that the case before has cleared it
    // away.
    const auto returnTo = [&](const char* name) {
        MultiplayerMenuManager::Instance->Open();
        LogInAs(name);
        QDir(dataFolder.filePath("Ended wars")).removeRecursively();
        ASSERT_TRUE(QFile::copy(copy, left.filePath()));
    };
    returnTo("Mika");
    MultiplayerMenuManager::Instance->Leave();
    // Without the service nobody can say whether the turn is over. The player may go on, but is
    // told that it wasn't checked.
    isReachable = false;
    said();
    EXPECT_EQ(pressContinue(), Scene::Game);
    EXPECT_TRUE(said().contains(Translate("info-turn not checked")));
    isReachable = true;
    // The service is back, and returning to the window makes up for the missed check.
    for (const bool has : {false, true}) Host::SetFocus(has);
    const QString isOver = Translate("info-save of ended turn");
    EXPECT_TRUE(said().contains(isOver)) << "the battle was left open here";
    leave();
    // The service can be asked at once in the first round and after typing the password in the
    // second. Both must end at the list of wars with the reason, and not in an old battle.
    for (const bool isPasswordKept : {true, false}) {
        returnTo("Mika");
        MultiplayerMenuManager::Instance->Leave();
        if (!isPasswordKept) AccountPassword::Forget();
        said();
        ASSERT_EQ(pressContinue(), Scene::MainMenu) << "the service has told it";
        if (!isPasswordKept) typePassword();
        EXPECT_TRUE(On<ContinueGameMenu>().shown());
        EXPECT_TRUE(said().contains(Translate("info-turn was there"))) << "why no battle opens";
    }
    returnTo("Mika");
    said();
    // A save that is opened by hand does open, unlike with Continue, but it carries the warning.
    OpenSave(left);
    Host::RunFor(0.5);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_TRUE(said().contains(isOver));
    leave();
    returnTo("Mika");
    MultiplayerMenuManager::Instance->Leave();
    isSlow = true;
    EXPECT_EQ(pressContinue(), Scene::MainMenu) << "he waits a moment";
    // The answer is still held back. After these seconds the client stops waiting and opens the
    // battle, and can't yet know that the turn is over.
    Host::RunFor(3);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_FALSE(said().contains(isOver));
    isSlow = false;
    // Takes the answer out before calling it, so a request that follows from it could store a new
    // one without destroying the function that is running. The flag is cleared first, so such a
    // request is answered at once.
    std::exchange(late, {})();
    EXPECT_TRUE(said().contains(isOver));
    leave();
    // The old file lies there while Ada is logged in. Mika then opens his next turn through the
    // menu, which must ignore the old file, remove it and not call this a fresh start of the same
    // turn.
    returnTo("Ada");
    play("Mika");
    EXPECT_NE(money(), 777);
    const QString beginsAnew = Translate("info-turn begins anew");
    EXPECT_FALSE(said().contains(beginsAnew)) << "it is the next one";
    EXPECT_FALSE(QFile::exists(left.filePath()));

    leave();
    QFile damaged(Utils::GetMostRecentSaveFile()->filePath());
    // Overwrites one byte in the middle, so the file keeps its size and fails at its check sum.
    ASSERT_TRUE(damaged.open(QFile::ReadWrite) && damaged.seek(damaged.size() / 2) && damaged.putChar('!'));
    damaged.close();
    errors.Expect("check sum");
    play("Mika");
    // This time it is the same turn, and its progress is lost, so the player has to be told.
    EXPECT_TRUE(said().contains(beginsAnew));

    // The service has heard how Mika's turn ended, but he doesn't know.
    losesReplies = true;
    TurnManager::instance->NextTurn();
    Host::RunFor(1);
    Answer(false);
    leave();
    losesReplies = false;
    EXPECT_TRUE(LeftTurns::Open().empty()) << "there is nothing left to play";
    // Ada can play, which shows that the service did take Mika's turn. When his next one opens,
    // nothing may be left waiting to be sent.
    play("Ada");
    TurnManager::instance->NextTurn();
    Host::RunFor(1);
    play("Mika");
    EXPECT_FALSE(said().contains(beginsAnew));
    EXPECT_TRUE(UnsentTurns::All().empty());
}

TEST_F(OnlineMenu, HostingAgainAfterALostReplyMakesNoSecondGame) {
    for (const char* name : {"Ada", "Mika"}) Register(name);
    LogInAs("Mika");
    losesReplies = true;
    // The service has made the game, but the form stays open as if nothing had happened.
    HostKarelia();
    losesReplies = false;
    // The same form is sent again, and the service must recognise it as the request that it has
    // already fulfilled.
    On<HostGameMenu>().hostPBEMgame_button.Click();
    EXPECT_EQ(On<JoinGameMenu>().sessions.size(), 1);
    // Filling in the form from the start counts as a new wish, even with the same scenario.
    HostKarelia();
    EXPECT_EQ(On<JoinGameMenu>().sessions.size(), 2) << "he wants another one";

    losesReplies = true;
    // Makes the third game, again without Mika hearing of it. Ada then hosts the same scenario
    // from this device and must get a fourth one, not his.
    HostKarelia();
    losesReplies = false;
    LogInAs("Ada");
    HostKarelia();
    EXPECT_EQ(On<JoinGameMenu>().sessions.size(), 4) << "at the same device";
}

TEST_F(OnlineMenu, ATurnThatLiesOpenTellsThatItIsOver) {
    BeginWarOfMikaAndAda();
    LogInAs("Mika");
    On<MultiplayerGamesMenu>().ShowContinueGameMenu();
    // Read before the turn is opened, and changed below as if the turn had been ended elsewhere:
    // the turn passes to Ada, and his seat is marked with turn 1.
    StoredSession session = *service.store().FindSession(On<ContinueGameMenu>().sessions[0].session.Id);
    On<GameSessionActionsMenu>().playTurn_button.Click();
    Host::RunFor(0.5);
    session.active = service.store().FindAccountNamed("Ada")->id;  // Mika has ended it at another device
    session.seats[0].lastTurn = 1;
    session.details.LastPlayedAtUtc = In(1);
    ASSERT_TRUE(service.store().Save(session, {}, {}));
    said();
    // The open battle looks by itself within a minute, without any change of focus.
    Host::RunFor(61);
    EXPECT_TRUE(said().contains(Translate("info-save of ended turn")));

    while (auto* message = Scenes::Root().Find<MessageBoxGO>()) message->close_button.Click();
    // He ends the outdated turn all the same. The service has that turn already, so he is told so,
    // and the message must still stand after ten seconds.
    TurnManager::instance->NextTurn();
    Host::RunFor(10);
    const auto* const message = Scenes::Root().Find<MessageBoxGO>();
    ASSERT_TRUE(message) << "he has time to read it";
    EXPECT_EQ(message->message_Text.text(), Translate("info-turn was there"));
}

TEST_F(OnlineMenu, AWarThatEndedMeanwhileIsNotContinued) {
    BeginWarOfMikaAndAda();
    const QUuid session = On<ContinueGameMenu>().sessions[0].session.Id;
    LogInAs("Mika");
    On<MultiplayerGamesMenu>().ShowContinueGameMenu();
    On<ContinueGameMenu>().sessions[0].slotButton.Click();
    On<GameSessionActionsMenu>().playTurn_button.Click();
    Host::RunFor(0.5);
    // Leaves the turn unfinished, which is what puts the save there that must vanish later.
    Shell::LeaveBattle();
    Host::RunFor(0.5);
    EXPECT_TRUE(Utils::GetMostRecentSaveFile());
    MultiplayerMenuManager::Instance->Open();
    LogInAs("Ada");
    // Forfeits through the client's service directly, because the button isn't the point here.
    // This runs under Ada's login, so it is she who gives up.
    Server::Instance->errands.Run([&]() -> Later<void> { co_await Server::GameService().Forfeit(session); });
    said();
    LogInAs("Mika");
    // The login has learnt that the war is over and cleared the save away, so Continue can't lead
    // into it.
    EXPECT_FALSE(Utils::GetMostRecentSaveFile());
    EXPECT_TRUE(said().contains(Translate("info-others gave up")));
}

// The waiting player has no turn at hand, and is away or looks at his games.
TEST_F(OnlineMenu, WhoeverWaitsReadsOnceThatTheOthersGaveUp) {
    for (const char* name : {"Ada", "Mika"}) Register(name);
    const QString won = Translate("info-others gave up");
    // In the first round Mika logs in after the war has ended and reads it then. In the second he
    // is logged in already and reads it when his list is refreshed.
    for (const bool isAway : {true, false}) {
        LogInAs("Mika");
        // The victory of the round before must not be told again at a new login.
        EXPECT_FALSE(said().contains(won));
        HostKarelia();
        Seat(0).join_button.Click();
        // He gives up his seat and takes it again, which must not disturb the news at the end.
        Seat(0).leave_button.Click();  // Mika thinks it over
        Seat(0).join_button.Click();
        LogInAs("Ada");
        On<JoinGameMenu>().sessions[0].slotButton.Click();
        Seat(1).join_button.Click();
        if (!isAway) LogInAs("Mika");
        On<MultiplayerGamesMenu>().ShowContinueGameMenu();
        // The ban takes Ada out of the war, so Mika is the one who remains.
        Ban(service, *service.store().FindAccountNamed("Ada"));
        if (isAway) LogInAs("Mika");
        EXPECT_EQ(said().contains(won), isAway);
        On<MultiplayerGamesMenu>().RefreshGamesListing();
        // The refresh tells the news to the player who was looking. The one who was away has read
        // it at his login and must not read it twice.
        EXPECT_EQ(said().contains(won), !isAway);
        // She has to log in again in the second round.
        service.store().SetBanned(service.store().FindAccountNamed("Ada")->id, false);
    }
    LogInAs("Mika");
    EXPECT_FALSE(said().contains(won));
}

TEST_F(OnlineMenu, WhoeverHasComeSinceIsNotThrownOut) {
    for (const char* name : {"Ada", "Olga", "Mika"}) Register(name);
    LogInAs("Mika");
    HostKarelia();
    Seat(0).join_button.Click();
    const QUuid id = On<JoinGameMenu>().sessions[0].session.Id;
    const auto seat = [&](const char* name) {
        StoredSession session = *service.store().FindSession(id);
        session.seats[1].userId = service.store().FindAccountNamed(name)->id;
        EXPECT_TRUE(service.store().Save(session, {}, {}));
    };
    seat("Ada");
    On<MultiplayerGamesMenu>().RefreshGamesListing();
    On<JoinGameMenu>().sessions[0].slotButton.Click();
    // Opens the question about Ada, whose seat passes to Olga before it is answered.
    Seat(1).kick_button.Click();
    seat("Olga");
    // The yes was meant for Ada. She no longer sits there, so nobody is removed, and the screen
    // shows who has come instead.
    Answer(true);
    EXPECT_EQ(Seat(1).username.text(), "Olga");
    // Asked anew, the question is about Olga, and now the same seat is emptied.
    Seat(1).kick_button.Click();
    Answer(true);
    EXPECT_NE(Seat(1).username.text(), "Olga");
}

TEST_F(OnlineMenu, OnlyAGameThatCanBeSharedIsHosted) {
    Register("Mika");
    LogInAs("Mika");
    On<MultiplayerGamesMenu>().ShowHostGameMenu();
    auto& host = On<HostGameMenu>();
    // There is nothing to host before a scenario is chosen.
    EXPECT_FALSE(host.hostPBEMgame_button.interactable());
    host.SelectScenario(QFileInfo(dataFolder.filePath("Maps/Karelia.sav")));
    Host::RunFor(0.2);
    ASSERT_EQ(host.nations.size(), 2);
    EXPECT_TRUE(host.nations[0].isPerson.value()) << "people play all nations of a scenario";
    EXPECT_TRUE(host.nations[0].playsFirst.value()) << "somebody begins without being marked";
    EXPECT_TRUE(host.hostPBEMgame_button.interactable());
    // The first click moves the mark to the second nation. Another one on the marked nation must
    // not take it away, or nobody would begin.
    host.nations[1].playsFirst.Click();
    host.nations[1].playsFirst.Click();
    EXPECT_TRUE(host.nations[1].playsFirst.value()) << "somebody has to begin";
    // One person remains of two, too few for a shared game.
    host.nations[0].isPerson.Click();
    EXPECT_FALSE(host.hostPBEMgame_button.interactable()) << "one person alone";
}

TEST_F(OnlineMenu, WhoeverWaitsForTwoDaysMayLeave) {
    // The name is all that these rules need to tell whose game and whose turn it is, so nobody is
    // logged in.
    PlayerSettings::Instance().Username = "Mika";
    auto& actions = On<GameSessionActionsMenu>();
    const struct {
        const char* host;
        const char* active;
        int turn;
        int hoursSinceUpdate;
        int hoursSinceTurn;
        bool canForfeit, canLeave;
    } kCases[] = {
        {"Ada", "Ada", 3, 47, 47, true, false},  {"Ada", "Ada", 3, 49, 1, false, true},
        {"Ada", "Ada", 3, 1, 49, false, true},   {"Ada", "Ada", 0, 1, 1, false, false},
        {"Mika", "Ada", 3, 99, 99, true, false}, {"Ada", "Mika", 3, 99, 99, true, false},
    };
    for (const auto& one : kCases) {
        GameSessionDetails session;
        session.State = GameSessionStates::ONGOING;
        session.HostUsername = one.host;
        session.ActivePlayerUsername = one.active;
        session.TurnNumber = one.turn;
        // In counts seconds from now, so 49 hours ago is -176400.
        session.UpdatedAtUtc = In(-3600 * one.hoursSinceUpdate);
        session.LastPlayedAtUtc = In(-3600 * one.hoursSinceTurn);
        session.PlayerSlots = {{.username = "Mika"}, {.index = 1, .username = "Ada"}};
        actions.RefreshButtonsInteractivity(session);
        const auto name = [&] {
            return testing::Message() << one.host << one.active << one.hoursSinceUpdate;
        };
        EXPECT_EQ(actions.forfeit_button.interactable(), one.canForfeit) << name();
        EXPECT_EQ(actions.leave_button.interactable(), one.canLeave) << name();
    }
}

TEST_F(OnlineMenu, TheOwnProfileIsWrittenOnlyOnceItHasBeenRead) {
    Register("Mika");
    LogInAs("Mika");
    auto& account = On<LocalUserMenu>();
    // The profile can't be read, so the field holds dots in place of the real text.
    isReachable = false;
    MultiplayerMenuManager::Instance->ShowLocalUser();
    EXPECT_EQ(account.bio_inputfield.value(), "...");
    isReachable = true;
    // Leaving the field is what saves the text. The service can be reached again by now, so the
    // dots would be stored if the menu didn't know that it had never read the profile.
    account.bio_inputfield.SetFocused(true);
    account.bio_inputfield.SetFocused(false);
    account.Close();

    MultiplayerMenuManager::Instance->ShowLocalUser();
    EXPECT_EQ(account.bio_inputfield.value(), "") << "the dots were not sent";
    account.bio_inputfield.SetFocused(true);
    account.bio_inputfield.Type("Ski troops");
    // Ten characters are typed, and 90 of 100 are left.
    EXPECT_EQ(account.bioRemainingChar_text.text(), "90");
    account.bio_inputfield.SetFocused(false);
    account.language_dropdown.Choose(int(GameLanguages::FI));
    account.bio_inputfield.SetFocused(true);
    // The field is still focused when the menu is left, so closing the screen has to save this
    // last character as well.
    account.bio_inputfield.Type("!");
    MultiplayerMenuManager::Instance->Leave();
    EXPECT_TRUE(!account.shown() && MultiplayerMenuManager::Instance->shown()) << "what is on top goes first";
    MultiplayerMenuManager::Instance->ShowLocalUser();
    // Opened anew, the screen shows the text from both visits to the field, so changing the
    // language in between has not undone it.
    EXPECT_EQ(account.bio_inputfield.value(), "Ski troops!");
    EXPECT_EQ(account.language_dropdown.value(), int(GameLanguages::FI));
}

TEST_F(OnlineMenu, ADeletedAccountLeavesNothingBehind) {
    Register("Mika");
    LogInAs("Mika");
    auto& screen = On<AccountDeletionMenu>();
    screen.Open();
    // The question is answered with yes, but the service compares the password itself and keeps
    // the account.
    screen.password_inputfield.SetValue("password2");
    screen.deleteAccount_button.Click();
    Answer(true);
    EXPECT_TRUE(Server::IsUserAuthenticated()) << "the password is wrong";
    screen.password_inputfield.SetValue("password1");
    screen.deleteAccount_button.Click();
    Answer(true);
    EXPECT_FALSE(Server::IsUserAuthenticated());
    // The name goes from the settings and from the login form, which would otherwise offer an
    // account that no longer exists.
    EXPECT_EQ(PlayerSettings::Instance().Username, "");
    EXPECT_EQ(On<LoginMenu>().username_inputfield.value(), "");
}

TEST(Profile, TellsHowLongAgoSomethingWas) {
    const struct {
        double minutes;
        const char* text;
    } kAges[] = {
        {-5, "txt-just now"},
        {0.98, "txt-just now"},
        {1.01, "txt-a few minutes ago"},
        {1439, "txt-a few hours ago"},
        {7 * 1440 + 1, "txt-a week ago"},
        {30 * 1440 + 1, "txt-a month ago"},
        {365 * 1440 + 1, "txt-a year ago"},
        {730 * 1440 + 1, "txt-a few years ago"},
    };
    // A fixed moment, so the ages don't shift while the test runs.
    const Date now(2026, 3, 1, 12);
    for (const auto& age : kAges) {
        // Goes back from that moment in seconds: 0.98 minutes are 58.8 seconds, just below the
        // first border.
        EXPECT_EQ(UserProfileMenu::GetRelativeTimeString(now.addSeconds(-60 * age.minutes), now),
                  Translate(age.text));
    }
    // A date that was never set has no age and gets a text of its own.
    EXPECT_EQ(UserProfileMenu::GetRelativeTimeString({}), Translate("txt-never"));
}
