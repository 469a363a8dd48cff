// What forms and editors are made of.
#include "app/game_window.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"
#include "host/controls/tile_palette.h"
#include "ports/screens.h"
#include "shot.h"

// Fills a form with sample values in the controls that editors use, and takes its picture.
// GalleryAbility is one row with a toggle and a mark for a change, and FormsGallery holds a list
// of such rows beside its single controls. The gallery's constructor sets all values, so the
// subject at the end only has to show it, take the picture and close it.
class GalleryAbility : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isChanged MEMBER isChanged CONSTANT)
    CONTROL(Toggle, control)

  public:
    bool isChanged = false;
};

// Being a Q_OBJECT class inside a .cpp file, it needs the include of forms.moc at the end; without
// that its meta-object code would be missing.
class FormsGallery : public QObject {
    Q_OBJECT
    CONTROL(Dropdown, pages)
    CONTROL(TextField, name)
    CONTROL(NumberField, health)
    CONTROL(NumberField, range)
    CONTROL(NumberField, sight)
    CONTROL(Dropdown, country)
    CONTROL_ROWS(GalleryAbility, abilities)
    CONTROL(TilePalette, terrain)

  public:
    FormsGallery();
};

FormsGallery::FormsGallery() {
    pages.SetOptions({"Values", "Options", "History"});
    name.SetValue("Ski Battalion 7");
    health.SetValue("120");
    range.SetValue("300");
    // The problem is set by hand to fit the 300 above, which lies outside 0 to 255.
    range.SetProblem("A whole number from 0 to 255");
    sight.SetValue("2");
    country.SetOptions({"Finland", "Norway"});
    for (const char* text : {"Paratroopers", "Recon", "Engineers", "Cavalry", "Built by engineers",
                             "Cannot be captured", "Commander"}) {
        abilities.Add([&](GalleryAbility& row) {
            row.control.SetText(text);
            // Every third row is switched on: sizes 1 and 4 both leave 1 when divided by 3. The
            // size 4 also sets isChanged below, so one row is both on and changed.
            row.control.SetValue(abilities.size() % 3 == 1);
            row.isChanged = abilities.size() == 4;
        });
    }
    QStringList names, pictures;
    for (const char* kind : {"Plain", "Road", "ThickForest1", "ThinForest1", "Hill", "Mountain", "Marsh",
                             "City", "Town", "Village", "Factory", "Airport", "Fort"}) {
        names << kind;
        // Both lists grow together, so a name and its picture share one index: "Road" goes with
        // "Summer/Road".
        pictures << QString("Summer/") + kind;
    }
    terrain.SetChoices(names, pictures);
    terrain.SetValue(2);
}

static const ShotSubject forms("forms", "what forms and editors are made of",
                               [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                                   FormsGallery gallery;
                                   Screens::Show(&gallery, true);
                                   const int result = take();
                                   // The gallery lives on this function's stack, so it is closed
                                   // before the return destroys it; the result is kept aside for
                                   // that.
                                   Screens::Close(&gallery);
                                   return result;
                               });

#include "forms.moc"
