#include "board/sprites.h"

#include "base/random.h"
#include "board/counter_view.h"
#include "core/content/mod_pictures.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/scenes.h"

namespace {

// The first picture that exists.
Sprite FirstOf(const QStringList& paths) {
    // The order of the list is the order of preference, so the most specific path goes first. If
    // none is found, the result is an empty Sprite.
    for (const QString& path : paths) {
        if (const Sprite sprite = Assets::FindSprite(path)) return sprite;
    }
    return {};
}

// The search heeds case: "Bunker" isn't found in a name that has "bunker". Callers that want both
// spellings ask for both or use GetNameToLower().
bool Contains(const Unit& unit, const char* word) {
    return unit.Name.text().contains(QLatin1String(word));
}

// Guns, anti-aircraft and anti-tank units: "Armoured AA", "Motorized AA", "Horse AA", "AA".
QString Towed(const Unit& unit, const QString& arm, const QString& plain) {
    // Armour is asked before motors and horses: a motorized unit with Armour 6 is "Armoured AA",
    // while one with Armour 5 that isn't mechanized is "Motorized AA".
    if (unit.Armour > 5 || unit.IsMechanized) return "Armoured " + arm;
    return unit.IsMotorized ? "Motorized " + arm : unit.IsHorsed ? "Horse " + arm : plain;
}

// Marines come first, so motorized marines and marine engineers get the marines' symbol as well.
// Unlike in Towed, motorized is asked before mechanized here, and the armour value plays no part.
QString InfantrySymbol(const Unit& unit) {
    if (unit.GetNameToLower().contains("marine")) return "Marines";
    // In lower case because a prefix goes before it, as in "Motorized engineers infantry"; the
    // last line has its own capitalised words.
    const QString what = unit.IsEngineers ? "engineers infantry" : "infantry";
    if (unit.IsMotorized) return "Motorized " + what;
    if (unit.IsMechanized) return "Armoured " + what;
    return unit.IsEngineers ? "Engineers infantry" : "Infantry";
}

// The name decides before the flag does: a ship with "light cruiser" in its name keeps that symbol
// even if IsDestroyer is set. A ship that fits nothing gets its type's text.
QString ShipSymbol(const Unit& unit) {
    // The rows are tried from the top and the first word found wins. Words stand here in two
    // spellings because Contains heeds case, and coastal defence ships borrow the battleship's
    // symbol.
    static const std::pair<const char*, const char*> classes[] = {
        {"battleship", "Battleship"},       {"Battleship", "Battleship"},
        {"coastal defence", "Battleship"},  {"Battlecruiser", "Battlecruiser"},
        {"battlecruiser", "Battlecruiser"}, {"Heavy cruiser", "Heavy cruiser"},
        {"heavy cruiser", "Heavy cruiser"}, {"Light cruiser", "Light cruiser"},
        {"light cruiser", "Light cruiser"}, {"destroyer", "Destroyer"}};
    for (const auto& [word, symbol] : classes) {
        if (Contains(unit, word)) return symbol;
    }
    if (unit.IsDestroyer) return "Destroyer";
    return Contains(unit, "dreadnought") ? "Dreadnought" : unit.Type.text();
}

// The symbol of the unit's family, by name. Not every name has a picture.
QString FamilySymbol(const Unit& unit) {
    const Symbol filter = unit.FilterType;
    if (filter == UnitFilters::Infantry) return InfantrySymbol(unit);
    if (filter == UnitFilters::Artillery) return Towed(unit, "artillery", "Artillery");
    if (filter == UnitFilters::AA) return Towed(unit, "AA", "AA");
    if (filter == UnitFilters::Antitank) return Towed(unit, "AT", "AT");
    if (filter == UnitFilters::Tank) {
        if (unit.IsEngineers) return "Armoured engineers";
        // Either value is enough: HardDamage 90 with Armour 40 makes a heavy tank, HardDamage 89
        // with Armour 69 doesn't.
        return unit.HardDamage > 89 || unit.Armour > 69 ? "Heavy tank" : "Tank";
    }
    if (filter == UnitFilters::Boat) return ShipSymbol(unit);
    // Planes are told by type, since their filters differ. One that is neither CAS nor Bomber
    // counts as a fighter.
    if (unit.Type == UnitTypes::Plane) {
        return filter == UnitFilters::CAS ? "CAS" : filter == UnitFilters::Bomber ? "Bomber" : "Fighter";
    }
    return unit.Type.text();
}

// The unit's symbol on the staff map. The first row that fits counts.
QString NatoSymbol(const Unit& unit) {
    const bool isPlane = unit.Type == UnitTypes::Plane;
    const bool isBuilding = unit.FilterType == UnitFilters::Building;
    // Every condition is worked out while the table is built, so a row can't rely on an earlier
    // one having failed; the order settles only which symbol wins. Partisans on horses are
    // "Partisans", for example, because that row stands above "Cavalry". A new row belongs above
    // the more general ones that would also fit.
    const std::pair<bool, const char*> symbols[] = {
        {unit.IsCommander, "Commander"},
        {unit.IsMine, unit.Type == UnitTypes::Boat ? "Naval mines" : "Land mines"},
        {unit.IsRADAR && isBuilding, "RADAR"},
        {unit.IsSupplyDepot, "Supply depot"},
        {unit.IsPatrolBoat, "Gunboat"},
        {unit.IsArmourObstacle, "Armour obstacle"},
        {unit.IsPontoonBridge && isBuilding, "Bridge"},
        {unit.IsDropable, "Droppable"},
        {unit.IsPartisans, "Partisans"},
        {Contains(unit, "Garrison"), "Garrison"},
        {unit.IsParatrooper, "Paratroopers"},
        {unit.IsSubmarine, "Submarine"},
        {unit.IsCarrier || (Contains(unit, "carrier") && unit.FilterType == UnitFilters::Boat), "Carrier"},
        {unit.IsArmouredTrain || unit.CoastalBattery, "Armoured artillery"},
        {Contains(unit, "Bunker"), "Bunker"},
        {unit.IsTrain, "Train"},
        {unit.IsCavalry, "Cavalry"},
        {unit.HasFlamethrower && unit.FilterType != UnitFilters::Infantry, "Flamethrower tank"},
        {unit.IsSupplyShip, isPlane ? "Supply plane" : "Supply ship"},
        {unit.IsRecon && isPlane, "Plane recon"},
        {unit.IsRecon && unit.Type == UnitTypes::Infantry, "Infantry recon"},
        {unit.IsRecon && unit.Armour >= 1, "Armoured recon"},
    };
    for (const auto& [fits, symbol] : symbols) {
        if (fits) return symbol;
    }
    // A recon unit that no row above took, such as one of type Tank with Armour 0, shows its
    // type's text and not its family's symbol.
    return unit.IsRecon ? unit.Type.text() : FamilySymbol(unit);
}

// The general picture for a unit without one of its own.
QString StandIn(const Unit& unit) {
    // The filter is asked before the type because it tells more: planes are split into Fighter,
    // CAS and Bomber here, and a plane with none of the listed filters ends as "Null".
    static const std::pair<Symbol, const char*> kinds[] = {{UnitFilters::Boat, "Ship"},
                                                           {UnitFilters::Fighter, "Fighter"},
                                                           {UnitFilters::CAS, "CAS"},
                                                           {UnitFilters::Bomber, "Bomber"},
                                                           {UnitFilters::AA, "AA"},
                                                           {UnitFilters::Antitank, "AT"},
                                                           {UnitFilters::Artillery, "Artillery"},
                                                           {UnitFilters::Building, "Building"}};
    for (const auto& [filter, kind] : kinds) {
        if (unit.FilterType == filter) return kind;
    }
    return unit.Type == UnitTypes::Infantry ? "Infantry" : unit.Type == UnitTypes::Tank ? "Tank" : "Null";
}

// The returns are ranked, and an earlier one hides the later ones. A land unit on a boat gets the
// navy shape whatever its family, but a commander on a boat has already left with "Counter
// ground".
QString CounterShape(const Unit& unit) {
    const bool isPlane = unit.Type == UnitTypes::Plane;
    const bool isMarine = unit.GetNameToLower().contains("marine");
    if (CounterView::now().isNATO) return isPlane ? "Counter full round" : "Counter full square";
    if (unit.IsCommander) {
        return isPlane                        ? "Counter full round"
               : unit.Type == UnitTypes::Boat ? "Counter navy"
                                              : "Counter ground";
    }
    if (unit.FilterType == UnitFilters::Boat) return unit.IsMine ? "Counter full round" : "Counter navy";
    if (unit.FilterType == UnitFilters::Building) return "Counter full square";
    if (unit.IsOnBoat) return "Counter navy";
    // Droppable infantry goes this way too and gets the fighter's shape, so only infantry that
    // isn't droppable reaches the last return.
    if (unit.FilterType != UnitFilters::Infantry || unit.IsDropable) {
        if (unit.FilterType == UnitFilters::CAS) return "Counter CAS";
        if (unit.FilterType == UnitFilters::Fighter || unit.IsDropable) return "Counter Fighter";
        if (unit.FilterType == UnitFilters::Bomber) return "Counter Bomber";
        // Outside the infantry the marines' shape needs Armour of at least 1; marine artillery
        // without armour stays on "Counter ground".
        return unit.Armour >= 1 && isMarine ? "Counter marines" : "Counter ground";
    }
    // Engineers win over marines and marines over paratroopers, so marine engineers have the
    // engineers' shape.
    return unit.IsEngineers     ? "Counter engineers"
           : isMarine           ? "Counter marines"
           : unit.IsParatrooper ? "Counter paratroopers"
           : unit.IsRecon       ? "Counter recon"
                                : "Counter infantry";
}

}  // namespace

