/*
 * Puts the goals of a scenario into words and finds the towns to mark on the map.
 * DescribeObjectives builds the long text by passing one Description through its steps,
 * SayObjectives gives a single sentence, and FindObjectives returns the marks. All of them read
 * the current map, the towns and the viewer afresh at each call, so the answers follow the battle
 * as towns change hands. The long text borrows the short sentence where one town out of several is
 * enough.
 */
#include "ui/battle/story/objectives.h"

#include "base/ordered.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/towns.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ui/battle/town_name.h"

namespace {

const Map& TheMap() {
    return *GameData::Instance().map;
}

const Player& Reader() {
    return *Seats::now().viewer();
}

// Factions decide, so a town of an ally isn't foreign, while an owner in the default faction is
// foreign to every reader. A tile without an owner isn't foreign either, which is why callers that
// ask whether a town is ours test the owner as well.
bool IsForeign(const Tile& tile) {
    const Player* owner = tile.ownerPlayer;
    return owner && (owner->Faction == Player::DEFAULT_FACTION || owner->Faction != Reader().Faction);
}

// The first entry speaks for the whole list. The list must not be empty, or there is no entry to
// read.
bool AreOursToHold() {
    return TheMap().listOfVPThatNeedsToBeHeld.begin()->second == Reader().Faction;
}

// One side has to hold all the towns that the scenario names. For the others a single one is enough.
bool IsOneEnough() {
    const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
    return held.size() > 1 && TheMap().NumberOfTurnsToWin != 0 &&
           std::none_of(held.begin(), held.end(),
                        [](const auto& entry) { return entry.second == Reader().Faction; });
}

// Tiles are matched by their coordinates. If the first entry names our faction, every listed town
// counts, otherwise only those listed for another faction.
bool IsToBeHeld(const Tile& town) {
    const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
    return std::any_of(held.begin(), held.end(), [&](const auto& entry) {
        const auto& [tile, faction] = entry;
        return tile->PosX == town.PosX && tile->PosY == town.PosY &&
               (AreOursToHold() || faction != Reader().Faction);
    });
}

// A town and its airfield, each to be held, are told apart: "Tobruk (Airfield)"
QString NameOfPart(const Tile& tile) {
    const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
    const auto ofTown = std::count_if(
        held.begin(), held.end(), [&](const auto& entry) { return entry.first->CityName == tile.CityName; });
    return ofTown > 1 ? tile.CityName + " (" + tile.GetLocalizedDisplayName() + ')' : tile.CityName;
}

// The line brings its own leading line break, so callers just append it. A tile without a town
// name is listed by its type.
QString PlaceLine(const Tile& tile, const QString& type) {
    return "\n- " + (tile.CityName.isEmpty() ? type : NameOfPart(tile)) + "  (" + QString::number(tile.PosX) +
           ", " + QString::number(tile.PosY) + ')';
}

// Whoever holds all major towns at once has won that moment, and need not wait for the last turn.
bool IsWonOnceTaken() {
    const Map& map = TheMap();
    if (map.NumberOfDamageToWin != 0 || map.NumberOfTilesToBombToWin != 0 ||
        !map.listOfUnitsThatNeedToBeKilled.empty())
        return false;
    // Where there are major towns, the minor ones don't matter. Each remaining town must be ours
    // already or be among those to be held; a single other one means that taking the named towns
    // doesn't decide the battle at once.
    const bool areMajorOnes = Towns::now().majorVPsAmount > 0;
    return std::ranges::all_of(Towns::now().victoryPoints, [&](const Tile* town) {
        const bool isOurs = town->ownerPlayer && !IsForeign(*town);
        return (areMajorOnes && !town->PrimaryObjective) || isOurs || IsToBeHeld(*town);
    });
}

// One foreign town that can't be captured rules the goal out. So does having no foreign town left,
// since there would be nothing to capture.
bool CanAllBeCaptured(bool majorOnly) {
    int wanted = 0;
    for (const Tile* town : Towns::now().victoryPoints) {
        if (!IsForeign(*town) || (majorOnly && !town->PrimaryObjective)) continue;
        if (!town->Capturable) return false;
        ++wanted;
    }
    return wanted > 0;
}

// Collects the long text step by step. hasGoal_ tells the later steps whether a goal stands above
// them, and so which separator they need; the order of the calls therefore shapes the text.
class Description {
  public:
    QString text;

