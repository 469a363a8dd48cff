// A scenario's [events]: what happens on a day, after a loss or a declaration of war; and its [successors].
#pragma once

#include "deployment.h"

// Appends the events to the game's map in the order of the source.
void WriteEvents(const Scenario& scenario, const Places& places, Deployment& deployment, GameData& game);

// Nations that an event brings into the game.
QStringList NationsThatEnter(const Scenario& scenario);
