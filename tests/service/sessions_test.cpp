/*
 * Checks the rules by which the service keeps wars: who may host, enter, play, leave, end or
 * delete one, and what this does to the others in it. Guests send requests to a service inside the
 * test, and most replies are compared as text, a status with any error code behind it. Many tests
 * start with Begin(), move the war on with Play(), and read from Awaited() whose turn has come.
 * States that are hard to reach by requests are made with a moved clock, sessions written straight
 * into the store, or a Service whose reader of games does something on the way.
 */
#include "base/random.h"
#include "players.h"
#include "service/bans.h"

#include <QThreadPool>

using namespace ServerDTOs;

namespace {

// An asterisk marks a nation that the computer plays. The place in the list is the number of the
// seat: 0 Finland, 1 Sweden, 2 Norway, 3 Estonia.
const QStringList kWar = {"Finland", "Sweden*", "Norway", "Estonia"};

struct Sessions : testing::Test {
    Office office;
    Guest mika{office, "Mika"}, anna{office, "Anna"}, olga{office, "Olga"};

    // Finland is Mika's, Norway Anna's, Estonia Olga's.
    QUuid Begin() {
        const QUuid session = IdIn(mika.Host(MakeWar(kWar)));
        EXPECT_EQ(mika.Join(session, 0), "204");
        EXPECT_EQ(anna.Join(session, 2), "204");
        EXPECT_EQ(mika.See(session).State, GameSessionStates::OPEN);
        EXPECT_EQ(olga.Join(session, 3), "204");
        return session;
    }
    // A refused download is returned as the result, so callers compare the same kind of text
    // whichever of the two requests was denied.
    std::string Play(const Guest& guest, const QUuid& session) const {
        const WebReply turn = guest.Download(session);
        if (!turn.isSuccess()) return Say(turn);
        EXPECT_EQ(turn.headers.value("x-data-hash"), HashOf(turn.body).toLatin1());
        return guest.Upload(session, PlayTurn(turn.body));
    }
    // Whose turn it is, and in which round: "Mika 2"
    std::string Awaited(const QUuid& session) const {
        const GameSessionDetails details = mika.See(session);
        return (details.ActivePlayerUsername + ' ' + QString::number(details.TurnNumber)).toStdString();
    }
};

}  // namespace

TEST_F(Sessions, OnlyAGameThatCanBePlayedIsHosted) {
    const QByteArray war = MakeWar(kWar);
    HostGameRequest good{.name = "Winter War", .settings = "{}", .data = war, .dataHash = HashOf(war)};
    for (const QString& nation : kWar) {
        const QString name = QString(nation).remove('*');
        // The slots have to agree with the war itself, in their number and in who is a computer;
        // two cases below break this in one place each.
        good.playerSlots.push_back(
            {.nation = name, .playerName = name, .isAIcontrolled = nation.endsWith('*')});
    }
    const QByteArray junk = Utils::ConvertObjectToByteArray(QString("no game"));
    const QByteArray lonely = MakeWar({"Finland", "Sweden*"});
    // Cases with new data also compute a new hash. Otherwise they would stop at
    // invalid_game_data_hash, as the shortened data does, and never test the reading of the game.
    const struct {
        std::function<void(HostGameRequest&)> change;
        std::string reply;
    } cases[] = {
        {[](auto&) {}, "201"},
        {[](auto& game) { game.name = "A"; }, "400 invalid_game_session_name"},
        {[](auto& game) { game.description = "two\nlines"; }, "400 invalid_game_session_description"},
        {[](auto& game) { game.settings = "none"; }, "400 invalid_game_configuration"},
        {[](auto& game) { game.playerSlots[1].isAIcontrolled = false; }, "400 invalid_game_configuration"},
        {[](auto& game) { game.playerSlots.pop_back(); }, "400 invalid_game_configuration"},
        {[](auto& game) { game.data.chop(1); }, "400 invalid_game_data_hash"},
        {[&](auto& game) { game.dataHash = HashOf(game.data = junk); }, "400 invalid_game_data"},
        {[&](auto& game) { game.dataHash = HashOf(game.data = "\x01\x02"); }, "400 invalid_game_data"},
        {[&](auto& game) { game.dataHash = HashOf(game.data = war + "rubbish"); }, "400 invalid_game_data"},
        {[&](auto& game) {
             // Here the rubbish is packed together with the game, where the case before has it
             // behind the packed bytes, so unpacking alone doesn't reveal it.
             game.dataHash = HashOf(game.data = Utils::Compress(Utils::Decompress(war) + "rubbish"));
         },
         "400 invalid_game_data"},
        {[&](auto& game) {
             // A readable game whose slots match it, but with only one nation for people.
             game.dataHash = HashOf(game.data = lonely);
             game.playerSlots.resize(2);
         },
         "400 invalid_game_configuration"},
    };
    for (const auto& [change, reply] : cases) {
        HostGameRequest request = good;
        change(request);
        EXPECT_EQ(Say(mika.Post(Routes::Games::Host, request)), reply);
    }
}

