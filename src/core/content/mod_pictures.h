// The pictures that the active mods bring. Each is named by its folder, a blank and its own name, such as
// "Winter Plain" or "Finland Sissi"; a flag by its country alone.
#pragma once

#include "host/assets.h"

#include <QHash>

#include <initializer_list>
#include <vector>

// No file has a slash in its name: that of the M13/40 is M13_40.png.
inline QString FileNameOf(QString name) {
    return name.replace('/', '_');
}

// Found by name, as the map asks for each hex in sight. Of several with one name the first counts.
class ModPictures {
  public:
    ModPictures() = default;
    ModPictures(std::initializer_list<Sprite> pictures) {
        for (const Sprite& picture : pictures) push_back(picture);
    }

    void push_back(const Sprite& picture) {
        if (!places_.contains(picture.name)) places_.insert(picture.name, pictures_.size());
        pictures_.push_back(picture);
    }
    Sprite find(const QString& name) const {
        const auto place = places_.constFind(FileNameOf(name));
        return place == places_.constEnd() ? Sprite() : pictures_[*place];
    }
    bool empty() const { return pictures_.empty(); }
    void clear() { *this = {}; }
    auto begin() const { return pictures_.begin(); }
    auto end() const { return pictures_.end(); }

  private:
    std::vector<Sprite> pictures_;
    QHash<QString, size_t> places_;
};

namespace ModContent {

inline ModPictures moddedTilesGraphics;
inline ModPictures moddedUnitsGraphics;
inline ModPictures moddedHeroesGraphics;
inline ModPictures moddedFlagsGraphics;

}  // namespace ModContent
