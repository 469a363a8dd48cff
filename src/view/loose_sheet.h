// Pictures that no packed sheet holds, put together into one as they are needed: names of towns and marks.
#pragma once

#include <QFont>
#include <QHash>
#include <QImage>

#include <optional>

class LooseSheet {
  public:
    LooseSheet();

    // Where the picture of this file lies in the sheet. None when the sheet is full.
    std::optional<QRect> Find(const QString& file);
    // A text in dark ink with a pale rim, as high as its line.
    std::optional<QRect> FindText(const QString& text, const QFont& font, QRgb ink, QRgb rim);
    QSize TextSize(const QString& text, const QFont& font) const;
    QPointF white() const { return {2.0 / picture_.width(), 2.0 / picture_.height()}; }  // for plain colours

    bool BeginAnew();  // with twice the room, up to a limit: whether there is more now
    const QImage& picture() const { return picture_; }
    QString name() const;  // changes whenever something has been added

  private:
    void Begin(int height);
    std::optional<QRect> Add(const QString& key, const QImage& picture);

    QImage picture_;
    QHash<QString, QRect> places_;
    mutable QHash<std::pair<QString, int>, QSize> sizes_;  // of texts, by their font's height and weight
    QPoint next_;
    int shelf_ = 0;
    int revision_ = 0;
};
