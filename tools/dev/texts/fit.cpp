// ./dev fit: whether every screen has room for long texts.
#include "app/game_window.h"
#include "base/files.h"
#include "battle/session.h"
#include "command.h"
#include "core/content/mod_base.h"
#include "core/players/turn.h"
#include "cut_texts.h"
#include "host/device.h"
#include "host/host.h"
#include "host/scenes.h"
#include "ports/screens.h"
#include "shot/shot.h"

#include <QDir>
#include <QTemporaryDir>

#include <cstdio>

namespace {

// Both are shared by the whole run: Fit sets the folder before the first check, and each Check
// adds to the count that becomes the exit code.
QString pictures;  // the folder where they go; empty: none are kept
int faults = 0;

void Check(GameWindow& window, const QString& name) {
    const QImage picture = window.Shot();
    // Saved before the waiting below, so the picture shows the first look and may have faults that
    // were gone a moment later.
    if (!pictures.isEmpty()) picture.save(pictures + '/' + name + ".png");
    QStringList found = FindCutTexts(window);
    constexpr int kPatience = 20;  // a list may still be making its rows, on a busy machine for long
    // Looks again up to 20 times, 0.1 seconds of running apart, and stops at the first clean look.
    // Each look replaces the one before, so only faults that last are counted. The window has to
    // draw again each time, as the search reads the sizes of drawn items.
    for (int i = 0; i < kPatience && !found.isEmpty(); ++i) {
        Host::RunFor(0.1);
        window.Shot();
        found = FindCutTexts(window);
    }
    if (ShotSubject::options.value("language") != "LONG") {
        for (const QString& text : FindTextsLeftInEnglish(window)) found << "in English: \"" + text + '"';
    }
    if (!found.isEmpty()) std::printf("%s\n  %s\n", qPrintable(name), qPrintable(found.join("\n  ")));
    std::fflush(stdout);
    faults += int(found.size());
}

struct OpenedSubject {
    const ShotSubject* subject;
    QStringList words;

