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
    };

    Table(const QString& scenario, int people);  // for whom the host waits
    ~Table();

    // Whoever plays no nation watches. An account may sit at several devices, and finds its saves again
    // there.
    Program& Seat(const QString& name, const QString& nation, const char* role = kGuest, int device = 1);
    void Kill(Program& program);
    std::function<void(Program&, const QString&)> onWord;  // what else it says (seat.h)

    void Say(const QString& text) const;
    void Wait(double seconds);
    bool WaitUntil(const std::function<bool()>& isSo, int seconds);
    bool PlayUntil(int round);  // all who are there have ended it

    void RestartService();

    int Judge() const;  // 0 when nobody crashed, and all came to the same game

    const QStringList& nations() const { return nations_; }
    std::vector<std::unique_ptr<Program>> programs;

  private:
    struct Result {
        QString digest, game;
    };
    void Hear(Program& program);
    void Compare(const Result& result, const QString& turn);

    const QString scenario_;
    const int people_;
    QStringList nations_;
    QTemporaryDir folder_;
    Served service_{folder_.path()};
    std::map<QString, ServerDTOs::LoginResponse> accounts_;
    std::map<QString, Result> results_;  // of the first who came to the end of that turn
    int compared_ = 0, partings_ = 0;
    QElapsedTimer watch_;
};
