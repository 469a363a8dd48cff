// The room whose battle this device has shown last. It lies on the disk as soon as the battle stands, so that
// whoever is thrown out before there is a save finds back to his place.
#pragma once

#include <QDateTime>

#include <optional>

struct LastRoom {
    QString name, scenario;
    QDateTime since;    // the first time that he came to this battle
    QDateTime entered;  // the last time

    static std::optional<LastRoom> Find();  // of the player who has logged in last
    static void Keep(const QString& name, const QString& scenario);
    static void Forget();  // nothing waits there any more
};
