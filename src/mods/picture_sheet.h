// Pictures of mods, brought to the size that the player's machine can bear and packed into sheets for the
// map. That takes long and happens in threads of its own. A sheet stays on the disk until a picture in it
// changes.
#pragma once

#include <QSize>
#include <QString>

#include <atomic>
#include <memory>
#include <vector>

enum class PictureKind { Unit, Tile, Hero, Flag };

class PictureSheet {
  public:
    struct Picture {
        QString file;
        QString name;  // by which the game asks for it
    };

    // The size at which a picture is kept; none for one that is too large or a mere strip.
    static QSize SizeOf(PictureKind kind, QSize original, int quality);
    // How many of them make one sheet.
    static int Room(PictureKind kind, int quality);
    static QString Folder();  // where the sheets lie

    PictureSheet(PictureKind kind, std::vector<Picture> pictures, int quality);

    // Begins the work. It ends early when nobody holds the sheet any more.
    static void Prepare(const std::shared_ptr<PictureSheet>& sheet);
    bool IsReady() const { return isReady_; }
    int CountDone() const { return done_; }  // pictures

    const PictureKind kind;
    const std::vector<Picture> pictures;
    const QString file;

  private:
    const int quality_;
    std::atomic<int> done_{0};
    std::atomic<bool> isReady_{false};
};
