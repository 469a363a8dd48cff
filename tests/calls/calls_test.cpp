/*
 * Checks what one device tells the others about a game. Calls are filled with values, turned into
 * bytes and read back, and have to come out with the same types in the same order. A mark computed
 * from the form of the records has to differ as soon as they would be written differently. The
 * last tests change a nation through the game's own functions and listen on the Peers::RPC port,
 * to see that a change is told once for each nation it concerns, or not at all where a scope
 * silences it.
 */
#include "battle/diplomacy/treaties.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/purchase/purchase.h"
#include "calls/forms.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/stored_class.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "support/battlefield.h"
#include "support/sample_values.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

// The name of a type without what stands around it in a call: "Int32", "SyncActions".
QString NameOf(const ValueType& type) {
    // Both patterns are tied to the start of the name, so the plus sign in "Tile+Coordinates"
    // survives.
    static const QRegularExpression frame("^System\\.|^MultiplayerManager\\+");
    return QString::fromUtf8(StoredClass::of(type).name).remove(frame);
}

// Writes the types in the order of the values, parted by spaces, with lists in brackets: a unit
// and a list of coordinates give "Unit [Tile+Coordinates]". A call without values gives an empty
// text.
std::string TypesOf(const ArgumentList& list) {
    QStringList types;
    for (const Boxed& value : list) {
        const bool isList = value.type()->kind == ValueType::Kind::List;
        const QString name = NameOf(isList ? *value.type()->element : *value.type());
        types << (isList ? '[' + name + ']' : name);
    }
    return types.join(' ').toStdString();
}

void ExpectSame(const ArgumentList& a, const ArgumentList& b) {
    // A difference in length ends the function here, before the loop could index past the end of
    // the shorter list.
    ASSERT_EQ(a.size(), b.size());
    for (size_t i = 0; i < a.size(); ++i) EXPECT_TRUE(a[i].type()->equal(a[i].data(), b[i].data())) << i;
}

// Sends a call full of values as bytes and reads it as another device does.
template <typename Call>
void Travels(const char* name, const char* types) {
    SCOPED_TRACE(name);
    Call call;
    SampleValues samples;
    const auto fill = [&]<typename V>(V& value) {
        // An optional is left out of the call when it is empty, so it gets a value here to make it
        // travel. A SyncActions is left as the call sets it, because it says which change the call
        // stands for.
        if constexpr (std::is_same_v<V, std::optional<ActionTypes>>) {
            value = ActionTypes::ADD_VP;
        } else if constexpr (!std::is_same_v<V, Calls::SyncActions>) {
            samples.fillValue(value);
        }
    };
    // The values are references into the call, so filling them changes the call itself. The fold
    // goes from left to right.
    std::apply([&](auto&... values) { (fill(values), ...); }, call.values());
    const ArgumentList sent = Peers::ValuesOf(call);
    // A call without a kName is still sent and compared; its name then serves only for the trace.
    if constexpr (requires { Call::kName; }) {
        EXPECT_STREQ(Call::kName, name);
    }
    EXPECT_EQ(TypesOf(sent), types);
    // Going through bytes and back makes new objects, so what is compared below was really read
    // and isn't the sender's own.
    const ArgumentList received =
        Utils::ConvertByteArrayToObject(Utils::ConvertObjectToByteArray(sent)).to<ArgumentList>();
    ExpectSame(Peers::ValuesOf(Peers::Read<Call>(received)), sent);
}

}  // namespace

