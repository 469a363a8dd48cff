/*
 * Keeps the list of row objects and wraps each change of it in the begin and end calls of
 * QAbstractListModel, so that views stay in step. The model owns its rows as their Qt parent. A
 * removed row leaves the list at once but is deleted later.
 */
#include "host/controls/rows.h"

#include <QCoreApplication>
#include <QTimer>

// The screen lets go of a row only when it draws its next picture. Without an application the row is deleted
// with its list.
static void DeleteSoon(QObject* row) {
    // The row is the timer's context: if the list dies first and takes the row along, the timer
    // never fires.
    if (QCoreApplication::instance()) QTimer::singleShot(1000, row, &QObject::deleteLater);
}

QVariant RowsModel::data(const QModelIndex& index, int role) const {
    if (role != Qt::UserRole || !index.isValid() || index.row() >= size()) return {};
    return QVariant::fromValue(rows_[size_t(index.row())]);
}

int RowsModel::IndexOf(const QObject& row) const {
    const auto found = std::find(rows_.begin(), rows_.end(), &row);
    return found == rows_.end() ? -1 : int(found - rows_.begin());
}

void RowsModel::Insert(int index, std::unique_ptr<QObject> row) {
    index = std::clamp(index, 0, size());
    beginInsertRows({}, index, index);
    row->setParent(this);
    rows_.insert(rows_.begin() + index, row.release());
    endInsertRows();
    Q_EMIT countChanged();
}

void RowsModel::RemoveAt(int index) {
    // Remove passes on the -1 of IndexOf for a row that isn't listed, which ends here.
    if (index < 0 || index >= size()) return;
    beginRemoveRows({}, index, index);
    DeleteSoon(rows_[size_t(index)]);
    rows_.erase(rows_.begin() + index);
    endRemoveRows();
    Q_EMIT countChanged();
}

void RowsModel::Clear() {
    if (rows_.empty()) return;
    beginResetModel();
    for (QObject* row : rows_) DeleteSoon(row);
    rows_.clear();
    endResetModel();
    Q_EMIT countChanged();
}

void RowsModel::Move(int from, int to) {
    if (from == to || from < 0 || to < 0 || from >= size() || to >= size()) return;
    // Qt counts the target before the row is taken out: from 1 to 3 passes 4, from 3 to 1 passes
    // 1.
    beginMoveRows({}, from, from, {}, to > from ? to + 1 : to);
    QObject* row = rows_[size_t(from)];
    rows_.erase(rows_.begin() + from);
    rows_.insert(rows_.begin() + to, row);
    endMoveRows();
}
