// The online menu, with a service of its own in this program.
#include "base/files.h"
#include "host/host.h"
#include "menus/online/account/account_deletion_menu.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "menus/online/sessions/continue_game_menu.h"
#include "menus/online/sessions/join_game_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sign_in/login_menu.h"
#include "menus/online/sign_in/register_menu.h"
#include "online/client/server.h"
#include "online/records/json.h"
#include "online/records/routes.h"
#include "online/records/utc.h"
#include "realtime/chat_message.h"
#include "realtime/hall.h"
#include "service/service.h"
#include "shot.h"
#include "support/world.h"

namespace {

using Hub = MultiplayerMenuManager;
using namespace ServerDTOs;

// Sample games, since no scenario has to be loaded for a picture.
std::vector<GameSessionDetails> Games(GameSessionStates state) {
    static constexpr struct {
        const char* name;
        const char* description;
        const char* host;
        // Places that a game does not fill are null, and the loop over the nations stops at the
        // first of them.
        const char* nations[4];
    } kGames[] = {
        {"Winter War 1939", "Beginners are welcome", "Mika", {"Finland", "Soviet Union"}},
        {"Europe 1939",
         "One turn a day, please",
         "Josephine_B",
         {"Nazi Germany", "France", "Great Britain", "Poland"}},
        {"Battle of Khalkhin Gol", "", "Ada", {"Japan", "Soviet Union", "Mongolia"}},
        {"Pacific War 1941", "Only with the mod", "Wolf-Dietrich", {"Japan", "USA", "Great Britain"}},
    };
    std::vector<GameSessionDetails> games;
    for (const auto& one : kGames) {
        GameSessionDetails game;
        // Taken before the game is added, so it runs from 0 to 3 and makes the games differ: the
        // turns become 3, 7, 11 and 15.
        const int place = int(games.size());
        // A version 5 UUID is worked out from the name, so a game has the same Id whenever the
        // list is asked for.
        game.Id = QUuid::createUuidV5(QUuid(), QString(one.name));
        game.State = state;
        game.Name = one.name;
        game.Description = one.description;
        game.HostUsername = one.host;
        game.TurnNumber = 3 + 4 * place;
        game.IsPasswordProtected = place == 1;
        if (place == 3) game.Mods = {"Carriers of the Pacific"};
        // Later games are older: the first is 5000 seconds old, the fourth 20000.
        game.CreatedAtUtc = game.UpdatedAtUtc = UtcNow().addSeconds(-5000.0 * (place + 1));
        for (const char* nation : one.nations) {
            if (!nation) break;
            PlayerSlotItem seat{
                .index = int32_t(game.PlayerSlots.size()), .nation = nation, .playerName = nation};
            if (seat.index == 0) seat.username = "Mika";
            // In an open game the second seat has no user yet; in other states Ada holds it. Seats
            // from the third on go to the computer.
            if (seat.index == 1 && state != GameSessionStates::OPEN) seat.username = "Ada";
            seat.isAIcontrolled = seat.index > 1;
            game.PlayerSlots.push_back(seat);
        }
        // Mika is the one signed in, so the first and third games wait for the player and the
        // others for Ada.
        game.ActivePlayerUsername = place % 2 ? "Ada" : "Mika";
        games.push_back(game);
    }
    return games;
}

// Only the fetching of games is answered with samples. Other requests, such as those of LogIn, go
// to the service itself, so accounts really exist there while no game has to.
WebReply Answer(Service& service, const WebRequest& request) {
    if (request.path != Routes::Api(Routes::Games::Fetch)) return service.Answer(request, "127.0.0.1");
    FetchGamesRequest fetch;
    FromJson(request.body, fetch);
    // Only the first state is looked at, so the request must name at least one; all sample games
    // then take that state.
    return {200, "OK", {}, ToJson(Games(fetch.states.at(0)))};
}

void LogIn() {
    // The lambda is a coroutine and captures nothing, so it depends on nothing that could be gone
    // when it goes on after a wait.
    Server::Instance->errands.Run([]() -> Later<void> {
        // Mika comes last, so she is the one signed in when the loop ends, and the text below
        // becomes hers.
        for (const char* name : {"Ada", "Mika"}) {
            Later<bool> registered = Server::AuthService().Register(
                name, "password1", QString(name) + "@example.org", GameLanguages::EN);
            co_await registered;
            Later<bool> isIn = Server::AuthService().Login(name, "password1");
            co_await isIn;
        }
        Later<bool> told =
            Server::UsersService().UpdateBio("Ski troops, long winters, short turns. One turn a day.");
        co_await told;
    });
}

// Calls the given method of the games menu, then clicks the first game in the menu named by List.
// The click needs a filled list, which Answer provides with four games for whatever state is
// asked.
template <typename List>
void OpenFirst(void (MultiplayerGamesMenu::*tab)()) {
    (Hub::Instance->Find<MultiplayerGamesMenu>()->*tab)();
    Hub::Instance->Find<List>()->sessions[0].slotButton.Click();
}

// People who play at the same time, in rooms of this program.
struct RoomsScreen {
    // Empty until Open makes it. The guests are built on this hall, so they have to be cleared
    // before it is reset.
    std::optional<Hall> hall;
    // In the order of kGuests: 0 is Josephine_B, 1 is Ada and 2 is Wolf-Dietrich. Sit and SitAlone
    // rely on these places.
    std::vector<std::unique_ptr<Hall::Guest>> guests;

