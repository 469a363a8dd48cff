/*
 * Checks how a town changes hands by gift, sale and annexation, and what follows for money, units,
 * news and events. The fixture gives Germany two towns and makes Italy its ally with the turn and
 * 1000 in money. TransferTile gives a hex away for nothing, RequestTile buys it from a computer,
 * and AnnexTile turns one already held into the holder's own for good. Each answers whether it was
 * refused, and the checks then read the result from the hex, the players and the map.
 */
#include "battle/diplomacy/hex_transfers.h"

#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/shell.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

class HexTransfer : public testing::Test {
  protected:
    HexTransfer() {
        field.nation("Italy").nation("Germany").town("Berlin", 1, 1).town("Bonn", 2, 2);
        field.alliance("Germany", "Italy");
        field.at(1, 1).MoneyProductionPerTurn = 10;
        germany.IsComputer = true;
        italy.MoneyAmount = 1000;
        Turn::now().currPlayer = &italy;
    }
    TileGO& berlin() { return *field.at(1, 1).tileGO; }
    // Germany gives up when it has lost these towns.
    Event& surrender(std::vector<Coordinates> towns) {
        auto event = std::make_shared<Event>();
        event->CheckType = CheckTypes::VPS_LOSSES;
        event->VPsToBeLost = std::move(towns);
        for (const char* name : {"Germany", "Italy"}) {
            event->EventActions.push_back(std::make_shared<EventAction>());
            event->EventActions.back()->Type = ActionTypes::CAPITULATION;
            event->EventActions.back()->TargetPlayerName1 = name;
        }
        field.map().Events.push_back(event);
        return *event;
    }

    // The field has to be declared before the two players, as their references are taken from it.
    Battlefield field{4, 4};
    Player& germany = field.nation("Germany").player("Germany");
    Player& italy = field.nation("Italy").player("Italy");
};

}  // namespace

TEST_F(HexTransfer, TheLastMajorTownWinsAlsoByTreaty) {
    int ends = 0;
    PortInstallations ports;
    ports.Install(Shell::EndTheGame, [&](GameOutcomes) { ++ends; });
    italy.Faction = "Axis";
    germany.Faction = "Allies";
    // Berlin is the only primary objective, so its transfer leaves the other faction with none and
    // ends the game without a shot.
    field.at(1, 1).PrimaryObjective = true;
    EXPECT_FALSE(TransferTile(berlin(), italy).areRefused());
    EXPECT_GT(ends, 0);
}

TEST_F(HexTransfer, AGiftChangesTheHolderAndSendsStrangersHome) {
    // The two units stand on the same hex: the foreign infantry has to leave it, the plane of the
    // new owner may stay.
    Unit& guest = field.put("Spain", Kinds::Infantry(), 1, 1);
    Unit& plane = field.put("Italy", Kinds::Plane(), 1, 1);
    Event& lastTown = surrender({{1, 1}});
    Event& oneOfTwo = surrender({{1, 1}, {2, 2}});
    field.at(1, 1).NumberOfTurnsSinceVPGotCaptured = 9;
    EXPECT_FALSE(TransferTile(berlin(), italy).areRefused());

    const Tile& tile = field.at(1, 1);
    EXPECT_TRUE(tile.ownerPlayer == &italy && tile.terrainOwner == &italy && tile.OwnerName == "Italy");
    // A gift changes who holds the hex, not whose it was at first. That takes a purchase or an
    // annexation.
    EXPECT_EQ(tile.OriginalCountryOwner, "Germany");
    EXPECT_EQ(tile.NumberOfTurnsSinceVPGotCaptured, 0);
    EXPECT_TRUE(guest.IsReserve && !tile.GroundUnit);
    EXPECT_FALSE(plane.IsReserve);
    // Of the two actions Italy's remains. Germany's goes because its only town on the list was
    // given away.
    EXPECT_EQ(lastTown.EventActions.size(), 1u) << "Germany gives up for no town that it gave away";
    // With Bonn still to be lost the event keeps both actions, and only Berlin is struck from its
    // list.
    EXPECT_EQ(oneOfTwo.EventActions.size(), 2u);
    EXPECT_EQ(oneOfTwo.VPsToBeLost.size(), 1u);
    const Notification& news = *field.map().Notifications.back();
    EXPECT_EQ(news.Type, NotificationTypes::VP_RECEIVED);
    EXPECT_EQ(news.Description, "1:1");
    EXPECT_EQ(news.SenderName, "Germany");
}

TEST_F(HexTransfer, AnAllySellsWhatTheComputerHolds) {
    // This hex costs 1000, so 999 is one short and the request fails.
    italy.MoneyAmount = 999;
    EXPECT_TRUE(RequestTile(berlin(), italy).areRefused());
    italy.MoneyAmount = 1000;
    germany.IsComputer = false;
    EXPECT_TRUE(RequestTile(berlin(), italy).areRefused()) << "a person is asked in person";
    germany.IsComputer = true;
    EXPECT_FALSE(RequestTile(berlin(), italy).areRefused());
    EXPECT_EQ(italy.MoneyAmount, 0);
    EXPECT_EQ(germany.MoneyAmount, 1000);
    // Unlike a gift, the sale also rewrites the original owner, so nothing is left to annex.
    EXPECT_EQ(field.at(1, 1).OriginalCountryOwner, "Italy");
}

TEST_F(HexTransfer, WhatWasTakenIsAnnexedOnce) {
    TransferTile(berlin(), italy);
    EXPECT_FALSE(AnnexTile(berlin(), italy).areRefused());
    // The second call finds Italy as the original owner already and takes no money: 1000 less 500
    // once leaves 500.
    AnnexTile(berlin(), italy);
    EXPECT_EQ(italy.MoneyAmount, 500);
    EXPECT_EQ(field.at(1, 1).OriginalCountryOwner, "Italy");
    // The news goes to the country that has lost its claim.
    EXPECT_EQ(field.map().Notifications.back()->OwnerName, "Germany");
}

TEST_F(HexTransfer, EnemiesAndStrangersKeepTheirTowns) {
    field.nation("Spain").nation("France");
    field.war("France", "Germany");
    EXPECT_TRUE(AskToManage(field.at(1, 1), field.player("Spain")).areRefused());
    // The refusal leaves Berlin with Germany, so the next line tests a gift from the same owner.
    EXPECT_TRUE(TransferTile(berlin(), field.player("France")).areRefused());
    EXPECT_FALSE(TransferTile(berlin(), field.player("Spain")).areRefused()) << "a gift asks for no treaty";
}
