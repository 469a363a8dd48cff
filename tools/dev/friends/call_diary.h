// The calls that a player at a table (table.h) has told and heard. Where the games of two players differ,
// their diaries tell which call one of them lacks.
#pragma once

#include <QString>

class CallDiary {
  public:
    explicit CallDiary(const QString& player);
    void Note(const QString& deed);

  private:
    const QString file_;
};
