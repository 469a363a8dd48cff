/*
 * Keeps enough rows for the places in sight and uses them again as the list scrolls. A place's row
 * is its remainder by the number of rows, so places that stay in sight keep their row and
 * scrolling fills only the new ones.
 */
#include "host/controls/long_list.h"

LongListRow& LongListModel::RowFor(int place) const {
    return static_cast<LongListRow&>(*rows_[size_t(place % size())]);
}

LongListRow* LongListModel::Find(int place) const {
    const bool isInSight = place >= first_ && place <= last_ && place < length_;
    return isInSight ? &RowFor(place) : nullptr;
}

void LongListModel::SetLength(int length) {
    const bool isNew = std::exchange(length_, length) != length;
    Write(true);
    if (isNew) Q_EMIT lengthChanged();
}

void LongListModel::Refresh() {
    Write(true);
}

void LongListModel::Look(int first, int last) {
    first_ = std::max(0, first);
    last_ = last;
    Write(false);
}

void LongListModel::Write(bool anew) {
    const int end = std::min(last_ + 1, length_);
    // With 4 rows place 5 is in row 1, with 6 in row 5, so growing means filling everything again.
    if (end - first_ > size()) anew = true;  // every row gets another place
    while (size() < end - first_) Insert(size(), Make());
    for (QObject* one : rows_) {
        auto& row = static_cast<LongListRow&>(*one);
        if (row.place() < first_ || row.place() >= end) row.SetPlace(-1);
    }
    for (int place = first_; place < end; ++place) {
        LongListRow& row = RowFor(place);
        if (!anew && row.place() == place) continue;
        Fill(row, place);
        row.SetPlace(place);
    }
}
