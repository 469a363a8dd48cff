/*
 * Walks the tree of visible items on each screen of the stage and measures the written texts in
 * scene coordinates. On the way down, a place is handed from parent to child: the plate that must
 * hold a text, the part of the screen where it shows, and the button around it. Faults of a single
 * text are reported during the walk, while overlaps are looked for afterwards, when all texts and
 * buttons of that screen are gathered. A second, simpler walk looks for texts that are still the
 * English ones. Both read the sizes and properties of live items, so the window must have drawn
 * before.
 */
#include "cut_texts.h"

#include "app/game_window.h"
#include "editor/map/map_files.h"
#include "host/assets.h"
#include "host/controls/markup.h"
#include "i18n/localization_manager.h"

#include <QFontMetricsF>
#include <QQmlProperty>
#include <QQuickItem>
#include <QRegularExpression>
#include <QSet>

namespace {

constexpr double kSlack = 2;  // pixels that nobody misses

// Handed down by value, so that what an item changes holds for its descendants and not for its
// siblings. The ground is never null during a search, since the walk begins with the screen
// itself.
struct Place {
    QRectF bounds;  // of the plate on which an item stands
    QRectF seen;    // of the part of the screen where it can be seen
    const QQuickItem* ground = nullptr;
    const QQuickItem* control = nullptr;
};

// An empty text marks a control, which is how the comparison chooses its message.
struct Shown {
    QRectF area;
    QString text;
    Place place;
};

bool Fills(const QQuickItem& item) {
    // Alpha goes from 0 to 255, so a rectangle with 100 or less is taken for a tint through which
    // the things below can still be read.
    return item.inherits("QQuickRectangle") && item.property("color").value<QColor>().alpha() > 100;
}

// Whether the item looks like a plate for what lies on it: by itself, or by a child that fills it.
bool IsGround(const QQuickItem& item) {
    if (Fills(item) || item.inherits("QQuickAbstractButton")) return true;
    const auto children = item.childItems();
    return std::any_of(children.begin(), children.end(), [&](const QQuickItem* child) {
        return Fills(*child) && child->isVisible() && child->size() == item.size();
    });
}

QRectF AreaOf(const QQuickItem& item) {
    // Mapping to the scene includes the position and scale of all parents, so areas from different
    // branches can be compared.
    return item.mapRectToScene({0, 0, item.width(), item.height()});
}

// Where the letters are, which may be more or less than the item.
QRectF WrittenArea(const QQuickItem& text) {
    // The content can be larger than the item. In an item 100 wide, a centred text of 140 gets x =
    // -20 and so sticks out by 20 on both sides; that negative offset is what later shows it to be
    // beyond its place.
    const QSizeF size(text.property("contentWidth").toReal(), text.property("contentHeight").toReal());
    const int across = text.property("horizontalAlignment").toInt();
    const int down = text.property("verticalAlignment").toInt();
    const double x = across & Qt::AlignRight     ? text.width() - size.width()
                     : across & Qt::AlignHCenter ? (text.width() - size.width()) / 2
                                                 : 0;
    const double y = down & Qt::AlignBottom    ? text.height() - size.height()
                     : down & Qt::AlignVCenter ? (text.height() - size.height()) / 2
                                               : 0;
    return text.mapRectToScene({{x, y}, size});
}

constexpr int kWrap = 4;  // QML's Text.Wrap: between words, else anywhere

// Splits the text where a line may end anyway and measures each piece by itself: a piece wider
// than the item can only have been broken inside. "Anna-Maria" is measured as "Anna" and "Maria".
// Marks become spaces, so that their letters aren't measured, and East Asian characters count as
// ends, since lines may break between them.
bool HasBrokenWord(const QQuickItem& item, QString text) {
    static const QRegularExpression kMarks("<[^>]*>"), kEnds("[\\s\\-–/\\x{ad}\\x{2e80}-\\x{ffff}]+");
    QFont font = item.property("font").value<QFont>();
    // A text that shrinks to fit is drawn smaller than its font property says, so the size really
    // used is asked for. When it can't be read it comes as 0, and the font stays as it is.
    if (const int size = QQmlProperty(const_cast<QQuickItem*>(&item), "fontInfo.pixelSize").read().toInt())
        font.setPixelSize(size);
    const QFontMetricsF letters(font);
    const QStringList words = text.replace(kMarks, " ").split(kEnds);
    return std::any_of(words.begin(), words.end(), [&](const QString& word) {
        return letters.horizontalAdvance(word) > item.width() + kSlack;
    });
}

class Search {
  public:
    QStringList faults;

    void LookAt(const QQuickItem& screen, const QRectF& table) {
        // Only the faults are kept from one screen to the next. Texts of different screens are
        // never compared, as one screen may rightly lie over another.
        shown_.clear();
        controls_.clear();
        Walk(screen, {table, table, &screen});
        // Each pair of texts is compared once, the one met earlier in the walk as the lower.
        // Against a control, the text is always the lower one.
        for (size_t i = 0; i < shown_.size(); ++i) {
            for (size_t j = i + 1; j < shown_.size(); ++j) Compare(shown_[i], shown_[j]);
            for (const Shown& control : controls_) {
                // A text within a control stands on it, as on the plates of lists.
                const bool isBeside =
                    !control.area.adjusted(-kSlack, -kSlack, kSlack, kSlack).contains(shown_[i].area);
                if (isBeside) Compare(shown_[i], control);
            }
        }
    }

