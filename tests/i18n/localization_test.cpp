/*
 * Checks how texts, key names, scenario titles, dates, plurals and fonts come out in different
 * languages. LocalizationManager holds the active table in static state, while
 * Preferences::Language and Preferences::KeyOf are ports whose answers a test installs as lambdas.
 * Most tests pick a language or a small table first and then compare what the free functions
 * return with literal texts. The last two use labels and a SceneTranslator to see that captions
 * already on display are replaced.
 */
#include "base/date.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/key_label.h"
#include "i18n/locales.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "mods/mods_manager.h"
#include "ports/preferences.h"
#include "ports/screens.h"
#include "support/host.h"

#include <QFileInfo>

#include <gtest/gtest.h>

class Localization : public HostTest {
  protected:
    // The table and both ports are static and outlive a test, so a language or key binding left
    // behind would be met by the next test.
    ~Localization() override {
        Preferences::Language.install({});
        Preferences::KeyOf.install({});
        LocalizationManager::SetActiveLocale({});
    }
    // Two places know the language: the port answers whoever asks for the player's choice, and the
    // manager holds the table. Both are set here so that they agree.
    static void Choose(GameLanguages language) {
        Preferences::Language.install([language] { return language; });
        LocalizationManager::SetLanguage(language);
    }
    // A table that is still incomplete.
    static void ChooseFrenchWith(const QString& key, const QString& text) {
        // With a single row in the table, a test can see both a text that is found in French and
        // one that has to come from English.
        Locale_Base french;
        french.language = GameLanguages::FR;
        french.keyValuePairs.insert(key, text);
        LocalizationManager::SetActiveLocale(french);
    }
};

TEST_F(Localization, LooksInTheLanguageThenInEnglishThenGivesTheKey) {
    // Key and text differ even in English, so "Germany" proves that a table was searched and the
    // key wasn't merely handed back.
    EXPECT_EQ(Translate("Nazi Germany"), "Germany") << "before any language is set";
    ChooseFrenchWith("Nazi Germany", "Allemagne");
    EXPECT_EQ(Translate("Nazi Germany"), "Allemagne");
    EXPECT_EQ(Translate("Great Britain"), "United Kingdom");
    // The outer spaces must survive: an unknown key comes back exactly as it was given, untrimmed.
    EXPECT_EQ(Translate(" no such key "), " no such key ");
    // The name is in no table either, but its leading dot is not shown.
    EXPECT_EQ(LocalizedCountry(".Prussia"), "Prussia") << "a mod's, of another era";
    EXPECT_EQ(Translate(""), "");
    // A number cast to the enumeration may stand for no language. Each of these, the negative one
    // included, gets the English locale.
    for (int number : {-1, 22, 100}) {
        EXPECT_EQ(LocalizationManager::GetLocale(GameLanguages(number)).language, GameLanguages::EN)
            << number;
    }
}

TEST_F(Localization, NamesTheBoundKeyOfTheTimeWhenTheTableWasMade) {
    // The port answers only while SetLanguage runs and is emptied before Translate is called. The
    // key's name can therefore come only from the table made in between, and a later change of
    // binding shows once the language is set again.
    const auto quicksaveBoundTo = [](KeyCode key, GameLanguages language = GameLanguages::EN) {
        Preferences::KeyOf.install([key](const QString&) { return key; });
        LocalizationManager::SetLanguage(language);
        Preferences::KeyOf.install({});
        return Translate("tooltip-quicksave");
    };
    EXPECT_EQ(quicksaveBoundTo(KeyCode::F5), "Quicksave - shortcut: F5");
    // Making the table fills in the names of bound keys only; a numbered place such as {0} must
    // stay for whoever shows the text.
    EXPECT_TRUE(Translate("error-mod manifest failed").endsWith("\n\n{0}"));
    // Without a bound key the whole ending " - shortcut: " goes, not just the name after it.
    EXPECT_EQ(quicksaveBoundTo(KeyCode::None), "Quicksave");
    EXPECT_TRUE(quicksaveBoundTo(KeyCode::Space, GameLanguages::DE).endsWith(" - Leertaste"));

    // Up gives W, Down gives S and any other action gives Tab, so "W, Tab, S and Tab" also shows
    // that each place in the text asks for its own action.
    Preferences::KeyOf.install([](const QString& action) {
        return action.endsWith("Up") ? KeyCode::W : action.endsWith("Down") ? KeyCode::S : KeyCode::Tab;
    });
    LocalizationManager::SetLanguage(GameLanguages::EN);
    EXPECT_TRUE(Translate("tutorial.content.controls").contains("the W, Tab, S and Tab keys"));
}

