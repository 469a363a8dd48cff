// Rain and snow, over the battle's map while the weather is bad: drops or flakes that the wind drives over
// the picture, and a haze on the land that darkens towards the picture's edges.
#pragma once

#include "host/component.h"
#include "view/map_mesh.h"
#include "view/weather_beat.h"
#include "view/weather_fade.h"

#include <QSizeF>

#include <array>

struct DownfallLook {
    bool isInWinter;
    std::array<QColor, 2> colors;  // of the drops, by turns: some show on pale land, the others on dark land
    float intensity;               // how many drops there are, up to 1
    float windAngle;               // how far the drops drift to the side for each step down
    float speed;                   // lengths in fortieths of the picture's height, times in seconds
    float length, width;
    float sway;   // of a flake, from side to side
    QColor haze;  // over all the picture
    QColor vignette;
    float vignetteSmoothness;
};

class Downfall : public Component {
    Q_OBJECT

  public:
    // The drops or flakes in the picture's pixels from its upper left, to be drawn with a soft dot.
    MapMesh Draw(QSizeF picture) const;
    // The haze of rain and snow together over that part of the map. It changes rarely, so it is kept with the
    // land's picture: to lay it over the whole window in each frame costs as much as all drops.
    static MapMesh DrawHaze(const QRectF& view);
    float strength() const { return strength_; }  // from 0 to 1

  Q_SIGNALS:
    void changed();  // the picture is to be drawn anew

  protected:
    explicit Downfall(const DownfallLook& look);
    ~Downfall() override;
    void OnLateFrame() override;

  private:
    bool IsItsWeather() const;
    void Move();
    void AddHaze(MapMesh& mesh, const QRectF& view) const;
    void DrawDrops(MapMesh& mesh, QSizeF picture) const;

    DownfallLook look_;
    WeatherFade fade_;
    float strength_ = 0;
    double time_ = 0;
    WeatherBeat beat_;
    QPointF cameraPlace_, passed_;  // what the camera has left behind, in heights of its picture
};

class RainManager : public Downfall {
    Q_OBJECT

  public:
    RainManager();
};

class SnowManager : public Downfall {
    Q_OBJECT

  public:
    SnowManager();
};
