#include "view/drawn_counters.h"

#include "board/counter_look.h"
#include "board/unit_go.h"
#include "core/settings/player_settings.h"
#include "host/device.h"

#include <cmath>

namespace {

constexpr double kCounterWidth = 10.6;  // on the map at a UnitSize of 1; players have 0.37 by default
constexpr double kCounterShape = 0.75;  // its height by its width
// Pixels that a counter is wide: a smaller one is a flat plate with a sign.
constexpr double kPictureFrom = 28;
constexpr double kMarksFrom = 48;   // pixels that a counter is wide
constexpr double kFigure = 0.17;    // a figure's height by the counter's width
constexpr double kLeastDigit = 11;  // pixels: from here on figures can be read
constexpr double kLeastMark = 12, kLargestMark = 16, kLargestNeed = 24;  // pixels
constexpr double kLeastStrength = 13;  // pixels; the digits of a text are 0.7 of it high
// By the height of a unit's strength: the width of a digit, and the part of it that no name may touch, since
// there is air around its letters.
constexpr double kDigit = 0.6, kHeart = 0.3;
// Of a counter's width below its middle: the strength hangs on the lower edge.
constexpr double kStrengthFrom = 0.28;
// Steps of a counter's blink: each draws the window anew, which takes long where the processor draws.
constexpr int kFades = 8, kDrawnFades = 2;
constexpr float kFaintest = 0.75f;  // of a counter that blinks

QRgb Tinted(const QColor& colour, float alpha) {
    return qRgba(colour.red(), colour.green(), colour.blue(),
                 int(std::lround(alpha * float(colour.alpha()))));
}

}  // namespace

double CounterWidth() {
    const float own = PlayerSettings::Instance().UnitSize;
    return kCounterWidth * double(own > 0 ? own : 0.37f);
}

void DrawnCounters::Begin(float presence) {
    presence_ = presence;
    fades_ = float(Device::HasGraphicsCard() ? kFades : kDrawnFades);
}

bool DrawnCounters::AreSmall() const {
    return CounterWidth() * view_.pixels < kPictureFrom * std::max(1.0, view_.scale);
}

int DrawnCounters::StrengthPixels() const {
    return int(std::lround(
        std::max(kLeastStrength * std::max(1.0, view_.scale), CounterWidth() * view_.pixels * 0.2)));
}

QRectF DrawnCounters::Space(const UnitGO& unitGO) const {
    const double width = CounterWidth(), above = width * kCounterShape / 2;
    const double below = AreSmall() || unitGO.look().HP.isEmpty()
                             ? above
                             : width * kStrengthFrom + StrengthPixels() * pen_.pixel();
    return {unitGO.position.toPointF() - QPointF(width / 2, below), QSizeF(width, below + above)};
}

QRectF DrawnCounters::StrengthSpace(const UnitGO& unitGO) const {
    if (AreSmall() || unitGO.look().HP.isEmpty()) return {};
    const double high = StrengthPixels() * pen_.pixel();
    const double wide = high * kDigit * double(unitGO.look().HP.size());
    const double middle = CounterWidth() * kStrengthFrom + high / 2;
    return {unitGO.position.toPointF() - QPointF(wide / 2, middle + high * kHeart / 2),
            QSizeF(wide, high * kHeart)};
}

void DrawnCounters::Draw(const UnitGO& unitGO) {
    const CounterLook& look = unitGO.look();
    const double width = CounterWidth();
    const QPointF centre = unitGO.position.toPointF();
    // Only the counter's plate and picture blink. Its figures and outline stay, so that no army vanishes.
    const float blink = view_.scale == 0 ? 1 : std::round(unitGO.color.alphaF() * fades_) / fades_;
    const float fade = kFaintest + (1 - kFaintest) * blink;
    if (AreSmall()) return Small(unitGO, fade);
    const float whole = look.tint.alphaF() * presence_, alpha = fade * whole;
    const QRgb tint = look.tint.rgb();
    pen_.Picture(look.background, {centre, width, 0, alpha, tint});
    if (blink < 1) Outline(unitGO, Tint(kInk, whole));
    pen_.Picture(look.sprite, {centre, width * 0.9, look.degrees, alpha, tint, look.isMirrored});
    Details(unitGO, width, whole);
}

