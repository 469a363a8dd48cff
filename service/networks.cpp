/*
 * Names the household of an address and the wider networks around it, as texts that can be
 * compared.
 */
#include "service/networks.h"

namespace {

QString Cut(const QHostAddress& address, int bits) {
    Q_IPV6ADDR bytes = address.toIPv6Address();
    // Works on whole bytes, so bits must be a multiple of 8: 48 keeps six bytes and clears ten.
    std::fill(bytes.c + bits / 8, bytes.c + sizeof bytes, quint8(0));
    return QString("%1/%2").arg(QHostAddress(bytes).toString()).arg(bits);
}

}  // namespace

QString HomeOf(const QHostAddress& address) {
    bool isIPv4 = false;
    // An IPv4 address mapped into IPv6 counts as IPv4 too.
    const quint32 number = address.toIPv4Address(&isIPv4);
    return isIPv4 ? QHostAddress(number).toString() : Cut(address, 64);
}

std::vector<Network> NetworksAround(const QString& home) {
    std::vector<Network> networks = {{home}};
    const qsizetype slash = home.indexOf('/');
    if (slash < 0) return networks;
    const QHostAddress address(home.left(slash));
    networks.push_back({Cut(address, 48), 8});
    networks.push_back({Cut(address, 32), 64});
    return networks;
}
