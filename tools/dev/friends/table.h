// A room of real programs on this machine: the service, and a process for each player, with a line that can
// be slowed or cut. All players must come to the same game.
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
        int round = 0;     // of the battle that is open there
        QString lastGame;  // the file, at the end of its last turn
        bool isKilled = false;
        bool isGone = false;       // killed, or its player has left: its game counts no more
        bool hasLostRoom = false;  // the service has started anew, and the program has opened no battle since

        bool isRunning() const { return process.state() != QProcess::NotRunning; }
        QString FindFault() const;  // how the program has failed, or empty
    };

    // `people`: how many players the host waits for. `service` is the command that starts the service.
    Table(const QString& scenario, int people, const QStringList& service = {Served::program()});
    ~Table();

    // Starts the program of a player; without a nation he watches. He may sit at several devices, and finds
    // his saves again there.
    Program& Seat(const QString& name, const QString& nation, const char* role = kGuest, int device = 1);
    Program& Start(const QString& name, const QStringList& words);  // any command of ./dev, for that account
    QString DeviceOf(const QString& name, int device) const;        // the device's folder
    void Kill(Program& program);
    std::function<void(Program&, const QString&)> onWord;  // for each line that a program says (seat.h)

    void Say(const QString& text) const;
    void Wait(double seconds);
    bool WaitUntil(const std::function<bool()>& isSo, int seconds);
    bool PlayUntil(int round);  // until all running programs have ended that round

    void RestartService();
    Served& service() { return service_; }

    int CountFaults() const;  // programs that crashed or gave up
    int Judge() const;        // prints the result; counts programs that failed, and games that differed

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
    std::map<QString, Result> results_;  // by turn, of the first program that came to its end
    int compared_ = 0, partings_ = 0;
    QElapsedTimer watch_;
};
