/*
 * Checks what a player's changes send to the other players through Peers::RPC. The fixture
 * installs a receiver that turns the arguments of a call into bytes and back before it keeps them,
 * so the tests see what survives the journey and not the sender's own objects. One test walks
 * through a table of changes that send one call each, the other looks at a truce, which sends two.
 * Both read a call in the same layout: the nation's name, then the action, then its values.
 */
#include "ports/peers.h"

#include "core/persistence/object_blob.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

using Actions = Peers::SyncActions;

// Hears the calls as the other players of a room read them.
class PlayerCalls : public testing::Test {
  protected:
    PlayerCalls() {
        Peers::RPC.install([this](const QString& name, const ArgumentList& arguments) {
            EXPECT_EQ(name, "RPC_SyncPlayerData");
            calls.push_back(Utils::ConvertByteArrayToObject(Utils::ConvertObjectToByteArray(arguments))
                                .to<ArgumentList>());
        });
    }
    // The receiver holds a pointer to this fixture, so an empty one takes its place before the
    // fixture is gone.
    ~PlayerCalls() override { Peers::RPC.install({}); }

    // Must stand before the two players, which are references into it.
    Battlefield field{2, 2};
    Player& finland = field.nation("Finland").player("Finland");
    Player& sweden = field.nation("Sweden").player("Sweden");
    std::vector<ArgumentList> calls;
};

}  // namespace

TEST_F(PlayerCalls, CarryNameActionAndValues) {
    PlayerSettings::Instance().FiniteManpower = true;
    const auto unit = std::make_shared<Unit>(Kinds::Tank());
    unit->Cost = 70;
    const auto line = std::make_shared<LineData>();
    const auto policy = std::make_shared<Policy>();
    finland.BonusManpower = 100;
    struct Case {
        Actions action;
        // Counts what follows the name and the action: a purchase with 3 values makes a call of
        // five arguments.
        size_t values;
        std::function<void()> act;
    };
    // The rows share one nation and run from top to bottom, so a removal finds what an earlier row
    // has added. Keep that order when adding a row.
    const Case cases[] = {
        {Actions::PLAYER_ADD_UNIT, 1, [&] { finland.AddUnit(unit, true); }},
        {Actions::PLAYER_REMOVE_UNIT, 1, [&] { finland.RemoveUnit(*unit, true); }},
        {Actions::PLAYER_PURCHASE_UNIT, 3, [&] { finland.PurchaseUnit(unit, true); }},
        {Actions::PLAYER_DRAWINGS, 1, [&] { finland.AddLineData(line, true); }},
        {Actions::PLAYER_RESEARCH, 1, [&] { finland.StartResearch(unit.get(), true); }},
        {Actions::PLAYER_FACTION_CHANGE, 2, [&] { finland.ChangeFaction("Axis", true, true); }},
        {Actions::PLAYER_PURCHASE_POLICY, 1, [&] { finland.PurchasePolicy(policy, true); }},
        {Actions::PLAYER_REMOVE_POLICY, 1, [&] { finland.RemovePolicy(policy.get(), true); }},
        {Actions::PLAYER_ADD_POLICY, 1, [&] { finland.AddPolicy(policy, true); }},
        {Actions::PLAYER_ADD_MONEY, 1, [&] { finland.AddMoney(5, true); }},
        {Actions::PLAYER_REMOVE_MONEY, 1, [&] { finland.RemoveMoney(5, true); }},
        {Actions::PLAYER_ADD_MANPOWER, 2, [&] { finland.AddManpower(5, true, true); }},
        {Actions::PLAYER_REMOVE_MANPOWER, 1, [&] { finland.RemoveManpower(5, true); }},
        {Actions::PLAYER_ADD_HQ_POINTS, 1, [&] { finland.AddHQPoints(5, true); }},
        {Actions::PLAYER_REMOVE_HQ_POINTS, 1, [&] { finland.RemoveHQpoints(5, true); }},
        {Actions::PLAYER_SET_FIXED_INCOME, 1, [&] { finland.SetFixedIncome(5, true); }},
    };
    for (const auto& [action, values, act] : cases) {
        SCOPED_TRACE(int(action));
        // Without this, calls[0] would still be the call of the first row.
        calls.clear();
        act();
        ASSERT_EQ(calls.size(), 1u);
        ASSERT_EQ(calls[0].size(), 2 + values);
        EXPECT_EQ(calls[0][0].to<Symbol>(), "Finland");
        EXPECT_EQ(calls[0][1].to<Actions>(), action);
    }
}

TEST_F(PlayerCalls, ARelationTellsBothSides) {
    finland.AddTruceWith(sweden, true);
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[1][0].to<Symbol>(), "Sweden");
    EXPECT_EQ(calls[1][1].to<Actions>(), Actions::PLAYER_DIPLOMACY);
    // The value is a whole player that has been through the bytes, so the truce of 30 with Finland
    // was already entered at Sweden when the call went out.
    EXPECT_EQ(calls[1][2].to<std::shared_ptr<Player>>()->Truces->value("Finland"), 30);
}
