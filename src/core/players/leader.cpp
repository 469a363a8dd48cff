#include "core/players/leader.h"

#include "core/persistence/record.h"

#include <algorithm>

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

const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation) {
    std::vector<const Leader*> owners;
    for (const std::shared_ptr<Leader>& one : leaders) {
        const auto isTaken = [&](const Leader* owner) {
            return owner->account == one->account || owner->nation == one->nation;
        };
        if (!one->account || std::ranges::any_of(owners, isTaken)) continue;
        if (one->nation == nation) return one.get();
        owners.push_back(one.get());
    }
    return nullptr;
}
