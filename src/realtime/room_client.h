// This device in the rooms of a region: their list, the room in which its player sits, and what its
// members send each other. Lives as long as the program. All listeners are called in a frame.
//
//     RoomClient::Instance->Connect(ServiceLine::PreferredRegion());
//     RoomClient::Instance->JoinRoom("Mika4711", password);
#pragma once

#include "core/persistence/how_far.h"
#include "online/records/room_bytes.h"
#include "online/records/room_messages.h"
#include "realtime/service_line.h"

#include <map>
#include <optional>
#include <set>

class RoomClient : public ServiceLine {
    Q_OBJECT

  public:
    static inline Handle<RoomClient> Instance;
    RoomClient();

    // The list of rooms

    using ListedRoom = RoomMessages::ListedRoom;
    const std::map<QString, ListedRoom>& rooms() const { return rooms_; }
    bool hasAllRooms() const { return hasAllRooms_; }  // also those where the player's seat waits
    int people() const { return people_; }             // connected to the region, the player too
    Listeners<> onRoomListChanged;                     // rooms or people

    // Rooms. Whether a wish came true is heard: onJoined or onRefused, onLeft.

    struct Wishes {
        QString name, password;  // the latter as LockOf gives it: without one the room is open to all
        int most = 2;            // how many people the room takes, 2 to 16
        QJsonObject listed;      // properties that the list shows
        QJsonObject inside;      // properties for members alone
    };
    void CreateRoom(const Wishes& wishes);  // the master of a lobby offers another game there
    // ByItself: the device goes back without being asked to. If its player sits at another device by now, he
    // keeps his seat there, and this device's line ends.
    enum class Return { Asked, ByItself };
    // Also from a lobby, which the player leaves once he is let in.
    void JoinRoom(const QString& name, const QString& password = {}, Return how = Return::Asked);
    void LeaveRoom(bool staysInactive = false);  // then the player's seat waits for a while
    bool isEntering() const { return isEntering_; }
    bool isLeaving() const { return isLeaving_; }
    bool isCreating() const { return isCreating_; }  // all three until the answer has been heard
    // How far a game has come that is open at a device
    struct Progress {
        int battle = 0;                // the number of the room's battle, or 0
        std::optional<int32_t> heard;  // the last call; without it the game can't be told the rest
        int turns = 0, orders = 0;     // the turns that have ended until then, and what was told since
    };
    // Asked as the player enters a room: the game that is open here, or would open there.
    std::function<Progress(const QString& room)> findOpenGame;
    struct Refusal {
        bool isOfCreation = false;  // else of entering
        QString why;                // the key of a text
        bool isRoomGone() const { return why == "server.problems.game_not_found"; }
    };
    Listeners<> onJoined;  // or created it; room() is there
    Listeners<const Refusal&> onRefused;
    Listeners<QString> onLeft;  // room() has gone. With the key of a text, or empty if the player wished it

    struct Member {
        int number = 0;  // in order of entry
        QString name;    // name and id are those of the account, as the service knows it
        QUuid id;
        bool isHere = true;     // false while the member's seat waits for him
        bool isSilent = false;  // his device doesn't answer
        double waitsUntil = 0;  // by Clock::RealTime, while he is away or touches nothing

        // What the member has told the others in the lobby
        bool isIntroduced = false;  // else he has just come, and tells it next
        QString nation = {};        // that he has chosen, by name; or empty
        bool isReady = false;
        HowFar reached = {};  // by his latest save of the room's war, which he can offer
    };
    // Who has led a nation in the room's war, and may always come back to it
    struct Person {
        QString name, nation;  // his own nation, or empty
        bool hasSurrendered = false;
    };
    struct Room {
        QString name;
        int me = 0, master = 0;
        std::map<int, Member> members;
        int battle = 0;              // how many battles the room has opened
        bool isGameCurrent = false;  // as the player came, the service could tell his game what it had missed

        // What its properties tell of its war
        int war = 0;                   // its number; 0 for one that nobody there has played
        QString since;                 // when the room was made
        bool isRunning = false;        // the master has opened the battle, which a lobby still awaits
        std::vector<HowFar> evenings;  // GameData::evenings of the game that is played
        std::map<QUuid, Person> people;
        std::set<QUuid> removed;  // by the host, from the war

