/*
 * Describes Hero to the record system by pairing ten names with the members that hold their
 * values.
 */
#include "heroes/hero.h"

#include "core/persistence/record.h"

// The table is built in the first call, which C++ guards against threads that call at once, and
// later calls return the same object. The names are texts of their own, so renaming a member in
// C++ leaves its property's name as it was.
const RecordType& Hero::record() {
    static const RecordType type =
        RecordType::of<Hero>("Hero", RecordType::Class,
                             {
                                 Property("Name", &Hero::Name),
                                 Property("Country", &Hero::Country),
                                 Property("Type", &Hero::Type),
                                 Property("YearStartAvailability", &Hero::YearStartAvailability),
                                 Property("YearStopAvailability", &Hero::YearStopAvailability),
                                 Property("SoftDamageBonus", &Hero::SoftDamageBonus),
                                 Property("HardDamageBonus", &Hero::HardDamageBonus),
                                 Property("AirDamageBonus", &Hero::AirDamageBonus),
                                 Property("MPBonus", &Hero::MPBonus),
                                 Property("VisibilityBonus", &Hero::VisibilityBonus),
                             });
    return type;
}