TEST_F(Localization, CallsKeysAsTheirKeyboardDoes) {
    // Letters, signs and function keys read alike in both languages. Names made of words are
    // translated, and on the keypad only the word changes: "Keypad 1" becomes "Ziffernblock 1". No
    // key gives an empty label.
    const std::tuple<KeyCode, const char*, const char*> keys[] = {
        {KeyCode::None, "", ""},
        {KeyCode::U, "U", "U"},
        {KeyCode::LeftBracket, "[", "["},
        {KeyCode::F5, "F5", "F5"},
        {KeyCode::ScrollLock, "Scroll Lock", "Scroll Lock"},
        {KeyCode::LeftControl, "Left Ctrl", "Strg links"},
        {KeyCode::Keypad1, "Keypad 1", "Ziffernblock 1"},
        {KeyCode::KeypadPlus, "Keypad +", "Ziffernblock +"},
        {KeyCode::KeypadEnter, "Keypad Enter", "Ziffernblock Eingabe"},
        {KeyCode::Mouse0, "Left mouse button", "Linke Maustaste"}};
    // The language changes between the two questions about one key, so a label remembered from the
    // first would fail the second.
    for (const auto& [key, english, german] : keys) {
        LocalizationManager::SetLanguage(GameLanguages::EN);
        EXPECT_EQ(KeyLabel(key), english);
        LocalizationManager::SetLanguage(GameLanguages::DE);
        EXPECT_EQ(KeyLabel(key), german);
    }
}

TEST_F(Localization, TitlesScenariosByTheirFiles) {
    // Folder and ending are dropped from a save's path, but a dot or slash within a title stays,
    // as in "My war 1.5" and "Winter 1939/40". A generated name is rewritten only if a date
    // follows: "24-12-2026 09h05 (2)" becomes "24 Dec 2026, 09:05 (2)", while "New scenario -
    // mine" is left alone.
    const std::pair<const char*, const char*> titles[] = {
        {"Battle of Anzio", "Battle of Anzio"},
        {"Imphal44", "Imphal 1944"},
        {"Imphal44.sav", "Imphal 1944"},
        {"Tutorial", "Tutorial"},
        {"Saves/My war 1.5.sav", "My war 1.5"},
        {"My war 1.5", "My war 1.5"},
        {"Winter 1939/40", "Winter 1939/40"},
        {"New scenario - 24-12-2026 09h05 (2)", "Scenario: 24 Dec 2026, 09:05 (2)"},
        {"New scenario - mine", "New scenario - mine"}};
    for (const auto& [name, title] : titles) {
        EXPECT_EQ(LocalizedScenario(QString(name)), title) << name;
    }
    // No such file need exist, so the title has to come from the path and not from the file's
    // content.
    EXPECT_EQ(LocalizedScenario(QFileInfo("/some/where/Imphal44.sav")), "Imphal 1944");
    EXPECT_EQ(LocalizedScenario(QFileInfo("/some/where/Mine.sav")), "Mine");
}

