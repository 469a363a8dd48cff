// The names by which players know their units, and the categories that number them.
#include "core/players/country_names.h"
#include "core/settings/player_settings.h"
#include "core/units/described_names.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <QLocale>

#include <initializer_list>

namespace {

// The words of a name, or their keys.
struct NameWords {
    QString political;  // "SS"
    QString armour;     // "armored"
    QString kind;       // "medium tank"
    QString formation;  // "brigade"
};

// A range of values that starts at `from`, inclusive, and reaches up to the band listed before it.
struct Band {
    int from;
    const char* key;
};
// The first band that the value reaches wins, so bands must be listed from the highest down. With
// the tank bands, an Armour of 40 misses 71, reaches 35 and gives the medium tank. If no band
// fits, the key stays empty.
QString KeyOfBand(int value, std::initializer_list<Band> bands) {
    for (const Band& band : bands) {
        if (value >= band.from) return band.key;
    }
    return {};
}
// No int lies below this, so a band that starts here catches whatever the bands before it left.
constexpr int kAnyValue = std::numeric_limits<int>::min();

// Fills only the words that a family needs. An empty kind is meaningful: ComposeName then keeps
// the translated class name in its place, as it does for ordinary infantry, which gets only a
// formation here.
void NameFormation(const Unit& unit, NameWords& keys) {
    const Symbol family = unit.FilterType;
    if (family == UnitFilters::Infantry) {
        if (unit.IsRecon) {
            keys.kind = "unit.reconBrigade";
        } else if (UnitWords::HasGarrison(unit.Name)) {
            keys.kind = "unit.garrison";
        } else {
            keys.formation = "unit.division";
        }
    } else if (family == UnitFilters::Tank) {
        keys.formation = "unit.brigade";
        // Cavalry in the tank family is a brigade but keeps its class name, since its armour says
        // nothing about what it is.
        if (unit.IsCavalry) return;
        keys.kind =
            unit.IsRecon
                ? "unit.armoredRecon"
                : KeyOfBand(unit.Armour,
                            {{71, "unit.heavyTank"}, {35, "unit.mediumTank"}, {kAnyValue, "unit.lightTank"}});
    } else if (family == UnitFilters::Fighter) {
        keys.kind = unit.IsRecon ? "unit.reconSquadron"
                                 : KeyOfBand(unit.SoftDamage, {{30, "unit.heavyFighterSquadron"},
                                                               {kAnyValue, "unit.fighterSquadron"}});
    } else if (family == UnitFilters::CAS) {
        keys.kind = "unit.tacticalBomberSquadron";
    } else if (family == UnitFilters::Bomber) {
        keys.kind = unit.IsSupplyShip ? "unit.supplyPlanes" : "unit.strategicBomberSquadron";
    }
}

void NameGuns(const Unit& unit, NameWords& keys) {
    // Each kind of gun is graded by the damage it is meant to do: antitank guns by HardDamage,
    // where 60 is still light, 61 to 80 plain and 81 heavy, AA by AirDamage and artillery by
    // SoftDamage.
    if (unit.FilterType == UnitFilters::Antitank) {
        keys.kind =
            KeyOfBand(unit.HardDamage, {{81, "unit.heavyAT"}, {61, "unit.AT"}, {kAnyValue, "unit.lightAT"}});
    } else if (unit.FilterType == UnitFilters::AA) {
        keys.kind = KeyOfBand(unit.AirDamage,
                              {{31, "unit.heavyAA"}, {20, "unit.mediumAA"}, {kAnyValue, "unit.lightAA"}});
    } else if (unit.FilterType == UnitFilters::Artillery) {
        keys.kind = KeyOfBand(
            unit.SoftDamage,
            {{25, "unit.heavyArtillery"}, {18, "unit.mediumArtillery"}, {kAnyValue, "unit.lightArtillery"}});
    } else {
        // Other families leave here, so the words that NameFormation gave them stay as they are.
        return;
    }
    keys.formation = "unit.brigade";
    if (unit.Armour >= 1) keys.armour = "unit.armored";
}

// Collects keys, not translated words, so that WriteName can store them and a reader can translate
// them later. The two naming functions handle different families and don't overwrite each other.
NameWords KeysOf(const Unit& unit) {
    NameWords keys;
    if (unit.IsPoliticalUnit && unit.Country == Countries::Germany) keys.political = "unit.SS";
    if (unit.IsPoliticalUnit && unit.Country == Countries::SovietUnion) keys.political = "unit.guards";
    NameFormation(unit, keys);
    NameGuns(unit, keys);
    return keys;
}

// Each word gets a capital and small letters after it; words all in capitals and the small ones between them
// stay.
QString TitleCase(const QString& text, const QLocale& culture) {
    QString result;
    for (qsizetype at = 0; at < text.size();) {
        qsizetype end = at;
        // Apostrophes and combining marks belong to the word, so the letter after an apostrophe
        // gets no capital of its own.
        while (end < text.size() &&
               (text[end].isLetterOrNumber() || text[end] == '\'' || text[end].isMark())) {
            ++end;
        }
        const QString word = text.mid(at, end - at);
        // A single letter doesn't count as all capitals. "heavy AT brigade" becomes "Heavy AT
        // Brigade", with AT left alone.
        const bool isCapitals = word.size() > 1 && word == culture.toUpper(word);
        // The small words stay small only inside a name; at its very start they get a capital like
        // any other.
        const bool isBetween = at > 0 && (word == "de" || word == "da" || word == "di");
        result +=
            isCapitals || isBetween ? word : culture.toUpper(word.left(1)) + culture.toLower(word.mid(1));
        // Copies the separator as it is and steps over it. This also moves the loop on when the
        // word before it was empty, as between two spaces.
        if (end < text.size()) result += text[end++];
        at = end;
    }
    return result;
}

QString JoinTokens(std::initializer_list<QString> words) {
    QStringList present;
    for (const QString& word : words) {
        // Blank words are dropped before joining, so a missing part leaves no double gap.
        if (!word.trimmed().isEmpty()) present << word;
    }
    return present.join(WordGap());
}

// Puts the same four words in the order of the language. With "SS", "armored", "heavy AT" and
// "brigade" the default order gives them just so, Spanish puts "brigade" in front, and French also
// moves "armored" ahead of "SS".
QString JoinInOrderOf(GameLanguages language, const NameWords& words) {
    switch (language) {
        case GameLanguages::FR:
            return JoinTokens({words.formation, words.armour, words.political, words.kind});
        case GameLanguages::RU:
        case GameLanguages::ES:
        case GameLanguages::IT:
        case GameLanguages::PT:
        case GameLanguages::GR:
        case GameLanguages::CA:
        case GameLanguages::BR:
            return JoinTokens({words.formation, words.political, words.armour, words.kind});
        default:
            return JoinTokens({words.political, words.armour, words.kind, words.formation});
    }
}

// In these four languages the mark comes before the digits, as in "第12"; elsewhere it follows
// them, as in "12th".
bool IsNumberBeforeMark(GameLanguages language) {
    return language != GameLanguages::CNS && language != GameLanguages::CNT &&
           language != GameLanguages::JP && language != GameLanguages::KR;
}

// Buildings, balloons and the like have neither number nor formation.
bool HasPlainName(const Unit& unit) {
    return unit.Name.lower().contains("alloon") || unit.FilterType == UnitFilters::Building ||
           unit.IsCommander || unit.IsPartisans || unit.IsMissile || unit.IsConvoy || unit.TileBuilding ||
           unit.MaxMP == 0;
}

QString EnglishOrdinal(int number) {
    const int tens = number % 100;
    // 11, 12 and 13 take "th" in spite of their last digit, and so do 111 and 212, hence the
    // remainder by 100. 21 falls through to the last digit and gets "st".
    if (tens >= 11 && tens <= 13) return "th";
    switch (tens % 10) {
        case 1:
            return "st";
        case 2:
            return "nd";
        case 3:
            return "rd";
        default:
            return "th";
    }
}

QString SuffixOf(int number) {
    // Indexed by the number of the language, so the order must follow GameLanguages. The first
    // entry is only a placeholder: language 0, like any beyond the end of the list, gets an
    // English ordinal.
    static const char* const marks[] = {"",  "e", ".",  ".", "º",  "º",  ".", "º", ".", "第", "第",
                                        ".", ".", "第", ".", "제", "ος", "e", ".", "è", "º",  "."};
    const auto language = static_cast<size_t>(PlayerSettings::Instance().Language);
    if (language == 0 || language >= std::size(marks)) return EnglishOrdinal(number);
    return QString::fromUtf8(marks[language]);
}

// Players choose whether units are numbered, and called by what they are in place of their class.
QString ComposeName(const QString& className, int number, const NameWords& keys) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    // Starts with the political word and the translated class name, which is all that a numbered
    // name needs when the words for kind and formation are switched off.
    NameWords words{.political = Translate(keys.political), .kind = Unit::TryTranslateUnitName(className)};
    // With both options off the bare class name is returned, without even the political word.
    if (!settings.UnitSuffix && !settings.Quick2RespondOption) return words.kind;
    if (settings.Quick2RespondOption) {
        words.armour = Translate(keys.armour);
        words.formation = Translate(keys.formation);
        // A unit without a kind keeps its translated class name, so the name never loses its main
        // word.
        if (!keys.kind.isEmpty()) words.kind = Translate(keys.kind);
        const QLocale culture = LocalizationManager::GetCultureInfo();
        for (QString* word : {&words.political, &words.armour, &words.kind, &words.formation}) {
            *word = TitleCase(*word, culture);
        }
    }
    const QString name = JoinInOrderOf(settings.Language, words);
    if (!settings.UnitSuffix) return name;
    const QString digits = QString::number(number), suffix = SuffixOf(number);
    const QString numeral = IsNumberBeforeMark(settings.Language) ? digits + suffix : suffix + digits;
    // "第1 105mm" keeps its gap, or it would read as the 1105th; so does "第12 Panther".
    const bool beginsInLatin = !name.isEmpty() && name.front() < QChar(0x250);
    return numeral + (beginsInLatin ? " " : WordGap()) + name;
}

}  // namespace

