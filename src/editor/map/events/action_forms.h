// What can be set of each type of event action, and how it reads.
#pragma once

#include "core/world/scenario_events.h"

#include <QFlags>

enum class ActionControl {
    Player = 1 << 0,
    OtherPlayer = 1 << 1,
    Amount = 1 << 2,
    HQPoints = 1 << 3,
    Faction = 1 << 4,
    Ideology = 1 << 5,
    NewCountry = 1 << 6,   // written
    CountryList = 1 << 7,  // chosen
    Message = 1 << 8,
    CityName = 1 << 9,
    Place = 1 << 10,
    OriginalOwner = 1 << 11,
    Terrain = 1 << 12,
    Unit = 1 << 13,
    PlayerIndex = 1 << 14
};
Q_DECLARE_FLAGS(ActionControls, ActionControl)
Q_DECLARE_OPERATORS_FOR_FLAGS(ActionControls)

struct ActionForm {
    ActionTypes type;
    ActionControls controls;
    const char* phrase;  // the text's key; words in braces are written by describe_event.cpp
    int amountLength = 0;
};
const ActionForm& FormOf(ActionTypes type);
std::vector<ActionTypes> OfferedActions();
