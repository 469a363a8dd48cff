// What can be set by whoever runs the service.
#pragma once

#include "online/records/utc.h"
#include "service/attempts.h"

#include <QString>

struct ServiceSettings {
    QString folder;       // of its data
    QString database;     // postgresql://user:password@host/name; empty: a file in the folder
    QString address;      // at which players' browsers reach the service, for the links in mails
    QString mailCommand;  // reads a mail; empty: accounts start confirmed and codes lie in the folder
    QString sender = "vardenhold@localhost";

    // Limits for each address from which requests come
    int loginsAMinute = 10;
    int registrationsAnHour = 5;

    // Copies of these settings share them.
    std::shared_ptr<Attempts> attempts = std::make_shared<Attempts>();
    std::shared_ptr<OneEach> senders = std::make_shared<OneEach>();  // accounts whose games are being read

    std::function<Date()> now = UtcNow;
};
