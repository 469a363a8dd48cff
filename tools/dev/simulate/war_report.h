// What is told of a war that nobody watches: a line a round, and tables at its end.
#pragma once

#include "complaints.h"
#include "decisions.h"
#include "played_game.h"
#include "war_diary.h"
#include "wasted_time.h"

class QElapsedTimer;

QString FindWinner();  // "nobody", or the sides that have won

class WarReport {
  public:
    // For a war that was just opened. `followed`: a unit whose decisions are written down, too.
    WarReport(int rounds, const QString& followed);

    void NoteRound(const QString& digest, const QElapsedTimer& time);
    PlayedGame End();  // prints the tables

  private:
    void PrintTables() const;

    PlayedGame game_;
    Decisions decisions_;
    WarDiary diary_;
    Complaints complaints_;
    WastedTime wasted_;
};
