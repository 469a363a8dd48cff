/*
 * Decides which nation each member of a room leads, and readies a game for play in a room or
 * alone. Two records work together: a nation's UserId and IsComputer say who leads it now, while
 * GameData::leaders keeps who has led which nation, so that a member can return to his own. The
 * lookups change nothing in the game; the functions that take a game they may change write their
 * result into those two records. Seats are filled one after another, and each one given is at once
 * taken for the next member's search.
 */
#include "realtime/room_game.h"

#include "ai/ai.h"
#include "battle/turn/seating.h"
#include "core/persistence/game_data.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/world/map.h"
#include "online/records/room_properties.h"

#include <algorithm>

namespace {

// Clears what is left in the game of the way it was played before: alone, by turns or as a campaign.
void LeaveFormerPlay(GameData& game) {
    Map& map = *game.map;
    game.isPBEM = game.ironManMode = false;
    Seating::Dissolve(game);
    game.messages.clear();
    game.leftAs.clear();
    game.openTurn.clear();
    map.NextMap = map.NextMap2 = map.NextMapDefeat = map.NextMap2Defeat = QString();
    map.IsOfficial = map.IsCampaign = false;
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) nation->LocalPassword = {};
}

// The income modifier is set anew only when the nation passes from the computer to a person.
// Leading a nation again that a person already leads therefore keeps its modifier, and Adopt can
// call this for members who are seated already.
void Lead(Player& nation, const RoomClient::Member& member) {
    nation.UserId = member.id;
    nation.UserName = member.name;
    nation.GameOutcome = GameOutcomes::NONE;
    if (std::exchange(nation.IsComputer, false)) nation.SetDefaultIncomeModifier();
}

// Doesn't look at IsComputer: a member whose nation the computer plays for him is still found by
// his UserId. Adopt needs this to recognise one who has surrendered.
Player* NationOf(const RoomClient::Member& member, const GameData& game) {
    const auto found = std::ranges::find(game.listOfPlayers, member.id, &Player::UserId);
    return found == game.listOfPlayers.end() ? nullptr : found->get();
}

enum class Stance { Friend, Neither, Enemy };

// A missing nation on either side counts as Neither, so callers may pass the result of a search
// unchecked.
Stance StanceOf(const Player* nation, const Player* other) {
    if (!nation || !other) return Stance::Neither;
    return nation->IsAlliedWith(other)  ? Stance::Friend
           : nation->IsAtWarWith(other) ? Stance::Enemy
                                        : Stance::Neither;
}

int CountTowns(const GameData& game, const Player& nation) {
    return int(std::ranges::count_if(game.map->TilesTable, [&](const std::shared_ptr<Tile>& tile) {
        return tile->IsVictoryPoint && tile->OwnerName == nation.Name;
    }));
}

// A member who leads another nation since his own was beaten gives up the beaten one, unless he only stands
// in for a friend.
void LeaveBeatenNations(const GameData& game, const Player& led) {
    const Leader* const owner = FindOwner(game.leaders, led.Name);
    const bool isFriends = owner && owner->account != led.UserId;
    // Nothing is given up while the nation that he leads is itself off the map. Otherwise, if he
    // once led a nation that has no place on the map now, that entry stays in the list but loses
    // its account, and DescribePeople passes over it.
    if (isFriends || !game.map->IsPlayerOnTheMap(&led)) return;
    for (const std::shared_ptr<Leader>& one : game.leaders) {
        const Player* const nation = game.TryFindPlayerByName(one->nation);
        const bool isBeaten = !nation || !game.map->IsPlayerOnTheMap(nation);
        if (isBeaten && one->account == led.UserId) one->account.reset();
    }
}

// Members whom the host has removed have no nation in the war any more.
void ForgetRemoved(GameData& game, const RoomClient::Room& room) {
    const auto forget = [&room](std::optional<QUuid>& account) {
        if (account && room.removed.contains(*account)) account.reset();
    };
    for (const std::shared_ptr<Leader>& one : game.leaders) forget(one->account);
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) forget(nation->UserId);
}

