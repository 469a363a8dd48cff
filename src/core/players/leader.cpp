#include "core/players/leader.h"

#include "core/persistence/record.h"

// Under a name that other programs know, as UnreadMessage is.
const RecordType& Leader::record() {
    static const RecordType type = RecordType::of<Leader>("Notification", RecordType::Class,
                                                          {
                                                              Field("Account", &Leader::account),
                                                              Field("UserName", &Leader::name),
                                                              Field("Nation", &Leader::nation),
                                                          });
    return type;
}