TEST_F(Localization, WritesDatesAndLettersAsTheLanguageDoes) {
    // The first of a month is a special case in French, "1er". The short form is more than the
    // date without its day: Russian and Greek change the month's ending, from "сентября" to
    // "сентябрь".
    const Date date(1939, 9, 1);
    const std::tuple<GameLanguages, const char*, const char*> dates[] = {
        {GameLanguages::EN, "1 September 1939", "September 1939"},
        {GameLanguages::FR, "1er septembre 1939", "septembre 1939"},
        {GameLanguages::RU, "1 сентября 1939", "сентябрь 1939"},
        {GameLanguages::ES, "1 de septiembre de 1939", "septiembre de 1939"},
        {GameLanguages::CA, "1 de setembre de 1939", "setembre de 1939"},
        {GameLanguages::NO, "1. september 1939", "september 1939"},
        {GameLanguages::GR, "1 Σεπτεμβρίου 1939", "Σεπτέμβριος 1939"},
        {GameLanguages::JP, "1939年9月1日", "1939年9月"},
        {GameLanguages::KR, "1939년 9월 1일", "1939년 9월"}};
    for (const auto& [language, full, brief] : dates) {
        Choose(language);
        EXPECT_EQ(LocalizedDate(date), full);
        EXPECT_EQ(LocalizedShortDate(date), brief);
    }
    Choose(GameLanguages::TR);
    // Turkish pairs i with İ and ı with I. The usual rules would give "ISTILA" and "işik", which
    // are spelt wrongly in Turkish.
    EXPECT_EQ(LocalizationManager::GetCultureInfo().toUpper("istila"), "İSTİLA");
    EXPECT_EQ(LocalizationManager::GetCultureInfo().toLower("IŞIK"), "ışık");
    Choose(GameLanguages::GR);
    // Σ has two small forms, and at the end of a word it must become ς. No accent is added, as the
    // capitals carry none.
    EXPECT_EQ(LocalizationManager::GetCultureInfo().toLower("ΠΟΛΕΜΟΣ"), "πολεμος");
}

TEST_F(Localization, FindsTurkishWordsAndForeignNamesTypedInSmallLetters) {
    Choose(GameLanguages::TR);
    EXPECT_TRUE(IsFoundBy("istihkam", "İstihkam"));
    EXPECT_TRUE(IsFoundBy("ışık", "IŞIK"));
    // Turkish rules turn "Iwo" into "ıwo", which "iwo" doesn't match, so foreign names need a
    // second way of comparing. The next line shows that this way still tells different names
    // apart.
    EXPECT_TRUE(IsFoundBy("iwo", "Iwo Jima"));
    EXPECT_FALSE(IsFoundBy("iwa", "Iwo Jima"));
}

TEST_F(Localization, FindsGreekWordsTypedInCapitals) {
    Choose(GameLanguages::GR);
    // Greek capitals are typed without accents, so "ευρωπη" has to match "ευρώπη".
    EXPECT_TRUE(IsFoundBy("ΕΥΡΩΠΗ", "Ευρώπη 1939"));
}

TEST_F(Localization, JoinsAndCountsAsTheLanguageDoes) {
    // French parts the colon, question mark and percent sign from the word by a no-break space, so
    // that no line begins with the mark. Greek asks with a semicolon, and Japanese has wide marks
    // and its own comma between names. "Cost" and "Poland" stay as they are because they are
    // handed over as finished words.
    const std::tuple<GameLanguages, const char*, const char*, const char*, const char*> joined[] = {
        {GameLanguages::EN, "Cost: 5", "Poland?", "50%", "1 Turn, 2 Turns, 5 Turns, 21 Turns"},
        {GameLanguages::FR, "Cost\u00a0: 5", "Poland\u00a0?", "50\u00a0%",
         "1 tour, 2 tours, 5 tours, 21 tours"},
        {GameLanguages::GR, "Cost: 5", "Poland;", "50%", "1 γύρος, 2 γύροι, 5 γύροι, 21 γύροι"},
        {GameLanguages::RU, "Cost: 5", "Poland?", "50%", "1 ход, 2 хода, 5 ходов, 21 ход"},
        {GameLanguages::CZ, "Cost: 5", "Poland?", "50%", "1 kolo, 2 kola, 5 kol, 21 kol"},
        {GameLanguages::JP, "Cost：5", "Poland？", "50%", "1ターン、2ターン、5ターン、21ターン"}};
    for (const auto& [language, captioned, question, percent, counted] : joined) {
        Choose(language);
        EXPECT_EQ(Captioned("Cost", "5"), captioned);
        EXPECT_EQ(AsQuestion("Poland"), question);
        EXPECT_EQ(Percent("50"), percent);
        QStringList turns;
        // These four numbers tell the plural rules apart. Russian gives 21 the form of 1, "ход",
        // Czech gives it the form of 5, "kol", and Japanese has one form for all.
        for (const int number : {1, 2, 5, 21}) turns << Counted("txt-number of turns", number);
        EXPECT_EQ(JoinNames(turns), counted);
    }
}

