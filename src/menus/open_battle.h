// The way from the menus into a battle, for all lists of games.
#pragma once

#include <QFileInfo>

#include <functional>
#include <memory>
#include <vector>

struct GameData;
struct Player;

// Reads a saved game and opens its battle. When that fails it tells why, and the present game stays as it is.
// The player may have ended a turn of the online service at another device, so that is asked first. Where it
// has ended, `otherwise` happens, or the battle opens and tells so.
void OpenSave(const QFileInfo& save, std::function<void()> otherwise = {});

// Whether people of several sides play at this device, who mustn't see each other's map.
bool MustTakeTurns(const std::vector<std::shared_ptr<Player>>& nations, bool isFreeForAll);

// A scenario as a single game. Like the other ways below, it may change what it is given.
struct StandaloneOptions {
    bool isFreeForAll = false;
    bool locksRules = false;
    bool isHotSeat = false;
};
void StartStandalone(std::shared_ptr<GameData> game, const StandaloneOptions& options);
// A game that has just been made: `exchange` puts it in the place of the running one.
void StartNewScenario(std::function<void()> exchange);
// A scenario as the first of a campaign, in which the player leads that country.
void StartCampaign(std::shared_ptr<GameData> game, const QString& country);
// For new players: a person plays its first nation, and nothing of the player's last choices counts there.
void OpenFirstBattle(const QFileInfo& scenario);
