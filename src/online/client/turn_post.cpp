#include "online/client/turn_post.h"

#include "i18n/translate.h"
#include "online/client/left_turns.h"
#include "online/client/server.h"
#include "online/client/server_error_handler.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "ports/dialogs.h"

using namespace ServerDTOs;

// Why the service will never take a turn, as the key of a text. None when trying again may help.
static QString RefusalForGood(const WebReply& reply) {
    static const QStringList kTitles = {"game_not_found", "not_your_turn", "not_in_game_session",
                                        "invalid_turn_number"};
    const auto problem = ServerErrorHandler::TryParseProblemDetails(reply.body);
    if (!problem) return {};
    const QString title = problem->title.section('.', -1);
    if (title == "invalid_session_state") return "info-war is over";
    return kTitles.contains(title) ? problem->title : QString();
}

TurnPost::Parcel::Parcel(const EndTurnRequest& turn)
    : session(turn.gameSessionId),
      route(Routes::Format(Routes::Games::Turns::End, session)),
      json(ToJson(turn)),
      question("info-send kept turn"),
      news("info-end turn pbem 2") {}
TurnPost::Parcel::Parcel(const EndGameRequest& ending)
    : session(ending.gameSessionId),
      route(Routes::Format(Routes::Games::End, session)),
      json(ToJson(ending)),
      question("info-send kept ending"),
      news("info-ending arrived") {}
TurnPost::Parcel::Parcel(const ForfeitRequest& surrender)
    : session(surrender.gameSessionId),
      route(Routes::Games::Forfeit),
      json(ToJson(surrender)),
      question("info-send kept ending"),
      news("info-surrender arrived") {}

void TurnPost::Forget(const QUuid& session) {
    UnsentTurns::Drop(session);
    LeftTurns::Drop(session);
}

// Why it has to wait has been told to the player.
Later<TurnPost::Delivery> TurnPost::Deliver(Parcel parcel) {
    const Busy busy(isBusy_);
    try {
        Later<WebReply> asked = Send("POST", parcel.route, parcel.json);
        const WebReply reply = co_await asked;
        const QString refusal = reply.isSuccess() ? QString() : RefusalForGood(reply);
        if (!reply.isSuccess() && refusal.isEmpty()) {
            TellRefusal(reply, "POST", parcel.route);
            co_return Delivery();
        }
        Log::Info("[Deliver] " + StatusText(reply) + (refusal.isEmpty() ? QString() : ": " + refusal));
        const bool wasThere = !reply.headers.value(Routes::Games::Turns::KnownHeader).isEmpty();
        reply.isSuccess() && !wasThere ? Forget(parcel.session) : UnsentTurns::Drop(parcel.session);
        const QString news = wasThere ? "info-turn was there" : parcel.news;
        co_return Delivery{reply.isSuccess(), reply.isSuccess() ? news : refusal};
    } catch (const WebFailure& failure) {
        Log::Info("[Deliver] " + QString::fromUtf8(failure.what()));
        failure.Tell();
    }
    co_return Delivery();
}

void TurnPost::OfferUnsent() {
    std::vector<Parcel> parcels;
    const auto add = [&](const auto& kept) { parcels.insert(parcels.end(), kept.begin(), kept.end()); };
    add(UnsentTurns::AllEndings());
    add(UnsentTurns::AllSurrenders());
    add(UnsentTurns::All());
    if (parcels.empty()) return;
    const Parcel parcel = parcels.front();
    Dialogs::ShowConfirmationWindow(Translate(parcel.question), [this, parcel] {
        Server::Instance->errands.Run([this, parcel]() -> Later<void> {
            Later<Delivery> sent = Deliver(parcel);
            const Delivery delivery = co_await sent;
            if (!delivery.isSettled()) co_return;
            ShowText(delivery.news);
            OfferUnsent();
        });
    });
}
