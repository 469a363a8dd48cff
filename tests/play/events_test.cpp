// An author writes the events of a war in the map editor, with mouse and keys, and then plays it.
#include "battle/selection.h"
#include "core/players/turn.h"
#include "core/world/tile_words.h"
#include "editor/map/editor_bar.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/map_files.h"
#include "i18n/translate.h"
#include "player.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "ui/battle/store/store.h"
#include "ui/battle/units/command_bar.h"
#include "ui/dialogs.h"

namespace {

// Finland is at war with Sweden and stands before Lund and a beaten regiment.
void WriteMap(const QString& path) {
    World world(10, 6);
    world.nation("Finland").town("Turku", 1, 1).town("Oulu", 1, 4);
    world.nation("Sweden").town("Lund", 4, 2).town("Gothenburg", 8, 1);
    world.nation("Norway").town("Oslo", 8, 4).town("Bergen", 6, 5);
    // Each nation is a faction of its own, so the peace with the faction "Sweden" written later
    // reaches Sweden alone. The two sets are optional and have to exist before the wars below are
    // inserted.
    for (const char* country : {"Finland", "Sweden", "Norway"}) {
        Player& player = world.player(country);
        player.Faction = country;
        player.IsComputer = country != QString("Finland");
        player.PlayersAtWar.emplace();
        player.AlliedPlayers.emplace();
    }
    world.player("Finland").IsPlaying = world.player("Finland").IsPlayingFirst = true;
    // War is entered on both sides, as each player keeps a list of its own.
    world.player("Finland").PlayersAtWar->insert("Sweden");
    world.player("Sweden").PlayersAtWar->insert("Finland");
    // Gives the unit the values of plain infantry. Assigning the whole unit would also replace who
    // it is, so its ID, owner and country are copied over first.
    const auto put = [&](const char* nation, const char* name, int column, int row, int health) {
        world.nation(nation).unit(name, column, row);
        Unit& unit = world.unitAt(column, row);
        Unit made = Kinds::Infantry();
        made.ID = unit.ID;
        made.OwnerName = unit.OwnerName;
        made.Country = unit.Country;
        made.CurrHP = health;
        unit = made;
    };
    put("Finland", "Jäger", 3, 2, 100);
    put("Finland", "Guards", 3, 4, 100);
    // With one point of health left it falls to the first attack, and the test needn't fight on.
    put("Sweden", "Beaten regiment", 4, 4, 1);
    // With one day to a turn, the second round is 26 June and the third is 27 June, the date that
    // one of the events waits for.
    world.map().Date = Date(1941, 6, 25);
    world.map().NumberOfDaysThatGoesByPerTurn = 1;
    world.game.SaveData(path);
}

class WriteAndPlay : public HostTest {
  protected:
    // Ends with the map open in the editor. Loading takes several frames, so each step waits for
    // what the next one needs.
    WriteAndPlay() {
        WriteMap(dataFolder.filePath("Maps/North.sav"));
        Scenes::Load(Scene::MainMenu);
        player.WaitForMenu();
        MapFiles::Open(QFileInfo(dataFolder.filePath("Maps/North.sav")));
        player.WaitFor("the editor", [] { return EditorBar::instance != nullptr; });
    }
    ~WriteAndPlay() override { GameData::Instance().ResetData(); }

