// Who has won. Everything that can end a scenario asks here afterwards.
#pragma once

struct Player;

void CheckIfEndOfScenario();
bool HasWonByConditions(const Player& player);   // as the war stands now; nobody has while it goes on
bool HasLostByConditions(const Player& player);  // likewise; all have when they miss a goal that all had

// While one lives, more is about to happen: only afterwards is the end looked for.
class Unsettled {
  public:
    Unsettled();
    ~Unsettled();
    Unsettled(const Unsettled&) = delete;
    Unsettled& operator=(const Unsettled&) = delete;
};

void RecountCapturedMajorVPs();
