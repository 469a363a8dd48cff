#include "flags.h"

#include <QFont>
#include <QMap>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <functional>

namespace art {
namespace {

// Every flag is drawn on a field of 3 by 2.
constexpr double kFlagWide = 3, kFlagTall = 2;
constexpr int kFlagPixels = 64;  // for one unit of the field

using Draw = std::function<void(QPainter&)>;

void Fill(QPainter& p, const QRectF& area, const QColor& colour) {
    p.fillRect(area, colour);
}

Draw Rows(const QStringList& colours, const QList<double>& shares = {}) {
    return [=](QPainter& p) {
        double total = 0, top = 0;
        for (qsizetype i = 0; i < colours.size(); ++i) total += shares.value(i, 1);
        for (qsizetype i = 0; i < colours.size(); ++i) {
            const double tall = kFlagTall * shares.value(i, 1) / total;
            Fill(p, QRectF(0, top, kFlagWide, tall + 0.01), colours[i]);
            top += tall;
        }
    };
}

Draw Columns(const QStringList& colours) {
    return [=](QPainter& p) {
        const double wide = kFlagWide / double(colours.size());
        for (qsizetype i = 0; i < colours.size(); ++i)
            Fill(p, QRectF(double(i) * wide, 0, wide + 0.01, kFlagTall), colours[i]);
    };
}

Draw NordicCross(const QColor& field, const QColor& outer, const QColor& inner = QColor()) {
    return [=](QPainter& p) {
        const double x = 1.05, y = 1;
        Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), field);
        const double half = inner.isValid() ? 0.2 : 0.17;
        Fill(p, QRectF(x - half, 0, 2 * half, kFlagTall), outer);
        Fill(p, QRectF(0, y - half, kFlagWide, 2 * half), outer);
        if (!inner.isValid()) return;
        Fill(p, QRectF(x - half / 2, 0, half, kFlagTall), inner);
        Fill(p, QRectF(0, y - half / 2, kFlagWide, half), inner);
    };
}

QPolygonF FlagStar(QPointF at, double size, int points, double depth = 0.40, double turn = 0) {
    QPolygonF star;
    for (int k = 0; k < points * 2; ++k) {
        const double angle = k * M_PI / points - M_PI / 2 + turn, reach = k % 2 ? size * depth : size;
        star << at + QPointF(std::cos(angle), std::sin(angle)) * reach;
    }
    return star;
}

void Stars(QPainter& p, const QColor& colour, const QList<QPointF>& places, double size, int points = 5,
           double depth = 0.40) {
    p.setPen(Qt::NoPen);
    p.setBrush(colour);
    for (QPointF at : places) p.drawPolygon(FlagStar(at, size, points, depth));
}

void Disc(QPainter& p, const QColor& colour, QPointF at, double size) {
    p.setPen(Qt::NoPen);
    p.setBrush(colour);
    p.drawEllipse(at, size, size);
}

void UnionJack(QPainter& p, const QRectF& area) {
    const QColor blue("#012169"), red("#c8102e");
    p.save();
    p.setClipRect(area);
    Fill(p, area, blue);
    const auto beam = [&](QPointF a, QPointF b, const QColor& colour, double width) {
        p.setPen(QPen(colour, width * area.height(), Qt::SolidLine, Qt::FlatCap));
        p.drawLine(a, b);
    };
    const QPointF middle = area.center();
    beam(area.topLeft(), area.bottomRight(), Qt::white, 0.2);
    beam(area.bottomLeft(), area.topRight(), Qt::white, 0.2);
    const double shift = area.height() * 0.034;  // the red saltire stands off the middle of the white one
    beam(area.topLeft() + QPointF(0, shift), middle + QPointF(0, shift), red, 0.067);
    beam(middle - QPointF(0, shift), area.bottomRight() - QPointF(0, shift), red, 0.067);
    beam(area.bottomLeft() + QPointF(shift, 0), middle + QPointF(shift, 0), red, 0.067);
    beam(middle - QPointF(shift, 0), area.topRight() - QPointF(shift, 0), red, 0.067);
    for (const auto& [colour, share] : {std::pair(QColor(Qt::white), 0.333), std::pair(red, 0.2)}) {
        const double half = area.height() * share / 2;
        Fill(p, QRectF(middle.x() - half, area.top(), 2 * half, area.height()), colour);
        Fill(p, QRectF(area.left(), middle.y() - half, area.width(), 2 * half), colour);
    }
    p.restore();
}

