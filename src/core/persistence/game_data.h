// The one game being played, edited or generated.
#pragma once

#include "core/settings/game_settings.h"

#include <QString>
#include <QUuid>

#include <cstdint>
#include <memory>
#include <vector>

class RecordType;
class ModPropertyBag;
struct Map;
struct Player;

// The root of every save: the map, the players in turn order and the rules of the session.
struct GameData {
    static const RecordType& record();

    bool isPBEM = false;       // the game is an asynchronous game of the maker's web service
    QUuid sessionID;           // identifier of the web service's game session of an asynchronous game
    std::shared_ptr<Map> map;  // the scenario
    std::vector<std::shared_ptr<Player>> listOfPlayers;  // the players in turn order
    GameSettings gameSettings;                           // the rule snapshot stored with the game
    std::vector<QString> messages;  // chat lines of an asynchronous game, each the user name, "
    int32_t tutorialStep = 0;       // index of the tutorial's current step
    bool offlinePBEM = false;       // a hot-seat game
    // iron-man mode is on (set by the screens that start or load a game from IsIronManModeON, cleared
    // by a rule violation)
    bool ironManMode = false;
    bool endOfTurnPanelOpen = false;       // the hot-seat hand-over panel is shown
    bool gameFinishedButContinue = false;  // the scenario has ended and the player chose to play on
    // a player was switched between human and computer control during this game
    bool violatedIronmanRule = false;
    // the game's property bag, created on first use through ModDataBag
    std::shared_ptr<ModPropertyBag> _modDataBag;
    std::vector<QString> modSignatures;  // the gameplay-mod signatures active when the game was last written
    bool isFromMapEditor = false;        // the game was started from the map editor's playtest
};