// The order of the types is the format itself: a reader takes the values by position, so moving a
// member of a call breaks its line here.
TEST(Calls, TravelWithTheirValuesInOrder) {
    Travels<Calls::SyncUnit>("RPC_SyncUnit", "Unit Boolean");
    Travels<Calls::SwapUnits>("RPC_SwapUnits", "Int32 String Int16 Int16 Int32 String Int16 Int16");
    Travels<Calls::MoveUnit>("RPC_MoveUnit", "Unit [Tile+Coordinates]");
    Travels<Calls::KillUnit>("RPC_KillUnit", "Int32 String Boolean Boolean");
    Travels<Calls::RedeployUnit>("RPC_RedeployUnit", "Unit");
    Travels<Calls::DespawnUnit>("RPC_DespawnUnit", "Int32 String");
    Travels<Calls::SpawnUnit>("RPC_SpawnUnit", "Int16 Int16 Unit");
    Travels<Calls::CaptureVP>("RPC_CaptureVP", "Unit Int16 Int16");
    Travels<Calls::EmbarkDisembark>("RPC_EmbarkDisembark", "Int32 String String");
    Travels<Calls::AttackUnit>("RPC_AttackUnit", "Unit Unit");
    Travels<Calls::TransferUnit>("RPC_TransferUnit", "Unit String");
    Travels<Calls::ShowDamage>("RPC_ShowDamage", "Int16 Int16 String");
    Travels<Calls::DisplayFuelLoss>("RPC_DisplayFuelLoss", "Int16 Int16 String");
    Travels<Calls::DisplayAmmoLoss>("RPC_DisplayAmmoLoss", "Int16 Int16 String");
    Travels<Calls::DisplayLevelUp>("RPC_DisplayLevelUp", "Int16 Int16 Byte");
    Travels<Calls::PlaySound>("RPC_PlaySound", "Int16 Int16 String String");

    Travels<Calls::EndTurn>("RPC_EndTurn", "");
    Travels<Calls::SyncTile>("RPC_SyncTile", "Tile+Coordinates Tile ActionTypes");
    Travels<Calls::SyncNotifications>("RPC_SyncNotifications", "[Notification]");
    Travels<Calls::SyncEvents>("RPC_SyncEvents", "[Event]");
    Travels<Calls::EventsRun>("RPC_EventsRun", "[Byte] Boolean Int32 Int32");
    Travels<Calls::AskForEvents>("RPC_AskForEvents", "Int32");
    Travels<Calls::ShowMessage>("RPC_ShowMessage", "String String");
    Travels<Calls::CloseMessage>("RPC_CloseMessage", "String String");
    Travels<Calls::SyncPlayer>("RPC_SyncPlayer", "Player");
    Travels<Calls::AddPlayer>("RPC_AddPlayer", "Player Byte");
    Travels<Calls::RemovePlayer>("RPC_RemovePlayer", "String");
    Travels<Calls::Surrender>("RPC_Surrender", "String");
    Travels<Calls::LaterSave>("RPC_LaterSave", "String Int32");
    Travels<Calls::CountryChange>("RPC_CountryChange", "String String");
    Travels<Calls::ShowRelationshipWindow>("RPC_ShowRelationshipWindow", "String String String");
    Travels<Calls::WarDeclaration>("RPC_WarDeclaration", "String String");
    Travels<Calls::AllianceMade>("RPC_AllianceMade", "String String");
    Travels<Calls::SignedPeace>("RPC_SignedPeace", "String String");

    // The calls below share one name. The nation comes first and the action second, and it is the
    // action that tells a reader which values follow.
    const char* change = "RPC_SyncPlayerData";
    Travels<Calls::AddUnit>(change, "String SyncActions Unit");
    Travels<Calls::PurchaseUnit>(change, "String SyncActions Unit Int32 Int32");
    Travels<Calls::ChangeDrawings>(change, "String SyncActions [LineData]");
    Travels<Calls::ChangeResearch>(change, "String SyncActions Player");
    Travels<Calls::ChangeFaction>(change, "String SyncActions String Boolean");
    Travels<Calls::AddPolicy>(change, "String SyncActions Policy");
    Travels<Calls::AddMoney>(change, "String SyncActions Int32");
    Travels<Calls::AddManpower>(change, "String SyncActions Int32 Boolean");
    Travels<Calls::SetAutoSupplies>(change, "String SyncActions Boolean");

    Travels<Calls::DisplayXPGain>("event 98", "String Int16 Int16");
    Travels<Calls::ComputerProgress>("event 95", "Single");
}

namespace {

// One record in some versions of the game.
template <int Version>
struct Sketch {
    int32_t x = 0, y = 0;
    int16_t small = 0;
    std::optional<int32_t> unsure;

