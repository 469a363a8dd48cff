/*
 * Turns the sentences of a scenario's events into the game's Event objects and appends them to the
 * map. For each event a fresh EventWriter reads the trigger, then the actions, then the
 * conditions; later steps rely on what earlier ones stored in the event. Successions follow as
 * events of their own. Armies must be deployed before, because a trigger may name a unit by the
 * hex on which it stands, and because units brought by events look for hexes that are still free.
 * Mistakes in the text end the work with a SourceError that carries the line.
 */
#include "events.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"

namespace {

// Shared by action() and NationsThatEnter(), so that both take the same sentences for messages.
const QString kReads = " reads ";

// Builds one event and is then done with: write() fills the single event_, so a second call would
// add the actions to it again. It keeps references to its arguments, which must outlive it.
class EventWriter {
  public:
    EventWriter(const Places& places, Deployment& deployment, GameData& game, const Scenario::Event& source)
        : places_(places), deployment_(deployment), game_(game), source_(source) {}

    std::shared_ptr<Event> write() {
        event_->ID = game_.map->GetNewEventID();
        event_->Name = source_.actions.value(0);
        event_->Chance = 100;
        // Defaults stand before the trigger and the conditions, which may replace them: "times 3"
        // sets both counters to 3, "chance 50" the chance.
        event_->MaxExecutions = event_->ExecutionsLeft = 1;
        event_->CheckDate = Date(1939, 9, 1);
        event_->DontCheckBeforeDate = Date(1930, 1, 1);
        // The trigger comes first because units() takes the day of a date event from it to judge
        // whether a class is built yet.
        trigger(source_.when);
        warnOfLateEvent();
        for (const QString& text : source_.actions) action(text);
        // Conditions come after the actions, since "unless conquered" marks the actions that the
        // event holds by then.
        for (const QString& condition : source_.conditions) restrict(condition);
        // The player of the nation that acts, or of the one that loses by the event, decides whether an event
        // for computers or for people happens.
        const Symbol leader = event_->EventActions.front()->TargetPlayerName1;
        // Checked only when all conditions are read, so "from" and "computers only" may stand in
        // either order.
        if (!loser_.isNull() && !event_->AIonly)
            fail("only what is for computers only spares " + loser_.text());
        // If Germany takes a town under "computers only" and "from France", France becomes the
        // master and Germany the group. Without "from" Germany is both; without a limit to
        // computers or people the master is "None".
        const Symbol master = loser_.isNull() ? leader : loser_;
        const bool isMastered = (event_->AIonly || event_->HumansOnly) && !master.isNull();
        event_->MasterPlayer = isMastered ? master : Symbol("None");
        event_->Group = leader.isNull() ? QString("None") : leader.text();
        return event_;
    }

  private:
    [[noreturn]] void fail(const QString& reason) const { throw SourceError(source_.line, reason); }

    // Accepts only nations that are among the players while the scenario is packed.
    Symbol nation(const QString& name) const {
        if (!game_.TryFindPlayerByName(name)) fail(name + " doesn't play");
        return name;
    }
    // A faction's name stands for its members, in the order of the player list. A name that no
    // player has as faction must be that of a nation.
    QList<Symbol> nationsOf(const QString& side) const {
        QList<Symbol> nations;
        for (const auto& player : game_.listOfPlayers) {
            if (player->Faction == side) nations << player->Name;
        }
        return nations.isEmpty() ? QList{nation(side)} : nations;
    }
    int number(const QString& text) const { return Scenario::number(source_.line, text); }
    QList<const Place*> town(const QString& name) const { return places_.known(source_.line, name); }

    // The hex of a town, or that of "column,row".
    const Tile& hex(const QString& place) const {
        // Towns are looked up first, and only a name that isn't one is read as "column,row";
        // coordinates off the map throw.
        const QPoint hex = deployment_.hexOf(source_.line, place);
        return *game_.map->FindTile(hex.x(), hex.y());
    }

