/*
 * Finds a saved game by path or by name, reads it, settles who is a person and who a computer, and
 * starts it as the running battle. OpenScenario works out the file and the players and hands them
 * to OpenGame, which first registers the change of the game's data and then loads the game's
 * scene.
 */
#include "open_scenario.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "host/assets.h"
#include "host/before_next_scene.h"
#include "host/host.h"
#include "host/scenes.h"

#include <QDirIterator>

#include <algorithm>
#include <stdexcept>

QString FindScenario(const QString& name) {
    if (QFileInfo(name).isFile()) return QFileInfo(name).absoluteFilePath();
    QStringList found;
    QDirIterator files(Assets::ContentFolder(), {name + ".sav"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) found << files.next();
    // max_element gives end() for an empty list, which must not be dereferenced.
    if (found.isEmpty()) throw std::runtime_error("there is no game " + name.toStdString());
    // "Standalone Scenarios" comes behind "Campaigns", whose battles may have the same name.
    return *std::max_element(found.begin(), found.end());
}

void LetComputersPlay(GameData& game) {
    for (const auto& player : game.listOfPlayers) player->IsComputer = true;
}

static void LetPersonPlay(GameData& game, const QString& nation) {
    for (const auto& player : game.listOfPlayers) {
        // Compared exactly, letter by letter. OpenScenario checks beforehand that the nation
        // exists, as otherwise everybody would become a computer here.
        player->IsComputer = player->Country != nation;
        player->IsPlayingFirst = !player->IsComputer;
    }
}

void OpenScenario(const QString& name, const QString& nation) {
    const auto game = Utils::ReadGame(FindScenario(name));
    if (nation.isEmpty()) return OpenGame(game, Opening::New);
    if (nation == kNobody) return OpenGame(game, Opening::New, LetComputersPlay);
    if (!game->TryFindPlayerByCountry(nation))
        throw std::runtime_error(name.toStdString() + " has no nation " + nation.toStdString());
    OpenGame(game, Opening::New, [nation](GameData& opened) { LetPersonPlay(opened, nation); });
}

void OpenGame(const std::shared_ptr<GameData>& game, Opening opening,
              const std::function<void(GameData&)>& prepare) {
    // Has to be registered before Load, which it is meant to precede. The copied pointer keeps the
    // game alive until then; its content is moved out, so the caller must not use the game
    // afterwards.
    Scenes::BeforeNext([=] {
        GameData& running = GameData::Instance();
        running.SetData(std::move(*game), opening);
        if (prepare) prepare(running);
    });
    Scenes::Load(Scene::Game);
    Host::Frame(0);
}
