// The game's messages and questions, read and answered for a player of ./dev evenings or ./dev storm.
#pragma once

#include <QStringList>

class Boxes {
  public:
    explicit Boxes(int answer) : answer_(answer) {}

    void Read();  // tells the table (table.h) each new text
    const QStringList& open() const { return open_; }
    bool Answer();           // true while a question is open
    void ExpectToBeAsked();  // for some seconds, after a press that asks first: the answer is yes

  private:
    int answer_;  // EveningPlan::Answers, to the first question that nobody expects
    double expectsUntil_ = 0;
    QStringList open_;
    QString question_;
    double asked_ = 0;
};
