// What the editor says of an action must happen: alone, on the second device of a room, and once more after a
// save.
#include "battle/events/unread_messages.h"
#include "battle/moves/capture.h"
#include "core/content/shipped_files.h"
#include "core/world/tile_words.h"
#include "editor/map/events/action_forms.h"
#include "editor/map/events/describe_event.h"
#include "host/controls/markup.h"
#include "support/host.h"
#include "support/two_devices.h"
#include "support/world.h"

#include <set>

namespace {

// Call this just for a nation that is still in the game. After REMOVE_PLAYER the lookup of Norway
// gives null, which is why that row's check asks TryFindPlayerByName itself.
Player& Nation(const char* name) {
    return *GameData::Instance().TryFindPlayerByName(name);
}
Player& Norway() {
    return Nation("Norway");
}
Player& Denmark() {
    return Nation("Denmark");  // as rich as Norway
}
// Goes by the present CityName, so it suits towns that no event has renamed. An unknown name
// throws and ends the test instead of letting a check run on a wrong tile.
Tile& Town(const char* name) {
    for (const auto& tile : GameData::Instance().map->TilesTable) {
        if (tile->CityName == name) return *tile;
    }
    throw std::out_of_range(name);
}
// Found by place and not by name, because SET_TILE_NAME turns Oslo into Christiania and the check
// must still reach the same tile. Write puts the town at 8 : 4, so the two must change together.
Tile& Oslo() {
    return *GameData::Instance().map->FindTile(8, 4);
}
Tile& Meadow() {
    return *GameData::Instance().map->FindTile(4, 2);
}

// With the money that its next income brings.
int Funds(const Player& player) {
    return player.MoneyAmount + player.EventMoneyToProcess;
}
// Owners are compared by pointer, so a tile counts only if ownerPlayer is the very object passed
// in. If none matched, the sum would be 0 and half of it would equal a fixed income of 0, so the
// row that uses this also asks for a yield above 0.
int Yield(const Player& player) {
    int sum = 0;
    for (const auto& tile : GameData::Instance().map->TilesTable)
        sum += tile->ownerPlayer == &player ? tile->MoneyProductionPerTurn : 0;
    return sum;
}
// Norway starts with nothing but its Guards, so another unit must have come from the event. The
// flag tells SPAWN_UNIT from ADD_UNIT_RESERVE, whose rows fill in the action with the same
// Recruit.
bool HasRecruit(bool inReserve) {
    return std::ranges::any_of(Norway().ListOfUnits, [=](const auto& unit) {
        return unit->Name != "Guards" && unit->IsReserve == inReserve && unit->Country == "Norway";
    });
}

// The relation is a pointer to a member, so one helper serves sets of wars and of allies alike.
// Both nations get an entry, since the checks ask from both sides. Both optionals must already
// hold a set, which Write ensures with emplace.
void Meet(Player& one, Player& other, std::optional<OrderedSet<Symbol>> Player::*relation) {
    (one.*relation)->insert(other.Name);
    (other.*relation)->insert(one.Name);
}
void LetThemFight() {
    Meet(Norway(), Denmark(), &Player::PlayersAtWar);
}

// One row per kind of action. Write runs prepare, then write, and gives the text that must equal
// the sentence; the test then asks isKept three times. The functions capture nothing and look
// everything up through GameData::Instance(), so they see whichever game is current at that
// moment.
struct Promise {
    ActionTypes type;
    const char* sentence;
    void (*write)(EventAction& action);  // for Norway, with Denmark, in Oslo unless the action says otherwise
    bool (*isKept)();
    // Does nothing unless a row needs a special start, such as a war that can be ended. It runs
    // before the game is saved, so what it changes is in the file that the devices open.
    void (*prepare)() = [] {};
};

void PutOnMeadow(EventAction& action) {
    action.PosX = 4;
    action.PosY = 2;
}
void Recruit(EventAction& action) {
    PutOnMeadow(action);
    action.UnitName = "Garrison";
    action.UnitCountry = "Norway";
}

using enum ActionTypes;
// An action that the editor offers but that has no row here fails the first test. Amounts are
// measured against Denmark or against the 40 of fixed income that Write hands out, so a change to
// that small world can break rows.
const Promise kPromises[] = {
    {ADD_MONEY, "Norway gets 500 funds", [](auto& action) { action.MoneyAmount = 500; },
     [] { return Funds(Norway()) == Funds(Denmark()) + 500; }},
    {ADD_HQ_POINTS, "Norway gets 7 HQ points", [](auto& action) { action.HQPointsAmount = 7; },
     [] { return Norway().HighCommandPoints == Denmark().HighCommandPoints + 7; }},
    {CAPITULATION, "Norway capitulates", [](auto&) {},
     [] { return Norway().Country == "Neutral" && Norway().ListOfUnits.empty(); }},
    {SPAWN_UNIT, "Norway gets Garrison at tile 4 : 2", Recruit,
     [] { return Meadow().GroundUnit && Meadow().GroundUnit->OwnerName == "Norway" && HasRecruit(false); }},
    {MAKE_PEACE, "Norway and Denmark make peace", [](auto&) {},
     [] { return !Norway().IsAtWarWith(&Denmark()) && !Denmark().IsAtWarWith(&Norway()); }, LetThemFight},
    {MAKE_ALLIANCE, "Norway and Denmark become allies", [](auto&) {},
     [] { return Norway().IsAlliedWith(&Denmark()) && Denmark().IsAlliedWith(&Norway()); }},
    {FACTION_CHANGE, "Norway joins the faction Axis", [](auto& action) { action.TargetFactionName = "Axis"; },
     [] { return Norway().Faction == "Axis" && Norway().IsAlliedWith(&Denmark()); },
     [] { Denmark().Faction = "Axis"; }},
    {DECLARE_WAR, "Norway declares war on Denmark", [](auto&) {},
     [] {
         // The row's prepare gives both nations the same DEFAULT_FACTION, so the two different
         // factions expected here can only have come about afterwards.
         return Norway().IsAtWarWith(&Denmark()) && Denmark().IsAtWarWith(&Norway()) &&
                Norway().Faction == "Norway" && Denmark().Faction == "Allies";
     },
     [] {
         // Computers of no faction never attack.
         Norway().Faction = Denmark().Faction = Player::DEFAULT_FACTION;
         Denmark().Ideology = "Democracy";
     }},
    {ADD_UNIT_RESERVE, "Norway gets Garrison in its reserve", Recruit, [] { return HasRecruit(true); }},
    {CHANGE_VP_OWNERSHIP, "Aarhus goes to Norway",
     [](auto& action) {
         // Aarhus is Danish at the start and lies at 1 : 4. The action names its town by position,
         // and these numbers must match the place that Write gives it.
         action.PosX = 1;
         action.PosY = 4;
     },
     [] { return Town("Aarhus").OwnerName == "Norway" && Town("Aarhus").ownerPlayer == &Norway(); }},
    {SHOW_MESSAGE, "everybody reads “The fjords are frozen”",
     [](auto& action) {
         // Write has already put Norway here. Without a target the message is for everybody, as
         // the sentence says.
         action.TargetPlayerName1 = {};
         // The text ends with a full stop, which the expected sentence leaves out inside its
         // quotes.
         action.MessageText = "The fjords are frozen.";
     },
     [] { return FindUnreadMessage() != nullptr; }},
    {MAKE_PEACE_FACTION, "Norway makes peace with the faction Denmark",
     [](auto& action) { action.TargetFactionName = "Denmark"; },
     [] { return !Norway().IsAtWarWith(&Denmark()); }, LetThemFight},
    {DESTROY_TILE, "Oslo is destroyed", [](auto&) {}, [] { return TileWords::IsDestroyed(Oslo().Name); }},
    {COUNTRY_CHANGE, "Norway becomes Iceland", [](auto& action) { action.TargetCountryName = "Iceland"; },
     [] { return Norway().Country == "Iceland" && Oslo().OriginalCountryOwner == "Iceland"; }},
    {RESET_INCOME, "Norway has no funds left", [](auto&) {},
     [] { return Norway().MoneyAmount == 0 && Funds(Norway()) <= 0; }},
    {SET_FIXED_INCOME, "Norway has a fixed income of 100", [](auto& action) { action.MoneyAmount = 100; },
     [] { return Norway().FixedIncome == 100; }},
    {SET_FIXED_INCOME_PERCENT, "the fixed income of Norway becomes 150% of what it was",
     [](auto& action) { action.MoneyAmount = 150; }, [] { return Norway().FixedIncome == 60; }},
    {SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT,
     "the fixed income of Norway becomes 50% of what its land yields",
     [](auto& action) { action.MoneyAmount = 50; },
     [] { return Norway().FixedIncome == Yield(Norway()) / 2 && Yield(Norway()) > 0; }},
    {ADD_FIXED_INCOME, "the fixed income of Norway falls by 15",
     [](auto& action) { action.MoneyAmount = -15; }, [] { return Norway().FixedIncome == 25; }},
    {SET_TILE, "tile 4 : 2 becomes Hill",
     [](auto& action) {
         // The position must be moved first thing, or the action would turn Oslo into a hill. The
         // check wants both the name and enumType changed, so a tile that is merely renamed would
         // not pass.
         PutOnMeadow(action);
         action.TileName = "Hill";
         action.TileSeason = "Summer";
     },
     [] { return Meadow().Name == "Hill" && Meadow().enumType == TileTypes::HILL; }},
    {ADD_VP, "tile 4 : 2 becomes a victory point of Norway", PutOnMeadow,
     [] { return Meadow().IsVictoryPoint && Meadow().ownerPlayer == &Norway() && !Meadow().isOccupied; }},
    {REMOVE_VP, "Oslo stops being a victory point", [](auto&) {},
     [] { return !Oslo().IsVictoryPoint && !Oslo().ownerPlayer; }},
    {SET_TILE_NAME, "Oslo is called Christiania", [](auto& action) { action.CityName = "Christiania"; },
     [] { return Oslo().CityName == "Christiania"; }},
    {ADD_PLAYER, "Iceland joins the war in the faction Axis",
     [](auto& action) {
         action.TargetCountryName = "Iceland";
         action.TargetFactionName = "Axis";
         // The index is a place in listOfPlayers, and the check looks for Iceland at exactly that
         // entry.
         action.PlayerIndex = 1;
     },
     [] {
         const Player& iceland = *GameData::Instance().listOfPlayers[1];
         return iceland.Country == "Iceland" && iceland.Faction == "Axis";
     }},
    {REMOVE_PLAYER, "Norway leaves the game", [](auto&) {},
     [] { return !GameData::Instance().TryFindPlayerByName("Norway"); }},
};

// The tests share the file at file_ and the one current game. Write must come first, as it makes
// the file that TwoDevices opens; SaveAndLoad then saves whatever game is current over the same
// file.
class Promises : public HostTest {
  protected:
    Promises() {
        // Reset comes before the autosaves are switched off, so that it cannot undo that setting.
        PlayerSettings::Reset();
        PlayerSettings::Instance().AutosavesAmount = 0;
        WriteAllFilesToDisk();
    }

