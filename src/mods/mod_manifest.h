// "Manifest.json" at the top of a mod's folder: what its author says of it. The game only shows it.
#pragma once

#include <QString>

#include <optional>

struct ModManifest {
    static constexpr const char* FILENAME = "Manifest.json";

    ModManifest() = default;
    explicit ModManifest(const QString& modName);  // of a new mod, by the player

    QByteArray ToJson() const;
    // Members that the text lacks keep their defaults; none when it is no JSON.
    static std::optional<ModManifest> FromJson(QByteArray text);

    QString modName = "None";
    QString modVersion = "None";
    QString modAuthor = "None";
    QString supportedGameVersion = "Unknown";
    QString dependencies = "None";
    QString modDescription = "None";
};
