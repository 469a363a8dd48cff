// A turn's way from device to device.
#include "core/content/mod_base.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "online.h"
#include "online/client/left_battle.h"
#include "online/client/server_utils.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "ports/online_games.h"
#include "ports/shell.h"
#include "support/active_mods.h"
#include "support/world.h"

using namespace ServerDTOs;

namespace {

// Follows a turn of an online war through the client: it is downloaded and checked, played, stored
// on the device, sent, and offered again until the service has taken or finally refused it. The
// fixture builds a small world and a session with matching seats, and Play feeds both to the
// client as the service's answers. Surrenders, ended wars and hosted games are tested on the same
// fixture. The tests work on the program-wide GameData and Server, and use ResetData where the
// loaded game has to be gone.
const QUuid kSession("67c8770b-44f1-410a-ab9a-f9b5446f13ee");
const QUuid kMika("11111111-44f1-410a-ab9a-f9b5446f13ee");

class Turns : public OnlineTest {
  protected:
    Turns() {
        errors.Expect("[");
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        LogIn();
        session.Id = kSession;
        session.ActivePlayerUsername = "Mika";
        // The seats take their names from the world's nations, since a seat is matched to its
        // nation by name. Only the first has a user id, which matters when winners are reported.
        session.PlayerSlots = {{.index = 0, .username = "Mika", .playerName = Name(0), .userId = kMika},
                               {.index = 1, .username = "Ada", .playerName = Name(1)}};
    }
    // GameData outlives the test, so a game left in it would be found by the next one.
    ~Turns() override { GameData::Instance().ResetData(); }

    QString Name(size_t nation) { return world.game.listOfPlayers[nation]->Name.text(); }
    QByteArray Blob() { return Utils::ConvertObjectToByteArray(Boxed::borrow(world.game)); }
    // Plays the session's turn, for which the service sends these bytes.
    bool Play(const QByteArray& bytes, const QString& digest) {
        // Playing a turn takes two requests, first for the session and then for the game's bytes,
        // whose digest comes in a header. A session that is refused ends the call after the first
        // answer, and a second Reply would find nothing waiting.
        const auto isOpening = Ask(games.PlayTurn(kSession));
        Reply(200, ToJson(session));
        if (isOpening->has_value()) return **isOpening;  // the turn was refused already
        WebHeaders headers;
        headers.set("x-data-hash", digest.toLatin1());
        Reply(200, bytes, headers);
        return isOpening->value();
    }
    bool Play() {
        const QByteArray bytes = Blob();
        return Play(bytes, ServerUtils::Sha256Base64(bytes));
    }

    World world{6, 4};
    // Sent by Play as it stands at that moment, so a test changes it beforehand.
    GameSessionDetails session;
    // Bound after the base constructor has added the Server.
    ServerGameService& games = Server::GameService();
};

}  // namespace

TEST_F(Turns, ADownloadedGameBelongsToItsSessionsSeats) {
    // The downloaded bytes say computer, but the seat in the session is a person's, and the seat
    // wins.
    world.game.listOfPlayers[1]->IsComputer = true;
    ASSERT_TRUE(Play());
    const GameData& game = GameData::Instance();
    EXPECT_TRUE(game.isPBEM);
    EXPECT_EQ(game.sessionID, kSession);
    EXPECT_EQ(game.listOfPlayers[0]->UserId, kMika);
    EXPECT_FALSE(game.listOfPlayers[1]->IsComputer);
    EXPECT_TRUE(Scenes::IsLoading());
}

TEST_F(Turns, WhoseNationHasNoSeatStillLeadsIt) {
    world.game.listOfPlayers[1]->IsComputer = false;
    // No seat is called "Soviet Union" now, yet two led nations still face two seats of people, so
    // the numbers agree and the turn is accepted.
    session.PlayerSlots[1].playerName = "Norway";
    ASSERT_TRUE(Play());
    EXPECT_FALSE(GameData::Instance().listOfPlayers[1]->IsComputer);
}

TEST_F(Turns, NothingIsInstalledBeforeEveryTestHasPassed) {
    const auto map = GameData::Instance().map;
    const QByteArray bytes = Blob();
    EXPECT_FALSE(Play(bytes, {}));
    EXPECT_FALSE(Play(bytes, ServerUtils::Sha256Base64("other")));
    // Here the digest is right for the bytes, so it is reading them as a game that fails.
    EXPECT_FALSE(Play("no game", ServerUtils::Sha256Base64("no game")));
    // One seat now belongs to the computer while both nations are led by people: two against one.
    session.PlayerSlots[1].isAIcontrolled = true;
    for (const auto& player : world.game.listOfPlayers) player->IsComputer = false;
    said();
    EXPECT_FALSE(Play());
    EXPECT_TRUE(said().contains("number mismatch"));
    session.PlayerSlots[1].isAIcontrolled = false;
    session.Mods = {"Alpha", "Alpha"};
    EXPECT_FALSE(Play());
    EXPECT_TRUE(said().contains("\nAlpha\"")) << "named once";
    // An installed game would have brought its own map, so the same pointer shows that none of the
    // attempts got that far.
    EXPECT_EQ(GameData::Instance().map, map);
    EXPECT_FALSE(Scenes::IsLoading());
}

