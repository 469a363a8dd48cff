// What nations decide about each other: war and peace, factions, gifts. The diplomacy panel, the computer
// player and peers share it.
//
// Each decision has a question that changes nothing: what it costs now and, if need be, why it can't be
// taken. The decision itself asks again, so that nothing is paid in part, and answers the same way.
#pragma once

#include "base/symbol.h"

#include <QString>

#include <cstdint>
#include <vector>

struct Notification;
struct Player;

struct Terms {
    int32_t price = 0;
    QString refusal;  // as the player reads it; empty when nothing stands in the way

    bool areRefused() const { return !refusal.isEmpty(); }
};

// War. The nation's allies in its faction join it; to break a truce costs the income of both nations. The
// attacked nation may change its faction.
Terms AskWar(const Player& player, const Player& target);
Terms DeclareWar(Player& player, Player& target);

struct WarForecast {
    std::vector<Player*> attackers;    // the declaring nation first
    std::vector<Player*> newAllies;    // of the target, in the faction that it joins; they don't go to war
    std::vector<Player*> lostEnemies;  // with whom the declaring nation makes peace as it leaves neutrality
    Symbol targetFaction;              // empty when chance decides
};
WarForecast ForecastWar(const Player& player, const Player& target);

// Peace between two nations alone, and a truce of half a year. Its price goes by what their land yields. A
// nation that would win by the truce, because it lasts until the scenario's last turn, can't have it.
struct PeaceReckoning {
    int32_t ownYield = 0;
    int32_t enemyYield = 0;  // counts twice in the price
    bool hasGoodDiplomats = false;
    int32_t price = 0;
};
PeaceReckoning ReckonPeace(const Player& player, const Player& enemy);
Terms AskPeace(const Player& player, const Player& enemy);
Terms SignPeace(Player& player, Player& enemy);

// Invitations into the player's own faction. A person answers from the notifications, a computer player is
// paid and joins at once. Refused when enemies who have just made peace would win the war by it.
int32_t GetAllianceInvitationCost(const Player& player, const Player& invitee);
Terms AskInvitation(const Player& player, const Player& invited);
Terms InviteToFaction(Player& player, Player& invited);
Terms AcceptInvitation(Player& invited, const Player& inviter);
void RejectInvitation(const Player& invited, const Player& inviter);
// True when the invitation is answered, or the inviter has no faction any more. The invitation stays among
// the news until the next turn all the same.
bool NeedsNoAnswer(const Notification& invitation);
void ExpelFromFaction(Player& player, Player& ally);

// The allies and enemies of a nation once it has joined a faction. Its own wars and alliances end.
struct Alignment {
    std::vector<Player*> allies;
    std::vector<Player*> enemies;
};
Alignment ForecastFaction(const Player& player, Symbol faction);

// The player's own change of faction, "Neutral" for none. The price goes to the enemies, in equal parts, and
// a truce follows.
int32_t GetFactionChangeCost(const Player& player, Symbol targetFaction);
Terms AskFactionChange(const Player& player, Symbol faction);
Terms BuyFactionChange(Player& player, Symbol faction);
// The faction that a typed name means: a part of a great one's name in the player's language is enough.
Symbol FindFactionByWord(const QString& typed);

// Gifts of money to any other nation.
Terms AskGift(const Player& giver, int32_t amount);
Terms GiveMoney(Player& giver, Player& receiver, int32_t amount);
