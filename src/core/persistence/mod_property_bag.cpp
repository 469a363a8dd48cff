#include "core/persistence/mod_property_bag.h"

#include "core/persistence/record.h"

const RecordType& ModPropertyBag::record() {
    static const RecordType type = RecordType::of<ModPropertyBag>("ModPropertyBag", RecordType::Class, {});
    return type;
}
