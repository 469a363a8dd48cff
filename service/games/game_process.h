// Reads games in a process of its own, with limits of memory and time: a file that was made to break the
// reader ends nothing else. The process is kept for the next game.
#pragma once

#include "service/games/turn_order.h"

#include <QProcess>

class GameProcess {
  public:
    // The program is started with the argument kOption and calls Serve then.
    static constexpr const char* kOption = "--read-games";
    explicit GameProcess(const QString& program) : program_(program) {}
    ~GameProcess() { Stop(); }

    std::optional<TurnOrder> Read(const QByteArray& game, const std::optional<std::vector<QString>>& people);

    static int Serve();  // reads games from standard input until it ends

  private:
    void Start();
    void Stop();
    bool Ask(const QByteArray& question, QByteArray& answer);

    const QString program_;
    std::unique_ptr<QProcess> process_;
};
