// All controls in all their states and scripts.
#include "app/game_window.h"
#include "host/controls/frames.h"
#include "ports/screens.h"
#include "shot.h"

#include <QCoreApplication>
#include <QDir>

namespace {

// Fills one screen with samples of the controls and has it photographed. The constant tables hold
// texts in six languages and a list of formations; the constructor of ControlsGallery turns them
// into rows and sets the single controls to differing states. The subject at the end shows the
// gallery, takes the picture and closes it again. No battle is needed, and the texts are fixed
// here instead of being translated, so the picture doesn't depend on a scenario or a language.
struct Sample {
    const char *language, *heading, *text, *action;
};
// Latin, Greek, Cyrillic, Chinese, Japanese and Korean: a font that lacks a script gives itself
// away in the picture.
constexpr Sample kSamples[] = {
    {"EN", "Order of battle", "The 3rd Division holds the bridge at Vyborg.", "End turn"},
    {"GR", "Διάταξη μάχης", "Η 3η Μεραρχία κρατά τη γέφυρα του Βίμποργκ.", "Τέλος γύρου"},
    {"RU", "Боевой порядок", "3-я дивизия удерживает мост у Выборга.", "Конец хода"},
    {"CNS", "战斗序列", "第3师正在坚守维堡的桥梁。", "结束回合"},
    {"JP", "戦闘序列", "第3師団がヴィボルグの橋を守っている。", "ターン終了"},
    {"KR", "전투 서열", "제3사단이 비보르크의 다리를 지키고 있다.", "턴 종료"},
};

// Plain pointers to literals, which lets the table be constexpr; they become Qt strings only when
// a row is filled. The strength has to lie between 0 and 100, the range of the row's slider.
struct Formation {
    const char *picture, *name, *place;
    int strength, price;
};
constexpr Formation kFormations[] = {
    {"sword", "Ski Battalion 7", "Suomussalmi", 92, 40},
    {"sword", "Infantry Regiment 16", "Tolvajärvi", 64, 55},
    {"supply", "Supply column", "Joensuu", 100, 25},
    {"star", "Jäger Brigade", "Vyborg", 38, 120},
    {"sword", "Field Artillery 3", "Kollaa", 81, 90},
    {"map", "Reconnaissance Squadron", "Sortavala", 100, 75},
    {"sword", "Frontier Guards", "Petsamo", 57, 35},
    {"sword", "Coastal Battery", "Koivisto", 100, 60},
};

}  // namespace

// One row of the language samples. The language is a CONSTANT property without a change signal, so
// it has to be set while the row is being added: whoever has read it isn't told of a later change.
class GallerySample : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString language MEMBER language CONSTANT)
    CONTROL(Label, heading)
    CONTROL(Label, text)
    CONTROL(Button, action)

  public:
    QString language;
};

// One row of the list of units; its picture is CONSTANT too and follows the same rule.
class GalleryUnit : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString picture MEMBER picture CONSTANT)
    CONTROL(Label, name)
    CONTROL(Label, place)
    CONTROL(Label, price)
    CONTROL(Slider, strength)

  public:
    QString picture;
};

// Holds all controls by value. The screen works on this very object, so it has to live until the
// screen is closed.
class ControlsGallery : public QObject {
    Q_OBJECT
    Q_PROPERTY(QStringList icons MEMBER icons CONSTANT)
    CONTROL(Label, links)
    CONTROL(Label, money)
    CONTROL(Label, manpower)
    CONTROL(Label, date)
    CONTROL(Button, ready)
    CONTROL(Button, refused)
    CONTROL(Button, endTurn)
    CONTROL(Toggle, fog)
    CONTROL(Toggle, weather)
    CONTROL(Toggle, locked)
    CONTROL(Label, volumeText)
    CONTROL(Label, difficultyText)
    CONTROL(Slider, volume)
    CONTROL(Slider, difficulty)
    CONTROL(Dropdown, country)
    CONTROL(Dropdown, type)
    CONTROL(TextField, search)
    CONTROL(TextField, name)
    CONTROL(TextField, password)
    CONTROL(UIWindowController, reserve)
    CONTROL_ROWS(Picture, pictures)
    CONTROL_ROWS(GallerySample, samples)
    CONTROL_ROWS(GalleryUnit, units)
    CONTROL(TooltipHost, tooltips)

  public:
    ControlsGallery();