TEST_F(Sessions, NobodyFillsTheListOrKeepsReadersBusy) {
    const QByteArray war = MakeWar(kWar);
    QUuid last;
    // Ten wars are the limit for one host: the eleventh is refused, and deleting one makes room
    // for one more. Anna's count is her own.
    for (int i = 0; i < 10; i++) last = IdIn(mika.Host(war));
    EXPECT_EQ(Say(mika.Host(war)), "409 too_many_games");
    EXPECT_EQ(Say(anna.Host(war)), "201");
    EXPECT_EQ(Say(mika.Ask("DELETE", Routes::Format(Routes::Games::Delete, last))), "204");
    EXPECT_EQ(Say(mika.Host(war)), "201");

    HostGameRequest broken = MakeHostRequest(war);
    broken.dataHash = HashOf(broken.data = "no game");
    // Five unreadable games use up what Anna may send for now, so the next one is refused although
    // its war is good.
    for (int i = 0; i < 5; i++)
        EXPECT_EQ(Say(anna.Post(Routes::Games::Host, broken)), "400 invalid_game_data");
    EXPECT_EQ(Say(anna.Host(war)), "429 too_many_requests");

    // While a game of Olga's is read, another one of hers has to wait, but nobody else's.
    const Guest ivan(office, "Ivan");
    // The reader below is called in the midst of Olga's request. Swapping in this second Service
    // answers the nested requests without entering the same reader again, and the first is swapped
    // back before it goes on. Ivan is new here because Mika has his ten wars and Anna has used up
    // her tries.
    auto other = std::make_unique<Service>(office.settings);
    std::vector<std::string> meanwhile;
    office.service =
        std::make_unique<Service>(office.settings, [&](const QByteArray& game, const auto& people) {
            std::swap(office.service, other);
            meanwhile = {Say(olga.Host(war)), Say(ivan.Host(war))};
            std::swap(office.service, other);
            return ReadTurnOrder(game, people);
        });
    EXPECT_EQ(Say(olga.Host(war)), "201");
    EXPECT_EQ(meanwhile, (std::vector<std::string>{"429 too_many_requests", "201"}));
}

TEST_F(Sessions, WhoeverHostsManyHidesNobodysWar) {
    const QByteArray war = MakeWar(kWar);
    const QUuid friends = IdIn(mika.Host(war)), own = IdIn(anna.Host(war));
    // Copies go to the store directly, since the service would stop Olga at ten. With the two
    // hosted wars there are 212 open ones for a list of 200, and Olga's 210 are all newer: by age
    // alone, both others would drop out.
    StoredSession many = *office.service->store().FindSession(friends);
    many.host = olga.id;
    for (int i = 0; i < 210; i++) {
        many.details.Id = QUuid::createUuid();
        many.details.UpdatedAtUtc = office.now.addSeconds(i + 1);
        office.service->store().AddSession(many, {"game", "hash"});
    }
    const auto fetch = [&](bool iAmHost) {
        std::vector<GameSessionDetails> found;
        const FetchGamesRequest request{{GameSessionStates::OPEN}, "", iAmHost, false};
        const Guest& guest = iAmHost ? olga : anna;
        EXPECT_TRUE(FromJson(guest.Post(Routes::Games::Fetch, request).body, found));
        return found;
    };
    std::set<QUuid> shown;
    for (const auto& session : fetch(false)) shown.insert(session.Id);
    EXPECT_EQ(shown.size(), 200u);
    EXPECT_TRUE(shown.contains(friends) && shown.contains(own));
    EXPECT_EQ(fetch(true).front().Id, many.details.Id) << "the newest of one's own";
}