        QJsonObject properties;                   // all of them (room_properties.h)
        void Change(const QJsonObject& changes);  // of properties, as Merge says

        bool awaitsSomebody() const;
        HowFar resumedFrom() const;  // the save with which this evening has begun; none in a new war
        const Member* FindMember(const std::optional<QUuid>& account) const;  // or null
        QString OwnNationOf(const Member& member) const;                      // in its war, or empty
    };
    const Room* room() const { return room_ ? &*room_ : nullptr; }
    bool isMaster() const { return room_ && room_->me == room_->master; }
    Listeners<const Member&> onMemberCame;  // or came back
    Listeners<const Member&> onMemberWent;  // `isHere` is false when the seat waits, or has waited in vain
    Listeners<const Member&> onMemberChanged;
    Listeners<const Member&> onGameWanted;  // this member asks the master for the game
    Listeners<> onRoomChanged;              // its properties
    Listeners<int> onMasterChanged;         // with the number of the former one

    // Keys that are given change, null removes one, the others stay.
    void SetMyProperties(const QJsonObject& changes);
    // Asks for what the open game has missed, as entering a room does. Then onGame tells whether it is the
    // room's.
    void Play(const Progress& game);
    Listeners<bool> onGame;
    // Only the master's wishes count.
    void SetRoomProperties(const QJsonObject& changes);
    void SetOpen(bool isOpen);     // shown in the list, and others may come
    void SetWaiting(int seconds);  // so long the seat of a member who has lost the line waits: 0 to 600
    void OpenLobby();              // open to all, and whoever loses the line has a minute to come back
    void Kick(int member);
    void PassLead(int member);
    void LoadSceneForAll(const QString& scene);
    Listeners<QString> onScene;  // what the master has passed to LoadSceneForAll

    // What members send each other, in one order for the whole room.

    struct Message : SentFrom {
        QByteArray kind;  // "RPC_MoveUnit"
        QByteArray content;
    };
    static constexpr qsizetype kMostContent = 1'000'000;
    // To the member of that number, or as SentTo says. False: too long, or no room.
    bool Send(uint16_t to, const QByteArray& kind, const QByteArray& content);
    Listeners<const Message&> onMessage;
    using ServiceLine::bytesToWrite;
    bool isHeldBack = false;  // all that the service sends waits until the battle stands

    // A battle stays one of its room until the player leaves, also without the line or when the room has
    // gone: what is saved then is the room's game.
    bool isInGame() const { return room_ || hasLostRoom_; }
    bool Rejoin(Return how = Return::Asked);  // the room in which the line was lost
    void HangUp();                            // by choice: the device doesn't come back by itself
    void GiveWay();                           // hangs up for an idle player, and calls onDisconnected

  protected:
    void OnCreate() override;
    void Hear(const LineMessage& message) override;
    void HearBytes(const QByteArray& bytes) override;
    bool MayHear() const override;
    void Forget() override;

  private:
    RoomMessages::Play AskAbout(const Progress& game);
    void HearRoomList(const RoomMessages::RoomList& news);
    void HearRefused(const QString& why);
    void HearJoined(const RoomMessages::Joined& news);
    void ForgetStrangers();
    void HearMember(const RoomMessages::Member& news);
    void HearGone(int member);
    void HearRoom(const RoomMessages::Room& news);
    void HearLeft(const QString& why);

    const int device_;  // tells this device from others of the same player
    int lastQuestion_ = 0;
    std::map<QString, ListedRoom> rooms_;
    int people_ = 0;
    std::optional<Room> room_;
    QString wanted_;  // the room that was asked for last
    bool hasAllRooms_ = false;
    bool isEntering_ = false, isCreating_ = false;
    bool isLeaving_ = false;         // until the service answers, the room's messages are ignored
    int givenUp_ = 0;                // answers on their way, to a player who has left before he was let in
    std::optional<Return> returns_;  // to the room, once the line is there
    bool hasLostRoom_ = false;
};
