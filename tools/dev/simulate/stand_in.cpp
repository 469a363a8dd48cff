/*
 * Plays a war in the place of a person and notes what befalls him without an order of his. His
 * turns are played by the computer, but he counts as a person again as soon as his turn has
 * passed. At that moment a snapshot of relations and towns is taken, and at his next turn the game
 * is compared with it. When the battle is over, the same snapshot and comparison follow the
 * scenario's events round by round, with no turns played.
 */
#include "stand_in.h"

#include "battle/combat/targets.h"
#include "battle/events/event_processing.h"
#include "battle/events/unread_messages.h"
#include "battle/purchase/offers.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/host.h"
#include "nation_account.h"
#include "open_scenario.h"
#include "ports/computer_player.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "ports/turns.h"
#include "ui/battle/story/briefing.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr int kRoundsWithoutEnd = 300;  // rounds of a scenario that has no last one

GameData& WarOfHis() {
    return GameData::Instance();
}

// Makes the player of the country a person and all others computers, with the first of the list to
// begin. It runs while the game is being opened. A country that isn't in the game would leave no
// person at all, so the caller checks that before.
void SeatAsInMenu(GameData& game, const QString& country) {
    for (const auto& player : game.listOfPlayers) {
        player->IsPlayingFirst = player == game.listOfPlayers.front();
        player->IsComputer = player->Country != country;
        player->SetDefaultIncomeModifier();
    }
    game.GenerateGameSettings(false);
    game.map->IsCampaign = false;
}

// The words by which a message may name a country.
QStringList WordsFor(const QString& country) {
    static const QMap<QString, QStringList> kWords = {
        {"Nazi Germany", {"German", "Berlin"}},
        {"Soviet Union", {"Soviet", "Russia", "Moscow", "Red Army"}},
        {"Great Britain", {"Brit", "London"}},
        {"USA", {"America", "United States", "Washington"}},
        {"France", {"French"}},
        {"Vichy France", {"Vichy", "French"}},
        {"Netherlands", {"Dutch"}},
        {"Poland", {"Polish"}},
        {"Yugoslavia", {"Yugoslav"}},
        {"Finland", {"Finnish", "Finns"}},
        {"Denmark", {"Danish"}},
        {"Italy", {"Italian", "Rome"}},
        {"Spanish Republic", {"Republic"}},
    };
    // The country's own name is always among the words: "Italy" gives "Italy", "Italian" and
    // "Rome", and "Japan", which has no entry, just "Japan". Parts of words are enough, since
    // IsTold looks for them inside the text: "Brit" finds both "Britain" and "British".
    return QStringList(country) + kWords.value(country);
}

// Takes the first offer that is infantry by its category, not merely by the filter. 0 means that
// none is on offer.
int32_t FindInfantryPrice(Player& nation) {
    for (const auto& offer : FindOffers(nation, UnitFilters::Infantry, nation.Country)) {
        if (offer->GetUnitCategory() == UnitCategories::INFANTRY) return offer->Cost;
    }
    return 0;
}

// A person doesn't walk away from a town that he has to hold.
bool HoldsGoal(const Unit& unit) {
    // Compares addresses, so the very unit that stands on the town counts, not another of the same
    // kind.
    return std::ranges::any_of(WarOfHis().map->listOfVPThatNeedsToBeHeld,
                               [&](const auto& goal) { return goal.first->GroundUnit.get() == &unit; });
}

// Looks the nation up by name and compares addresses; a nation that has left the list is no longer
// in the game.
bool IsInGame(const Player& nation) {
    return WarOfHis().TryFindPlayerByName(nation.Name) == &nation;
}

}  // namespace

