#pragma once

#include <QCoreApplication>

// Sockets and databases need one; Qt wants no second after it has gone.
inline void NeedApplication() {
    static int argc = 1;
    static char name[] = "test";
    static char* argv[] = {name, nullptr};
    static auto* const application = new QCoreApplication(argc, argv);
    Q_UNUSED(application);
}
