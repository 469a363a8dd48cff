// How values are written for other devices: with the names, the order and the types of all that lies in them.
// Whoever writes them otherwise can't play with this one.
#pragma once

#include "core/persistence/record.h"

#include <set>

class Forms {
  public:
    void Add(const QByteArray& word) { text_ += word + '\n'; }
    void Add(const ValueType& type);
    QByteArray mark() const;  // short, and the same on every machine

  private:
    QByteArray text_;
    std::set<QByteArray> known_;  // classes that stand in it
};
