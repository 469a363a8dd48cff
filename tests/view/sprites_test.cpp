/*
 * Checks which picture is chosen for a tile, a unit, its background, its hero and a flag, and what
 * is used when the wanted one does not exist. The tests change one property at a time on the same
 * object, so earlier changes still hold in later checks and show which property wins. Built-in
 * pictures are told by name, sheet entry or path, and those of mods by their file. The mods' lists
 * are static, so the fixture empties them after each test.
 */
#include "board/sprites.h"

#include "board/counter_view.h"
#include "core/content/mod_pictures.h"
#include "core/units/hero.h"
#include "host/assets.h"
#include "support/battlefield.h"
#include "support/host.h"

namespace {

class Sprites : public HostTest {
  protected:
    ~Sprites() override {
        ModContent::moddedTilesGraphics.clear();
        ModContent::moddedUnitsGraphics.clear();
        ModContent::moddedFlagsGraphics.clear();
    }
    // The unit is taken by value, so the caller's kind stays unchanged. Country is the unit's
    // nation of origin, which may differ from that of its owner.
    static Unit Named(const char* country, const char* name, Unit unit) {
        unit.Country = country;
        unit.Name = name;
        return unit;
    }
    static QString Changed(Unit unit, const std::function<void(Unit&)>& change) {
        change(unit);
        return Utils::GetUnitSprite(unit).name;
    }
};

}  // namespace

TEST_F(Sprites, HexesShowTheirKindTheirIceAndOneOfThreeWoods) {
    Tile tile;
    // A tile without a name gets a placeholder, whereas an unknown name, further down, gives an
    // empty sprite.
    EXPECT_EQ(Utils::GetTileSprite(tile).name, "Tile no graphics");
    tile.Season = "Winter";
    tile.Name = tile.Type = "Sea";
    EXPECT_EQ(Utils::GetTileSprite(tile).inSheet, "Sea");
    tile.isFrozen = true;
    EXPECT_EQ(Utils::GetTileSprite(tile).inSheet, "Frozen/Sea");
    tile.Name = tile.Type = "ThickForest";
    QSet<QString> woods;
    // The wood varies from call to call. If the three are equally likely, fifty calls miss one of
    // them about once in two hundred million runs, and comparing whole sets also rules out a
    // fourth.
    for (int i = 0; i < 50; ++i) woods << Utils::GetTileSprite(tile).name;
    EXPECT_EQ(woods, (QSet<QString>{"ThickForest1", "ThickForest2", "ThickForest3"}));

    tile.Name = "Nowhere";
    EXPECT_FALSE(Utils::GetTileSprite(tile));
    // The mod's key is the season and then the name. Type is still ThickForest here, so it is the
    // name that decides.
    ModContent::moddedTilesGraphics = {{"Winter Nowhere", "/mod/Nowhere.png", {}}};
    EXPECT_EQ(Utils::GetTileSprite(tile).file, "/mod/Nowhere.png");
}

TEST_F(Sprites, CountersFallBackFromTheNationToTheSharedToTheKind) {
    const Battlefield field(1, 1);
    const auto picture = [](const char* name, const Unit& kind) {
        return Assets::PathOf(Utils::GetUnitSprite(Named("Poland", name, kind)));
    };
    // The nation has its own picture for the first name, only the shared folder has the second,
    // and the third exists nowhere, so the gun falls back to the picture of its kind.
    EXPECT_EQ(picture("Uhlans", Kinds::Infantry()), "Units/Poland/Uhlans");
    EXPECT_EQ(picture("Supply depot", Kinds::Infantry()), "Units/Shared/Supply depot");
    EXPECT_EQ(picture("Death ray", Kinds::Gun()), "Units/Null/Artillery");
    Unit aboard = Named("Poland", "Uhlans", Kinds::Infantry());
    // Being on a boat outranks the picture that the nation has for this very name.
    aboard.IsOnBoat = true;
    EXPECT_EQ(Utils::GetUnitSprite(aboard).name, "Infantry Landing craft");
}