    // Builds the version chosen by the template's number. Version 0 is the pattern; 1 to 5 swap
    // the order, drop y, make it a property, narrow it to 16 bits or make it optional. Version 6
    // only adds a member that isn't stored.
    static const RecordType& record() {
        const Member x = Field("x", &Sketch::x), y = Field("y", &Sketch::y);
        const std::vector<Member> versions[] = {
            {x, y},
            {y, x},
            {x},
            {x, Property("y", &Sketch::y)},
            {x, Field("y", &Sketch::small)},
            {x, Field("y", &Sketch::unsure)},
            {x, y, Unstored("small", &Sketch::small)},
        };
        // Each Version is a class of its own and so has its own static type, built on first use.
        // They all bear the name "Sketch", so only their members can make the marks differ.
        static const RecordType type = RecordType::of<Sketch>("Sketch", RecordType::Class, versions[Version]);
        return type;
    }
};

// The mark of a list of such records, as calls carry it.
template <int Version>
std::string MarkOf() {
    Forms forms;
    // Only the list is added, so the mark can tell the versions apart only if Forms follows the
    // list down to the record it holds.
    forms.Add(ValueTypeOf<std::vector<std::shared_ptr<Sketch<Version>>>>());
    return forms.mark().toStdString();
}

}  // namespace

TEST(Calls, ThatAreWrittenOtherwiseHaveAnotherMark) {
    // A set drops duplicates, so a size of six means that no two of these versions share a mark.
    const std::set<std::string> marks{MarkOf<0>(), MarkOf<1>(), MarkOf<2>(),
                                      MarkOf<3>(), MarkOf<4>(), MarkOf<5>()};
    EXPECT_EQ(marks.size(), 6u);
    EXPECT_EQ(MarkOf<6>(), MarkOf<0>()) << "nobody hears of what isn't stored";
}

TEST(Calls, ThatLackAValueOrHoldAnotherTypeAreNotRead) {
    // A declaration of war takes two names, and the second is missing.
    EXPECT_THROW(Peers::Read<Calls::WarDeclaration>({QString("Finland")}), StoredDataError);
    // The number of values is right here, but a number stands where a name is expected.
    EXPECT_THROW(Peers::Read<Calls::RemovePlayer>({1}), StoredDataError);
    const auto tile = std::make_shared<Tile>();
    // The reason at the end of SyncTile is optional, and reading is milder there: whether it is
    // missing or is the plain number 21, the call is read and its reason stays empty.
    const ArgumentList plain{tile->GetCoord(), tile}, odd{tile->GetCoord(), tile, 21};
    // An empty reason isn't sent as a blank but left out, so two values travel instead of three.
    EXPECT_EQ(Peers::ValuesOf(Calls::SyncTile{tile->GetCoord(), tile}).size(), 2u);
    for (const ArgumentList& list : {plain, odd}) EXPECT_FALSE(Peers::Read<Calls::SyncTile>(list).reason);
}

namespace {

using Actions = Calls::SyncActions;

// Records the values of the calls that go out. The nations are made with the members, before the
// constructor's body installs the listener, so setting them up leaves nothing in the list. A call
// by another name fails the test.
class NationCalls : public testing::Test {
  protected:
    NationCalls() {
        ports.Install(Peers::RPC, [this](const QString& name, const ArgumentList& values) {
            EXPECT_EQ(name, "RPC_SyncPlayerData");
            calls.push_back(values);
        });
    }

    Battlefield field{2, 2};
    Player& finland = field.nation("Finland").player("Finland");
    Player& sweden = field.nation("Sweden").player("Sweden");
    PortInstallations ports;
    std::vector<ArgumentList> calls;
};

}  // namespace