TEST_F(Turns, TheEndOfAGameNamesThePeopleWhoHaveWon) {
    ASSERT_TRUE(Play());
    const auto& players = GameData::Instance().listOfPlayers;
    // Both nations win, but only Mika's seat has a user id to report.
    players[0]->GameOutcome = players[1]->GameOutcome = GameOutcomes::VICTORY;
    OnlineGames::EndGame();
    EXPECT_EQ(sent.back().path, "/v1/games/end/67c8770b-44f1-410a-ab9a-f9b5446f13ee");
    EndGameRequest request;
    ASSERT_TRUE(FromJson(sent.back().body, request));
    EXPECT_EQ(request.winnerUserIds, std::vector{kMika}) << "the other has no account";

    // The network is away when the war is won: nobody has to win it again.
    const QByteArray ending = sent.back().body;
    Lose();
    // With the loaded game gone, the offer has to come from what was stored apart from it.
    GameData::Instance().ResetData();
    // Declared before ports, so that it outlives the handler that refers to it.
    std::function<void()> yes;
    PortInstallations ports;
    ports.Install(Dialogs::ShowConfirmationWindow,
                  [&](const QString&, auto action) { yes = std::move(action); });
    Server::Turns().OfferUnsent();
    ASSERT_TRUE(yes);
    // Emptied as it is run, so that a filled yes further down can only mean a new offer.
    std::exchange(yes, {})();
    EXPECT_EQ(sent.back().path, "/v1/games/end/67c8770b-44f1-410a-ab9a-f9b5446f13ee");
    EXPECT_EQ(sent.back().body, ending);
    Reply(204);
    Server::Turns().OfferUnsent();
    EXPECT_FALSE(yes);
}

TEST_F(Turns, ASurrenderWithoutALoginIsToldAtTheNextOne) {
    ASSERT_TRUE(Play());
    Server::Instance->ClearAccessToken();
    OnlineGames::Forfeit();
    LogIn();
    std::function<void()> yes;
    PortInstallations ports;
    ports.Install(Dialogs::ShowConfirmationWindow,
                  [&](const QString&, auto action) { yes = std::move(action); });
    // The surrender has outlasted the missing login; it is offered now, and its request goes out
    // once yes is run.
    Server::Turns().OfferUnsent();
    ASSERT_TRUE(yes);
    std::exchange(yes, {})();
    EXPECT_EQ(sent.back().path, "/v1/games/forfeit");
    Reply(204);
    Server::Turns().OfferUnsent();
    EXPECT_FALSE(yes);
}

// A plain 404 comes from an address that isn't the service, and says nothing about the war.
TEST_F(Turns, OnlyTheServiceItselfTellsThatAWarHasGone) {
    ASSERT_TRUE(Play());
    GameData& game = GameData::Instance();
    game.SaveAsSaveFile(game.leftAs = "Autosave - Minsk");
    const auto lookForEnds = [] {
        Server::Instance->errands.Run([] { return Server::Turns().LookForEnds(); });
    };
    lookForEnds();
    Reply(404);
    EXPECT_TRUE(Utils::GetMostRecentSaveFile());
    lookForEnds();
    // The status is 404 again, but this time the body names the problem in the service's own
    // words, and the save is no longer offered for continuing.
    Refuse(404, "game_not_found");
    EXPECT_FALSE(Utils::GetMostRecentSaveFile());
}

TEST_F(Turns, AHostedGameTakesNothingAlongThatBelongsToTheDevice) {
    GameData& game = world.game;
    for (const auto& player : game.listOfPlayers) {
        player->IsComputer = false;
        player->StoreLocalPassword("secret");
    }
    // Two nations that both play first are refused before any request is made, which is why sent
    // is still empty.
    game.listOfPlayers[0]->IsPlayingFirst = game.listOfPlayers[1]->IsPlayingFirst = true;
    game.messages = {"Mika: hello"};
    Ask(games.HostGame(game, "", ""));
    EXPECT_TRUE(sent.empty() && said().contains("playing first"));
    game.listOfPlayers[1]->IsPlayingFirst = false;
    const auto id = Ask(games.HostGame(game, "", ""));
    Reply(201, ToJson(kSession));
    EXPECT_EQ(**id, kSession);
    HostGameRequest request;
    ASSERT_TRUE(FromJson(sent.back().body, request));
    EXPECT_EQ(request.name, "Untitled");
    EXPECT_TRUE(request.settings.startsWith("{\"isBackup\":false,\"saveLocked\":false,"));
    EXPECT_EQ(request.playerSlots.size(), 2u);
    // The game is read back from the bytes that were sent, to see that the password and the
    // messages set above didn't go with them.
    const auto hosted = Utils::ConvertByteArrayToObject(request.data).to<std::shared_ptr<GameData>>();
    EXPECT_TRUE(hosted->listOfPlayers[1]->LocalPassword.isEmpty());
    EXPECT_TRUE(hosted->messages.empty());
}