    void trigger(const QString& when) {
        // The first word chooses the kind of trigger and the rest is its argument: "turn 5" gives
        // TURN_COUNT and 5, "date 1940-5-10" the year, month and day in that order.
        const QString kind = when.section(' ', 0, 0), rest = when.section(' ', 1);
        if (kind == "turn") {
            event_->CheckType = CheckTypes::TURN_COUNT;
            event_->TurnBasedEvent = true;
            event_->CheckTurnCount = int16_t(number(rest));
        } else if (kind == "date") {
            const QStringList day = rest.split('-');
            if (day.size() != 3) fail("no date: " + rest);
            event_->CheckType = CheckTypes::DATE;
            event_->CheckDate = Date(number(day[0]), number(day[1]), number(day[2]));
        } else if (kind == "lost") {
            loss(rest);
        } else if (kind == "destroyed") {
            const Tile& tile = hex(rest);
            // The unit is found by where it stands now, ground troops before planes, and is then
            // followed by its ID. A plane above an occupied hex therefore can't be meant.
            const Unit* unit = tile.GroundUnit ? tile.GroundUnit.get() : tile.AirUnit.get();
            if (!unit) fail("nobody stands at " + rest);
            event_->CheckType = CheckTypes::UNIT_DESTROYED;
            event_->CheckUnitID = unit->ID;
        } else if (kind == "war" || kind == "alliance") {
            const QStringList both = rest.split(kind == "war" ? " against " : " with ");
            if (both.size() != 2) fail("expected war A against B, alliance A with B");
            event_->CheckType = kind == "war" ? CheckTypes::WAR_DECLARATION : CheckTypes::ALLIANCE_MADE;
            event_->Player1Check = nation(both[0]);
            event_->Player2Check = nation(both[1]);
        } else {
            fail("nothing begins with " + when);
        }
        // Needs the CheckType chosen above: events by turn or date get this earlier limit in place
        // of the 1930 set in write().
        if (event_->CheckType == CheckTypes::TURN_COUNT || event_->CheckType == CheckTypes::DATE)
            event_->DontCheckBeforeDate = Date(1900, 1, 1);
    }

    // An author who moves the end of a scenario easily forgets the events that were to happen late.
    void warnOfLateEvent() const {
        const Map& map = *game_.map;
        // With zero turns there is no last turn to compare with.
        if (map.NumberOfTurnsToWin == 0) return;
        // The first turn is played on map.Date itself, hence one less: 10 turns of 7 days end 63
        // days after the start. An event on turn 10 passes, one on turn 11 brings the warning but
        // is still written.
        const Date lastDay =
            map.Date.addDays((map.NumberOfTurnsToWin - 1) * map.NumberOfDaysThatGoesByPerTurn);
        if ((event_->CheckType == CheckTypes::DATE && event_->CheckDate > lastDay) ||
            (event_->CheckType == CheckTypes::TURN_COUNT && event_->CheckTurnCount > map.NumberOfTurnsToWin))
            Warn(QString("%1:%2: %3 comes after the last turn")
                     .arg(map.ScenarioName)
                     .arg(source_.line)
                     .arg(source_.when));
    }

    void loss(const QString& towns) {
        const bool isAll = towns.startsWith("all of "), isOne = towns.startsWith("one of ");
        if (!isAll && !isOne) {
            // Only the first place of that name counts here, so the loss of a port or works that
            // share the name doesn't matter.
            const QPoint hex = town(towns).first()->hex;
            event_->CheckType = CheckTypes::VP_LOSS;
            event_->CheckTileCoordinateX = int16_t(hex.x());
            event_->CheckTileCoordinateY = int16_t(hex.y());
            return;
        }
        event_->CheckType = isAll ? CheckTypes::VPS_LOSSES : CheckTypes::VPS_LOSSES_ONE_OF;
        // Both prefixes, "all of " and "one of ", are 7 characters long, so one offset serves for
        // either.
        for (const QString& name : Scenario::split(towns.mid(7), ',')) {
            const QPoint hex = town(name).first()->hex;
            event_->VPsToBeLost.push_back({int16_t(hex.x()), int16_t(hex.y())});
        }
    }

    // The event shares ownership of the action, so the returned reference stays good while further
    // actions are added. An empty nation marks actions that belong to nobody, such as messages to
    // all.
    EventAction& add(ActionTypes type, Symbol nation = {}) {
        auto action = std::make_shared<EventAction>();
        action->Type = type;
        action->TargetPlayerName1 = nation;
        action->UnitLevel = 1;
        event_->EventActions.push_back(action);
        return *action;
    }

