// The network and the system's store of passwords, for the online service (online/client).
#pragma once

#include "ports/port.h"

#include <QNetworkAccessManager>

// Installs these ports while it lives.
class Network {
  public:
    Network();

  private:
    QNetworkAccessManager access_;
    PortInstallations ports_;
};
