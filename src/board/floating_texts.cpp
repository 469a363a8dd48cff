#include "board/floating_texts.h"

#include "board/board.h"
#include "core/settings/player_settings.h"
#include "host/device.h"
#include "host/tween.h"
#include "ports/map_camera.h"

namespace {

using Looks = FloatingText::Looks;

// Losses decide a fight and are large; all other texts are small. All can be read on every zoom.
struct Size {
    double high, pixels;  // on the map, and at least on the screen
};
constexpr Size kLarge{2.9, 36}, kWord{1.9, 24}, kSmall{1.35, 19};

double HighOf(Looks looks) {
    const Size& size = looks == Looks::Damage ? kLarge : looks == Looks::Word ? kWord : kSmall;
    const double pixels =
        Screen::Size().height() / std::max(1.0, 2.0 * double(MapCamera::OrthographicSize()));
    return std::max(size.high, size.pixels / std::max(1.0, pixels));
}

double RiseOf(Looks looks) {
    return looks == Looks::Damage ? 2 : 0;
}

bool IsSmall(Looks looks) {
    return looks == Looks::Ammo || looks == Looks::Fuel || looks == Looks::XP;
}

// The box of the text: about as wide as its letters, from where it stands to where it will have risen.
QRectF SpaceOf(const FloatingText& text) {
    double wide = 0.2;
    for (const QChar letter : text.text) wide += letter.unicode() < 0x2e80 ? 0.36 : 0.75;
    const double high = double(text.high), tall = high * 0.7;  // a line has room above and below its letters
    return {-wide * high / 2, -tall / 2, wide * high, tall + RiseOf(text.looks)};
}

// No text covers another. A loss keeps its place over its unit; texts that are there already make way.
void Place(FloatingText& placed, QPointF wanted) {
    const QRectF space = SpaceOf(placed);
    const bool isLoss = placed.looks == Looks::Damage;
    const auto& texts = Board::instance->floatingTexts.objects();
    const auto isFree = [&](QPointF at) {
        return std::ranges::none_of(texts, [&](const auto& text) {
            const bool counts = text.get() != &placed && (!isLoss || text->looks == Looks::Damage);
            return counts && text->passes.intersects(space.translated(at));
        });
    };
    static constexpr QPointF kWays[] = {{0, 0},  {0, -1}, {1, 0},  {1, -1}, {-1, 0}, {-1, -1}, {0, -2},
                                        {1, -2}, {2, 0},  {2, -1}, {0, -3}, {1, -3}, {2, -2},  {0, -4}};
    const auto after = [&](QPointF way) {
        return wanted + QPointF(way.x() * space.width(), way.y() * space.height());
    };
    const auto* const way =
        std::ranges::find_if(kWays, [&](const QPointF& one) { return isFree(after(one)); });
    const QPointF at = way == std::end(kWays) ? wanted : after(*way);
    placed.position = QVector2D(at);
    placed.passes = space.translated(at);
    if (!isLoss) return;
    for (const auto& text : texts) {
        if (IsSmall(text->looks) && text->passes.intersects(placed.passes))
            Place(*text, text->position.toPointF());
    }
}

// A place in a column right of where the loss rises.
QPointF Beside(const FloatingText& text, QPointF position) {
    const double line = text.looks == Looks::Ammo ? 1 : text.looks == Looks::Fuel ? 0 : -1;
    return position +
           QPointF(0.8 * HighOf(Looks::Damage) + SpaceOf(text).width() / 2, line * 0.75 * double(text.high));
}

// Words stay for real seconds: they are read however fast the game runs.
FloatingText* Make(Looks looks, const QString& text, QPointF position, QColor color, float seconds) {
    if (!Board::instance || !MapCamera::IsWatched()) return nullptr;
    LivingList<FloatingText>& texts = Board::instance->floatingTexts;
    FloatingText& made = texts.Make();
    made.looks = looks;
    made.text = text;
    made.position = QVector2D(position);
    made.high = float(HighOf(looks));
    made.color = color;
    if (looks != Looks::Sign) Place(made, IsSmall(looks) ? Beside(made, position) : position);
    Tween(made, seconds, [](float) {},
          {.isRealTime = looks == Looks::Word, .onDone = [&] { texts.Remove(made); }});
    return &made;
}

QColor ColorOf(Looks looks) {
    if (looks == Looks::Damage && PlayerSettings::Instance().ColorBlindMode) {
        return QColor::fromRgbF(0, 0.6992469f, 1);
    }
    static const QColor kColors[] = {"#b3261e", "#d98f1f", "#6d8f3c", "#1d3f66", "#1b2126", Qt::white};
    return kColors[size_t(looks)];
}

}  // namespace

float HighNow(const FloatingText& text) {
    return std::min(text.high, float(HighOf(text.looks)));
}

void ShowFloatingText(Looks looks, const QString& text, QPointF position, QColor color) {
    const bool isDamage = looks == Looks::Damage;
    const float seconds = isDamage ? 1.5f : looks == Looks::XP ? 3.5f : 2.0f;
    FloatingText* made = Make(looks, text, position, color.isValid() ? color : ColorOf(looks), seconds);
    if (!made) return;
    if (isDamage) {
        Tween(*made, made->position, made->position + QVector2D(0, float(RiseOf(looks))), 1,
              {.ease = Ease::OutCubic});
        Tween(*made, made->scale, 0, 0.5f, {.delay = 1});
    } else if (looks == Looks::XP) {
        Tween(*made, made->alpha, 0, 1.5f, {.delay = 2});
    } else {
        made->scale = 0;
        Tween(*made, made->scale, 1, 0.35f, {.isRealTime = looks == Looks::Word});
    }
}

void ShowWord(const QString& text, QPointF position, QColor color) {
    FloatingText* made = Make(Looks::Word, text, position, color.isValid() ? color : ColorOf(Looks::Word), 2);
    if (!made) return;
    made->scale = 0;
    Tween(*made, made->scale, 1, 0.5f, {.ease = Ease::OutElastic, .isRealTime = true});
}

FloatingText* ShowSign(const Sprite& sprite, QPointF position, float seconds) {
    FloatingText* made = Make(Looks::Sign, {}, position, Qt::white, seconds);
    if (made) made->sprite = sprite;
    return made;
}
