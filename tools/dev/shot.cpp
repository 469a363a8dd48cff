// ./dev shot: a picture of a screen, drawn as the game draws it.
#include "shot.h"

#include "app/game_window.h"
#include "base/enum_names.h"
#include "command.h"
#include "core/settings/player_settings.h"
#include "host/device.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "long_texts.h"
#include "ports/screens.h"

#include <QCommandLineParser>
#include <QElapsedTimer>

#include <cstdio>

// Turns a command line into a picture. Shot puts the given options into ShotSubject::options,
// takes the first word as the subject and the last as the output path, and hands the words between
// to the subject's show, along with a callback that saves the picture and returns the exit code.
// SpeakLanguage reads those same options, so it can only work once Shot has filled them. A
// language that isn't in the table leaves both the setting and the scene as they are.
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

namespace {

// Without a problem this is a plain listing and ends with 0; with one, the text goes to stderr and
// the exit code is 2.
int Help(const QString& problem) {
    if (!problem.isEmpty()) std::fprintf(stderr, "%s\n", qPrintable(problem));
    std::puts("./dev shot SUBJECT OUT.png [--scale of the interface] [--size 1600x900], with one of:");
    for (const auto* subject : ShotSubject::all()) std::printf("  %s %s\n", subject->name, subject->usage);
    return problem.isEmpty() ? 0 : 2;
}

int Shot(const QStringList& arguments) {
    QCommandLineParser parser;
    parser.addOptions({{"size", "", "size"}, {"scale", "", "scale", "1"}});
    for (const char* option : {"at", "zoom", "season", "layer", "weather", "nation", "select", "briefing",
                               "open", "language", "point", "turning"})
        parser.addOption({option, "", option});
    if (!parser.parse(QStringList("shot") + arguments)) return Help(parser.errorText());
    // Only options that were given are copied, so a subject can tell an absent one by its missing
    // entry.
    for (const QString& option : parser.optionNames()) ShotSubject::options[option] = parser.value(option);
    QStringList words = parser.positionalArguments();
    // No words at all just list the subjects; a single word lacks the path and is an error.
    if (words.size() < 2) return Help(words.isEmpty() ? "" : "Where shall the picture go?");
    const QString name = words.takeFirst();
    const QString path = words.takeLast();
    const double scale = parser.value("scale").toDouble();
    // A missing or unreadable side becomes 0: "1600" gives 1600 by 0, which isEmpty refuses below.
    const QStringList sides = parser.value("size").split('x');
    // Without a size the window grows with the scale: 1.5 gives 2400 by 1350.
    const QSize size = parser.isSet("size") ? QSize(sides.value(0).toInt(), sides.value(1).toInt())
                                            : (QSizeF(1600, 900) * scale).toSize();
    if (size.isEmpty() || scale <= 0) return Help("No such size or scale");

    const auto& all = ShotSubject::all();
    const auto named = [&](const QString& wanted) {
        return std::find_if(all.begin(), all.end(), [&](auto* one) { return one->name == wanted; });
    };
    auto subject = named(name);
    if (subject == all.end()) {  // a scenario, then
        subject = named("SCENARIO");
        // The word goes back to the front, because here it is the scenario's name and not the
        // subject's.
        words.prepend(name);
    }
    GameWindow window(size);
    Screens::SetScale.install({});  // not the settings'
    Screen::SetMode.install({});
    window.stage().SetScale(scale);
    // The callback borrows window and path by reference, so show has to call it before it returns.
    return (*subject)->show(window, words, [&] {
        const QImage picture = window.Shot();
        if (!picture.isNull() && picture.save(path)) return 0;
        std::fprintf(stderr, "%s could not be written\n", qPrintable(path));
        return 1;
    });
}

const DevCommand kShot("shot", "SUBJECT OUT.png: a picture of a screen; without a subject it lists them",
                       Shot);

}  // namespace
