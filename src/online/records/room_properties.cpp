#include "online/records/room_properties.h"

void Merge(QJsonObject& into, const QJsonObject& changes) {
    // Made anew: an object keeps the bytes of every text that was replaced in it.
    QJsonObject merged;
    for (auto old = into.begin(); old != into.end(); ++old) {
        if (!changes.contains(old.key())) merged.insert(old.key(), *old);
    }
    for (auto change = changes.begin(); change != changes.end(); ++change) {
        if (!change->isNull()) merged.insert(change.key(), *change);
    }
    into = merged;
}
