// Whether friends who meet for a war can play it. It knows what their programs say, and the saves on their
// devices.
#pragma once

#include "evening_friend.h"

#include <map>
#include <set>

class EveningJudge {
  public:
    explicit EveningJudge(std::vector<Friend>& friends) : friends_(friends) {}

    void Begin(int evening);
    void Look(double now);  // seconds, as they pass for the friends
    // He has come into a battle. `saves` is the folder with his own.
    void Compare(Friend& one, const FoundBattle& found, const QString& saves);
    void NoteText(Friend& reader, const QString& text);
    void Complain(const Friend& one, const QString& fault);

    // He has never played the other's war: it is closed to him once it has begun.
    bool IsStranger(const Friend& one, const Friend& other) const;
    // That he has led first in the war that he has played last, or none.
    QString UsualNationOf(const Friend& one) const;
    int faults() const { return int(told_.size()); }
    int CountOf(int evening) const;

  private:
    void LookAt(Friend& one);
    void CountAwaited(Friend& one, double passed);
    // It is a fault once it has lasted for so many seconds.
    void Bear(const Friend& one, bool isSo, int seconds, const char* fault);
    bool IsLed(const QString& nation) const;

    struct Save {
        int turn = 0;
        std::map<int, qint64> orders;  // when each unit has had the last
    };
    static Save ReadLatest(const QString& folder, int war);
    struct Loss {  // of which he has yet to read
        Friend* whose;
        QString what;
        double until;
    };

    std::vector<Friend>& friends_;
    int evening_ = 0;
    double now_ = 0;
    std::map<std::pair<QString, QString>, double> since_;  // by name and fault
    std::set<std::pair<int, QString>> told_;               // by evening
    std::map<std::pair<int, QString>, QString> nations_;   // that each has led first in a war
    std::vector<Loss> losses_;
    std::map<int, int> begun_;  // each war, on which evening
};