Draw Ensign(const QColor& field, const Draw& badge) {
    return [=](QPainter& p) {
        Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), field);
        UnionJack(p, QRectF(0, 0, kFlagWide / 2, kFlagTall / 2));
        badge(p);
    };
}

void Shield(QPainter& p, QPointF at, double size, const QColor& colour, const QColor& rim) {
    QPainterPath shield(at + QPointF(-size, -size));
    shield.lineTo(at + QPointF(size, -size));
    shield.lineTo(at + QPointF(size, size * 0.2));
    shield.cubicTo(at + QPointF(size, size * 0.9), at + QPointF(size * 0.4, size * 1.2),
                   at + QPointF(0, size * 1.35));
    shield.cubicTo(at + QPointF(-size * 0.4, size * 1.2), at + QPointF(-size, size * 0.9),
                   at + QPointF(-size, size * 0.2));
    shield.closeSubpath();
    p.setPen(QPen(rim, size * 0.16));
    p.setBrush(colour);
    p.drawPath(shield);
}

void HammerAndSickle(QPainter& p, QPointF at, double size, const QColor& gold) {
    p.save();
    p.translate(at);
    p.scale(size, size);
    p.setBrush(Qt::NoBrush);
    QPainterPath blade;
    blade.moveTo(-0.15, -0.75);
    blade.cubicTo(0.75, -0.75, 1.0, 0.45, 0.1, 0.62);
    blade.cubicTo(-0.25, 0.68, -0.45, 0.5, -0.6, 0.35);
    p.setPen(QPen(gold, 0.2, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
    p.drawPath(blade);
    p.drawLine(QPointF(-0.52, 0.42), QPointF(-0.82, 0.78));
    p.drawLine(QPointF(-0.4, -0.3), QPointF(0.72, 0.82));
    p.setPen(QPen(gold, 0.3, Qt::SolidLine, Qt::FlatCap));
    p.drawLine(QPointF(-0.68, -0.12), QPointF(-0.18, -0.6));
    p.restore();
}

void Crescent(QPainter& p, const QColor& colour, QPointF at, double size, double shift) {
    constexpr double fine = 100;  // joined paths are rounded to their own units
    QPainterPath moon, hole;
    moon.addEllipse(at * fine, size * fine, size * fine);
    hole.addEllipse((at + QPointF(shift, 0)) * fine, size * 0.8 * fine, size * 0.8 * fine);
    p.save();
    p.scale(1 / fine, 1 / fine);
    p.setPen(Qt::NoPen);
    p.setBrush(colour);
    p.drawPath(moon.subtracted(hole));
    p.restore();
}

const QMap<QString, Draw>& Flags() {
    const QColor white(Qt::white), red("#c8102e"), gold("#ffcd00"), blue("#012169");
    const auto over = [](const Draw& ground, const Draw& badge) {
        return Draw([=](QPainter& p) {
            ground(p);
            badge(p);
        });
    };
    const auto southernCross = [](QPainter& p, const QColor& colour, double size, int points) {
        Stars(p, colour, {{2.25, 0.38}, {2.25, 1.62}, {1.88, 0.9}, {2.6, 0.75}}, size, points,
              points == 7 ? 0.45 : 0.4);
    };
    static const QMap<QString, Draw> flags = {
        {"Australia", Ensign(blue,
                             [=](QPainter& p) {
                                 Stars(p, white, {{0.75, 1.5}}, 0.3, 7, 0.45);
                                 southernCross(p, white, 0.15, 7);
                                 Stars(p, white, {{2.4, 1.08}}, 0.08);
                             })},
        {"New Zealand", Ensign(blue,
                               [=](QPainter& p) {
                                   southernCross(p, white, 0.2, 5);
                                   southernCross(p, red, 0.14, 5);
                               })},
        {"Canada",
         Ensign(red,
                [=](QPainter& p) {
                    Shield(p, {2.25, 0.95}, 0.34, white, gold);
                    Fill(p, QRectF(1.93, 0.63, 0.32, 0.34), red);
                    Fill(p, QRectF(2.25, 0.63, 0.31, 0.34), QColor("#f2b800"));
                    Fill(p, QRectF(1.93, 0.97, 0.32, 0.2), blue);
                    Stars(p, QColor("#1f7a3a"), {{2.12, 1.24}, {2.38, 1.24}, {2.25, 1.34}}, 0.09, 5, 0.5);
                })},
        {"British Raj", Ensign(red,
                               [=](QPainter& p) {
                                   Stars(p, gold, {{2.25, 1}}, 0.46, 16, 0.62);
                                   Disc(p, QColor("#7fb4dc"), {2.25, 1}, 0.25);
                                   Stars(p, white, {{2.25, 1}}, 0.17);
                               })},
        {"Great Britain", [](QPainter& p) { UnionJack(p, QRectF(0, 0, kFlagWide, kFlagTall)); }},
        {"Belgium", Columns({"#1b1b1b", "#fdda24", "#ef3340"})},
        {"France", Columns({"#0a3a82", "#ffffff", "#e1000f"})},
        {"Vichy France", over(Columns({"#0a3a82", "#ffffff", "#e1000f"}),
                              [=](QPainter& p) {
                                  p.setPen(QPen(QColor("#b8860b"), 0.08));
                                  p.drawLine(QPointF(1.5, 0.5), QPointF(1.5, 1.5));
                                  Crescent(p, QColor("#b8860b"), {1.36, 0.72}, 0.22, 0.14);
                                  Crescent(p, QColor("#b8860b"), {1.64, 0.72}, 0.22, -0.14);
                              })},
        {"Ireland", Columns({"#169b62", "#ffffff", "#ff883e"})},
        {"Italy", over(Columns({"#008c45", "#f4f5f0", "#cd212a"}),
                       [=](QPainter& p) {
                           Shield(p, {1.5, 0.95}, 0.27, QColor("#cd212a"), QColor("#004b9b"));
                           Fill(p, QRectF(1.44, 0.7, 0.12, 0.58), white);
                           Fill(p, QRectF(1.25, 0.88, 0.5, 0.12), white);
                       })},
        {"Romania", Columns({"#002b7f", "#fcd116", "#ce1126"})},
        {"Bulgaria", Rows({"#ffffff", "#00966e", "#d62612"})},
        {"Estonia", Rows({"#0072ce", "#1b1b1b", "#ffffff"})},
        {"Hungary", Rows({"#ce2939", "#ffffff", "#477050"})},
        {"Latvia", Rows({"#9d2235", "#ffffff", "#9d2235"}, {2, 1, 2})},
        {"Lithuania", Rows({"#fdb913", "#006a44", "#c1272d"})},
        {"Luxembourg", Rows({"#ef3340", "#ffffff", "#5fb8e8"})},
        {"Nazi Germany", Rows({"#1b1b1b", "#ffffff", "#c8202a"})},
        {"Netherlands", Rows({"#ae1c28", "#ffffff", "#21468b"})},
        {"Poland", Rows({"#ffffff", "#dc143c"})},
        {"Yugoslavia", Rows({"#003893", "#ffffff", "#de1a26"})},
        {"Croatia",
         over(Rows({"#c8202a", "#ffffff", "#17397f"}),
              [=](QPainter& p) {
                  Shield(p, {1.5, 0.92}, 0.4, white, QColor("#8f1620"));
                  for (int row = 0; row < 5; ++row) {
                      for (int column = 0; column < 5; ++column) {
                          if ((row + column) % 2)
                              Fill(p, QRectF(1.14 + column * 0.145, 0.55 + row * 0.155, 0.145, 0.155), red);
                      }
                  }
              })},
        {"Slovakia",
         over(Rows({"#ffffff", "#0b4ea2", "#ee1c25"}),
              [=](QPainter& p) {
                  Shield(p, {1.0, 0.92}, 0.4, QColor("#ee1c25"), white);
                  Fill(p, QRectF(0.95, 0.6, 0.1, 0.62), white);
                  Fill(p, QRectF(0.82, 0.7, 0.36, 0.09), white);
                  Fill(p, QRectF(0.76, 0.88, 0.48, 0.09), white);
                  p.setPen(Qt::NoPen);
                  p.setBrush(QColor("#0b4ea2"));
                  for (QPointF hill : {QPointF(0.82, 1.28), QPointF(1.18, 1.28), QPointF(1.0, 1.22)})
                      p.drawEllipse(hill, 0.15, 0.11);
              })},
        {"Spanish Republic", Rows({"#c8202a", "#fcd116", "#5b3a8e"})},
        {"Spain", over(Rows({"#c60b1e", "#ffc400", "#c60b1e"}, {1, 2, 1}),
                       [=](QPainter& p) {
                           Shield(p, {1.1, 1.0}, 0.24, QColor("#c60b1e"), QColor("#5a3d1a"));
                           Fill(p, QRectF(1.1, 0.79, 0.21, 0.22), white);
                           Fill(p, QRectF(0.89, 1.01, 0.21, 0.2), QColor("#fcd116"));
                           for (double x : {0.72, 1.48})
                               Fill(p, QRectF(x - 0.035, 0.72, 0.07, 0.6), QColor("#d8d2c0"));
                       })},
        {"Thailand", Rows({"#a51931", "#f4f5f8", "#2d2a4a", "#f4f5f8", "#a51931"}, {1, 1, 2, 1, 1})},
        {"Denmark", NordicCross("#c8102e", white)},
        {"Finland", NordicCross(white, "#003580")},
        {"Sweden", NordicCross("#006aa7", "#fecc02")},
        {"Norway", NordicCross("#ba0c2f", white, "#00205b")},
        {"Iceland", NordicCross("#02529c", white, "#dc1e35")},
        {"Greece",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#2a5fa8"));
             Fill(p, QRectF(1.3, 0, 0.4, kFlagTall), white);
             Fill(p, QRectF(0, 0.8, kFlagWide, 0.4), white);
             Stars(p, gold, {{1.5, 1}}, 0.16, 5, 0.6);
         }},
        {"Switzerland",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#d52b1e"));
             Fill(p, QRectF(1.3, 0.4, 0.4, 1.2), white);
             Fill(p, QRectF(0.9, 0.8, 1.2, 0.4), white);
         }},
        {"Japan",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), white);
             Disc(p, QColor("#bc002d"), {1.5, 1}, 0.6);
         }},
        {"China",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#d01225"));
             Fill(p, QRectF(0, 0, 1.5, 1), QColor("#000097"));
             Stars(p, white, {{0.75, 0.5}}, 0.38, 12, 0.6);
             Disc(p, QColor("#000097"), {0.75, 0.5}, 0.215);
             Disc(p, white, {0.75, 0.5}, 0.185);
         }},
        {"Communist China",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#c8202a"));
             Stars(p, gold, {{0.7, 0.65}}, 0.4);
             HammerAndSickle(p, {2.1, 1.15}, 0.45, gold);
         }},
        {"Soviet Union",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#cc0000"));
             HammerAndSickle(p, {0.72, 0.78}, 0.34, gold);
             p.setPen(QPen(gold, 0.045));
             p.setBrush(QColor("#cc0000"));
             p.drawPolygon(FlagStar({0.72, 0.3}, 0.15, 5));
         }},
        {"Mongolia",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#c4272f"));
             Disc(p, gold, {0.75, 0.62}, 0.13);
             Crescent(p, gold, {0.75, 0.66}, 0.19, 0);
             Stars(p, gold, {{0.75, 0.36}}, 0.14, 3, 0.5);
             for (double x : {0.5, 0.93}) Fill(p, QRectF(x, 0.9, 0.07, 0.72), gold);
             for (double y : {0.9, 1.52}) Fill(p, QRectF(0.62, y, 0.26, 0.08), gold);
             Disc(p, gold, {0.75, 1.24}, 0.13);
         }},
        {"Manchukuo",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#f9d616"));
             const char* colours[] = {"#d52b1e", "#0d2c8c", "#ffffff", "#1b1b1b"};
             for (int row = 0; row < 4; ++row)
                 Fill(p, QRectF(0, row * 0.25, 1.2, 0.25), QColor(colours[row]));
         }},
        {"Philippines",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, 1), QColor("#0038a8"));
             Fill(p, QRectF(0, 1, kFlagWide, 1), QColor("#ce1126"));
             p.setPen(Qt::NoPen);
             p.setBrush(white);
             p.drawPolygon(QPolygonF({{0, 0}, {1.73, 1}, {0, 2}}));
             Stars(p, gold, {{0.58, 1}}, 0.36, 8, 0.5);
             Stars(p, gold, {{0.16, 0.28}, {0.16, 1.72}, {1.42, 1}}, 0.11);
         }},
        {"Portugal",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#da291c"));
             Fill(p, QRectF(0, 0, 1.2, kFlagTall), QColor("#046a38"));
             p.setBrush(Qt::NoBrush);
             p.setPen(QPen(gold, 0.07));
             p.drawEllipse(QPointF(1.2, 1), 0.44, 0.44);
             p.drawEllipse(QPointF(1.2, 1), 0.2, 0.44);
             Shield(p, {1.2, 0.97}, 0.2, white, QColor("#da291c"));
             Stars(p, QColor("#002d72"), {{1.2, 0.88}, {1.2, 1.02}, {1.2, 1.16}, {1.09, 1.02}, {1.31, 1.02}},
                   0.045, 4, 0.7);
         }},
        {"Turkey",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#e30a17"));
             Crescent(p, white, {1.05, 1}, 0.5, 0.13);
             p.setPen(Qt::NoPen);
             p.setBrush(white);
             p.drawPolygon(FlagStar({1.68, 1}, 0.25, 5, 0.38, -M_PI / 2));
         }},
        {"Iran", over(Rows({"#239f40", "#ffffff", "#da0000"}),
                      [=](QPainter& p) {
                          Stars(p, QColor("#c8961e"), {{1.6, 0.86}}, 0.22, 16, 0.6);
                          p.setPen(Qt::NoPen);
                          p.setBrush(QColor("#b37d12"));
                          p.drawRoundedRect(QRectF(1.28, 0.92, 0.46, 0.17), 0.07, 0.07);
                          p.drawEllipse(QPointF(1.26, 0.9), 0.11, 0.11);
                          for (double x : {1.32, 1.44, 1.58, 1.69}) p.drawRect(QRectF(x, 1.05, 0.045, 0.18));
                      })},
        {"Iraq", over(Rows({"#1b1b1b", "#ffffff", "#007a3d"}),
                      [=](QPainter& p) {
                          p.setPen(Qt::NoPen);
                          p.setBrush(QColor("#ce1126"));
                          p.drawPolygon(QPolygonF({{0, 0}, {0.95, 0.5}, {0.95, 1.5}, {0, 2}}));
                          Stars(p, white, {{0.48, 0.75}, {0.48, 1.25}}, 0.17, 7, 0.5);
                      })},
        {"Saudi Arabia",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#006c35"));
             p.setPen(white);
             QFont font("DejaVu Sans");
             font.setPixelSize(100);
             font.setBold(true);
             p.save();
             p.translate(1.5, 0.72);
             p.scale(0.0018, 0.0018);
             p.setFont(font);
             p.drawText(QRectF(-700, -90, 1400, 180), Qt::AlignCenter,
                        QString::fromUtf8("لا إله إلا الله محمد رسول الله"));
             p.restore();
             p.setPen(QPen(white, 0.07, Qt::SolidLine, Qt::RoundCap));
             p.drawLine(QPointF(0.75, 1.4), QPointF(2.2, 1.4));
             p.drawLine(QPointF(2.05, 1.28), QPointF(2.05, 1.52));
         }},
        {"USA",
         [=](QPainter& p) {
             for (int row = 0; row < 13; ++row)
                 Fill(p, QRectF(0, row * kFlagTall / 13, kFlagWide, kFlagTall / 13 + 0.01),
                      row % 2 ? white : QColor("#b22234"));
             Fill(p, QRectF(0, 0, 1.2, kFlagTall * 7 / 13), QColor("#3c3b6e"));
             QList<QPointF> stars;
             for (int row = 0; row < 6; ++row) {
                 for (int column = 0; column < 8; ++column)
                     stars << QPointF(0.1 + column * 0.143, 0.1 + row * 0.175);
             }
             Stars(p, white, stars, 0.06);
         }},
        {"Neutral",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#e9e6dc"));
             p.setPen(QPen(QColor("#a9a497"), 0.09));
             p.setBrush(Qt::NoBrush);
             p.drawEllipse(QPointF(1.5, 1), 0.5, 0.5);
         }},
        {"Null",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#6f7478"));
             p.setPen(QPen(QColor("#a3a8ab"), 0.12));
             p.drawLine(QPointF(0, 0), QPointF(kFlagWide, kFlagTall));
             p.drawLine(QPointF(0, kFlagTall), QPointF(kFlagWide, 0));
         }},
    };
    return flags;
}

