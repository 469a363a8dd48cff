/*
 * Changes which faction a nation belongs to, by invitation, purchase or expulsion, and moves the
 * money that goes with it or with a gift. Inviting, buying and giving first ask for their terms
 * and return them untouched if refused, so money and factions change only after the checks have
 * passed. An invitation to a person has two halves: a notification goes out now, and the faction
 * changes when the answer comes. Notifications on the map also serve as the record of what was
 * offered and rejected. Changes of faction go through ChangeFactionWithNews, and ShowNewRelations
 * follows once the new state is complete.
 */
#include "base/numbers.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/unread_messages.h"
#include "battle/nation/holdings.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/towns.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"

namespace {

// Compares in lower case, so "Neutral" and "neutral" both count.
bool IsNeutral(Symbol faction) {
    return faction.lower() == "neutral";
}

void Tell(const Player& owner, const Player& sender, NotificationTypes type, const QString& text = {},
          int32_t amount = 0) {
    Notification::Add({.Type = type,
                       .OwnerName = owner.Name,
                       .SenderName = sender.Name,
                       .Amount = float(amount),
                       .Description = text,
                       .IsImportant = true});
}

// Tells other nations that the alliance concerns; the two new allies know of it already.
void TellOthersOfAlliance(const Player& invited, const Player& inviter) {
    // The result includes the two allies themselves, because ConcernedByAlliance counts a nation
    // as standing with itself. They are taken out here.
    auto others = ConcernedByAlliance({&invited, &inviter});
    std::erase_if(others, [&](const Player* one) { return one == &invited || one == &inviter; });
    if (others.empty()) return;
    TellInTheirTurns(others, invited.FamiliarName(), inviter.FamiliarName(), "relationship-new alliance");
}

// The notification is the only record of an invitation that is consulted. A second one is refused
// for as long as the first stays in the map's list, even if it has been answered meanwhile.
bool HasInvited(const Player& player, const Player& invited) {
    const auto& all = GameData::Instance().map->Notifications;
    return std::any_of(all.begin(), all.end(), [&](const auto& one) {
        return one->Type == NotificationTypes::ALLIANCE_INVITATION && one->SenderName == player.Name &&
               one->OwnerName == invited.Name;
    });
}

// One enemy that the other nation doesn't share is enough. With the player at war with A and B and
// the other only with A, B makes this true, provided that B is still found in the game. A nation
// without a list of wars shares none.
bool HasEnemyThatIsNoneOf(const Player& player, const Player& other) {
    if (!player.PlayersAtWar) return false;
    return std::any_of(player.PlayersAtWar->begin(), player.PlayersAtWar->end(), [&other](Symbol name) {
        const bool isShared = other.PlayersAtWar && other.PlayersAtWar->contains(name);
        // The enemy may have left the game
        return !isShared && GameData::Instance().TryFindPlayerByName(name);
    });
}

// Whether the player has just made peace with a nation of that faction, and together they would hold all
// towns that count.
bool WouldWinByPeace(const Player& player, Symbol faction) {
    const GameData& game = GameData::Instance();
    const Towns& towns = Towns::now();
    const auto isAtTruce = [&](const auto& one) {
        return one->Faction == faction && player.HasTruceWith(*one);
    };
    // The test for an empty list matters: all_of is true for no towns at all, and a map without
    // such towns would then refuse every change that reaches this point with a fresh truce.
    if (IsNeutral(faction) || game.gameFinishedButContinue || towns.victoryPoints.empty() ||
        std::ranges::none_of(game.listOfPlayers, isAtTruce))
        return false;
    // Where major towns exist, only those marked as primary count; otherwise all owned towns do. A
    // town without an owner never stands in the way. If the player holds one counting town and the
    // faction two, a fourth held by an outsider makes the answer false.
    const bool areMajorOnes = towns.majorVPsAmount > 0;
    return std::ranges::all_of(towns.victoryPoints, [&](const Tile* town) {
        const Player* owner = town->ownerPlayer;
        const bool counts = owner && (town->PrimaryObjective || !areMajorOnes);
        return !counts || owner == &player || owner->Faction == faction;
    });
}

// The price starts from what both nations earn, income and towns together. With 100 for the player
// and 200 for the invitee, a natural ally costs 150, a nation of neutral ideology 600 and any
// other 900, or 1200 in the tutorial. If the player has an enemy that the invitee doesn't share,
// these become 600, 100 + 6 * 200 = 1300 and 100 + 11 * 200 = 2300. The tutorial skips that
// surcharge.
int64_t InvitationCost(const Player& player, const Player& invitee, bool isTutorial) {
    int64_t ofPlayer = int64_t(player.BonusIncome) + player.FixedIncome;
    int64_t ofInvitee = int64_t(invitee.BonusIncome) + invitee.FixedIncome;
    for (const Tile* town : Towns::now().victoryPoints) {
        if (town->OwnerName == player.Name) {
            ofPlayer += town->MoneyProductionPerTurn;
        } else if (town->OwnerName == invitee.Name) {
            ofInvitee += town->MoneyProductionPerTurn;
        }
    }
    const int64_t sum = ofPlayer + ofInvitee;
    const bool isNatural = player.IsNaturalAllyOf(invitee);
    const bool isNeutral = invitee.Ideology == "Neutral";
    if (!isTutorial && HasEnemyThatIsNoneOf(player, invitee)) {
        if (isNatural) return sum * 2;
        return ofPlayer + ofInvitee * (isNeutral ? 6 : 11);
    }
    if (isNatural) return sum / 2;
    if (isNeutral) return sum * 2;
    return sum * (isTutorial ? 4 : 3);
}

}  // namespace