    void AddTurnLimit() {
        const int32_t turns = TheMap().NumberOfTurnsToWin;
        // A limit of 20 is written as 21, the turn after the last one. hasGoal_ stays false, so no
        // "or" follows this line.
        if (turns != 0) text += Translate("txt-do either before turn") + QString::number(turns + 1) + '\n';
    }

    // A goal of damage or bombing, which one side has to reach and the other to prevent.
    struct Deed {
        int32_t goal;
        Symbol faction;
        float Player::*done;
        const char *doIt, *preventIt, *sign;
    };
    void AddDeed(const Deed& deed) {
        if (deed.goal == 0) return;
        const QString goal = QString::number(deed.goal);
        // A deed for "Both" is one to be done, whoever's turn it is. Otherwise the faction of the
        // player whose turn it is decides between doing and preventing.
        if (deed.faction != "Both" && deed.faction != Turn::now().currPlayer->Faction) {
            text += '\n' + Translate(deed.preventIt) + " (" + deed.sign + goal + ')';
        } else if (const Player* doer = Doer()) {
            // Shows what has been reached so far next to the goal. Without a doer nothing is
            // written, and hasGoal_ stays as it was.
            text += '\n' + Translate(deed.doIt) + InFigures(double(doer->*deed.done)) + " / " + goal;
        } else {
            return;
        }
        hasGoal_ = true;
    }

    // The towns that must be held at the end: our side defends its own, and must first take all others.
    void AddTownsToHold() {
        const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
        // IsOneEnough implies named towns and a turn limit, so SayObjectives takes its "txt-goal
        // one" sentence here and doesn't come back empty.
        if (!held.empty() && IsOneEnough()) return AddChoice("- " + SayObjectives());
        // The first pass lists the towns still to be taken, including those without an owner, and
        // the second those to be defended. A pass that finds none writes no heading.
        for (const bool isOurs : {false, true}) {
            QString lines;
            for (const auto& [tile, faction] : held) {
                const bool belongsToUs = tile->ownerPlayer && !IsForeign(*tile);
                if (belongsToUs == isOurs) lines += PlaceLine(*tile, tile->Type.text());
            }
            if (lines.isEmpty()) continue;
            text += (hasGoal_ ? "\n\n" : "\n") +
                    Translate(isOurs ? "txt-defend tiles" : "txt-capture tiles") + lines;
            hasGoal_ = true;
        }
    }

    void AddTownsToCapture() {
        // If the map has major towns, only they are asked for. When those can't all be captured,
        // no goal about all towns takes their place.
        if (Towns::now().majorVPsAmount != 0) {
            if (CanAllBeCaptured(true)) AddChoice(Translate("txt-capture all major vps"));
        } else if (CanAllBeCaptured(false)) {
            AddChoice(Translate("txt-capture all vps"));
        }
    }

    void AddUnits() {
        const auto& targets = TheMap().listOfUnitsThatNeedToBeKilled;
        if (targets.empty()) return;
        if (hasGoal_) text += "\n\n" + Translate("txt-or");
        // Reading the first target relies on the check for an empty list above.
        const Symbol ours = Turn::now().currPlayer->Faction, first = FactionOf(*targets.begin()->first);
        const bool areOfOneSide = std::all_of(targets.begin(), targets.end(), [&](const auto& entry) {
            return FactionOf(*entry.first) == first;
        });
        for (const bool isOurs : {true, false}) {
            // With targets on one side only, a single heading is written, to protect or to
            // destroy. With targets on both sides both headings appear, our own units first.
            if (areOfOneSide && isOurs != (first == ours)) continue;
            text += "\n\n" + Translate(isOurs ? "txt-protect units" : "txt-destroy units");
            for (const auto& [unit, isDestroyed] : targets) {
                // Units already destroyed drop out of the list, though the heading above them
                // stays.
                if (!isDestroyed && (FactionOf(*unit) == ours) == isOurs) {
                    text += "\n- " + Unit::TryTranslateUnitName(unit->Name);
                }
            }
        }
    }

