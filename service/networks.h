// Where requests come from. A home has one address of the old kind; of the new kind it has a network, and
// whoever has a wider one could seem to be thousands of homes.
#pragma once

#include <QHostAddress>

#include <vector>

struct Network {
    QString name;
    int homes = 1;  // for which its limits are made
};

QString HomeOf(const QHostAddress& address);
// The home itself, and the networks in which it lies.
std::vector<Network> NetworksAround(const QString& home);
