// A mod that is loaded: what its folder holds, and how its tables and its signature are read.
#pragma once

#include "core/content/mod_base.h"
#include "core/csv/csv_tables.h"

struct Mod;

// Code that a mod could bring. None does: nothing in a mod's folder is ever run.
struct GameModification {
    explicit GameModification(::Mod& mod) : mod(&mod) {}
    virtual ~GameModification() = default;
    virtual void OnModInitialization(::Mod& mod) = 0;
    virtual void OnModUnloaded() = 0;
    void Log(const QString& text, ::Log::Level level) const;

    ::Mod* mod;
};

struct Mod : ModBase {
    static constexpr int CONTENT_SIGNATURE_BYTES = 8;
    using Earlier = std::vector<std::shared_ptr<ModBase>>;  // mods, in load order

    Mod(const QString& name, const QString& installLocation);

    bool HasGameplayImpact() const override;

    // Reads a table. A row of it changes the shipped record of its name, or else every record of that name
    // that this mod and the earlier ones added; for an unknown name it adds one.
    void LoadCSVFile(CSVTableKind kind, const QString& text, const QString& sourceName,
                     const Earlier& earlier, QStringList& errors);
    // Which kinds both tables and the editors' files hold.
    std::vector<CSVTableKind> GetCSVKindsAlsoDefinedInBinaryFiles() const;

    void ComputeContentSignature();  // throws a FileError when a file can't be read
    // Likewise, but a failure only goes to the log: such a mod has no signature.
    void Sign();
    void LoadAssemblies();
    void UnloadMod();

    std::vector<std::unique_ptr<GameModification>> GameModifications;
};
