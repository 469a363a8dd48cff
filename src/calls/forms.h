// The names, order and types of all values that devices tell each other. Only devices that write them alike
// can play together.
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
    std::set<QByteArray> known_;  // classes that the text holds already
};
