#include "realtime/meeting.h"

#include "base/hash.h"
#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"
#include "online/client/service_base.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/hosted_room.h"
#include "realtime/last_room.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"

namespace {

constexpr float kPause = 3;  // seconds between two attempts to connect

RoomClient& Rooms() {
    return *RoomClient::Instance;
}

bool IsGameRunning() {
    return Rooms().room()->isRunning;
}
bool IsHost() {  // of a lobby
    return Rooms().isMaster() && !IsGameRunning();
}

// Where the player's seat waits after a lost line.
Reunion::Wish PlaceIn(const RoomClient::Room& room) {
    return {room.war, room.name, RoomClient::Return::ByItself};
}

void WarnInChina() {
    static const QStringList kFar = {"ASIA", "HK", "JP", "KR"};
    const GameLanguages language = PlayerSettings::Instance().Language;
    const bool isChinese = language == GameLanguages::CNS || language == GameLanguages::CNT;
    if (isChinese && kFar.contains(Rooms().region())) ShowText("warning-no server in china");
}

// Whether another member has the nation that this player has chosen: it is that member's own, or both chose
// it at the same moment.
bool HasLostNation(const RoomClient::Room& room) {
    const QString& wanted = room.members.at(room.me).nation;
    return std::ranges::any_of(HostedRoom::NationsOf(room), [&](const auto& nation) {
        return nation.name == wanted && nation.player && nation.player->number != room.me;
    });
}

// What the player leads in the lobby until he chooses another:
// 1. the nation that he has chosen, if it is still there and free;
// 2. his own, unless another member has chosen it who has no own one to go back to.
// He leads none if neither can be had, or if the host has left his own nation to the computer.
QString ClaimNation(const RoomClient::Room& room) {
    const auto nations = HostedRoom::NationsOf(room);
    const RoomClient::Member& me = room.members.at(room.me);
    const auto find = [&](const QString& name) {
        const auto found = std::ranges::find(nations, name, &HostedRoom::Nation::name);
        return found == nations.end() || found->isComputer ? nullptr : &*found;
    };
    const auto isFree = [&](const HostedRoom::Nation* nation) {
        return nation && (!nation->player || nation->player == &me);
    };
    if (isFree(find(me.nation))) return me.nation;
    const auto* const own = find(room.OwnNationOf(me));
    if (!own) return {};
    if (isFree(own) || isFree(find(room.OwnNationOf(*own->player)))) return own->name;
    Dialogs::ShowMessage(
        Translate("info-room nation taken").replace("{0}", Markup::Escape(own->player->name)), 4);
    return {};
}

// Without a new password the room gets that of its war, which may have been changed in the lobby.
QString LockFor(const GameData& game, const QString& typed) {
    if (!typed.isEmpty()) return LockOf(HashedPassword(typed, SecureBytes(16)));
    if (!game.map->HasBegun()) return {};
    const RoomClient::Room* const room = Rooms().room();
    const bool isThere = room && room->war == game.map->WarNumber();
    return isThere ? room->properties[RoomProperties::PASSWORD].toString() : game.roomPassword;
}

// Tells the others in the lobby what this player leads, and which save he has.
void Introduce(bool hasGame) {
    const RoomClient::Room& room = *Rooms().room();
    const HowFar save = SharedWar::FindReached(room.war);
    const QString reached = save.isNone() && hasGame ? QString(Reunion::kNewWar) : save.Write();
    Rooms().SetMyProperties({{RoomProperties::NAME, ClaimNation(room)},
                             {RoomProperties::IS_READY, false},
                             // Null takes back the save of which the player's former device has told.
                             {RoomProperties::REACHED, reached.isEmpty() ? QJsonValue() : reached}});
    Rooms().OpenLobby();
}

// Reads a save to host it. Null if the save was played with other mods, or is damaged.
std::shared_ptr<GameData> ReadToHost(const QFileInfo& save) {
    std::shared_ptr<GameData> game;
    Log::Guard("ReadToHost", [&] { game = Utils::ReadGame(save.filePath()); });
    if (!game || !game->FindModSignatureMismatches().empty()) return {};
    RoomGame::FreeNations(*game);
    return game;
}

// The player's save, if he has joined the war on an evening that the room's host has missed: nobody there
// knows him. Null if he led nothing there, or if that evening didn't go on from one that the host knows.
std::shared_ptr<GameData> ReadLaterEvening(const RoomClient::Room& room) {
    const QString last = room.resumedFrom().room;
    const bool isKnown = room.people.contains(room.members.at(room.me).id);
    if (isKnown || SharedWar::FindReached(room.war).room <= last) return {};
    const auto roomOf = [](const QString& evening) { return HowFar::Read(evening).room; };
    const auto game = ReadToHost(*SharedWar::FindSave(room.war));
    const bool isLater = game && HostedRoom::IsOffered(*game, room) &&
                         std::ranges::find(game->evenings, last, roomOf) != game->evenings.end();
    return isLater ? game : nullptr;
}

// Before the offered save is played on, the player reads whether it lacks orders of his. Not before the lobby
// offers the latest save that somebody there has: it may be his own.
void TellWhatIsLost(HowFar& judged) {
    const RoomClient::Room& room = *Rooms().room();
    const RoomClient::Member* const host = Reunion::FindHost(room);
    const HowFar offered = room.resumedFrom();
    const bool isLatest =
        room.members.at(room.me).isIntroduced && host && host->number != room.me && offered == host->reached;
    if (!(isLatest || IsGameRunning()) || std::exchange(judged, offered) == offered) return;
    if (!SharedWar::LosesOrdersIn(room)) return;
    const QString news = Translate("info-orders lost");
    IsGameRunning() ? GameTransfer::Instance->TellInBattleToo(news)
                    : Dialogs::ShowMessage(news, Dialogs::kUntilRead);
}

void TellNewHost(int before) {
    const RoomClient::Room& room = *Rooms().room();
    const auto former = room.members.find(before);
    if (former == room.members.end()) return ShowText("info-host left game");
    const RoomClient::Member* const host = Reunion::FindHost(room);
    const bool isNews =
        former->second.isHere && host && host->number == room.master && host->number != room.me;
    if (!isNews || room.war == 0) return;
    Dialogs::ShowMessage(Translate("info-room newest save").replace("{0}", Markup::Escape(host->name)), 4);
}

}  // namespace

