/*
 * Looks for what is wrong or odd in the scenario under edit and puts it into words. FindFlaw goes
 * from the nations to the events and stops at the first kind of trouble, while FindOddities
 * gathers the results of tests that don't depend on each other. An event is judged in two steps:
 * IsEventReady first, then IsIdle, which checks its trigger and its actions against the map, the
 * nations and the known countries. WillHappen needs both, NameUnfinishedEvents asks only for the
 * first.
 */
#include "editor/map/players/readiness.h"

#include "battle/events/event_run.h"
#include "core/persistence/game_data.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/action_kinds.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/players/nation_list.h"
#include "host/controls/markup.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <QSet>

#include <algorithm>
#include <functional>

namespace {

// Blanks alone count as missing, and so does the word "None".
bool IsMissing(Symbol word) {
    return word.text().trimmed().isEmpty() || word == "None";
}

QString TellHowToGiveTown() {
    return Translate("info-give town").replace("{0}", InQuotes(Translate("txt-normal vp")));
}

struct NationTest {
    bool (*fails)(const Player& nation);
    const char* text;
    QString (*remedy)() = nullptr;  // where a newcomer wouldn't know what to do
};
// Each test is put to all nations before the next one.
constexpr NationTest kNationTests[] = {
    {[](const Player& nation) { return IsMissing(nation.Country); }, "error-player without country"},
    {[](const Player& nation) { return IsMissing(nation.Faction); }, "error-player without faction"},
    {[](const Player& nation) { return !GameData::Instance().map->IsPlayerOnTheMap(&nation); },
     "error-player missing vp", TellHowToGiveTown},
};

bool HasAction(const std::function<bool(const EventAction&)>& test) {
    return std::ranges::any_of(GameData::Instance().map->Events, [&](const auto& event) {
        return std::ranges::any_of(event->EventActions, [&](const auto& action) { return test(*action); });
    });
}

// A town of the map, or one that an event makes.
bool IsTown(int32_t column, int32_t row) {
    // Null for a place off the map, which then is no town, even if an event would make one there.
    const Tile* const tile = GameData::Instance().map->FindTile(column, row);
    if (tile && tile->IsVictoryPoint) return true;
    return tile && HasAction([&](const EventAction& action) {
               return action.Type == ActionTypes::ADD_VP && action.PosX == column && action.PosY == row;
           });
}

bool IsTriggerIdle(const Event& event) {
    const auto isNoTown = [](Coordinates place) { return !IsTown(place.posX, place.posY); };
    switch (event.CheckType) {
        case CheckTypes::VP_LOSS:
            return isNoTown({event.CheckTileCoordinateX, event.CheckTileCoordinateY});
        case CheckTypes::VPS_LOSSES:
        case CheckTypes::VPS_LOSSES_ONE_OF:
            // One place without a town is enough, also where the loss of a single town would set
            // the event off. An empty list passes here.
            return std::ranges::any_of(event.VPsToBeLost, isNoTown);
        case CheckTypes::UNIT_DESTROYED:
            return !FindUnit(event.CheckUnitID);  // units that an event brings get new numbers
        case CheckTypes::WAR_DECLARATION:
        case CheckTypes::ALLIANCE_MADE:
            // A nation can't declare war on itself or ally with itself. Two blank names are equal
            // as well and count as idle.
            return event.Player1Check == event.Player2Check;
        default:
            return false;
    }
}

// A ship that an event brings to a hex of land, be it a harbour, never appears.
bool IsShipOnLand(const EventAction& action) {
    const Tile* const tile = GameData::Instance().map->FindTile(action.PosX, action.PosY);
    // An action without a unit of its own names a class, which is looked up with its country. If
    // none is found, the ship test fails and the action isn't reported here.
    const Unit* const unit =
        action.Unit ? action.Unit.get() : Utils::FindUnitClass(action.UnitName, action.UnitCountry);
    return action.Type == ActionTypes::SPAWN_UNIT && tile && tile->enumType != TileTypes::SEA && unit &&
           unit->Type == UnitTypes::Boat;
}

bool IsActionIdle(const EventAction& action) {
    // The parts tell which fields this type of action uses. Only those are tested, so leftovers in
    // the other fields do no harm.
    const ActionParts parts = KindOfAction(action.Type).parts();
    const auto isNobody = [](Symbol name) { return !GameData::Instance().TryFindPlayerByName(name); };
    // A country of a mod that is off isn't in the database and so counts as unknown too.
    const auto isUnknown = [](Symbol country) {
        const auto countries = Database::Countries();
        return IsMissing(country) || std::ranges::find(countries, country) == countries.end();
    };
    const bool isMessage = action.Type == ActionTypes::SHOW_MESSAGE;  // for everybody if it names nobody
    // Only towns that change hands or vanish must exist; ADD_VP makes its own and is left out.
    const bool needsTown =
        action.Type == ActionTypes::CHANGE_VP_OWNERSHIP || action.Type == ActionTypes::REMOVE_VP;
    return (isMessage && action.MessageText.trimmed().isEmpty()) ||
           (needsTown && !IsTown(action.PosX, action.PosY)) || IsShipOnLand(action) ||
           (parts.testFlag(ActionPart::Player) && !isMessage && isNobody(action.TargetPlayerName1)) ||
           (parts.testFlag(ActionPart::OtherPlayer) &&
            (isNobody(action.TargetPlayerName2) || action.TargetPlayerName1 == action.TargetPlayerName2)) ||
           (parts.testAnyFlags(ActionPart::NewCountry | ActionPart::CountryList) &&
            isUnknown(action.TargetCountryName));
}

// The event can be saved, but would never happen, or do nothing.
bool IsIdle(const Event& event) {
    return IsTriggerIdle(event) ||
           std::ranges::any_of(event.EventActions, [](const auto& action) { return IsActionIdle(*action); });
}

QStringList NameEvents(const std::function<bool(const Event&)>& test) {
    QStringList told;
    for (const std::shared_ptr<Event>& event : GameData::Instance().map->Events) {
        if (test(*event))
            told << InQuotes(EventPanelGO::NameWithLink(*event)) +
                        Translate("error-event not properly set up");
    }
    return told;
}

// The battles of an official campaign lie elsewhere.
QStringList NameMissingBattles(const Map& map) {
    QStringList told;
    if (!map.IsCampaign || map.IsOfficial) return told;
    for (const QString& name : {map.NextMap, map.NextMap2, map.NextMapDefeat, map.NextMap2Defeat}) {
        if (name.isEmpty() || Utils::FindNextCustomCampaignScenario(name)) continue;
        told << Translate("error-next scenario not found").replace("{0}", Markup::Escape(name));
    }
    // The same battle may follow in several cases, after victory and after defeat for example, but
    // is told once.
    told.removeDuplicates();
    return told;
}

// Some goals are only decided at a last turn, and a last turn alone decides nothing.
QStringList NameOddTurnLimit(const Map& map) {
    // 0 turns stand for no limit. Damage, bombed tiles and towns to hold need one. Units to be
    // killed don't, but they give a limit a purpose: 20 turns with only such units pass, 20 turns
    // without any goal are told.
    const bool hasLimit = map.NumberOfTurnsToWin != 0;
    const bool needsLimit = map.NumberOfDamageToWin > 0 || map.NumberOfTilesToBombToWin > 0 ||
                            !map.listOfVPThatNeedsToBeHeld.empty();
    if (needsLimit && !hasLimit)
        return {Captioned(Translate("txt-turn limit"), Translate("tooltip-turn limit option"))};
    if (hasLimit && !needsLimit && map.listOfUnitsThatNeedToBeKilled.empty())
        return {Translate("info-turn limit without goal")};
    return {};
}

// Whether all other nations are of one side.
bool IsLastEnemy(Symbol name) {
    // With A on side X and both B and C on side Y, the others of A form one side, so A is the last
    // enemy. For B they are X and Y, so the war would go on. Nations of the default faction don't
    // count as a side.
    QSet<QString> sides;
    for (const std::shared_ptr<Player>& nation : GameData::Instance().listOfPlayers) {
        if (nation->Name != name && nation->Faction != Player::DEFAULT_FACTION)
            sides << nation->Faction.text();
    }
    return sides.size() < 2;
}

// A nation that capitulates because it has lost a town leaves all its towns to the victor. If it does so on a
// certain day, there is no victor: its towns still have to be taken, and the war goes on.
QStringList NameFalseEnds(const Map& map) {
    QStringList told;
    for (const std::shared_ptr<Event>& event : map.Events) {
        const bool isEnd = std::ranges::any_of(event->EventActions, [](const auto& action) {
            return action->Type == ActionTypes::CAPITULATION && IsLastEnemy(action->TargetPlayerName1);
        });
        if (isEnd && IsTimed(*event))
            told << Translate("info-capitulation without victor")
                        .replace("{0}", InQuotes(EventPanelGO::NameWithLink(*event)));
    }
    return told;
}

QStringList NameMissingMods(const GameData& game) {
    // Differing mods are only worth a word if the scenario has nations that the game doesn't know;
    // otherwise they aren't even searched for.
    const auto mods = game.HasUnknownNations() ? game.FindModSignatureMismatches() : std::vector<QString>();
    if (mods.empty()) return {};
    return {Translate("error-mods content mismatch") + Markup::Escape(JoinNames({mods.begin(), mods.end()}))};
}

// The brush leaves towns where they are, also when it paints the sea.
QStringList NameLostTowns(const Map& map) {
    const TileCatalogue catalogue(TileCatalogue::LaterMod);
    QStringList told;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        // The kind of tile decides, not the town: what was painted under a town may be a kind that
        // can't be captured.
        if (!tile->IsVictoryPoint || catalogue.originalOf(*tile).Capturable) continue;
        const QString place = QString("%1 : %2, ").arg(tile->PosX).arg(tile->PosY) +
                              Markup::Escape(NameOfHex(tile->PosX, tile->PosY));
        told << Captioned(place, Translate("txt-not capturable"));
    }
    return told;
}

}  // namespace

