// ./dev yardstick: what the points of the unit catalogue cost, and the classes that fall out of line.
//
// A class's price follows from its figures; it costs that and its upkeep. Its worth is what its figures do in
// a fight: the shots it deals times the shots it stands. Classes of one kind should give about the same worth
// for their money, newer ones a little more.
#include "command.h"
#include "core/persistence/record.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "countries.h"
#include "unit_table.h"

#include <QMap>
#include <QStringList>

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

// What a unit that serves for twenty turns takes from its nation; a hundred men are worth a coin.
double Money(const Unit& unit) {
    constexpr int turns = 20, menForOne = 100;
    Unit bought = unit;
    Utils::PatchUnit(bought);
    const int upkeep = bought.GetUpkeepCost(false);
    return bought.Cost + turns * upkeep + double(bought.manpowerCost) / menForOne;
}

double Deals(const Unit& unit) {
    const int best = std::max({unit.SoftDamage, unit.HardDamage, unit.AirDamage});
    const int rest = unit.SoftDamage + unit.HardDamage + unit.AirDamage - best;
    return best + rest * 0.5;
}

double Worth(const Unit& unit) {
    const double deals = Deals(unit) * (1 + 0.35 * (unit.Range - 1));
    const double stands = unit.MaxHP * (1 + unit.Armour / 60.0);
    return std::sqrt(deals * stands) * (1 + unit.MaxMP / 30.0);
}

// Buildings, transports and what fights but once are bought for other reasons than a fight.
bool Fights(const Unit& unit) {
    return unit.MaxMP > 0 && !unit.IsCommander && !unit.IsPartisans && !unit.IsMissile &&
           !unit.IsSupplyShip && !unit.IsConvoy && !unit.IsCarrier && !unit.IsRecon &&
           !unit.IsArmouredTrain && Worth(unit) > 0;
}

