// Where the online service and what belongs to it are found. People who run a service of their own change
// content/online.json; VARDENHOLD_SERVICE in the environment goes before its address.
#pragma once

#include <QString>

#include <vector>

class RecordType;

struct OnlineSettings {
    static const RecordType& record();
    static const OnlineSettings& Instance();  // read once

    struct Region {
        static const RecordType& record();
        QString name;     // "EU"
        QString service;  // empty: the one below
    };

    QString service;  // "https://..."; plain http only on this machine. Empty when there is none
    std::vector<QString> refusedMailDomains;  // addresses there can't register
    QString reportAddress;                    // hears of players who misbehave
    std::vector<Region> regions;              // where people meet who play at the same time
    std::vector<QString> chatAdministrators;  // account names that stand out in the chat
};
