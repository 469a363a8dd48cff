// Whatever a nation and its ally do with their money, together they never have more of it.
#include "battle/army.h"
#include "battle/nation/headquarters.h"
#include "battle/purchase/basket.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/counters.h"
#include "core/players/turn.h"
#include "support/drawn_field.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>
#include <random>

namespace {

// Two allied nations, with four tanks each in the catalogue, trade at random from a fixed seed.
// The orders work on the nations' own lists and purses and may be refused; worth() then tells
// whether anything was gained.
class Trade : public testing::Test, public OwnCatalogue {
  protected:
    Trade() {
        field.alliance("Finland", "Sweden");
        field.nation("Finland").town("Lahti", field.hex('C').PosX, field.hex('C').PosY);
        field.hex('C').Name = "City";
        for (const char* country : {"Finland", "Sweden"}) {
            int price = 50;
            for (const char* name : {"Armoured car", "Light tank", "Tank", "Heavy tank"}) {
                Unit kind = Kinds::Tank();
                // Doubled before it is stored: the prices are 100, 200, 400 and 800, and only the
                // tank at 400 has a progressive cost.
                kind.CustomCost = price *= 2;
                kind.ProductionYear = 1930;
                kind.ProductionMonth = 1;
                kind.EndUseYear = 1950;
                kind.ProgressiveCost = price == 400 ? 20 : 0;
                add(kind, (std::string(country) + name).c_str(), country);
            }
        }
        finland.MoneyAmount = sweden.MoneyAmount = 20'000;
        Turn::now().currPlayer = &finland;
    }

    // Money, and what has been paid for the army.
    int64_t worth() const {
        int64_t sum = 0;
        for (const Player* player : {&finland, &sweden}) {
            sum += player->MoneyAmount;
            for (const auto& unit : player->ListOfUnits) sum += unit->GetPricePaid();
        }
        return sum;
    }
    // Gives 0 to number - 1. The number must not be zero, so a list has to hold something before
    // one of its entries is drawn.
    int draw(size_t number) { return int(dice() % number); }
    Player& anyone() { return draw(2) ? finland : sweden; }
    // Gives null when the drawn nation has no units. The shared pointer keeps the unit alive for
    // the caller even after an order takes it out of its nation's list.
    std::shared_ptr<Unit> anyUnit() {
        const auto& units = anyone().ListOfUnits;
        return units.empty() ? nullptr : units[size_t(draw(units.size()))];
    }

    void buy() {
        Player& buyer = anyone();
        Basket basket;
        const Customer customer{buyer, &basket};
        const auto offers = FindOffers(customer, "FilterTank", draw(2) ? "Finland" : "Sweden");
        const auto& offer = *offers[size_t(draw(offers.size()))];
        if (const auto first = AddToBasket(customer, basket, offer); first && draw(2))
            DuplicateInBasket(customer, basket, *first);
        BuyBasket(customer, basket);
    }
    // Drops the drawn policy if the nation has it and adopts it otherwise, so an order may meet
    // other policies than the one before it. The 4 below has to match the length of the list.
    void changePolicy() {
        using enum Policies::Type;
        const Policies::Type types[] = {Armoured_focus, Efficient_modernization, ImportFocus, Army_training};
        Player& player = anyone();
        const Policies::Type type = types[draw(4)];
        if (player.HasPolicy(type)) return RemovePolicy(player, type);
        field.policy(player.Name.text().toUtf8().constData(), type);
    }
    void upgrade(const std::shared_ptr<Unit>& unit) {
        const Customer customer{*unit->OwnerPlayer, nullptr, unit.get()};
        const auto offers = FindOffers(customer, "FilterTank", draw(2) ? "Finland" : "Sweden");
        upgrades += UpgradeUnit(unit, *offers[size_t(draw(offers.size()))]);
    }
    void enterOrLeaveMap(const std::shared_ptr<Unit>& unit) {
        if (unit->unitGO) {
            // A new turn comes first, so the unit is asked to leave at the start of one; only
            // recalls that weren't refused are counted.
            unit->NextTurn();
            recalls += !Redeploy(*unit).isGiven();
        } else if (TileGO& hex = *field.at(draw(6), draw(3)).tileGO; !hex.groundUnitGO) {
            unit->IsReserve = false;
            PutCounterOn(hex, unit);
        }
    }
    void sell(const std::shared_ptr<Unit>& unit) {
        unit->unitGO ? DisbandUnit(*unit->unitGO) : void(DisbandReserve(unit));
    }

    DrawnField field{{"......", "..C...", "......"}};
    // The comma creates both nations before the first reference is taken. The next member relies
    // on that and must stay below this one.
    Player& finland = (field.nation("Finland").nation("Sweden"), field.player("Finland"));
    Player& sweden = field.player("Sweden");
    std::mt19937 dice{7};
    int upgrades = 0, recalls = 0;
};

}  // namespace

TEST_F(Trade, NobodyEarnsByBuyingAndSelling) {
    int64_t most = worth();
    for (int step = 0; step < 20'000; ++step) {
        const int order = draw(6);
        const std::shared_ptr<Unit> unit = anyUnit();
        if (order == 0 || !unit) {
            buy();
        } else if (order == 1) {
            changePolicy();
        } else if (order == 2) {
            upgrade(unit);
        } else if (order == 3) {
            enterOrLeaveMap(unit);
        } else if (order == 4) {
            TransferUnit(unit, unit->OwnerPlayer == &finland ? sweden : finland);
        } else {
            sell(unit);
        }
        // An order may lose money but not gain it. The bound is taken anew after each step, so an
        // earlier loss can't hide a later gain.
        ASSERT_LE(worth(), most) << "step " << step << ", order " << order;
        // The purses are refilled before the bound is read again, or the gift would count as a
        // gain in the next step.
        if (finland.MoneyAmount + sweden.MoneyAmount < 2'000)
            finland.MoneyAmount = sweden.MoneyAmount = 20'000;
        most = worth();
    }
    // Refused orders pass the check above without testing anything, so enough of them must have
    // gone through.
    EXPECT_GT(upgrades, 100);
    EXPECT_GT(recalls, 100);
}
