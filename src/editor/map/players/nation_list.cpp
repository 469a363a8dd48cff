/*
 * Keeps the list of nations in step with all that refers to them: hexes, units, events and
 * relations hold a nation's name, and towns also that of their home country. Remove takes a nation
 * off the list before it clears those references. SetCountry changes the nation at once, but its
 * land and events wait while the new country is shared. `countryBefore` holds the name that they
 * still bear until LetLandFollow, run after a change of country and after a removal, finds the
 * nation alone with its country.
 */
#include "editor/map/players/nation_list.h"

#include "battle/scene_start.h"
#include "battle/selection.h"
#include "battle/turn/nations.h"
#include "board/board.h"
#include "board/counters.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "editor/map/units/unit_places.h"
#include "editor/map/units/victory_points.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"

namespace {

// For each nation that has no country for itself just now, the last one that it had. Its land and events keep
// that country's name: under the name of a shared one nobody could tell later whose they are.
OfBattle<OrderedMap<Symbol, Symbol>> countryBefore;

std::vector<std::shared_ptr<Player>>& All() {
    return GameData::Instance().listOfPlayers;
}

// Two nations that both lack a country would count as sharing it, so the callers ask HasCountry
// first.
bool SharesCountry(const Player& nation) {
    return std::ranges::any_of(
        All(), [&](const auto& other) { return other.get() != &nation && other->Country == nation.Country; });
}

bool HasCountryForItself(const Player& nation) {
    return Nations::HasCountry(nation) && !SharesCountry(nation);
}

// Clears the home country of the nation's own towns: without one, whoever holds a town is at home there,
// whatever his country. Files don't keep `countryBefore`, by which these towns would be found again.
void KeepOwnTowns(const Player& nation) {
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        // Needs the nation's entry in `countryBefore`. Towns with another home country were taken
        // from somebody else and keep theirs.
        const bool isOwn =
            tile->OwnerName == nation.Name && tile->OriginalCountryOwner == (*countryBefore)[nation.Name];
        if (isOwn) tile->OriginalCountryOwner = {};
    }
}

// Gives land and events the country that their nation has for itself by now. Two nations may have exchanged
// theirs: so all leave the old name before any takes the new one.
void LetLandFollow() {
    // Say A goes from X to Y while B still has Y: they share it, so nothing moves. When B then
    // takes X, both follow: A's land goes from X over a passing name to Y, B's from Y over another
    // to X. Without the passing names A's land would merge with B's under Y.
    std::vector<std::pair<Player*, Symbol>> followed;
    for (const auto& nation : All()) {
        if (countryBefore->find(nation->Name) && HasCountryForItself(*nation))
            followed.emplace_back(nation.get(), nation->Country);
    }
    // Cleared for all at once, so that no nation on the move still bears a name that the next loop
    // puts back on another.
    for (auto& [nation, country] : followed) nation->Country = {};
    for (auto& [nation, country] : followed) {
        // Puts back the name that the land still bears, since TakeCountry is told only the new
        // one.
        nation->Country = (*countryBefore)[nation->Name];
        TakeCountry(*nation, "on its way to " + country.text());
    }
    for (auto& [nation, country] : followed) {
        TakeCountry(*nation, country);
        countryBefore->remove(nation->Name);
    }
}

// The number in a name; one without digits counts as 0.
int64_t NumberIn(const QString& name) {
    // Digits count wherever they stand: "Player12" gives 12. More than 64 bits can hold give 0,
    // because toLongLong fails on them.
    QString digits;
    for (const QChar letter : name) {
        if (letter >= '0' && letter <= '9') digits += letter;
    }
    return digits.toLongLong();
}

}  // namespace

// Goes on from the highest number and fills no gaps: after Player1 and Player4 comes Player5, and
// an empty list starts with Player0. The reference stays good when the list grows, as the list
// holds only pointers.
Player& Nations::Add() {
    int64_t highest = -1;
    for (const auto& nation : All()) highest = std::max(highest, NumberIn(nation->Name));
    All().push_back(std::make_shared<Player>("Player" + QString::number(highest + 1)));
    return *All().back();
}

bool Nations::CanRemove() {
    return All().size() > 2;
}

namespace {

// Units and land are tested apart: the nation's units may stand on foreign land, and foreign units
// on its own.
void ClearHexOf(Symbol name, TileGO& hex) {
    Tile& tile = *hex.tile;
    for (std::shared_ptr<Unit>* slot : {&tile.GroundUnit, &tile.AirUnit}) {
        const std::shared_ptr<Unit> unit = *slot;
        if (!unit || unit->OwnerName != name) continue;
        LeaveMap(*unit);
        slot->reset();
    }
    if (tile.OwnerName != name) return;
    tile.ownerPlayer = nullptr;
    tile.IsVictoryPoint = false;
    hex.RemoveVPFlag();
    ForgetTown(tile);
}

void ForgetRelationsWith(Symbol name) {
    for (const auto& nation : All()) {
        if (nation->PlayersAtWar) nation->PlayersAtWar->remove(name);
        if (nation->AlliedPlayers) nation->AlliedPlayers->remove(name);
        if (nation->Truces) nation->Truces->remove(name);
    }
}

void ForgetName(Symbol name) {
    ForgetRelationsWith(name);
    const auto forget = [name](std::initializer_list<Symbol*> places) {
        for (Symbol* place : places) {
            if (*place == name) *place = {};
        }
    };
    auto& events = GameData::Instance().map->Events;
    // Has to come before the names are blanked below, or these events could no longer be matched
    // to their nation. Other events stay and lose only the name.
    std::erase_if(events,
                  [name](const auto& event) { return event->IsWill() && event->Player1Check == name; });
    for (const std::shared_ptr<Event>& event : events) {
        forget({&event->Player1Check, &event->Player2Check});
        // A message without a reader would be for everybody.
        std::erase_if(event->EventActions, [name](const auto& action) {
            return action->Type == ActionTypes::SHOW_MESSAGE && action->TargetPlayerName1 == name;
        });
        for (const std::shared_ptr<EventAction>& action : event->EventActions) {
            forget({&action->TargetPlayerName1, &action->TargetPlayerName2});
        }
    }
}

}  // namespace

