// The picture that lies under the main menu, drawn by the map itself, and where it has lamps and guns.
#include "app/game_window.h"
#include "app/map/map_item.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "host/assets.h"
#include "host/host.h"
#include "host/scenes.h"
#include "ui/battle/briefing.h"

#include <QPainter>

#include <cmath>

namespace {

// Both have the same shape, so a share of the camera's view falls on the same spot in either.
constexpr QSize kPicture(3200, 1800), kLights(1600, 900);

// The colour drops to 22 hundredths of its strength at 22 hundredths of the radius and to nothing
// at the rim. The square that is filled therefore shows no edges.
void Glow(QPainter& painter, QPointF at, double radius, const QColor& colour) {
    QRadialGradient light(at, radius);
    QColor faint = colour, none = colour;
    faint.setAlphaF(colour.alphaF() * 0.22f);
    none.setAlpha(0);
    light.setColorAt(0, colour);
    light.setColorAt(0.22, faint);
    light.setColorAt(1, none);
    painter.fillRect(QRectF(at.x() - radius, at.y() - radius, 2 * radius, 2 * radius), light);
}

// Compares the owners of the ground, not the units on it; a hex without an owner is never at the
// front.
bool IsAtTheFront(const Tile& tile) {
    const auto isEnemy = [&](const Tile* next) {
        return next->terrainOwner && tile.terrainOwner && next->terrainOwner->IsAtWarWith(tile.terrainOwner);
    };
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), isEnemy);
}

double LampsOf(const Tile& tile) {
    static const QMap<QString, double> kLamps{
        {"City", 1}, {"Town", 0.65}, {"Village", 0.35}, {"Factory", 0.45}};
    // Harbours are told by their type, the others by their name. Anything else gets 0, which means
    // no lamps.
    return tile.Type == "Harbour" ? 0.5 : kLamps.value(tile.Name.text());
}

// Without the names that the player's own camera shows.
class WallpaperPhotographer : public Camera {
  public:
    QSizeF PictureSize() const override { return kPicture; }
};

QImage DrawLights(const Camera& camera) {
    QImage image(kLights, QImage::Format_RGB32);
    image.fill(Qt::black);
    QPainter painter(&image);
    // Overlapping glows add up instead of covering each other. Lamps go into red and the front
    // into green, so the two stay apart in one picture.
    painter.setCompositionMode(QPainter::CompositionMode_Plus);
    // Turns a length of 5.1 on the map into pixels: at zoom 62 the view is 124 high, which makes
    // 5.1 / 124 * 900, about 37.
    const double hex = 5.1 / (2 * double(camera.orthographicSize)) * kLights.height();
    for (const TileGO& tileGO : Board::instance->hexes()) {
        const Tile& tile = *tileGO.tile;
        const QPointF share = camera.WorldToViewportPoint(tileGO.position());
        // The view counts its height from the bottom, the picture from the top.
        const QPointF at(share.x() * kLights.width(), (1 - share.y()) * kLights.height());
        if (IsAtTheFront(tile)) Glow(painter, at, hex * 1.6, QColor(0, 150, 0));
        const double size = LampsOf(tile);
        if (size <= 0) continue;
        // A city gets 20 lamps, a harbour 10. Equal turns with a distance that grows by the square
        // root spread them evenly over a disc, the first in the middle.
        for (int lamp = 0; lamp < int(20 * size); ++lamp) {
            const double turn = lamp * 2.4, away = hex * 0.42 * size * std::sqrt(lamp / 20.0);
            Glow(painter, at + QPointF(std::cos(turn), std::sin(turn)) * away, hex * 0.16, QColor(200, 0, 0));
        }
        Glow(painter, at, hex * 1.5 * size, QColor(int(150 * size), 0, 0));
    }
    // Black added to a colour changes nothing, so the counters need normal painting. They wait for
    // a second pass because glows of neighbouring hexes reach under them too.
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    for (const TileGO& tileGO : Board::instance->hexes()) {
        if (!tileGO.groundUnitGO && !tileGO.airUnitGO) continue;  // a counter stands above the lamps
        const QPointF share = camera.WorldToViewportPoint(tileGO.position());
        const QPointF at(share.x() * kLights.width(), (1 - share.y()) * kLights.height());
        painter.fillRect(QRectF(at.x() - hex * 0.36, at.y() - hex * 0.34, hex * 0.72, hex * 0.68),
                         QColor(0, 0, 0, 215));
    }
    return image;
}

int Draw(const QStringList& chosen) {
    const QStringList usual{"content/pictures", "Battle of France 1940", "83,61", "62"};
    // Words given replace the usual ones from the front; the rest keep their defaults, so four are
    // there to read below.
    const QStringList words = chosen + usual.mid(chosen.size());
    const QStringList at = words[2].split(',');
    PlayerSettings::Reset();
    PlayerSettings& settings = PlayerSettings::Instance();
    // Set before the scene is loaded and the picture taken, so that neither fog, clouds nor
    // borders are asked for.
    settings.IsFogOfWar = settings.ShowClouds = settings.ShowBorders = false;
    WriteAllFilesToDisk();
    GameData::Instance().Load(Assets::ContentFolder() + "/Standalone Scenarios/" + words[1] + ".sav");
    GameWindow window(kPicture);
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    BriefingPanel::instance->Start();
    Host::RunFor(1);
    auto& camera = Scenes::Root().Add<WallpaperPhotographer>();
    // Without a comma there is no second part; value then gives a default where an index would run
    // past the end.
    camera.position = HexLayout::Centre(at[0].toInt(), at.value(1).toInt());
    camera.orthographicSize = words[3].toFloat();
    window.stage().table()->setVisible(false);
    MapItem map(&window.ground());
    map.setSize(kPicture);
    map.SetCamera(&camera);
    Host::RunFor(0.1);
    const QString folder = words[0] + '/';
    // Both pictures use the same camera, which keeps the lights on their towns. If the first
    // cannot be saved, the second is not drawn, and the command reports failure with 1.
    const bool isWritten = window.Shot().save(folder + "dusk map.jpg", "JPG", 88) &&
                           DrawLights(camera).save(folder + "dusk lights.jpg", "JPG", 88);
    return isWritten ? 0 : 1;
}

// Words are taken by position, so choosing a zoom means giving the three before it as well.
const DevCommand kWallpaper(
    "wallpaper", "[FOLDER [SCENARIO [COLUMN,ROW [ZOOM]]]]: draws anew what lies under the main menu", Draw);

}  // namespace