// A neutral nation pays its base income once, whatever its wars. Others start at factor 3 to
// become neutral or 5 for another faction, and each enemy still on the map adds one. With a base
// income of 200 and two such enemies, neutrality costs 5 * 200 = 1000.
int32_t GetFactionChangeCost(const Player& player, Symbol targetFaction) {
    if (player.Faction == Player::DEFAULT_FACTION) return player.baseIncome;
    int64_t factor = targetFaction == Player::DEFAULT_FACTION ? 3 : 5;
    const GameData& game = GameData::Instance();
    if (player.PlayersAtWar && game.map) {
        for (const Symbol name : *player.PlayersAtWar) {
            const Player* enemy = game.TryFindPlayerByName(name);
            if (enemy && game.map->IsPlayerOnTheMap(enemy)) ++factor;
        }
    }
    return Saturate<int32_t>(player.baseIncome * factor);
}

// Good diplomats take three tenths off: 900 becomes 900 - 270 = 630. Without a map the cost is 0,
// since the tutorial flag is read from it.
int32_t GetAllianceInvitationCost(const Player& player, const Player& invitee) {
    const Map* map = GameData::Instance().map.get();
    if (!map) return 0;
    const auto cost = Saturate<int32_t>(InvitationCost(player, invitee, map->IsTutorial));
    if (!player.HasPolicy(Policies::Type::Good_diplomats)) return cost;
    return cost - Truncate<int32_t>(float(cost) * 0.3f);
}

Terms AskInvitation(const Player& player, const Player& invited) {
    if (player.Faction == Player::DEFAULT_FACTION)
        return {0, Translate("error-invite to alliance while neutral")};
    // The invited nation is the one examined: its truce with a member of the player's faction is
    // what could turn joining into a victory.
    if (WouldWinByPeace(invited, player.Faction)) return {0, Translate("error-invite alliance")};
    // A person is asked for free, so neither funds nor defeat are checked on this path; only a
    // repeated invitation is refused.
    if (IsPersons(invited)) {
        if (HasInvited(player, invited)) return {0, Translate("info-alliance proposition already sent")};
        return {};
    }
    // This looks at the country, not at the faction. A nation that merely belongs to no faction
    // can still be invited.
    if (invited.Country == Player::DEFAULT_FACTION) return {0, Translate("error-invite alliance")};
    if (invited.IsDefeated()) return {0, Translate("error-invite alliance vanquished")};
    return AtPrice(player, GetAllianceInvitationCost(player, invited), "error-not enough funds invite");
}

