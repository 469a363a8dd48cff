#include "editor/map/events/action_forms.h"

#include <algorithm>

namespace {

constexpr ActionTypes kFirstNotOffered = ActionTypes::ADD_PLAYER;  // maps may hold them all the same

const std::vector<ActionForm> kForms = [] {
    using enum ActionControl;
    return std::vector<ActionForm>{
        {ActionTypes::NONE, Player, "eventphrase-no action"},
        {ActionTypes::ADD_MONEY, Player | Amount, "eventphrase-add money", 5},
        {ActionTypes::ADD_HQ_POINTS, Player | HQPoints, "eventphrase-add hq points"},
        {ActionTypes::CAPITULATION, Player, "eventphrase-capitulation"},
        {ActionTypes::SPAWN_UNIT, Player | Unit | Place, "eventphrase-spawn unit"},
        {ActionTypes::MAKE_PEACE, Player | OtherPlayer, "eventphrase-make peace"},
        {ActionTypes::MAKE_ALLIANCE, Player | OtherPlayer, "eventphrase-make alliance"},
        {ActionTypes::FACTION_CHANGE, Player | Faction, "eventphrase-faction change"},
        {ActionTypes::DECLARE_WAR, Player | OtherPlayer, "eventphrase-declare war"},
        {ActionTypes::ADD_UNIT_RESERVE, Player | Unit, "eventphrase-add unit reserve"},
        {ActionTypes::CHANGE_VP_OWNERSHIP, Player | Place | OriginalOwner, "eventphrase-change vp owner"},
        {ActionTypes::SHOW_MESSAGE, Player | Message, "eventphrase-show message"},
        {ActionTypes::MAKE_PEACE_FACTION, Player | Faction, "eventphrase-faction peace"},
        {ActionTypes::DESTROY_TILE, Place, "eventphrase-destroy tile"},
        {ActionTypes::COUNTRY_CHANGE, Player | NewCountry, "eventphrase-country change"},
        {ActionTypes::RESET_INCOME, Player, "eventphrase-reset income"},
        {ActionTypes::SET_FIXED_INCOME, Player | Amount, "eventphrase-set fixed income", 5},
        {ActionTypes::SET_FIXED_INCOME_PERCENT, Player | Amount, "eventphrase-multiply fixed income", 3},
        {ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, Player | Amount,
         "eventphrase-set fixed income from base income", 3},
        {ActionTypes::ADD_FIXED_INCOME, Player | Amount, "eventphrase-add fixed income", 5},
        {ActionTypes::SET_TILE, Terrain | Place, "eventphrase-update tile"},
        {ActionTypes::ADD_VP, Player | Place, "eventphrase-add vp"},
        // Without a player it would never happen.
        {ActionTypes::REMOVE_VP, Player | Place, "eventphrase-remove vp"},
        {ActionTypes::SET_TILE_NAME, CityName | Place, "eventphrase-set tile name"},
        {ActionTypes::ADD_PLAYER, CountryList | PlayerIndex | Faction | Ideology, "eventphrase-add player"},
        {ActionTypes::REMOVE_PLAYER, Player, "eventphrase-remove player"},
    };
}();

}  // namespace

const ActionForm& FormOf(ActionTypes type) {
    const auto found =
        std::find_if(kForms.begin(), kForms.end(), [type](auto& form) { return form.type == type; });
    return found == kForms.end() ? kForms.front() : *found;
}

std::vector<ActionTypes> OfferedActions() {
    std::vector<ActionTypes> offered;
    for (const ActionForm& form : kForms) {
        if (form.type < kFirstNotOffered) offered.push_back(form.type);
    }
    return offered;
}
