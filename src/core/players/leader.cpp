/*
 * Settles which member owns which nation, from the list of those who have led one. Nothing is kept
 * between calls: both lookups rebuild the owners through FindOwners, so they can't disagree. The
 * order of the list decides, so sorting it or inserting in the middle could hand a nation to
 * someone else.
 */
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

// The members with the nations that are their own: each member's first nation that no other had led before.
static std::vector<const Leader*> FindOwners(const std::vector<std::shared_ptr<Leader>>& leaders) {
    std::vector<const Leader*> owners;
    for (const std::shared_ptr<Leader>& one : leaders) {
        const auto isTaken = [&](const Leader* owner) {
            return owner->account == one->account || owner->nation == one->nation;
        };
        // Takes A-Poland, B-Poland, A-France, B-France as follows: A owns Poland, the next two are
        // passed over, and B owns France. An entry without an account is skipped, which leaves its
        // nation open.
        if (one->account && std::ranges::none_of(owners, isTaken)) owners.push_back(one.get());
    }
    return owners;
}

// The pointer leads into the caller's list, so it lasts no longer than that entry.
const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation) {
    const auto owners = FindOwners(leaders);
    const auto found = std::ranges::find(owners, nation, &Leader::nation);
    return found == owners.end() ? nullptr : *found;
}

Symbol FindOwnNation(const std::vector<std::shared_ptr<Leader>>& leaders, const QUuid& account) {
    const auto owners = FindOwners(leaders);
    const auto found = std::ranges::find(owners, account, &Leader::account);
    return found == owners.end() ? Symbol() : (*found)->nation;
}