TEST_F(Turns, ATurnThatCouldNotBeSentIsOfferedUntilItHasArrived) {
    const QByteArray bytes = Blob();
    const QString digest = ServerUtils::Sha256Base64(bytes);
    ASSERT_TRUE(Play(bytes, digest));
    std::function<void()> yes;
    PortInstallations ports;
    ports.Install(Dialogs::ShowConfirmationWindow,
                  [&](const QString&, auto action) { yes = std::move(action); });
    // Both saves belong to the war, and neither may be left to continue from once the turn has
    // been handed over.
    GameData::Instance().SaveAsSaveFile("Quicksave");
    GameData::Instance().SaveAsSaveFile(GameData::Instance().leftAs = "Autosave - Minsk");
    Shell::UploadTurn();
    EXPECT_EQ(UnsentTurns::All().size(), 1u) << "it is on the disk before it has left";
    EXPECT_FALSE(Utils::GetMostRecentSaveFile()) << "nobody plays the turn again by \"Continue\"";
    Lose();
    ASSERT_TRUE(yes) << "without an answer too";
    const QString first = UnsentTurns::All()[0].dataHash;
    // Changing the turn count makes the game's bytes differ from those stored, so a turn built
    // anew would have another digest than first.
    GameData::Instance().map->turnCount++;  // the turn is ended once more from the quicksave
    std::exchange(yes, {})();
    // A server error settles nothing, so the turn stays stored and is offered again.
    Reply(500);
    ASSERT_TRUE(yes);

    // The program is started anew.
    std::exchange(yes, {});
    GameData::Instance().ResetData();
    Server::Turns().OfferUnsent();
    ASSERT_TRUE(yes);
    std::exchange(yes, {})();
    EndTurnRequest turn;
    ASSERT_TRUE(FromJson(sent.back().body, turn));
    EXPECT_TRUE(ServerUtils::VerifySha256Base64(turn.data, turn.dataHash));
    EXPECT_EQ(turn.dataHash, first) << "what he ended first counts";
    Reply(204);
    EXPECT_TRUE(UnsentTurns::All().empty());
    Server::Turns().OfferUnsent();
    EXPECT_FALSE(yes);

    // A second version of a turn that has arrived doesn't count.
    WebHeaders known;
    known.set(Routes::Games::Turns::KnownHeader, "true");
    ASSERT_TRUE(Play(bytes, digest));
    Shell::UploadTurn();
    // The header says that the service had this turn already, so the 204 is told to the player as
    // different news.
    Reply(204, {}, known);
    EXPECT_EQ(LeftBattle::last().newsOfTurn, "info-turn was there");

    // A turn that the service will never take isn't offered again.
    ASSERT_TRUE(Play(bytes, digest));
    Shell::UploadTurn();
    // The refusal alone doesn't tell why, so the client asks for the session once more, and the
    // next Reply answers that.
    Refuse(409, "invalid_session_state");
    session.State = GameSessionStates::FINISHED;
    session.ActivePlayerUsername = "";
    Reply(200, ToJson(session));
    EXPECT_EQ(LeftBattle::last().newsOfTurn, "info-war is over") << "the menu tells it";
    EXPECT_TRUE(UnsentTurns::All().empty());
    EXPECT_FALSE(yes);

    // Without a login the turn is only stored; the same game is uploaded again after LogIn and
    // then arrives.
    Server::Instance->ClearAccessToken();
    Shell::UploadTurn();
    EXPECT_EQ(UnsentTurns::All().size(), 1u) << "the login has ended during the battle";
    LogIn();
    Shell::UploadTurn();
    Reply(204);
    EXPECT_TRUE(std::exchange(LeftBattle::last(), {}).hasEndedTurn);
    EXPECT_TRUE(Scenes::IsLoading());
}

TEST_F(Turns, ATurnIsKeptWhileAnotherIsOnItsWay) {
    ASSERT_TRUE(Play());
    Shell::UploadTurn();
    // Another session makes this a second turn to keep rather than a new version of the first.
    GameData::Instance().sessionID = QUuid::createUuid();
    Shell::UploadTurn();
    // Play accounts for two requests and the first upload for the third; the second upload sends
    // nothing while that one is unanswered.
    EXPECT_EQ(sent.size(), 3u);
    EXPECT_EQ(UnsentTurns::All().size(), 2u);
}

TEST_F(Turns, AWarThatWasGivenUpIsNotContinued) {
    ASSERT_TRUE(Play());
    GameData::Instance().leftAs = "Autosave - Minsk";
    // The save is there before the surrender, so finding none at the end is the surrender's doing.
    GameData::Instance().SaveAsSaveFile("Autosave - Minsk");
    Ask(games.Forfeit(kSession));
    Reply(204);
    EXPECT_FALSE(Utils::GetMostRecentSaveFile());
}