TEST_F(Sprites, TheStaffMapShowsSymbols) {
    const Battlefield field(1, 1);
    CounterView::now().isNATO = true;
    const Unit infantry = Kinds::Infantry(), tank = Kinds::Tank(), gun = Kinds::Gun(), ship = Kinds::Ship();
    // Flags combine into one symbol name, while the garrison and the heavy cruiser below are told
    // by words in the unit's name, and the heavy tank by its damage.
    EXPECT_EQ(Changed(infantry, [](Unit& unit) { unit.IsEngineers = unit.IsMotorized = true; }),
              "Motorized engineers infantry");
    EXPECT_EQ(Changed(infantry, [](Unit& unit) { unit.Name = "Garrison"; }), "Garrison");
    EXPECT_EQ(Changed(infantry, [](Unit& unit) { unit.IsCommander = unit.IsMine = true; }), "Commander");
    EXPECT_EQ(Changed(tank, [](Unit& unit) { unit.HardDamage = 90; }), "Heavy tank");
    EXPECT_EQ(Changed(tank, [](Unit& unit) { unit.IsRecon = true, unit.Armour = 1; }), "Armoured recon");
    EXPECT_EQ(Changed(gun, [](Unit& unit) { unit.IsHorsed = true; }), "Horse artillery");
    EXPECT_EQ(Changed(gun, [](Unit& unit) { unit.Armour = 6; }), "Armoured artillery");
    EXPECT_EQ(Changed(ship, [](Unit& unit) { unit.Name = "County class heavy cruiser"; }), "Heavy cruiser");
}

TEST_F(Sprites, TheOwnerDecidesTheCountersColoursAndTheUnitItsShape) {
    Battlefield field(3, 1);
    // The unit is Finnish but Poland owns it, so a background taken from the unit's own country
    // would fail the next check.
    Unit& captured = field.put("Poland", Named("Finland", "Sissi", Kinds::Infantry()), 0, 0);
    EXPECT_EQ(Assets::PathOf(Utils::GetUnitBackground(captured)), "Units/Poland/Counter infantry");
    captured.IsEngineers = true;
    EXPECT_EQ(Utils::GetUnitBackground(captured).name, "Counter engineers");
    // IsEngineers is still set, so this shows that being dropable goes before it.
    captured.IsDropable = true;
    EXPECT_EQ(Utils::GetUnitBackground(captured).name, "Counter Fighter");
    ModContent::moddedUnitsGraphics = {{"Sweden Counter Fighter", "/mod/own.png", {}}};
    // The country given as second argument replaces the owner's, which is still Poland.
    EXPECT_EQ(Utils::GetUnitBackground(captured, "Sweden").file, "/mod/own.png");

    EXPECT_FALSE(Utils::GetHeroIconSprite(captured));
    captured.Hero = std::make_shared<Hero>();
    // No icon exists for this country, so the choice falls to the owner's ideology.
    captured.OwnerPlayer->Country = "Atlantis";
    captured.OwnerPlayer->Ideology = "Communism";
    EXPECT_EQ(Utils::GetHeroIconSprite(captured).name, "Communism");
}

TEST_F(Sprites, UnknownFlagsAreThatOfNobody) {
    EXPECT_EQ(Utils::GetFlagSprite(Symbol("France")).name, "France");
    EXPECT_EQ(Utils::GetFlagSprite(Symbol("Atlantis")).name, "Null");
    // An empty symbol is treated like an unknown country and does not give an empty sprite.
    EXPECT_EQ(Utils::GetFlagSprite(Symbol()).name, "Null");
    // France has a built-in flag, so this shows that the mod's picture is preferred and does not
    // merely fill gaps.
    ModContent::moddedFlagsGraphics = {{"France", "/mod/France.png", {}}};
    EXPECT_EQ(Utils::GetFlagSprite(Symbol("France")).file, "/mod/France.png");
}
