// ./dev shot: a picture of a screen, drawn as the game draws it.
#include "shot.h"

#include "app/game_window.h"
#include "base/enum_names.h"
#include "base/files.h"
#include "command.h"
#include "core/settings/player_settings.h"
#include "host/device.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "long_texts.h"
#include "ports/screens.h"

#include <QTemporaryDir>

#include <cstdio>

// Runs the shot command and holds the steps that its subjects share. Shot copies the given options
// into ShotSubject::options, finds the subject by name, makes a window over a temporary data
// folder and calls the subject with a function that saves the picture. Subjects add themselves to
// the list as statics, so they are known before the command runs. SpeakLanguage, OpenMainMenu and
// ShowEurope read the same options, which must therefore be filled before a subject is shown. A
// language that is absent or unknown leaves the current one in place.
void SpeakLanguage() {
    const QString wanted = ShotSubject::options.value("language");
    if (wanted == "LONG") {
        LocalizationManager::SetActiveLocale(LongTexts());
    } else {
        const auto& codes = NamesOf(GameLanguages()).values;
        const auto language =
            std::find_if(codes.begin(), codes.end(), [&](auto& code) { return code.first == wanted; });
        if (language == codes.end()) return;
        PlayerSettings::Instance().Language = GameLanguages(language->second);
        LocalizationManager::SetLanguage(GameLanguages(language->second));
    }
    if (SceneTranslator::instance) SceneTranslator::instance->TranslateScene();
}

void OpenMainMenu() {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    // Comes after the scene is loaded, so that SpeakLanguage can also translate the texts already
    // on it.
    SpeakLanguage();
}

int ShowEurope(GameWindow& window, const std::function<int()>& take) {
    // The default goes where a given `--nation` would stand, so the scenario subject needs no
    // second way to learn it.
    if (!ShotSubject::options.contains("nation")) ShotSubject::options["nation"] = "Nazi Germany";
    return ShotSubject::find("SCENARIO")->show(window, {"Europe 1939"}, take);
}

namespace {

QString Usage(const ShotSubject& subject) {
    QStringList words{subject.name};
    if (!subject.choices.isEmpty()) words << '[' + subject.choices.join('|') + ']';
    // Usage that begins with a bracket goes on listing words and follows after a blank. Otherwise
    // it is a description and follows a colon, as in "research: the research timeline".
    return words.join(' ') + (subject.usage[0] == '[' ? " " : ": ") + subject.usage;
}

// A call without a problem is a plain request for the list and gives 0. With one, the problem goes
// to stderr and the result is 2.
int Help(const QString& problem) {
    if (!problem.isEmpty()) std::fprintf(stderr, "%s\n", qPrintable(problem));
    std::puts("./dev shot SUBJECT OUT.png, with one of these; --help tells its options:");
    for (const auto* subject : ShotSubject::all()) std::printf("  %s\n", qPrintable(Usage(*subject)));
    return problem.isEmpty() ? 0 : 2;
}

int Shot(const QCommandLineParser& given) {
    // optionNames holds only what the user typed, so the default scale of 1 is not copied, and
    // `contains` tells a subject whether an option was really given.
    for (const QString& option : given.optionNames()) ShotSubject::options[option] = given.value(option);
    QStringList words = given.positionalArguments();
    if (words.size() < 2) return Help(words.isEmpty() ? "" : "Where shall the picture go?");
    const QString name = words.takeFirst();
    // What is left between name and path belongs to the subject: "store Tank out.png" leaves just
    // "Tank".
    const QString path = words.takeLast();
    const double scale = given.value("scale").toDouble();
    const QStringList sides = given.value("size").split('x');
    // Without `--size` the window grows with the scale, so the same content fits: 1.5 gives 2400
    // by 1350.
    const QSize size = given.isSet("size") ? QSize(sides.value(0).toInt(), sides.value(1).toInt())
                                           : (QSizeF(1600, 900) * scale).toSize();
    // Text that is no number reads as 0 and ends here too, as does "1280" without a height.
    if (size.isEmpty() || scale <= 0) return Help("No such size or scale");

    const ShotSubject* subject = ShotSubject::find(name);
    if (!subject) {  // then the name is a scenario's
        subject = ShotSubject::find("SCENARIO");
        words.prepend(name);
    }
    // Declared before the window, so it is destroyed after it, and the folder lasts as long as
    // anything is shown.
    const QTemporaryDir folder;  // not the player's own settings, maps and mods
    Files::SetDataFolder(folder.path());
    GameWindow window(size);
    // Empty functions take the place of the real ones, so that settings applied later cannot undo
    // the scale set below.
    Screens::SetScale.install({});  // the command sets the scale, not the player's settings
    Screen::SetMode.install({});
    window.stage().SetScale(scale);
    return subject->show(window, words, [&] {
        const QImage picture = window.Shot();
        // The format follows from the path's ending. The code returned here reaches the shell
        // through the subject's own result.
        if (!picture.isNull() && picture.save(path)) return 0;
        std::fprintf(stderr, "%s could not be written\n", qPrintable(path));
        return 1;
    });
}

const DevCommand kShot(
    {.name = "shot",
     .what = "a picture of a screen; alone it lists what there is to see",
     .words = {{"[SUBJECT]", "one of those, or a scenario, with the words that it takes"},
               {"[WORD…]", ""},
               {"[OUT.png]", "where the picture goes"}},
     .options = {{"size", "of the window, such as 1280x800", "size"},
                 {"scale", "of the interface", "scale", "1"},
                 {"language", "such as DE, or LONG for English that is 40 % longer", "language"},
                 {"nation", "who plays, by country", "nation"},
                 {"at", "the hex in the middle", "column,row"},
                 {"zoom", "the height of the view, 5 to 100", "height"},
                 {"season", "Summer, Winter or Desert", "season"},
                 {"turning", "since winter began to come", "seconds"},
                 {"weather", "clear, rain or snow", "weather"},
                 {"layer", "political, staff or supplies", "layer"},
                 {"select", "a unit or a hex; \"next\" for the next unit", "column,row"},
                 {"briefing", "\"shown\" leaves it open", "shown"},
                 {"open", "a panel, such as attack, objectives, history, summary, victory, forecast",
                  "panel"},
                 {"point", "where the pointer rests, in pixels", "x,y"}},
     .run = Shot});

}  // namespace