    void action(const QString& text) {
        using Write = void (EventWriter::*)(Symbol nation, const QString& rest);
        // Tried in this order, not in that of the sentence, so the first verb listed that occurs
        // anywhere wins. " joins " and " enters " write the same action, but NationsThatEnter()
        // gathers only the second.
        static const QList<std::pair<QString, Write>> verbs = {
            {" gets ", &EventWriter::gets},
            {" receives ", &EventWriter::receives},
            {" deploys ", &EventWriter::deploys},
            {" takes ", &EventWriter::takes},
            {" joins ", &EventWriter::joins},
            {" enters ", &EventWriter::joins},
            {" declares war on ", &EventWriter::declaresWar},
            {" makes peace with ", &EventWriter::makesPeace},
            {" allies with ", &EventWriter::allies},
            {" capitulates", &EventWriter::capitulates},
            {" leaves", &EventWriter::leaves},
            {" loses its money", &EventWriter::losesMoney},
            {" has ", &EventWriter::has},
            {" becomes ", &EventWriter::becomes},
            {" founds ", &EventWriter::founds},
            {" gives up ", &EventWriter::givesUp},
        };
        const QString rest = text.section(' ', 1);
        // Messages are sorted out before the verbs, as their text may well contain " takes " or "
        // leaves".
        if (text.startsWith("message ")) {
            add(ActionTypes::SHOW_MESSAGE).MessageText = rest;
            return;
        }
        if (const qsizetype at = text.indexOf(kReads); at > 0) {
            // A message to a faction becomes one action for each of its members.
            for (const Symbol reader : nationsOf(text.left(at)))
                add(ActionTypes::SHOW_MESSAGE, reader).MessageText = text.mid(at + kReads.size());
            return;
        }
        if (text.startsWith("destroy ")) {
            // The whole rest is the place, so names with spaces work here.
            at(ActionTypes::DESTROY_TILE, {}, rest);
            return;
        }
        if (text.startsWith("land ")) return changesLand(rest);
        if (text.startsWith("name ")) {
            // Here the place ends at the first space: "name 12,30 New Town" gives the hex 12,30
            // the name "New Town".
            at(ActionTypes::SET_TILE_NAME, {}, rest.section(' ', 0, 0)).CityName = rest.section(' ', 1);
            return;
        }
        // Kept out of the list of verbs because those pass the name through nation(), which
        // refuses a country that doesn't play yet. The 10 below is the length of " rises in ".
        if (const qsizetype at = text.indexOf(" rises in "); at > 0) {
            EventAction& action = add(ActionTypes::ADD_PLAYER);
            action.TargetCountryName = text.left(at);
            action.TargetFactionName = text.mid(at + 10);
            action.PlayerIndex = 255;  // the new nation plays after all others
            return;
        }
        for (const auto& [verb, write] : verbs) {
            const qsizetype at = text.indexOf(verb);
            // In "Germany declares war on Poland" the verb is found at 7 and is 17 long, so
            // nation() gets "Germany" and the writer "Poland".
            if (at > 0) return (this->*write)(nation(text.left(at)), text.mid(at + verb.size()));
        }
        fail("nobody can " + text);
    }

    void gets(Symbol nation, const QString& what) {
        // All after the number is the kind, which lets "headquarters points" consist of two words.
        const QString kind = what.section(' ', 1);
        const int amount = number(what.section(' ', 0, 0));
        if (kind == "money") {
            add(ActionTypes::ADD_MONEY, nation).MoneyAmount = amount;
        } else if (kind == "income") {
            add(ActionTypes::ADD_FIXED_INCOME, nation).MoneyAmount = amount;
        } else if (kind == "headquarters points") {
            add(ActionTypes::ADD_HQ_POINTS, nation).HQPointsAmount = int16_t(amount);
        } else {
            fail("nobody gets " + kind);
        }
    }