    // The two frames are members, while the properties deal in pointers; hence the getters below,
    // which hand out addresses. The gallery remains the owner, and nobody may delete them.
    MessageFrame message;
    ConfirmationFrame question;
    QStringList icons;
    Q_PROPERTY(QObject* message READ messageOf CONSTANT)
    Q_PROPERTY(QObject* question READ questionOf CONSTANT)
    QObject* messageOf() { return &message; }
    QObject* questionOf() { return &question; }
};

// Everything is set here, before the gallery is shown, since the icons and the frames are
// announced as CONSTANT.
ControlsGallery::ControlsGallery() {
    // Reads the folder beside the program, so a new icon appears without a change here. If the
    // folder is missing, the list is just empty.
    for (const QString& file :
         QDir(QCoreApplication::applicationDirPath() + "/screens/style/icons").entryList({"*.svg"})) {
        // Cuts off the ending: "sword.svg" becomes "sword".
        icons << file.chopped(4);
    }
    // The label's text carries its own markup, here a colour for the income.
    money = "1,240 <color=#9fbf7f>+86</color>";
    manpower = "482k";
    date = "14 February 1940";
    links = "Read the <link=https://example.org/manual><u>field manual</u></link> before you attack.";
    ready.SetText("Deploy");
    ready.SetTooltip("Puts the unit on the map.");
    refused.SetText("Disabled");
    refused.SetInteractable(false);
    endTurn.SetText("End turn");
    endTurn.SetWanted(true);
    fog.SetText("Fog of war");
    fog.SetValue(true);
    weather.SetText("Weather");
    locked.SetText("Partisans");
    locked.SetValue(true);
    // On and yet locked, a state that the two toggles above don't have.
    locked.SetInteractable(false);
    // This text and the next are not derived from the sliders: 65% has to agree with 0.65 below,
    // and x3 with 3.
    volumeText = "Music volume: 65%";
    difficultyText = "Winter damage: x3";
    volume.SetValue(0.65f);
    // The range comes before the value, so that 3 already lies within 1 to 5 when it is set.
    difficulty.SetRange(1, 5, true);
    difficulty.SetValue(3);
    country.SetOptions({"Finland", "Norway", "Sweden", "Denmark"});
    type.SetOptions({"Infantry", "Artillery", "Tanks", "Aircraft"});
    type.SetValue(1);
    // The three fields show three cases: empty with a hint, filled, and filled but masked.
    search.SetPlaceholder("Find a unit");
    name.SetValue("Ski Battalion 7");
    password.SetValue("sisu1939");
    password.SetMasked(true);
    // Inside this loop `name` is the picture's name and hides the text field of the same name that
    // was filled above.
    for (const char* name :
         {"City", "Town", "Village", "Factory", "Airport", "Fort", "Mountain", "ThickForest1", "Marsh"}) {
        // The function gets the new row to fill. Like those below it borrows the loop's variable,
        // so it has to run before Add returns.
        pictures.Add([&](Picture& picture) { picture.SetPath(QString("Summer/") + name); });
    }
    reserve.SetTitle("Reserve");
    // 1072 + 512 = 1584, which leaves 16 to the right edge at the usual width of 1600.
    reserve.SetRect({1072, 92, 512, 347});
    for (const Sample& sample : kSamples) {
        samples.Add([&](GallerySample& row) {
            row.language = sample.language;
            row.heading = sample.heading;
            row.text = sample.text;
            row.action.SetText(sample.action);
        });
    }
    for (const Formation& formation : kFormations) {
        units.Add([&](GalleryUnit& row) {
            row.picture = formation.picture;
            row.name = formation.name;
            row.place = formation.place;
            // The price goes into a label and has to become text, whereas the strength stays a
            // number for the slider.
            row.price = QString::number(formation.price);
            row.strength.SetRange(0, 100);
            row.strength.SetValue(float(formation.strength));
        });
    }
    // Shown by hand, since no mouse rests on anything while the picture is taken.
    tooltips.Show("<b>Tolvajärvi</b>, town\nSupply 80%, held by two regiments");
    message.message_Text =
        "The enemy has crossed the ice north of <b>Koivisto</b>. Two battalions ask for orders.";
    message.close_button.SetText("Understood");
    question.description_text = "Declare war on Norway?";
    question.yes_button.SetText("Declare war");
    question.no_button.SetText("Not yet");
}

namespace {

const ShotSubject controls("controls", "all controls in all their states and scripts",
                           [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                               ControlsGallery gallery;
                               Screens::Show(&gallery, true);
                               // The result is kept, so that the screen can be closed after the
                               // picture and before the gallery goes out of scope.
                               const int result = take();
                               Screens::Close(&gallery);
                               return result;
                           });

}  // namespace

#include "controls.moc"