    // The subject and its choice with a space between them. The same string is matched with the
    // command's words and names the data folder and the picture, so it has to be unique.
    QString name() const { return (QStringList(subject->name) + words).join(' '); }
};

// Every subject, alone and with each of its choices.
std::vector<OpenedSubject> AllSubjects(const QString& language) {
    std::vector<OpenedSubject> all;
    for (const ShotSubject* subject : ShotSubject::all()) {
        const QString name = subject->name;
        if (name == "drawing" || name == "units" || name == "SCENARIO") continue;
        // Samples of controls have English texts of their own in every language.
        const bool isSample = name == "controls" || name == "forms";
        if (isSample && language != "LONG") continue;
        all.push_back({subject, {}});
        for (const QString& word : subject->choices) all.push_back({subject, {word}});
    }
    return all;
}

// Handles and not bare pointers, because a component may be destroyed while the list is still in
// use; OpenPanels checks each before it touches it.
std::vector<Handle<Component>> ShownComponents() {
    std::vector<Handle<Component>> shown;
    for (Component* one : Scenes::Root().findChildren<Component*>()) {
        if (one->shown()) shown.emplace_back(one);
    }
    return shown;
}

// Opens the panels one after the other, as long as the battle goes on.
void OpenPanels(GameWindow& window, QStringList& names) {
    const auto before = ShownComponents();
    const auto children = Scenes::Root().findChildren<Component*>();
    const Player* player = Turn::now().currPlayer;
    while (!names.isEmpty()) {
        // Taken out of the caller's list before it is opened. If this panel ends the battle, Fit
        // begins another one with the rest and doesn't meet the same panel again.
        const QString name = names.takeFirst();
        std::fprintf(stderr, "panel %s\n", qPrintable(name));  // after a crash the last one is the culprit
        ShotPanel::all().value(name)();
        Host::RunFor(0.1);
        Check(window, "panel " + name);
        // The components are left as they are here: the battle in which they were counted has
        // moved on, and Fit resets everything before the next one.
        if (Session::now().isOver || Scenes::IsLoading() || Turn::now().currPlayer != player) return;
        for (const Handle<Component>& one : ShownComponents()) {
            if (!one || std::find(before.begin(), before.end(), one) != before.end()) continue;
            // A component that was there before but hidden belongs to the scene and will be needed
            // again, so it is only hidden. One that the panel has made is destroyed, or it would
            // lie over the next panel.
            children.contains(one.get()) ? one->Hide() : one->Destroy();
        }
        Host::RunFor(0.1);
    }
}

int Fit(const QCommandLineParser& given) {
    const QStringList sides = given.value("size").split('x');
    pictures = given.value("pictures");
    if (!pictures.isEmpty()) QDir().mkpath(pictures);

    GameWindow window({sides.value(0).toInt(), sides.value(1).toInt()});
    Screens::SetScale.install({});
    Screen::SetMode.install({});
    window.stage().SetScale(given.value("scale").toDouble());
    const QTemporaryDir folder;
    const auto begin = [&](const QString& name) {
        std::fprintf(stderr, "%s\n", qPrintable(name));
        Host::Reset();  // nothing of the subject before is left
        ModBase::activeMods.clear();
        // A folder for each subject, so that settings or saves of one can't change what the next
        // one shows.
        Files::SetDataFolder(folder.filePath(name));
        ShotSubject::options = {{"language", given.value("language")}, {"quick", ""}};
    };
    const QStringList wanted = given.positionalArguments(), share = given.value("part").split('/');
    // Deals the names out in turn. With part 1/3 the third, sixth and ninth are looked at, with
    // 2/3 the first, fourth and seventh, and 1/1 takes all. The counter moves on for each name
    // asked about, wanted or not, so this must be called once for each name and in the same order
    // in every part, or the parts would overlap or leave gaps.
    auto isWanted = [&, number = 0](const QString& name) mutable {
        const bool isInPart = ++number % share.value(1).toInt() == share[0].toInt() - 1;
        return isInPart && (wanted.isEmpty() || wanted.contains(name));
    };
    for (const OpenedSubject& opening : AllSubjects(given.value("language"))) {
        const QString name = opening.name();
        if (!isWanted(name)) continue;
        begin(name);
        opening.subject->show(window, opening.words, [&] { return Check(window, name), 0; });
    }
    QStringList panels = ShotPanel::all().keys();
    // Goes on with the same counter, so the panels are shared out together with the subjects.
    panels.removeIf([&](const QString& name) { return !isWanted("panel " + name); });
    // These two are opened from the menu. Taking them out of the list keeps them from being opened
    // in the battle as well, and if they aren't in it, this part has nothing to do with them.
    for (const char* ofMenu : {"generator", "languages"}) {
        if (!panels.removeOne(ofMenu)) continue;
        begin(ofMenu);
        // Only after begin, which replaces all options.
        ShotSubject::options["open"] = ofMenu;
        ShotSubject::find("menu")->show(window, {},
                                        [&] { return Check(window, QString("panel ") + ofMenu), 0; });
    }
    // Usually one battle serves many panels. Each round takes at least one name from the list, so
    // a panel that ends its battle costs a new start but can't hold up the rest.
    while (!panels.isEmpty()) {
        begin(panels.first());
        ShotSubject::find("SCENARIO")->show(window, {"Poland 1939"}, [&] {
            return OpenPanels(window, panels), 0;
        });
    }
    // The data folder must stop pointing into the temporary one, which is deleted when this
    // function returns.
    Host::Reset();
    Files::SetDataFolder({});
    std::printf("%d texts can't be read\n", faults);
    return faults == 0 ? 0 : 1;
}

const DevCommand kFit(
    {.name = "fit",
     .what = "texts that are cut or lie over others, in a language or when all are 40 % longer",
     .words = {{"[SUBJECT…]", "of ./dev shot, or \"panel NAME\""}},
     .options = {{"size", "of the window", "size", "1600x900"},
                 {"scale", "of the interface", "scale", "1"},
                 {"language", "such as DE, which also tells what is left in English", "language", "LONG"},
                 {"part", "one of several that are looked at side by side", "part", "1/1"},
                 {"pictures", "where all that is seen goes", "folder"}},
     .run = Fit});

}  // namespace
