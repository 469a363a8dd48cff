// Events are written with the editor's controls and then happen in a battle.
#include "battle/combat/death.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/event_processing.h"
#include "core/content/mod_base.h"
#include "core/players/turn.h"
#include "editor/map/events/action_forms.h"
#include "editor/map/events/event_panel.h"
#include "i18n/translate.h"
#include "support/captions.h"
#include "support/drawn_field.h"
#include "support/errors.h"
#include "support/own_catalogue.h"
#include "ui/battle/store/store.h"

#include <gtest/gtest.h>
#include <set>

namespace {

// The fixture drives the event editor by its controls and then lets the battle run what was
// written. A test usually goes Write for the event, Add for its actions, then Play, and after that
// calls the battle's own functions. Player dropdowns hold the nobody choice at place 0 and then
// the nations in the order they joined the field: 1 Finland, 2 Sweden, 3 Norway.
class EventsEditor : public testing::Test, public OwnCatalogue {
  protected:
    EventsEditor() {
        field.nation("Finland").town("Turku", 0, 0).town("Oulu", 2, 0).nation("Sweden").town("Lund", 4, 0);
        field.nation("Norway").town("Oslo", 4, 2);
        for (const auto& player : field.game.listOfPlayers) {
            player->IsComputer = true;
            player->AlliedPlayers.emplace();
            player->PlayersAtWar.emplace();
        }
        // Finland is both the player in play and the one whose turn it is, which is why the store
        // in the recruiting cases is expected to offer Finnish units.
        finland().IsPlaying = finland().IsPlayingFirst = true;
        Turn::now().currPlayer = &finland();
        // The battle stands at turn 3. The turn trigger in the first test is written as 3 to match
        // it.
        field.map().turnCount = 3;
        Unit kind = Kinds::Infantry();
        kind.ProductionYear = 1930;
        kind.EndUseYear = 1950;
        add(kind, "Rifles");
        // Two airports that differ in season alone. Summer goes in first, so place 1 of the season
        // dropdown is Winter, as a later test expects.
        for (const char* season : {"Summer", "Winter"}) {
            Tile airport;
            airport.Name = airport.Type = "Airport";
            airport.Season = season;
            airport.Capturable = true;
            OfficialTiles::GetInstance().Tiles->push_back(std::make_shared<Tile>(airport));
        }
        panel.Open();
    }
    // The tile list belongs to a singleton that outlives the fixture, so the airports have to be
    // taken out again or the next test would start with them and add two more.
    ~EventsEditor() override {
        panel.Hide();
        OfficialTiles::GetInstance().Tiles->clear();
    }
    Player& finland() { return field.player("Finland"); }
    Player& sweden() { return field.player("Sweden"); }

    // Finds the row that shows an event's name, or null when there is none. Rows whose name text
    // is hidden are passed over. With two events of one name the upper row wins. Call it again
    // after each change, since the list sorts itself and a row may then stand for something else.
    EventListSlotGO* RowOf(const QString& name) {
        panel.list.Look(0, 99);
        for (int place = 0; place < panel.list.length(); ++place) {
            auto* row = static_cast<EventListSlotGO*>(panel.list.Find(place));
            if (row->eventName_text.visible() && row->eventName_text.text() == name) return row;
        }
        return nullptr;
    }
    // The rows of the list: headings in brackets, an asterisk for a warning.
    QStringList Listed() {
        QStringList texts;
        panel.list.Look(0, 99);
        for (int place = 0; place < panel.list.length(); ++place) {
            auto* row = static_cast<EventListSlotGO*>(panel.list.Find(place));
            texts << (row->heading.text().isEmpty()
                          ? row->eventName_text.text() + (row->warning_image.visible() ? "*" : "")
                          : '[' + row->heading.text() + ']');
        }
        return texts;
    }
    // Makes a new event, selects it by its default name, and then names it and sets its trigger.
    // The trigger's number serves as its place in the dropdown. The event is looked up by name at
    // the end because sorting may have moved it, so a name must be unique within a test. The map
    // holds pointers to events, so the reference survives later sorting, but not the removal of
    // the event.
    Event& Write(const QString& name, CheckTypes trigger) {
        panel.addEvent_button.Click();
        RowOf(Translate("txt-new event"))->select_button.Click();
        panel.form.eventName_inputfield.written().SetValue(name);
        panel.form.checkType_dropdown.list().Choose(int(trigger));
        const auto& events = field.map().Events;
        return **std::find_if(events.begin(), events.end(), [&](auto& one) { return one->Name == name; });
    }
    // Adds an action to the event that is selected at the moment, which after Write is the new
    // one. The new row is taken to be the last. Player 0 leaves the action without a player, and
    // the argument has no effect where the action shows no player dropdown.
    EventActionSlotGO& Add(ActionTypes type, int player = 1) {
        panel.addAction_button.Click();
        EventActionSlotGO& row = panel.actions[panel.actions.size() - 1];
        const std::vector<ActionTypes> offered = OfferedActions();
        // The place is searched for in the offered actions instead of being taken from the enum's
        // number, since the list leaves out some types and later ones would be off by that many
        // places.
        row.actionType_dropdown.list().Choose(int(std::ranges::find(offered, type) - offered.begin()));
        if (row.playerTarget1_dropdown.list().visible()) row.playerTarget1_dropdown.list().Choose(player);
        return row;
    }
    static void Place(EventActionSlotGO& row, int column, int line) {
        row.posX_inputfield.written().SetValue(QString::number(column));
        row.posY_inputfield.written().SetValue(QString::number(line));
    }
    // The battle begins.
    void Play() {
        // The panel is hidden first, so the events are judged as the editor leaves them. Each must
        // be ready, and its count of executions is filled up from the maximum, as ProcessEvents
        // and the triggers use it up.
        panel.Hide();
        for (const auto& event : field.map().Events) {
            EXPECT_TRUE(event->IsEventReady(true)) << event->Name.toStdString();
            event->ExecutionsLeft = event->MaxExecutions;
        }
    }