TEST_F(Sessions, SeatsAndPasswords) {
    // Given with blanks around it, yet "tundra" opens the war below: blanks at the ends don't
    // count.
    const QUuid session = IdIn(mika.Host(MakeWar(kWar), " tundra "));
    EXPECT_EQ(Say(anna.Ask("GET", Routes::Format(Routes::Games::Details, session))), "403 password_required");
    EXPECT_EQ(Say(anna.Ask("GET", Routes::Format(Routes::Games::Details, session) + "?password=taiga")),
              "403 invalid_password");
    EXPECT_EQ(Say(anna.Ask("GET", Routes::Format(Routes::Games::Details, session) + "?password=tundra")),
              "200");
    EXPECT_EQ(anna.Join(session, 0, "taiga"), "403 invalid_password");
    EXPECT_EQ(anna.Join(session, 0, "tundra"), "204");
    EXPECT_EQ(anna.Join(session, 2), "204");  // a player with a seat needs no password any more
    // Seats 0 and 2 are Anna's already; with 3 she would hold all that people can play, and have
    // nobody to play against.
    EXPECT_EQ(anna.Join(session, 3), "409 user_occupies_all_slots");
    EXPECT_EQ(anna.Join(session, 1), "409 player_slot_taken");  // it is the computer's
    EXPECT_EQ(anna.Join(session, 9), "404 player_slot_not_found");
    EXPECT_EQ(mika.Join(session, 0), "409 player_slot_taken");
    EXPECT_EQ(anna.Join(session, 0), "204");  // the first reply was lost

    // The request names the player as well as the seat, so a host with an old list can't throw out
    // somebody else who sits there by now.
    const auto kick = [&](const Guest& guest, int seat) {
        const QString player = "?player=" + anna.id.toString(QUuid::WithoutBraces);
        return Say(guest.Post(Routes::Games::Kick + player, KickPlayerRequest{session, seat}));
    };
    EXPECT_EQ(kick(anna, 0), "403 host_only_action");
    EXPECT_EQ(kick(mika, 3), "409 concurrency_conflict");  // it isn't that player's seat
    EXPECT_EQ(kick(mika, 2), "204");
    EXPECT_EQ(kick(mika, 2), "204");  // the first reply was lost
    // Anna can't take the seat again, but she still holds seat 0: the count below stays at 1 until
    // she leaves altogether.
    EXPECT_EQ(anna.Join(session, 2), "403 kicked_out");
    EXPECT_EQ(olga.Leave(session), "403 not_in_game_session");
    EXPECT_EQ(mika.See(session).TakenSlotsCount(), 1);
    EXPECT_EQ(mika.See(session).PlayerSlots[2].nation, "Norway");
    EXPECT_EQ(anna.Leave(session, 2), "403 not_in_game_session");
    EXPECT_EQ(anna.Leave(session), "204");
    EXPECT_EQ(mika.See(session).TakenSlotsCount(), 0);
    EXPECT_EQ(Say(anna.Ask("DELETE", Routes::Format(Routes::Games::Delete, session))),
              "403 host_only_action");
    EXPECT_EQ(Say(mika.Ask("DELETE", Routes::Format(Routes::Games::Delete, session))), "204");
    EXPECT_EQ(mika.Join(session, 0), "404 game_not_found");
}

// Mika's list may be older than the last seat that somebody has taken.
TEST_F(Sessions, AWarThatTheHostHasNotSeenBeginIsNotDeleted) {
    // The query carries the state that Mika's list showed. The war is under way in both calls, and
    // goes only when he says that he has seen it so.
    const auto erase = [&](const QUuid& session, const char* seen = "") {
        return Say(mika.Ask("DELETE", Routes::Format(Routes::Games::Delete, session) + seen));
    };
    const QUuid session = Begin();
    EXPECT_EQ(erase(session, "?state=0"), "409 game_has_begun");
    EXPECT_EQ(erase(session, "?state=1"), "204");
}

