/*
 * Describes a hex position for persistence: the record type is built at the first call, shared by
 * later ones, and ties each stored name to its member.
 */
#include "core/world/coordinates.h"

#include "core/persistence/record.h"

const RecordType& Coordinates::record() {
    static const RecordType type = RecordType::of<Coordinates>("Coordinates", RecordType::Structure,
                                                               {
                                                                   Field("posX", &Coordinates::posX),
                                                                   Field("posY", &Coordinates::posY),
                                                               });
    return type;
}