    // Starts the hall, lets every guest create a room, and only then shows the menu, so that the
    // rooms are there to be listed. Sit and SitAlone both begin with this.
    void Open() {
        hall.emplace();
        // Ada is in the hall and Olga is not, so there is one friend present and one away.
        PlayerSettings::Instance().Friends = {"Ada", "Olga"};
        static constexpr struct {
            const char *name, *scenario, *description, *password;
            const char* ledByMika = nullptr;  // the nation that she led on an earlier evening
        } kGuests[] = {{"Josephine_B", "Europe 1939", "Long war, we save at ten", "x"},
                       {"Ada", "Battle of Khalkhin Gol", "Beginners are welcome", ""},
                       {"Wolf-Dietrich", "Poland 1939", "", "", "Poland"}};
        const QString mika = PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces);
        for (const auto& one : kGuests) {
            QJsonObject people;
            // Players of an earlier evening are keyed by their user id without braces. Only
            // Wolf-Dietrich's room has such an entry, so it alone knows Mika, as the leader of
            // Poland.
            if (one.ledByMika) people[mika] = QJsonObject{{"name", "Mika"}, {"nation", one.ledByMika}};
            Hall::Guest& guest = *guests.emplace_back(std::make_unique<Hall::Guest>(*hall, one.name));
            // The room's name is the guest's name with a 7, such as "Ada7". Only Josephine_B's
            // room has a password.
            guest.Say("create", {{"room", QString(one.name) + "7"},
                                 {"password", one.password},
                                 {"most", 4},
                                 {"inside", QJsonObject{{"Ppl", people}}},
                                 {"listed", QJsonObject{{"Scn", one.scenario},
                                                        {"Desc", one.description},
                                                        {"Sttgs", QString(ToJson(GameSettings()))}}}});
        }
        hall->rooms.Tick();
        Hub::Instance->Find<MultiplayerGamesMenu>()->ShowRealtimeMultiplayerMenu();
        Host::RunFor(0.2);
        Talk("English", {{"Ada", "Anybody for a short one? Two hours, no mods."},
                         {"Wolf-Dietrich", "In ten minutes. I have to feed the dog first."},
                         {"Josephine_B", "There is a place left in Europe, if you have the whole evening"}});
    }
    // Mika opens a room for a small war, and the guests of the hall leave their own rooms to join
    // her.
    void Sit() {
        Open();
        World world(6, 4);
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        world.nation("Sweden").nation("Norway");
        world.game.map->ScenarioName = "Winter War 1939";
        // Counted in the order of the nations above, the Soviet Union plays first and Norway is
        // led by the computer.
        world.game.listOfPlayers[1]->IsPlayingFirst = world.game.listOfPlayers[3]->IsComputer = true;
        Hub::Instance->Find<RealtimeMultiplayerMenu>()->CreateRoom(world.game, "Beginners are welcome", "");
        Host::RunFor(0.2);
        RoomClient& mika = *RoomClient::Instance;
        // The name is read only after the wait above, which gives the hall time to answer the
        // client.
        const QString room = mika.room()->name;
        mika.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
        for (auto& guest : guests) {
            guest->Say("leave", {});
            guest->Say("join", {{"room", room}});
        }
        // Ada takes the Soviet Union and is ready. The other two guests join without choosing a
        // nation.
        guests[1]->Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        Host::RunFor(0.2);
        Talk(room,
             {{"Ada", "I take the Soviets, then you know the woods"}, {"Wolf-Dietrich", "May I watch?"}});
    }
    // The player waits alone to go on with a saved war: Wolf-Dietrich, the enemy in it, plays another one.
    void SitAlone() {
        Open();
        World world(6, 4);
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        world.map().ScenarioName = "Winter War 1939";
        world.map().timePlayed = 1;
        world.player("Finland").UserId = PlayerSettings::Instance().UserId;
        // The saved enemy carries the account of the third guest, so he can be recognised among
        // those in the hall. He is not told to leave, so he stays in the room that Open gave him.
        world.player("Soviet Union").UserId = guests[2]->account;
        world.player("Soviet Union").UserName = guests[2]->name;
        Hub::Instance->Find<RealtimeMultiplayerMenu>()->CreateRoom(world.game, "", "");
        Host::RunFor(0.2);
    }
    // All guests enter the channel before the first line is said. A line is sent by the guest of
    // that name, and a name that no guest has sends nothing.
    void Talk(const QString& channel, std::vector<std::pair<QString, QString>> lines) {
        for (auto& guest : guests) guest->Chat("enter", {{"channel", channel}});
        for (const auto& [name, line] : lines) {
            for (auto& guest : guests) {
                if (guest->name != name) continue;
                ChatMessageData message = ChatMessageData::Write(line);
                // Write is given only the text, so the sender and the time are filled in here. The
                // time is fixed and thus the same in each run.
                message.senderNickname = name;
                message.userID = guest->account.toString(QUuid::WithoutBraces);
                message.timeSent = "2026-01-10 19:42:00";
                guest->Chat("say", {{"channel", channel}, {"text", QString::fromUtf8(ToJson(message))}});
            }
        }
    }
};
// Outlives the function that opens the page, so the guests are still there when the picture is
// taken. Show empties it afterwards.
RoomsScreen roomsScreen;

