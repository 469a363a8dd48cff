// Every option of the player, kept in one file.
#pragma once

#include "base/date.h"
#include "base/grid.h"
#include "base/ordered.h"
#include "core/settings/rules.h"
#include "i18n/game_languages.h"

#include <QByteArray>
#include <QString>
#include <QUuid>

#include <cstdint>
#include <memory>
#include <vector>

class RecordType;
class ModPropertyBag;
struct ScenarioGeneratorData;
enum class KeyCode : int32_t;

// Options, key bindings, account data, and the rules by which the player likes to play. The rules in force
// are Rules::now().
struct PlayerSettings {
    static const RecordType& record();
    static PlayerSettings& Instance();  // all empty until they are loaded or reset

    static QString filePath();
    static void Load();  // or the defaults, when there is no usable file; then applies them to the device
    static void Save();  // a failure is thrown and leaves the old file whole
    // The password is never kept; its member is there for older files.
    void OnSerializing() { Password = ""; }
    static void Reset();  // to the defaults, in memory; keeps the account, active mods and won scenarios

    void SetLanguage(GameLanguages gameLanguage);  // saved, and shown at once
    int32_t GetNextAutosaveNumber();               // takes the next slot
    static QString GetLocalizedDifficulty(int32_t difficultyValue);

    // Keys, by the name of their member, such as "EndTurn"; KeyCode::None for an action without one.
    KeyCode GetKey(const QString& action) const;
    void SetKey(const QString& action, KeyCode key);
    bool HasActionOn(KeyCode key) const;

    void CheckNeedRefreshChatMentions();  // forgets chat mentions after three days
    void ClearCredentials();
    ModPropertyBag& ModDataBag();

    Rules ownRules;