QString Unit::GetUnitName() const {
    // A forced name beats the custom one, and the class name is the last resort.
    if (!ForcedCustomName.isEmpty()) return ForcedCustomName;
    return CustomName.isEmpty() ? Name.text() : CustomName;
}

void Unit::SetUnitCustomName() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isPlain = HasPlainName(*this);
    // Plain names carry no number, so the unit gives its number up, but only while one of the
    // naming options is on.
    if (isPlain && (settings.UnitSuffix || settings.Quick2RespondOption)) CategoryID = 0;
    CustomName = isPlain ? TryTranslateUnitName(Name) : ComposeName(Name, CategoryID, KeysOf(*this));
}

// Writes the name so that ReadName can build it again under the settings of whoever reads it. A
// forced name is kept as plain text, a plain one as its class, and the rest as six parts separated
// by line breaks.
QString Unit::WriteName() const {
    if (!ForcedCustomName.isEmpty()) return WriteWords({{KeptWord::Text, ForcedCustomName}});
    if (HasPlainName(*this)) return WriteWords({{KeptWord::Unit, Name}});
    const NameWords keys = KeysOf(*this);
    // ReadName relies on this order and on there being exactly six parts; empty keys still hold
    // their places.
    const QStringList parts = {
        Name, QString::number(CategoryID), keys.political, keys.armour, keys.kind, keys.formation};
    return WriteWords({{KeptWord::Unit, parts.join('\n')}});
}