void Meeting::OnCreate() {
    RoomClient& rooms = Rooms();
    listener_.Add(rooms.onConnected, [this] {
        Log::Info("[RealtimeMenu] Connected to master.");
        nextTry_ = 0;
        if (auto* const hosting = std::get_if<Hosting>(&state_)) hosting->isAsked = false;
        WarnInChina();
    });
    listener_.Add(rooms.onDisconnected, [this](LineEnd why) { HearOfLostLine(why); });
    listener_.Add(rooms.onRoomListChanged, [this] { GoOn(); });
    listener_.Add(rooms.onJoined, [this] { SitDown(); });
    listener_.Add(rooms.onRefused, [this](const RoomClient::Refusal& refusal) { HearRefusal(refusal); });
    listener_.Add(rooms.onLeft, [this](const QString& why) { StandUp(why); });
    listener_.Add(rooms.onRoomChanged, [this] {
        if (Seat* const seat = FindSeat()) HearOffer(*seat);
    });
    listener_.Add(rooms.onMemberChanged, [this](const RoomClient::Member&) {
        const Seat* const seat = FindSeat();
        if (seat && !IsGameRunning() && HasLostNation(*Rooms().room())) Introduce(hasGame());
        GoOn();
    });
    listener_.Add(rooms.onMemberCame, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player entered the room: " + member.name);
        GoOn();
    });
    listener_.Add(rooms.onMemberWent, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player left the room: " + member.name);
        GoOn();
    });
    listener_.Add(rooms.onMasterChanged, [this](int before) {
        if (Seat* const seat = FindSeat()) seat->isOffering = false;
        if (!IsGameRunning()) TellNewHost(before);
        GoOn();
    });
    // Somebody may have come while a start was under way that has failed.
    listener_.Add(GameTransfer::Instance->onLoading, [this](bool) { GoOn(); });
}

