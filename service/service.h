// The online service without its sockets: accounts and games by turns. Each thread has one of its own; they
// share the database and count attempts together.
//
//     Service service({.folder = folder});
//     const WebReply reply = service.Answer({"GET", "/v1/users/profile/Mika", headers, {}});
#pragma once

#include "service/front/admission.h"
#include "service/games/turn_order.h"
#include "service/mail/letters.h"
#include "service/settings.h"
#include "service/store/store.h"

class Service {
  public:
    explicit Service(const ServiceSettings& settings, GameReader readGame = ReadTurnOrder);

    // Gives a reply whatever is asked. `address` is where the request came from.
    FrontReply Answer(const WebRequest& request, const QString& address = {});
    // Whether a game has to be read for the reply, which takes long.
    static bool ReadsGame(const WebRequest& request);

    Store& store();
    const ServiceSettings settings;
    const GameReader readGame;
    const Letters letters;

  private:
    FrontReply AnswerOnce(const WebRequest& request, const QString& path, const QString& address);

    std::unique_ptr<Store> store_;  // opened again after a failure
};
