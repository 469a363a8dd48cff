// Takes the place of the game's window on a machine that can't draw it, and says what is missing.
#pragma once

#include <QRasterWindow>

class NoGraphics : public QRasterWindow {
    Q_OBJECT

  public:
    explicit NoGraphics(const QString& reason);

  protected:
    void paintEvent(QPaintEvent*) override;

  private:
    QString text_;
};
