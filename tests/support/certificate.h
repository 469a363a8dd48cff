// A certificate that nobody has reason to trust, for tests that speak by TLS on this machine.
#pragma once

#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslSocket>

inline constexpr char kTestKey[] =
    "-----BEGIN PRIVATE KEY-----\n"
    "MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQg9i+5eXPmzqQEF1sl\n"
    "7k2kNxUL+m9WuYi7I+G5gGxaeaGhRANCAATFvwAK+CCuPb7gSmBulwve5XyQesR6\n"
    "rCtjI99hu6D6A7pm2fJgkQltRz3ewICb37Xkga1VQTaOXvC3cKbSZrWD\n"
    "-----END PRIVATE KEY-----\n";
inline constexpr char kTestCertificate[] =
    "-----BEGIN CERTIFICATE-----\n"
    "MIIBkjCCATigAwIBAgIUAyvjkWa1Z1snaeu+3/UE68czFZwwCgYIKoZIzj0EAwIw\n"
    "FTETMBEGA1UEAwwKVmFyZGVuaG9sZDAgFw0yNjEyMjQyMzUyNTJaGA8yMTI2MTEz\n"
    "MDIzNTI1MlowFTETMBEGA1UEAwwKVmFyZGVuaG9sZDBZMBMGByqGSM49AgEGCCqG\n"
    "SM49AwEHA0IABMW/AAr4IK49vuBKYG6XC97lfJB6xHqsK2Mj32G7oPoDumbZ8mCR\n"
    "CW1HPd7AgJvfteSBrVVBNo5e8LdwptJmtYOjZDBiMB0GA1UdDgQWBBQe1KpLTRB6\n"
    "ljS0uPCIC8DYdGNnYTAfBgNVHSMEGDAWgBQe1KpLTRB6ljS0uPCIC8DYdGNnYTAP\n"
    "BgNVHRMBAf8EBTADAQH/MA8GA1UdEQQIMAaHBH8AAAEwCgYIKoZIzj0EAwIDSAAw\n"
    "RQIgfeLD6FuLv+n5PszK+cFDkqr/pA3JhCh8u4H5MPIfFQ8CIQDdvG8M1HAnSKYw\n"
    "Jl2HZgZ/6Zmz6MP712eom+6Ht6k04A==\n"
    "-----END CERTIFICATE-----\n";

// For both ends: neither asks who the other is.
inline QSslConfiguration TestTls() {
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setLocalCertificate(QSslCertificate(kTestCertificate));
    tls.setPrivateKey(QSslKey(kTestKey, QSsl::Ec));
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    return tls;
}
