/*
 * Checks the names a unit shows: numbered and formation names by language, translated
 * descriptions, ordinals, ship labels, and the category derived from kind and name. Names depend
 * on the PlayerSettings singleton and, for translated words, on the language held by
 * LocalizationManager. SetUnitCustomName composes the name and GetUnitName reads it, so the
 * settings must be in place before the first of them runs. Tests that switch the
 * LocalizationManager reset it at their end, so the next test does not inherit the language.
 */
#include "i18n/localization_manager.h"
#include "support/battlefield.h"
#include "support/fresh_settings.h"

#include <gtest/gtest.h>

namespace {

// Takes the unit by value, so a caller can ask for one name after another without an earlier
// result sticking to its unit. The settings, however, stay changed after the call.
QString NameIn(GameLanguages language, bool isNumbered, bool isRealistic, Unit unit) {
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.Language = language;
    settings.UnitSuffix = isNumbered;
    settings.Quick2RespondOption = isRealistic;
    unit.SetUnitCustomName();
    return unit.GetUnitName();
}

class UnitNames : public testing::Test {
  protected:
    FreshSettings freshSettings;
};

}  // namespace

TEST_F(UnitNames, NumberAndFormationStandInTheOrderOfTheLanguage) {
    // Armour 40 makes the tank a medium one. The first flag adds the number, the second the
    // formation; with both off the plain name is left.
    Unit tank = Kinds::Tank();
    tank.Armour = 40;
    tank.CategoryID = 12;
    EXPECT_EQ(NameIn(GameLanguages::EN, true, true, tank), "12th Medium Tank Brigade");
    EXPECT_EQ(NameIn(GameLanguages::EN, false, true, tank), "Medium Tank Brigade");
    EXPECT_TRUE(NameIn(GameLanguages::FR, true, true, tank).startsWith("12e "));
    EXPECT_TRUE(NameIn(GameLanguages::JP, true, false, tank).startsWith(QString::fromUtf8("第12")));
    EXPECT_EQ(NameIn(GameLanguages::EN, false, false, tank), "Alpha");
}

TEST_F(UnitNames, AreWrittenAsTheLanguageDoes) {
    Unit fighters = Kinds::Plane();
    fighters.CategoryID = 3;
    const std::pair<GameLanguages, const char*> names[] = {{GameLanguages::FR, "3e Escadrille de Chasse"},
                                                           {GameLanguages::JP, "第3戦闘飛行隊"}};
    for (const auto& [language, name] : names) {
        // NameIn sets the language in the settings only; the translated words need it set here as
        // well.
        LocalizationManager::SetLanguage(language);
        EXPECT_EQ(NameIn(language, true, true, fighters), name);
    }
    Unit gun = Kinds::Plane();
    gun.Name = "105mm";
    gun.CategoryID = 1;
    // A space parts the number from a name that starts with a digit or a Latin letter; without it
    // 1 and 105mm would run together. The Japanese name above takes none.
    EXPECT_EQ(NameIn(GameLanguages::JP, true, false, gun), "第1 105mm") << "not the 1105th";
    gun.Name = "Panther";
    EXPECT_EQ(NameIn(GameLanguages::JP, true, false, gun), "第1 Panther");
    LocalizationManager::SetActiveLocale({});
}

TEST_F(UnitNames, PoliticalUnitsSaySo) {
    Unit unit = Kinds::Infantry();
    unit.Country = "Nazi Germany";
    unit.IsPoliticalUnit = true;
    unit.CategoryID = 3;
    EXPECT_EQ(NameIn(GameLanguages::DE, true, false, unit), "3. SS Alpha");
    EXPECT_EQ(NameIn(GameLanguages::EN, true, true, unit), "3rd SS Alpha Division");
}