// A towed gun and a tank with the same gun are different goods.
QString KindOf(const Unit& unit) {
    QString kind = unit.FilterType.text().mid(6);
    if (unit.FilterType == "FilterBoat")
        kind += unit.IsSubmarine ? ", submarines" : unit.Armour > 15 ? ", armoured" : "";
    if (unit.Type == "Tank" && unit.FilterType != "FilterTank") kind += ", self-propelled";
    if (unit.FilterType == "FilterInfantry" && unit.MaxMP >= 6) kind += ", fast";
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

// "Poland, Croatia": the armies of a finding, in the order of the catalogue.
using Findings = QMap<QString, QStringList>;

int Show(const char* title, const Findings& findings) {
    std::printf("\n%s:\n", title);
    for (auto finding = findings.begin(); finding != findings.end(); ++finding)
        std::printf("  %s (%s)\n", qPrintable(finding.key()), qPrintable(finding->join(", ")));
    return int(findings.size());
}

int ShowOutliers(const QMap<QString, Classes>& kinds, double width) {
    Findings findings;
    for (auto kind = kinds.begin(); kind != kinds.end(); ++kind) {
        std::vector<double> ratios;
        for (const auto& unit : *kind) ratios.push_back(Worth(*unit) / Money(*unit));
        std::vector<double> sorted = ratios;
        std::nth_element(sorted.begin(), sorted.begin() + long(sorted.size() / 2), sorted.end());
        const double middle = sorted[sorted.size() / 2];
        for (size_t i = 0; i < ratios.size(); ++i) {
            const double share = ratios[i] / middle;
            if (share > 1 - width && share < 1 + width) continue;
            const Unit& unit = *(*kind)[i];
            findings[QString("%1%  %2: %3, %4")
                         .arg(share * 100, 4, 'f', 0)
                         .arg(kind.key(), unit.Name.text())
                         .arg(Price(unit))]
                << unit.Country.text();
        }
    }
    return Show("Worth for its money far from the middle of its kind", findings);
}

// Whether `able` can do all that `other` can.
bool CanAll(const Unit& able, const Unit& other) {
    for (const Member& member : Unit::record().members()) {
        if (member.type->kind != ValueType::Kind::Bool || QLatin1String(member.name) == "IsPrototype")
            continue;
        if (*static_cast<const bool*>(member.in(&other)) && !*static_cast<const bool*>(member.in(&able)))
            return false;
    }
    return true;
}

int Born(const Unit& unit) {
    return unit.ProductionYear * 12 + unit.ProductionMonth;
}

// Whether every figure of the unit is at least as good.
bool IsNoWorse(const Unit& unit, const Unit& other) {
    static constexpr auto figures = [](const Unit& u) {
        return std::array<int, 10>{u.MaxHP, u.Armour,     u.SoftDamage, u.HardDamage, u.AirDamage,
                                   u.MaxMP, u.Visibility, u.Range,      u.MaxAmmo,    u.MaxAutonomy};
    };
    const auto own = figures(unit), theirs = figures(other);
    return std::equal(theirs.begin(), theirs.end(), own.begin(), std::less_equal<>()) &&
           (own != theirs || Born(unit) < Born(other));
}

// Whether the unit fights better in every way, while its price is higher by less than half as much.
bool IsBargainBeside(const Unit& unit, const Unit& other) {
    const bool isStronger = unit.SoftDamage >= other.SoftDamage && unit.HardDamage >= other.HardDamage &&
                            unit.AirDamage >= other.AirDamage && unit.MaxMP >= other.MaxMP;
    const double better = Worth(unit) / Worth(other) - 1, dearer = Money(unit) / Money(other) - 1;
    return isStronger && better > 0.1 && dearer < better / 2;
}

// Machine guns on a light vehicle must not do more to infantry than the cannon of a dearer tank.
bool OutshootsTank(const Unit& unit, const Unit& tank) {
    return unit.HardDamage < 10 && tank.HardDamage >= 10 && !unit.HasFlamethrower &&
           unit.SoftDamage > tank.SoftDamage && Price(unit) < Price(tank);
}

// Pairs of classes of one army that are on sale at the same time.
template <class Beats>
int ShowPairs(const char* title, const QMap<QString, Classes>& kinds, Beats beats) {
    Findings findings;
    for (const Classes& kind : kinds) {
        for (const auto& unit : kind) {
            const auto better = std::find_if(kind.begin(), kind.end(), [&](const auto& other) {
                return other != unit && other->Country == unit->Country &&
                       other->ProductionYear < unit->EndUseYear && other->EndUseYear > unit->ProductionYear &&
                       beats(*other, *unit);
            });
            if (better != kind.end())
                findings[unit->Name.text() + ": " + (*better)->Name.text()] << unit->Country.text();
        }
    }
    return Show(title, findings);
}

// Nobody buys a class when an elder one of its army is the better bargain.
bool MakesPointless(const Unit& elder, const Unit& unit) {
    return Born(elder) <= Born(unit) && CanAll(elder, unit) &&
           ((Price(elder) <= Price(unit) && IsNoWorse(elder, unit)) || IsBargainBeside(elder, unit));
}

int Yardstick(const QCommandLineParser& given) {
    QMap<QString, Classes> kinds;
    for (const auto& unit : ReadUnitTable(given.positionalArguments().value(0, "content/units"), Countries()))
        if (Fights(*unit)) kinds[KindOf(*unit)].push_back(unit);
    ShowPoints(kinds);
    const int outliers = ShowOutliers(kinds, 0.4);
    const int beaten =
        ShowPairs("Pointless beside an elder class of its army", kinds, MakesPointless) +
        ShowPairs("Tanks outshot by cheaper machine guns", {{"", kinds["Tank"]}}, OutshootsTank);
    std::printf("\n%d out of line, %d beaten\n", outliers, beaten);
    return 0;
}

const DevCommand kYardstick(
    {.name = "yardstick",
     .what = "what points of the unit catalogue cost, and which classes fall out of line",
     .words = {{"[FOLDER]", "of the catalogue (content/units)"}},
     .run = Yardstick});

}  // namespace
