#include "realtime/room_nations.h"

#include "battle/events/event_processing.h"
#include "battle/events/unread_messages.h"
#include "battle/selection.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/stand_in_note.h"
#include "battle/turn/told_turn.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/client/service_base.h"
#include "online/records/room_properties.h"
#include "ports/computer_player.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/room_game.h"

#include <algorithm>
#include <utility>

// Created after MultiplayerManager, which is the first to hear who comes and goes.
static const InScene<RoomNations> kRoomNationsInScene({Scene::Game}, {.creation = Creation::Services,
                                                                      .frame = FrameStep::News});

namespace {

// Notes who leads the nations now. If the war goes on, a member who leads a nation there for the first time
// has yet to read its briefing.
void RememberLeaders(bool goesOn) {
    GameData& game = GameData::Instance();
    const size_t known = game.leaders.size();
    RoomGame::RememberLeaders(game);
    for (size_t i = known; goesOn && i < game.leaders.size(); ++i) TellBriefing(game.leaders[i]->nation);
}

void HandTo(const RoomClient::Member& member, Player& nation) {
    NoteBegunTurn(nation);
    nation.UserId = member.id;
    nation.UserName = member.name;
    RoomNations::LetLead(nation, false);
}

// Gives a nation to a member who has come, even if he had surrendered. A friend who has stood in for the
// member goes back to his own nation.
void GiveBackNation(const RoomClient::Member& member) {
    if (!Peers::IsMasterClient()) return;
    const RoomClient::Room& room = *RoomClient::Instance->room();
    const GameData& game = GameData::Instance();
    Player* const nation = RoomGame::FindSeat(member, game, room);
    if (!nation || (!nation->IsComputer && nation->UserId == member.id)) return;
    const RoomClient::Member* const standIn = nation->IsComputer ? nullptr : room.FindMember(nation->UserId);
    Player* const left = standIn ? RoomGame::FindNationLeft(*standIn, game, room) : nullptr;
    if (left) HandTo(*standIn, *left);
    HandTo(member, *nation);
    if (standIn && standIn->number == room.me) RoomNations::ChangeSeat();
}

void GiveBackNations() {
    if (!Peers::IsMasterClient()) return;
    for (const auto& [number, member] : RoomClient::Instance->room()->members) {
        if (member.isHere) GiveBackNation(member);
    }
}

// The master's computer stands in for people who have no seat in the room, which stays open to them. Only the
// master decides so: all hear it in its place among the calls, after what those people did before they left.
void LetComputersPlay() {
    if (!Peers::IsMasterClient()) return;
    const GameData& game = GameData::Instance();
    const RoomClient::Room& room = *RoomClient::Instance->room();
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) {
        if (!nation->IsComputer && !room.FindMember(nation->UserId)) RoomNations::LetLead(*nation, true);
    }
    const QJsonObject war{{RoomProperties::PEOPLE, RoomGame::DescribePeople(game, room.removed)},
                          {RoomProperties::WAR, game.map->WarNumber()}};
    const auto isKnown = [&](const QString& key) { return room.properties[key] == war[key]; };
    if (!std::ranges::all_of(war.keys(), isKnown)) RoomClient::Instance->SetRoomProperties(war);
}

// The player reads it when somebody else leads the nation that was his own in this war.
void TellWhoLeadsOwnNation(const RoomClient::Room& room) {
    const GameData& game = GameData::Instance();
    const Player* const own = game.TryFindPlayerByName(room.OwnNationOf(room.members.at(room.me)));
    if (!own || own->IsComputer || own->IsLocalClientPlayer()) return;
    const Player* const led = game.TryFindLocalPlayer();
    Dialogs::ShowMessage(Translate(led ? "info-room leads other" : "info-room nation taken")
                             .replace("{0}", Markup::Escape(own->UserName))
                             .replace("{1}", led ? LocalizedCountry(led->Country) : QString()),
                         Dialogs::kUntilRead);
}

}  // namespace

