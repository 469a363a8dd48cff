// What rules say to the player.
#pragma once

#include "ports/port.h"

#include <QPointF>

#include <limits>

namespace Dialogs {

// For reasons and lists that take time to read
constexpr float kUntilRead = std::numeric_limits<float>::infinity();

// The message box. It closes by itself after the time (in seconds) only when that is at most one second or
// the player wants pop-ups hidden automatically, and never with `kUntilRead`.
inline Port<void(const QString& text, float seconds)> ShowMessage{"Dialogs::ShowMessage"};
// The yes/no dialog; "yes" runs the action.
inline Port<void(const QString& text, std::function<void()> action)> ShowConfirmationWindow{
    "Dialogs::ShowConfirmationWindow"};
// Likewise, for what can't be taken back, such as the loss of a unit or a file: the dialog stands out.
inline Port<void(const QString& text, std::function<void()> action)> AskToDestroy{"Dialogs::AskToDestroy"};
// The question that has just been asked gets an action for "no" too. Escape only closes it.
inline Port<void(std::function<void()> action)> ActOnNo{"Dialogs::ActOnNo"};
// The question that has just been asked is about this place on the map: it moves aside.
inline Port<void(QPointF place)> LeaveInSight{"Dialogs::LeaveInSight"};
inline Port<bool()> IsConfirmationWindowOpen{"Dialogs::IsConfirmationWindowOpen"};
// Closes the question or the message with this text. Another one that has taken its place stays.
inline Port<void(const QString& text)> Withdraw{"Dialogs::Withdraw"};
// For TakeBackNews (battle/events/unread_messages.h)
inline Port<void(const QString& country, const QString& news)> WithdrawNews{"Dialogs::WithdrawNews"};
// The next two are only for news that no game keeps: rules call TellNews and TellStory
// (battle/events/unread_messages.h).
inline Port<void(const QString& country1, const QString& country2, const QString& news)>
    ShowRelationshipChangeMessage{"Dialogs::ShowRelationshipChangeMessage"};
inline Port<void(const QString& text)> ShowEventMessageWindow{"Dialogs::ShowEventMessageWindow"};

}  // namespace Dialogs
