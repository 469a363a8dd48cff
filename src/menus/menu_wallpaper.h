// What lies under the main menu: a map of the war at dusk. All of its life stands in the screen's file and in
// the shaders; `./dev wallpaper` draws the map anew.
#pragma once

#include "host/component.h"

#include <QUrl>

class MenuWallpaper : public Component {
    Q_OBJECT
    Q_PROPERTY(QUrl dusk READ dusk CONSTANT)
    Q_PROPERTY(QUrl clouds READ clouds CONSTANT)

  public:
    QUrl dusk() const;
    QUrl clouds() const;
};