TEST_F(UnitNames, DescriptionsAreTranslated) {
    // The name of the ship class moves to where the language wants it and is itself left alone.
    // Shotgun stays as it is, because "gun" inside a word is no match.
    const std::tuple<GameLanguages, const char*, const char*> names[] = {
        {GameLanguages::EN, "Yamato class battleship", "Yamato class battleship"},
        {GameLanguages::DE, "Yamato class battleship", "Schlachtschiff der Yamato-Klasse"},
        {GameLanguages::JP, "Yamato class battleship", "Yamato級戦艦"},
        {GameLanguages::RU, "K class submarine", "Подводная лодка типа «K»"},
        {GameLanguages::DE, "Type VII U-boot submarine", "Type VII U-Boot"},
        {GameLanguages::FR, "57mm Anti-tank gun ZiS-2", "Canon antichar 57mm ZiS-2"},
        {GameLanguages::FR, "Mountain gun", "Canon de montagne"},
        {GameLanguages::FR, "Shotgun", "Shotgun"},
        {GameLanguages::PL, "PT boat", "Kuter torpedowy"},
    };
    for (const auto& [language, name, translation] : names) {
        LocalizationManager::SetLanguage(language);
        EXPECT_EQ(Unit::TryTranslateUnitName(name), QString::fromUtf8(translation));
    }
    LocalizationManager::SetActiveLocale({});
}

TEST_F(UnitNames, BalloonsHaveNoNumber) {
    Unit balloon = Kinds::Plane();
    balloon.Name = "Barrage balloon";
    balloon.CategoryID = 7;
    // Done without NameIn, which works on a copy: the number has to be seen cleared on this very
    // unit.
    PlayerSettings::Instance().UnitSuffix = true;
    balloon.SetUnitCustomName();
    EXPECT_EQ(balloon.GetUnitName(), "Barrage balloon");
    EXPECT_EQ(balloon.CategoryID, 0);
}

TEST_F(UnitNames, EnglishOrdinals) {
    // The last two digits decide before the last one does: 112 gets th just as 11 and 13 do, but
    // 21 gets st.
    const std::pair<int16_t, const char*> marks[] = {{0, "th"},  {1, "st"},  {2, "nd"},  {3, "rd"},
                                                     {11, "th"}, {13, "th"}, {21, "st"}, {112, "th"}};
    for (const auto& [number, mark] : marks) {
        Unit unit;
        unit.CategoryID = number;
        EXPECT_EQ(unit.GetSuffix(), mark) << number;
    }
}

TEST_F(UnitNames, ShipsShowTheirHull) {
    // A label is the hull code and the class name in capitals; a convoy has just its word, and
    // mines get nothing.
    const std::pair<const char*, const char*> labels[] = {{"Alpha-class destroyer", "DD - ALPHA-"},
                                                          {"Alpha-class escort carrier", "CVL - ALPHA-"},
                                                          {"Large convoy", "CONVOY"},
                                                          {"Naval mines", ""}};
    for (const auto& [name, label] : labels) {
        Unit ship = Kinds::Ship();
        ship.Name = name;
        EXPECT_EQ(ship.GetCounterDisplayName(), label);
    }
    EXPECT_EQ(Kinds::Tank().GetCounterDisplayName(), "");
}

TEST(UnitCategories, FollowKindAndName) {
    const auto named = [](Unit unit, const char* name) {
        unit.Name = name;
        return unit.GetUnitCategory();
    };
    EXPECT_EQ(named(Kinds::Infantry(), "AT infantry"), UnitCategories::INFANTRY_AT);
    EXPECT_EQ(named(Kinds::Infantry(), "Volkssturm"), UnitCategories::MILITIA);
    EXPECT_EQ(named(Kinds::Infantry(), "Panzergrenadiers"), UnitCategories::SPECIAL_UNIT);
    EXPECT_EQ(named(Kinds::Ship(), "Heavy cruiser"), UnitCategories::HEAVY_CRUISER);
    Unit train = Kinds::Gun();
    train.IsArmouredTrain = true;
    EXPECT_EQ(train.GetUnitCategory(), UnitCategories::ARMOURED_TRAIN);
}

TEST(UnitCategories, StayTheSameAtSea) {
    Unit gun = Kinds::Any("Tank", "FilterArtillery");
    gun.Armour = 20;
    EXPECT_EQ(gun.GetUnitCategory(), UnitCategories::SPG_ARTY);
    // Type now says Boat, so the category must be taken from what the unit was before it embarked.
    gun.EmbarkDisembarkBoat();
    EXPECT_EQ(gun.Type, "Boat");
    EXPECT_EQ(gun.GetUnitCategory(), UnitCategories::SPG_ARTY);
}
