// A room of real programs on this machine: the service, and a process for each player, with a line that can
// be troubled. All of them must come to the same game.
#pragma once

#include "cable.h"
#include "online/records/account_records.h"
#include "seat.h"
#include "support/served.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <functional>
#include <map>

class Table {
  public:
    struct Program {
        QString name;
        Cable cable;
        QProcess process{};
        int round = 0;     // of the war that is open there
        QString lastGame;  // at the end of its last turn
        bool isKilled = false;
        bool isGone = false;  // killed, or left for another device: the others don't care what it comes to
        bool hasLostRoom = false;  // with the service, and it has opened no other battle since

        bool isRunning() const { return process.state() != QProcess::NotRunning; }
        QString FindFault() const;  // how it has ended, or empty if it did so well
    };

    // The host waits for so many people. `service` starts another one than the usual.
    Table(const QString& scenario, int people, const QStringList& service = {Served::program()});
    ~Table();

    // Whoever plays no nation watches. An account may sit at several devices, and finds its saves again
    // there.
    Program& Seat(const QString& name, const QString& nation, const char* role = kGuest, int device = 1);
    Program& Start(const QString& name, const QStringList& words);  // any command of ./dev, for that account
    QString DeviceOf(const QString& name, int device) const;        // the folder with his saves
    void Kill(Program& program);
    std::function<void(Program&, const QString&)> onWord;  // what else it says (seat.h)

    void Say(const QString& text) const;
    void Wait(double seconds);
    bool WaitUntil(const std::function<bool()>& isSo, int seconds);
    bool PlayUntil(int round);  // all who are there have ended it

    void RestartService();
    Served& service() { return service_; }

    int CountFaults() const;  // programs that crashed or gave up
    int Judge() const;        // 0 when nobody crashed, and all came to the same game

    const QStringList& nations() const { return nations_; }
    std::vector<std::unique_ptr<Program>> programs;

  private:
    struct Result {
        QString digest, game;
    };
    const ServerDTOs::LoginResponse& AccountOf(const QString& name);
    void Hear(Program& program);
    void Compare(const Result& result, const QString& turn);

    const QString scenario_;
    const int people_;
    QStringList nations_;
    QTemporaryDir folder_;
    Served service_;
    std::map<QString, ServerDTOs::LoginResponse> accounts_;
    std::map<QString, Result> results_;  // of the first who came to the end of that turn
    int compared_ = 0, partings_ = 0;
    QElapsedTimer watch_;
};
