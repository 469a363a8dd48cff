/*
 * Packs pictures and drawn texts in rows into one image and remembers by key where each lies. Find
 * and FindText look up the key first and make the picture only if it is missing; Add then places
 * it or reports that there is no room. BeginAnew empties the sheet, so places handed out earlier
 * no longer hold and must be asked for again. The measured sizes of texts outlast this.
 */
#include "view/loose_sheet.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

namespace {

constexpr int kWidth = 2048, kLeastHeight = 256, kMostHeight = 1024;
constexpr int kGap = 4;
constexpr int kLargest = 320;  // width of a picture

// A font 20 pixels high gets a rim of 2.2; below about 14 pixels the least width of 1.5 holds.
double RimOf(const QFont& font) {
    return std::max(1.5, font.pixelSize() * 0.11);
}

QSize SizeOf(const QString& text, const QFont& font) {
    const QFontMetricsF metrics(font);
    return {int(std::ceil(metrics.horizontalAdvance(text) + 2 * RimOf(font))),
            int(std::ceil(metrics.height() + 2 * RimOf(font)))};
}

QImage DrawText(const QString& text, const QFont& font, QRgb ink, QRgb rim) {
    const double edge = RimOf(font);
    QPainterPath letters;
    // addText wants the baseline, which lies the ascent below the top of the line.
    letters.addText(edge, edge + QFontMetricsF(font).ascent(), font, text);
    QImage picture(SizeOf(text, font), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    // The pen is centred on the outline, so twice the rim's width reaches one width outwards. The
    // ink comes second and covers the inner half.
    painter.strokePath(letters,
                       QPen(QColor::fromRgba(rim), 2 * edge, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(letters, QColor::fromRgba(ink));
    return picture;
}

}  // namespace

LooseSheet::LooseSheet() {
    Begin(kLeastHeight);
}

QString LooseSheet::name() const {
    return QString("loose %1 %2").arg(quintptr(this)).arg(revision_);
}

// The height goes from 256 to 512 to 1024. At the limit the answer is false, yet the sheet has
// been emptied all the same.
bool LooseSheet::BeginAnew() {
    const int before = picture_.height();
    Begin(std::min(2 * before, kMostHeight));
    return picture_.height() > before;
}

void LooseSheet::Begin(int height) {
    picture_ = QImage(kWidth, height, QImage::Format_ARGB32_Premultiplied);
    picture_.fill(Qt::transparent);
    // white() points to the middle of this patch, so smoothing between pixels meets only white
    // there.
    QPainter(&picture_).fillRect(0, 0, 4, 4, Qt::white);
    places_.clear();
    next_ = {4 + kGap, 0};
    shelf_ = 4;
    ++revision_;
}

std::optional<QRect> LooseSheet::Add(const QString& key, const QImage& picture) {
    // A row that is full is closed, and the next one starts below its highest picture.
    if (next_.x() + picture.width() > kWidth) {
        next_ = {0, next_.y() + shelf_ + kGap};
        shelf_ = 0;
    }
    const QRect place(next_, picture.size());
    // A picture wider than the sheet finds no place at any height.
    if (!picture_.rect().contains(place)) return {};
    QPainter(&picture_).drawImage(place.topLeft(), picture);
    next_.rx() += place.width() + kGap;
    shelf_ = std::max(shelf_, place.height());
    ++revision_;
    return places_[key] = place;
}

std::optional<QRect> LooseSheet::Find(const QString& file) {
    if (const auto found = places_.constFind(file); found != places_.constEnd()) return *found;
    QImage picture(file);
    // An unreadable file is kept as one clear pixel, so that it is not read again at each call nor
    // taken for a full sheet.
    if (picture.isNull()) {
        picture = QImage(1, 1, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
    }
    if (picture.width() > kLargest) picture = picture.scaledToWidth(kLargest, Qt::SmoothTransformation);
    return Add(file, picture);
}

QSize LooseSheet::TextSize(const QString& text, const QFont& font) const {
    // Height and weight in one number: 12 pixels at weight 400 give 12400. A new entry is empty
    // and is filled through the reference.
    QSize& size = sizes_[{text, font.pixelSize() * 1000 + font.weight()}];
    if (size.isEmpty()) size = SizeOf(text, font);
    return size;
}

std::optional<QRect> LooseSheet::FindText(const QString& text, const QFont& font, QRgb ink, QRgb rim) {
    // The colours belong to the key, rim in the upper 32 bits and ink in the lower, since the same
    // text in other colours is another picture.
    const QString key = text + '\n' + QString::number(font.pixelSize() * 1000 + font.weight()) + '\n' +
                        QString::number(quint64(rim) << 32 | ink);
    if (const auto found = places_.constFind(key); found != places_.constEnd()) return *found;
    return Add(key, DrawText(text, font, ink, rim));
}
