// One of the friends who meet in ./dev evenings: his plan, his program, and what the program has told
// about him.
#pragma once

#include "companion.h"
#include "evening_plan.h"
#include "table.h"

#include <QStringList>

struct Friend {
    QString name;
    int first = 1;                      // evening on which the friend joins the others
    Table::Program* program = nullptr;  // the friend's program of this evening
    EveningPlan plan;
    Whereabouts now;
    QStringList deeds;         // diary of this evening, with all that the friend has read
    QStringList read;          // texts, since the friend last came into a battle
    double moved = 0;          // when the friend came to where he is, in seconds of the evening
    double tries = 0;          // since when the friend tries to come to the others
    double returns = -1;       // when the friend starts the program; below zero: he doesn't
    QElapsedTimer sinceHeard;  // since the friend's program last said a line
    bool beginsAnew = false;   // the friend hosts a scenario, not a save
    bool hasLocked = false;    // the friend has locked his room with a password
    bool wentBack = false;     // the friend has loaded an older save for all

    bool isHere() const { return program && program->isRunning() && !program->isGone; }
    bool isAwake() const { return isHere() && !now.isAway; }
    bool isInRoom() const { return now.place == Whereabouts::Lobby || now.place == Whereabouts::Battle; }
};