QString Unit::ReadName(const QString& written) {
    const QStringList parts = written.split('\n');
    // A class, or a name as earlier versions showed it.
    if (parts.size() == 1) return TryTranslateUnitName(written);
    // Any other number of parts is not a name that WriteName composed, so the text is shown as it
    // stands.
    if (parts.size() != 6) return written.trimmed();
    // The last four parts fill NameWords in the order of its fields: political, armour, kind,
    // formation. ComposeName then applies the language and options that hold now, not those at the
    // time of writing.
    return ComposeName(parts[0], parts[1].toInt(), {parts[2], parts[3], parts[4], parts[5]});
}

QString Unit::TryTranslateUnitName(const QString& name) {
    const QString key = "unit.name." + name;
    const QString translation = Translate(key);
    // Getting the key itself back means that there is no translation, and the name is then put
    // together from its description.
    return translation == key ? TranslateDescription(name) : translation;
}

QString Unit::GetSuffix() const {
    return SuffixOf(CategoryID);
}

QString Unit::GetCounterDisplayName() const {
    // Only ships have such a label, and a commander has none even in the boat family.
    if (FilterType != UnitFilters::Boat || IsCommander) return "";
    const QString& name = GetNameToLower();
    if (name.contains("convoy"))
        return LocalizationManager::GetCultureInfo().toUpper(TryTranslateUnitName("Convoy"));

    struct Hull {
        const char* code;
        const char* word;
        // An empty second word is contained in every name, so hulls with one word need no special
        // case.
        const char* secondWord = "";
    };
    // The first match wins, so the narrower hull must precede the wider: "destroyer escort" also
    // contains "destroyer", and "escort carrier" contains "carrier". In the wrong order both would
    // get the wider code.
    static const Hull hulls[] = {{"DE", "destroyer", "escort"},
                                 {"DD", "destroyer"},
                                 {"FF", "frigate"},
                                 {"FS", "corvette"},
                                 {"MS", "minesweeper"},
                                 {"SS", "submarine"},
                                 {"SS", "u-boot"},
                                 {"DN", "dreadnought"},
                                 {"BB", "battleship"},
                                 {"BC", "battlecruiser"},
                                 {"CL", "light", "cruiser"},
                                 {"CA", "heavy", "cruiser"},
                                 {"AX", "auxiliary"},
                                 {"CVL", "escort", "carrier"},
                                 {"CV", "carrier"},
                                 {"CD", "coastal"},
                                 {"PG", "motor"},
                                 {"PG", "gun"},
                                 {"PT", "torpedo", "boat"}};
    // Words to strip from the name once the code stands for them. Compounds precede their parts:
    // if "cruiser" went first, "battlecruiser" would leave "battle" behind, and "carrier" before
    // "escort carrier" would leave "escort".
    static const char* const typeWords[] = {
        "class",     "gunboat",     "torpedo",    "frigate",       "destroyer",       "submarine",
        "u-boot",    "dreadnought", "battleship", "battlecruiser", "escort carrier",  "carrier",
        "auxiliary", "cruiser",     "light",      "heavy",         "coastal defence", "minesweeper",
        "boat",      "motor",       "gun",        "corvette"};

    const auto* const hull = std::find_if(std::begin(hulls), std::end(hulls), [&name](const Hull& one) {
        return name.contains(QLatin1StringView(one.word)) && name.contains(QLatin1StringView(one.secondWord));
    });
    if (hull == std::end(hulls)) return "";  // the label would only say the name again, in English
    QString label = name;
    for (const char* word : typeWords) label.remove(QLatin1StringView(word));
    // Stripping leaves gaps, which simplified() closes: "fletcher class destroyer" becomes "DD -
    // FLETCHER".
    return (QString::fromLatin1(hull->code) + " - " + label).simplified().toUpper();
}

