#include "online/records/room_properties.h"

void Merge(QJsonObject& into, const QJsonObject& changes) {
    for (auto change = changes.begin(); change != changes.end(); ++change) {
        if (change->isNull()) {
            into.remove(change.key());
        } else {
            into[change.key()] = *change;
        }
    }
}