// A nation that no member leads: best one that is open to all, and not that of a friend who may still come.
// Of these one that people have led, else a great one, allied to the master's or its enemy as the member's is
// now. If the member leads none, it is an ally.
Player* FindFreeNation(const GameData& game, const GameData& present, const RoomClient::Room& room,
                       const RoomClient::Member& member) {
    const RoomClient::Member& master = room.members.at(room.master);
    const Player *const leading = NationOf(master, game), *const led = NationOf(member, present);
    // The stance is taken from the present game, where the member has a nation to compare; the
    // candidates below are measured against the master's nation in the game being searched. Both
    // are the same game when FindSeat asks.
    const Stance wanted = led ? StanceOf(led, NationOf(master, present)) : Stance::Friend;
    const auto worth = [&](const Player& nation) {
        const bool isPeoples = !nation.IsComputer || game.IsOfFriends(nation);
        const Leader* const owner = FindOwner(game.leaders, nation.Name);
        const bool isAwaited = owner && room.people.contains(*owner->account);
        const int towns = CountTowns(game, nation);
        // Tuples compare from left to right, so a later value counts only when all earlier ones
        // are equal. If an ally is wanted and the first two values match, an allied nation with 3
        // towns beats an enemy with 10, since (true, 3) is greater than (false, 10). A nation
        // without towns never gets the third point.
        return std::tuple(!isAwaited && RoomGame::IsOpen(nation, game), isPeoples,
                          towns > 0 && StanceOf(&nation, leading) == wanted, towns);
    };
    Player* best = nullptr;
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) {
        const bool isFree = !room.FindMember(nation->UserId) && nation->Country != Player::DEFAULT_FACTION;
        // Only a strictly better nation replaces the best, so of equals the first in listOfPlayers
        // wins. As the openness is merely ranked, the result may be a nation that isn't open;
        // FindSeat checks that again.
        if (isFree && (!best || worth(*nation) > worth(*best))) best = nation.get();
    }
    return best;
}

}  // namespace

Player* RoomGame::FindNationLeft(const RoomClient::Member& member, const GameData& game,
                                 const RoomClient::Room& room) {
    Player* const own = game.TryFindPlayerByName(room.OwnNationOf(member));
    return own && own->IsComputer ? own : nullptr;
}

Player* RoomGame::FindSeat(const RoomClient::Member& member, const GameData& game,
                           const RoomClient::Room& room) {
    // A nation that already bears his account comes before everything else, even if the computer
    // leads it at the moment.
    if (Player* const nation = NationOf(member, game)) return nation;
    const QString name = room.OwnNationOf(member);
    Player* const own = game.TryFindPlayerByName(name);
    const RoomClient::Member* const leader = own ? room.FindMember(own->UserId) : nullptr;
    // Whoever leads the member's own nation keeps it only while he is here and has no nation of
    // his own to return to. If he has one in the computer's hands, the nation counts as available,
    // and the caller must move him there first.
    const bool isKept = leader && leader->isHere && !FindNationLeft(*leader, game, room);
    // This may return null: the member has an own nation by name, but this game no longer has it.
    // He gets no other in its place.
    if (!name.isEmpty() && !isKept) return own;
    Player* const free = FindFreeNation(game, game, room, member);
    return free && (game.IsOfFriends(*free) || IsOpen(*free, game)) ? free : nullptr;
}

const RoomClient::Member* RoomGame::FindAwaited(const RoomClient::Room& room, const Player& nation) {
    const RoomClient::Member* const leader = nation.IsComputer ? nullptr : room.FindMember(nation.UserId);
    return leader && !leader->isHere ? leader : nullptr;
}

RoomGame::Awaited RoomGame::FindWhomToAwait(const Player& onTurn) {
    const RoomClient::Room* const room = RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
    // The absent member who is next comes before the question of whose turn it is now. If a
    // computer is on turn and he follows it, the answer is he, with isPlaying left false.
    const Player* const next = Seats::now().next();
    // The computers' turns before an absent member's own wait for him as well.
    if (const auto* absent = room && next ? FindAwaited(*room, *next) : nullptr) return {absent};
    const bool isFriendsTurn = !onTurn.IsComputer && !onTurn.IsLocalClientPlayer();
    if (isFriendsTurn) return {room ? room->FindMember(onTurn.UserId) : nullptr, true};
    // The host plays the computers, and tells what events do as the player's own turn begins.
    const bool hasHost = room && room->members.contains(room->master);
    const RoomClient::Member* const host = hasHost ? &room->members.at(room->master) : nullptr;
    // Reached when the computer or this device's own player is on turn. Only a computer's turn
    // counts as going on, and only while the host isn't silent.
    return {host, onTurn.IsComputer && !AI::instance->isHostSilent()};
}

void RoomGame::Prepare(GameData& game) {
    LeaveFormerPlay(game);
    RememberLeaders(game);
    // Settings that are locked into the save are its own rules and stay. Adopt makes the same
    // exception, but takes the room's settings where this generates them.
    if (!game.gameSettings.saveLocked) game.GenerateGameSettings(true);
}

void RoomGame::FreeNations(GameData& game) {
    RememberLeaders(game);
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers)
        nation->IsComputer = nation->IsComputer && !game.IsOfFriends(*nation);
}

// A nation led by a person is open in any game. One led by the computer is open only if the game
// has an earlier evening behind it, the nation isn't of friends and it is still on the map; in a
// new war it stays closed.
bool RoomGame::IsOpen(const Player& nation, const GameData& game) {
    const bool goesOn = !game.evenings.empty();
    return !nation.IsComputer || (goesOn && !game.IsOfFriends(nation) && game.map->IsPlayerOnTheMap(&nation));
}

