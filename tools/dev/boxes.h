// The boxes in which the game speaks to one of the friends of ./dev evenings: he reads and answers them.
#pragma once

#include <QStringList>

class Boxes {
  public:
    explicit Boxes(int answer) : answer_(answer) {}

    void Read();  // tells the table what is new
    const QStringList& open() const { return open_; }
    bool Answer();           // false when nothing keeps him from the rest of the screen
    void ExpectToBeAsked();  // since he has pressed something that asks first: he says yes

  private:
    int answer_;  // of EveningPlan, to the first question that comes by itself
    double expectsUntil_ = 0;
    QStringList open_;
    QString question_;
    double asked_ = 0;
};