    // Adds an action for each unit, since each finds its own place.
    template <typename Each>
    void units(ActionTypes type, Symbol nation, const QString& list, Each each) {
        for (const auto& [count, name] : Scenario::units(source_.line, list)) {
            // Only a date event has a known day. For others the far year keeps classOf() from
            // warning that a unit isn't built yet.
            const Date day = event_->CheckType == CheckTypes::DATE ? event_->CheckDate : Date(9999, 1, 1);
            const Unit& kind = deployment_.classOf(source_.line, nation.text(), name, day);
            for (int i = 0; i < count; ++i) {
                EventAction& action = add(type, nation);
                action.UnitName = name;
                action.UnitCountry = nation;
                // Name and country suffice for other units; a towed gun is handed over complete
                // with its lorries or horses, a new copy for each action.
                if (Deployment::isTowed(kind)) action.Unit = Deployment::equip(kind);
                each(action, kind);
            }
        }
    }
    void receives(Symbol nation, const QString& list) {
        units(ActionTypes::ADD_UNIT_RESERVE, nation, list, [](EventAction&, const Unit&) {});
    }
    void deploys(Symbol nation, const QString& what) {
        // The last " at " divides units from place, so an earlier one stays part of the list.
        const qsizetype at = what.lastIndexOf(" at ");
        if (at < 0) fail("units are deployed at a place");
        units(ActionTypes::SPAWN_UNIT, nation, what.left(at), [&](EventAction& action, const Unit& kind) {
            // Called once for each unit, and each call reserves the hex it returns: three units
            // get three hexes, and later events avoid them too.
            const QPoint hex = deployment_.arrival(source_.line, kind, what.mid(at + 4));
            action.PosX = hex.x();
            action.PosY = hex.y();
        });
    }

    // A town's port and works change hands with it.
    void takes(Symbol nation, const QString& towns) {
        for (const QString& name : Scenario::split(towns, ',')) {
            for (const Place* place : town(name)) {
                // Skips only this place; the others of the same name still change hands.
                if (place->kind == "Fort") continue;
                EventAction& action = add(ActionTypes::CHANGE_VP_OWNERSHIP, nation);
                action.PosX = place->hex.x();
                action.PosY = place->hex.y();
            }
        }
    }

    void joins(Symbol nation, const QString& faction) {
        add(ActionTypes::FACTION_CHANGE, nation).TargetFactionName = faction;
    }
    void declaresWar(Symbol nation, const QString& other) {
        // The parameter hides the method of the same name, hence this->.
        add(ActionTypes::DECLARE_WAR, nation).TargetPlayerName2 = this->nation(other);
    }
    void makesPeace(Symbol nation, const QString& other) {
        // A player's name has precedence; any other text is taken for a faction.
        if (game_.TryFindPlayerByName(other)) {
            add(ActionTypes::MAKE_PEACE, nation).TargetPlayerName2 = other;
        } else {
            add(ActionTypes::MAKE_PEACE_FACTION, nation).TargetFactionName = other;
        }
    }
    void allies(Symbol nation, const QString& other) {
        add(ActionTypes::MAKE_ALLIANCE, nation).TargetPlayerName2 = this->nation(other);
    }
    // The unnamed parameter, here and in the next two, is needed to fit the common Write
    // signature.
    void capitulates(Symbol nation, const QString&) { add(ActionTypes::CAPITULATION, nation); }
    void leaves(Symbol nation, const QString&) { add(ActionTypes::REMOVE_PLAYER, nation); }
    void losesMoney(Symbol nation, const QString&) { add(ActionTypes::RESET_INCOME, nation); }
    void has(Symbol nation, const QString& what) {
        // "50% of its income" also ends with " income", so that shortest ending must come last;
        // otherwise "50% of its" would be left to read as the number.
        static const QList<std::pair<QString, ActionTypes>> incomes = {
            {"% of its income", ActionTypes::SET_FIXED_INCOME_PERCENT},
            {"% of what its land pays", ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT},
            {" income", ActionTypes::SET_FIXED_INCOME},
        };
        for (const auto& [kind, type] : incomes) {
            if (!what.endsWith(kind)) continue;
            add(type, nation).MoneyAmount = number(what.chopped(kind.size()));
            return;
        }
        fail("nobody has " + what);
    }
    void becomes(Symbol nation, const QString& country) {
        add(ActionTypes::COUNTRY_CHANGE, nation).TargetCountryName = country;
    }

