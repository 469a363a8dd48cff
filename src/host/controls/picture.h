// A picture by its packaged path.
#pragma once

#include "host/controls/control.h"

class Picture : public Control {
    Q_OBJECT
    Q_PROPERTY(QString path READ path WRITE SetPath NOTIFY changed)
    Q_PROPERTY(QString color READ color WRITE SetColor NOTIFY changed)

  public:
    using Control::Control;

    const QString& path() const { return path_; }    // empty for none
    const QString& color() const { return color_; }  // "#RRGGBB" that tints it, or empty

    void SetPath(const QString& path) { Set(path_, path); }
    void SetColor(const QString& color) { Set(color_, color); }

  private:
    QString path_;
    QString color_;
};
