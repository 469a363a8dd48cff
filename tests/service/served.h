// The service as players meet it: a program of its own, on a free port of this machine.
#pragma once

#include "service/caller.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>

#include <csignal>
#include <sys/prctl.h>

class Served {
  public:
    explicit Served(QString folder) : folder_(std::move(folder)) { Start(); }
    ~Served() { Kill(); }

    void Start() {
        process_.setStandardErrorFile(folder_ + "/log", QIODevice::Append);
        process_.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });  // a test may be killed
        process_.start(program(), {"--port", "0", "--data", folder_, "--logins", "1000000", "--registrations",
                                   "1000000"});
        if (process_.waitForStarted(kPatience)) process_.waitForReadyRead(kPatience);
        port = quint16(QString::fromUtf8(process_.readLine()).section("port ", 1).section('.', 0, 0).toInt());
    }
    static QString program() {
        return QFileInfo("/proc/self/exe").symLinkTarget().section('/', 0, -2) + "/vardenhold-service";
    }
    bool End() {  // as the system asks it to
        process_.terminate();
        return process_.waitForFinished(kPatience) && process_.exitStatus() == QProcess::NormalExit;
    }
    void Kill() {
        process_.kill();
        process_.waitForFinished(kPatience);
    }

    pid_t id() const { return pid_t(process_.processId()); }

    quint16 port = 0;

  private:
    const QString folder_;
    QProcess process_;
};