    // A small war whose event happens as the second round begins. Gives the editor's sentence about the
    // event.
    QString Write(const Promise& promise) {
        World world(10, 6);
        world.nation("Sweden").town("Lund", 0, 0).town("Kiruna", 8, 0);
        world.nation("Norway").town("Oslo", 8, 4).town("Bergen", 6, 4).unit("Guards", 6, 2);
        world.nation("Denmark").town("Copenhagen", 2, 4).town("Aarhus", 1, 4).unit("Guards", 2, 2);
        // The sets must exist before prepare runs, because Meet inserts into them without asking
        // whether they are there.
        for (const auto& player : world.game.listOfPlayers) {
            player->PlayersAtWar.emplace();
            player->AlliedPlayers.emplace();
            // The rows reckon from this: 150% of 40 is 60, and 40 less 15 is 25.
            player->FixedIncome = 40;
        }
        world.player("Sweden").IsPlayingFirst = true;
        Map& map = world.map();
        map.NumberOfDaysThatGoesByPerTurn = 1;
        map.Date = Date(1941, 6, 22);
        // With these off, fewer things besides the event can move the funds and units that the
        // checks compare.
        map.DisablePurchases = map.DisableResearch = map.DisableUpkeep = map.DisableManpower =
            map.DisableWeather = true;
        promise.prepare();
        const auto event = Event::New(map.GetNewEventID());
        event->SetCheckType(CheckTypes::TURN_COUNT);
        event->CheckTurnCount = 2;
        event->EventActions = {EventAction::New()};
        // A reference into the event's own list, so what the row writes below is also what gets
        // saved.
        EventAction& action = *event->EventActions.front();
        action.Type = promise.type;
        // These defaults come before promise.write, so that a row names just what differs and its
        // values win.
        action.TargetPlayerName1 = "Norway";
        action.TargetPlayerName2 = "Denmark";
        action.PosX = 8;
        action.PosY = 4;
        promise.write(action);
        map.Events = {event};
        EXPECT_TRUE(event->IsEventReady(true));
        world.game.SaveData(file_);
        return Markup::ToPlain(DescribeAction(action, 0));
    }
    void SaveAndLoad() {
        GameData::Instance().SaveData(file_);
        // The file is read here, while the callback is made, but the game is put in place just
        // before the next scene. Its contents are moved out, so the callback is good for one run.
        Scenes::BeforeNext([game = Utils::ReadGame(file_)] {
            GameData::Instance().SetData(std::move(*game));
            GameData::Instance().opening = Opening::Resumed;
        });
        // Must follow BeforeNext, which prepares the game for this scene. The frame after it lets
        // the change of scene take place before the caller checks anything.
        Scenes::Load(Scene::Game);
        Host::Frame(0);
    }

