/*
 * Builds the settings of the online service from online.json and the environment, and discards
 * addresses that would carry passwords unencrypted. Instance() does this at its first call and
 * keeps the result; the two record() functions tell the JSON reader which key fills which member.
 * An empty service afterwards means that there is none, which Server::IsClientConnected asks for.
 */
#include "online/client/online_settings.h"

#include "base/log.h"
#include "host/assets.h"
#include "online/records/json.h"

#include <QHostAddress>
#include <QUrl>

namespace {

// A password never crosses a network in the clear.
bool IsSafe(const QUrl& address) {
    const bool isHere = address.host() == "localhost" || QHostAddress(address.host()).isLoopback();
    return !address.host().isEmpty() &&
           (address.scheme() == "https" || (address.scheme() == "http" && isHere));
}

OnlineSettings Read() {
    OnlineSettings settings;
    const QByteArray file = Assets::ReadData("online.json");
    // A missing file is no error and leaves the defaults; only one that is there but can't be
    // parsed is logged.
    if (!file.isNull() && !FromJson(file, settings)) Log::Error("online.json can't be read");
    const QString chosen = qEnvironmentVariable("VARDENHOLD_SERVICE");
    if (!chosen.isEmpty()) settings.service = chosen;
    if (!settings.service.isEmpty() && !IsSafe(QUrl(settings.service))) {
        Log::Error("The online service needs an address with https: " + settings.service);
        // Logging alone wouldn't do: with the address gone, no request is made at all.
        settings.service.clear();
    }
    // A region without an address stays, since it uses the main service. One with a refused
    // address goes entirely: if only its address were cleared, its players would land at the main
    // service.
    std::erase_if(settings.regions, [](const OnlineSettings::Region& region) {
        return !region.service.isEmpty() && !IsSafe(QUrl(region.service));
    });
    return settings;
}

}  // namespace

const RecordType& OnlineSettings::Region::record() {
    // The quoted names are the keys in the file, so a changed one no longer matches files that
    // people have already edited.
    static const RecordType type = RecordType::of<Region>(
        "Region", RecordType::Structure, {Field("name", &Region::name), Field("service", &Region::service)});
    return type;
}

const RecordType& OnlineSettings::record() {
    static const RecordType type =
        RecordType::of<OnlineSettings>("OnlineSettings", RecordType::Structure,
                                       {
                                           Field("service", &OnlineSettings::service),
                                           Field("refusedMailDomains", &OnlineSettings::refusedMailDomains),
                                           Field("reportAddress", &OnlineSettings::reportAddress),
                                           Field("regions", &OnlineSettings::regions),
                                           Field("chatAdministrators", &OnlineSettings::chatAdministrators),
                                       });
    return type;
}

const OnlineSettings& OnlineSettings::Instance() {
    static const OnlineSettings settings = Read();
    return settings;
}
