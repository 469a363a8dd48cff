// A player who leafs through the store wants the next shelf at once.
#include "battle/purchase/offers.h"
#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "measurement.h"

namespace {

// Fills one shelf of the store with ships and refreshes their prices, timing each. The game is
// reduced to what is set here: one hex, a date and one nation whose turn it is. At the end the
// session and the game data are reset, for they are shared by the whole program.
const Measurement kStore("store", "offers and prices in the store", [](Report& report) {
    Rules::now().research = false;  // the store offers all units then
    GameData& game = GameData::Instance();
    game.ResetData();
    game.map = std::make_shared<Map>(1, 1);
    game.map->Date = Date(1943, 6, 1);
    Player nation("USA");
    nation.Country = "USA";
    Turn::now().currPlayer = &nation;
    Basket basket;
    const Customer customer{nation, &basket};
    // Found once outside the timing, so that the second measure counts RefreshOffer alone.
    const auto ships = FindOffers(customer, "FilterBoat", "USA");
    report.value("ships on one shelf", double(ships.size()), "");
    report.time("a shelf filled", 5, [&] { FindOffers(customer, "FilterBoat", "USA"); });
    report.time("its prices refreshed", 1, [&] {
        for (const auto& ship : ships) RefreshOffer(customer, *ship);
    });
    Session::reset();
    game.ResetData();
});

}  // namespace
