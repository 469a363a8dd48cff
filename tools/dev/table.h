// A room of real programs on this machine: the service, and a process for each player, with a line that can
// be troubled. All of them must come to the same game.
#pragma once

#include "cable.h"
#include "online/records/account_records.h"
#include "service/served.h"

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
        std::map<int, QString> rounds;  // what the war that is open there came to
        bool isKilled = false;
        bool isGone = false;  // killed, or left for another device: the others don't care what it comes to

        bool isRunning() const { return process.state() != QProcess::NotRunning; }
        int round() const { return rounds.empty() ? 0 : rounds.rbegin()->first; }
    };

    Table(const QString& scenario, int people);  // for whom the host waits
    ~Table();

    // Whoever plays no nation watches. An account may sit at several devices.
    Program& Seat(const QString& name, const QString& nation, bool isHost = false);
    void Kill(Program& program);
    std::function<void(Program&, const QString&)> onWord;  // what else it says (seat.h)

    void Say(const QString& text) const;
    void Wait(double seconds);
    bool WaitUntil(const std::function<bool()>& isSo, int seconds);
    bool PlayUntil(int round);  // all who are there have ended it

    int Judge() const;  // 0 when nobody crashed, and all came to the same game

    const QStringList& nations() const { return nations_; }
    Served& service() { return service_; }
    std::vector<std::unique_ptr<Program>> programs;

  private:
    void Hear(Program& program);
    // Another one that came to something else in this round
    const Program* FindOther(const Program& program, int round) const;
    void PrintFirstDifference(const Program& one, const Program& other, int round) const;

    const QString scenario_;
    const int people_;
    QStringList nations_;
    QTemporaryDir folder_;
    Served service_{folder_.path()};
    std::map<QString, ServerDTOs::LoginResponse> accounts_;
    QElapsedTimer watch_;
};
