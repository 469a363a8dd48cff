/*
 * Holds the table of phrases for event actions and answers two questions from it: how a given type
 * reads, and which types the author may choose. Both go through kForms, so its order is also the
 * order of the list on offer.
 */
#include "editor/map/events/action_forms.h"

#include <algorithm>

namespace {

// Older maps may hold such actions all the same.
constexpr ActionTypes kNotOffered[] = {ActionTypes::ADD_PLAYER, ActionTypes::REMOVE_PLAYER};

// NONE has to stay first, as FormOf falls back to the front entry. The number, where there is one,
// is amountLength in characters, a minus sign included: 5 leaves room for 99999 or -9999.
const std::vector<ActionForm> kForms{
    {ActionTypes::NONE, "eventphrase-no action"},
    {ActionTypes::ADD_MONEY, "eventphrase-add money", 5},
    {ActionTypes::ADD_HQ_POINTS, "eventphrase-add hq points"},
    {ActionTypes::CAPITULATION, "eventphrase-capitulation"},
    {ActionTypes::SPAWN_UNIT, "eventphrase-spawn unit"},
    {ActionTypes::MAKE_PEACE, "eventphrase-make peace"},
    {ActionTypes::MAKE_ALLIANCE, "eventphrase-make alliance"},
    {ActionTypes::FACTION_CHANGE, "eventphrase-faction change"},
    {ActionTypes::DECLARE_WAR, "eventphrase-declare war"},
    {ActionTypes::ADD_UNIT_RESERVE, "eventphrase-add unit reserve"},
    {ActionTypes::CHANGE_VP_OWNERSHIP, "eventphrase-change vp owner"},
    {ActionTypes::SHOW_MESSAGE, "eventphrase-show message"},
    {ActionTypes::MAKE_PEACE_FACTION, "eventphrase-faction peace"},
    {ActionTypes::DESTROY_TILE, "eventphrase-destroy tile"},
    {ActionTypes::COUNTRY_CHANGE, "eventphrase-country change"},
    {ActionTypes::RESET_INCOME, "eventphrase-reset income"},
    {ActionTypes::SET_FIXED_INCOME, "eventphrase-set fixed income", 5},
    {ActionTypes::SET_FIXED_INCOME_PERCENT, "eventphrase-multiply fixed income", 3},
    {ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, "eventphrase-set fixed income from base income",
     3},
    {ActionTypes::ADD_FIXED_INCOME, "eventphrase-add fixed income", 5},
    {ActionTypes::SET_TILE, "eventphrase-update tile"},
    {ActionTypes::ADD_VP, "eventphrase-add vp"},
    {ActionTypes::REMOVE_VP, "eventphrase-remove vp"},
    {ActionTypes::SET_TILE_NAME, "eventphrase-set tile name"},
    {ActionTypes::ADD_PLAYER, "eventphrase-add player"},
    {ActionTypes::REMOVE_PLAYER, "eventphrase-remove player"},
};

}  // namespace

const ActionForm& FormOf(ActionTypes type) {
    const auto found =
        std::find_if(kForms.begin(), kForms.end(), [type](auto& form) { return form.type == type; });
    // A type without an entry reads as no action instead of failing. The reference stays valid
    // because kForms is never changed.
    return found == kForms.end() ? kForms.front() : *found;
}

std::vector<ActionTypes> OfferedActions() {
    std::vector<ActionTypes> offered;
    for (const ActionForm& form : kForms) {
        // The types left out here keep their entries in kForms, so FormOf can still describe them
        // when a map holds them.
        if (std::ranges::find(kNotOffered, form.type) == std::end(kNotOffered)) offered.push_back(form.type);
    }
    return offered;
}