// One page of the online menu: the word that asks for it, and the steps that lead there from the
// list of games.
struct Page {
    const char* name;
    std::function<void()> open;
};
const Page kPages[] = {
    {"login", [] { Hub::Instance->ShowLogin(); }},
    {"register", [] { Hub::Instance->ShowRegister(); }},
    {"terms",
     [] {
         Hub::Instance->ShowRegister();
         // The register page is shown first, and its toggle is then clicked as a player would do
         // it.
         Hub::Instance->Find<RegisterMenu>()->eula_toggle.Click();
     }},
    {"verification", [] { Hub::Instance->ShowEmailVerification(); }},
    {"recovery", [] { Hub::Instance->ShowPasswordReset(); }},
    {"join", [] { OpenFirst<JoinGameMenu>(&MultiplayerGamesMenu::ShowJoinGameMenu); }},
    {"continue", [] { OpenFirst<ContinueGameMenu>(&MultiplayerGamesMenu::ShowContinueGameMenu); }},
    {"host", [] { Hub::Instance->Find<MultiplayerGamesMenu>()->ShowHostGameMenu(); }},
    {"archives", [] { Hub::Instance->Find<MultiplayerGamesMenu>()->ShowArchivedGamesMenu(); }},
    {"realtime", [] { roomsScreen.Open(); }},
    {"room", [] { roomsScreen.Sit(); }},
    {"lonely room", [] { roomsScreen.SitAlone(); }},
    {"account", [] { Hub::Instance->ShowLocalUser(); }},
    {"password", [] { Hub::Instance->ShowChangePassword(); }},
    {"deletion", [] { Hub::Instance->ShowAccountDeletion(); }},
    {"profile",
     [] {
         Hub::Instance->ShowUserProfileForPlayer({.username = "Ada",
                                                  .language = "FI",
                                                  .bio = "Ski troops, long winters, short turns.",
                                                  .gamesWon = 12,
                                                  .gamesLost = 7,
                                                  .gamesForfeited = 1,
                                                  .turnsPlayed = 431,
                                                  .lastLoginUtc = UtcNow().addSeconds(-9000),
                                                  .createdAtUtc = UtcNow().addDays(-400)});
     }},
};

// Runs the whole online menu against a service inside this program. The handler for web requests
// is installed before LogIn sends the first one, the list of games is opened before the chosen
// page, and after the picture the connections are taken down in order.
int Show(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    // Declared before the ports, so it is destroyed after them; their handler refers to it.
    Service service({.folder = Files::DataFolder()});
    PortInstallations ports;
    ports.Install(Web::Send, [&](const WebRequest& request, const Web::Answered& answered) {
        // The answer is given at once, within the call that sends the request.
        answered({Answer(service, request), {}});
        return std::function<void()>();
    });
    OpenMainMenu();
    LogIn();
    Hub::Instance->Open();
    Hub::Instance->ShowMultiplayerGames();
    // The word is a QString, so the names are compared by their text and not by their pointers.
    // Without a word the page is "join".
    const auto page = std::find_if(std::begin(kPages), std::end(kPages),
                                   [&](const Page& one) { return one.name == words.value(0, "join"); });
    // An unknown word opens no page, and the list of games stays in the picture.
    if (page != std::end(kPages)) page->open();
    Host::RunFor(0.2);
    // The result is kept, because everything below has to be closed before the service goes away
    // with this function.
    const int result = take();
    if (RoomClient::Instance) RoomClient::Instance->Disconnect();
    Server::Instance->ClearAccessToken();
    Host::RunFor(0.1);  // the chat hangs up too
    // Guests go before the hall, since each was made with a reference to it.
    roomsScreen.guests.clear();
    roomsScreen.hall.reset();
    return result;
}

// Runs while the program's static objects are being set up. kPages stands above the subject in
// this file and is therefore already filled.
QStringList PageNames() {
    QStringList names;
    for (const Page& page : kPages) names << page.name;
    return names;
}

const ShotSubject online("online", "the online menu", Show, PageNames());

}  // namespace
