/*
 * Describes a hero to the persistence layer, including the bonuses that are added when a unit's
 * figures are worked out.
 */
#include "core/units/hero.h"

#include "core/persistence/record.h"

// Built once at the first call and shared afterwards.
const RecordType& Hero::record() {
    // The InTable numbers don't follow the order of the list: Name has 2 and Country has 1. Each
    // number from 1 to 10 is used once, so a new property needs one that is still free.
    static const RecordType type =
        RecordType::of<Hero>("Hero", RecordType::Class,
                             {
                                 Property("Name", &Hero::Name, InTable(2)),
                                 Property("Country", &Hero::Country, InTable(1)),
                                 Property("Type", &Hero::Type, InTable(3)),
                                 Property("YearStartAvailability", &Hero::YearStartAvailability, InTable(4)),
                                 Property("YearStopAvailability", &Hero::YearStopAvailability, InTable(5)),
                                 Property("SoftDamageBonus", &Hero::SoftDamageBonus, InTable(6)),
                                 Property("HardDamageBonus", &Hero::HardDamageBonus, InTable(7)),
                                 Property("AirDamageBonus", &Hero::AirDamageBonus, InTable(8)),
                                 Property("MPBonus", &Hero::MPBonus, InTable(9)),
                                 Property("VisibilityBonus", &Hero::VisibilityBonus, InTable(10)),
                             });
    return type;
}
