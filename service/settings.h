// What can be set by whoever runs the service.
#pragma once

#include "online/records/utc.h"
#include "service/attempts.h"

#include <QString>

struct ServiceSettings {
    QString folder;       // of its data
    QString database;     // postgresql://user:password@host/name; empty: a file in the folder
    QString address;      // that players' browsers reach, for the links in mails
    QString mailCommand;  // reads a mail; empty: accounts start confirmed and codes lie in the folder
    QString sender = "vardenhold@localhost";

    // For each address that requests come from
    int loginsAMinute = 10;
    int registrationsAnHour = 5;

    // Copies count together.
    std::shared_ptr<Attempts> attempts = std::make_shared<Attempts>();
    std::shared_ptr<OneEach> senders = std::make_shared<OneEach>();  // of games that are read just now

    std::function<Date()> now = UtcNow;
};
