// What a war of the scenario generator will be like, before it is made.
#pragma once

#include <QString>

#include <memory>
#include <vector>

struct Player;

// Who fights whom, as the first person sees it, or the first nation where the computer plays them all, and
// whether people take turns. Else what makes it no war: no enemy, or a year without units.
QString DescribeComingWar(const std::vector<std::shared_ptr<Player>>& nations, bool isFreeForAll, int year);
