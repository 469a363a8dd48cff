// Which values an event's action has, by its type, and which of them it can't do without.
#pragma once

#include "core/world/scenario_events.h"

#include <QFlags>

enum class ActionPart {
    Player = 1 << 0,
    OtherPlayer = 1 << 1,
    Amount = 1 << 2,
    HQPoints = 1 << 3,
    Faction = 1 << 4,
    Ideology = 1 << 5,
    NewCountry = 1 << 6,   // written by the author
    CountryList = 1 << 7,  // chosen from the list
    Message = 1 << 8,
    CityName = 1 << 9,
    Place = 1 << 10,
    OriginalOwner = 1 << 11,
    Terrain = 1 << 12,
    Unit = 1 << 13,
    PlayerIndex = 1 << 14
};
Q_DECLARE_FLAGS(ActionParts, ActionPart)
Q_DECLARE_OPERATORS_FOR_FLAGS(ActionParts)

struct ActionKind {
    ActionTypes type;
    const char* name;  // the text's key
    ActionParts needed;
    ActionParts optional;

    ActionParts parts() const { return needed | optional; }
};
const ActionKind& KindOfAction(ActionTypes type);  // for an unknown type the kind of NONE