void Taegeuk(QPainter& p) {
    const QColor red("#cd2e3a"), blue("#0047a0"), black("#1b1b1b");
    Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), Qt::white);
    p.save();
    p.translate(1.5, 1);
    p.rotate(33.7);
    p.setPen(Qt::NoPen);
    p.setBrush(red);
    p.drawPie(QRectF(-0.5, -0.5, 1, 1), 0, 180 * 16);
    p.setBrush(blue);
    p.drawPie(QRectF(-0.5, -0.5, 1, 1), 180 * 16, 180 * 16);
    Disc(p, red, {-0.25, 0}, 0.25);
    Disc(p, blue, {0.25, 0}, 0.25);
    p.restore();
    // Bars from the middle outwards; a broken one has a gap.
    const struct {
        double x, y, turn;
        int broken;
    } corners[] = {
        {0.62, 0.42, -56.3, 0}, {2.38, 1.58, -56.3, 7}, {2.38, 0.42, 56.3, 5}, {0.62, 1.58, 56.3, 2}};
    for (const auto& corner : corners) {
        p.save();
        p.translate(corner.x, corner.y);
        p.rotate(corner.turn);
        for (int bar = 0; bar < 3; ++bar) {
            Fill(p, QRectF(-0.25, -0.17 + bar * 0.125, 0.5, 0.085), black);
            if (corner.broken >> bar & 1) Fill(p, QRectF(-0.02, -0.18 + bar * 0.125, 0.04, 0.1), Qt::white);
        }
        p.restore();
    }
}

