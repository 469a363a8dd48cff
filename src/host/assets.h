// Packaged pictures, sounds and texts by their path, such as "Flags/France". A missing one is an empty Asset.
// The files lie in the folder content/ beside the program. A sheet, atlas/Units/Finland.atlas, holds many
// pictures.
#pragma once

#include "host/atlas.h"
#include "ports/port.h"

#include <QString>
#include <QStringList>

struct Asset {
    QString name;     // the last part of the path; a mod gives its own
    QString file;     // empty for a missing asset; the sheet's file for a picture in a sheet
    QString inSheet;  // the picture's name in the sheet: "Sissi" for "Units/Finland/Sissi"

    explicit operator bool() const { return !file.isEmpty(); }
    bool operator==(const Asset&) const = default;
};
using Sprite = Asset;
using SoundClip = Asset;
inline QString PortText(const Asset& asset) {
    return asset.name;
}

namespace Assets {

Sprite FindSprite(const QString& path);
SoundClip FindSound(const QString& path);
// The path includes the file's ending, as in "Modding/README.rtf"; only a text's may lack it. Null when
// missing.
QByteArray ReadData(const QString& path);
QString ReadText(const QString& path);
std::shared_ptr<const Atlas> Sheet(const QString& file);  // loaded once; null when damaged
// A dropped sheet loads again when it is needed.
void DropUnusedSheets();
QImage Pixels(const Sprite& sprite);      // a copy, if the picture lies in a sheet
QString PathOf(const Sprite& sprite);     // as screens name it; for a mod's picture its file
QStringList List(const QString& folder);  // paths of everything below it, sorted

QString ContentFolder();
void SetContentFolder(const QString& folder);  // tests and tools; an empty one restores the program's own

}  // namespace Assets
