/*
 * Gets a scenario's picture from the cheapest source that has it: a packed sprite, then a file
 * kept earlier, and last a new drawing of the map, which is kept for the next call. Callers
 * receive a path, not an image, and an empty one when there is no picture.
 */
#include "view/scenario_picture.h"

#include "base/files.h"
#include "base/hash.h"
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "host/assets.h"
#include "view/overview_picture.h"

#include <QBuffer>
#include <QDateTime>
#include <QDir>

namespace {

constexpr double kWide = 720;

// The file is named after the scenario's path and its last change. Older pictures of the same scenario go.
QString PlaceInCache(const QFileInfo& scenario) {
    const QDir folder(Files::DataFolder() + "/Map pictures");
    // A path's slashes can't stand in a file name, so 16 hex digits of its hash do.
    const QString file = Sha256(scenario.filePath().toUtf8()).toHex().left(16);
    const QString name =
        file + '-' + QString::number(scenario.lastModified().toMSecsSinceEpoch(), 36) + ".png";
    for (const QString& older : folder.entryList({file + "-*"})) {
        if (older != name) QFile::remove(folder.filePath(older));
    }
    return folder.filePath(name);
}

// Scenarios of the program come with a picture, which games that began with them share. Empty for others.
QString PackedScenarioPicture(const QFileInfo& scenario) {
    // The added slash keeps out a neighbouring folder whose name merely begins the same.
    const bool isOurs = scenario.filePath().startsWith(Assets::ContentFolder() + '/');
    const auto note = isOurs ? std::nullopt : FileNote::Read(scenario.filePath());
    const bool isSavedGame = note && note->turn > 0;
    if (!isOurs && !isSavedGame) return {};
    const QString path = "CampaignMaps/" + (isOurs ? scenario.fileName() : note->scenario + ".sav");
    return Assets::FindSprite(path) ? path : QString();
}

}  // namespace

QString KnownScenarioPicture(const QFileInfo& scenario) {
    const QString packed = PackedScenarioPicture(scenario);
    const QString place = packed.isEmpty() ? PlaceInCache(scenario) : packed;
    // A packed path was already checked against the assets; only the cache's path still has to be
    // looked for on the disk.
    return !packed.isEmpty() || QFileInfo::exists(place) ? place : QString();
}

QString ScenarioPicture(const QFileInfo& scenario, const Map& map) {
    const QString known = KnownScenarioPicture(scenario);
    if (!known.isEmpty()) return known;
    const QString place = PlaceInCache(scenario);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    // The scale makes each picture about 720 pixels wide: a map 360 units wide gets 2 pixels for a
    // unit.
    DrawOverview(map, kWide / HexLayout::MapArea(map.SizeX, map.SizeY).width()).save(&buffer, "PNG");
    const bool isKept = Log::Guard("Keeping a map's picture", [&] { Files::Write(place, bytes); });
    return isKept ? place : QString();
}