void Nations::Remove(Player& nation) {
    const Symbol name = nation.Name;
    const auto place = std::find_if(All().begin(), All().end(), [&](auto& one) { return one->Name == name; });
    if (place == All().end()) return;
    Turn& turn = Turn::now();
    // This also keeps `nation` alive for the lines below, once the list has let go of it.
    Departed::now().departedPlayers.push_back(*place);  // counters that are still drawn point at the nation
    All().erase(place);
    for (TileGO& hex : Board::instance->hexes()) ClearHexOf(name, hex);
    ForgetName(name);
    countryBefore->remove(name);  // the next new nation may get this name
    // The removal may leave another nation alone with a country. If B had moved from Y to the
    // removed nation's X, its land still bears Y and gets X only now.
    LetLandFollow();
    ListKillGoals(GameData::Instance());
    Selection::now().unitToDeploy.reset();
    if (turn.currPlayer == &nation) turn.currPlayer = nullptr;
    GenerateBorders();
}

// The place counts from 0 in the list without the nation, so the last one is the number of nations
// less one. In A, B, C, moving A to 2 leaves B, C and puts A behind them. The caller ensures that
// the place is in range and the nation in the list.
void Nations::Move(Player& nation, int place) {
    const auto from =
        std::find_if(All().begin(), All().end(), [&](auto& one) { return one.get() == &nation; });
    const std::shared_ptr<Player> moved = *from;
    All().erase(from);
    All().insert(All().begin() + place, moved);
}

void Nations::SetPlaysFirst(Player& nation) {
    for (const auto& one : All()) one->IsPlayingFirst = one.get() == &nation;
}

void Nations::SetCountry(Player& nation, Symbol country) {
    // Both are read before the country changes. A faction of the nation's own bears the country's
    // name and must be renamed with it below.
    const bool isForItself = HasCountry(nation) && nation.Faction == nation.Country;
    const bool wasAlone = HasCountryForItself(nation);
    // An entry that exists stays: from X over a shared Y to a shared Z it remains X, which the
    // land still bears.
    if (!countryBefore->find(nation.Name)) (*countryBefore)[nation.Name] = nation.Country;
    nation.Country = country;
    // Towns keep their home country only when the nation goes straight from one unshared country
    // to another, for then LetLandFollow renames it at once.
    if (!wasAlone || !HasCountryForItself(nation)) KeepOwnTowns(nation);
    // Back at the country that the land bears, there is nothing left to follow. KeepOwnTowns
    // needed the entry until here.
    if ((*countryBefore)[nation.Name] == country) countryBefore->remove(nation.Name);
    LetLandFollow();
    if (isForItself) nation.Faction = HasCountry(nation) ? country : Symbol("Neutral");
    for (TileGO& hex : Board::instance->hexes()) {
        if (hex.tile->IsVictoryPoint && hex.tile->OwnerName == nation.Name) hex.SetVPFlag();
        for (UnitGO* counter : {hex.groundUnitGO, hex.airUnitGO}) {
            if (counter && counter->unit->OwnerName == nation.Name) counter->UpdateCounter();
        }
    }
    GenerateBorders();
}

void Nations::SetFaction(Player& nation, Symbol faction) {
    nation.Faction = faction;
    // This takes the nation out of the other nations' sets; its own sets are left to
    // ForgetRelations.
    ForgetRelationsWith(nation.Name);
    ForgetRelations(nation);
}

bool Nations::HasCountry(const Player& nation) {
    return !nation.Country.isEmpty() && nation.Country != "None";
}

// The result is markup, hence the escaped name; PlainTitles turns it back into plain text.
QString Nations::TitleOf(const Player& nation) {
    const QString name = Markup::Escape(LocalizedPlayer(nation.Name));
    if (!HasCountry(nation)) return name;
    const QString country = LocalizedCountry(nation.Country);
    return SharesCountry(nation) ? country + " (" + name + ')' : country;
}

QString Nations::FlagOf(const Player& nation) {
    return HasCountry(nation) ? "Flags/" + nation.Country.text() : QString();
}

// The nation's own faction stands last. The nation page relies on that when it can't find the
// stored faction.
std::vector<Symbol> Nations::FactionsFor(const Player& nation) {
    std::vector<Symbol> factions = Database::factions;
    if (!nation.Country.isEmpty()) factions.push_back(nation.Country);
    return factions;
}

QStringList Nations::PlainTitles() {
    QStringList titles;
    for (const auto& nation : All()) titles << Markup::ToPlain(TitleOf(*nation));
    return titles;
}

// In a list of A and B, B has place 2, and NameInList(2) gives B again. There, 0 gives an empty
// name and a place past the end throws.
int Nations::PlaceInList(Symbol name) {
    const auto found = std::ranges::find_if(All(), [name](auto& one) { return one->Name == name; });
    return found == All().end() ? 0 : int(found - All().begin()) + 1;
}

Symbol Nations::NameInList(int place) {
    return place < 1 ? Symbol() : All().at(size_t(place) - 1)->Name;
}
