#include "battle/diplomacy/relation_news.h"

#include "battle/diplomacy/relations.h"
#include "battle/events/unread_messages.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"

namespace {

constexpr int kMostNamed = 5;

using Nations = std::vector<const Player*>;

QString ListNations(const QStringList& names) {
    const int others = int(names.size()) - kMostNamed;
    return others < 2 ? JoinAll(names)
                      : JoinAll(names.first(kMostNamed) << Counted("relationship-others", others));
}

}  // namespace

QString WriteNews(const char* key, const QStringList& names) {
    return (QStringList(key) + names).join('\n');
}

QString TranslateNews(const QString& news) {
    QStringList names = news.split('\n');
    const QString key = names.takeFirst(), words = LocalizationManager::Translate(key);
    if (names.isEmpty() || words == key) return words == key ? news : words;
    if (key == "relationship-joined faction")
        return words + LocalizationManager::GetLocalizedFaction(names.front());
    for (QString& name : names) name = LocalizationManager::GetLocalizedCountry(name);
    if (key == "notif-country change") return words + names.front();
    if (key == "relationship-capitulated") return names.front() + ' ' + words;
    if (key == "relationship-support 1")
        return words + names.front() + LocalizationManager::Translate("relationship-support 2");
    return Captioned(words, ListNations(names));
}

void TellRelation(const Player& player, const Player& other, const char* text) {
    TellRelationshipChange(player.FamiliarName(), other.FamiliarName(), text, {&player, &other});
}

void TellAll(Symbol country, Symbol other, const QString& news, const Nations& concerned) {
    TellRelationshipChange(country, other, news, concerned);
    Peers::Tell(Calls::ShowRelationshipWindow{country, other, news});
}

ChangeOfWars::ChangeOfWars(const Player& player) : player_(player) {
    for (const std::shared_ptr<Player>& other : NationsNow()) {
        if (player.IsAtWarWith(other.get())) enemies_.push_back(other.get());
    }
}

void ChangeOfWars::LeaveOut(const Player& enemy) {
    enemies_.push_back(&enemy);
}

void ChangeOfWars::Tell() const {
    const auto tell = [this](bool areEnemies, const char* textOfOne, const char* textOfMany) {
        Nations concerned;
        for (const std::shared_ptr<Player>& other : NationsNow()) {
            const bool wasEnemy = std::ranges::find(enemies_, other.get()) != enemies_.end();
            const bool isNews = wasEnemy != areEnemies && player_.IsAtWarWith(other.get()) == areEnemies;
            if (isNews && !(player_.IsComputer && other->IsComputer)) concerned.push_back(other.get());
        }
        if (concerned.empty()) return;
        const auto rank = [](const Player* one) { return std::pair(one->IsComputer, !one->IsMajor()); };
        std::ranges::stable_sort(concerned, {}, rank);
        const bool isOne = concerned.size() == 1;
        QStringList names;
        for (const Player* one : concerned) names << one->FamiliarName().text();
        const QString news = isOne ? textOfOne : WriteNews(textOfMany, names);
        const Symbol flag = isOne ? concerned.front()->FamiliarName() : Symbol();
        concerned.push_back(&player_);
        TellAll(player_.FamiliarName(), flag, news, concerned);
    };
    tell(false, "relationship-made peace", "relationship-former enemies");
    tell(true, "relationship-war declaration", "relationship-new enemies");
}
