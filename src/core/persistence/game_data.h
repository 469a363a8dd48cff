// The one game being played, edited or generated.
#pragma once

#include "base/symbol.h"
#include "core/opening.h"
#include "core/settings/game_settings.h"

#include <QFileInfo>
#include <QString>
#include <QUuid>

#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
class ModPropertyBag;
struct Event;
struct Leader;
struct Map;
struct Player;
struct UnreadMessage;

// Why a game doesn't count as played in iron-man mode.
enum class InvalidIronManReasons : int32_t {
    NONE = 0,
    FOW = 1,
    ZOC = 2,
    UPKEEP = 3,
    PRODUCTION_TAKES_TIME = 4,
    HISTORICAL_FOCUS = 5,
    REALISTIC_SUPPLIES = 6,
    INFINITE_AMMO_FUEL = 7,
    DIFFICULTY = 8,
    MODS = 9,
    SCENARIO_SETUP = 10,
    OFFICIAL_MAP = 11,
    WEATHER = 12,
    VIOLATED_RULE = 13
};

// The root of every save: the map, the players in turn order and the rules of the session.
struct GameData {
    static const RecordType& record();
    static constexpr const char* EXTENSION_NAME = ".sav";

    // The running game. It stays at its place for the life of the program; the functions below refill it.
    static GameData& Instance();
    void ResetData();
    static void ResetForScenarioCreation(std::vector<std::shared_ptr<Player>> players);
    // Takes over a game read from a file or received from a peer, and repairs what older ones lack. A game
    // that can't be played is refused with an error and leaves the running game as it was.
    void SetData(GameData&& game, Opening opening = Opening::New);
    void Repair();              // the same repairs, for a game that is only looked at so far
    const char* Fault() const;  // why the game can't be played, or null

    // Look-ups: the first match in turn order, or none.
    Player* TryFindPlayerByName(Symbol name) const;
    Player* TryFindPlayerByCountry(Symbol country) const;
    Player* TryFindLocalPlayer() const;
    // The nation that takes over what another leaves behind: the first of its allies, or none.
    Player* FindHeirOf(Symbol name) const;
    // A member of a friends' room leads the nation, or has led it.
    bool IsOfFriends(const Player& nation) const;
    ModPropertyBag& ModDataBag();

    // Files. Names are made safe and stay in their folder; a failure is logged and thrown, and leaves an
    // older file whole.
    void Save(const QFileInfo& file);
    void SaveData(const QString& fullPath);
    void SaveAsScenarioFile(const QString& fileName);  // Maps
    void SaveAsSaveFile(const QString& fileName);      // Saves, or Saves/Multiplayer for games with peers
    void SaveToCloud(const QString& fileName);         // Saves/Steam Cloud
    std::future<void> SaveDataAsync(const QString& fullPath);  // the game is read before it returns
    void Load(const QString& filePath);
    void OnSerializing();  // before the game is written anywhere

    // Iron-man mode
    bool IsIronManModeON(std::vector<InvalidIronManReasons>& reasonsAgainst) const;
    void SetIronManMode(bool value) { ironManMode = value; }

    // Rules. A locked game keeps those of the player who made it.
    void GenerateGameSettings(bool lockSaveFile);
    // Sets the rules when a battle begins: those of a locked or online game, or else the player's own,
    // without those that the scenario leaves out. Gives the rules that this has switched off.
    std::vector<LeftOutRule> ApplySessionRules() const;

    std::vector<QString> FindModSignatureMismatches() const;  // mods active on one side only
    bool HasUnknownNations() const;  // of countries that only a mod knows which isn't active

    bool isPBEM = false;       // a game by turns through the online service
    QUuid sessionID;           // identifier of the web service's game session of an asynchronous game
    std::shared_ptr<Map> map;  // the scenario
    std::vector<std::shared_ptr<Player>> listOfPlayers;  // the players in turn order
    GameSettings gameSettings;                           // the rule snapshot stored with the game
    std::vector<QString> messages;                       // the chat of an asynchronous game: "Mika: hello"
    int32_t tutorialStep = 0;                            // index of the tutorial's current step
    bool offlinePBEM = false;                            // a hot-seat game
    // iron-man mode is on (set by the screens that start or load a game from IsIronManModeON, cleared
    // by a rule violation)
    bool ironManMode = false;
    bool endOfTurnPanelOpen = false;       // the hot-seat hand-over panel is shown
    bool gameFinishedButContinue = false;  // the scenario has ended and the player chose to play on
    // a player was switched between human and computer control during this game
    bool violatedIronmanRule = false;
    // the game's property bag, created on first use through ModDataBag
    std::shared_ptr<ModPropertyBag> _modDataBag;
    // the gameplay-mod signatures active when the game was last written; none in games of before there were
    // any
    std::optional<std::vector<QString>> modSignatures;
    // News that players have still to read, in the order in which it came.
    std::vector<std::shared_ptr<UnreadMessage>> unreadMessages;
    // Members who have led nations of this war in rooms, in the order in which they first did (FindOwner).
    std::vector<std::shared_ptr<Leader>> leaders;
    // How far the war had come each time that friends went on with it (HowFar).
    std::vector<QString> evenings;
    QString roomPassword;            // the lock of all rooms of this war (LockOf); empty without a password
    QString roomDescription;         // of these rooms, too
    bool isFromMapEditor = false;    // the game was started from the map editor's playtest
    Opening opening = Opening::New;  // how its battle begins
    // Not stored in the game itself, but in the note behind it (FileNote)
    QString leftAs;      // the save that keeps it when the player leaves it, by its name
    QString openTurn;    // which turn of the online service is played here
    QString unsavedMap;  // while the map editor keeps unsaved work: on which map, by its name

  private:
    void Replace(GameData game);
};
