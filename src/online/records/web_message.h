// A request to the online service and its reply, as both sides hold them. Names of headers are compared
// without regard to letter case.
#pragma once

#include <QByteArray>
#include <QString>

#include <utility>
#include <vector>

struct WebHeaders {
    std::vector<std::pair<QByteArray, QByteArray>> list;

    QByteArray value(const char* name) const;  // null when there is none
    void set(const char* name, const QByteArray& value);
    void remove(const char* name);
};

struct WebRequest {
    QByteArray method;
    QString path;  // as in the request line, percent-escaped, with its query
    WebHeaders headers;
    QByteArray body;
};

struct WebReply {
    int status = 0;
    QByteArray reason;  // "Not Found"
    WebHeaders headers;
    QByteArray body;

    bool isSuccess() const { return status >= 200 && status <= 299; }
};

QByteArray ReasonOf(int status);    // "No Content", empty when there is no such status
QByteArray StatusName(int status);  // without spaces: "NoContent"