bool Unit::IsSpecialUnit() const {
    const QString& name = GetNameToLower();
    // Parts of words count as well, so a panzergrenadier is special through "grenadier".
    const char* const words[] = {"rangers", "grenadier", "commando", "nkvd", "shock", "imperial guards"};
    return std::any_of(std::begin(words), std::end(words),
                       [&](const char* word) { return name.contains(QLatin1StringView(word)); });
}

namespace {

UnitCategories CategoryOfInfantry(const Unit& unit) {
    const QString& name = unit.GetNameToLower();
    // The first match wins: a prototype is nothing but a prototype, and paratroopers with
    // "commando" in their name count as a special unit, not as paratroopers.
    if (unit.IsPrototype) return UnitCategories::PROTO_INFANTRY;
    if (unit.IsSpecialUnit()) return UnitCategories::SPECIAL_UNIT;
    if (unit.IsParatrooper) return UnitCategories::PARATROOPER;
    if (unit.IsEngineers) return UnitCategories::ENGINEER;
    if (name.contains("garrison")) return UnitCategories::GARRISON;
    if (name.contains("marines")) return UnitCategories::MARINE;
    if (name.contains("militia") || name.contains("conscript") || name.contains("volkssturm")) {
        return UnitCategories::MILITIA;
    }
    return name.contains("at infantry") ? UnitCategories::INFANTRY_AT : UnitCategories::INFANTRY;
}

UnitCategories CategoryOfShip(const Unit& unit) {
    // Flags are asked before the name, so a ship marked as a destroyer stays one whatever words
    // its name contains.
    if (unit.IsPrototype) return UnitCategories::PROTO_SHIP;
    if (unit.IsCarrier) return UnitCategories::CARRIER;
    if (unit.IsSubmarine) return UnitCategories::SUBMARINE;
    if (unit.IsPatrolBoat) return UnitCategories::GUNBOAT;
    if (unit.IsDestroyer) return UnitCategories::DESTROYER;
    const std::pair<const char*, UnitCategories> kinds[] = {{"light", UnitCategories::LIGHT_CRUISER},
                                                            {"heavy", UnitCategories::HEAVY_CRUISER},
                                                            {"dreadnought", UnitCategories::DREADNOUGHT},
                                                            {"battlecruiser", UnitCategories::BATTLECRUISER},
                                                            {"battleship", UnitCategories::BATTLESHIP}};
    // The words are tried from top to bottom and the first one found decides; a ship whose name
    // has none of them is a plain SHIP.
    for (const auto& [word, category] : kinds) {
        if (unit.GetNameToLower().contains(QLatin1StringView(word))) return category;
    }
    return UnitCategories::SHIP;
}

}  // namespace

