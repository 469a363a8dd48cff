// The tracing image: a picture of the player's own over the map, to draw after or to compare with. It is
// remembered with the map, in games over the net with the player.
#pragma once

#include "core/players/drawings.h"
#include "host/component.h"
#include "view/map_mesh.h"

#include <QImage>

struct Map;
struct Player;

class MapOverlayManager : public Component {
    Q_OBJECT

  public:
    static inline Handle<MapOverlayManager> instance;
    static constexpr float DEFAULT_SCALE = 15;
    static constexpr float DEFAULT_OPACITY = 1;

    void OpenFileManager();             // the player picks a picture
    void Success(const QString& path);  // the player has picked the file at `path`

    static QString Tooltip();  // of the button that lays the image on the map, with the image's keys

    static OverlaySettings GetActiveOverlay();
    // A player without an image of his own takes over the map's.
    static void MigrateLegacyOverlayToLocalPlayer();
    static Player* FindOnlineLocalPlayer();  // none outside games over the net
    static OverlaySettings GetMapOverlay(const Map& map);
    static void SetMapOverlay(Map& map, const OverlaySettings& overlay);

    // For the renderer. A new image has a new name.
    bool IsPictureShown() const { return isShown_ && !picture_.isNull(); }
    const QString& pictureName() const { return pictureName_; }
    const QImage& picture() const { return picture_; }
    void Draw(MapMesh& mesh) const;
    static inline const QString kPictureName = "Tracing image ";  // a number follows

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    void Place();
    void Scale();
    void Move();
    void Fade();
    void SaveScale();
    void SavePosition();
    void SaveOpacity();
    void SaveActiveOverlay() const;
    Routine CR_LoadOverlay();

    OverlaySettings settings_;
    RunningRoutine loading_;
    QImage picture_;
    QString pictureName_;
    QSizeF size_;  // on the map at scale 1
    QPointF position_;
    float scale_ = DEFAULT_SCALE, opacity_ = DEFAULT_OPACITY;
    bool isShown_ = true;
};
