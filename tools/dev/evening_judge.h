// Judges whether friends who meet for a war can play it, by what their programs say and by the saves on their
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
    // The friend has come into a battle. `saves` is the folder with those of his device.
    void Compare(Friend& one, const FoundBattle& found, const QString& saves);
    void NoteText(const Friend& reader, const QString& text);
    void NotePassword(const Friend& one);  // the friend had to type it to enter a room
    void Complain(const Friend& one, const QString& fault);

    // Whether the other plays a war that this friend has never played: it is closed to him.
    bool IsStranger(const Friend& one, const Friend& other) const;

    struct War {
        int begun = 0;  // on which evening
        QString scenario, rules;
        bool isLocked = false;              // with a password
        std::vector<QString> nations;       // that have a town
        std::map<QString, QString> owners;  // their friends' names, by nation
        std::set<QString> people;           // who have led a nation
        std::set<QString> known;            // who have been in its room
        // The people whom a device knows from this war, by its owner's name and its number
        std::map<std::pair<QString, int32_t>, std::set<QString>> met;
        QString OwnOf(const QString& name) const;  // this friend's own nation, or none
    };
    const War& latestWar() { return wars_[latest_]; }
    int faults() const { return int(told_.size()); }
    int CountOf(int evening) const;

  private:
    void LookAt(const Friend& one);
    void CountAwaited(const Friend& one, double passed);
    // Complains of the fault once `isSo` has lasted for so many seconds.
    void Bear(const Friend& one, bool isSo, int seconds, const char* fault);
    const Friend* FindLeader(const QString& nation) const;
    // Whether the nation can't be given back to its owner `from`: its leader has no other to lead.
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
        std::map<int, qint64> orders;  // by unit: when it has had the last
    };
    static Save ReadLatest(const QString& folder, int war);
    struct Loss {  // of which the friend has yet to read
        Friend* whose;
        QString what;
        double until;
    };

    std::vector<Friend>& friends_;
    int evening_ = 0;
    double now_ = 0;
    std::map<std::pair<QString, QString>, double> since_;  // when a fault began, by friend and fault
    std::set<std::pair<int, QString>> told_;               // complaints, by evening
    std::vector<Loss> losses_;
    std::map<QString, Stay> stays_;    // by name
    std::map<QString, int> lastWars_;  // that each friend has played, by his name
    std::map<int, War> wars_;          // by number
    int latest_ = 0;
};
