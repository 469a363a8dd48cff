/*
 * Builds the paths of requests: Format fills a placeholder with an escaped value, and Api puts the
 * version before the result through Join.
 */
#include "online/records/routes.h"

#include <QUrl>

QString Routes::Join(const QString& first, const QString& second) {
    // With nothing to join no slash is added, and the result is never null.
    if (first.isEmpty()) return second.isNull() ? QString("") : second;
    if (second.isEmpty()) return first;
    // Slashes at the seam are dropped on both sides, then one is put back: "/v1/" and "//games"
    // give "/v1/games".
    qsizetype end = first.size();
    while (end > 0 && first[end - 1] == u'/') end--;
    qsizetype begin = 0;
    while (begin < second.size() && second[begin] == u'/') begin++;
    return first.left(end) + '/' + second.mid(begin);
}

QString Routes::Api(const QString& route) {
    return Join(ApiPrefix, route);
}

QString Routes::Format(QString route, const QUuid& id) {
    // Escaped first, so that a value can't add parts to the path: "a/b" becomes "a%2Fb".
    return route.replace("{id:guid}", Escape(id.toString(QUuid::WithoutBraces)));
}
QString Routes::Format(QString route, const QString& userName) {
    return route.replace("{username}", Escape(userName));
}

QString Routes::Escape(const QString& text) {
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}