TEST_F(Localization, ChineseWordsStandTogether) {
    Choose(GameLanguages::CNS);
    // A gap goes between two Chinese characters and after a wide colon, which brings its own
    // space. Between Latin letters and Chinese it stays, as after "Tiger I".
    EXPECT_EQ(CloseGaps("轻步兵 被歼灭了"), "轻步兵被歼灭了");
    EXPECT_EQ(CloseGaps("Tiger I 被摧毁了"), "Tiger I 被摧毁了");
    EXPECT_EQ(CloseGaps("你成功伏击了： Tiger I"), "你成功伏击了：Tiger I");
}

TEST_F(Localization, StartsInTheLanguageOfTheDevice) {
    // The region decides the Chinese script: zh_TW and zh_HK give CNT, a bare zh gives CNS. Both
    // written forms of Norwegian lead to NO, and a device language that isn't offered at the
    // start, such as da_DK, leads to English.
    const std::pair<const char*, GameLanguages> devices[] = {
        {"ja_JP", GameLanguages::EN},  {"pt_BR", GameLanguages::PT}, {"zh_TW", GameLanguages::CNT},
        {"zh_HK", GameLanguages::CNT}, {"zh", GameLanguages::CNS},   {"da_DK", GameLanguages::EN},
        {"nn_NO", GameLanguages::NO},  {"nb_NO", GameLanguages::NO}, {"de_AT", GameLanguages::DE},
        {"uk_UA", GameLanguages::UA},  {"C", GameLanguages::EN}};
    for (const auto& [device, language] : devices) {
        EXPECT_EQ(LocalizationManager::GetSupportedLanguageCode(QLocale(device)), language) << device;
    }
}

TEST_F(Localization, FixedCaptionsFollowTheLanguageAndScriptsHaveTheirFonts) {
    SceneTranslator scene;
    Label country;
    Button yes;
    // A hidden caption must hold its text too, ready for the moment it is shown.
    yes.SetVisible(false);
    Localize(country, "Bridge");
    Localize(country, "Nazi Germany");  // the second key replaces the first
    Localize(yes, "Allies");
    EXPECT_EQ(country.text(), "Germany");

    ChooseFrenchWith("Nazi Germany", "Allemagne");
    // The translator is never handed the labels; it is Localize that ties each one to its key.
    scene.TranslateScene();
    EXPECT_EQ(country.text(), "Allemagne");
    EXPECT_EQ(yes.text(), "Allies");

    // The order matters, as each round starts with the font of the one before. French after
    // Japanese must ask for "EN" again, while Russian after French needs no call because that font
    // already serves. An empty name means that no call may be made.
    const std::pair<GameLanguages, const char*> changes[] = {
        {GameLanguages::DE, ""},   {GameLanguages::CNT, "CNT"}, {GameLanguages::CNS, "CNS"},
        {GameLanguages::JP, "JP"}, {GameLanguages::FR, "EN"},   {GameLanguages::RU, ""}};
    for (const auto& [language, font] : changes) {
        Choose(language);
        PortRecorder calls;
        scene.TranslateScene();
        const QString expected = *font ? QString("Screens::UseFontOf(\"%1\")").arg(font) : QString();
        // Joined without a separator, two calls in one round would differ from the single one
        // expected.
        EXPECT_EQ(calls.calls().filter("UseFontOf").join(""), expected);
    }
}

TEST_F(Localization, ASceneShowsThePlayersLanguageFromItsFirstFrameAndAfterEachChoice) {
    Label country;
    Localize(country, "Nazi Germany");
    Scenes::Load(Scene::MainMenu);  // in the language of the settings
    Host::Frame(0.01);
    Host::RunUntil([] { return !ModsManager::IsLoading(); });  // mods bring texts too
    // The table is set after the loading has ended, since texts brought by mods could otherwise
    // take its place.
    ChooseFrenchWith("Nazi Germany", "Allemagne");
    Scenes::Root().Add<SceneTranslator>();
    Host::Frame(0.01);
    EXPECT_EQ(country.text(), "Allemagne");

    PortRecorder calls;
    PlayerSettings::Instance().SetLanguage(GameLanguages::EN);
    // No frame runs after the choice, so the caption has to change within SetLanguage itself.
    EXPECT_EQ(country.text(), "Germany");
    EXPECT_EQ(calls.calls().filter("Retranslate").size(), 1) << "captions in the screens' own files";
    Host::Reset();
    // The pointer must not outlive the scene, or a later choice of language could reach a
    // translator that is gone.
    EXPECT_FALSE(SceneTranslator::instance);
}