bool WillHappen(const Event& event) {
    return event.IsEventReady(true) && !IsIdle(event);
}

// Returns an empty text if there is no flaw. A nation's flaw is told alone, the first one found;
// events are only looked at once the nations pass and one of them plays first, and then all bad
// ones are named together, one per line.
QString FindFlaw() {
    const auto& nations = GameData::Instance().listOfPlayers;
    for (const NationTest& test : kNationTests) {
        for (const std::shared_ptr<Player>& nation : nations) {
            if (!test.fails(*nation)) continue;
            const QString flaw = Nations::TitleOf(*nation) + Translate(test.text);
            return test.remedy ? flaw + '\n' + test.remedy() : flaw;
        }
    }
    // The member pointer serves as the test: the algorithm reads the flag through each shared
    // pointer.
    if (std::ranges::none_of(nations, &Player::IsPlayingFirst)) return Translate("error-no playing first");
    return NameEvents([](const Event& event) { return !WillHappen(event); }).join('\n');
}

// Leaves out events that are ready but idle; those are named by FindFlaw.
QStringList NameUnfinishedEvents() {
    return NameEvents([](const Event& event) { return !event.IsEventReady(true); });
}

// Unlike FindFlaw this doesn't stop at a find: each test adds its lines, and an empty list means
// that none had anything to tell.
QStringList FindOddities() {
    const GameData& game = GameData::Instance();
    const Map& map = *game.map;
    QStringList told = NameMissingMods(game);
    if (map.NumberOfDaysThatGoesByPerTurn == 0) told << Translate("info-date stands still");
    return told + NameLostTowns(map) + NameOddTurnLimit(map) + NameFalseEnds(map) + NameMissingBattles(map);
}
