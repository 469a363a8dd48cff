// Where requests come from. A household has one IPv4 address, or an IPv6 network of 64 bits. Some customers
// get a wider IPv6 network, and could pose as thousands of households.
#pragma once

#include <QHostAddress>

#include <vector>

struct Network {
    QString name;
    int homes = 1;  // how many households' limits it gets
};

QString HomeOf(const QHostAddress& address);
// The household itself, then the wider IPv6 networks around it.
std::vector<Network> NetworksAround(const QString& home);