    QString GameVersion;              // the program's version text as of the last successful load of the file
    GameLanguages Language{};         // the interface language
    float UnitVolume = 0;             // volume of unit movement and attack sounds
    float WeatherVolume = 0;          // volume of weather sounds
    float MusicVolume = 0;            // volume of the music, also of the main menu's background video
    float UIVolume = 0;               // volume of interface sounds
    float UnitSize = 0;               // scale factor of unit counters on the map and in the map editor
    bool UnitsAlwaysBlink = false;    // units with actions left stay highlighted at any zoom
    bool InvertedMouseSroll = false;  // the scroll wheel zooms the other way
    int32_t VsyncValue = 0;           // vertical synchronisation
    int32_t MaxFramerate = 0;         // target frame rate
    int32_t AutosavesAmount = 0;      // number of autosave slots
    int32_t AutosavesCurrent = 0;     // the slot used by the last autosave, 0 before the first
    // an autosave is written when the round count is a multiple of this value
    int32_t AutosavesFrequency = 0;
    // the camera follows the moves of computer players (and, in real-time play, the computer units of
    // other players)
    bool FollowAIMoves = false;
    bool MoveCameraWithMouseOnEdge = false;  // the camera moves when the pointer is at a screen edge
    // tooltips appear on hover (tooltips forced on by their element always appear)
    bool ShowTooltips = false;
    bool ShowInfoTile = false;  // hovering a tile shows its details panel
    // computer actions that the human can see are followed by longer pauses (for example 2 seconds
    // after an attack instead of 1.5)
    bool IsAISlowMode = false;
    bool IsQuickMovement = false;     // units jump to their destination without the movement animation
    bool ShowClouds = false;          // clouds are drawn over the map
    bool Fullscreen = false;          // exclusive full screen
    bool IsWeatherParticles = false;  // rain and snow particles are drawn in bad weather
    bool ShowBorders = false;         // country borders are drawn
    bool BlinkInactiveUnits = false;  // the human's units that still have actions are highlighted
    bool ColorBlindMode = false;  // colour-blind colours for damage numbers and the ranged-attack tile marks
    bool PublicChatOFF = false;
    bool FastAllies = false;                  // computer players allied with the human play at full speed
    bool HideBattlePreview = false;           // no predicted-damage panel when hovering a target
    bool DisableVanillaSoundtracks = false;   // the built-in music tracks are left out
    bool DisplayUnitsLevelOnCounter = false;  // a unit's level above 1 is shown on its counter
    float UIScale = 0;                        // scale factor of every interface canvas
    float ZoomFactor = 0;                     // zoom speed
    Grid<int32_t> Resolution;                 // cell (0,0) is the width and cell (1,0) the height in pixels
    int32_t ModsImageQuality = 0;             // size of mods' images when loaded
    bool MoveCameraToMousePosWhenZooming = false;  // zooming moves the camera towards the pointer
    bool MoreContrastSelectedUnit = false;         // a stronger marker for the selected unit
    bool AutomaticallyHidePopups = false;          // message boxes close by themselves after their time
    bool Quick2RespondOption = false;              // realistic unit naming
    bool UnitSuffix = false;           // a unit's name carries its creation number within its category
    bool HideUnitsStats = false;       // no statistics on unit counters
    bool UnitIsDoneIndicator = false;  // a counter shows when its unit has no action left
    // the camera is dragged with the first mouse button instead of the middle one
    bool MoveCameraWithLeftClick = false;
    bool FastAI = false;                      // all computer players play at full speed
    bool ShowUnitsNumbersOnCounters = false;  // unit numbers stay on counters even when statistics are hidden
    bool HideVisualCueCoreUnits = false;      // no core-unit mark on the counters of campaign core units
    bool InstantSeasonChange = false;  // seasons change on all tiles at once, without the animated transition
    bool CensoredGermany = false;   // offensive symbols on political units are replaced by censored pictures
    bool ShowUnitMovePath = false;  // hovering a tile shows the path the selected unit would take
    bool UseNATObyDefault = false;  // the battle starts with NATO-style counters
    bool HideEnemyHP = false;  // the hit points of units that are not allied with the human player are hidden
    bool AutosaveOnFocusLost = false;  // offered by the settings screen
    bool ShuffleMusics = false;        // the next music track is picked at random instead of in list order
    bool SkipEndTurnSummary = false;   // the last-turn summary is not shown at the start of a turn
    bool ShowShipNames = false;        // ship names are shown on counters
    bool IsMovementInertia = false;    // units move with eased speed instead of linearly
    bool BattleAnimations = false;     // short animations are played during engagements
    QString CameraBackgroundColor;  // colour of the map background as an HTML colour text in hexadecimal form
    QString ChatChannel;            // name of the public chat channel (a language)
    QString DefaultServerRegion;    // region of the real-time networking service
    // the scenario generator panel's last settings
    std::shared_ptr<::ScenarioGeneratorData> ScenarioGeneratorData;
    QUuid UserId;
    QString Username;
    QString Email;
    QString Password;
    QByteArray AvatarData;
    KeyCode MoveCameraUp{};
    KeyCode MoveCameraDown{};
    KeyCode MoveCameraLeft{};
    KeyCode MoveCameraRight{};
    KeyCode ZoomInCamera{};
    KeyCode ZoomOutCamera{};
    KeyCode MoveOverlayUp{};
    KeyCode MoveOverlayDown{};
    KeyCode MoveOverlayLeft{};
    KeyCode MoveOverlayRight{};
    KeyCode ScaleOverlayUp{};
    KeyCode ScaleOverlayDown{};
    KeyCode IncreaseOverlayOpacity{};
    KeyCode DecreaseOverlayOpacity{};
    KeyCode NextUnit{};
    KeyCode PreviousUnit{};
    KeyCode NextUnitAir{};
    KeyCode NextUnitNaval{};
    KeyCode NextUnitGround{};
    KeyCode FocusOnSelectedUnit{};
    KeyCode SwitchNATOGraphics{};
    KeyCode ShowBuilding{};
    KeyCode Quicksave{};
    KeyCode Quickload{};
    KeyCode ManageMinimap{};
    KeyCode ShowHideGroundAirUnit{};
    KeyCode ChangeParatroopersState{};
    KeyCode ChangeSubmarineState{};
    KeyCode SetDefensive{};
    KeyCode SetUnitAsGoal{};
    KeyCode MoveUnit{};
    KeyCode AttackUnit{};
    KeyCode ShowUnitHistory{};
    KeyCode EyedropperTile{};
    KeyCode HideAllUnits{};
    KeyCode PutUnitToSleep{};
    KeyCode ResupplyManpower{};
    KeyCode ResupplyAmmo{};
    KeyCode ResupplyFuel{};
    KeyCode ResupplyAmmoAndFuel{};
    KeyCode Disband{};
    KeyCode SkipUnit{};
    KeyCode UnselectUnit{};
    KeyCode Waypoints{};
    KeyCode Disengage{};
    KeyCode Undo{};
    KeyCode EndTurn{};
    KeyCode Objectives{};
    KeyCode ToggleOverlay{};
    KeyCode ToggleOrderOfBattle{};
    KeyCode PauseGame{};
    KeyCode JumpLeftSideMap{};
    KeyCode JumpRightSideMap{};
    KeyCode JumpUpSideMap{};
    KeyCode JumpDownSideMap{};
    KeyCode TogglePoliticalMap{};
    KeyCode ShowHideUI{};
    KeyCode SelectPen{};
    KeyCode SelectEraser{};
    KeyCode ToggleAISpeed{};
    KeyCode TimeSpeedUp{};
    KeyCode TimeSlowDown{};
    KeyCode ToggleSuppliesMap{};
    std::vector<QString> ActiveMods;  // names of the active mods in load order
    std::vector<QString> Friends;     // user names marked as friends in the chat
    // for each scenario file name, the sides with which the human won it
    OrderedMap<QString, QString> CompletedScenarioz;
    ::Date LastChatMentionTime;  // reference time for forgetting ChatMentions
    // texts of chat messages that mentioned the user and were already signalled, so that they are not
    // signalled again
    OrderedSet<QString> ChatMentions;
    // the settings' property bag, created empty by ModDataBag on first use
    std::shared_ptr<ModPropertyBag> _modDataBag;
};
