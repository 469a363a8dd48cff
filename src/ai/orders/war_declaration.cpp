/*
 * Declares war on the holder of a hex when a unit wants to go there and the nation's plans agree.
 * A target that is still in the default faction first joins the one that ChooseFactionAgainst
 * finds for it; then the war is entered, the peers are told and the new relations are shown. Those
 * steps keep this order, so the target enters the war with its new faction.
 */
#include "ai/orders/movement.h"
#include "ai/phases.h"
#include "ai/situation.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/turn/deed.h"
#include "board/tile_go.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "ports/sounds.h"

namespace {

bool IsGreatFaction(Symbol faction) {
    return faction == "Axis" || faction == "Allies" || faction == "Communists";
}

// A nation outside the factions looks for help against its attacker.
Symbol ChooseFactionAgainst(const Player& attacker, const Player& target) {
    // Returning the country's own name leaves the target on its own. That happens when it shares
    // the ideology of an attacker from a great faction, unless both are neutral.
    const Symbol ideology = target.Ideology;
    if (IsGreatFaction(attacker.Faction) && ideology == attacker.Ideology && ideology != "Neutral")
        return target.Country;
    if (attacker.Faction != "Communists" && ideology == "Communism") return "Communists";
    if (attacker.Faction == "Axis") return "Allies";
    if (attacker.Faction == "Allies" || ideology == "Fascism" || ideology == "National Socialism")
        return "Axis";
    if (ideology == "Democracy") return "Allies";
    // Communism gets this far only against an attacker in the Communists faction with another
    // ideology; other attackers were dealt with above.
    return ideology == "Communism" ? Symbol("Communists") : target.Country;
}

}  // namespace

void DeclareWarOnCountry(const Situation& situation, const Unit& unit, const TileGO& hex) {
    // The hex's owner comes first, and the owner of the terrain only stands in when there is none.
    // With neither, no war is declared.
    Player* const target = hex.tile->ownerPlayer ? hex.tile->ownerPlayer : hex.tile->terrainOwner;
    Player& player = *situation.player;
    if (!target || unit.FilterType == UnitFilters::Boat || unit.FilterType == UnitFilters::Building ||
        target->isAtWarWithCurrentPlayer || !ShouldWeAttackPlayer(situation, target->Country)) {
        return;
    }
    // Lives until the function returns, so it spans the news, the change of faction and the war.
    const Deed deed;
    Sounds::PlayUISound("Declare war");
    TellRelation(player, *target, "relationship-war declaration");
    if (target->Faction == Player::DEFAULT_FACTION)
        ChangeFactionWithNews(*target, ChooseFactionAgainst(player, *target));
    AddWarWith(player, *target, true);
    Peers::Tell(Calls::WarDeclaration{player.Name, target->Name});
    ShowNewRelations(false);
}