void Meeting::OnShow() {
    nextTry_ = 0;
    OnFrame();  // connects at once, so that the screen already tells whether there is a service
    GoOn();
}

void Meeting::OnHide() {
    if (isSearching()) state_ = {};
}

void Meeting::OnDestroy() {
    listener_.End();
    if (!RoomClient::Instance || (Rooms().room() && IsGameRunning())) return;
    Leave();  // the player has gone on to something else
}

// --- The service

void Meeting::OnFrame() {
    if (!Rooms().isConnected() && !Rooms().isConnecting() && Clock::RealTime() >= nextTry_) Connect();
}

void Meeting::Connect() {
    nextTry_ = Clock::RealTimeIn(kPause);
    if (std::holds_alternative<Seat>(state_)) state_ = {};  // the player has hung up there
    if (PlayerSettings::Instance().Username.trimmed().isEmpty())
        return Log::Warning("[RealtimeMenu] Cannot connect to multiplayer, invalid username.");
    if (!Rooms().Connect(ServiceLine::PreferredRegion())) onChanged();
}

void Meeting::ChangeRegion() {
    Rooms().HangUp();
    if (comesBackByItself()) state_ = {};
    nextTry_ = 0;
    onChanged();
}

bool Meeting::comesBackByItself() const {
    const auto* const search = std::get_if<Search>(&state_);
    return search && search->how == RoomClient::Return::ByItself;
}

void Meeting::HearOfLostLine(LineEnd why) {
    // The player's seat waits. Its place is copied first, since it ends with `state_`.
    if (const auto* const seat = std::get_if<Seat>(&state_)) state_ = Search(seat->place);
    const auto* const search = std::get_if<Search>(&state_);
    if (why == LineEnd::Deserted && search) {
        // The player looks for the room until the service can be reached again.
        const auto comeBack = [self = Handle<Meeting>(this), place = Search{search->war, search->room}] {
            if (self) self->state_ = place;
            Rooms().Rejoin();
        };
        Dialogs::ShowConfirmationWindow(Translate("info-was away"), comeBack);
    }
    if (comesBackByItself() && why != LineEnd::Lost) state_ = {};
    onChanged();
}

void Meeting::HearRefusal(const RoomClient::Refusal& refusal) {
    // The friend's room is gone, perhaps since the friend has just come to this player's lobby. A player who
    // sits in a lobby stays there; one who searches goes on from the list.
    if ((isSearching() || FindSeat()) && refusal.isRoomGone()) return;
    const auto* const hosting = std::get_if<Hosting>(&state_);
    const bool isNext = hosting && !hosting->isAsked;  // the player has chosen to host since
    if (!isNext && !FindSeat()) state_ = {};
    if (refusal.isOfCreation) Log::Error("[RealtimeMenu] Failed to create room.");
    ShowText(refusal.isOfCreation ? "error-unexpected" : refusal.why);
    GoOn();
}

// --- What the player wants

void Meeting::Host(const GameData& game, const QString& description, const QString& password) {
    game_ = std::make_shared<GameData>(game);
    game_->roomPassword = LockFor(game, password.trimmed());
    if (!game.map->HasBegun()) game_->roomDescription = {};  // a war that goes on keeps its description
    if (!description.trimmed().isEmpty()) game_->roomDescription = description;
    RoomGame::Prepare(*game_);
    SharedWar::NoteEvening(*game_);
    const auto room = HostedRoom::Describe(*game_);
    gamesRoom_ = room.name;
    state_ = Hosting{room};
    GoOn();
}

