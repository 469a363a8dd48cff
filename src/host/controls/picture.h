// A picture by its packaged path.
#pragma once

#include "host/controls/control.h"

class Picture : public Control {
    Q_OBJECT
    Q_PROPERTY(QString path READ path WRITE SetPath NOTIFY changed)
    Q_PROPERTY(QString tone READ tone WRITE SetTone NOTIFY changed)

  public:
    using Control::Control;

    const QString& path() const { return path_; }  // empty for none
    const QString& tone() const { return tone_; }  // as a label's

    void SetPath(const QString& path) { Set(path_, path); }
    void SetTone(const QString& tone) { Set(tone_, tone); }

  private:
    QString path_;
    QString tone_;
};