    // Members are built in the order they are declared and destroyed in reverse, so this one is
    // there before the field and the panel reference are set up and goes after the field.
    ErrorWatch errors;
    // Five columns and four lines, so the largest coordinates are 4 and 3. The test of numbers
    // that don't fit relies on both.
    DrawnField field{{"~~~~~", ".....", ".....", "....."}};
    EventPanelGO& panel = Scenes::Root().AddHidden<EventPanelGO>();
};

}  // namespace

// Each event pays Norway a different power of two, so a sum tells exactly which events have fired
// and that none fired twice. A sum of 28, for instance, can only be 4 + 8 + 16.
TEST_F(EventsEditor, EveryTriggerSetsOffItsEvent) {
    // The scout has to exist before the events are written, because the trigger for a destroyed
    // unit is given its ID.
    Unit& scout = field.put("Sweden", Kinds::Infantry(), 3, 1);
    const auto pay = [&](int amount) {
        Add(ActionTypes::ADD_MONEY, 3).moneyAmount_inputfield.written().SetValue(QString::number(amount));
    };
    Write("Turn", CheckTypes::TURN_COUNT);
    panel.form.turn_inputfield.written().SetValue("3");
    pay(1);
    Write("Date", CheckTypes::DATE);
    panel.form.year_inputfield.written().SetValue("1941");
    panel.form.month_inputfield.written().SetValue("6");
    panel.form.day_inputfield.written().SetValue("22");
    pay(2);
    Write("Town", CheckTypes::VP_LOSS);
    // Only the column is written. The line is left as a new event has it, and the trigger is still
    // expected to mean Lund at 4, 0.
    panel.form.posX_inputfield.written().SetValue("4");
    pay(4);
    // Both events wait for Turku and Oulu. One needs the two of them and pays 8, the other is
    // content with either and pays 16, so the order in which the sums grow tells them apart.
    for (const CheckTypes type : {CheckTypes::VPS_LOSSES, CheckTypes::VPS_LOSSES_ONE_OF}) {
        Write("Towns " + QString::number(int(type)), type);
        for (const char* column : {"0", "2"}) {
            panel.form.posX_inputfield.written().SetValue(column);
            panel.form.posY_inputfield.written().SetValue("0");
            panel.form.addVPLoss_button.Click();
        }
        pay(type == CheckTypes::VPS_LOSSES ? 8 : 16);
    }
    for (const CheckTypes type : {CheckTypes::WAR_DECLARATION, CheckTypes::ALLIANCE_MADE}) {
        Write("Treaty " + QString::number(int(type)), type);
        panel.form.player1check_dropdown.list().Choose(1);
        panel.form.player2check_dropdown.list().Choose(type == CheckTypes::WAR_DECLARATION ? 2 : 3);
        pay(type == CheckTypes::WAR_DECLARATION ? 32 : 64);
    }
    Write("Unit", CheckTypes::UNIT_DESTROYED);
    panel.form.unitID_inputfield.written().SetValue(QString::number(scout.ID));
    pay(128);
    Play();

    Player& norway = field.player("Norway");
    ProcessEvents();
    // The turn and date events pay 1 + 2 here. Money from ProcessEvents is looked for in the
    // amount still to be processed, while the triggers below are checked against MoneyAmount, so
    // these 3 don't show up in the later sums.
    EXPECT_EQ(norway.EventMoneyToProcess, 3);
    // The trigger runs while the tile still has its old owner, and the owner changes afterwards.
    // By the time Oulu falls, Turku is therefore already recorded as Swedish.
    const auto take = [&](int column, Player& winner, Player& loser) {
        field.map().EventTriggerVPLoss(field.at(column, 0), &winner, &loser);
        field.at(column, 0).ownerPlayer = &winner;
        return norway.MoneyAmount;
    };
    EXPECT_EQ(take(4, finland(), sweden()), 4);
    // Turku alone satisfies the event that wants one of the towns: 4 + 16 = 20. When Oulu follows,
    // the event that wants both adds 8 and the other stays silent, which makes 28.
    EXPECT_EQ(take(0, sweden(), finland()), 4 + 16);
    EXPECT_EQ(take(2, sweden(), finland()), 4 + 16 + 8);
    AddWarWith(finland(), sweden(), true);
    EXPECT_EQ(norway.MoneyAmount, 28 + 32);
    AddAllianceWith(finland(), norway);
    EXPECT_EQ(norway.MoneyAmount, 60 + 64);
    DestroyUnit(*scout.unitGO, false);
    EXPECT_EQ(norway.MoneyAmount, 124 + 128);
}