    EventAction& at(ActionTypes type, Symbol nation, const QString& place) {
        // Looked up before the action is added, so an unknown place fails first.
        const Tile& tile = hex(place);
        EventAction& action = add(type, nation);
        action.PosX = tile.PosX;
        action.PosY = tile.PosY;
        return action;
    }
    void founds(Symbol nation, const QString& place) { at(ActionTypes::ADD_VP, nation, place); }
    void givesUp(Symbol nation, const QString& place) { at(ActionTypes::REMOVE_VP, nation, place); }
    void changesLand(const QString& what) {
        // Like "name", this takes the place up to the first space and the rest as the kind of
        // land.
        EventAction& action = at(ActionTypes::SET_TILE, {}, what.section(' ', 0, 0));
        action.TileName = what.section(' ', 1);
        action.TileSeason = "Summer";  // winter brings snow by itself
    }

    void restrict(const QString& condition) {
        if (condition == "historical") {
            event_->HistoricalFocusOnly = true;
        } else if (condition == "computers only") {
            event_->AIonly = true;
        } else if (condition == "people only") {
            event_->HumansOnly = true;
        } else if (condition == "people too") {
            event_->ForceHumanApplyEvent = true;
        } else if (condition == "unless conquered") {
            // Reaches only actions already in the event, which is why write() reads conditions
            // last.
            for (const auto& action : event_->EventActions) action->OriginalOwnerOnly = true;
        } else if (condition.startsWith("from ")) {
            // Only remembered here; write() makes it the master once it knows whether the event is
            // for computers.
            loser_ = nation(condition.mid(5));
        } else if (condition.startsWith("chance ")) {
            event_->Chance = number(condition.mid(7));
        } else if (condition.startsWith("times ")) {
            event_->MaxExecutions = event_->ExecutionsLeft = number(condition.mid(6));
        } else if (condition.startsWith("not before turn ")) {
            event_->DontCheckBeforeTurnCount = int16_t(number(condition.mid(16)));
        } else {
            fail("unknown condition " + condition);
        }
    }

    const Places& places_;
    Deployment& deployment_;
    GameData& game_;
    const Scenario::Event& source_;
    Symbol loser_;  // the nation that loses by an event for computers
    std::shared_ptr<Event> event_ = std::make_shared<Event>();
};

// The list of a successor's towns is stored in an event that nothing sets off: the game looks for it there.
std::shared_ptr<Event> SuccessionOf(const Scenario::Successor& source, const Places& places, Map& map) {
    auto event = std::make_shared<Event>();
    event->ID = map.GetNewEventID();
    event->Name = source.country + " > " + source.heir;
    event->MaxExecutions = event->ExecutionsLeft = 1;
    event->MasterPlayer = "None";
    event->Group = "None";
    // The two fields that name the sides of a war or alliance elsewhere here hold the country and
    // its heir. Neither is checked against the players.
    event->Player1Check = source.country;
    event->Player2Check = source.heir;
    for (const QString& town : source.towns) {
        for (const Place* place : places.known(source.line, town)) {
            event->VPsToBeLost.push_back({int16_t(place->hex.x()), int16_t(place->hex.y())});
            // Without an heir only the town itself counts, not its port and works.
            if (source.heir.isEmpty()) break;
        }
    }
    return event;
}

}  // namespace

// Events are written in the order of the scenario, and arrival hexes are given out in that order,
// so moving an event can shift where the units of another appear.
void WriteEvents(const Scenario& scenario, const Places& places, Deployment& deployment, GameData& game) {
    for (const auto& source : scenario.events) {
        game.map->Events.push_back(EventWriter(places, deployment, game, source).write());
    }
    for (const auto& source : scenario.successors) {
        game.map->Events.push_back(SuccessionOf(source, places, *game.map));
    }
}

// Works on the sentences alone and needs no players. A nation that enters in two events is listed
// twice.
QStringList NationsThatEnter(const Scenario& scenario) {
    QStringList nations;
    for (const auto& event : scenario.events) {
        for (const QString& action : event.actions) {
            const qsizetype at = action.indexOf(" enters ");
            // Leaves out the same messages as action(), so a text that merely tells of a nation
            // that enters doesn't count.
            if (at > 0 && !action.startsWith("message ") && !action.contains(kReads))
                nations << action.left(at);
        }
    }
    return nations;
}
