#pragma once

#include "voyage_diary.h"

#include <random>

// Judges how the game leads troops across the sea. Some troops of each person are sent by way of ports,
// others start in boats: to enemies' towns, and to friends' towns with a garrison or without. Troops that ask
// for a ship board one.
class Voyages {
  public:
    explicit Voyages(uint32_t seed);
    void PlayRound();
    int Print();  // gives how often a unit broke a rule of its voyage

  private:
    using Way = std::vector<Tile*>;

    void SendArmyOf(const Player& player);
    void SendByPort(const std::shared_ptr<Unit>& unit);
    void SendAboardFromPort(const std::shared_ptr<Unit>& unit);
    void SendInBoats(const std::shared_ptr<Unit>& unit, bool isByPort);
    void SendBesideTown(const std::shared_ptr<Unit>& unit);
    void Send(const std::shared_ptr<Unit>& unit, const Way& way, bool isSiege = false);

    Tile* FindPortNear(const Unit& unit);
    Tile* FindPlace(const Unit& unit, const Tile& sea, int32_t furthest);
    static void Live(VoyageDiary& diary);

    std::mt19937 dice_;
    std::vector<Tile*> ports_;
    std::vector<VoyageDiary> diaries_;
    std::set<const Tile*> goals_;  // of troops in boats: each unit has one to itself
};
