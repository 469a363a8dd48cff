/*
 * Finds out which nations a change of relations concerns and sends them the news. TellAll is the
 * common way out, to people here and to peers, while TellRelation stays local to this game.
 * ChangeOfWars works by comparison: it notes the enemies before a change, and its Tell sets them
 * against the wars that exist afterwards.
 */
#include "battle/diplomacy/relation_news.h"

#include "battle/events/unread_messages.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"

namespace {

using Nations = std::vector<const Player*>;

}  // namespace

void TellRelation(const Player& player, const Player& other, const char* text) {
    TellNews(player.FamiliarName(), other.FamiliarName(), text, {&player, &other});
}

void TellAll(Symbol country, Symbol other, const QString& news, const Nations& concerned) {
    TellNews(country, other, news, concerned);
    Peers::Tell(Calls::ShowRelationshipWindow{country, other, news});
}

// The makers are included themselves. If A makes peace with B while C still fights B, all three
// are returned.
Nations ConcernedByPeace(const Nations& makers) {
    Nations concerned;
    for (const std::shared_ptr<Player>& one : GameData::Instance().listOfPlayers) {
        const auto concerns = [&](const Player* maker) {
            return one.get() == maker || one->IsAtWarWith(maker);
        };
        if (std::ranges::any_of(makers, concerns)) concerned.push_back(one.get());
    }
    return concerned;
}

Nations ConcernedByAlliance(const Nations& allies) {
    Nations concerned;
    for (const std::shared_ptr<Player>& one : GameData::Instance().listOfPlayers) {
        const auto standsWith = [&](const Player* ally) {
            return one.get() == ally || one->IsAlliedWith(ally);
        };
        // Exactly one: a nation at war with both allies is left out, unless it is allied with one
        // of them.
        const auto enemies =
            std::ranges::count_if(allies, [&](const Player* ally) { return one->IsAtWarWith(ally); });
        if (enemies == 1 || std::ranges::any_of(allies, standsWith)) concerned.push_back(one.get());
    }
    return concerned;
}

// Only a reference to the player is kept, so the player must outlive this object.
ChangeOfWars::ChangeOfWars(const Player& player) : player_(player) {
    for (const std::shared_ptr<Player>& other : GameData::Instance().listOfPlayers) {
        if (player.IsAtWarWith(other.get())) enemies_.push_back(other.get());
    }
}

void ChangeOfWars::LeaveOut(const Player& enemy) {
    // Entered among the old enemies, the nation doesn't look new when Tell searches for wars that
    // have begun.
    enemies_.push_back(&enemy);
}

void ChangeOfWars::Tell() const {
    const auto tell = [this](bool areEnemies, const char* textOfOne, const char* textOfMany) {
        Nations concerned;
        for (const std::shared_ptr<Player>& other : GameData::Instance().listOfPlayers) {
            const bool wasEnemy = std::ranges::find(enemies_, other.get()) != enemies_.end();
            // News is a state that holds now and didn't before. Relations between two computer
            // players are passed over.
            const bool isNews = wasEnemy != areEnemies && player_.IsAtWarWith(other.get()) == areEnemies;
            if (isNews && !(player_.IsComputer && other->IsComputer)) concerned.push_back(other.get());
        }
        if (concerned.empty()) return;
        // False sorts before true, so people come before computer players, and major nations first
        // within each group.
        const auto rank = [](const Player* one) { return std::pair(one->IsComputer, !one->IsMajor()); };
        std::ranges::stable_sort(concerned, {}, rank);
        // A single nation gets a plain text and its own flag; several are listed by name under a
        // caption, without a second country.
        const bool isOne = concerned.size() == 1;
        std::vector<KeptWord> words = {{KeptWord::Caption, textOfMany}};
        for (const Player* one : concerned) words.emplace_back(KeptWord::Nation, one->FamiliarName());
        const QString news = isOne ? textOfOne : WriteWords(words);
        const Symbol flag = isOne ? concerned.front()->FamiliarName() : Symbol();
        // The player is added only after the names are written, so as to receive the news without
        // being listed in it.
        concerned.push_back(&player_);
        TellAll(player_.FamiliarName(), flag, news, areEnemies ? concerned : ConcernedByPeace(concerned));
    };
    tell(false, "relationship-made peace", "relationship-former enemies");
    tell(true, "relationship-war declaration", "relationship-new enemies");
}
