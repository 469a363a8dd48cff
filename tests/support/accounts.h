// Accounts at a service that runs. All have one password.
#pragma once

#include "online/records/account_records.h"
#include "online/records/routes.h"
#include "support/caller.h"

inline ServerDTOs::LoginResponse LogIn(Caller& caller, const QString& name) {
    ServerDTOs::LoginResponse login;
    FromJson(caller
                 .Ask("POST", Routes::Api(Routes::Auth::Login),
                      ToJson(ServerDTOs::LoginRequest{name, "secret-12"}))
                 .body,
             login);
    return login;
}

// And logs in.
inline ServerDTOs::LoginResponse Register(Caller& caller, const QString& name) {
    caller.Ask("POST", Routes::Api(Routes::Auth::Register),
               ToJson(ServerDTOs::RegisterRequest{name, "secret-12", name + "@example.org", "EN"}));
    return LogIn(caller, name);
}
