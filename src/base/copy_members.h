// Copies the listed members of one record to another: CopyMembers<&Unit::Name, &Unit::Country>(to, from).
#pragma once

template <auto... members, typename R>
void CopyMembers(R& to, const R& from) {
    ((to.*members = from.*members), ...);
}