void RoomGame::RememberLeaders(GameData& game) {
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) {
        const auto isKnown = [&](const auto& one) {
            return one->account == nation->UserId && one->nation == nation->Name;
        };
        if (!nation->UserId) continue;
        // Comes before the check for a known entry, so that it also happens for a leader who was
        // noted long ago and whose former nation has been beaten since.
        LeaveBeatenNations(game, *nation);
        if (std::ranges::any_of(game.leaders, isKnown)) continue;
        // New entries go to the end and none is ever erased here. RoomNations counts the entries
        // before the call and takes those beyond that count as new leaders.
        game.leaders.push_back(
            std::make_shared<Leader>(Leader{nation->UserId, nation->UserName, nation->Name}));
    }
}

QJsonObject RoomGame::DescribePeople(const GameData& game, const std::set<QUuid>& removed) {
    QJsonObject people;
    for (const std::shared_ptr<Leader>& one : game.leaders) {
        if (!one->account) continue;
        const QString own = FindOwnNation(game.leaders, *one->account).text();
        QJsonObject person{{"name", one->name.isEmpty() ? own : one->name},  // an older save lacks it
                           {"nation", own}};
        const Player* const nation = game.TryFindPlayerByName(own);
        if (nation && nation->GameOutcome == GameOutcomes::DEFEAT) person["hasSurrendered"] = true;
        people[one->account->toString(QUuid::WithoutBraces)] = person;
    }
    // Written last, so that the empty object replaces what the loop may have noted for the same
    // account.
    for (const QUuid& account : removed) people[account.toString(QUuid::WithoutBraces)] = QJsonObject();
    return people;
}

std::vector<Player*> RoomGame::GiveChosenNations(GameData& game, const RoomClient::Room& room) {
    ForgetRemoved(game, room);
    std::vector<Player*> unclaimed;
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) {
        nation->IsPlayingFirst = nation->Name == room.properties[RoomProperties::FIRST].toString();
        nation->UserId.reset();  // the member who led the nation on another evening
        const auto chose = [&](const auto& one) { return one.second.nation == nation->Name.text(); };
        const auto member = std::ranges::find_if(room.members, chose);
        if (member != room.members.end()) {
            Lead(*nation, member->second);
        } else if (!std::exchange(nation->IsComputer, true)) {
            unclaimed.push_back(nation.get());
        }
    }
    return unclaimed;
}

void RoomGame::PlayAlone(GameData& game) {
    // Without this return the loop below would give every nation to the computer, as none belongs
    // to this player.
    if (std::ranges::none_of(game.listOfPlayers, &Player::IsLocalClientPlayer)) return;  // a friend's save
    game.leftAs.clear();
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers)
        nation->IsComputer = !nation->IsLocalClientPlayer();
}

void RoomGame::Adopt(GameData& game, const GameData& present, const RoomClient::Room& room) {
    LeaveFormerPlay(game);
    game.roomPassword = present.roomPassword;
    game.roomDescription = present.roomDescription;
    ForgetRemoved(game, room);
    if (!game.gameSettings.saveLocked) game.gameSettings = present.gameSettings;

    // The master first: the save is his.
    std::vector<const RoomClient::Member*> members{&room.members.at(room.master)};
    for (const auto& [number, member] : room.members) {
        if (number != room.master) members.push_back(&member);
    }
    // A member who stood in for a friend in that game goes back to his own nation if the friend is here.
    for (const RoomClient::Member* member : members) {
        Player* const own =
            NationOf(*member, game) ? nullptr : game.TryFindPlayerByName(room.OwnNationOf(*member));
        const RoomClient::Member* const standIn = own ? room.FindMember(own->UserId) : nullptr;
        Player* const left = standIn ? FindNationLeft(*standIn, game, room) : nullptr;
        if (!left) continue;
        Lead(*left, *standIn);
        Lead(*own, *member);
    }
    const auto seat = [&](const auto& findNation) {
        for (const RoomClient::Member* member : members) {
            Player* const own = NationOf(*member, game);
            // A member who has a nation by now keeps it, but is still passed to Lead, which renews
            // his name and clears an old outcome.
            if (Player* const nation = own ? own : findNation(*member)) Lead(*nation, *member);
        }
    };
    // All members go through this pass before the next one begins, so nobody is given as a free
    // nation what another member leads now in the same scenario.
    seat([&](const RoomClient::Member& member) -> Player* {
        const Player* const now = NationOf(member, present);
        if (!now || present.map->ScenarioName != game.map->ScenarioName) return nullptr;
        Player* const same = game.TryFindPlayerByName(now->Name);
        return same && !room.FindMember(same->UserId) ? same : nullptr;
    });
    // Because the master is seated first, the others' nations can be chosen by their stance
    // towards his.
    seat([&](const RoomClient::Member& member) { return FindFreeNation(game, present, room, member); });

    // A member who has surrendered and is away may come back, but nobody waits for him.
    for (const RoomClient::Member* member : members) {
        const Player* const now = NationOf(*member, present);
        Player* const nation = NationOf(*member, game);
        // Must follow the seating, since Lead has just cleared both the computer flag and the
        // outcome that are restored here.
        if (!nation || !now || !now->IsComputer || member->isHere) continue;
        nation->IsComputer = true;
        nation->GameOutcome = now->GameOutcome;
    }
}
