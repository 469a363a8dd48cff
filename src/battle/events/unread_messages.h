// What scenario events and new wars tell people. The game carries each message until its readers have closed
// it, so that no save lacks one; where people take turns or play in a room, also at another device.
#pragma once

#include <QStringList>

#include <optional>
#include <vector>

struct GameData;
struct Player;

struct UnreadMessage {
    QString text;
    QStringList readers;     // the names of their nations
    QString country, other;  // between which something has come to pass; none for what a scenario tells
};

bool IsPlayedByTurns();  // by several people, one after the other
// Of the scenario, for that person, or else for all. False when there is nobody to read it.
bool KeepMessage(const QString& text, const Player* only);
void TellStory(const QString& text, const Player* only);  // to whoever sits here at once
// A box about two nations
void KeepRelationshipChange(const Player& only, const QString& country, const QString& other,
                            const QString& news);
// For whoever sits here in the next turn of a person. False where only computers play, and in a room, where
// each has a device of his own.
bool KeepForWhoeverIsNext(const QString& country, const QString& other, const QString& news);
// To those people, or to all when none is named. Whoever sits here sees it in any case.
void TellRelationshipChange(const QString& country, const QString& other, const QString& news,
                            const std::vector<const Player*>& concerned);

// Who sits here and may read now; none while the map is covered or computers play.
const Player* FindReader();
// The reader's first, or the first that the scenario tells him.
std::optional<UnreadMessage> FindUnreadMessage(bool isOfScenario = false);
void CloseMessage(const UnreadMessage& message);               // the reader has
void StrikeReader(const Player& reader, const QString& text);  // from the first that says so
void ForgetMessages(GameData& game);                           // of a war that begins anew