Terms InviteToFaction(Player& player, Player& invited) {
    const Terms terms = AskInvitation(player, invited);
    if (terms.areRefused()) return terms;
    // For a person nothing changes yet; the faction changes in AcceptInvitation.
    if (IsPersons(invited)) {
        Tell(invited, player, NotificationTypes::ALLIANCE_INVITATION);
        return terms;
    }
    Pay(player, invited, terms.price);
    ChangeFactionWithNews(invited, player.Faction);
    Peers::Tell(Calls::AllianceMade{invited.Name, player.Name});
    if (!player.IsComputer) TellOthersOfAlliance(invited, player);
    ShowNewRelations(false);
    return terms;
}

// The answer may come long after the question, so what could have changed is tested again. No
// money moves, because the invitation to a person had no price.
Terms AcceptInvitation(Player& invited, const Player& inviter) {
    if (invited.Faction == inviter.Faction) return {0, Translate("info-already in alliance")};
    // The inviter may have become neutral since the invitation: to join would end all wars for nothing.
    if (inviter.Faction == Player::DEFAULT_FACTION || WouldWinByPeace(invited, inviter.Faction))
        return {0, Translate("error-invite alliance")};
    ChangeFactionWithNews(invited, inviter.Faction);
    Peers::Tell(Calls::AllianceMade{invited.Name, inviter.Name});
    TellOthersOfAlliance(invited, inviter);
    Tell(inviter, invited, NotificationTypes::ALLIANCE_PROPOSITION_ACCEPTED,
         invited.Country.text() + " accepted your alliance proposition.");
    ShowNewRelations(false);
    return {};
}

// The notification does double duty: NeedsNoAnswer finds it, with owner and sender swapped, and
// takes the invitation as answered.
void RejectInvitation(const Player& invited, const Player& inviter) {
    Tell(inviter, invited, NotificationTypes::ALLIANCE_PROPOSITION_REJECTED,
         invited.Country.text() + " rejected your alliance proposition.");
}

bool NeedsNoAnswer(const Notification& invitation) {
    const GameData& game = GameData::Instance();
    const Player* const invited = game.TryFindPlayerByName(invitation.OwnerName);
    const Player* const inviter = game.TryFindPlayerByName(invitation.SenderName);
    // An inviter who is no longer found counts like one who has become neutral.
    if (!inviter || inviter->Faction == Player::DEFAULT_FACTION) return true;
    if (invited && invited->Faction == inviter->Faction) return true;
    return std::ranges::any_of(game.map->Notifications, [&](const auto& one) {
        return one->Type == NotificationTypes::ALLIANCE_PROPOSITION_REJECTED &&
               one->SenderName == invitation.OwnerName && one->OwnerName == invitation.SenderName;
    });
}

void ExpelFromFaction(Player& player, Player& ally) {
    for (const std::shared_ptr<Player>& one : NationsNow()) {
        // Alliances with the player's friends are undone one by one, before the faction changes.
        if (one.get() != &ally && one->IsAlliedWith(&player)) RemoveAllianceWith(ally, *one);
    }
    // The expelled nation gets its own country as its faction. It stands alone but isn't neutral.
    ChangeFactionWithNews(ally, ally.Country, false);
    ShowNewRelations(false);
}

// Nothing is changed; the answer comes from present factions and wars. If the faction consists of
// B and C, and B fights D, the allies are B and C and the enemy is D. A war that only the player
// fights doesn't appear.
Alignment ForecastFaction(const Player& player, Symbol faction) {
    const auto players = NationsNow();
    const auto isAlly = [&](const Player& one) { return one.Name != player.Name && one.Faction == faction; };
    Alignment alignment;
    for (const std::shared_ptr<Player>& one : players) {
        if (one->Name == player.Name) continue;
        const bool isEnemy = std::any_of(players.begin(), players.end(), [&](const auto& ally) {
            return isAlly(*ally) && ally->IsAtWarWith(one.get());
        });
        // Membership is tested first, so a member at war with another member is still listed as an
        // ally.
        if (isAlly(*one)) {
            alignment.allies.push_back(one.get());
        } else if (isEnemy) {
            alignment.enemies.push_back(one.get());
        }
    }
    return alignment;
}

