/*
 * Derives from a map file's path and title how lists show it: its group, its title and, for
 * campaigns, the side it is made for.
 */
#include "menus/file_order.h"

#include "core/persistence/scenario_files.h"
#include "i18n/translate.h"

#include <QDir>
#include <QFileInfo>
#include <QHash>

QString GroupOf(const QFileInfo& file) {
    const QString folder = file.dir().dirName();
    return folder == "Standalone Scenarios" ? Translate("txt-standalone scenarios")
           : folder == "Maps"               ? Translate("txt-tag maps")
                                            : folder;
}

QString TitleOf(const QFileInfo& file) {
    // A title given by the author wins; otherwise the localized file name serves, with underscores
    // turned into spaces.
    const QString title = Utils::AuthorsTitle(file);
    return title.isEmpty() ? LocalizedScenario(file).replace('_', ' ').trimmed() : title;
}

bool IsTutorial(const QFileInfo& file) {
    return file.fileName().contains("Tutorial");
}

// "/Campaigns/Nazi Germany/Western/1940/…"
static QString CountryOf(const QFileInfo& battle) {
    // Counted from the end, so the root folder doesn't matter: -1 is the year, -2 the front, -3
    // the country.
    return battle.path().section('/', -3, -3);
}

QString SideOf(const QFileInfo& file) {
    const QString country = CountryOf(file);
    const bool axis = country == "Nazi Germany" || country == "Japan";
    return Translate(axis ? "txt-axis side" : "txt-allies side");
}

// From the broadest name to the narrowest; SidesOf takes the first that is unique.
static QStringList NamesFor(const QFileInfo& battle) {
    const QString nation = LocalizedCountry(CountryOf(battle)), front = battle.path().section('/', -2, -2);
    return {SideOf(battle), nation,
            JoinNames({nation, Translate(front == "Eastern" ? "txt-eastern front" : "txt-western front")})};
}

std::function<QString(const QFileInfo&)> SidesOf(const std::vector<QFileInfo>& campaigns) {
    QHash<QString, int> uses;
    const auto use = [](const QFileInfo& battle, const QString& name) {
        return TitleOf(battle) + '/' + name;
    };
    for (const QFileInfo& battle : campaigns) {
        // If "Operation Overlord" exists for Nazi Germany, Great Britain and USA, the axis name is
        // used once and stays, while the allied one is used twice, so those two show their
        // nations.
        for (const QString& name : NamesFor(battle)) ++uses[use(battle, name)];
    }
    return [uses, use](const QFileInfo& battle) {
        const QStringList names = NamesFor(battle);
        const auto own = std::find_if(names.begin(), names.end(),
                                      [&](const QString& name) { return uses.value(use(battle, name)) < 2; });
        return own == names.end() ? names.last() : *own;
    };
}