TEST_F(EventsEditor, EveryActionHappens) {
    using enum ActionTypes;
    using Row = EventActionSlotGO;
    // One action to try: write fills in its row in the editor, and hasHappened looks at the battle
    // after the events were processed. The player is a place in the dropdown, as for Add.
    struct Case {
        ActionTypes type;
        int player;
        std::function<void(Row&)> write;
        std::function<bool()> hasHappened;
    };
    Player& norway = field.player("Norway");
    const auto amount = [](const char* text) {
        return [text](Row& row) { row.moneyAmount_inputfield.written().SetValue(text); };
    };
    // The inner lambda copies the column and line, because it is kept in the table and runs long
    // after this call has returned. References to the parameters would dangle by then.
    const auto place = [](int column, int line) { return [=](Row& row) { Place(row, column, line); }; };
    const auto other = [](int player) {
        return [=](Row& row) { row.playerTarget2_dropdown.list().Choose(player); };
    };
    const auto nothing = [](Row&) {};
    // Buys the first offer of the store for the action. The button then carries the unit's name,
    // and level 3 is what the spawning case looks for on the field.
    const auto recruit = [&](Row& row) {
        row.unit_button.Click();
        UnitStoreSlotGO& offer = StoreGO::instance->offers[0];
        EXPECT_EQ(offer.unit->OwnerPlayer, &finland()) << "whose units the store offers";
        offer.buy_button.Click();
        EXPECT_EQ(row.unit_button.text(), "Rifles");
        row.unitLevel_inputfield.written().SetValue("3");
    };
    PortRecorder told;
    field.at(2, 0).FilterType = "FilterVP";
    // The cases share one battle and run from top to bottom, so many build on those before.
    // Sweden's fixed income goes to 200, then 150% of it is 300, then 100 less is 200 again. Peace
    // needs the war declared just above it, and REMOVE_VP needs the town that ADD_VP made.
    // Capitulation comes last, since it takes away Finland's units.
    const std::vector<Case> cases{
        {ADD_MONEY, 1, amount("500"), [&] { return finland().EventMoneyToProcess == 500; }},
        {ADD_HQ_POINTS, 1, [](Row& row) { row.HQpoints_inputfield.written().SetValue("7"); },
         [&] { return finland().HighCommandPoints == 7; }},
        {SET_FIXED_INCOME, 2, amount("200"), [&] { return sweden().FixedIncome == 200; }},
        {SET_FIXED_INCOME_PERCENT, 2, amount("150"), [&] { return sweden().FixedIncome == 300; }},
        {ADD_FIXED_INCOME, 2, amount("-100"), [&] { return sweden().FixedIncome == 200; }},
        {SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, 2, amount("0"),
         [&] { return sweden().FixedIncome == 0; }},
        {RESET_INCOME, 2, nothing, [&] { return sweden().MoneyAmount == 0; }},
        {DECLARE_WAR, 1, other(2), [&] { return finland().IsAtWarWith(&sweden()); }},
        {MAKE_PEACE, 1, other(2), [&] { return !finland().IsAtWarWith(&sweden()); }},
        {MAKE_ALLIANCE, 1, other(3), [&] { return finland().IsAlliedWith(&norway); }},
        {FACTION_CHANGE, 2, [](Row& row) { row.targetFaction_inputfield.written().SetValue("Axis"); },
         [&] { return sweden().Faction == "Axis"; }},
        {MAKE_PEACE_FACTION, 1,
         [&](Row& row) {
             // An earlier case has already made peace, so the war is started afresh. Without it
             // the check would hold even if the action did nothing. Sweden is in the Axis since
             // the case before this one.
             field.war("Finland", "Sweden");
             row.targetFaction_inputfield.written().SetValue("Axis");
         },
         [&] { return !finland().IsAtWarWith(&sweden()); }},
        {SPAWN_UNIT, 1,
         [&](Row& row) {
             recruit(row);
             Place(row, 1, 1);
         },
         [&] { return field.at(1, 1).GroundUnit && field.at(1, 1).GroundUnit->Lvl == 3; }},
        {ADD_UNIT_RESERVE, 1, recruit, [&] { return finland().ListOfUnits.back()->IsReserve; }},
        {CHANGE_VP_OWNERSHIP, 1, place(4, 0), [&] { return field.at(4, 0).ownerPlayer == &finland(); }},
        {SHOW_MESSAGE, 0, [](Row& row) { row.textMessage_inputfield.written().SetValue("Winter comes"); },
         [&] { return !told.calls().filter("Winter comes").isEmpty(); }},
        {DESTROY_TILE, 0, place(2, 0), [&] { return field.at(2, 0).Name != "City"; }},
        {COUNTRY_CHANGE, 3,
         [](Row& row) { row.targetCountryChange_inputfield.written().SetValue("Denmark"); },
         [&] { return norway.Country == "Denmark"; }},
        {SET_TILE, 0, place(3, 1), [&] { return field.at(3, 1).Name == "Airport"; }},
        {ADD_VP, 1, place(3, 2), [&] { return field.at(3, 2).IsVictoryPoint; }},
        {REMOVE_VP, 1, place(3, 2), [&] { return !field.at(3, 2).IsVictoryPoint; }},
        {SET_TILE_NAME, 0,
         [](Row& row) {
             row.cityName_inputfield.written().SetValue("Vaasa");
             Place(row, 0, 0);
         },
         [&] { return field.at(0, 0).CityName == "Vaasa"; }},
        {CAPITULATION, 1, nothing, [&] { return finland().ListOfUnits.empty(); }},
    };
    std::vector<ActionTypes> all;
    for (const auto& [name, value] : NamesOf(NONE).values) all.push_back(ActionTypes(value));
    // These two are not offered for new actions, so they are taken out before the comparison,
    // which also checks the order. Any other type added to the enum fails here until the editor
    // offers it, and fails below until it has a case.
    std::erase_if(all, [](ActionTypes type) { return type == ADD_PLAYER || type == REMOVE_PLAYER; });
    EXPECT_EQ(OfferedActions(), all) << "an action needs its form";
    // NONE counts as tried from the start, as it has no effect that a case could look for.
    std::set<ActionTypes> tried{NONE};
    for (const Case& one : cases) tried.insert(one.type);
    for (const ActionTypes type : all)
        EXPECT_TRUE(tried.contains(type))
            << "no case for " << EventAction::TranslateEventAction(type).toStdString();
    for (const Case& one : cases) {
        const QString name = EventAction::TranslateEventAction(one.type);
        SCOPED_TRACE(name.toStdString());
        // Play hid the panel in the round before, so it is opened again for each case.
        panel.Open();
        Write(name, CheckTypes::TURN_COUNT);
        one.write(Add(one.type, one.player));
        Play();
        ProcessEvents();
        EXPECT_TRUE(one.hasHappened());
        EXPECT_TRUE(field.map().Events.empty()) << "it is spent";
        // Does nothing when the case went well. After a failure it keeps a leftover event from
        // running again in the next case and spoiling its result.
        field.map().Events.clear();
    }
}

