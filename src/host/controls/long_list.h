// A list of any length of which only the rows in sight exist. The row that scrolls out comes back as the one
// that scrolls in: the screen's LongList asks for what it shows, `fill` writes it.
//
//     CONTROL_LONG_LIST(UnitRow, units)  // units.fill = [this](UnitRow& row, int place) { ... };
//                                        // units.SetLength(500);
#pragma once

#include "host/controls/rows.h"

class LongListRow : public QObject {
    Q_OBJECT
    Q_PROPERTY(int place READ place NOTIFY placeChanged)

  public:
    int place() const { return place_; }  // in the list; -1 while it is out of sight
    void SetPlace(int place) {
        if (std::exchange(place_, place) != place) Q_EMIT placeChanged();
    }

  Q_SIGNALS:
    void placeChanged();

  private:
    int place_ = -1;
};

class LongListModel : public RowsModel {
    Q_OBJECT
    Q_PROPERTY(int length READ length NOTIFY lengthChanged)

  public:
    using RowsModel::RowsModel;

    int length() const { return length_; }
    void SetLength(int length);  // what is in sight is written anew
    void Refresh();              // likewise
    Q_INVOKABLE void Look(int first, int last);
    LongListRow* Find(int place) const;  // none when it is out of sight

  Q_SIGNALS:
    void lengthChanged();

  protected:
    virtual std::unique_ptr<LongListRow> Make() const = 0;
    virtual void Fill(LongListRow& row, int place) = 0;

  private:
    LongListRow& RowFor(int place) const;
    void Write(bool anew);

    int length_ = 0;
    int first_ = 0, last_ = -1;  // what the screen has room for
};

template <typename Row>
class LongList : public LongListModel {
  public:
    using LongListModel::LongListModel;
    std::function<void(Row& row, int place)> fill;

    Row& operator[](int index) const { return static_cast<Row&>(*rows_.at(size_t(index))); }

  private:
    std::unique_ptr<LongListRow> Make() const override { return std::make_unique<Row>(); }
    void Fill(LongListRow& row, int place) override { fill(static_cast<Row&>(row), place); }
};

#define CONTROL_LONG_LIST(Row, name)                   \
    Q_PROPERTY(RowsModel* name READ name##Of CONSTANT) \
  public:                                              \
    LongList<Row> name{this};                          \
    RowsModel* name##Of() {                            \
        return &name;                                  \
    }
