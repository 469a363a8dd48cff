// Brings played turns, and the ends of wars, to the service. They wait on the disk until the service has
// them, or will never take them.
#pragma once

#include "online/client/service_base.h"
#include "online/records/session_records.h"

struct FileNote;

class TurnPost : public ServiceBase {
  public:
    using ServiceBase::ServiceBase;

    struct Parcel {
        Parcel(const ServerDTOs::EndTurnRequest& turn);
        Parcel(const ServerDTOs::EndGameRequest& ending);
        Parcel(const ServerDTOs::ForfeitRequest& surrender);

        QUuid session;
        QString route;
        QByteArray json;
        const char *question, *news;  // keys of texts: whether to send it now, and that it has arrived
        bool endsWar = false;         // at least for the player
    };
    struct Delivery {
        bool hasArrived = false;
        QString news;           // the key of a text; none while the parcel waits to be sent again
        bool wasThere = false;  // it had arrived before
        bool isRefused = false;
        bool isSettled() const { return !news.isEmpty(); }
    };
    Later<Delivery> Deliver(Parcel parcel);
    bool isBusy() const { return isBusy_; }
    void OfferUnsent();  // also from before the program was started
    // Wars may have ended while the player was away, or waited for the others: he is told. "Continue" passes
    // over them, and over turns that he has ended at another device.
    Later<void> LookForEnds();
    // The same for the turn that he is about to play, or plays; he needn't be logged in. False where the
    // service can't tell.
    Later<bool> AskForEnd(FileNote turn);
    // The player hasn't asked for these games: if the service refuses, he isn't told, unless his login has
    // ended.
    Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> FetchUnasked(
        ServerDTOs::FetchGamesRequest request);

    static void Forget(const QUuid& session);  // the player doesn't play there any more

  private:
    Later<bool> LookForEnd(FileNote left);

    bool isBusy_ = false;
};
