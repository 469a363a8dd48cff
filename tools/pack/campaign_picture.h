// The picture with which the campaign menu shows a scenario: land, front and the attacks that are about to
// begin.
#pragma once

#include "base_map.h"
#include "scenario.h"

#include <QImage>

struct GameData;

enum class PictureArea { Battle, WholeMap };
QImage DrawCampaignPicture(const Scenario& scenario, const BaseMap& base, const GameData& game,
                           PictureArea area);
