// Nations that come, go or take another name.
#include "battle/events/unread_messages.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/nations.h"
#include "battle/turn/stand_in_note.h"
#include "core/units/kept_words.h"
#include "realtime/calls/places.h"
#include "realtime/room_nations.h"
#include "realtime/shared_war.h"

static const ReceivedCall<Calls::AddPlayer> kAdd([](Calls::AddPlayer& call) {
    auto& players = GameData::Instance().listOfPlayers;
    // An index equal to the size is allowed and appends: with 5 nations, 5 puts the new one last
    // and 6 throws.
    if (!call.player || call.index > players.size()) throw StoredDataError("a nation without a place");
    if (GameData::Instance().TryFindPlayerByName(call.player->Name)) return;
    // The army is taken out first so that each unit has to pass IsNew before it is put back. A
    // unit whose number is taken on this device is left out, and the nation joins without it.
    const auto army = std::exchange(call.player->ListOfUnits, {});
    players.insert(players.begin() + call.index, call.player);
    for (const std::shared_ptr<Unit>& unit : army) {
        if (!IsNew(unit)) continue;
        unit->OwnerPlayer = call.player.get();
        call.player->ListOfUnits.push_back(unit);
    }
    DiplomacyChanged(true);
});

static const ReceivedCall<Calls::RemovePlayer> kRemove([](Calls::RemovePlayer& call) {
    Player* player = GameData::Instance().TryFindPlayerByName(call.player);
    if (!player) return;
    RemovePlayer(*player);
    DiplomacyChanged(true);
});

static const ReceivedCall<Calls::LeadNation> kLeadNation([](Calls::LeadNation& call) {
    Player* const player = GameData::Instance().TryFindPlayerByName(call.player);
    if (!player) return;
    // A call without an account changes only who leads, so it fits whoever holds the nation. With
    // an account, a different UserId makes the call count even if isComputer stays the same.
    const bool isHis = !call.account || player->UserId == call.account;
    if (player->IsComputer == call.isComputer && isHis) return;
    // Asked before the account and the lead change, to be compared with the answer afterwards: the
    // seat changes only if the nation was this device's own and no longer is.
    const bool wasOwn = player->IsLocalClientPlayer();
    if (!call.isComputer) NoteBegunTurn(*player);
    if (call.account) {
        player->UserId = call.account;
        player->UserName = call.userName;
    }
    RoomNations::LetLead(*player, call.isComputer);
    if (wasOwn && !player->IsLocalClientPlayer()) RoomNations::ChangeSeat();
});

static const ReceivedCall<Calls::Surrender> kSurrender([](Calls::Surrender& call) {
    Player* player = GameData::Instance().TryFindPlayerByName(call.player);
    if (!player) return;
    // The nation stays in the list: it is marked as defeated, and the computer leads it from here
    // on.
    player->GameOutcome = GameOutcomes::DEFEAT;
    RoomNations::LetLead(*player, true);
    TellNews(player->Country, {}, "relationship-surrendered", {});
});

static const ReceivedCall<Calls::LaterSave> kLaterSave([](Calls::LaterSave& call) {
    if (const Player* player = GameData::Instance().TryFindPlayerByName(call.player))
        SharedWar::TellWhoHasLaterSave(*player, call.turn);
});

static const ReceivedCall<Calls::CountryChange> kCountry([](Calls::CountryChange& call) {
    Player* player = GameData::Instance().TryFindPlayerByName(call.player);
    if (!player) return;
    // Told before TakeCountry, while player->Country is still the old name. The new name goes into
    // the text as a kept word.
    TellNews(player->Country, {}, WriteWords({"notif-country change", {KeptWord::Nation, call.country}}), {});
    TakeCountry(*player, call.country);
    RedrawNation(*player);
});