    void PressBar(const char* caption) {
        player.Press(EditorBar::instance->buttons, &EditorBarButton::button, caption);
    }
    EventPanelGO& panel() { return *EventPanelGO::instance; }
    EventForm& form() { return panel().form; }
    // Creates an event, selects its row at index 1 and gives it a name and a trigger. The list has
    // to be longer than 1 before that row can be found. The trigger is picked by its translated
    // caption, as a player would see it.
    void Write(const char* name, const char* trigger) {
        player.Press(panel().addEvent_button, "a new event");
        player.WaitFor("its row", [&] { return panel().list.length() > 1; });
        player.Press(static_cast<EventListSlotGO*>(panel().list.Find(1))->select_button, "its row");
        player.WriteOver(form().eventName_inputfield.written(), name);
        player.Pick(form().checkType_dropdown.list(), Translate(QString("eventtype-") + trigger));
    }
    // Returns the row of the new action, which stands at the old size of the list. The callers
    // finish with a row before they add the next one.
    EventActionSlotGO& Add(const char* type, const char* nation = nullptr) {
        const int before = panel().actions.size();
        player.Press(panel().addAction_button, "a new action");
        player.WaitFor("the action", [&] { return panel().actions.size() > before; });
        EventActionSlotGO& row = panel().actions[before];
        // The new row takes the focus by itself; picking starts after that, so the focus doesn't
        // move in the middle of it.
        player.WaitFor("its place", [&] { return row.actionType_dropdown.list().focused(); });
        player.Pick(row.actionType_dropdown.list(), Translate(QString("eventaction-") + type));
        // Left out for actions without a nation, such as a message or a tile.
        if (nation) player.Pick(row.playerTarget1_dropdown.list(), nation);
        return row;
    }
    void Place(EventActionSlotGO& row, const char* column, const char* line) {
        player.WriteOver(row.posX_inputfield.written(), column);
        player.WriteOver(row.posY_inputfield.written(), line);
    }
    // The store closes after the choice, and the event form can't be used before that.
    void PickUnit(EventActionSlotGO& row) {
        player.Press(row.unit_button, "the way to the store");
        player.WaitFor("the store", [] { return StoreGO::instance->shown(); });
        player.Press(StoreGO::instance->add, "the first unit");
        player.WaitFor("the events", [] { return !StoreGO::instance->shown(); });
    }
    // For triggers with a list of towns: the button puts the two numbers into the list. The
    // trigger for a single town reads the fields as they stand.
    void AddTown(const char* column, const char* line) {
        player.WriteOver(form().posX_inputfield.written(), column);
        player.WriteOver(form().posY_inputfield.written(), line);
        player.Press(form().addVPLoss_button, "the town");
    }
    void NextRound() {
        const int round = GameData::Instance().map->turnCount;
        // Nobody hears it while a unit walks.
        while (!ConfirmationWindowGO::active)
            player.Press(CommandBar::instance->endTurn, "the end of the turn");
        player.Press(ConfirmationWindowGO::active->yes_button, "yes");
        // Both conditions are needed. Right after "yes" it is still the human's turn, and when the
        // count goes up a computer may still be playing.
        player.WaitFor("the others' turns", [&] {
            return GameData::Instance().map->turnCount > round && !Turn::now().currPlayer->IsComputer;
        });
    }
    // What the scenario tells lies above what has come to pass between nations.
    void ReadNews() {
        player.WaitFor("the story", [] { return bool(EventMessageWindow::active); });
        player.Press(EventMessageWindow::active->close_button, "the story");
        // Several messages may be waiting, so they are closed until none is found.
        while (auto* const news = Scenes::Root().Find<RelationshipMessage>())
            player.Press(news->close_button, "news of nations");
    }
    static Player& Nation(const char* name) { return *GameData::Instance().TryFindPlayerByName(name); }
    static Tile& Hex(int column, int row) { return *GameData::Instance().map->FindTile(column, row); }

    // The window is declared before the player, who is built on it.
    GameWindow window{QSize(1280, 800)};
    PlayerAtWindow player{window};
};

}  // namespace

