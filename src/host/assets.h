// Packaged pictures, sounds and texts by their path, such as "Flags/France". What is missing is none. The
// files lie in the folder content/ beside the program. A sheet, atlas/Units/Finland.atlas, holds many
// pictures.
#pragma once

#include "host/atlas.h"
#include "ports/port.h"

#include <QString>
#include <QStringList>

struct Asset {
    QString name;     // the last part of the path; a mod gives its own
    QString file;     // empty for none; of a picture in a sheet, the sheet's
    QString inSheet;  // its name there: "Sissi" for "Units/Finland/Sissi"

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
// With the file's ending, such as "Modding/README.rtf"; it may be left out of a text's. Null when missing.
QByteArray ReadData(const QString& path);
QString ReadText(const QString& path);
std::shared_ptr<const Atlas> Sheet(const QString& file);  // loaded once; none when damaged
void DropUnusedSheets();                                  // that only this keeps; they load again when needed
QImage Pixels(const Sprite& sprite);                      // of a sheet's picture, a copy
QString PathOf(const Sprite& sprite);                     // for screens; one of a mod has its file's
QStringList List(const QString& folder);                  // paths of everything below it, sorted

QString ContentFolder();
void SetContentFolder(const QString& folder);  // tests and tools; an empty one restores the program's own

}  // namespace Assets
