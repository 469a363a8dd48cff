#include "board/floating_texts.h"

#include "board/board.h"
#include "core/settings/player_settings.h"
#include "host/device.h"
#include "host/tween.h"
#include "ports/map_camera.h"

namespace {

using Looks = FloatingText::Looks;

// What rises from one place at a time stands in lines below one another.
QPointF FindFreeLine(QPointF position) {
    const double pixels =
        Screen::Size().height() / std::max(1.0, 2.0 * double(MapCamera::OrthographicSize()));
    const double high = std::max(2.1, 24 / std::max(1.0, pixels));
    const auto isTaken = [&](const auto& text) {
        const QPointF away = text->position.toPointF() - position;
        return !text->sprite && std::abs(away.x()) < 2 * high && std::abs(away.y()) < 0.9 * high;
    };
    const auto& texts = Board::instance->floatingTexts.objects();
    for (int line = 0; line < 4 && std::any_of(texts.begin(), texts.end(), isTaken); ++line) {
        position.ry() -= high;
    }
    return position;
}

FloatingText* Make(Looks looks, const QString& text, QPointF position, QColor color, float seconds) {
    if (!Board::instance || !MapCamera::IsWatched()) return nullptr;
    if (looks != Looks::Sign) position = FindFreeLine(position);
    Arena<FloatingText>& texts = Board::instance->floatingTexts;
    FloatingText& made = texts.Make();
    made.looks = looks;
    made.text = text;
    made.position = QVector2D(position);
    made.color = color;
    Tween(made, seconds, [](float) {}, {.onDone = [&] { texts.Remove(made); }});
    return &made;
}

QColor ColorOf(Looks looks) {
    if (looks == Looks::Damage && PlayerSettings::Instance().ColorBlindMode) {
        return QColor::fromRgbF(0, 0.6992469f, 1);
    }
    static const QColor kColors[] = {"#b3261e", "#d98f1f", "#6d8f3c", "#2f6f9f", "#1b2126", Qt::white};
    return kColors[size_t(looks)];
}

}  // namespace

void ShowFloatingText(Looks looks, const QString& text, QPointF position, QColor color) {
    const bool isDamage = looks == Looks::Damage;
    const float seconds = isDamage ? 1.5f : looks == Looks::XP ? 3.5f : 2.0f;
    FloatingText* made = Make(looks, text, position, color.isValid() ? color : ColorOf(looks), seconds);
    if (!made) return;
    if (isDamage) {
        Tween(*made, made->position, made->position + QVector2D(0, 2), 1, {.ease = Ease::OutCubic});
        Tween(*made, made->scale, 0, 0.5f, {.delay = 1});
    } else if (looks == Looks::XP) {
        Tween(*made, made->position, made->position + QVector2D(0, 2.5f), 1);
        Tween(*made, made->alpha, 0, 1.5f, {.delay = 2});
    } else {
        made->scale = 0;
        Tween(*made, made->scale, 1, 0.35f);
    }
}

void ShowWord(const QString& text, QPointF position, QColor color) {
    FloatingText* made = Make(Looks::Word, text, position, color.isValid() ? color : ColorOf(Looks::Word), 2);
    if (!made) return;
    made->scale = 0;
    Tween(*made, made->scale, 1, 0.5f, {.ease = Ease::OutElastic});
}

FloatingText* ShowSign(const Sprite& sprite, QPointF position, float seconds) {
    FloatingText* made = Make(Looks::Sign, {}, position, Qt::white, seconds);
    if (made) made->sprite = sprite;
    return made;
}
