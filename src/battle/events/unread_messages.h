// What scenario events and new wars tell people. The game carries each message until its readers have closed
// it, so that no save lacks one; where people take turns, also at another device.
#pragma once

#include <QStringList>

#include <optional>

struct Player;

struct UnreadMessage {
    QString text;
    QStringList readers;     // the names of their nations
    QString country, other;  // between which something has come to pass; none for what a scenario tells
};

bool IsPlayedByTurns();  // by several people, one after the other
// For that person, or else for all. False when there is nobody to read it.
bool KeepMessage(const QString& text, const Player* only);
// A box about two nations. Whoever sits at this device knows it already: nothing is kept for him.
void KeepRelationshipChange(const Player& only, const QString& country, const QString& other,
                            const QString& text);

// Who sits here and may read now; none while the map is covered or computers play.
const Player* FindReader();
std::optional<UnreadMessage> FindUnreadMessage();  // the reader's first
void CloseMessage(const UnreadMessage& message);   // the reader has