TEST_F(EventsEditor, TheListSortsItselfAndIsTheOrderOfPlay) {
    Write("Winter", CheckTypes::TURN_COUNT);
    panel.form.group_dropdown.list().Choose(2);
    Write("Autumn", CheckTypes::TURN_COUNT);
    panel.form.group_dropdown.list().Choose(2);
    Write("Zero", CheckTypes::TURN_COUNT);
    Write("Aid", CheckTypes::TURN_COUNT);
    // None of the events has an action yet, so they stand together under the setup heading. Within
    // it those of group 2, Sweden, come before those without a group, and each part is in
    // alphabetical order.
    EXPECT_EQ(Listed(), QStringList({"[Event(s) need setup]", "Autumn*", "Winter*", "Aid*", "Zero*"}));
    for (const char* name : {"Winter", "Autumn", "Zero"}) {
        RowOf(name)->select_button.Click();
        // Zero gets an action without a player. That is enough to leave the setup heading, but the
        // warning stays, as the next expectation shows with Zero under None. Aid gets no action
        // and remains where it was.
        Add(ActionTypes::ADD_MONEY, name == QString("Zero") ? 0 : 1);
    }
    const QStringList sorted{
        "[Event(s) need setup]", "Aid*", "[Sweden]", "Autumn", "Winter", "[None]", "Zero*"};
    EXPECT_EQ(Listed(), sorted);
    QStringList played;
    for (const auto& event : field.map().Events) played << event->Name;
    EXPECT_EQ(played, QStringList({"Aid", "Autumn", "Winter", "Zero"}));
    RowOf("Winter")->select_button.Click();
    Add(ActionTypes::RESET_INCOME, 0);
    EXPECT_TRUE(Listed().contains("Winter*")) << "nobody would lose it";

    RowOf("Autumn")->select_button.Click();
    RowOf("Autumn")->clone_button.Click();
    // The order in the map is now Aid, Autumn, the copy of Autumn, Winter, Zero. The copy follows
    // its original and has an ID of its own.
    EXPECT_EQ(field.map().Events[2]->Name, "Autumn");
    EXPECT_NE(field.map().Events[2]->ID, field.map().Events[1]->ID);
    // Places count the headings too: 0 is the setup heading, 1 Aid, 2 the Sweden heading and 3 the
    // original Autumn.
    EXPECT_EQ(panel.selectedPlace(), 3) << "it stays chosen";
    panel.Hide();
    EXPECT_EQ(panel.selectedPlace(), -1);
    panel.Open();
    EXPECT_EQ(panel.selectedPlace(), 3);
    RowOf("Aid")->delete_button.Click();
    // The choice is dropped although the deleted event was not the chosen one.
    EXPECT_EQ(panel.selectedPlace(), -1);
    EXPECT_EQ(RowOf("Aid"), nullptr);
}

