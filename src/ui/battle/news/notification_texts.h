#pragma once

#include <QString>

struct Notification;

// What the news say to the player, in his language
QString DescribeNotification(const Notification& news);