void Meeting::GoOnWith(int war, RoomClient::Return how) {
    if (FindSeat() && !Rooms().isLeaving()) return;
    const auto last = LastRoom::Find();
    state_ = Search{war, last && last->war == war ? last->name : QString(), how};
    GoOn();
}

void Meeting::Join(const QString& name, RoomClient::Return how) {
    const auto found = Rooms().rooms().find(name);
    if (found == Rooms().rooms().end()) return Log::Info("[RealtimeMenu] The room you want to join is null.");
    if (Rooms().isEntering()) return Log::Info("[RealtimeMenu] Already joining a room, please wait.");
    const RoomClient::ListedRoom& room = found->second;
    const bool isLocked = room.isLocked && !room.waits, mayPlay = HostedRoom::MayPlay(room.properties);
    if ((isLocked || !mayPlay) && !FindSeat()) state_ = {};
    if (!mayPlay) return;
    if (!isLocked) return Rooms().JoinRoom(name, {}, how);
    Log::Info("[RealtimeMenu] The room you want to join is password protected.");
    askPassword(name);
}

void Meeting::Enter(const QString& name, const QString& password) {
    if (Rooms().isEntering()) return;
    const QString salt = Rooms().rooms().at(name).properties[RoomProperties::SALT].toString();
    Rooms().JoinRoom(name, HashedPassword(password.trimmed(), QByteArray::fromHex(salt.toLatin1())));
}

void Meeting::Leave() {
    const RoomClient::Room* const room = Rooms().room();
    if (room && !IsGameRunning()) Rooms().SetOpen(false);  // until somebody else offers a game
    if (room || Rooms().isEntering()) Rooms().LeaveRoom();
}

bool Meeting::mayStart() {
    const Seat* const seat = FindSeat();
    const bool isOffered = seat && seat->isOffering && hasGame();
    const bool isMoving = Rooms().isCreating() || Rooms().isEntering();  // perhaps to another lobby
    return isOffered && !isMoving && IsHost() && HostedRoom::CanStart(*Rooms().room());
}

void Meeting::Start() {
    if (mayStart()) GameTransfer::Instance->StartGame(game_);
}

// --- Until the player sits with his friends

// Does what comes next so that friends find together (Reunion), and is called whenever something has changed.
void Meeting::GoOn() {
    using Reunion::Step;
    if (std::holds_alternative<Hosting>(state_)) CreateRoom();
    Seat* const seat = FindSeat();
    if (seat) TellWhatIsLost(seat->judged);
    const Reunion::Next next = FindNext();
    switch (next.step) {
        case Step::Wait:
            break;
        case Step::Enter:
            Join(next.room, std::get<Search>(state_).how);
            break;
        case Step::Host:
            return HostAgain(std::get<Search>(state_).war);
        case Step::Offer:
            Log::Guard("OfferGame", [&] { OfferGame(*seat); });
            break;
        case Step::PassLead:
            Rooms().PassLead(next.member);
            break;
        case Step::GiveUp:
            GiveUp();
            break;
    }
    onChanged();
}

Reunion::Next Meeting::FindNext() {
    if (Rooms().isEntering() || Rooms().isLeaving()) return {};
    if (const Seat* const seat = FindSeat()) {
        const bool isStarting = GameTransfer::Instance->phase() != GameTransfer::Phase::None;
        return isStarting ? Reunion::Next()
                          : Reunion::FindNext({.room = Rooms().room(), .isOffering = seat->isOffering});
    }
    const auto* const search = std::get_if<Search>(&state_);
    if (!search || !shown() || !Rooms().hasAllRooms()) return {};
    const bool hasSave = SharedWar::FindSave(search->war).has_value();
    return Reunion::FindNext({.rooms = Rooms().rooms(), .wish = *search, .hasSave = hasSave});
}

void Meeting::GiveUp() {
    const RoomClient::Room* const room = Rooms().room();
    const bool hasPlayed = room && room->battle > 0;  // a battle that nobody there has saved
    if (hasPlayed) LastRoom::Forget();
    ShowText(!room || hasPlayed ? "server.problems.game_not_found" : "info-host left game");
    if (room) return Leave();
    state_ = {};
}