    const QString file_ = dataFolder.filePath("Small war.sav");
};

}  // namespace

TEST_F(Promises, AreKeptOnEveryDeviceAndAcrossASave) {
    std::set<ActionTypes> open;
    // Starts with all that the editor offers and strikes out each type that has a row; whatever is
    // left at the end is reported.
    for (const ActionTypes type : OfferedActions()) open.insert(type);
    open.erase(NONE);
    for (const Promise& promise : kPromises) {
        SCOPED_TRACE(promise.sentence);
        open.erase(promise.type);
        EXPECT_EQ(Write(promise).toStdString(), promise.sentence);
        TwoDevices devices(file_);
        devices.PlayAsMaster(1);
        EXPECT_TRUE(promise.isKept()) << "where the event ran";
        // After this the current game is that of the second device, so the same isKept now answers
        // for it, and SaveAndLoad below saves that game.
        EXPECT_FALSE(devices.HearAsGuest());
        EXPECT_TRUE(promise.isKept()) << "on the second device";
        SaveAndLoad();
        EXPECT_TRUE(promise.isKept()) << "after a save";
    }
    for (const ActionTypes type : open)
        ADD_FAILURE() << "no promise of " << EventAction::TranslateEventAction(type).toStdString();
}

// Sweden takes Oslo from Norway, and the loss itself sets off an event that gives the town to
// Denmark or to nobody. The event must have the last word over the capture on both devices.
TEST_F(Promises, ATownThatFallsGoesToTheSameNationOnEveryDevice) {
    for (const ActionTypes type : {CHANGE_VP_OWNERSHIP, REMOVE_VP}) {
        // The sentence and isKept are not used here, so the text stays empty and the check null.
        // The position stays at Oslo, which Write sets by default.
        Write({type, "", [](EventAction& action) { action.TargetPlayerName1 = "Denmark"; }, nullptr});
        TwoDevices devices(file_);
        devices.onOpen = [](GameData& game) {
            Event& event = *game.map->Events.front();
            // Replaces the turn count from Write, so that the event waits for the loss of the tile
            // at 8 : 4, the same one that its action changes.
            event.SetCheckType(CheckTypes::VP_LOSS);
            event.CheckTileCoordinateX = 8;
            event.CheckTileCoordinateY = 4;
            Meet(Nation("Sweden"), Norway(), &Player::PlayersAtWar);
            // Sweden has no units in this world, so it borrows a copy of the Danish Guards. The
            // copy needs its own ID and owner, and must be both in Sweden's list and on the tile
            // next to Oslo.
            const std::shared_ptr<Unit> guards = Denmark().ListOfUnits.front()->Clone(false);
            guards->ID = 900;
            guards->OwnerName = "Sweden";
            Nation("Sweden").ListOfUnits.push_back(guards);
            game.map->FindTile(8, 3)->GroundUnit = guards;
        };
        devices.giveOrders = [](Player& sweden) {
            // The front unit is the copied Guards, as Sweden has no other.
            TryCaptureTile(*sweden.ListOfUnits.front()->unitGO, Oslo());
        };
        devices.PlayAsMaster(1);
        // Sweden, which made the capture, is expected in neither case.
        const QString holder = type == REMOVE_VP ? "" : "Denmark";
        EXPECT_EQ(Oslo().OwnerName.text(), holder);
        EXPECT_FALSE(devices.HearAsGuest());
        EXPECT_EQ(Oslo().OwnerName.text(), holder);
    }
}
