// Clouds drift over the battle's map, more and faster in bad weather. Whether there are any, and how many, is
// decided here; how they look stands in the screen's file and in the shader.
#pragma once

#include "host/component.h"
#include "view/weather_beat.h"
#include "view/weather_fade.h"

#include <QRectF>
#include <QSize>
#include <QUrl>
#include <QVector4D>

struct CloudLook {
    Q_GADGET
    Q_PROPERTY(QRectF view MEMBER view)     // of the map, from the south-west
    Q_PROPERTY(QSize screen MEMBER screen)  // its pixels
    // Pixels of the clouds' picture, which is stretched over the screen.
    Q_PROPERTY(QSize texture MEMBER texture)
    Q_PROPERTY(float opacity MEMBER opacity)
    Q_PROPERTY(float amount MEMBER amount)
    Q_PROPERTY(float coverage MEMBER coverage)
    Q_PROPERTY(float drift MEMBER drift)          // how far the wind has carried them over the map
    Q_PROPERTY(float fineDrift MEMBER fineDrift)  // the same for their fine shapes

  public:
    QRectF view;
    QSize screen, texture;
    float opacity = 0, amount = 0, coverage = 0, drift = 0, fineDrift = 0;
};

class CloudManager : public Component {
    Q_OBJECT
    Q_PROPERTY(QUrl shader READ shader CONSTANT)
    Q_PROPERTY(QVector4D seed READ seed CONSTANT)
    Q_PROPERTY(QRectF map MEMBER map_ CONSTANT)  // where there are any, as `CloudLook::view`
    Q_PROPERTY(bool isVisible READ isVisible NOTIFY changed)
    Q_PROPERTY(CloudLook look READ look NOTIFY changed)

  public:
    QUrl shader() const;
    QVector4D seed() const { return seed_; }
    bool isVisible() const { return isVisible_; }
    const CloudLook& look() const { return look_; }  // as it was drawn last

  Q_SIGNALS:
    void changed();  // when the clouds have moved far enough to be seen

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

  private:
    CloudLook LookNow(float badWeather) const;

    QVector4D seed_;
    QRectF map_;
    WeatherFade badWeather_;
    WeatherBeat beat_;
    double drift_ = 0;
    bool isVisible_ = false;
    CloudLook look_;
};