TEST_F(EventsEditor, NumbersThatDontFitBecomeTheNearestThatDo) {
    Event& event = Write("Numbers", CheckTypes::VP_LOSS);
    EventActionSlotGO& action = Add(ActionTypes::SPAWN_UNIT);
    // Each case writes a text into a field and names both what the field must show afterwards and
    // where the number ends up. The stored number is read through a function, so it is fetched
    // after the writing and not when the table is built.
    const struct {
        CheckedField& field;
        const char* written;
        const char* shown;
        std::function<int()> stored;
    } cases[] = {
        {panel.form.chance_inputfield.written(), "150", "100", [&] { return event.Chance; }},
        {panel.form.chance_inputfield.written(), "-5", "0", [&] { return event.Chance; }},
        {panel.form.executions_inputfield.written(), "0", "1", [&] { return event.MaxExecutions; }},
        {panel.form._notBeforeTurn_inputfield.written(), "70000", "32767",
         [&] { return event.DontCheckBeforeTurnCount; }},
        {panel.form.turn_inputfield.written(), "70000", "32767", [&] { return event.CheckTurnCount; }},
        {panel.form.posX_inputfield.written(), "5", "4", [&] { return event.CheckTileCoordinateX; }},
        {action.posY_inputfield.written(), "99", "3", [&] { return action.GetEventAction()->PosY; }},
        {action.unitLevel_inputfield.written(), "7", "5", [&] { return action.GetEventAction()->UnitLevel; }},
        {action.HQpoints_inputfield.written(), "40000", "32767",
         [&] { return action.GetEventAction()->HQPointsAmount; }},
    };
    for (const auto& one : cases) {
        one.field.SetValue(one.written);
        EXPECT_EQ(one.field.value(), one.shown);
        EXPECT_EQ(QString::number(one.stored()), one.shown);
    }
    // A field that is left empty keeps its number, and shows it again.
    panel.form.chance_inputfield.written().SetFocused(true);
    panel.form.chance_inputfield.written().SetValue("");
    panel.form.chance_inputfield.written().SetFocused(false);
    // The 0 comes from the second case of the table, where -5 became 0. Changing the order of the
    // chance cases changes this number.
    EXPECT_EQ(panel.form.chance_inputfield.written().value(), "0");
}

