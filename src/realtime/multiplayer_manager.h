// The battle's link to the other members of its room: what rules tell peers goes out here, and what peers
// tell is applied. Outside a room it does nothing.
#pragma once

#include "host/component.h"
#include "ports/peers.h"
#include "realtime/room_listener.h"

#include <QUuid>

#include <map>

class LostLine;
struct Sender;

class MultiplayerManager : public Component {
    Q_OBJECT

  public:
    static inline MultiplayerManager* Instance = nullptr;
    static constexpr const char* VERSION = ServiceLine::kVersion;

    static bool IsRealtimeMultiplayer() { return Peers::IsRealtimeMultiplayer(); }
    static void RPC(const QString& name, const Peers::Arguments& arguments);
    // `target`: all members ("A"), all others ("O"), or the name of one.
    void RunRPC(const QString& name, const QString& target, const Peers::Arguments& arguments);
    static void RaiseEvent(int code, const Peers::Arguments& arguments);

    void ForceFullDataResync();  // the master sends the game to members who lack it
    void Reconnect();

    static void LogError(const QString& message, bool displayOnUI);
    // Carries out a call that a peer has sent, if that peer may send it. `isPlain`: it isn't packed, since it
    // came with others in one packed message. A call that fails does no harm; the player reads of the first
    // of each peer.
    static void Apply(const QByteArray& kind, const QByteArray& content, const Sender& sender,
                      bool isPlain = false);

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    static bool IsFirstFailure(const Sender& sender);
    void Welcome(const RoomClient::Member& member);
    void SendGameTo(const RoomClient::Member& member);
    void SayGoodbye(const RoomClient::Member& member);
    void Dispatch(uint16_t to, const QByteArray& kind, const Peers::Arguments& arguments) const;

    bool _isRealtimeMultiplayer = false;  // as it was when the scene was made
    RoomListener listener_;
    std::map<QUuid, int> failures_;  // how many calls of each account have failed
    LostLine* lostLine_ = nullptr;   // none outside a room
    bool isOpening_ = true;
};
