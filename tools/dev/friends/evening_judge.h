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
    void NotePassword(const Friend& one);  // the friend had to type a password to enter a room
    void Complain(const Friend& one, const QString& fault);

    // Whether `other` is in a battle of a war that `one` has never played: that battle is closed to `one`.
    bool IsStranger(const Friend& one, const Friend& other) const;

    struct War {
        int begun = 0;  // on which evening
        QString scenario, rules;
        bool isLocked = false;              // its room has a password
        std::vector<QString> nations;       // that have a town
        std::map<QString, QString> owners;  // the friend who owns each nation
        std::set<QString> people;           // friends who have led a nation
        std::set<QString> known;            // friends who have been in the war's room
        // Friends whom a device has met in this war, by the name of the device's owner and its number
        std::map<std::pair<QString, int32_t>, std::set<QString>> met;
        QString OwnOf(const QString& name) const;  // the nation that this friend owns, or none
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
        bool hasLeft = false;  // the friend has left a battle
        bool hasLeftAfterTurn = false;
        bool hasSlept = false;
        bool hasTyped = false;  // the friend has typed a room's password
    };
    struct Save {
        int turn = 0;
        std::map<int, qint64> orders;  // when each unit has had its last order, by the unit's number
    };
    static Save ReadLatest(const QString& folder, const FoundBattle& before);
    struct Loss {  // lost orders or turns, of which the friend has yet to read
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
    std::map<QString, Stay> stays_;    // by the friend's name
    std::map<QString, int> lastWars_;  // the war that each friend has played last, by his name
    std::map<int, War> wars_;          // by the war's number
    int latest_ = 0;
};