// What a change brings with it, peers do by themselves: it is one call.
TEST_F(NationCalls, TellEachChangeOnce) {
    Rules& rules = Rules::now();
    // The cases below touch manpower and policies, so these rules are switched on first.
    rules.manpower = rules.finiteManpower = rules.policies = true;
    const auto unit = std::make_shared<Unit>(Kinds::Tank());
    unit->Cost = unit->manpowerCost = 70;
    const auto line = std::make_shared<LineData>();
    const auto policy = std::make_shared<Policy>(), rival = std::make_shared<Policy>();
    policy->Type = Policies::Type::Strategic_Flexibility;
    // The purchase takes 70 manpower, which the bonus of 100 covers.
    finland.BonusManpower = 100;
    // The cases share one nation and run in this order: the unit that the first adds is removed by
    // the second, and the rival policy has to be added before it can be removed.
    const std::pair<Actions, std::function<void()>> cases[] = {
        {Actions::PLAYER_ADD_UNIT, [&] { AddUnit(finland, unit); }},
        {Actions::PLAYER_REMOVE_UNIT, [&] { RemoveUnit(finland, *unit); }},
        {Actions::PLAYER_PURCHASE_UNIT, [&] { PurchaseUnit(finland, unit); }},
        {Actions::PLAYER_DRAWINGS, [&] { AddLineData(finland, line); }},
        {Actions::PLAYER_RESEARCH, [&] { TakeUpResearch(finland, *unit); }},
        {Actions::PLAYER_FACTION_CHANGE, [&] { ChangeFaction(finland, "Neutral", true); }},
        {Actions::PLAYER_PURCHASE_POLICY, [&] { PurchasePolicy(finland, policy); }},
        {Actions::PLAYER_ADD_POLICY, [&] { AddPolicy(finland, rival); }},  // takes the place of the first
        {Actions::PLAYER_REMOVE_POLICY, [&] { RemovePolicy(finland, rival->Type); }},
        {Actions::PLAYER_ADD_MONEY, [&] { AddMoney(finland, 5); }},
        {Actions::PLAYER_REMOVE_MONEY, [&] { RemoveMoney(finland, 5); }},
        {Actions::PLAYER_ADD_MANPOWER, [&] { GrowManpower(finland, 5); }},
        {Actions::PLAYER_REMOVE_MANPOWER, [&] { RemoveManpower(finland, 5); }},
        {Actions::PLAYER_ADD_HQ_POINTS, [&] { AddHQPoints(finland, 5); }},
        {Actions::PLAYER_REMOVE_HQ_POINTS, [&] { RemoveHQPoints(finland, 5); }},
        {Actions::PLAYER_SET_FIXED_INCOME, [&] { SetFixedIncome(finland, 5); }},
    };
    for (const auto& [action, act] : cases) {
        SCOPED_TRACE(int(action));
        // Forgets the calls of the case before, so that the count below belongs to this change
        // alone.
        calls.clear();
        act();
        // More than one call means that a side effect was told as well, and peers would apply it
        // twice. With none, the test ends here, before calls[0] is read.
        ASSERT_EQ(calls.size(), 1u);
        EXPECT_EQ(calls[0][0].to<Symbol>(), "Finland");
        EXPECT_EQ(calls[0][1].to<Actions>(), action);
    }
}

TEST_F(NationCalls, ARelationTellsBothSides) {
    AddTruceWith(finland, sweden);
    ASSERT_EQ(calls.size(), 2u);
    // The second call is the one about Sweden. Its truces name Finland with 30, so the other side
    // learns of the truce from its own record.
    const auto call = Peers::Read<Calls::ChangeDiplomacy>(calls[1]);
    EXPECT_EQ(call.player, "Sweden");
    EXPECT_EQ(call.action, Actions::PLAYER_DIPLOMACY);
    EXPECT_EQ(call.value->Truces->value("Finland"), 30);
}

TEST_F(NationCalls, StayAwayWhereEachDeviceActsByItselfButForTheMasters) {
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        AddMoney(finland, 1);
        {
            // The inner scope overrides the outer one until its block ends; then the outer silence
            // holds again.
            const Peers::Scope scope(Peers::Doing::MasterDecides);
            AddMoney(finland, 2);
        }
        AddMoney(finland, 3);
    }
    AddMoney(finland, 4);
    ASSERT_EQ(calls.size(), 2u);
    // The amounts show which calls got out: 2 from the inner scope and 4 from after both, while 1
    // and 3 stayed on this device.
    EXPECT_EQ(Peers::Read<Calls::AddMoney>(calls[0]).value, 2);
    EXPECT_EQ(Peers::Read<Calls::AddMoney>(calls[1]).value, 4);
}
