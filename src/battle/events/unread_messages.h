// Messages to people from scenario events and from diplomacy. The game carries each one until its readers
// have closed it: no save lacks one, and it also reaches readers at other devices. Rules only send messages,
// the desk (ui/dialogs.h) only shows them. A message without readers is shown at once and not kept.
#pragma once

#include "base/symbol.h"
#include "core/world/unread_message.h"

#include <memory>

struct Player;

bool IsPlayedByTurns();  // by several people, one after the other

// Tells a scenario's text to the person who leads the nation `reader`, or to everybody if `reader` is empty.
// Nobody reads the text when that nation has left the game.
void TellStory(const QString& text, Symbol reader = {});
// Tells news of one nation or two: to the person at this screen now, and to people in `concerned` (all people
// if it is empty) in their next turns, or when they come back to the room.
void TellNews(const QString& country, const QString& other, const QString& news,
              const std::vector<const Player*>& concerned);
// Takes back news that no longer holds: people who haven't closed it needn't read it.
void TakeBackNews(const QString& country, const QString& news);
// Tells news to `readers` alone, and only once their turns come, or they come back to the room.
void TellInTheirTurns(const std::vector<const Player*>& readers, const QString& country, const QString& other,
                      const QString& news);

// A person who leads the nation for the first time in a war that goes on has yet to read its briefing.
void TellBriefing(Symbol nation);
std::shared_ptr<const UnreadMessage> FindUnreadBriefing();  // the reader's, or none

// The person who sits here and may read now; none while the map is covered or computers play.
const Player* FindReader();
std::shared_ptr<const UnreadMessage> FindUnreadMessage();  // the reader's first story or news, or none
// All that the scenario has told the reader meanwhile; each text of a day once.
std::vector<std::shared_ptr<const UnreadMessage>> FindUnreadStories();
void CloseMessage(const UnreadMessage& message);               // the reader has closed it
void StrikeReader(const Player& reader, const QString& text);  // from the first message with that text
