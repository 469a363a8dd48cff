// What a player at a table (table.h) has told and heard, beside his games: where two of them part, it tells
// which call one of them lacks.
#pragma once

#include <QString>

class CallDiary {
  public:
    explicit CallDiary(const QString& player);
    void Note(const QString& deed);

  private:
    const QString file_;
};