// Hosts the player's save of the war, with the nations and rules as friends have played it.
void Meeting::HostAgain(int war) {
    const QFileInfo save = *SharedWar::FindSave(war);
    state_ = {};
    const auto game = ReadToHost(save);
    game ? Host(*game, {}, {}) : askToHost(save);
}

void Meeting::CreateRoom() {
    auto& [room, isAsked] = std::get<Hosting>(state_);
    const bool isMoving = Rooms().isEntering() || Rooms().isLeaving();
    if (isAsked || !Rooms().isConnected() || isMoving) return;
    if (Rooms().room() && !IsHost()) return Leave();  // the master of a lobby offers the game there
    Rooms().CreateRoom(room);
    isAsked = true;
    if (!Rooms().room()) return;
    gamesRoom_ = Rooms().room()->name;
    state_ = Seat{.isOffering = true, .place = PlaceIn(*Rooms().room())};
}

// --- In a room

Meeting::Seat* Meeting::FindSeat() {
    return Rooms().room() ? std::get_if<Seat>(&state_) : nullptr;
}

bool Meeting::hasGame() const {
    const RoomClient::Room& room = *Rooms().room();
    return game_ && room.name == gamesRoom_ && HostedRoom::IsOffered(*game_, room);
}

void Meeting::SitDown() {
    Log::Info("[RealtimeMenu] Joined the room.");
    const auto* const hosting = std::get_if<Hosting>(&state_);
    if (hosting && !hosting->isAsked) return GoOn();  // the player has chosen to host something meanwhile
    state_ = Seat{.isOffering = hosting && hasGame()};
    HearOffer(std::get<Seat>(state_));
}

void Meeting::StandUp(const QString& why) {
    Log::Info("[RealtimeMenu] Left the room.");
    if (std::holds_alternative<Seat>(state_)) state_ = {};
    if (!why.isEmpty()) Dialogs::ShowMessage(Translate(why), Dialogs::kUntilRead);
    GoOn();
}

// The host has offered something to play, or the battle has begun.
void Meeting::HearOffer(Seat& seat) {
    const RoomClient::Room& room = *Rooms().room();
    seat.place = PlaceIn(room);
    const QJsonObject before = std::exchange(seat.offer, HostedRoom::OfferOf(room));
    const bool isNews = seat.offer != before;
    if (isNews && !HostedRoom::MayPlay(room.properties)) return Leave();
    // The player hosts his own later save. The service sees that it is the same war, tells this lobby that he
    // belongs to it, and leads him back here.
    const auto later = isNews && !IsGameRunning() ? ReadLaterEvening(room) : nullptr;
    if (later) return Host(*later, {}, {});
    const bool isIntroduced = room.members.at(room.me).isIntroduced;
    if (!IsGameRunning() && (isNews || !isIntroduced)) Introduce(hasGame());
    GoOn();
}

// This player leads the lobby now. Rules, nations and people stay as the former host has arranged them, and
// so does the whole game if that was this player.
void Meeting::OfferGame(Seat& seat) {
    seat.isOffering = true;
    const int war = Rooms().room()->war;
    const bool isLatest = hasGame() && !game_->evenings.empty() &&
                          HowFar::Read(game_->evenings.back()) == SharedWar::FindReached(war);
    if (const auto save = SharedWar::FindSave(war); save && !isLatest) {
        game_ = Utils::ReadGame(save->filePath());
        gamesRoom_ = Rooms().room()->name;
    } else if (!hasGame()) {
        return;  // what this player offered was lost with his program
    }
    RoomGame::Prepare(*game_);
    SharedWar::NoteEvening(*game_);
    HostedRoom::KeepOffers(*game_);
    HostedRoom::DescribeAnew(*game_);
    Rooms().OpenLobby();
}
