// Loads the mods that the player has switched on, lays what they change over the catalogues, and tells which
// content a game was played with. What is loaded outlives the main menu, in ModBase::activeMods and
// ModContent.
//
//     ModsManager::SelectMod("Bohemia");
//     if (ModBase* mod = ModsManager::selectedMod()) mod->CustomUnits.ListOfCustomUnits.push_back(unit);
//     ModsManager::SaveUnitsAllMods();
#pragma once

#include "core/content/mod_base.h"
#include "host/component.h"
#include "host/controls/controls.h"

class ContentLoad;

// Shown while files of mods are read.
class ContentLoadingWindow : public Component {
    Q_OBJECT
    CONTROL(Label, modBeingLoaded)
    CONTROL(Label, fileBeingLoaded)
    CONTROL(Slider, progress)

  public:
    void Follow(const ContentLoad& load);
};

class ModsManager : public Component {
    Q_OBJECT

  public:
    static constexpr int MAX_DISPLAYED_CSV_ERRORS = 15;
    static constexpr int MODDED_UNITS_SIZE = 256;  // widths of pictures: units at medium quality,
    static constexpr int MODDED_TILES_SIZE = 512;  // tiles at high quality,
    static constexpr int MODDED_HEROES_SIZE = 512;

    static inline Handle<ModsManager> instance;  // of the main menu that is open

    void LoadAllMods(std::function<void()> onSuccess = {});  // anew, over several frames
    static void LoadAtOnce();                                // the same without a menu
    static bool IsLoading() { return instance && instance->loading_.IsRunning(); }
    // What went wrong with a mod when it was last loaded, in English; a line each.
    static QStringList ProblemsOf(const QString& modName) { return problems_.value(modName); }
    // All records of mods and of the catalogues have been replaced: look them up again by name.
    static inline Listeners<> onLoaded;

    // The mod that a content editor writes to, or none. Ask anew each time: a reload replaces the record.
    static ModBase* selectedMod();
    static void SelectMod(const QString& name);  // an empty or unknown one selects none
    static ModBase* FindModByName(const QString& name);

    // The catalogues as shipped, with the changes of all active mods. Their records are new ones afterwards.
    // A failure is thrown and changes nothing.
    static void ApplyModdedUnitsChanges();
    static void ApplyModdedTilesChanges();
    static void ApplyModifiedBaseTile(Tile& baseGameTile, const Tile& changedTile);
    static std::vector<std::shared_ptr<Unit>> GetModdedUnitsChanges();
    static std::vector<std::shared_ptr<Tile>> GetModdedTilesChanges();
    static std::vector<Symbol> GetModdedCountries(bool isSorted);

    // Writes the stores of all active mods into their folders. A failure is thrown after the others were
    // written.
    static void SaveUnitsAllMods();
    static void SaveTilesAllMods();
    static void SaveCountriesAllMods();
    static void SaveHeroesAllMods();

    // Call it when an editor changes content: that is in force at once, before a mod keeps it and even when
    // none does.
    static void NoteEdit() { isEdited_ = true; }
    static void DropUnkeptChanges();  // for a game by rules that the other players have too

    // Signatures: a mod's name, the separator and the hash of its content, for each mod that changes rules.
    static constexpr QChar SIGNATURE_SEPARATOR = '#';
    static std::vector<QString> GetGameplayModSignatures();
    static QString GetSignatureHash(const QString& signature);
    static QString GetSignatureModName(const QString& signature);
    // Names of the mods that differ between this game and the other.
    static std::vector<QString> FindModSignatureMismatches(const std::vector<QString>& remoteSignatures);

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;

  private:
    Routine CR_LoadContent(std::function<void()> onSuccess);

    Handle<ContentLoadingWindow> loadingContent_window_;
    RunningRoutine loading_;
    static void LoadThese(const std::vector<QString>& names);

    static inline QString selectedMod_;
    static inline bool isEdited_ = false;  // since the last load
    static inline QHash<QString, QStringList> problems_;
    static inline std::optional<int>
        loadedQuality_;  // of the pictures; none before the first load is through
};
