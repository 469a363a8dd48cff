// What the shipped scenarios tell.
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "folders.h"
#include "i18n/locales.h"

#include <QDirIterator>

#include <gtest/gtest.h>

namespace {

// All that the leader of the nation which begins may read, and how the battle begins and ends for others
QStringList StoryOf(const GameData& game) {
    const Map& map = *game.map;
    // One player must be marked as playing first, as the iterator is followed without a check for
    // the end.
    const Player& leader =
        **std::ranges::find_if(game.listOfPlayers, [](const auto& player) { return player->IsPlayingFirst; });
    QStringList story;
    // A text of the leader's own takes the place of the one that the map has for all.
    for (const auto& [own, common] : {std::pair(leader.ScenarioDescription, map.ScenarioDescription),
                                      std::pair(leader.ScenarioVictoryText, map.ScenarioVictoryText),
                                      std::pair(leader.ScenarioDefeatText, map.ScenarioDefeatText)}) {
        story << (own.isEmpty() ? common : own);
    }
    for (const auto& player : game.listOfPlayers) {
        // In a campaign only the leader's texts count; elsewhere the texts of all players are
        // added, and the leader's may stand in the list twice without harm to a lookup.
        if (map.IsCampaign) continue;
        for (const QString& own :
             {player->ScenarioDescription, player->ScenarioVictoryText, player->ScenarioDefeatText}) {
            if (!own.isEmpty()) story << own;
        }
    }
    for (const auto& event : map.Events) {
        for (const auto& action : event->EventActions) {
            const Symbol reader = action->TargetPlayerName1;
            // A message without a target is for everybody, so the leader reads it too.
            const bool isRead = reader.isEmpty() || reader == leader.Name;
            if (action->Type == ActionTypes::SHOW_MESSAGE && isRead) story << action->MessageText;
        }
    }
    return story;
}

}  // namespace

// The texts of a scenario are the keys of their translations.
TEST(Stories, OfFirstBattlesAreTranslated) {
    const Locale_EN english;
    int battles = 0;
    for (QDirIterator files(CONTENT_FOLDER, {"*.sav"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString file = files.next();
        const auto note = FileNote::Read(file);
        // Files without a note or with no first battle are left out before the whole game is read.
        if (!note || note->firstBattle == 0) continue;
        ++battles;
        for (const QString& text : StoryOf(*Utils::ReadGame(file))) {
            EXPECT_TRUE(english.keyValuePairs.contains(text))
                << file.toStdString() << ": " << text.toStdString();
        }
    }
    // If no file were chosen, the loop would check nothing and the test would pass, so at least
    // one battle is demanded.
    EXPECT_GT(battles, 0);
}
