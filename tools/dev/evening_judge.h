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
    void NoteText(const Friend& reader, const QString& text);
    void NotePassword(const Friend& one);  // he is asked for that of a room
    void Complain(const Friend& one, const QString& fault);

    // He has never played the other's war: it is closed to him once it has begun.
    bool IsStranger(const Friend& one, const Friend& other) const;

    struct War {
        int begun = 0;  // on which evening
        QString scenario, rules;
        bool isLocked = false;              // with a password
        std::vector<QString> nations;       // that have a town
        std::map<QString, QString> owners;  // of them
        std::set<QString> people;           // who have led one
        std::set<QString> known;            // and who have been in its room
        // Whom of them each has heard of at his device, by name and number
        std::map<std::pair<QString, int32_t>, std::set<QString>> met;
        QString OwnOf(const QString& name) const;  // his own nation, or none
    };
    const War& latestWar() { return wars_[latest_]; }
    int faults() const { return int(told_.size()); }
    int CountOf(int evening) const;

  private:
    void LookAt(const Friend& one);
    void CountAwaited(const Friend& one, double passed);
    // It is a fault once it has lasted for so many seconds.
    void Bear(const Friend& one, bool isSo, int seconds, const char* fault);
    const Friend* FindLeader(const QString& nation) const;
    // It can't be given back to him: whoever leads it has no other.
    bool IsKept(const QString& nation, const Friend& from, const War& war) const;
    bool LacksFreeNation(const Friend& one, const War& war) const;
    void NoteLeader(const Friend& one);

    // How one of the friends has spent this evening.
    struct Stay {
        QString room;          // the one where he played last, or sat before his first battle
        bool isThere = false;  // in that room, and at his device
        double awaited = 0;    // seconds for which others have been in that room since he left it
        bool hasPlayed = false;
        bool hasLeft = false;  // a battle
        bool hasLeftAfterTurn = false;
        bool hasSlept = false;
        bool hasTyped = false;  // the password of a room
    };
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
    std::vector<Loss> losses_;
    std::map<QString, Stay> stays_;    // by name
    std::map<QString, int> lastWars_;  // that each friend has played, by his name
    std::map<int, War> wars_;          // by number
    int latest_ = 0;
};
