// ./dev yardstick: what the points of the unit catalogue cost, and the classes that fall out of line.
//
// A class's price follows from its figures; its worth is what those figures do in a fight: the shots it deals
// times the shots it stands. Classes of one kind should give about the same worth for their money, newer ones
// a little more.
#include "command.h"
#include "core/persistence/record.h"
#include "countries.h"
#include "unit_table.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

#include <QMap>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

namespace {

using Classes = std::vector<std::shared_ptr<Unit>>;

int Price(Unit unit) {
    Utils::PatchUnit(unit);
    unit.CalculateAndSetUnitPrice();
    return unit.Cost;
}

double Worth(const Unit& unit) {
    const int best = std::max({unit.SoftDamage, unit.HardDamage, unit.AirDamage});
    const int rest = unit.SoftDamage + unit.HardDamage + unit.AirDamage - best;
    const double deals = (best + rest * 0.5) * (1 + 0.35 * (unit.Range - 1));
    const double stands = unit.MaxHP * (1 + unit.Armour / 60.0);
    return std::sqrt(deals * stands) * (1 + unit.MaxMP / 30.0);
}

// Buildings, transports and what fights but once are bought for other reasons than a fight.
bool Fights(const Unit& unit) {
    return unit.MaxMP > 0 && !unit.IsCommander && !unit.IsPartisans && !unit.IsMissile &&
           !unit.IsSupplyShip && !unit.IsConvoy && !unit.IsCarrier && !unit.IsRecon &&
           !unit.IsArmouredTrain && unit.CustomCost == 0 && Worth(unit) > 0;
}

// A towed gun and a tank with the same gun are different goods.
QString KindOf(const Unit& unit) {
    QString kind = unit.FilterType.text().mid(6);
    if (unit.FilterType == "FilterBoat")
        kind += unit.IsSubmarine ? ", submarines" : unit.Armour > 15 ? ", armoured" : "";
    if (unit.Type == "Tank" && unit.FilterType != "FilterTank") kind += ", self-propelled";
    return kind;
}

void ShowPoints(const QMap<QString, Classes>& kinds) {
    struct Figure {
        const char* name;
        void (*raise)(Unit&);
    };
    static const Figure figures[] = {
        {"armour", [](Unit& u) { u.Armour += 10; }},     {"soft", [](Unit& u) { u.SoftDamage += 10; }},
        {"hard", [](Unit& u) { u.HardDamage += 10; }},   {"air", [](Unit& u) { u.AirDamage += 10; }},
        {"move", [](Unit& u) { u.MaxMP += 10; }},        {"fuel", [](Unit& u) { u.MaxAutonomy += 10; }},
        {"vision", [](Unit& u) { u.Visibility += 10; }}, {"range", [](Unit& u) { u.Range += 10; }}};
    std::printf("One more point costs (hit points and ammunition cost nothing):\n%-26s", "");
    for (const Figure& figure : figures) std::printf("%8s", figure.name);
    std::printf("%8s%8s\n", "price", "worth");
    for (auto kind = kinds.begin(); kind != kinds.end(); ++kind) {
        std::printf("%-26s", qPrintable(kind.key()));
        double price = 0, worth = 0;
        for (const auto& unit : *kind) {
            price += Price(*unit);
            worth += Worth(*unit);
        }
        for (const Figure& figure : figures) {
            double more = 0;
            for (const auto& unit : *kind) {
                Unit better = *unit;
                figure.raise(better);
                more += Price(better) - Price(*unit);
            }
            std::printf("%8.1f", more / 10 / double(kind->size()));
        }
        std::printf("%8.0f%8.0f\n", price / double(kind->size()), worth / double(kind->size()));
    }
}

int ShowOutliers(const QMap<QString, Classes>& kinds, double width) {
    std::printf("\nWorth for its money, against the middle of its kind (beyond ±%.0f%%):\n", width * 100);
    int found = 0;
    for (auto kind = kinds.begin(); kind != kinds.end(); ++kind) {
        std::vector<double> ratios;
        for (const auto& unit : *kind) ratios.push_back(Worth(*unit) / Price(*unit));
        std::vector<double> sorted = ratios;
        std::nth_element(sorted.begin(), sorted.begin() + long(sorted.size() / 2), sorted.end());
        const double middle = sorted[sorted.size() / 2];
        for (size_t i = 0; i < ratios.size(); ++i) {
            const double share = ratios[i] / middle;
            if (share > 1 - width && share < 1 + width) continue;
            const Unit& unit = *(*kind)[i];
            std::printf("%4.0f%%  %-24s %-18s %s, %d\n", share * 100, qPrintable(kind.key()),
                        qPrintable(unit.Country.text()), qPrintable(unit.Name.text()), Price(unit));
            ++found;
        }
    }
    return found;
}

// Whether the one can do all that the other can.
bool CanAll(const Unit& able, const Unit& other) {
    for (const Member& member : Unit::record().members()) {
        if (member.type->kind != ValueType::Kind::Bool || QLatin1String(member.name) == "IsPrototype")
            continue;
        if (*static_cast<const bool*>(member.in(&other)) && !*static_cast<const bool*>(member.in(&able)))
            return false;
    }
    return true;
}

// Nobody buys a class when an elder one costs no more and is worse at nothing.
int ShowBeaten(const QMap<QString, Classes>& kinds) {
    const auto figures = [](const Unit& u) {
        return std::array<int, 10>{u.MaxHP, u.Armour,     u.SoftDamage, u.HardDamage, u.AirDamage,
                                   u.MaxMP, u.Visibility, u.Range,      u.MaxAmmo,    u.MaxAutonomy};
    };
    std::printf("\nNo better than an elder class of its army that costs no more:\n");
    int found = 0;
    for (const Classes& kind : kinds) {
        for (const auto& unit : kind) {
            const auto own = figures(*unit);
            const auto beats = [&](const std::shared_ptr<Unit>& other) {
                const auto theirs = figures(*other);
                const auto born = [](const Unit& u) { return u.ProductionYear * 12 + u.ProductionMonth; };
                return other != unit && other->Country == unit->Country && born(*other) <= born(*unit) &&
                       other->EndUseYear > unit->ProductionYear && Price(*other) <= Price(*unit) &&
                       std::equal(own.begin(), own.end(), theirs.begin(), std::less_equal<>()) &&
                       CanAll(*other, *unit) && (own != theirs || born(*other) < born(*unit));
            };
            const auto elder = std::find_if(kind.begin(), kind.end(), beats);
            if (elder == kind.end()) continue;
            std::printf("  %-18s %s: %s\n", qPrintable(unit->Country.text()), qPrintable(unit->Name.text()),
                        qPrintable((*elder)->Name.text()));
            ++found;
        }
    }
    return found;
}

int Yardstick(const QStringList& arguments) {
    QMap<QString, Classes> kinds;
    for (const auto& unit : ReadUnitTable(arguments.value(0, "content/units"), Countries()))
        if (Fights(*unit)) kinds[KindOf(*unit)].push_back(unit);
    ShowPoints(kinds);
    const int outliers = ShowOutliers(kinds, 0.4), beaten = ShowBeaten(kinds);
    std::printf("\n%d out of line, %d beaten by an elder\n", outliers, beaten);
    return 0;
}

const DevCommand command(
    "yardstick", "[FOLDER]: what points of the unit catalogue cost, and which classes fall out of line",
    Yardstick);

}  // namespace
