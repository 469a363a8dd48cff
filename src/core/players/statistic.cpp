/*
 * Describes Statistic to the record system by pairing each of its twelve figures with the name it
 * goes by there. The description is built on the first call of record() and shared by later ones.
 */
#include "core/players/statistic.h"

#include "core/persistence/record.h"

// A figure added to the struct stays unknown to this record until it gets a Property here.
const RecordType& Statistic::record() {
    // Being a local static, it is made once, and the returned reference stays valid until the
    // program ends.
    static const RecordType type = RecordType::of<Statistic>(
        "Statistic", RecordType::Class,
        {
            Property("HQpointsAMount", &Statistic::HQpointsAMount),
            Property("IncomeAmount", &Statistic::IncomeAmount),
            Property("MoneyAmount", &Statistic::MoneyAmount),
            Property("ManpowerAmount", &Statistic::ManpowerAmount),
            Property("RealisticManpowerAmount", &Statistic::RealisticManpowerAmount),
            Property("NumberOfUnits", &Statistic::NumberOfUnits),
            Property("VPsAmount", &Statistic::VPsAmount),
            Property("ShipsNumber", &Statistic::ShipsNumber),
            Property("PlanesNumber", &Statistic::PlanesNumber),
            Property("ArtilleryNumber", &Statistic::ArtilleryNumber),
            Property("TanksNumber", &Statistic::TanksNumber),
            Property("InfantryNumber", &Statistic::InfantryNumber),
        });
    return type;
}
