// What scenario events and new wars tell people. The game carries each message until its readers have closed
// it, so that no save lacks one; where people take turns or play in a room, also at another device. Rules
// only tell, the desk (ui/dialogs.h) only shows. What nobody is there to close goes to the screen at once.
#pragma once

#include "base/symbol.h"
#include "core/world/unread_message.h"

#include <memory>

struct Player;

bool IsPlayedByTurns();  // by several people, one after the other

// Of the scenario: for whoever leads that nation, for nobody once it has left, or for all when none is named.
void TellStory(const QString& text, Symbol reader = {});
// Of two nations, or one: for whoever sits here, and where people take turns for those whom it concerns too,
// or for all when none is named.
void TellNews(const QString& country, const QString& other, const QString& news,
              const std::vector<const Player*>& concerned);
// For those alone, where they will sit here later. Whoever has brought it about knows it.
void TellInTheirTurns(const std::vector<const Player*>& readers, const QString& country, const QString& other,
                      const QString& news);

// Who sits here and may read now; none while the map is covered or computers play.
const Player* FindReader();
// The reader's first, or the first that the scenario tells him.
std::shared_ptr<const UnreadMessage> FindUnreadMessage(bool isOfScenario = false);
void CloseMessage(const UnreadMessage& message);               // the reader has
void StrikeReader(const Player& reader, const QString& text);  // from the first that says so
