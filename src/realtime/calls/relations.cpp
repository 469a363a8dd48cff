// News of relations. The relations themselves come as changes of nations.
#include "battle/diplomacy/treaties.h"
#include "battle/events/unread_messages.h"
#include "battle/turn/map_refresh.h"
#include "core/world/scenario_events.h"
#include "ports/sounds.h"
#include "realtime/calls/places.h"

namespace {

// Serves any call that has the fields player and other. Both nations must be found, or there is
// neither sound nor news.
template <typename News>
void Tell(const News& news, const char* sound, const char* text) {
    const Player* player = GameData::Instance().TryFindPlayerByName(news.player);
    const Player* other = GameData::Instance().TryFindPlayerByName(news.other);
    if (!player || !other) return;
    Sounds::PlayUISound(sound);
    TellNews(player->FamiliarName(), other->FamiliarName(), text, {});
    DiplomacyChanged(false);
}

// The names of the countries come in the call itself, so the news is told without looking up
// either nation.
const ReceivedCall<Calls::ShowRelationshipWindow> kWindow([](Calls::ShowRelationshipWindow& call) {
    TellNews(call.country, call.otherCountry, call.text, {});
    DiplomacyChanged(false);
});
const ReceivedCall<Calls::WarDeclaration> kWar([](Calls::WarDeclaration& call) {
    const Player* player = GameData::Instance().TryFindPlayerByName(call.player);
    const Player* other = GameData::Instance().TryFindPlayerByName(call.other);
    // The events of treaties run before the news is told. Tell looks both nations up by name
    // again, so it doesn't rely on these pointers after the events have run. If either nation is
    // missing, both steps are skipped.
    if (player && other) RunTreatyEvents(CheckTypes::WAR_DECLARATION, *player, *other);
    Tell(call, "Declare war", "relationship-war declaration");
});
const ReceivedCall<Calls::AllianceMade> kAlliance([](Calls::AllianceMade& call) {
    Tell(call, "Sign peace", "relationship-new alliance");
});
const ReceivedCall<Calls::SignedPeace> kPeace([](Calls::SignedPeace& call) {
    Tell(call, "Sign peace", "relationship-made peace");
});

}  // namespace
