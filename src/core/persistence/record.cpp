#include "core/persistence/record.h"

RecordType::RecordType(const char* storedName, Kind kind, std::vector<Member> members,
                       std::shared_ptr<void> (*create)())
    : storedName_(storedName), kind_(kind), members_(std::move(members)), create_(create) {
    for (size_t i = 0; i < members_.size(); ++i) byName_.insert(QLatin1String(members_[i].name), int(i));
}

const Member* RecordType::find(const QString& name) const {
    const auto found = byName_.constFind(name);
    return found == byName_.constEnd() ? nullptr : &members_[size_t(*found)];
}
