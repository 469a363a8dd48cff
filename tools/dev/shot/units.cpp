// All counters of the unit catalogue, nation by nation: what a player sees on the map.
#include "app/game_window.h"
#include "board/sprites.h"
#include "core/units/unit.h"
#include "countries.h"
#include "host/assets.h"
#include "ports/screens.h"
#include "shot.h"
#include "unit_table.h"

#include <QSet>
#include <QVariantList>

// Shows unit counters as one flat list of cells, each a map with a counter, a picture and a name.
// The constructor builds the list from the unit table, and the screen reads it through the
// property. The subject keeps the sheet on its stack, so the screen is closed after the picture
// and before the sheet is destroyed.
class UnitSheet : public QObject {
    Q_OBJECT
    Q_PROPERTY(QVariantList cells MEMBER cells CONSTANT)

  public:
    explicit UnitSheet(const QStringList& nations);

    QVariantList cells;
};

// Units that several nations share are shown once, with the first of them.
UnitSheet::UnitSheet(const QStringList& nations) {
    QSet<Symbol> shared;
    QString last;
    for (const auto& unit : ReadUnitTable("content/units", Countries())) {
        const QString country = unit->Country.text();
        if (!nations.isEmpty() && !nations.contains(country)) continue;
        const QString picture = Assets::PathOf(Utils::GetUnitSprite(*unit));
        if (picture.startsWith("Units/Shared/")) {
            // The name decides, not the picture, so two differently named units with one shared
            // picture both appear.
            if (shared.contains(unit->Name)) continue;
            shared.insert(unit->Name);
        }
        // A flag cell opens each run of units from one country. As this comes after the skipping
        // above, a country whose units were all shown before gets no flag.
        if (std::exchange(last, country) != country)
            cells << QVariantMap{{"counter", "Flags/" + country}, {"picture", ""}, {"name", country}};
        cells << QVariantMap{{"counter", Assets::PathOf(Utils::GetUnitBackground(*unit))},
                             {"picture", picture},
                             {"name", unit->Name.text()}};
    }
}

namespace {

const ShotSubject units("units", "[NATION …] all counters of these nations, or of all; give a large --size",
                        [](GameWindow&, const QStringList& nations, const std::function<int()>& take) {
                            UnitSheet sheet(nations);
                            Screens::Show(&sheet, true);
                            const int result = take();
                            Screens::Close(&sheet);
                            return result;
                        });

}  // namespace

#include "units.moc"