StandIn::StandIn(const QString& scenario, const QString& country, int idle) : idle_(idle) {
    // Read and checked before it is opened, so an unknown country throws while the running game is
    // untouched.
    const auto game = Utils::ReadGame(FindScenario(scenario));
    if (!game->TryFindPlayerByCountry(country))
        throw std::runtime_error(scenario.toStdString() + " has no nation " + country.toStdString());
    OpenGame(game, Opening::New, [country](GameData& opened) { SeatAsInMenu(opened, country); });
    // The briefing waits for a click that nobody gives here.
    if (BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
    // Points into the game just opened, so it can't be fetched earlier and must not be used once
    // another game is opened.
    person_ = WarOfHis().TryFindPlayerByCountry(country);
    infantryPrice_ = FindInfantryPrice(*person_);
    // Messages of the person's own turn stay away: nobody would close them.
    ports_.Install(Dialogs::ShowEventMessageWindow, [](const QString&) {});
    ports_.Install(Dialogs::ShowRelationshipChangeMessage,
                   [](const QString&, const QString&, const QString&) {});
    ports_.Install(Shell::ShowPreviousTurnSummary, [] {});
    // After the person's turn the other nations act. They must see a person again, not a computer player.
    ports_.Install(Turns::HasPassed, [this](const Player& from, const Player&) {
        // The order counts: units get their points back and the player is a person again before
        // the others act. A new count of attacks starts for the time up to his next turn, and the
        // snapshot comes last, so that his own deeds are not taken for surprises.
        if (&from != person_) return;
        PrintAccount(from);
        GiveBackTheirTurn();
        attacks_.push_back(0);
        person_->IsComputer = false;
        Remember();
    });
    ports_.Install(ComputerPlayer::TellAttack, [this](const Unit& unit, const TileGO* hex) {
        const auto owner = WarOfHis().TryFindPlayerByName(unit.OwnerName);
        if (!hex || !owner || !owner->IsAtWarWith(person_)) return;
        if (attacks_.empty()) attacks_.push_back(0);  // others play before the person in the first round
        ++attacks_.back();
    });
    // The computers start at once unless the person himself has the first turn.
    ComputersTurn::now().startAITurn = Turn::now().currPlayer->IsComputer;
    // Nations that move before him in the first round are compared with this first snapshot.
    Remember();
}

// Waits for his turn and tells whether he can play it. While the computer plays for him he is the
// current player too, hence the look at IsComputer. The third condition ends the wait for a nation
// that gets no turn any more: begun in round 4, it stops at round 6.
bool StandIn::AwaitTurn() {
    const int round = WarOfHis().map->turnCount;
    const auto hasCome = [&] {
        return Session::now().isOver || (Turn::now().currPlayer == person_ && !person_->IsComputer) ||
               WarOfHis().map->turnCount > round + 1;
    };
    if (!Host::RunUntil(hasCome)) throw std::runtime_error("his turn never comes");
    return !Session::now().isOver && IsInGame(*person_);
}

void StandIn::PlayRounds(int rounds) {
    PrintAccountHead();
    for (int played = 0; played < rounds && AwaitTurn(); ++played) {
        Compare();
        // Read before the turn is played, so his purchases of this turn have no part in it.
        incomes_.push_back(ReadIncome(*person_).net);
        PlayTurn();
    }
    // What the others do after his last turn shows at the next one. So 5 rounds give 5 incomes but
    // 6 comparisons.
    if (AwaitTurn()) Compare();
}

void StandIn::PlayTurn() {
    // With 100 percent the computer never takes over: the turn is just ended, so nothing is bought
    // either.
    if (idle_ >= 100) {
        TurnManager::instance->NextTurnConfirmation();
        Host::RunUntil([&] { return Session::now().isOver || Turn::now().currPlayer != person_; });
        return;
    }
    LetStand();
    // Units must be stopped before this line, since the computer then moves whatever has points.
    // The wait ends when the handler of Turns::HasPassed sets IsComputer back to false.
    person_->IsComputer = ComputersTurn::now().startAITurn = true;
    Host::RunUntil([&] { return Session::now().isOver || !person_->IsComputer; });
}

void StandIn::LetStand() {
    // The choice is reckoned from unit and round instead of being rolled, so it takes no dice from
    // the game and repeats exactly. With idle_ at 30, unit 7 draws (259 + 122) % 100 = 81 in round
    // 2 and gets orders; in round 4 it draws (259 + 244) % 100 = 3 and stands idle.
    const auto round = uint32_t(WarOfHis().map->turnCount);
    for (const auto& unit : person_->ListOfUnits) {
        // Bought units may have a number below zero.
        const uint32_t draw = (uint32_t(unit->ID) * 37 + round * 61) % 100;
        const bool isIdle = !unit->IsReserve && draw < uint32_t(idle_);
        if (!isIdle && !HoldsGoal(*unit)) continue;
        // The points are noted before they are taken away, for GiveBackTheirTurn.
        standing_.push_back({unit, unit->ActionPoints, unit->CurrMP});
        // An idle unit can neither act nor move. One that merely holds a goal keeps its action
        // points, so it may still fight from where it stands.
        if (isIdle) unit->ActionPoints = 0;
        unit->CurrMP = 0;
    }
}

void StandIn::GiveBackTheirTurn() {
    for (const Standing& one : standing_) {
        // A unit may have been lost during the turn; the list doesn't keep it alive, and its entry
        // is passed over.
        const auto unit = one.unit.lock();
        if (!unit) continue;
        unit->ActionPoints = one.actionPoints;
        unit->CurrMP = one.movementPoints;
    }
    // Emptied, or old points would be given out again after the next turn.
    standing_.clear();
}

// Counts of 0, 3, 0 and 1 print as "attacked in 2 of 4 rounds (0 3 0 1)".
void StandIn::PrintBattle() const {
    QStringList attacks;
    for (const int count : attacks_) attacks << QString::number(count);
    std::printf("attacked in %d of %zu rounds (%s), lost %d units, destroyed %d\n",
                int(std::ranges::count_if(attacks_, [](int count) { return count > 0; })), attacks_.size(),
                qPrintable(attacks.join(' ')), person_->TotalUnitsLost, person_->TotalUnitsDestroyed);
}

void StandIn::StepThroughEvents() {
    Map& map = *WarOfHis().map;
    // The end is fixed before the loop: from round 6 of a scenario with 40 rounds it makes 34
    // steps, and without a last round 300.
    const int last = map.NumberOfTurnsToWin > 0 ? map.NumberOfTurnsToWin : map.turnCount + kRoundsWithoutEnd;
    while (map.turnCount < last && !Session::now().isOver && IsInGame(*person_)) {
        // A new snapshot for each step, so that a change is noted in the round in which it comes
        // and not again in later ones.
        Remember();
        // Count and date move on first, because the events are to be those of the new round.
        ++map.turnCount;
        map.Date = map.Date.addDays(map.NumberOfDaysThatGoesByPerTurn);
        ProcessEvents();
        Compare();
    }
}

StandIn::Relation StandIn::RelationTo(const Player& other) const {
    return person_->IsAtWarWith(&other)    ? Relation::War
           : person_->IsAlliedWith(&other) ? Relation::Alliance
                                           : Relation::None;
}

void StandIn::Remember() {
    // From here on the unread messages are those since the snapshot, which is what IsTold
    // searches.
    WarOfHis().unreadMessages.clear();
    relations_.clear();
    for (const auto& other : WarOfHis().listOfPlayers) relations_.insert(other->Name, RelationTo(*other));
    towns_.clear();
    for (Tile* town : Towns::now().victoryPoints) {
        if (town->OwnerName == person_->Name) towns_.push_back(town);
    }
}

// Leaves the snapshot as it is: two calls without Remember between them would note the same
// changes twice.
void StandIn::Compare() {
    CompareRelations();
    CompareTowns();
    LookForIdleArms();
}

void StandIn::CompareRelations() {
    for (const auto& other : WarOfHis().listOfPlayers) {
        // A nation that wasn't there at the snapshot has no entry and is passed over, as nothing
        // can have changed.
        const Relation* const before = relations_.find(other->Name);
        const Relation now = RelationTo(*other);
        if (other.get() == person_ || !before || *before == now) continue;
        // War now outranks the rest, then peace after a war. From alliance to war reads "war
        // with", from war to alliance "peace with"; "no longer allied with" is left for an
        // alliance that ends without a war.
        const char* const what = now == Relation::War        ? "war with "
                                 : *before == Relation::War  ? "peace with "
                                 : *before == Relation::None ? "alliance with "
                                                             : "no longer allied with ";
        // A message counts as telling of the change if it names the other nation, an ally of that
        // nation or the person's own country. One message about an alliance thus covers all its
        // members.
        QStringList names = WordsFor(other->FamiliarName().text());
        for (const auto& friendOfHis : WarOfHis().listOfPlayers) {
            if (friendOfHis->IsAlliedWith(other.get())) names << WordsFor(friendOfHis->FamiliarName().text());
        }
        Note({what + other->Name.text(), IsTold(names + WordsFor(person_->Country.text()))});
    }
}

// Notes towns that the person has lost, but not to a conqueror: of conquests the game tells by itself.
void StandIn::CompareTowns() {
    OrderedMap<QString, QStringList> gone;  // lost towns, by the country that has them now
    for (const Tile* town : towns_) {
        const Tile& tile = *town;
        if (tile.OwnerName == person_->Name) continue;
        const QString place = QString("%1:%2").arg(tile.PosX).arg(tile.PosY);
        const auto& notes = WarOfHis().map->Notifications;
        // A conquest leaves a note whose description is the place of the town, such as "12:7", so
        // that text has to be built in the same form.
        const bool isTaken = std::any_of(notes.begin(), notes.end(), [&](const auto& note) {
            return note->Type == NotificationTypes::VP_LOST && note->OwnerName == person_->Name &&
                   note->Description == place;
        });
        if (!isTaken) gone[tile.ownerPlayer ? tile.ownerPlayer->Country.text() : "nobody"] << tile.CityName;
    }
    // One surprise for each taker. Of 6 towns lost out of 20 it says "6 of 20 towns" and names the
    // first four, but the search for a message uses the names of all six.
    for (const auto& [taker, towns] : gone) {
        Note({.what = QString("%1 of %2 towns go to %3: %4")
                          .arg(towns.size())
                          .arg(towns_.size())
                          .arg(taker, towns.mid(0, 4).join(", ")),
              .isTold = IsTold(towns + WordsFor(taker) + WordsFor(person_->Country.text())),
              .takesTowns = true});
    }
}

void StandIn::LookForIdleArms() {
    for (const auto& unit : person_->ListOfUnits) {
        // Units without a place on the board have no neighbours to attack.
        if (!unit->unitGO || !unit->unitGO->tileGO) continue;
        for (const Tile* next : unit->unitGO->tileGO->tile->neighbours) {
            const UnitGO* const enemy = next->tileGO->groundUnitGO;
            // The reason is compared as text, so it must match what AskAttack gives to the letter.
            // The first such enemy ends the search: one note for each comparison is enough,
            // however many units stand idle.
            if (!enemy || QString(AskAttack(*unit->unitGO, *enemy).reason) != "txt-battle neutral") continue;
            return Note({"may not attack " + enemy->unit->OwnerName.text()});
        }
    }
}

bool StandIn::IsTold(const QStringList& names) const {
    return std::ranges::any_of(WarOfHis().unreadMessages, [&](const auto& news) {
        const QString text = QStringList{news->country, news->text, news->other}.join(' ');
        // Every text contains the empty one, so a town or nation without a name would make any
        // message count. Capitals matter in the search.
        return std::ranges::any_of(
            names, [&](const QString& name) { return !name.isEmpty() && text.contains(name); });
    });
}

// Puts round and date before the text. They are those of the comparison, so during the battle a
// change bears the date of his next turn, even if it came earlier.
void StandIn::Note(Surprise surprise) {
    const Map& map = *WarOfHis().map;
    surprise.what = QString("round %1, %2: %3").arg(map.turnCount).arg(map.Date.toIsoText(), surprise.what);
    surprises_.push_back(surprise);
}
