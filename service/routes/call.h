// One request on its way through the service. A route is a function that takes the call and gives the reply,
// or throws a Problem.
#pragma once

#include "online/records/json.h"
#include "service/networks.h"
#include "service/problem.h"
#include "service/service.h"

#include <QUrlQuery>

#include <span>

struct Call {
    Service& service;
    Store& store;
    const WebRequest& request;
    QString address;   // where it came from
    QString argument;  // what stands in the route's placeholder
    QString query;     // behind the "?", percent-escaped
    QString token;     // the digest of the caller's, when the route needs one
    TokenHolder caller;
    qsizetype mostBody = 0;
    Admission admission = {};  // what the reply allows the caller to do next

    const ServiceSettings& settings() const { return service.settings; }
    Date now() const { return settings().now(); }

    template <typename Record>
    Record Read() const {
        if (request.body.size() > mostBody) throw Problem{413, "game_data_too_large"};
        Record record;
        if (!FromJson(request.body, record)) throw Problem{400, "invalid_request"};
        return record;
    }
    // What the caller adds to the path: "?password=…"
    QString Addition(const char* name) const {
        return QUrlQuery(query).queryItemValue(name, QUrl::FullyDecoded);
    }
    void Count(const char* what, const QString& who, int most, int seconds) const {
        if (!settings().attempts->Count(what, who, most, seconds, now())) {
            throw Problem{429, "too_many_requests"};
        }
    }
    // Counts one more call from that address. False when there were `most` already.
    bool CountHere(const char* what, int most, int seconds, const QString& whose = {}) const {
        const auto networks = NetworksAround(address);
        return std::all_of(networks.begin(), networks.end(), [&](const Network& network) {
            return settings().attempts->Count(what, network.name + ' ' + whose, most * network.homes, seconds,
                                              now());
        });
    }
    void Count(const char* what, int most, int seconds, const QString& whose = {}) const {
        if (!CountHere(what, most, seconds, whose)) throw Problem{429, "too_many_requests"};
    }
    // Counts one more try at the password or code of `whose`. All accounts together get ten times as many
    // from one address, since many people can share it.
    void CountGuess(const char* what, const QString& whose) const {
        constexpr int kNeighbours = 10, kMinute = 60;
        constexpr qsizetype kLongest = 300;
        const int most = settings().loginsAMinute;
        Count(what, most, kMinute, whose.left(kLongest));
        Count(what, most * kNeighbours, kMinute);
    }
};

template <typename Value>
WebReply JsonReply(const Value& value, int status = 200) {
    WebReply reply{.status = status, .body = ToJson(value)};
    reply.headers.set("Content-Type", "application/json");
    return reply;
}

struct Route {
    const char* method;
    const char* path;  // with a placeholder at most; below "/v1"
    WebReply (*answer)(Call& call);
    enum Rights { SignedIn, Anybody } rights = SignedIn;
    enum Kind { Quick, ReadsGame, TakesGame } kind = Quick;  // games take long: half of the threads do so

    // Only games are large.
    qsizetype mostBody() const { return kind == TakesGame ? 1024 * 1024 * 1024 : 256 * 1024; }
};

std::span<const Route> AccountRoutes();
std::span<const Route> UserRoutes();
std::span<const Route> SessionRoutes();
std::span<const Route> RealtimeRoutes();
