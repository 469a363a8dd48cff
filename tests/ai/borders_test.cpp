#include "ai/borders.h"

#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(Borders, AreCountedBySides) {
    Battlefield field{4, 3};
    const auto of = [&](const char* name) -> Player& { return field.nation(name).player(name); };
    for (const std::shared_ptr<Tile>& tile : field.map().TilesTable) {
        tile->terrainOwner = &of(tile->PosX < 2 ? "Finland" : tile->PosY == 0 ? "Sweden" : "Norway");
    }
    const auto borders = GetBorders(of("Finland"), field.map(), true);
    ASSERT_EQ(borders.size(), 2u);
    EXPECT_EQ(borders[0].OtherPlayer, &of("Norway"));
    EXPECT_GE(borders[0].EdgeCount, borders[1].EdgeCount);
    EXPECT_EQ(borders[0].EdgeCount + borders[1].EdgeCount, 5);
    EXPECT_EQ(borders[0].Their.size(), 2u);
    EXPECT_EQ(GetBorders(of("Finland"), field.map(), false)[0].OtherPlayer, &of("Sweden"));
}

TEST(Borders, AreInDangerFromSomeNeighbours) {
    Battlefield field{4, 3};
    Player& finland = field.nation("Finland").player("Finland");
    Player& italy = field.nation("Italy").player("Italy");
    finland.Ideology = "Democracy";
    italy.Ideology = "Fascism";
    field.war("Italy", "France");
    EXPECT_EQ(GetDangerLevel(finland, italy), 2);
    Rules::now().historicalFocus = true;
    EXPECT_EQ(GetDangerLevel(finland, italy), 1);
    finland.Ideology = "National Socialism";
    EXPECT_EQ(GetDangerLevel(finland, italy), 2) << "natural allies";
}
