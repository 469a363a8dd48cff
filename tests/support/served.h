// The service as players meet it: a program of its own, on a free port of this machine.
#pragma once

#include "support/caller.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>
#include <QRandomGenerator>

#include <csignal>
#include <sys/prctl.h>

class Served {
  public:
    // `command` starts another program that serves likewise.
    explicit Served(QString folder, QStringList command = {program()})
        : folder_(std::move(folder)), command_(std::move(command)) {
        for (int tries = 0; tries < 20 && !Start(); tries++) port = AnyPort();
    }
    ~Served() { Kill(); }

    bool Start() {  // on the same port each time
        Kill();
        process_.setStandardErrorFile(folder_ + "/log", QIODevice::Append);
        process_.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });  // a test may be killed
        process_.start(command_[0],
                       command_.mid(1) + QStringList{"--port", QString::number(port), "--data", folder_,
                                                     "--logins", "1000000", "--registrations", "1000000"});
        if (process_.waitForStarted(kPatience)) process_.waitForReadyRead(kPatience);
        return process_.readLine().startsWith("The online service");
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

    void Tell(const QByteArray& line) { process_.write(line); }

    pid_t id() const { return pid_t(process_.processId()); }

    quint16 port = AnyPort();

  private:
    // Below those that the system lends to clients.
    static quint16 AnyPort() { return quint16(QRandomGenerator::global()->bounded(10'000, 32'000)); }

    const QString folder_;
    const QStringList command_;
    QProcess process_;
};
