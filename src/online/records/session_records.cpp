/*
 * Describes the records of hosted games to the JSON code and answers a few questions about a
 * session for the player of this device. Each record() builds its field list at the first call and
 * returns the same object from then on; json::Write and json::Read walk that list. The questions
 * at the end work on a GameSessionDetails that has been filled before, and compare its names with
 * the user name in the player's settings.
 */
#include "online/records/session_records.h"

#include "core/persistence/record.h"
#include "core/settings/player_settings.h"

#include <algorithm>

// The parameter has no name because only its type matters: it picks this overload for the
// enumeration. JSON carries the number, so ONGOING goes out as 1, and changing a number here
// changes what the other side understands.
const EnumNames& NamesOf(GameSessionStates) {
    static const EnumNames names{"GameSessionStates", {{"OPEN", 0}, {"ONGOING", 1}, {"FINISHED", 2}}};
    return names;
}

namespace ServerDTOs {

// One seat of a session. The keys are spelled exactly like the members, and are written in this
// order. Both `username` and `userId` are kept: the questions below go by the name.
const RecordType& PlayerSlotItem::record() {
    static const RecordType type =
        RecordType::of<PlayerSlotItem>("PlayerSlotItem", RecordType::Structure,
                                       {
                                           Field("index", &PlayerSlotItem::index),
                                           Field("nation", &PlayerSlotItem::nation),
                                           Field("username", &PlayerSlotItem::username),
                                           Field("playerName", &PlayerSlotItem::playerName),
                                           Field("userId", &PlayerSlotItem::userId),
                                           Field("isPlayingFirst", &PlayerSlotItem::isPlayingFirst),
                                           Field("isAIcontrolled", &PlayerSlotItem::isAIcontrolled),
                                       });
    return type;
}

// The keys begin with capitals here, unlike those of the requests. That matters for writing only:
// ReadRecord ignores the case, so "turnNumber" fills TurnNumber as well. If a reply lacks a key,
// its member keeps the value it had, so a record that is used again can show parts of an earlier
// session.
const RecordType& GameSessionDetails::record() {
    static const RecordType type = RecordType::of<GameSessionDetails>(
        "GameSessionDetails", RecordType::Structure,
        {
            Field("Id", &GameSessionDetails::Id),
            Field("State", &GameSessionDetails::State),
            Field("Name", &GameSessionDetails::Name),
            Field("Description", &GameSessionDetails::Description),
            Field("HostUsername", &GameSessionDetails::HostUsername),
            Field("ActivePlayerUsername", &GameSessionDetails::ActivePlayerUsername),
            Field("TurnNumber", &GameSessionDetails::TurnNumber),
            Field("IsPasswordProtected", &GameSessionDetails::IsPasswordProtected),
            Field("Settings", &GameSessionDetails::Settings),
            Field("Mods", &GameSessionDetails::Mods),
            Field("CreatedAtUtc", &GameSessionDetails::CreatedAtUtc),
            Field("UpdatedAtUtc", &GameSessionDetails::UpdatedAtUtc),
            Field("LastPlayedAtUtc", &GameSessionDetails::LastPlayedAtUtc),
            Field("PlayerSlots", &GameSessionDetails::PlayerSlots),
        });
    return type;
}

// The filters of a search for sessions. All four are listed, so each has its key in the text, even
// one that holds null.
const RecordType& FetchGamesRequest::record() {
    static const RecordType type =
        RecordType::of<FetchGamesRequest>("FetchGamesRequest", RecordType::Structure,
                                          {
                                              Field("states", &FetchGamesRequest::states),
                                              Field("search", &FetchGamesRequest::search),
                                              Field("iAmHost", &FetchGamesRequest::iAmHost),
                                              Field("iAmIn", &FetchGamesRequest::iAmIn),
                                          });
    return type;
}

// Carries the whole session to be opened in one body: its description, its seats and the game's
// `data` with `dataHash` beside it. The hash is only transported here; nothing in this record
// compares it with the data.
const RecordType& HostGameRequest::record() {
    static const RecordType type =
        RecordType::of<HostGameRequest>("HostGameRequest", RecordType::Structure,
                                        {
                                            Field("name", &HostGameRequest::name),
                                            Field("description", &HostGameRequest::description),
                                            Field("password", &HostGameRequest::password),
                                            Field("playerSlots", &HostGameRequest::playerSlots),
                                            Field("mods", &HostGameRequest::mods),
                                            Field("settings", &HostGameRequest::settings),
                                            Field("data", &HostGameRequest::data),
                                            Field("dataHash", &HostGameRequest::dataHash),
                                        });
    return type;
}

// Names the seat by `slotIndex` within the session, so the index must mean the same seat on both
// sides.
const RecordType& JoinGameRequest::record() {
    static const RecordType type =
        RecordType::of<JoinGameRequest>("JoinGameRequest", RecordType::Structure,
                                        {
                                            Field("gameSessionId", &JoinGameRequest::gameSessionId),
                                            Field("slotIndex", &JoinGameRequest::slotIndex),
                                            Field("password", &JoinGameRequest::password),
                                        });
    return type;
}

// Has the same two keys as KickPlayerRequest. Record names aren't written into the body, so a body
// alone doesn't tell leaving from kicking: the route has to.
const RecordType& LeaveGameRequest::record() {
    static const RecordType type =
        RecordType::of<LeaveGameRequest>("LeaveGameRequest", RecordType::Structure,
                                         {
                                             Field("gameSessionId", &LeaveGameRequest::gameSessionId),
                                             Field("slotIndex", &LeaveGameRequest::slotIndex),
                                         });
    return type;
}

// Points at a seat and not at a person: whoever sits at `slotIndex` when the request is handled
// isn't named in the body.
const RecordType& KickPlayerRequest::record() {
    static const RecordType type =
        RecordType::of<KickPlayerRequest>("KickPlayerRequest", RecordType::Structure,
                                          {
                                              Field("gameSessionId", &KickPlayerRequest::gameSessionId),
                                              Field("slotIndex", &KickPlayerRequest::slotIndex),
                                          });
    return type;
}

// Unlike leaving, this names no seat, only the session.
const RecordType& ForfeitRequest::record() {
    static const RecordType type =
        RecordType::of<ForfeitRequest>("ForfeitRequest", RecordType::Structure,
                                       {
                                           Field("gameSessionId", &ForfeitRequest::gameSessionId),
                                       });
    return type;
}

// `turnNumber` goes with the data, so that the receiver can tell which turn the body belongs to
// without opening the data.
const RecordType& EndTurnRequest::record() {
    static const RecordType type =
        RecordType::of<EndTurnRequest>("EndTurnRequest", RecordType::Structure,
                                       {
                                           Field("gameSessionId", &EndTurnRequest::gameSessionId),
                                           Field("data", &EndTurnRequest::data),
                                           Field("dataHash", &EndTurnRequest::dataHash),
                                           Field("turnNumber", &EndTurnRequest::turnNumber),
                                       });
    return type;
}

// The winners are given by user id, not by seat or name, and the key is plural: there may be
// several.
const RecordType& EndGameRequest::record() {
    static const RecordType type =
        RecordType::of<EndGameRequest>("EndGameRequest", RecordType::Structure,
                                       {
                                           Field("gameSessionId", &EndGameRequest::gameSessionId),
                                           Field("winnerUserIds", &EndGameRequest::winnerUserIds),
                                       });
    return type;
}

// The user name is read anew at each call, so the answer follows the settings and isn't stored
// with the session. The names are compared as they stand, without evening out the letter case.
bool GameSessionDetails::IsHost() const {
    return HostUsername == PlayerSettings::Instance().Username;
}
bool GameSessionDetails::IsActivePlayer() const {
    return ActivePlayerUsername == PlayerSettings::Instance().Username;
}
// Looks through all seats and stops at the first with the player's name. A session without seats
// gives false. The host counts only if he also has a seat.
bool GameSessionDetails::IsParticipant() const {
    return std::any_of(PlayerSlots.begin(), PlayerSlots.end(), [](const PlayerSlotItem& slot) {
        return slot.username == PlayerSettings::Instance().Username;
    });
}
// Counts the seats that aren't marked as the computer's, taken or not: of four seats with one for
// the computer it gives 3. Don't use it as the length of PlayerSlots, which includes the
// computer's seats.
int GameSessionDetails::TotalSlotsCount() const {
    return int(std::count_if(PlayerSlots.begin(), PlayerSlots.end(),
                             [](const PlayerSlotItem& slot) { return !slot.isAIcontrolled; }));
}
// What makes a seat free is left to isFree, so a change there changes this number too. Without
// seats the count is 0.
int GameSessionDetails::AvailableSlotsCount() const {
    return int(std::count_if(PlayerSlots.begin(), PlayerSlots.end(),
                             [](const PlayerSlotItem& slot) { return slot.isFree(); }));
}

}  // namespace ServerDTOs
