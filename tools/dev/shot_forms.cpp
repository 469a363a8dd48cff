// What forms, tables and editors are made of.
#include "app/game_window.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"
#include "host/controls/long_list.h"
#include "host/controls/table_head.h"
#include "host/controls/tile_palette.h"
#include "ports/screens.h"
#include "shot.h"

// Shows a gallery of the controls that forms, tables and editors use, filled with sample values.
// The gallery's constructor sets up each control, and the table's head calls Sort, which reorders
// the sample rows and has the long list read them again. The subject shows the gallery, takes the
// picture and closes the screen while the gallery still exists.
class GalleryAbility : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isChanged MEMBER isChanged CONSTANT)
    CONTROL(Toggle, control)

  public:
    bool isChanged = false;
};

class GalleryRoom : public LongListRow {
    Q_OBJECT
    Q_PROPERTY(QStringList cells MEMBER cells NOTIFY placeChanged)

  public:
    QStringList cells;
};

class FormsGallery : public QObject {
    Q_OBJECT
    CONTROL(Dropdown, pages)
    CONTROL(TextField, name)
    CONTROL(NumberField, health)
    CONTROL(NumberField, range)
    CONTROL(NumberField, sight)
    CONTROL(Dropdown, country)
    CONTROL_ROWS(GalleryAbility, abilities)
    CONTROL(TableHead, head)
    CONTROL_LONG_LIST(GalleryRoom, rooms)
    CONTROL(TilePalette, terrain)

  public:
    FormsGallery();

  private:
    void Sort();

    std::vector<QStringList> all_{
        {"Winter in the north", "Mika", "Finland 1939", "3 / 4"},
        {"Only until midnight", "Jonas", "Europe 1939", "7 / 12"},
        {"Beginners welcome", "Ana", "Poland 1939", "1 / 2"},
        {"Second front", "Tomasz", "Normandy 1944", "2 / 2"},
        {"Slow and thoughtful, all winter", "Ingrid", "Barbarossa", "5 / 6"},
    };
};

FormsGallery::FormsGallery() {
    pages.SetOptions({"Values", "Options", "History"});
    name.SetValue("Ski Battalion 7");
    health.SetValue("120");
    range.SetValue("300");
    // The message is set by hand to show how a field with a problem looks; 300 lies outside the
    // range it names.
    range.SetProblem("A whole number from 0 to 255");
    sight.SetValue("2");
    country.SetOptions({"Finland", "Norway"});
    for (const char* text : {"Paratroopers", "Recon", "Engineers", "Cavalry", "Built by engineers",
                             "Cannot be captured", "Commander"}) {
        abilities.Add([&](GalleryAbility& row) {
            row.control.SetText(text);
            // The list's size serves as a counter. It leaves a remainder of 1 at 1 and 4, among
            // others, so the row marked as changed at 4 is also one that is switched on.
            row.control.SetValue(abilities.size() % 3 == 1);
            row.isChanged = abilities.size() == 4;
        });
    }
    head.SetTitles({"Room", "Host", "Scenario", "Players"});
    // Must be set before the Press below, which is meant to sort the table right away.
    head.onSorted = [this] { Sort(); };
    // Looks up the row in all_ each time it is called, so a new order needs no copying, only a
    // refresh. It is set before the length, so that rows can be filled as soon as there are any.
    rooms.fill = [this](GalleryRoom& row, int place) { row.cells = all_[size_t(place)]; };
    rooms.SetLength(int(all_.size()));
    head.Press(1);
    QStringList names, pictures;
    for (const char* kind : {"Plain", "Road", "ThickForest1", "ThinForest1", "Hill", "Mountain", "Marsh",
                             "City", "Town", "Village", "Factory", "Airport", "Fort"}) {
        names << kind;
        // Both lists grow together, so a name and its picture share an index: "Hill" goes with
        // "Summer/Hill".
        pictures << QString("Summer/") + kind;
    }
    terrain.SetChoices(names, pictures);
    terrain.SetValue(2);
}

void FormsGallery::Sort() {
    // Rows with equal cells keep their earlier order, so sorting by host and then by scenario
    // leaves the hosts sorted within a scenario. Equal cells give false in both directions, as the
    // sort requires.
    std::stable_sort(all_.begin(), all_.end(), [&](const QStringList& a, const QStringList& b) {
        // Cells are compared as text, even the numbers of players: "1 / 2" comes before "2 / 2",
        // but a "12 / 12" would come before both.
        const int order = a[head.column()].compare(b[head.column()]);
        return head.isDescending() ? order > 0 : order < 0;
    });
    rooms.Refresh();
}

static const ShotSubject forms("forms", "what forms, tables and editors are made of",
                               [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                                   FormsGallery gallery;
                                   Screens::Show(&gallery, true);
                                   const int result = take();
                                   Screens::Close(&gallery);
                                   return result;
                               });

#include "shot_forms.moc"
