// What befalls troops whom their player sends by way of ports, or in boats, and where they do otherwise than
// he may expect.
#pragma once

#include "core/units/unit.h"
#include "core/world/tile.h"

#include <map>
#include <memory>
#include <set>
#include <vector>

enum class VoyageRule {
    March,   // to a place that a road through friends' country joins to the port, no ship is needed
    Board,   // to any other, they wait for a ship in the port
    Queue,   // one after the other
    Land,    // where they can go on to their goal by themselves, as near to it as there is room
    Siege,   // beside a town that they attack, or that a friend has just taken, they stay in their boats
    Leave,   // the coast from which they have sailed for good
    SailOn,  // past a port on their way
};

class VoyageDiary {
  public:
    VoyageDiary(std::shared_ptr<Unit> unit, std::vector<Tile*> way, bool isSiege);

    void Note();        // in the morning, before its player does anything
    void NoteOrders();  // what he has done
    void Conclude();    // whoever still waits, does so for ever
    void Complain(VoyageRule rule, const QString& of);

    bool asksForShip() const;
    QString ToText() const;  // its way and its nights, with "~" behind those in boats

    const std::shared_ptr<Unit> unit;
    const std::vector<Tile*> way;
    const bool isSiege;  // it begins beside its goal, which an enemy holds, or a friend has just taken
    std::set<VoyageRule> met;
    std::map<VoyageRule, QString> complaints;  // the first of each

  private:
    struct Morning {
        const Tile* place = nullptr;  // none once it has left the map
        const Tile* waypoint = nullptr;
        const Tile* goal = nullptr;  // the waypoint, or the one after it if that is a port to sail from
        bool isAfloat = false;
        bool isByPort = false;
        bool isVoyage = false;  // no road leads from that port to the goal
        bool staysAtSea = false;
        QString reads;  // its player, of why it waits
    };

    Morning Look() const;
    void JudgeAshore(const Morning& before, const Morning& now);
    void JudgeSiege(const Morning& now);
    void JudgeLanding(const Morning& before, const Morning& now);
    void JudgeRestAshore(const Morning& last);
    void JudgeRestAtSea(const Morning& last);

    std::vector<Morning> mornings_;
    const Tile* port_ = nullptr;      // where it went aboard
    const Tile* conquest_ = nullptr;  // from a port that was an enemy's on the way there, troops march on
};
