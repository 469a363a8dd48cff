// The diplomacy panel, the picking of towns and the slips of news, in Europe as Germany.
#include "battle/diplomacy/diplomacy.h"

#include "battle/diplomacy/treaties.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/host.h"
#include "host/scenes.h"
#include "ports/hex_transfers.h"
#include "shot.h"
#include "ui/battle/nations/diplomacy.h"
#include "ui/battle/nations/owned_towns.h"
#include "ui/battle/news/notification_manager.h"

namespace {

// Stages pictures of how nations deal with each other: the diplomacy panel, towns picked on the
// map, and slips of news. Each Show function does its work inside the callback of ShowEurope,
// because the players, towns and panels it uses belong to that battle. There it changes the data
// first, lets time pass, and returns what take returns. Find looks a nation up by its country, and
// its callers use the result at once, so Slovakia, Italy and the Soviet Union have to take part in
// the scenario.
Player* Find(const QString& country) {
    return GameData::Instance().TryFindPlayerByCountry(country);
}

int ShowDiplomacy(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    return ShowEurope(window, [&] {
        DiplomacyGO& panel = *DiplomacyGO::instance;
        panel.ManageDiplomacyPanel();
        const auto& players = GameData::Instance().listOfPlayers;
        for (size_t i = 0; i < players.size(); ++i) {
            // Choose wants the place in the list of players, not the player. If no country fits,
            // the panel keeps its own choice.
            if (players[i]->Country == words.value(0)) panel.Choose(int(i));
        }
        Host::RunFor(0.2);
        return take();
    });
}

int ShowTowns(GameWindow& window, const QStringList&, const std::function<int()>& take) {
    return ShowEurope(window, [&] {
        Player& player = *Turn::now().currPlayer;
        Player& slovakia = *Find("Slovakia");
        // Brings Slovakia into the player's faction before any town is picked, so that its towns
        // are those of an ally.
        ChangeFaction(slovakia, player.Faction, true);
        TilesManagerGO::instance->EnableTilesManagerPanel();
        // Both count the towns met so far, not the picked ones, and go on rising once enough are
        // picked.
        int ofAlly = 0, own = 0;
        for (Tile* hex : Towns::now().victoryPoints) {
            const Player* owner = hex->ownerPlayer;
            // The counter rises only for the player's own towns, as && stops before it otherwise.
            // It is compared before it rises: 0, 1 and 2 pass, so three are picked.
            if (owner == &player && own++ < 3) {
                // It has risen by now, so 2 means the second town. That one gets a foreign first
                // owner before it is picked, so that the picture has a town taken from somebody
                // else.
                if (own == 2) hex->OriginalCountryOwner = "Poland";
                HexTransfers::Pick(*hex->tileGO);
            }
            // In the same way, the first two towns of the ally.
            if (owner == &slovakia && ofAlly++ < 2) HexTransfers::Pick(*hex->tileGO);
        }
        Host::RunFor(1);
        return take();
    });
}

int ShowNews(GameWindow& window, const QStringList&, const std::function<int()>& take) {
    return ShowEurope(window, [&] {
        using T = NotificationTypes;
        // Notifications name their owner and sender by the player's Name, while Find searches by
        // Country.
        const Symbol owner = Turn::now().currPlayer->Name, italy = Find("Italy")->Name;
        // Lends its position to the slip about won territory; the player must have had a town when
        // the turn began.
        const TileGO& town = *Turn::now().townsAtStart.front()->tileGO;
        // Fields that aren't named keep their defaults. Several names in one description are
        // separated by semicolons: the reinforcements hold eight, one of them twice.
        const Notification news[] = {
            {.Type = T::UNIT_UNDER_ATTACK,
             .Description = "12. Infanterie-Division;Krakowska Brygada Kawalerii"},
            {.Type = T::UNIT_SHOT_DOWN, .Description = "Stuka Ju 87 B", .IsImportant = true},
            {.Type = T::RESEARCH_COMPLETE, .Description = "Panzer IV D", .IsImportant = true},
            {.Type = T::MONEY_TRANSFER, .SenderName = italy, .Amount = 250, .IsImportant = true},
            {.Type = T::ALLIANCE_INVITATION, .SenderName = Find("Soviet Union")->Name, .IsImportant = true},
            {.Type = T::UNIT_REACHED_DESTINATION, .Description = "3. Panzer-Division"},
            {.Type = T::REINFORCEMENTS_PLAYER,
             .Description = "Heavy infantry;Heavy infantry;Mountain infantry;Motorcycle battalion;"
                            "Supply depot;Stuka Ju 87 B;Panzer IV D;Panzer III Ausf. G"},
            {.Type = T::TERRITORY_GAIN,
             .PosX = float(town.position().x()),
             .PosY = float(town.position().y()),
             .IsImportant = true},
            {.Type = T::UNIT_CANNOT_FIND_PATH,
             .Description = WriteWords({{KeptWord::Unit, "Heavy infantry"}}),
             .IsImportant = true,
             .Reason = WriteWords({"tutorial.task.loadShip"})},
        };
        // Copies each one, since the table is const and the owner still has to be filled in.
        for (Notification one : news) {
            one.OwnerName = owner;
            one.HasBeenShown = true;  // as when a turn begins
            Notification::Add(one);
        }
        // One frame in which no time passes, so that the manager can make slips of the new
        // notifications before they are looked up.
        Host::Frame(0);
        auto& slips = Scenes::Root().Find<NotificationManager>()->notifications;
        slips[slips.size() - 1].description_text.Click();  // a ring shows its place
        // Gives the ring time to appear before the picture is taken.
        Host::RunFor(0.4);
        return take();
    });
}

// The first text is the word typed after "shot", the second is what the list of subjects prints
// beside it.
const ShotSubject diplomacy("diplomacy", "[COUNTRY to choose]: how the nations of Europe stand to each other",
                            ShowDiplomacy);
const ShotSubject towns("towns", "towns picked on the map, to be given away, asked for or annexed",
                        ShowTowns);
// The one that waits is the invitation to an alliance.
const ShotSubject notifications("notifications", "news for the player, one of them waits for an answer",
                                ShowNews);

}  // namespace