namespace Utils {

// Only woods use the look, and in the desert neither woods nor ice get special names: the hex's
// own name is the picture's.
QString GetTileSpriteName(const Tile& tile, int look) {
    static const WordTest woods[] = {WordTest("ThickForest", WordTest::AsWritten),
                                     WordTest("ThinForest", WordTest::AsWritten),
                                     WordTest("Bocage", WordTest::AsWritten)};
    static const Symbol desert("Desert"), sea("Sea");
    if (tile.Season != desert) {
        for (const WordTest& isWood : woods) {
            // The test reads the hex's name, but the picture is named after its type, with the
            // look as its last digit.
            if (isWood(tile.Name)) return tile.Type.text() + QString::number(look);
        }
        // GetTileSprite recognises ice by this prefix, so the two must change together.
        if (tile.isFrozen && tile.Type == sea) return "Frozen/" + tile.Name.text();
    }
    return tile.Name.text();
}

Sprite GetTileSprite(const Tile& tile, int look) {
    static const QString missing = "Tile no graphics";
    // The season is the folder and the name the file, so with either one blank there is no path to
    // look for.
    if (tile.Season.text().trimmed().isEmpty() || tile.Name.text().trimmed().isEmpty()) {
        return Assets::FindSprite(missing);
    }
    // Look 0 means that the caller named none. Two such calls for the same wood may give different
    // pictures; TileGO passes the look that it has stored, so its wood stays the same between
    // redraws.
    const QString name = GetTileSpriteName(tile, look ? look : Random::looks().range(1, 4));
    if (!ModContent::moddedTilesGraphics.empty()) {
        // Mods' pictures go by season and name with a space between, without the ice prefix: a
        // frozen sea is looked for under its own season and plain name. Woods keep their digit.
        const QString plain = name.startsWith("Frozen/") ? tile.Name.text() : name;
        if (const Sprite modded = ModContent::moddedTilesGraphics.find(tile.Season.text() + ' ' + plain)) {
            return modded;
        }
    }
    // Packaged ice lies in the winter folder alone, so a sea that is frozen in another season is
    // still found as "Winter/Frozen/Sea".
    const QString season = name.startsWith("Frozen/") ? "Winter" : tile.Season.text();
    const Sprite packaged = Assets::FindSprite(season + '/' + name);
    return packaged || Scenes::Active() != Scene::MainMenu ? packaged : Assets::FindSprite(missing);
}

Sprite GetUnitSprite(const Unit& unit) {
    const auto& modded = ModContent::moddedUnitsGraphics;
    // A unit with TileBuilding set keeps its drawn picture even when the map shows staff symbols.
    if (CounterView::now().isNATO && !unit.TileBuilding) {
        const QString symbol = NatoSymbol(unit);
        const Sprite own = modded.find("NATO " + symbol);
        return own ? own : FirstOf({"Units/NATO/" + symbol, "Units/Null"});
    }
    // On a boat the unit is drawn as a landing craft, chosen by whether it has armour. A commander
    // is left out of that and goes on to the later cases. Only the last case uses the unit's own
    // name.
    const QString name = unit.IsOnBoat && !unit.IsCommander
                             ? (unit.Armour < 1 ? "Infantry Landing craft" : "Landing craft")
                         : unit.IsTrain                          ? "Train"
                         : unit.IsDropable && unit.IsParatrooper ? "Droppable"
                                                                 : unit.Name.text();
    // The search goes from the nation's own picture to the general one, asking the mods first at
    // each step. A packaged picture of the nation therefore wins over one that a mod shares among
    // nations.
    if (const Sprite own = modded.find(unit.Country.text() + ' ' + name)) return own;
    if (const Sprite own = Assets::FindSprite("Units/" + unit.Country.text() + '/' + name)) return own;
    if (const Sprite shared = modded.find("Shared " + name)) return shared;
    return FirstOf({"Units/Shared/" + name, "Units/Null/" + StandIn(unit)});
}

Sprite GetUnitBackground(const Unit& unit, Symbol notOriginalCountry) {
    const QString shape = CounterShape(unit);
    // The owner's nation goes before the unit's own, so a unit that serves another nation stands
    // on its owner's counter.
    const Symbol holder = unit.OwnerPlayer ? unit.OwnerPlayer->Country : unit.Country;
    const Symbol country = notOriginalCountry.isEmpty() ? holder : notOriginalCountry;
    const Sprite modded = ModContent::moddedUnitsGraphics.find(country.text() + ' ' + shape);
    // A nation that a mod adds begins with the plain counters of neutral ones.
    return modded ? modded
                  : FirstOf({"Units/" + holder.text() + '/' + shape, "Units/Neutral/" + shape, "Units/Null"});
}

Sprite GetHeroIconSprite(const Unit& unit) {
    if (!unit.Hero || !unit.OwnerPlayer) return {};
    const Player& owner = *unit.OwnerPlayer;
    // The faction decides before the ideology: a communist nation among the Allies gets the
    // Allies' icon. Ideology matters only outside the Axis and the Allies. The nation's own icon,
    // if there is one, still goes before the side's.
    const char* side = owner.Faction == "Axis"                                          ? "Axis"
                       : owner.Faction == "Allies"                                      ? "Allies"
                       : owner.Faction == "Communists" || owner.Ideology == "Communism" ? "Communism"
                                                                                        : "Neutral";
    return FirstOf({"UI/Hero icons/" + owner.Country.text(), QString("UI/Hero icons/") + side});
}

// Asks the mods alone; an empty Sprite means that none of them has a picture for this nation and
// name.
Sprite GetModdedHeroSprite(const Hero& hero) {
    return ModContent::moddedHeroesGraphics.find(hero.Country.text() + ' ' + hero.Name.text());
}

// Goes by the nation that the unit comes from, not by its owner. Political units of nations other
// than these two have no mark.
Sprite GetPoliticalSprite(const Unit& unit) {
    if (!unit.IsPoliticalUnit) return {};
    if (unit.Country == Countries::SovietUnion) return Assets::FindSprite("UI/Political units/Guards");
    if (unit.Country != Countries::Germany) return {};
    return Assets::FindSprite(PlayerSettings::Instance().CensoredGermany ? "UI/Political units/Censored SS"
                                                                         : "UI/Political units/SS");
}

Sprite GetFlagSprite(Symbol country) {
    if (!country.isEmpty()) {
        // A mod's flag replaces the packaged one. Without a country the mods aren't asked, and a
        // flag that isn't found ends as "Flags/Null".
        if (const Sprite own = ModContent::moddedFlagsGraphics.find(country.text())) return own;
    }
    return FirstOf({"Flags/" + country.text(), "Flags/Null"});
}

Sprite GetFlagSprite(const Player& player) {
    return GetFlagSprite(player.Country);
}

QColor MiddleOf(const Sprite& sprite, const QColor& otherwise) {
    // A missing sprite and one without readable pixels both end as a null image, so one test
    // covers them. Halving rounds down and stays inside the picture: a width of 5 gives column 2,
    // a width of 1 column 0.
    const QImage picture = sprite ? Assets::Pixels(sprite) : QImage();
    return picture.isNull() ? otherwise : picture.pixelColor(picture.width() / 2, picture.height() / 2);
}

}  // namespace Utils
