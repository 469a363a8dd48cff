/*
 * Gives each computer player the level of the first entry that fits him. There is one difficulty
 * for the whole game, so Apply switches it whenever a turn passes to another player. A player
 * without a fitting entry leaves it as it stands.
 */
#include "levels.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "ports/turns.h"

#include <QStringList>

#include <stdexcept>

Levels::Levels(const QString& text) {
    static const QStringList kNames = {"easy", "normal", "hard", "hardcore"};
    for (const QString& one : text.split(',', Qt::SkipEmptyParts)) {
        const qsizetype level = kNames.indexOf(one.section('=', 1).trimmed());
        if (level < 0) throw std::runtime_error("no level: " + one.toStdString());
        // Levels count from 1, so "hard" at index 2 becomes 3, and 0 is left to mean none.
        levels_.emplace_back(one.section('=', 0, 0).trimmed(), int(level) + 1);
    }
}

int Levels::LevelOf(const Player& player) const {
    for (const auto& [side, level] : levels_) {
        if (side == "*" || side == player.Faction.text() || side == player.Country.text()) return level;
    }
    return 0;
}

void Levels::Apply() const {
    if (levels_.empty()) return;
    const auto take = [this](const Player& player) {
        if (const int level = LevelOf(player)) Rules::now().difficulty = level;
    };
    for (const auto& player : GameData::Instance().listOfPlayers) {
        take(*player);
        player->SetDefaultIncomeModifier();
    }
    // The handler hears only of later turns, so the current one is set here.
    take(*Turn::now().currPlayer);
    Turns::HasPassed.install([take](const Player&, const Player& player) { take(player); });
}