TEST_F(WriteAndPlay, EveryTriggerAndEveryActionWrittenByHandHappens) {
    PlayerSettings::Instance().MoveCameraWithLeftClick = false;  // slow presses are no drags
    PressBar("txt-events");
    // Sets off a chain: in the second round Sweden declares war on Norway, which is what the next
    // event waits for.
    Write("The second day", "on turn count reached");
    player.WriteOver(form().turn_inputfield.written(), "2");
    player.WriteOver(Add("add money", "Finland").moneyAmount_inputfield.written(), "500");
    player.WriteOver(Add("add hq points", "Finland").HQpoints_inputfield.written(), "7");
    // The three actions run in this order: 100, times 300% is 300, less 50 is the 250 tested at
    // the end.
    player.WriteOver(Add("set fixed income", "Finland").moneyAmount_inputfield.written(), "100");
    player.WriteOver(Add("multiply fixed income", "Finland").moneyAmount_inputfield.written(), "300");
    player.WriteOver(Add("add fixed income", "Finland").moneyAmount_inputfield.written(), "-50");
    player.WriteOver(Add("set fixed income from base income", "Norway").moneyAmount_inputfield.written(),
                     "50");
    player.Pick(Add("declare war", "Sweden").playerTarget2_dropdown.list(), "Norway");

    Write("War in the west", "on war declared");
    player.Pick(form().player1check_dropdown.list(), "Sweden");
    player.Pick(form().player2check_dropdown.list(), "Norway");
    player.WriteOver(Add("show message").textMessage_inputfield.written(), "Guns at the Sound");
    EventActionSlotGO& rename = Add("set tile name");
    player.WriteOver(rename.cityName_inputfield.written(), "Christiania");
    Place(rename, "8", "4");
    // No type is picked for the tile, so this also tests what the form offers first, an airport.
    EventActionSlotGO& airport = Add("update tile");
    Place(airport, "2", "0");
    Place(Add("add vp", "Finland"), "2", "2");

    Write("Two days later", "on date reached");
    player.WriteOver(form().day_inputfield.written(), "27");
    player.WriteOver(form().month_inputfield.written(), "6");
    player.WriteOver(form().year_inputfield.written(), "1941");
    // Peace comes before the alliance, as the two are at war by then, and the capitulation last,
    // as it takes Sweden out of the war. The alliance also sets off the event "Brothers".
    player.Pick(Add("make peace", "Sweden").playerTarget2_dropdown.list(), "Norway");
    player.Pick(Add("make alliance", "Sweden").playerTarget2_dropdown.list(), "Norway");
    Add("capitulation", "Sweden");

    Write("Brothers", "on alliance made");
    player.Pick(form().player1check_dropdown.list(), "Sweden");
    player.Pick(form().player2check_dropdown.list(), "Norway");
    PickUnit(Add("add unit reserve", "Finland"));
    EventActionSlotGO& landing = Add("spawn unit", "Finland");
    PickUnit(landing);
    Place(landing, "0", "0");
    player.WriteOver(Add("faction change", "Norway").targetFaction_inputfield.written(), "Allies");

    // The town is Lund at 4,2. Its loss hands Gothenburg at 8,1 to Finland, which the test later
    // waits for.
    Write("Lund falls", "on vp loss");
    player.WriteOver(form().posX_inputfield.written(), "4");
    player.WriteOver(form().posY_inputfield.written(), "2");
    Place(Add("change vp owner", "Finland"), "8", "1");
    Add("reset income", "Sweden");

    // Lund or Oslo will do. Oslo is not attacked, so the loss of Lund has to be enough.
    Write("Any of two", "on one of VPs lost");
    AddTown("4", "2");
    AddTown("8", "4");
    Place(Add("destroy tile"), "1", "1");

    // A list with one town is complete as soon as that town falls, so this event goes off together
    // with the two before it.
    Write("All of one", "on vps loss");
    AddTown("4", "2");
    player.WriteOver(Add("faction peace", "Norway").targetFaction_inputfield.written(), "Sweden");
    Place(Add("remove vp", "Finland"), "1", "4");

    Write("The regiment is no more", "on unit destroyed");
    // The number is read from the map, since the world gave the unit its ID.
    player.WriteOver(form().unitID_inputfield.written(), QString::number(Hex(4, 4).GroundUnit->ID));
    player.WriteOver(Add("country change", "Norway").targetCountryChange_inputfield.written(), "Denmark");

    // Checked before play, so that a form filled in badly is reported by the event's name and not
    // as a wait that runs out later.
    for (const auto& event : GameData::Instance().map->Events)
        EXPECT_TRUE(event->IsEventReady(true)) << event->Name.toStdString();

    player.Key(Qt::Key_Escape);
    PressBar("btn-play scenario");
    player.WaitFor("the battle", [] { return Scenes::Active() == Scene::Game && CommandBar::instance; });
    player.Press(BriefingPanel::instance->startResumeButton, "the briefing's end");
    // Selects the unit, sends it to the hex and drops the selection, so that the next click on a
    // unit selects again and gives no order.
    const auto order = [&](int fromColumn, int fromRow, int column, int row) {
        player.Press(*Hex(fromColumn, fromRow).tileGO);
        player.WaitFor("the unit", [] { return bool(Selection::now().selectedUnitGO); });
        player.Press(*Hex(column, row).tileGO);
        player.Press(CommandBar::instance->unselect, "the end of the orders");
    };
    order(3, 4, 4, 4);
    // The country's new name shows that the regiment is gone and its event has run. Nation still
    // finds Norway by its old name.
    player.WaitFor("the regiment's end", [] { return Nation("Norway").Country == "Denmark"; });
    order(3, 2, 4, 2);
    player.WaitFor("the fall of Lund", [] { return Hex(8, 1).OwnerName == "Finland"; });
    EXPECT_EQ(Nation("Sweden").MoneyAmount, 0);
    EXPECT_FALSE(Hex(1, 4).IsVictoryPoint);
    EXPECT_TRUE(TileWords::IsDestroyed(Hex(1, 1).Name));
    NextRound();
    // From here on come the effects of turn 2 and of the war that it declared.
    EXPECT_TRUE(Nation("Sweden").IsAtWarWith(&Nation("Norway")));
    // At least 7, as Finland may have had points before.
    EXPECT_GE(Nation("Finland").HighCommandPoints, 7);
    EXPECT_EQ(Nation("Finland").FixedIncome, 250);
    EXPECT_EQ(Hex(8, 4).CityName, "Christiania");
    EXPECT_EQ(Hex(2, 0).Name, "Airport");
    EXPECT_TRUE(Hex(2, 2).IsVictoryPoint);
    // The story and the news lie over the battle and have to be closed before the next turn can be
    // ended.
    ReadNews();
    NextRound();
    // The third round has reached 27 June: peace, alliance and capitulation have run, and with the
    // alliance the landing at 0,0 and the unit in reserve.
    EXPECT_EQ(Nation("Sweden").Country, "Neutral") << "it has capitulated";
    EXPECT_EQ(Nation("Norway").Faction, "Allies");
    EXPECT_NE(Hex(0, 0).GroundUnit, nullptr);
    EXPECT_TRUE(Nation("Finland").AreThereUnitsReadyForDeployment());
    for (const auto& event : GameData::Instance().map->Events)
        EXPECT_TRUE(event->FullyProcessed()) << event->Name.toStdString();
}
