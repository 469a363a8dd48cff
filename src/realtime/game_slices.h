// How a game travels to the other members of a room: as one blob, cut into slices of one size. The last
// slice may be shorter.
#pragma once

#include "realtime/room_client.h"

#include <QByteArray>
#include <QString>

#include <cstdint>
#include <tuple>
#include <vector>

struct GameSlice {
    static constexpr char kKind[] = "event 99";
    static constexpr int CHUNK_SIZE = 16384;
    static constexpr int32_t kMostBytes = 64 << 20;  // of a whole game

    QString id;  // of the whole game, the same in all its slices
    int32_t index = 0, count = 0, total = 0;
    std::vector<uint8_t> bytes;
    bool isStart = false;  // whether all members begin with this game
    // For a running game: how far it has come, and how many further calls of its sender it contains
    RoomClient::Progress game = {.heard = 0};
    int32_t ahead = 0;
    auto values() {
        return std::tie(id, index, count, total, bytes, isStart, game.battle, game.heard, ahead, game.turns,
                        game.orders);
    }

    GameSlice() = default;                       // to be read from a message
    explicit GameSlice(const QByteArray& game);  // the first, still without its bytes
    void TakeBytes(const QByteArray& game);      // its own part, by its index
    bool IsSound() const;                        // index, count and sizes fit together
};

// Tells the player, about once a second, how much of a game has been sent or received.
void ShowTransfer(const char* text, int64_t done, int64_t total);

// Puts slices together again, in whatever order they come.
class SlicedGame {
  public:
    explicit SlicedGame(const GameSlice& any) : id_(any.id), total_(any.total), slices_(size_t(any.count)) {}
    void Add(const GameSlice& slice);  // throws for one that doesn't fit

    const QString& id() const { return id_; }
    int64_t received() const { return received_; }
    int64_t total() const { return total_; }
    bool isWhole() const { return received_ >= total_; }
    QByteArray game() const;

  private:
    QString id_;
    int32_t total_;
    int64_t received_ = 0;
    std::vector<QByteArray> slices_;
};