// From the counter's upper left corner: an arrow if the unit can still move, swords if it can attack, a moon
// if it sleeps. Then the supplies that run low; from afar only those that have run out.
void DrawnCounters::Marks(const UnitGO& unitGO, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    const double fine = std::max(1.0, view_.scale);
    const bool isNear = width * view_.pixels >= kMarksFrom * fine;
    QPointF at = unitGO.position.toPointF() + QPointF(-0.46 * width, 0.37 * width);
    const auto mark = [&](const char* sign, double largest, const QColor& tint = Qt::white) {
        const double size =
            std::clamp(width * 0.24, kLeastMark * fine * pen_.pixel(), largest * fine * pen_.pixel());
        const QPointF middle = at + QPointF(size / 2, 0);
        pen_.Picture(Assets::FindSprite(QString("UI/Marks/") + sign), {middle, size, 0, alpha, tint.rgb()});
        at.rx() += size * 0.95;
    };
    if (isNear && look.hasActions) {
        if (look.isAsleep) mark("Asleep", kLargestMark);
        if (look.canMove && !look.isAsleep) mark("Can move", kLargestMark);
        if (look.canAttack && !look.isAsleep) mark("Can attack", kLargestMark);
    }
    const auto need = [&](const char* sign, const QColor& left) {
        if (isNear ? left.isValid() : left == kRunOut) mark(sign, kLargestNeed, left);
    };
    need("Ammunition", look.ammo);
    need("Fuel", look.fuel);
}

// The unit's hit points, large enough to be read, on a plate as wide as the figure.
void DrawnCounters::Strength(const UnitGO& unitGO, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    if (look.HP.isEmpty()) return;
    QFont font = pen_.font();
    font.setWeight(QFont::Medium);
    font.setPixelSize(StrengthPixels());
    const auto found =
        pen_.Write(look.HP, font, look.isCore ? qRgb(255, 214, 110) : kPale, kPale & 0xffffffu);
    if (!found) return;
    const QSizeF size = QSizeF(found->size()) * pen_.pixel();
    const double high = font.pixelSize() * 0.98 * pen_.pixel();
    const QPointF centre = unitGO.position.toPointF() - QPointF(0, kStrengthFrom * width + high / 2);
    pen_.Line(centre - QPointF(size.width() / 2, 0), centre + QPointF(size.width() / 2, 0), high,
              Tinted(QColor(20, 25, 30, 240), alpha));
    pen_.Letters(*found, centre - QPointF(size.width(), size.height()) / 2, alpha);
}

void DrawnCounters::Details(const UnitGO& unitGO, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    const QPointF centre = unitGO.position.toPointF();
    const auto at = [&](double x, double y) { return centre + QPointF(x, y) * width; };
    const auto badge = [&](const Sprite& sprite, double x, double y, double size) {
        pen_.Picture(sprite, {at(x, y), width * size, 0, alpha});
    };
    const auto number = [&](const QString& text, double x, double y, double size, QRgb ink) {
        pen_.Text(text, {at(x, y), width * size, 0, alpha}, 30, ink, kRim);
    };
    badge(look.coreOutline, 0, 0, 1.04);
    badge(look.secondUnit, 0.43, 0.4, 0.2);
    badge(look.heroBadge, 0.41, 0.14, 0.2);
    badge(look.politicalBadge, -0.41, 0.14, 0.19);
    badge(look.rank, -0.4, -0.03, 0.15);
    Marks(unitGO, width, alpha);
    Strength(unitGO, width, alpha);
    if (look.morale.isValid()) pen_.Hex(at(0.3, 0.32), width * 0.018, Tinted(look.morale, alpha));
    if (width * kFigure * 0.7 * view_.pixels < kLeastDigit * std::max(1.0, view_.scale)) return;
    number(look.number, 0, 0.34, 0.15, kPale);
    number(look.shipName, 0, -0.58, 0.15, kPale);
    // Attack on the left: men, armour, planes; reach and speed on the right.
    number(look.softAttack, -0.38, -0.125, kFigure, qRgb(238, 226, 186));
    number(look.hardAttack, -0.38, -0.235, kFigure, qRgb(250, 176, 132));
    // A gap that grows with the figure before it, or the two read as one.
    const double digits = double(look.hardAttack.size() + look.airAttack.size());
    number(look.airAttack, -0.33 + digits * kFigure * 0.18, -0.235, kFigure, qRgb(170, 212, 246));
    number(look.range, 0.4, -0.125, kFigure, qRgb(238, 226, 186));
    number(look.movement, 0.4, -0.235, kFigure, qRgb(190, 236, 176));
    for (size_t i = 0; i < look.options.size(); ++i) {
        badge(look.options[i], 0.26 - 0.13 * double(i), 0.43, 0.13);  // the marks begin at the left
    }
}
