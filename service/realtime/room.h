// One of the service's rooms: who sits there, who leads, how long the seats of the others wait, and what its
// battle has told. Who may enter is asked by Rooms.
#pragma once

#include "base/hash.h"
#include "online/records/room_messages.h"
#include "service/realtime/allowances.h"
#include "service/realtime/kept_calls.h"

#include <functional>
#include <map>
#include <set>

class Room {
  public:
    static constexpr int kMostPeople = 16;
    static constexpr int kKeepForLeft = 60;  // seconds that a seat waits whose member has left by choice
    static constexpr qsizetype kMostKept =
        8 << 20;                            // bytes of a battle's calls: three rounds of the largest war
    using Clock = std::function<qint64()>;  // milliseconds

    struct Member {
        int number = 0;
        QUuid account;
        QString name;
        QJsonObject properties = {};
        Link* link = nullptr;  // none while the member is away
        qint64 waits = 0;      // milliseconds that the seat of an absent member still waits
        int arrival = 0;       // the later he sat down, the higher
        bool isSilent = false;
        // The game that the member's device has. With the room's current one it hears the calls of the
        // battle, and may add to them.
        enum Game { None, Other, Current } game = Current;
        int question = 0;      // the number of the device's last message about its game, for the answer
        qsizetype missed = 0;  // how many of the battle's calls it is to be told next

        bool hasGame() const { return game == Current; }
        RoomMessages::Member show() const;
    };

    // `allowances` are the bytes that each account may still tell, or be told again.
    Room(uint64_t number, const Link& host, const RoomMessages::Create& wish, const Clock& now,
         Allowances& allowances);
    static bool IsOffer(const RoomMessages::Create& wish);  // false if its properties are too long

    const uint64_t number;
    const QString name, version, formOfCalls;
    std::map<int, Member> members;
    std::set<QUuid> kicked;  // accounts that may not come back
    KeptCalls calls;         // of the battle
    int most = 0;            // people
    bool isOpen = true;
    int keep = 0;            // seconds that the seat of a member who has lost the line waits
    int master = 0;          // none while all are away
    bool isPlaying = false;  // a battle; otherwise the room is a lobby
    bool hasNews = true;     // the list of rooms doesn't show its latest changes yet
    // Whoever is alone here again lacks what the list of rooms has told meanwhile.
    bool hadCompany = false;

    Member* seatOf(const QUuid& account);
    int peopleHere() const;  // without those whose seats wait
    bool hasPassword() const { return !password_.isEmpty(); }
    bool IsPassword(const QString& hashed) const { return LockOf(hashed) == password_; }
    // A player who has led a nation of the room's war may always enter: also late, or after his seat has
    // waited in vain.
    bool isOpenTo(const QUuid& account) const {
        return people_.contains(account) && !kicked.contains(account);
    }
    bool isOfWar(int war) const;
    // The player who offers that game has played the evening from which the room goes on, and then another
    // one that the room's host has missed.
    bool isContinuedBy(const QJsonObject& offer) const;
    void AddFriend(const Link& link, const QJsonObject& offer);

    RoomMessages::ListedRoom show() const;
    RoomMessages::ListedRoom showToFriends() const;
    std::set<QUuid> friends() const;  // to whom the list shows the room as showToFriends tells it

    int Admit(Link& link, const RoomMessages::Play& game);  // gives the new member's number
    void Seat(Member& member, Link& link, const RoomMessages::Play& game);
    void HangUp(Member& member);           // closes the member's line: he sits down at another device
    void Vacate(int member, int seconds);  // the seat waits for so long; 0 removes it
    void Tick();                           // once a second

    // Wishes of members
    void Offer(const RoomMessages::Create& wish);  // in a lobby
    void Set(const RoomMessages::Set& wish);       // of the master
    void ChangeMember(Member& member, const QJsonObject& changes);
    void Play(Member& member, const RoomMessages::Play& game);
    void HandOn(const Member& from, const QByteArray& bytes);

  private:
    QJsonObject properties() const;
    void TakeOffer(const RoomMessages::Create& wish);
    void NotePeople();
    void Change(QJsonObject changes);

    bool isAwaited(const Member& member) const;
    void TellWhoIsAwaited();
    void CountDown();
    void Remove(int member);
    void FindMaster();

    void OpenBattle();
    void NoteGame(Member& member, const RoomMessages::Play& game);
    void TellGame(Member& member);
    void EndLostBattle();

    template <typename M>
    void Tell(const M& message);
    void TellChanges(const QJsonObject& properties);

    const Clock& now_;
    Allowances& allowances_;
    const QString since_;
    QString password_;  // as LockOf gives it; empty if the room has none
    QJsonObject listed_, inside_;
    std::set<QUuid> people_;  // the people of the room's war
    int lastMember_ = 0, lastArrival_ = 0;
    int battle_ = 0;      // how many battles the room has opened
    int leader_ = 0;      // the master when the last call was told
    qint64 waits_ = 0;    // when all have gone, the room waits for so many milliseconds more
    qint64 counted_ = 0;  // when CountDown was last called
};