    void AddCapitulations() {
        const Player& reader = Reader();
        for (const std::shared_ptr<Event>& event : TheMap().Events) {
            // An event is told only if it belongs to the reader's country, applies under the
            // current rules and makes this very reader capitulate. Other nations' events are left
            // out.
            const bool isOurs =
                event->Group == reader.Country.text() || event->MasterPlayer == reader.Country;
            const bool isInForce = !event->HistoricalFocusOnly || Rules::now().historicalFocus;
            const auto& actions = event->EventActions;
            const bool endsUs = std::any_of(actions.begin(), actions.end(), [&](const auto& action) {
                return action->Type == ActionTypes::CAPITULATION && action->TargetPlayerName1 == reader.Name;
            });
            if (isOurs && isInForce && endsUs) AddCapitulation(*event);
        }
    }

  private:
    static Symbol FactionOf(const Unit& unit) {
        return unit.OwnerPlayer ? unit.OwnerPlayer->Faction : Symbol();
    }
    // In a room this is the local player, whoever's turn it is, and elsewhere the viewer. It may
    // be null, which AddDeed checks.
    static const Player* Doer() {
        if (Peers::IsRealtimeMultiplayer()) return GameData::Instance().TryFindLocalPlayer();
        return Seats::now().viewer();
    }

    // Goals are joined by "or". The turn limit above the first one is no goal.
    void AddChoice(const QString& line) {
        if (hasGoal_) {
            text += "\n\n" + Translate("txt-or") + "\n\n";
        } else if (!text.isEmpty()) {
            text += '\n';
        }
        text += line;
        hasGoal_ = true;
    }

    void AddCapitulation(const Event& event) {
        const bool isOne = event.CheckType == CheckTypes::VP_LOSS;
        const bool isAnyOf = event.CheckType == CheckTypes::VPS_LOSSES_ONE_OF;
        // Only the three checks for lost towns can be told as a list of places. Events with other
        // checks add nothing.
        if (!isOne && !isAnyOf && event.CheckType != CheckTypes::VPS_LOSSES) return;
        text += "\n\n" + Translate(isAnyOf ? "txt-capitulation warning any" : "txt-capitulation warning all");
        const auto add = [this](int column, int row) {
            const Tile* tile = TheMap().FindTile(column, row);
            if (tile) text += PlaceLine(*tile, Translate(tile->Type.text()));
        };
        // A single town stands in the event's own coordinates, several in its list. Places for
        // which the map has no tile are passed over.
        if (isOne) return add(event.CheckTileCoordinateX, event.CheckTileCoordinateY);
        for (const Coordinates& place : event.VPsToBeLost) add(place.posX, place.posY);
    }

    bool hasGoal_ = false;
};

}  // namespace

QString DescribeObjectives() {
    const Map& map = TheMap();
    Description description;
    // The turn limit comes first because it stands above the goals as their heading. The deeds
    // follow before the towns, which then see from hasGoal_ whether they need a wider gap or an
    // "or".
    description.AddTurnLimit();
    description.AddDeed({map.NumberOfDamageToWin, map.DamageToWinFaction, &Player::TotalDamageDealt,
                         "txt-deal damage", "txt-recieve little damage", "<"});
    description.AddDeed({map.NumberOfTilesToBombToWin, map.TilesToBombFaction, &Player::TotalTilesBombed,
                         "txt-bomb tiles", "txt-protect tiles", ""});
    description.AddTownsToHold();
    description.AddTownsToCapture();
    description.AddUnits();
    description.AddCapitulations();
    return description.text;
}