TEST_F(EventsEditor, NamesAreWrittenInTheAuthorsLanguage) {
    LocalizationManager::SetLanguage(GameLanguages::DE);
    // Each case holds the text as typed, the name as stored and the name as shown again. Case and
    // trailing blanks don't matter, and the English name is understood as well as the German one.
    // A faction nobody knows is kept as typed.
    const struct {
        ActionTypes type;
        ValueRow EventActionSlotGO::*field;
        Symbol EventAction::*member;
        const char *written, *meant, *shown;
    } cases[] = {
        {ActionTypes::FACTION_CHANGE, &EventActionSlotGO::targetFaction_inputfield,
         &EventAction::TargetFactionName, "achsenmächte ", "Axis", "Achsenmächte"},
        {ActionTypes::FACTION_CHANGE, &EventActionSlotGO::targetFaction_inputfield,
         &EventAction::TargetFactionName, "Nordischer Bund", "Nordischer Bund", "Nordischer Bund"},
        {ActionTypes::COUNTRY_CHANGE, &EventActionSlotGO::targetCountryChange_inputfield,
         &EventAction::TargetCountryName, "Dänemark", "Denmark", "Dänemark"},
        {ActionTypes::COUNTRY_CHANGE, &EventActionSlotGO::targetCountryChange_inputfield,
         &EventAction::TargetCountryName, "Denmark", "Denmark", "Dänemark"},
        {ActionTypes::COUNTRY_CHANGE, &EventActionSlotGO::targetCountryChange_inputfield,
         &EventAction::TargetCountryName, "Prussia", ".Prussia", ".Prussia"},
        {ActionTypes::COUNTRY_CHANGE, &EventActionSlotGO::targetCountryChange_inputfield,
         &EventAction::TargetCountryName, "France", "France", "Frankreich"},
    };
    const auto otherEra = std::make_shared<ModBase>();
    // Both names carry a dot here. Prussia is known from this mod alone and is stored as .Prussia,
    // while France also exists without the mod and keeps its plain name.
    otherEra->CustomCountries.ListOfCustomCountries = {".France", ".Prussia"};
    ModBase::activeMods = {otherEra};
    Write("Bündnis", CheckTypes::TURN_COUNT);
    for (const auto& [type, field, member, written, meant, shown] : cases) {
        EventActionSlotGO& row = Add(type);
        CheckedField& box = (row.*field).written();
        // The box is focused, filled and left again, as an author would do it, before the stored
        // and shown names are compared.
        box.SetFocused(true);
        box.SetValue(written);
        box.SetFocused(false);
        EXPECT_EQ((*row.GetEventAction()).*member, meant);
        EXPECT_EQ(box.value(), shown);
    }
    // The active mods and the language are static and would carry over into later tests, so both
    // are put back. The checks above are EXPECTs, which don't leave the test early, so these lines
    // are still reached when one of them fails.
    ModBase::activeMods.clear();
    LocalizationManager::SetLanguage(GameLanguages::EN);
}

TEST_F(EventsEditor, ATownThatNobodyCanTakeIsNoticed) {
    Write("A new town", CheckTypes::TURN_COUNT);
    EventActionSlotGO& town = Add(ActionTypes::ADD_VP);
    Place(town, 0, 0);
    EXPECT_FALSE(town.hint.visible()) << "Turku";
    Place(town, 1, 1);
    EXPECT_TRUE(town.hint.visible()) << "a meadow";
    // Only the second action changes here, yet the hint on the first must go away, so a row's hint
    // depends on the other actions of its event too.
    Place(Add(ActionTypes::SET_TILE), 1, 1);
    EXPECT_FALSE(town.hint.visible()) << "the event builds an airport there";
}

