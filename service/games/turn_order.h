// Whose turn it is, as the game itself tells. A nation is played by a person as long as an account holds its
// seat, else by the computer. Next plays the first person from the nation whose turn it is; the computers
// before him play at his device.
#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <optional>
#include <vector>

struct TurnOrder {
    struct Nation {
        QString name;  // Player::Name
        QString country;
        bool opensRounds = false;
        bool isComputer = false;
    };
    std::vector<Nation> nations;
    int32_t turn = 0;    // the round
    QString current;     // the nation whose turn it is
    QString next;        // the one that a person plays next; empty when there is none
    QByteArray changed;  // the game, when nations went to the computer or came back from it

    bool Has(const QString& nation) const;
    // The nations whose turns have ended since it was the given nation's turn in the given round. None when
    // the war can't have come from there within a round.
    std::optional<std::vector<QString>> EndedSince(int64_t turn, const QString& nation) const;
};

// Reads a game. `people` are the nations that have an account; without the list they stay as they are.
// Gives none for what isn't a game that can be played.
using GameReader = std::function<std::optional<TurnOrder>(const QByteArray& game,
                                                          const std::optional<std::vector<QString>>& people)>;

std::optional<TurnOrder> ReadTurnOrder(const QByteArray& game,
                                       const std::optional<std::vector<QString>>& people);

// For a program without mods of its own: a game that it writes back keeps the signatures of the mods with
// which the game was played.
void KeepModSignatures();
