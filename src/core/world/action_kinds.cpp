/*
 * Keeps one table of event action types, from which both the translated names and the check for
 * completeness are drawn. KindOfAction finds the row for a type, and TranslateEventAction passes
 * its key to the translator. IsActionSetup takes the row's needed parts, goes through them bit by
 * bit and has each one tested against the action's own fields. Optional parts are listed in the
 * table but are never tested here.
 */
#include "core/world/action_kinds.h"

#include "core/persistence/game_data.h"
#include "i18n/translate.h"

static const std::vector<ActionKind>& ActionKinds() {
    using enum ActionPart;
    // Each row holds the type, the text key, the needed parts and the optional parts, with {} for
    // no parts. NONE has to stay first, since KindOfAction falls back to the front row; the order
    // of the others doesn't affect the lookup.
    static const std::vector<ActionKind> kinds{
        {ActionTypes::NONE, "eventaction-no action", {}, Player},
        {ActionTypes::ADD_MONEY, "eventaction-add money", Player, Amount},
        {ActionTypes::ADD_HQ_POINTS, "eventaction-add hq points", Player, HQPoints},
        {ActionTypes::CAPITULATION, "eventaction-capitulation", Player, {}},
        {ActionTypes::SPAWN_UNIT, "eventaction-spawn unit", Unit, Player | Place},
        {ActionTypes::MAKE_PEACE, "eventaction-make peace", Player | OtherPlayer, {}},
        {ActionTypes::MAKE_ALLIANCE, "eventaction-make alliance", Player | OtherPlayer, {}},
        {ActionTypes::FACTION_CHANGE, "eventaction-faction change", Faction, Player},
        {ActionTypes::DECLARE_WAR, "eventaction-declare war", Player | OtherPlayer, {}},
        {ActionTypes::ADD_UNIT_RESERVE, "eventaction-add unit reserve", Unit, Player},
        {ActionTypes::CHANGE_VP_OWNERSHIP, "eventaction-change vp owner", Player, Place | OriginalOwner},
        {ActionTypes::SHOW_MESSAGE, "eventaction-show message", {}, Player | Message},
        {ActionTypes::MAKE_PEACE_FACTION, "eventaction-faction peace", Faction, Player},
        {ActionTypes::DESTROY_TILE, "eventaction-destroy tile", {}, Place},
        {ActionTypes::COUNTRY_CHANGE, "eventaction-country change", NewCountry, Player},
        {ActionTypes::RESET_INCOME, "eventaction-reset income", {}, Player},
        {ActionTypes::SET_FIXED_INCOME, "eventaction-set fixed income", {}, Player | Amount},
        {ActionTypes::SET_FIXED_INCOME_PERCENT, "eventaction-multiply fixed income", {}, Player | Amount},
        {ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT,
         "eventaction-set fixed income from base income",
         {},
         Player | Amount},
        {ActionTypes::ADD_FIXED_INCOME, "eventaction-add fixed income", {}, Player | Amount},
        {ActionTypes::SET_TILE, "eventaction-update tile", Terrain, Place},
        {ActionTypes::ADD_VP, "eventaction-add vp", Player, Place},
        // Without a player the action would never happen.
        {ActionTypes::REMOVE_VP, "eventaction-remove vp", Player, Place},
        {ActionTypes::SET_TILE_NAME, "eventaction-set tile name", CityName, Place},
        {ActionTypes::ADD_PLAYER, "eventaction-add player", CountryList | PlayerIndex | Faction, Ideology},
        {ActionTypes::REMOVE_PLAYER, "eventaction-remove player", Player, {}},
    };
    return kinds;
}

// The reference points into a table that is built once and never changed, so callers may keep it.
const ActionKind& KindOfAction(ActionTypes type) {
    const auto& kinds = ActionKinds();
    const auto found =
        std::find_if(kinds.begin(), kinds.end(), [type](auto& kind) { return kind.type == type; });
    return found == kinds.end() ? kinds.front() : *found;
}

QString EventAction::TranslateEventAction(ActionTypes type) {
    // An unknown type is shown with the text of NONE, as the lookup falls back to that row.
    return Translate(KindOfAction(type).name);
}

namespace {

// Terrain can be missing in two ways: as an empty name or as the literal word "Null".
bool IsTerrain(Symbol name) {
    return !name.isEmpty() && name != "Null";
}

bool IsFilled(const EventAction& action, ActionPart part) {
    switch (part) {
        case ActionPart::Player:
            return !action.TargetPlayerName1.isEmpty();
        case ActionPart::OtherPlayer:
            return !action.TargetPlayerName2.isEmpty();
        case ActionPart::Faction:
            return !action.TargetFactionName.isEmpty();
        case ActionPart::NewCountry:
        // Both ways of giving a country store it in the same field, so one test serves them.
        case ActionPart::CountryList:
            return !action.TargetCountryName.isEmpty();
        case ActionPart::CityName:
            return !action.CityName.isEmpty();
        case ActionPart::Terrain:
            // A terrain is known by name and season together; either one alone doesn't fill the
            // part.
            return IsTerrain(action.TileName) && IsTerrain(action.TileSeason);
        case ActionPart::Unit:  // a template unit knows its owner
            // Without a template, the owner, the unit's name and its country must all be given.
            // SPAWN_UNIT therefore needs a player in this case, although its row lists Player as
            // optional.
            return action.Unit || (!action.TargetPlayerName1.isEmpty() && !action.UnitName.isEmpty() &&
                                   !action.UnitCountry.isEmpty());
        case ActionPart::PlayerIndex:
            // The index may equal the number of players: with 4 in the list, 4 passes and 5
            // doesn't.
            return action.PlayerIndex <= GameData::Instance().listOfPlayers.size();
        default:
            // Amount, HQPoints, Ideology, Message, Place and OriginalOwner end here. The table has
            // them only as optional, so moving one to the needed column would change nothing
            // without a case of its own.
            return true;  // any value will do
    }
}

}  // namespace

bool EventAction::IsActionSetup() const {
    // NONE needs no parts and would pass the loop below, so it is turned away first.
    if (Type == ActionTypes::NONE) return false;
    const ActionParts needed = KindOfAction(Type).needed;
    // Goes through the single bits up to the highest needed one. MAKE_PEACE needs 1 + 2 = 3, so
    // bits 1 and 2 are tested and 4 ends the loop. With nothing needed the value is 0 and the loop
    // never starts.
    for (int part = 1; part <= needed.toInt(); part <<= 1) {
        if (needed.testFlag(ActionPart(part)) && !IsFilled(*this, ActionPart(part))) return false;
    }
    return true;
}