// The goal where the scenario names no towns that must be held.
static QString SayWhatToCapture() {
    const Map& map = TheMap();
    const bool areMajorOnes = Towns::now().majorVPsAmount > 0;
    const bool isDecidedOtherwise = map.NumberOfDamageToWin != 0 || map.NumberOfTilesToBombToWin != 0 ||
                                    !map.listOfUnitsThatNeedToBeKilled.empty();
    // The result is empty if the towns can't all be captured. It is also empty if there are no
    // major towns and damage, bombing or units decide the battle instead.
    if (!CanAllBeCaptured(areMajorOnes) || (!areMajorOnes && isDecidedOtherwise)) return {};
    return areMajorOnes ? Translate("txt-goal major")
                        : Translate("txt-capture all vps").remove(0, 2);  // without its dash
}

// "Tobruk", "Tobruk (Harbour)" or "Tobruk (City and Harbour)"
static QStringList NameTownsToHold(QString (*join)(const QStringList&)) {
    QStringList names;
    OrderedMap<QString, QStringList> parts;
    const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
    // The first pass gathers the parts of each town, so that the second can name them together
    // where the town first appears.
    for (const auto& [tile, faction] : held) parts[tile->CityName] << tile->GetLocalizedDisplayName();
    for (const auto& [tile, faction] : held) {
        QStringList& ofTown = parts[tile->CityName];
        // Tiles without a town name share one key in the map, so they are named one by one and
        // never merged.
        if (tile->CityName.isEmpty() || ofTown.size() == 1) {
            names << NameOfTown(*tile);
        } else if (!ofTown.isEmpty()) {
            names << tile->CityName + " (" + join(ofTown) + ')';
            // The emptied list marks the town as named, and its later tiles match neither branch.
            // City, Bardia and Harbour, with the first and last in Tobruk, become "Tobruk (City
            // and Harbour)" and "Bardia".
            ofTown.clear();
        }
    }
    return names;
}

QString SayObjectives() {
    const auto& held = TheMap().listOfVPThatNeedsToBeHeld;
    const int32_t last = TheMap().NumberOfTurnsToWin;
    if (held.empty() || last == 0) return SayWhatToCapture();
    const bool isAnyForeign = std::any_of(held.begin(), held.end(), [](const auto& entry) {
        return !entry.first->ownerPlayer || IsForeign(*entry.first);
    });
    const bool isOneEnough = IsOneEnough();
    // The order of the cases matters: one town being enough comes before the question of who owns
    // them, and IsWonOnceTaken is asked only if something is left to take.
    const char* const key = isOneEnough        ? "txt-goal one"
                            : !isAnyForeign    ? "txt-goal hold"
                            : IsWonOnceTaken() ? "txt-goal take all"
                                               : "txt-goal take";
    // The same function joins the parts of a town and the towns themselves, so both lists read
    // alike.
    const auto join = isOneEnough ? JoinNames : JoinAll;
    return Translate(key).replace("{0}", join(NameTownsToHold(join))).replace("{1}", QString::number(last));
}

std::vector<ObjectiveMark> FindObjectives() {
    const bool areNamed = !TheMap().listOfVPThatNeedsToBeHeld.empty();
    std::vector<ObjectiveMark> marks;
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        // Foreign major towns are marked in any case, and foreign minor ones only if the scenario
        // names no towns to hold.
        const bool isWanted =
            IsForeign(tile) && (tile.PrimaryObjective || (!areNamed && tile.SecondaryObjective));
        // Named towns are marked whoever owns them, as they must also be kept. The second value is
        // true for all marks when towns are named, otherwise for major towns only.
        if ((areNamed && IsToBeHeld(tile)) || isWanted)
            marks.push_back({town->tileGO, areNamed || tile.PrimaryObjective});
    }
    return marks;
}
