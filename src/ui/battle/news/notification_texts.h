#pragma once

#include <QString>

struct Notification;

// What it says to its owner, in the player's language.
QString DescribeNotification(const Notification& news);
