// A scenario as the campaign menu shows it: land, front and the blows that are about to fall.
#pragma once

#include "base_map.h"
#include "scenario.h"

#include <QImage>

struct GameData;

enum class PictureArea { Battle, WholeMap };
QImage DrawCampaignPicture(const Scenario& scenario, const BaseMap& base, const GameData& game,
                           PictureArea area);