  private:
    void Report(const char* what, const QString& text, const QString& other = {}) {
        // The texts are part of the fault, so the same one found again, on another screen or in
        // many rows of a list, is told once. Texts that agree in their first 60 letters count as
        // the same.
        const QString fault = QString("%1: \"%2\"").arg(what, text.simplified().left(60)) +
                              (other.isEmpty() ? "" : ", \"" + other.simplified().left(60) + '"');
        if (!faults.contains(fault)) faults << fault;
    }

    void Walk(const QQuickItem& item, Place place) {
        if (!item.isVisible() || item.opacity() < 0.05) return;
        const QRectF area = AreaOf(item);
        if (item.inherits("QQuickFlickable")) {
            // The view limits what is seen, but not how far down or up a text may stand: the
            // bounds run from -1e6 to 1e6 in height, and only the width still binds.
            place.seen &= area;
            place.bounds = {area.x(), -1e6, area.width(), 2e6};  // what is below can be scrolled to
        } else if (IsGround(item)) {
            place.bounds = area;
            place.ground = &item;
        }
        if (item.clip()) place.seen &= area;
        if (item.inherits("QQuickAbstractButton")) {
            place.control = &item;
            // An empty text tells Compare that this is a control. The area is cut to what is seen,
            // so a button that is scrolled away lies under nothing.
            controls_.push_back({area & place.seen, "", place});
        }
        if (item.inherits("QQuickText")) Read(item, place);
        for (const QQuickItem* child : item.childItems()) Walk(*child, place);
    }

    // Whether the control's tooltip has the whole text, as for names that players write.
    static bool IsTold(const QString& text, const QQuickItem* control) {
        // Without a control, or when its model is no object, there is no tooltip to make up for
        // the cut. Both sides are compared as plain text, since either may have marks.
        const QObject* model = control ? control->property("model").value<QObject*>() : nullptr;
        return model &&
               Markup::ToPlain(model->property("tooltip").toString()).contains(Markup::ToPlain(text));
    }

    void Read(const QQuickItem& item, const Place& place) {
        const QString text = item.property("text").toString();
        const QRectF area = WrittenArea(item);
        // A text that is wholly scrolled or clipped away is no fault, and it must not take part in
        // the comparisons either.
        if (text.isEmpty() || !area.intersects(place.seen)) return;
        if (item.property("truncated").toBool() && !IsTold(text, place.control)) Report("cut", text);
        if (!place.bounds.adjusted(-kSlack, -kSlack, kSlack, kSlack).contains(area))
            Report("beyond its place", text);
        if (item.property("wrapMode").toInt() == kWrap && HasBrokenWord(item, text))
            Report("broken within a word", text);
        // Lines keep some air above and below their letters.
        shown_.push_back({area.adjusted(1, 4, -1, -4) & place.seen, text, place});
    }

    void Compare(const Shown& lower, const Shown& upper) {
        const QRectF both = lower.area & upper.area;
        // Rectangles that don't meet give an empty one, which also ends here.
        if (both.width() < kSlack || both.height() < kSlack) return;
        // A popup may cover what lies below it. The lower text counts as hidden when the other
        // stands on a different ground that covers it whole; if the ground covers only a part, the
        // overlap is reported.
        const bool isHidden =
            upper.place.ground != lower.place.ground && AreaOf(*upper.place.ground).contains(lower.area);
        if (isHidden) return;
        upper.text.isEmpty() ? Report("under a control", lower.text)
                             : Report("over each other", lower.text, upper.text);
    }

    std::vector<Shown> shown_;
    std::vector<Shown> controls_;
};

// English texts that the chosen language says in other words.
QSet<QString> EnglishOnly() {
    QSet<QString> english, own;
    const Locale_Base original = LocalizationManager::GetLocale(GameLanguages::EN);
    // Compared by text and not by key, so a word that is the same in both languages drops out in
    // the subtraction below. Trimming must match the one in FindTexts, or equal texts would be
    // missed.
    for (const auto& [key, text] : original.keyValuePairs) english << text.trimmed();
    for (const auto& [key, text] : LocalizationManager::activeLocale.keyValuePairs) own << text.trimmed();
    // Maps and sounds are called like their files.
    if (EditedMap::selectedMap) english.remove(EditedMap::selectedMap->completeBaseName());
    // Only the last part of each path is taken out, as that is the name by which a sound would be
    // shown.
    for (const char* folder : {"Sounds/Moving", "Sounds/Attacking"}) {
        for (const QString& path : Assets::List(folder)) english.remove(path.section('/', -1));
    }
    return english - own;
}

// The search goes through the whole table but compares whole texts only: an English piece within a
// longer message isn't found. Each text is listed once, however often it is shown.
void FindTexts(const QQuickItem& item, const QSet<QString>& wanted, QStringList& found) {
    if (!item.isVisible()) return;
    const QString text = item.inherits("QQuickText") ? item.property("text").toString().trimmed() : QString();
    if (wanted.contains(text) && !found.contains(text)) found << text;
    for (const QQuickItem* child : item.childItems()) FindTexts(*child, wanted, found);
}

}  // namespace

QStringList FindTextsLeftInEnglish(GameWindow& window) {
    QStringList found;
    FindTexts(*window.stage().table(), EnglishOnly(), found);
    return found;
}

QStringList FindCutTexts(GameWindow& window) {
    Search search;
    const QRectF table({0, 0}, QSizeF(window.size()));
    // Each screen of the stack gets its own walk, while the one Search collects the faults of all
    // of them.
    for (const QQuickItem* screen : window.stage().Stack()) search.LookAt(*screen, table);
    return search.faults;
}
