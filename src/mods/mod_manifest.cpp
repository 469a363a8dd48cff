/*
 * Turns a manifest into JSON and back. Both directions go through kMembers, so a member added to
 * that table is written and read without further code, and one that is missing there is lost on
 * the way.
 */
#include "mods/mod_manifest.h"

#include "core/settings/player_settings.h"
#include "host/device.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

// In the order in which the file has them
constexpr std::pair<const char*, QString ModManifest::*> kMembers[] = {
    {"modName", &ModManifest::modName},
    {"modVersion", &ModManifest::modVersion},
    {"modAuthor", &ModManifest::modAuthor},
    {"supportedGameVersion", &ModManifest::supportedGameVersion},
    {"dependencies", &ModManifest::dependencies},
    {"modDescription", &ModManifest::modDescription},
};

QByteArray Quoted(const QString& text) {
    // A JSON document can't consist of a bare string in Qt, so the text is put into an array whose
    // brackets are then cut off: ["a\"b"] becomes "a\"b" with its quotes and escapes.
    return QJsonDocument(QJsonArray{text}).toJson(QJsonDocument::Compact).mid(1).chopped(1);
}

}  // namespace

ModManifest::ModManifest(const QString& modName)
    : modName(modName), modVersion("0.0.1"), supportedGameVersion(Device::ProgramVersion() + '+') {
    // Without a user name the author stays "None", like the dependencies and the description.
    const QString& player = PlayerSettings::Instance().Username;
    if (!player.isEmpty()) modAuthor = player;
}

// Written by hand, since Qt sorts the members of an object.
QByteArray ModManifest::ToJson() const {
    QByteArrayList lines;
    for (const auto& [name, member] : kMembers)
        lines << "    \"" + QByteArray(name) + "\": " + Quoted(this->*member);
    // The comma goes between lines and not after the last, where JSON forbids it.
    return "{\n" + lines.join(",\n") + "\n}\n";
}

std::optional<ModManifest> ModManifest::FromJson(QByteArray text) {
    if (text.startsWith("\xEF\xBB\xBF")) text.remove(0, 3);  // some text editors begin with a mark
    const QJsonDocument document = QJsonDocument::fromJson(text);
    // Valid JSON that isn't an object, such as [1], gives none too.
    if (!document.isObject()) return {};
    const QJsonObject object = document.object();
    ModManifest manifest;
    for (const auto& [name, member] : kMembers) {
        // Only strings are taken: with "modVersion": 2 the version stays "None". Members that the
        // table lacks are ignored.
        if (const QJsonValue value = object[QLatin1String(name)]; value.isString())
            manifest.*member = value.toString();
    }
    return manifest;
}