Terms AskFactionChange(const Player& player, Symbol faction) {
    if (faction.text().trimmed().isEmpty() || faction == player.Faction) {
        return {0, Translate("error-empty faction")};
    }
    // The way from one faction to another leads through neutrality, in two separate changes.
    if (!IsNeutral(player.Faction) && !IsNeutral(faction)) return {0, Translate("error-need to be neutral")};
    // By leaving its wars even a nation that is losing could win: towns that a neutral nation keeps are lost
    // to those who had to hold them.
    const bool endsWars = player.IsAtWar() && ForecastFaction(player, faction).enemies.empty();
    if (endsWars && OutcomeDuringTruce(player) != GameOutcomes::NONE)
        return {0, Translate("error-truce outlasts war")};
    if (WouldWinByPeace(player, faction)) return {0, Translate("error-invite alliance")};
    // A negative base income would give a negative price, which RemoveMoney should not receive, so
    // the price stops at 0. A nation in debt is refused even then.
    const int32_t price = std::max(GetFactionChangeCost(player, faction), 0);
    if (player.MoneyAmount >= price) return {price, {}};
    // The price comes along with this refusal, so that it can still be shown.
    return {price, Translate("info-going to war not enough funds 2")};
}

Terms BuyFactionChange(Player& player, Symbol faction) {
    const Terms terms = AskFactionChange(player, faction);
    if (terms.areRefused()) return terms;
    RemoveMoney(player, terms.price);
    // The enemies are collected before the faction changes, since that ends the wars by which they
    // are found. The list is a local copy, so erasing from it leaves the game's nations alone.
    auto enemies = NationsNow();
    std::erase_if(enemies, [&](const auto& one) { return !one->IsAtWarWith(&player); });
    // Division drops the remainder: of 1000 for three enemies each gets 333, and the last 1 is
    // paid but reaches nobody. A share of 0 skips payments and their notifications, yet the truces
    // below are still made.
    const int32_t share = enemies.empty() ? 0 : terms.price / int32_t(enemies.size());
    for (const std::shared_ptr<Player>& enemy : enemies) {
        if (share == 0) break;
        AddMoney(*enemy, share);
        Tell(*enemy, player, NotificationTypes::MONEY_TRANSFER_NEUTRALITY, {}, share);
    }
    ChangeFactionWithNews(player, faction);
    for (const std::shared_ptr<Player>& enemy : enemies) {  // a paid enemy keeps the peace for a while
        // The new faction may have brought the same nation back as an enemy, or made it an ally.
        // Neither gets a truce.
        if (!player.IsAtWarWith(enemy.get()) && !player.IsAlliedWith(enemy.get()))
            AddTruceWith(player, *enemy);
    }
    ShowNewRelations(true);
    return terms;
}

// Returns the key, not the translated text, because factions are compared by key. Case is evened
// out first, so "aXIS" becomes "Axis". The first matching row wins, and a word that fits no great
// faction comes back as a faction name of its own. Blank input gives an empty symbol, which
// AskFactionChange refuses.
Symbol FindFactionByWord(const QString& typed) {
    const QString word = typed.trimmed();
    const QString name = word.left(1).toUpper() + word.mid(1).toLower();
    if (name.isEmpty()) return {};
    int row = 0;
    for (const auto& [key, text] : LocalizationManager::activeLocale.keyValuePairs) {
        if (++row > 100) break;  // the factions stand at the beginning of each table
        const bool isGreat = key == "Axis" || key == "Allies" || key == "Communists" || key == "Neutral";
        if (isGreat && text.toLower().contains(name.toLower())) return key;
    }
    return name;
}

Terms AskGift(const Player& giver, int32_t amount) {
    // The lower bound of 1 refuses a giver without money even when the amount is 0 or negative.
    // The last line is therefore reached only by a giver who has something but named no positive
    // amount.
    if (giver.MoneyAmount < std::max(amount, 1))
        return {amount, Translate("error-diplomacy not enough funds")};
    if (amount > 0) return {amount, {}};
    return {0, Translate("refusal.gift").replace("{0}", QString::number(giver.MoneyAmount))};
}

Terms GiveMoney(Player& giver, Player& receiver, int32_t amount) {
    const Terms terms = AskGift(giver, amount);
    if (terms.areRefused()) return terms;
    Tell(receiver, giver, NotificationTypes::MONEY_TRANSFER, {}, amount);
    Pay(giver, receiver, amount);
    return terms;
}
