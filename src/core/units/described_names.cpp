/*
 * Translates descriptive unit names by finding a known kind of unit in the English name and
 * rebuilding the name from a translated pattern. TranslateDescription answers from a cache that
 * belongs to one language and calls Compose for names not yet in it. Compose takes the first entry
 * of the table that matches, so the order of the table decides which kind wins.
 */
#include "core/units/described_names.h"

#include "i18n/localization_manager.h"
#include "i18n/translate.h"

#include <QHash>
#include <QLocale>

#include <utility>

namespace {

struct KindOfName {
    QLatin1String words;
    // Without a second value the phrase is its own translation key. Variants name a shared one:
    // "AA gun" is translated as "anti-aircraft gun".
    QLatin1String key = words;
};
// A phrase stands before those that it contains.
constexpr KindOfName kKinds[] = {
    {QLatin1String("destroyer escort")},
    {QLatin1String("destroyer")},
    {QLatin1String("light cruiser")},
    {QLatin1String("heavy cruiser")},
    {QLatin1String("battlecruiser")},
    {QLatin1String("battleship")},
    {QLatin1String("dreadnought"), QLatin1String("battleship")},
    {QLatin1String("escort carrier")},
    {QLatin1String("light carrier")},
    {QLatin1String("carrier")},
    {QLatin1String("motor torpedo boat")},
    {QLatin1String("Schnellboot torpedo boat"), QLatin1String("motor torpedo boat")},
    {QLatin1String("torpedo boat")},
    {QLatin1String("PT boat"), QLatin1String("motor torpedo boat")},
    {QLatin1String("Motor Torpedo Service boat"), QLatin1String("motor torpedo boat")},
    {QLatin1String("patrol boat")},
    {QLatin1String("U-boot submarine"), QLatin1String("submarine")},
    {QLatin1String("submarine")},
    {QLatin1String("minelayer")},
    {QLatin1String("minesweeper")},
    {QLatin1String("gunboat")},
    {QLatin1String("sloop")},
    {QLatin1String("corvette")},
    {QLatin1String("frigate")},
    {QLatin1String("coastal defence ship")},
    {QLatin1String("anti-tank gun")},
    {QLatin1String("anti-aircraft gun")},
    {QLatin1String("AA gun"), QLatin1String("anti-aircraft gun")},
    {QLatin1String("mountain howitzer"), QLatin1String("mountain gun")},
    {QLatin1String("pack howitzer"), QLatin1String("mountain gun")},
    {QLatin1String("mountain gun")},
    {QLatin1String("field gun")},
    {QLatin1String("divisional gun"), QLatin1String("field gun")},
    {QLatin1String("infantry gun")},
    {QLatin1String("regimental gun"), QLatin1String("infantry gun")},
    {QLatin1String("battalion gun"), QLatin1String("infantry gun")},
    {QLatin1String("howitzer")},
    {QLatin1String("mortar")},
    {QLatin1String("gun")},
    {QLatin1String("armoured train")},
    {QLatin1String("armoured car")},
    {QLatin1String("light tank")},
    {QLatin1String("heavy tank")},
    {QLatin1String("tank")},
    {QLatin1String("tankette")},
};

QString Compose(const QString& name) {
    const QLatin1String kClass(" class ");
    // The added spaces let whole words match at either end of the name too, so "tank" isn't found
    // in "tankette".
    const QString spaced = ' ' + name + ' ';
    for (const KindOfName& kind : kKinds) {
        const auto at = spaced.indexOf(' ' + kind.words + ' ', 0, Qt::CaseInsensitive);
        if (at < 0) continue;
        // `before` keeps the space in front of the kind, which the test for " class " needs.
        // "Yamato class battleship" splits into " Yamato class " and " "; cutting the seven
        // characters of " class " leaves "Yamato".
        const QString before = spaced.left(at + 1), after = spaced.mid(at + 1 + kind.words.size());
        const bool isShip = before.endsWith(kClass);
        QString text = Translate(isShip ? "unit.ship class" : "unit.with kind");
        text.replace("{kind}", Translate("unit.kind." + kind.key))
            .replace("{name}", before.chopped(isShip ? kClass.size() : 1).trimmed())
            .replace("{more}", after);
        // Removes the gaps that an empty name or remainder leaves in the pattern.
        text = text.simplified();
        // Only the first letter is raised, by the rules of the player's language; the rest keeps
        // its case.
        return LocalizationManager::GetCultureInfo().toUpper(text.left(1)) + text.mid(1);
    }
    return name;
}

}  // namespace

QString TranslateDescription(const QString& name) {
    const GameLanguages language = LocalizationManager::activeLocale.language;
    // The names are written in English, so they need neither the table nor the cache.
    if (language == GameLanguages::EN) return name;
    // Kept, since thousands of units ask when a game opens.
    static GameLanguages known = GameLanguages::EN;
    static QHash<QString, QString> names;
    // Compares and records the language in one step. English never gets here, so going from German
    // to English and back keeps the German names.
    if (language != std::exchange(known, language)) names.clear();
    const auto found = names.constFind(name);
    // Names without a known kind are cached as well, which spares them another search through the
    // table.
    return found != names.constEnd() ? *found : *names.insert(name, Compose(name));
}