TEST_F(EventsEditor, ADateStaysADayOfTheCalendar) {
    Event& event = Write("Date", CheckTypes::DATE);
    // Emptying the box first makes sure that the writing is a change even if the box already
    // showed that text. The date is set a second time because emptying the box may have touched
    // it.
    const auto after = [&](Date date, ValueRow& row, const char* written) {
        event.CheckDate = date;
        row.written().SetValue("");
        event.CheckDate = date;
        row.written().SetValue(written);
        return event.CheckDate.toIsoText().toStdString();
    };
    // There is no 31 February, so the date keeps its old month. In the same way 29 February can't
    // move to a year without a leap day. The last two results do exist in the calendar and are
    // taken.
    EXPECT_EQ(after(Date(1941, 1, 31), panel.form.month_inputfield, "2"), "1941-01-31");
    EXPECT_EQ(after(Date(1940, 2, 29), panel.form.year_inputfield, "1941"), "1940-02-29");
    EXPECT_EQ(after(Date(1940, 2, 28), panel.form.year_inputfield, "99999"), "1939-02-28");
    EXPECT_EQ(after(Date(1940, 3, 9), panel.form.day_inputfield, "31"), "1940-03-31");
}

TEST_F(EventsEditor, ChoicesGoByWhatIsStored) {
    field.nation("Reds");
    field.player("Reds").Country = "Sweden";  // two players of one country
    // Reopening lets the panel take in the new player, who then stands at place 4.
    panel.Hide();
    panel.Open();
    Event& event = Write("War", CheckTypes::WAR_DECLARATION);
    panel.form.player1check_dropdown.list().Choose(4);
    EXPECT_EQ(event.Player1Check, "Reds");
    panel.form.player1check_dropdown.list().Choose(0);
    // The nobody choice is refused for this trigger: the event keeps its player, and the dropdown
    // goes back to showing place 4.
    EXPECT_EQ(event.Player1Check, "Reds");
    EXPECT_EQ(panel.form.player1check_dropdown.list().value(), 4) << "it shows whom the event waits for";
    panel.form.masterPlayer_dropdown.list().Choose(2);
    EXPECT_EQ(event.MasterPlayer, "Sweden");

    panel.form.AIonlyEvent_toggle.toggle().Click();
    panel.form.humanOnlyEvent_toggle.toggle().Click();
    // The two toggles exclude each other, so switching on the second has to switch off the first
    // in the event and on the screen.
    EXPECT_TRUE(event.HumansOnly && !event.AIonly && !panel.form.AIonlyEvent_toggle.toggle().value());

    panel.form.group_dropdown.list().Choose(1);
    EventActionSlotGO& action = Add(ActionTypes::NONE, 4);
    EXPECT_EQ(action.GetEventAction()->TargetPlayerName1, "Reds");
    action.actionType_dropdown.list().Choose(int(ActionTypes::SPAWN_UNIT));
    // Changing the type also resets the player, from Reds to the nation of the event's group,
    // which was set to place 1, Finland.
    EXPECT_EQ(action.GetEventAction()->TargetPlayerName1, "Finland") << "whose event it is";
    action.actionType_dropdown.list().Choose(int(ActionTypes::SET_TILE));
    EXPECT_EQ(action.tiles_dropdown.list().text(), "Airport");
    action.season_dropdown.list().Choose(1);
    EXPECT_EQ(action.GetEventAction()->TileSeason, "Winter");
    action.clone_button.Click();
    EXPECT_EQ(event.EventActions.back()->TileSeason, "Winter");
    // The original goes and the clone remains, which leaves one of two actions.
    panel.actions[0].delete_button.Click();
    EXPECT_EQ(event.EventActions.size(), 1u);
}