TEST_F(Sessions, TurnsGoFromPersonToPerson) {
    const QUuid session = Begin();
    EXPECT_EQ(mika.See(session).State, GameSessionStates::ONGOING);
    EXPECT_EQ(Awaited(session), "Mika 1");
    EXPECT_EQ(Play(anna, session), "403 not_your_turn");
    EXPECT_EQ(Play(Guest(office, "Ivan"), session), "403 not_in_game_session");
    EXPECT_EQ(Play(mika, session), "204");
    EXPECT_EQ(Awaited(session), "Anna 1");
    EXPECT_EQ(Play(anna, session), "204");
    EXPECT_EQ(Play(olga, session), "204");
    EXPECT_EQ(Awaited(session), "Mika 2");
    EXPECT_EQ(mika.Profile().turnsPlayed, 1);

    // The lists of the client's tabs
    const auto count = [&](const Guest& guest, GameSessionStates state, bool isIn,
                           const QString& search = "") {
        std::vector<GameSessionDetails> found;
        EXPECT_TRUE(FromJson(
            guest.Post(Routes::Games::Fetch, FetchGamesRequest{{state}, search, false, isIn}).body, found));
        return found.size();
    };
    const Guest ivan(office, "Peter");
    EXPECT_EQ(count(mika, GameSessionStates::ONGOING, true), 1);
    EXPECT_EQ(count(ivan, GameSessionStates::ONGOING, true), 0);
    // The search ignores case and takes % as a plain character, not as a wildcard. A search text
    // of 60,000 letters yields an empty list, which is still a proper reply.
    EXPECT_EQ(count(ivan, GameSessionStates::ONGOING, false, "WINTER"), 1);
    EXPECT_EQ(count(ivan, GameSessionStates::ONGOING, false, "%"), 0);
    EXPECT_EQ(count(ivan, GameSessionStates::ONGOING, false, QString(60'000, 'x')), 0);
    EXPECT_EQ(count(ivan, GameSessionStates::OPEN, false), 0);
}

TEST_F(Sessions, NoTurnIsLostAndNoneCountsTwice) {
    const QUuid session = Begin();
    const QByteArray first = PlayTurn(mika.Download(session).body);
    EXPECT_EQ(mika.Upload(session, first), "204");
    EXPECT_EQ(mika.Upload(session, first), "204");  // the reply was lost
    EXPECT_EQ(Awaited(session), "Anna 1");
    EXPECT_EQ(mika.Profile().turnsPlayed, 1);

    // Days later the same turn comes again, from a client that was closed meanwhile: the war has gone on.
    EXPECT_EQ(Play(anna, session), "204");
    EXPECT_EQ(mika.Upload(session, first), "204");
    EXPECT_EQ(Awaited(session), "Olga 1");
    EXPECT_EQ(Play(olga, session), "204");
    const QByteArray stored = mika.Download(session).body;
    // Posted by hand to see the headers. The turn is of round 1 while the war waits for Mika in
    // round 2: it is accepted but not stored, and the header tells the client so.
    const WebReply again = mika.Post(Routes::Format(Routes::Games::Turns::End, session),
                                     EndTurnRequest{session, first, HashOf(first), 1});
    EXPECT_EQ(Say(again), "204");
    EXPECT_EQ(again.headers.value(Routes::Games::Turns::KnownHeader), "true") << "he may have played it anew";
    EXPECT_EQ(mika.Download(session).body, stored);
    EXPECT_EQ(Awaited(session), "Mika 2");

    // A turn that isn't over, or of no game
    EXPECT_EQ(mika.Upload(session, stored), "409 invalid_turn_number");
    const QByteArray junk = Utils::ConvertObjectToByteArray(QString("no game"));
    EXPECT_EQ(Say(mika.Post(Routes::Format(Routes::Games::Turns::End, session),
                            EndTurnRequest{session, junk, HashOf(junk), 2})),
              "400 invalid_game_data");
    EXPECT_EQ(mika.Download(session).body, stored);
}

TEST_F(Sessions, NobodyPlaysTheTurnsOfOthers) {
    const QUuid session = Begin();
    std::vector<QByteArray> turns = {mika.Download(session).body};
    // turns[n] is the game after n calls of PlayTurn. Only turns[1] stops at Mika's own turn; the
    // later ones contain turns that aren't his, and are refused however many rounds they run
    // ahead.
    for (int i = 0; i < 30; i++) turns.push_back(PlayTurn(turns.back()));
    for (const size_t played : {2, 3, 4, 28, 30})
        EXPECT_EQ(mika.Upload(session, turns[played]), "409 invalid_turn_number") << played;
    EXPECT_EQ(mika.Upload(session, turns[1]), "204");
    EXPECT_EQ(Awaited(session), "Anna 1");
}

TEST_F(Sessions, NextIsWhoeverIsStillInTheWar) {
    // Nations are called "0", "1" and so on, and people[i] sits on nation i. First the nation in
    // beaten falls, then the turns are played, and Mika uploads the result at once. In the second
    // case Anna's "1" falls, Mika plays one turn, and Olga is next, still in round 1.
    const struct {
        const char* what;
        std::vector<const Guest*> people;  // of as many nations; the first one plays
        int turns;
        QString beaten;  // before these turns
        const char* awaited;
    } cases[] = {
        {"two nations in a row", {&mika, &mika, &anna}, 2, "", "Anna 1"},
        {"the next one is beaten", {&mika, &anna, &olga}, 1, "1", "Olga 1"},
        {"the last one is beaten", {&mika, &anna, &olga}, 1, "2", "Anna 1"},
        {"his first nation, which opened the rounds", {&mika, &anna, &mika, &olga}, 0, "0", "Anna 1"},
        {"his first of two in a row", {&mika, &mika, &anna}, 1, "0", "Anna 1"},
        {"his only one", {&mika, &anna, &olga}, 0, "0", "Anna 1"},
    };
    for (const auto& [what, people, turns, beaten, awaited] : cases) {
        QStringList nations;
        for (size_t i = 0; i < people.size(); i++) nations << QString::number(i);
        const QUuid session = IdIn(mika.Host(MakeWar(nations)));
        for (size_t i = 0; i < people.size(); i++) EXPECT_EQ(people[i]->Join(session, int(i)), "204");
        QByteArray game = mika.Download(session).body;
        // Whoever has lost the nation that was to play may have no turn left: with 0 turns the
        // game is uploaded just as the defeat left it, and the war has to move on all the same.
        if (!beaten.isEmpty()) game = Beat(game, beaten);
        for (int i = 0; i < turns; i++) game = PlayTurn(game);
        EXPECT_EQ(mika.Upload(session, game), "204") << what;
        EXPECT_EQ(Awaited(session), awaited) << what;
    }

    // Scenarios lie in their files without a round, and clients begin with the first.
    const auto war = Open(MakeWar({"Finland", "Norway"}));
    war->map->turnCount = 0;
    const QUuid session = IdIn(mika.Host(Utils::ConvertObjectToByteArray(war)));
    EXPECT_EQ(mika.Join(session, 0) + anna.Join(session, 1), "204204");
    EXPECT_EQ(mika.Upload(session, PlayTurn(MakeWar({"Finland", "Norway"}))), "204");
}

TEST_F(Sessions, FriendsAtOneAddressEnterALockedWarTogether) {
    QStringList nations;
    for (int i = 0; i < 9; i++) nations << QString::number(i);
    const QUuid session = IdIn(mika.Host(MakeWar(nations), "tundra"));
    std::vector<Guest> friends;
    for (int i = 0; i < 11; i++) friends.emplace_back(office, QString("Friend%1").arg(i));
    // The usual limit comes into force only now, when the eleven friends have been made; the new
    // Service is created with it.
    office.settings.loginsAMinute = ServiceSettings().loginsAMinute;
    office.service = std::make_unique<Service>(office.settings);
    const QString details = Routes::Format(Routes::Games::Details, session) + "?password=";
    // Sixteen requests with the right password, two for each friend, don't use up the tries. Nine
    // nations for eight friends keep the war open for the guesses that follow.
    for (int i = 0; i < 8; i++) {
        EXPECT_EQ(Say(friends[i].Ask("GET", details + "tundra")), "200");
        EXPECT_EQ(friends[i].Join(session, i, "tundra"), "204");
    }
    for (int i = 0; i < 10; i++) EXPECT_EQ(Say(anna.Ask("GET", details + "taiga")), "403 invalid_password");
    // After ten wrong tries even the right password is turned away, so going on guessing yields
    // nothing.
    EXPECT_EQ(Say(anna.Ask("GET", details + "tundra")), "429 too_many_requests");

    // Nobody guesses faster with many accounts.
    int guesses = 0;
    // Three accounts with ten tries each make 30. With a limit for each account alone, all 30
    // would be judged and answered with 403; fewer than 20 shows that accounts share a limit too.
    for (int i = 8; i < 11; i++) {
        for (int n = 0; n < 10; n++)
            guesses += Say(friends[i].Ask("GET", details + "taiga")).starts_with("403");
    }
    EXPECT_LT(guesses, 20);
}

TEST_F(Sessions, AWarThatGrowsGoesOn) {
    const auto grow = [](const QByteArray& game, int bytes) {
        const auto war = Open(game);
        // Random bytes can't be compressed: 4,000,000 of them become 8,000,000 hex digits, which
        // still take about 4,000,000 bytes once the game is packed.
        war->map->ScenarioDescription = QString::fromLatin1(SecureBytes(bytes).toHex());
        return Utils::ConvertObjectToByteArray(war);
    };
    const QByteArray war = MakeWar({"Finland", "Norway"});
    EXPECT_EQ(Say(mika.Host(grow(war, 4'000'000))), "413 game_data_too_large");
    const QUuid session = IdIn(mika.Host(grow(war, 3'000'000)));
    EXPECT_EQ(mika.Join(session, 0) + anna.Join(session, 1), "204204");
    // The size that was too large for hosting is taken as a turn, for a war already begun would
    // otherwise be stuck.
    EXPECT_EQ(mika.Upload(session, grow(PlayTurn(war), 4'000'000)), "204");
}

TEST_F(Sessions, WhoeverComesBehindOneWhoGaveUpPlaysOn) {
    const QUuid session = IdIn(mika.Host(MakeWar({"Finland", "Norway", "Estonia", "Latvia"})));
    int seat = 0;
    for (const Guest* guest : {&mika, &anna, &mika, &olga}) EXPECT_EQ(guest->Join(session, seat++), "204");
    const QByteArray turn = PlayTurn(mika.Download(session).body);  // before Anna gives up
    EXPECT_EQ(anna.Forfeit(session), "204");
    // This game was fetched while Anna still played, but her giving up counts all the same: the
    // turn passes over seat 1 to Mika's second nation, in seat 2, within round 1.
    EXPECT_EQ(mika.Upload(session, turn), "204");
    EXPECT_EQ(Awaited(session), "Mika 1");
    EXPECT_EQ(Play(mika, session), "204");
    EXPECT_EQ(Awaited(session), "Olga 1");
}

// Requests are answered in several threads.
TEST_F(Sessions, ATurnThatArrivesWhileSomebodyGivesUp) {
    const QUuid session = Begin();
    const QByteArray turn = PlayTurn(mika.Download(session).body);
    auto other = std::make_unique<Service>(office.settings);
    bool hasForfeited = false;
    office.service =
        std::make_unique<Service>(office.settings, [&](const QByteArray& game, const auto& people) {
            // Anna gives up in the middle of Mika's upload, while his game is being read, and her
            // request goes through the other Service. The exchange lets this happen at the first
            // read alone, so another read in the same upload just returns the order. Neither may
            // be lost, his turn or her giving up.
            if (!std::exchange(hasForfeited, true)) {
                std::swap(office.service, other);
                EXPECT_EQ(anna.Forfeit(session), "204");
                std::swap(office.service, other);
            }
            return ReadTurnOrder(game, people);
        });
    EXPECT_EQ(mika.Upload(session, turn), "204");
    EXPECT_EQ(Awaited(session), "Olga 1");
    EXPECT_TRUE(Open(olga.Download(session).body)->listOfPlayers[2]->IsComputer);
}

TEST_F(Sessions, TheNextPlayerGetsAMail) {
    const QUuid session = Begin();
    office.SendMails();
    EXPECT_EQ(Play(mika, session), "204");
    const QByteArray mail = office.ReadMails();
    EXPECT_EQ(mail.count("\nTo: "), 1);
    EXPECT_TRUE(mail.contains("\nTo: Anna@example.org\n"));
    // The body is in Base64 and starts behind the empty line that ends the headers.
    EXPECT_TRUE(QByteArray::fromBase64(mail.mid(mail.indexOf("\n\n"))).contains("Winter War"));

    // Olga goes first, out of turn; then Anna, who is awaited, leaves Mika alone. He would be
    // next, yet no mail may be added for him.
    for (const Guest* guest : {&olga, &anna}) EXPECT_EQ(guest->Forfeit(session), "204");
    EXPECT_EQ(office.ReadMails().size(), mail.size()) << "Mika has won, and plays no more";
}

TEST_F(Sessions, WhoeverGivesUpLeavesHisNationToTheComputer) {
    const QUuid session = Begin();
    EXPECT_EQ(Play(mika, session), "204");
    EXPECT_EQ(anna.Forfeit(session), "204");  // in Anna's own turn
    EXPECT_EQ(anna.Forfeit(session), "204");  // the reply was lost
    EXPECT_EQ(Awaited(session), "Olga 1");
    EXPECT_EQ(mika.See(session).TotalSlotsCount(), 2);
    const auto game = Open(olga.Download(session).body);
    EXPECT_TRUE(game->listOfPlayers[2]->IsComputer);  // else Olga couldn't load the game
    EXPECT_TRUE(game->listOfPlayers[2]->IsPlaying);   // and plays Anna's turn first
    EXPECT_EQ(Play(olga, session), "204");

    // An old turn of Mika's isn't taken for a new one, though he is awaited again.
    EXPECT_EQ(Awaited(session), "Mika 2");
    EXPECT_EQ(olga.Forfeit(session), "204");
    // Olga was the last opponent, so the war ends at once with Mika as winner, without a move of
    // his.
    EXPECT_EQ(mika.See(session).State, GameSessionStates::FINISHED);
    EXPECT_EQ(mika.Profile().gamesWon, 1);
    EXPECT_EQ(Awaited(session), "Mika 2") << "there he reads that he has won";
    EXPECT_EQ(anna.Profile().gamesForfeited, 1);
    EXPECT_EQ(anna.Profile().gamesLost, 0);
    EXPECT_EQ(mika.See(session).TakenSlotsCount(), 3);  // the archive knows who took part
}

TEST_F(Sessions, OnlyAGameThatStandsStillIsLeft) {
    const QUuid session = Begin();
    EXPECT_EQ(olga.Leave(session), "409 invalid_session_state");
    // The clock ends up 298 days before the war began. The new guest appears while it is back, and
    // two days later the war must count as standing still although its own times lie in the
    // future.
    office.now = office.now.addDays(-300);  // the clock is set back
    Guest(office, "Ivan");
    office.now = office.now.addDays(2);
    EXPECT_EQ(mika.Leave(session), "409 invalid_session_state");  // the game waits for Mika himself
    EXPECT_EQ(olga.Leave(session), "204");
    // Leaving a war that stands still isn't counted as giving up, though the nation goes to the
    // computer in the same way.
    EXPECT_EQ(olga.Profile().gamesForfeited, 0);
    EXPECT_EQ(Awaited(session), "Mika 1");
    EXPECT_TRUE(Open(mika.Download(session).body)->listOfPlayers[3]->IsComputer);

    // Mika isn't the host of this one, and nobody is left to play against him.
    const QUuid other = IdIn(olga.Host(MakeWar({"Finland", "Norway"})));
    EXPECT_EQ(mika.Join(other, 0) + anna.Join(other, 1), "204204");
    office.now = office.now.addDays(2);
    // Mika hasn't played for two days, so Anna may go. He alone is left and the war ends, but
    // without a winner and with nobody awaited.
    EXPECT_EQ(anna.Leave(other), "204");
    EXPECT_EQ(mika.See(other).State, GameSessionStates::FINISHED);
    EXPECT_EQ(mika.Profile().gamesWon, 0) << "he kept her waiting";
    EXPECT_EQ(mika.See(other).ActivePlayerUsername, "");
}

TEST_F(Sessions, ADeletedAccountHoldsNobodyUp) {
    // Mika hosts both wars and is awaited in the first. That one goes on without him and shows an
    // empty host; the open one vanishes.
    const QUuid session = Begin(), open = IdIn(mika.Host(MakeWar(kWar)));
    EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Delete, DeleteAccountRequest{"wrong"})),
              "403 invalid_password");
    EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Delete, DeleteAccountRequest{mika.password})), "204");
    EXPECT_EQ(Say(mika.Login()), "401 invalid_credentials");
    EXPECT_EQ(anna.See(session).ActivePlayerUsername, "Anna");
    EXPECT_EQ(anna.See(session).HostUsername, "");
    EXPECT_EQ(Play(anna, session), "204");
    EXPECT_EQ(anna.Join(open, 0), "404 game_not_found");
}

