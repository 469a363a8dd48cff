// What befalls troops whom their player sends by way of ports, or in boats, and where they do otherwise than
// he may expect.
#pragma once

#include "core/units/unit.h"
#include "core/world/tile.h"

#include <map>
#include <memory>
#include <set>
#include <vector>

// What the player may rely on.
enum class VoyageRule {
    March,   // troops march on from a port if a road through friends' country leads to the place after it
    Board,   // to any other place they wait in the port for a ship
    Queue,   // in a full port they go aboard one after the other
    Land,    // they land where they can march on to their goal, as near to it as there is room
    Siege,   // beside a town that they attack, or that a friend has just taken, they stay in their boats
    Leave,   // they don't land again on the coast from which they have sailed
    SailOn,  // they sail past a port that is only on their way
    Course,  // they don't sail to and fro
};

class VoyageDiary {
  public:
    VoyageDiary(std::shared_ptr<Unit> unit, std::vector<Tile*> way, bool isSiege);

    void Note();        // in the morning, before its player does anything
    void NoteOrders();  // after its player has given his orders
    void Conclude();    // after the last round: a unit that still waits counts as waiting for ever
    void Complain(VoyageRule rule, const QString& of);

    bool asksForShip() const;
    QString ToText() const;  // its way and its nights, with "~" behind those in boats

    const std::shared_ptr<Unit> unit;
    const std::vector<Tile*> way;
    const bool isSiege;  // it sets out beside its goal, which an enemy holds, or a friend has just taken
    std::set<VoyageRule> met;
    std::map<VoyageRule, QString> complaints;  // the first of each

  private:
    struct Morning {
        const Tile* place = nullptr;  // none once it has left the map
        const Tile* waypoint = nullptr;
        size_t waypointsLeft = 0;
        const Tile* goal = nullptr;  // the waypoint, or the one after it if that is a port to sail from
        bool isAfloat = false;
        bool isByPort = false;
        bool isVoyage = false;  // no road leads from that port to the goal
        bool staysAtSea = false;
        QString reads;  // what the player reads of why the unit waits
    };

    Morning Look() const;
    void JudgeAshore(const Morning& before, const Morning& now);
    void JudgeSiege(const Morning& now);
    void JudgeCourse(const Morning& now);
    void JudgeLanding(const Morning& before, const Morning& now);
    void JudgeRestAshore(const Morning& last);
    void JudgeRestAtSea(const Morning& last);

    std::vector<Morning> mornings_;
    const Tile* port_ = nullptr;      // where it went aboard
    int32_t returns_ = 0;             // to where it has lain at sea before
    const Tile* conquest_ = nullptr;  // the last enemy's port on its way: troops take it, and march on
};