UnitCategories Unit::GetUnitCategory() const {
    using enum UnitCategories;
    // These flags outrank the family, so a cavalry unit is CAVALRY whether its filter is infantry
    // or tank.
    if (IsCommander) return COMMANDER;
    if (IsPartisans) return PARTISAN;
    if (IsCavalry) return CAVALRY;
    if (IsArmouredTrain) return ARMOURED_TRAIN;
    if (FilterType == UnitFilters::Infantry) return CategoryOfInfantry(*this);
    if (FilterType == UnitFilters::Boat) return CategoryOfShip(*this);

    // The categories of one filter: the usual one, the one for units whose type on land is Tank,
    // and the one for prototypes.
    struct Family {
        Symbol filter;
        UnitCategories usual;
        UnitCategories selfPropelled;
        UnitCategories prototype;
    };
    // Families without a self-propelled form repeat the usual category, and buildings repeat it
    // for prototypes too, so the lookup below needs no exceptions.
    static const Family families[] = {{UnitFilters::Tank, TANK, TANK, PROTO_TANK},
                                      {UnitFilters::Antitank, AT, SPG_AT, PROTO_AT},
                                      {UnitFilters::AA, AA, SPG_AA, PROTO_AA},
                                      {UnitFilters::Artillery, ARTILLERY, SPG_ARTY, PROTO_ARTILLERY},
                                      {UnitFilters::Fighter, FIGHTER, FIGHTER, PROTO_FIGHTER},
                                      {UnitFilters::CAS, LIGHT_BOMBER, LIGHT_BOMBER, PROTO_LIGHT_BOMBER},
                                      {UnitFilters::Bomber, HEAVY_BOMBER, HEAVY_BOMBER, PROTO_HEAVY_BOMBER},
                                      {UnitFilters::Building, BUILDING, BUILDING, BUILDING}};
    for (const Family& family : families) {
        if (FilterType != family.filter) continue;
        // Being a prototype outranks being self-propelled: a prototype antitank gun on tracks is
        // PROTO_AT, not SPG_AT.
        if (IsPrototype) return family.prototype;
        // By its type on land: a unit that is lost at sea must give back the number that it took ashore.
        return GetTypeOnLand() == UnitTypes::Tank ? family.selfPropelled : family.usual;
    }
    // Reached only by a unit whose filter is neither handled above nor listed in the table.
    return DEFAULT;
}

void Unit::SetDefaultAuthorizedRotation() {
    // A valid choice is kept, so this may be called repeatedly. Only NOT_SETUP or a number beyond
    // NONE is replaced.
    if (AllowedRotation >= AllowedRotations::LEFT_RIGHT && AllowedRotation <= AllowedRotations::NONE) return;
    const bool flies = FilterType == UnitFilters::Fighter || FilterType == UnitFilters::CAS ||
                       FilterType == UnitFilters::Bomber;
    // The commander is tested before flight, so a commander in a plane's family gets no rotation
    // either.
    AllowedRotation = IsCommander || FilterType == UnitFilters::Boat ? AllowedRotations::NONE
                      : flies                                        ? AllowedRotations::ALL
                                                                     : AllowedRotations::LEFT_RIGHT;
}

QString Unit::GetAuthorizedRotationLocalizationKey(AllowedRotations allowedRotation) {
    switch (allowedRotation) {
        case AllowedRotations::LEFT_RIGHT:
            return "txt-left right only";
        case AllowedRotations::ALL:
            return "txt-all directions";
        case AllowedRotations::NONE:
            return "txt-no rotation";
        // Takes NOT_SETUP and also any number outside the enum.
        default:
            return "txt-not setup";
    }
}

QString Unit::GetAvailabilityOptionLocalizationKey(AvailabilityOptions availabilityOption) {
    switch (availabilityOption) {
        case AvailabilityOptions::ALL:
            return "txt-everyone";
        case AvailabilityOptions::AI:
            return "txt-AI only";
        case AvailabilityOptions::HUMANS:
            return "txt-humans only";
        // NONE has no case of its own and ends up here, together with any unknown value.
        default:
            return "txt-no one";
    }
}
