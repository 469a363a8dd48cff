// A list whose rows are all made from one template: a class with controls of its own.
#pragma once

#include <QAbstractListModel>

#include <memory>

// What the screen sees: each row as an object in the role "row".
class RowsModel : public QAbstractListModel {
    Q_OBJECT
    Q_PROPERTY(int count READ size NOTIFY countChanged)

  public:
    explicit RowsModel(QObject* parent = nullptr) : QAbstractListModel(parent) {}

    int size() const { return int(rows_.size()); }
    bool IsEmpty() const { return rows_.empty(); }
    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : size(); }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "row"}}; }

    int IndexOf(const QObject& row) const;  // -1 when it is not in the list
    // Removed rows live on until control returns to the event loop, so a row's own button may remove it.
    void RemoveAt(int index);
    void Remove(const QObject& row) { RemoveAt(IndexOf(row)); }
    void Clear();
    void Move(int from, int to);
    // Brings a row into sight.
    void ScrollTo(int index) { Q_EMIT scrollAsked(index); }

  Q_SIGNALS:
    void countChanged();
    void scrollAsked(int index);

  protected:
    void Insert(int index, std::unique_ptr<QObject> row);

    std::vector<QObject*> rows_;  // children of this object
};

template <typename Row>
class Rows : public RowsModel {
  public:
    using RowsModel::RowsModel;

    // Fills the row before the screen sees it: rows.Add([&](StoreRow& row) { row.name = unit.Name; });
    template <typename Fill = void (*)(Row&)>
    Row& InsertAt(
        int index, Fill fill = [](Row&) {}) {
        auto row = std::make_unique<Row>();
        Row& made = *row;
        fill(made);
        Insert(index, std::move(row));
        return made;
    }
    template <typename Fill = void (*)(Row&)>
    Row& Add(Fill fill = [](Row&) {}) {
        return InsertAt(size(), std::move(fill));
    }

    Row& operator[](int index) const { return static_cast<Row&>(*rows_.at(size_t(index))); }

    class Iterator {
      public:
        explicit Iterator(QObject* const* at) : at_(at) {}
        Row& operator*() const { return static_cast<Row&>(**at_); }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
        bool operator!=(const Iterator& other) const { return at_ != other.at_; }

      private:
        QObject* const* at_;
    };
    Iterator begin() const { return Iterator(rows_.data()); }
    Iterator end() const { return Iterator(rows_.data() + rows_.size()); }
};