const QMap<QString, Draw>& LanguageFlags() {
    const QColor white(Qt::white), gold("#ffcd00");
    static const QMap<QString, Draw> flags = {
        {"EN", Flags()["Great Britain"]},
        {"FR", Flags()["France"]},
        {"DE", Rows({"#1b1b1b", "#dd0000", "#ffce00"})},
        {"RU", Rows({"#ffffff", "#0039a6", "#d52b1e"})},
        {"ES", Rows({"#c60b1e", "#ffc400", "#c60b1e"}, {1, 2, 1})},
        {"IT", Columns({"#008c45", "#f4f5f0", "#cd212a"})},
        {"PL", Flags()["Poland"]},
        {"PT", Flags()["Portugal"]},
        {"CZ",
         [=](QPainter& p) {
             Rows({"#ffffff", "#d7141a"})(p);
             p.setPen(Qt::NoPen);
             p.setBrush(QColor("#11457e"));
             p.drawPolygon(QPolygonF({{0, 0}, {1.5, 1}, {0, 2}}));
         }},
        {"CNS",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#de2910"));
             Stars(p, gold, {{0.5, 0.5}}, 0.3);
             Stars(p, gold, {{1.0, 0.2}, {1.2, 0.4}, {1.2, 0.7}, {1.0, 0.9}}, 0.1);
         }},
        {"CNT", Flags()["China"]},
        {"TR", Flags()["Turkey"]},
        {"FI", Flags()["Finland"]},
        {"JP", Flags()["Japan"]},
        {"SE", Flags()["Sweden"]},
        {"KR", Taegeuk},
        {"GR",
         [=](QPainter& p) {
             const QColor blue("#0d5eaf");
             for (int row = 0; row < 9; ++row)
                 Fill(p, QRectF(0, row * kFlagTall / 9, kFlagWide, kFlagTall / 9 + 0.01),
                      row % 2 ? white : blue);
             const double side = kFlagTall * 5 / 9, arm = side / 5;
             Fill(p, QRectF(0, 0, side, side), blue);
             Fill(p, QRectF(side / 2 - arm / 2, 0, arm, side), white);
             Fill(p, QRectF(0, side / 2 - arm / 2, side, arm), white);
         }},
        {"NL", Flags()["Netherlands"]},
        {"NO", Flags()["Norway"]},
        {"CA", Rows({"#fcdd09", "#da121a", "#fcdd09", "#da121a", "#fcdd09", "#da121a", "#fcdd09", "#da121a",
                     "#fcdd09"})},
        {"BR",
         [=](QPainter& p) {
             Fill(p, QRectF(0, 0, kFlagWide, kFlagTall), QColor("#009b3a"));
             p.setPen(Qt::NoPen);
             p.setBrush(QColor("#fedf00"));
             p.drawPolygon(QPolygonF({{0.25, 1}, {1.5, 0.17}, {2.75, 1}, {1.5, 1.83}}));
             Disc(p, QColor("#002776"), {1.5, 1}, 0.42);
             p.setPen(QPen(white, 0.07));
             p.drawArc(QRectF(0.85, 0.95, 1.1, 1.1), 30 * 16, 85 * 16);
         }},
        {"UA", Rows({"#0057b7", "#ffd700"})},
    };
    return flags;
}

}  // namespace

QStringList FlagNames() {
    return Flags().keys();
}

static QImage Sew(const Draw& flag) {
    QImage image(int(kFlagWide * kFlagPixels), int(kFlagTall * kFlagPixels),
                 QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter p(&image);
    p.setRenderHint(QPainter::Antialiasing);
    p.scale(kFlagPixels, kFlagPixels);
    flag(p);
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

QImage DrawFlag(const QString& name) {
    return Sew(Flags().value(name));
}

QStringList LanguageFlagNames() {
    QStringList names;
    for (const QString& code : LanguageFlags().keys()) names << "Localization/Flags/" + code;
    return names;
}

QImage DrawLanguageFlag(const QString& name) {
    return Sew(LanguageFlags().value(name.section('/', -1)));
}

}  // namespace art
