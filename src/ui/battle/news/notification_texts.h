#pragma once

#include <QString>

#include <vector>

struct Notification;
struct Tile;

// What the news say to the player, in his language
QString DescribeNotification(const Notification& news);
// The towns of which the news say that they changed hands, the most important first
std::vector<const Tile*> FindTowns(const Notification& news);