TEST_F(Sessions, NobodyWinsAWarThatHasNotBegun) {
    const QUuid session = Begin();
    EXPECT_EQ(Play(mika, session), "204");
    // Anna is awaited and names herself the winner in round 1, before Olga has had a turn. The war
    // ends but no result is counted; after a full round the same request does count, as the last
    // test shows.
    EXPECT_EQ(Say(anna.Post(Routes::Format(Routes::Games::End, session), EndGameRequest{session, {anna.id}})),
              "204");
    EXPECT_EQ(mika.See(session).State, GameSessionStates::FINISHED);
    EXPECT_EQ(anna.Profile().gamesWon, 0);
    EXPECT_EQ(mika.Profile().gamesLost, 0);
    EXPECT_FALSE(office.service->store().FindGame(session));  // a game that is over isn't kept
}

TEST_F(Sessions, ABannedPlayerHoldsNobodyUp) {
    // Mika has three parts here: awaited in the first war, host of the second, guest in Anna's.
    // The ban hands his nation to the computer and passes his turn on, removes the war he hosts,
    // and frees his seat in hers.
    const QUuid session = Begin(), open = IdIn(mika.Host(MakeWar(kWar))),
                annas = IdIn(anna.Host(MakeWar(kWar)));
    EXPECT_EQ(mika.Join(annas, 0), "204");
    Ban(*office.service, *office.service->store().FindAccountNamed("mika"));
    EXPECT_EQ(Say(mika.Ask("GET", "/users/profile/Anna")), "403 user_banned");
    EXPECT_EQ(anna.See(session).ActivePlayerUsername, "Anna");
    EXPECT_TRUE(Open(anna.Download(session).body)->listOfPlayers[0]->IsComputer);
    EXPECT_EQ(anna.Join(open, 0), "404 game_not_found");
    EXPECT_EQ(anna.See(annas).TakenSlotsCount(), 0);
}