void RoomNations::LetLead(Player& nation, bool isComputer) {
    const auto& leaders = GameData::Instance().leaders;
    const bool hasBeenLed = std::ranges::find(leaders, nation.Name, &Leader::nation) != leaders.end();
    if (!isComputer) ComputerPlayer::StopPlaying(nation);
    nation.IsComputer = isComputer;
    if (!isComputer) {  // its leader may have surrendered before
        nation.GameOutcome = GameOutcomes::NONE;
        TakeBackNews(nation.Country, "relationship-surrendered");
    }
    RememberLeaders(true);
    NoteNewLeader();
    if (!isComputer && !hasBeenLed) nation.SetDefaultIncomeModifier();
    if (Peers::IsMasterClient())
        Peers::Tell(Calls::LeadNation{nation.Name, isComputer, nation.UserId, nation.UserName});
    if (&nation != Turn::now().currPlayer) return;
    ComputersTurn::now().startAITurn = isComputer;
    if (!isComputer) ManageNotifications(Opening::Resumed);  // what has waited for its leader
}

void RoomNations::ChangeSeat() {
    Player* const own = GameData::Instance().TryFindLocalPlayer();
    const QString news =
        own ? Translate("notif-your country changed") + LocalizedCountry(own->Country) : QString();
    if (!Peers::IsMasterClient()) {
        if (own) GameTransfer::Instance->TellInBattleToo(news);
        return BattleCalls::Instance->onVoid();  // the battle opens anew, with the master's game
    }
    Shell::CloseTurnPanels();
    UnselectUnit();
    Selection::now().selectedUnitGO = nullptr;  // even while it walks
    Seats::now().SitDown(own);
    DoMapFogOfWar(Opening::Resumed);
    Dialogs::ShowMessage(news, Dialogs::kUntilRead);
}

void RoomNations::OnCreate() {
    if (!Peers::IsRealtimeMultiplayer() || !RoomClient::Instance) return;
    RoomClient& rooms = *RoomClient::Instance;
    listener_.Add(rooms.onMemberCame, [](const RoomClient::Member& member) { GiveBackNation(member); });
    listener_.Add(rooms.onMemberWent, [](const RoomClient::Member&) { LetComputersPlay(); });
    listener_.Add(rooms.onMasterChanged, [this](int before) { FollowNewMaster(before); });
}

void RoomNations::OnFirstFrame() {
    if (!listener_.isOn()) return;
    RememberLeaders(GameData::Instance().opening == Opening::Resumed);
    GiveBackNations();  // to members who came while the battle opened
    LetComputersPlay();
    if (const RoomClient::Room* const room = RoomClient::Instance->room()) TellWhoLeadsOwnNation(*room);
}

void RoomNations::OnFrame() {
    TakeOver();
    if (!Peers::IsMasterClient()) return;
    if (!takesOver_) RunAwaited();
    TellWhoseTurnItIs();
}

void RoomNations::FollowNewMaster(int before) {
    turnOf_.reset();
    const auto& members = RoomClient::Instance->room()->members;
    const auto former = members.find(before);
    if (before != 0 && (former == members.end() || !former->second.isHere)) ShowText("info-host left game");
    if (!Peers::IsMasterClient()) return;
    GiveBackNations();
    takesOver_ = true;
    ComputersTurn::now().startAITurn = false;  // the former master may have played this turn before he went
    TakeOver();
}

// Lets the computers play, as nobody has since the former master went. If all wait next for that member
// himself, he may have let them play, and played his own turn after them, before he noticed that his line was
// lost: then they don't play again until he is back.
void RoomNations::TakeOver() {
    takesOver_ &= Peers::IsMasterClient();
    const Player* const next = Seats::now().next();
    if (!takesOver_ || (next && RoomGame::FindAwaited(*RoomClient::Instance->room(), *next))) return;
    takesOver_ = false;
    LetComputersPlay();
    const Turn& turn = Turn::now();
    if (turn.currPlayer && turn.currPlayer->IsComputer) ComputersTurn::now().startAITurn = true;
}

// Tells the service whose turn comes next, since it counts that member's time: if he is away, his seat waits
// from now on.
void RoomNations::TellWhoseTurnItIs() {
    const Player* const next = Seats::now().next();
    const QString account = next && next->UserId ? next->UserId->toString(QUuid::WithoutBraces) : QString();
    if (RoomClient::Instance && std::exchange(turnOf_, account) != account)
        RoomClient::Instance->SetRoomProperties({{RoomProperties::TURN_OF, account}});
}
