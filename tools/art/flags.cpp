#include "flags.h"

#include "drawing_file.h"

#include <QPainter>

namespace art {
namespace {

// Every flag is drawn on a field of 3 by 2.
constexpr double kFlagWide = 3, kFlagTall = 2;
constexpr int kFlagPixels = 64;  // for one unit of the field

// Languages whose flag is that of a nation of the war's years.
constexpr const char* kSharedFlags[][2] = {{"EN", "Great Britain"}, {"FR", "France"}, {"PL", "Poland"},
                                           {"PT", "Portugal"},      {"CNT", "China"}, {"TR", "Turkey"},
                                           {"FI", "Finland"},       {"JP", "Japan"},  {"SE", "Sweden"},
                                           {"NL", "Netherlands"},   {"NO", "Norway"}};

}  // namespace

QMap<QString, QString> Flags(const QString& folder) {
    return DrawingFiles(folder + "/nations");
}

QMap<QString, QString> LanguageFlags(const QString& folder) {
    const QString prefix = "Flags/";
    QMap<QString, QString> files = DrawingFiles(folder + "/languages", prefix);
    for (const auto& [language, country] : kSharedFlags)
        files[prefix + language] = folder + "/nations/" + country + ".svg";
    return files;
}

QImage DrawFlag(const QString& file) {
    QImage image = DrawFile(file, QSizeF(kFlagWide, kFlagTall).toSize() * kFlagPixels);
    QPainter p(&image);
    p.setRenderHint(QPainter::Antialiasing);
    p.scale(kFlagPixels, kFlagPixels);
    // The cloth: soft folds and a darker hem.
    QLinearGradient folds(QPointF(0, 0), QPointF(kFlagWide, 0.5));
    for (int fold = 0; fold <= 6; ++fold)
        folds.setColorAt(fold / 6.0, fold % 2 ? QColor(0, 0, 0, 34) : QColor(255, 255, 255, 26));
    p.fillRect(QRectF(0, 0, kFlagWide, kFlagTall), folds);
    p.setPen(QPen(QColor(0, 0, 0, 110), 0.05));
    p.setBrush(Qt::NoBrush);
    p.drawRect(QRectF(0.02, 0.02, kFlagWide - 0.04, kFlagTall - 0.04));
    return image;
}

}  // namespace art