TEST_F(Sessions, AGameThatCannotBeReadHoldsNobody) {
    const QUuid session = Begin();
    Store& store = office.service->store();
    // The hash fits the bytes, so the damage shows only when the game is read. The ban and Anna's
    // giving up must still take effect, though no nation in such a game can be handed to the
    // computer.
    ASSERT_TRUE(store.Save(*store.FindSession(session), StoredGame{"damaged", HashOf("damaged")}, {}));
    Ban(*office.service, *store.FindAccountNamed("mika"));
    EXPECT_EQ(anna.See(session).ActivePlayerUsername, "Anna");
    EXPECT_EQ(anna.See(session).TakenSlotsCount(), 2);
    EXPECT_EQ(anna.Forfeit(session), "204");
    EXPECT_EQ(olga.Profile().gamesWon, 1);
}

TEST_F(Sessions, TheArchiveForgetsTheOldestWars) {
    const QUuid session = Begin();
    const auto old = [](int number) { return QUuid(uint(number), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0); };
    StoredSession war = *office.service->store().FindSession(session);
    war.details.State = GameSessionStates::FINISHED;
    for (int i = 1; i <= 200; i++) {
        war.details.Id = old(i);
        // The dates run from 499 days ago for old(1) to 300 days ago for old(200), so old(1) is
        // the oldest.
        war.details.UpdatedAtUtc = office.now.addDays(i - 500);
        office.service->store().AddSession(war, {"game", "hash"});
    }
    EXPECT_EQ(anna.Forfeit(session), "204");
    // Anna's going leaves two players, so the war isn't over and the 200 old ones stay. Olga's
    // ends it, making it the 201st finished one, and old(1) has to go.
    EXPECT_TRUE(office.service->store().FindSession(old(1)));
    EXPECT_EQ(olga.Forfeit(session), "204");
    EXPECT_FALSE(office.service->store().FindSession(old(1)));
    EXPECT_TRUE(office.service->store().FindSession(old(2)));
    EXPECT_EQ(mika.See(session).State, GameSessionStates::FINISHED);
}

TEST_F(Sessions, WhoseTurnItIsTellsHowItEnded) {
    const QUuid session = Begin();
    const auto end = [&](const Guest& guest) {
        return Say(
            guest.Post(Routes::Format(Routes::Games::End, session), EndGameRequest{session, {anna.id}}));
    };
    // Being named as the winner gives Anna no right to end the war while Mika is awaited.
    EXPECT_EQ(end(anna), "403 not_your_turn");
    for (const Guest* guest : {&mika, &anna, &olga}) EXPECT_EQ(Play(*guest, session), "204");
    EXPECT_EQ(end(mika), "204");
    // The same request comes twice and is accepted twice, but the win and the loss below are
    // counted once.
    EXPECT_EQ(end(mika), "204");
    EXPECT_EQ(anna.Profile().gamesWon, 1);
    EXPECT_EQ(mika.Profile().gamesLost, 1);
    EXPECT_EQ(Play(mika, session), "409 invalid_session_state");
}