TEST_F(EventsEditor, ActionsThatItDoesNotOfferStayAsTheMapHasThem) {
    Event& event = Write("Iceland", CheckTypes::TURN_COUNT);
    for (const ActionTypes type : {ActionTypes::ADD_PLAYER, ActionTypes::REMOVE_PLAYER}) {
        // The actions are put straight into the map because the panel has no way to choose these
        // types. Reopening then makes it build rows for them.
        event.EventActions.push_back(EventAction::New());
        event.EventActions.back()->Type = type;
    }
    panel.Hide();
    panel.Open();
    EXPECT_TRUE(panel.actions[0].allCountries_dropdown.control()->visible());
    EXPECT_TRUE(panel.actions[1].playerTarget1_dropdown.control()->visible());
    // Using a control of such a row must not turn the action into one of the offered types.
    panel.actions[0].allCountries_dropdown.list().Choose(2);
    EXPECT_EQ(event.EventActions[0]->Type, ActionTypes::ADD_PLAYER);
    EXPECT_EQ(event.EventActions[1]->Type, ActionTypes::REMOVE_PLAYER);
}

TEST_F(EventsEditor, TheSentenceTellsWhatIsMissingAndLeadsThere) {
    const Event& event = Write("Fall", CheckTypes::VP_LOSS);
    panel.form.posX_inputfield.written().SetValue("4");
    Add(ActionTypes::CAPITULATION, 0);
    EXPECT_EQ(Markup::ToPlain(panel.sentence.text()),
              "When Lund changes hands, then which player? capitulates.");
    // The panel is closed so that the link has to open it again, select the event and put the
    // focus on the missing player.
    panel.Close();
    Label notice;  // the notice that the map can't be saved
    notice.SetText(EventPanelGO::NameWithLink(event));
    notice.onLink = EventPanelGO::FollowLink;
    notice.ClickLink(0);
    // Gives the interface a little time to follow the link before the focus is checked.
    Host::RunFor(0.2);
    Dropdown& nation = panel.actions[0].playerTarget1_dropdown.list();
    EXPECT_TRUE(nation.focused());
    nation.Choose(2);
    panel.form.chance_inputfield.written().SetValue("50");
    EXPECT_EQ(Markup::ToPlain(panel.sentence.text()),
              "When Lund changes hands, and if luck allows it (50%), then Sweden capitulates.");
}

TEST_F(EventsEditor, ATownStandsOnceInTheListOfLosses) {
    Event& event = Write("Losses", CheckTypes::VPS_LOSSES);
    PortRecorder told;
    for (const char* column : {"0", "2", "2"}) {
        panel.form.posX_inputfield.written().SetValue(column);
        panel.form.posY_inputfield.written().SetValue("0");
        panel.form.addVPLoss_button.Click();
    }
    // Three clicks for two towns: the second Oulu is refused with one message, and the list keeps
    // a single entry for it.
    EXPECT_EQ(told.calls().filter(Translate("error-tile already added")).size(), 1);
    EXPECT_EQ(panel.form.VPsToBeLost_dropdown.text(), "2 : 0, Oulu");
    // Place 0 is Turku, the first one added, so Oulu is what remains after the removal.
    panel.form.VPsToBeLost_dropdown.Choose(0);
    panel.form.removeVPLoss_button.Click();
    EXPECT_EQ(event.VPsToBeLost, (std::vector<Coordinates>{{2, 0}}));
}

TEST_F(EventsEditor, TheRowsOfOneEventServeTheNext) {
    Event& war = Write("War", CheckTypes::TURN_COUNT);
    for (int amount = 1; amount <= 30; ++amount) {
        // The thirty actions go into the event directly, with amounts from 1 to 30, so the row at
        // place n must show n + 1.
        war.EventActions.push_back(EventAction::New());
        war.EventActions.back()->Type = ActionTypes::ADD_MONEY;
        war.EventActions.back()->MoneyAmount = amount;
    }
    Event& thaw = Write("Thaw", CheckTypes::TURN_COUNT);
    Add(ActionTypes::SHOW_MESSAGE).textMessage_inputfield.written().SetValue("It thaws.");
    RowOf("War")->select_button.Click();
    Host::RunFor(0.5);
    // An ASSERT, since the next line reaches for place 29 and must not run with fewer rows.
    ASSERT_EQ(panel.actions.size(), 30) << "those out of sight come later";
    EXPECT_EQ(panel.actions[29].moneyAmount_inputfield.written().value(), "30");
    EXPECT_FALSE(panel.actions[0].textMessage_inputfield.control()->visible());
    panel.actions[0].moneyAmount_inputfield.written().SetValue("7");
    EXPECT_EQ(war.EventActions[0]->MoneyAmount, 7);
    // The first row served Thaw before it served War. Writing 7 into it must reach War's action
    // alone and leave Thaw's at 0.
    EXPECT_EQ(thaw.EventActions[0]->MoneyAmount, 0);
}
