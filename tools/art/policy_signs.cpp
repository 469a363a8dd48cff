/*
 * Paints the sign of a policy: one large icon, and for some policies a brass badge in the lower
 * right corner with a smaller icon or a short text. A table maps the policy's name to both parts.
 * DrawPolicySign looks the name up, paints the large icon and then lets DrawBadge work on top of
 * it. Both recolour their icons through DrawIcon, which reads them from the folder given by the
 * caller.
 */
#include "policy_signs.h"

#include "drawn.h"

#include <QFile>
#include <QMap>
#include <QPainter>
#include <QSvgRenderer>

#include <stdexcept>

namespace art {
namespace {

// The places and radii in DrawBadge and DrawPolicySign are pixels for this size and do not scale
// with it.
constexpr int kPolicySize = 96;
// Paper and ink are kept as text because DrawIcon writes them into the source of the icon. Brass
// only fills the badge's disc, so it is a colour.
const QByteArray kPolicyPaper = "#f0e9d6";
const QByteArray kPolicyInk = "#2a251e";
const QColor kPolicyBrass("#dcb96e");

// Both members point at literals, which live as long as the program, so copies of a sign can share
// them.
struct PolicySign {
    const char* about;
    const char* does = "";  // what the policy does about it: a smaller icon, or up to two letters
};

// The table is built on the first call and shared from then on. Its keys are the policies' names,
// and each name under about needs an icon file of that name. A second entry such as "speed" is a
// file too, while "x2" or "3" is printed as it stands.
const QMap<QString, PolicySign>& PolicySigns() {
    static const QMap<QString, PolicySign> signs{
        {"Efficient workers", {"hammer", "speed"}},
        {"Minimized destruction", {"factory", "shield"}},
        {"Magnetic mines", {"mine"}},
        {"Improved RADARs", {"radar"}},
        {"Improved hospitals", {"heal"}},
        {"Bigger command centers", {"staff", "plus"}},
        {"Infantry production focus", {"person", "coin"}},
        {"Armoured production focus", {"tank", "coin"}},
        {"Air production focus", {"plane", "coin"}},
        {"Guns production focus", {"gun", "coin"}},
        {"Naval production focus", {"ship", "coin"}},
        {"Infantry recruitment boost", {"person", "speed"}},
        {"Armoured recruitment boost", {"tank", "speed"}},
        {"Air recruitment boost", {"plane", "speed"}},
        {"Guns recruitment boost", {"gun", "speed"}},
        {"Naval recruitment boost", {"ship", "speed"}},
        {"Efficient modernization", {"upgrade", "coin"}},
        {"Import focus", {"transport", "coin"}},
        {"Blitzkrieg", {"lightning"}},
        {"Shore bombardment", {"ship", "target"}},
        {"Artillery barrage", {"gun", "target"}},
        {"Organized defense", {"shield"}},
        {"All weather", {"plane", "snow"}},
        {"Organized supply lines", {"supply", "plus"}},
        {"Air supremacy", {"plane", "star"}},
        {"Good diplomats", {"handshake"}},
        {"Careful planning", {"map", "x2"}},
        {"Cheap supplies", {"ammo", "coin"}},
        {"Better scientists", {"flask", "speed"}},
        {"Lessons of war", {"book"}},
        {"War experience", {"medal"}},
        {"Superior bombing protection", {"house", "plane"}},
        {"Fleet in being", {"ship", "star"}},
        {"Strategic Flexibility", {"shuffle"}},
        {"Landing experts", {"ship", "person"}},
        {"Highlands experts", {"terrain"}},
        {"Urban tactics", {"house"}},
        {"Desert rats", {"sun"}},
        {"Forest tactics", {"tree"}},
        {"Winter soldiers", {"snow"}},
        {"Scorched earth", {"flame"}},
        {"No step back", {"flag", "lock"}},
        {"Wolfpack", {"dive", "target"}},
        {"Human wave", {"people", "plus"}},
        {"Early mobilization", {"factory", "1"}},
        {"Partial mobilization", {"factory", "2"}},
        {"War economy", {"factory", "3"}},
        {"Total mobilization", {"factory", "4"}},
        {"War conscription", {"people", "1"}},
        {"Forced conscription", {"people", "2"}},
        {"Scraping the barrel", {"people", "3"}},
        {"Balanced approach", {"scales"}},
        {"Aggressive approach", {"sword"}},
        {"Secret police", {"eye"}},
        {"Forced labor", {"chain"}},
        {"Armoured skirts", {"tank", "shield"}},
        {"Improved AP shells", {"ammo", "tank"}},
        {"Magnetic grenades", {"grenade"}},
        {"Camouflage", {"hide"}},
        {"Winter equipment", {"snow", "gear"}},
        {"Better shovels", {"trench"}},
        {"Improved HQ", {"staff", "range"}},
        {"Industrial overtime", {"factory", "speed"}},
        {"Aggressive propaganda", {"horn"}},
        {"Construction engineering", {"hammer", "gear"}},
        {"Army training", {"person", "upgrade"}},
        {"Resistance suppression", {"people", "lock"}},
        {"Military scientists x1", {"flask", "1"}},
        {"Military scientists x2", {"flask", "2"}},
        {"Commanders development program", {"star", "book"}},
        {"Mutual Support Pact", {"handshake", "flag"}},
    };
    return signs;
}

void DrawIcon(QPainter& painter, const QString& file, const QByteArray& colour, const QRectF& place) {
    QFile icon(file);
    // A missing icon stops the work with the file's path in the message, rather than leaving a
    // sign without its picture.
    if (!icon.open(QIODevice::ReadOnly)) throw std::runtime_error(("There is no icon " + file).toStdString());
    // The colour is exchanged in the text of the icon before it is parsed, so the parts to be
    // coloured must be written exactly as "#fff". The long form "#ffffff" would also match at its
    // start and end up as the new colour followed by "fff".
    QSvgRenderer(icon.readAll().replace("#fff", colour)).render(&painter, place);
}

// The badge stands in a gap of its own, so that sign and badge can both be read at the size of a button.
void DrawBadge(QPainter& painter, const QString& does, const QString& icons) {
    // The badge's disc reaches from 53 to 95 on both axes and so just fits into the 96 pixels. The
    // circle before it has a radius 5 larger, which is the width of the gap.
    const QPointF centre(74, 74);
    painter.setPen(Qt::NoPen);
    painter.setCompositionMode(QPainter::CompositionMode_Clear);
    painter.drawEllipse(centre, 26, 26);
    // Clear mode leaves transparent pixels whatever the colour, so normal painting must be back
    // before the disc is filled.
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    painter.setBrush(kPolicyBrass);
    painter.drawEllipse(centre, 21, 21);
    const QRectF inside(centre - QPointF(16, 16), QSizeF(32, 32));
    // The length alone tells an icon from a text: "gear" is read as a file, "x2" is written out.
    // An icon for a badge therefore needs a name of at least three letters.
    if (does.size() > 2) return DrawIcon(painter, icons + '/' + does + ".svg", kPolicyInk, inside);
    QFont font("Roboto Condensed");
    font.setPixelSize(29);
    font.setBold(true);
    painter.setFont(font);
    // Text is painted with the pen, which was switched off for the circles.
    painter.setPen(QColor(QLatin1String(kPolicyInk)));
    painter.drawText(inside, Qt::AlignCenter, does);
}

}  // namespace

// The names come in the sorted order of the map's keys, not in the order of the table.
QStringList PolicySignNames() {
    return PolicySigns().keys();
}

QImage DrawPolicySign(const QString& name, const QString& icons) {
    // The name has to be one of PolicySignNames, spelled with the same capitals, because the entry
    // found is used directly.
    const PolicySign& sign = *PolicySigns().find(name);
    return Drawn({kPolicySize, kPolicySize}, [&](QPainter& painter) {
        const bool isAlone = *sign.does == '\0';
        // A sign alone is centred with a margin of 8 on each side. With a badge it keeps its size
        // of 80 but moves to the upper left, which leaves more room for the badge.
        const QRectF place = isAlone ? QRectF(8, 8, 80, 80) : QRectF(0, 0, 80, 80);
        DrawIcon(painter, icons + '/' + sign.about + ".svg", kPolicyPaper, place);
        // The badge must come second, as its gap is cut out of the icon already painted.
        if (!isAlone) DrawBadge(painter, sign.does, icons);
    });
}

}  // namespace art
