// One of the people at the table of ./dev evenings, as it knows him.
#pragma once

#include "companion.h"
#include "evening_plan.h"
#include "table.h"

#include <QStringList>

struct Friend {
    QString name;
    int first = 1;                      // evening on which he joins the others
    Table::Program* program = nullptr;  // this evening's
    EveningPlan plan;
    Whereabouts now;
    QStringList deeds;         // of this evening, and what he has read
    QStringList read;          // since he was in a battle
    double moved = 0;          // when he has come to where he is, in seconds of the evening
    double tries = 0;          // since then, to come to the others
    double returns = -1;       // when he starts the program, if he is to
    QElapsedTimer sinceHeard;  // of his program
    bool beginsAnew = false;   // he hosts a scenario
    bool hasLocked = false;    // it, with a password
    bool wentBack = false;     // he has loaded an older save for all

    bool isHere() const { return program && program->isRunning() && !program->isGone; }
    bool isAwake() const { return isHere() && !now.isAway; }
    bool isInRoom() const { return now.place == Whereabouts::Lobby || now.place == Whereabouts::Battle; }
};
