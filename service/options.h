// The service's command line.
#pragma once

#include "service/settings.h"

#include <QSslConfiguration>

#include <stdexcept>

struct Options {
    ServiceSettings settings;
    quint16 port = 0;
    std::optional<QSslConfiguration> certificate;  // without one the service is there for this machine alone
    // What to do instead of serving
    QString ban, unban, backup;
};

class OptionError : public std::runtime_error {
  public:
    explicit OptionError(const QString& text) : std::runtime_error(text.toStdString()) {}
};

// Throws an OptionError when something makes no sense. Ends the program itself after --help.
Options ReadOptions(const QStringList& arguments);
