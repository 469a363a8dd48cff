/*
 * Settles once, at the first call of Instance, which online services the program may talk to. The
 * asset is read first, then an environment variable may replace the main address, and only then
 * are the addresses checked. A main address that fails is emptied, while a region that fails is
 * removed; later changes to the file or the variable have no effect until the next start.
 */
#include "online/client/deployment.h"

#include "base/log.h"
#include "host/assets.h"
#include "online/records/json.h"

#include <QHostAddress>
#include <QUrl>

namespace {

// A password never crosses a network in the clear.
bool IsSafe(const QUrl& address) {
    // A name other than localhost makes a null QHostAddress, which is no loopback, so plain http
    // passes for this machine alone.
    const bool isHere = address.host() == "localhost" || QHostAddress(address.host()).isLoopback();
    return !address.host().isEmpty() &&
           (address.scheme() == "https" || (address.scheme() == "http" && isHere));
}

Deployment Read() {
    Deployment deployment;
    const QByteArray file = Assets::ReadData("online.json");
    // A file that isn't there is no error; the defaults stand.
    if (!file.isNull() && !FromJson(file, deployment)) Log::Error("online.json can't be read");
    const QString chosen = qEnvironmentVariable("VARDENHOLD_SERVICE");
    if (!chosen.isEmpty()) deployment.service = chosen;
    if (!deployment.service.isEmpty() && !IsSafe(QUrl(deployment.service))) {
        Log::Error("The online service needs an address with https: " + deployment.service);
        deployment.service.clear();
    }
    // A region without an address of its own stays in the list.
    std::erase_if(deployment.regions, [](const Deployment::Region& region) {
        return !region.service.isEmpty() && !IsSafe(QUrl(region.service));
    });
    return deployment;
}

}  // namespace

const RecordType& Deployment::Region::record() {
    static const RecordType type = RecordType::of<Region>(
        "Region", RecordType::Structure, {Field("name", &Region::name), Field("service", &Region::service)});
    return type;
}

const RecordType& Deployment::record() {
    static const RecordType type =
        RecordType::of<Deployment>("Deployment", RecordType::Structure,
                                   {
                                       Field("service", &Deployment::service),
                                       Field("refusedMailDomains", &Deployment::refusedMailDomains),
                                       Field("reportAddress", &Deployment::reportAddress),
                                       Field("regions", &Deployment::regions),
                                       Field("chatAdministrators", &Deployment::chatAdministrators),
                                   });
    return type;
}

const Deployment& Deployment::Instance() {
    static const Deployment deployment = Read();
    return deployment;
}
