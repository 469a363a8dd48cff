/*
 * Writes a running battle in five ways and checks that a unit on its way and a shot still due are
 * settled in the game's data. For each way a fresh field is brought into that unfinished state,
 * the way's function is called through the table, and the tiles, the victim's health and the
 * serialized game are read afterwards.
 */
#include "battle/saving.h"

#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "core/persistence/object_blob.h"
#include "menus/saves_menu.h"
#include "online/client/server.h"
#include "ports/shell.h"
#include "support/drawn_field.h"
#include "support/host.h"
#include "ui/battle/game/quick_save.h"
#include "ui/battle/game/save_when_left.h"

namespace {

struct Way {
    const char* name;
    void (*write)();
};

const Way kWays[] = {
    {"quicksave", QuickSave},
    {"a name of one's own",
     [] {
         SaveMenu::instance->Show();
         SaveMenu::instance->inputField.SetValue("Kollaa");
         SaveMenu::instance->Save();
     }},
    {"leaving", [] { SaveWhenLeft::Leave([] {}); }},
    {"autosave", [] { SaveByTheWay("Round 7"); }},
    {"a turn for the service",
     [] {
         Scenes::Program().Add<Server>();
         GameData::Instance().sessionID = QUuid::createUuid();
         Shell::UploadTurn();
     }},
};

using Saving = HostTest;

}  // namespace

// One unit walks, another waits in an ambush for the shot: a record would know of neither.
TEST_F(Saving, WhoeverWritesTheRunningGamePutsAllOnRecordFirst) {
    errors.Expect("Not authenticated");
    for (const auto& [name, write] : kWays) {
        DrawnField field({"A...B",  //
                          "^^^^^",  //
                          "CdE.F"});
        field.war("Finland", "Soviet Union");
        TakeTurn(field.player("Finland"));
        Unit& walker = field.put("Finland", Kinds::Infantry(), 'A');
        Unit& victim = field.put("Finland", Kinds::Infantry(), 'C');
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        // The enemy stands in the row between C and F; hidden, it doesn't keep the order to F from
        // being accepted.
        field.hide('E');
        const auto order = [&](const Unit& unit, char place) {
            FindPotentialTiles(*unit.unitGO);
            return MoveUnitToTile(*unit.unitGO, field.at(place));
        };
        ASSERT_TRUE(order(walker, 'B'));
        PlayerSettings::Instance().IsQuickMovement = true;
        ASSERT_TRUE(order(victim, 'F'));
        // The state that matters: the walker is off its old tile, and the ambush hasn't cost the
        // victim anything yet.
        ASSERT_FALSE(field.hex('A').GroundUnit);
        ASSERT_EQ(victim.CurrHP, 100);

        write();
        // Any tile will do, as long as one holds the walker.
        EXPECT_TRUE(std::ranges::any_of(field.map().TilesTable, [&](const auto& tile) {
            return tile->GroundUnit.get() == &walker;
        })) << name;
        // The shot still due has been dealt within write(): 100 less 20.
        EXPECT_EQ(victim.CurrHP, 80) << name;
        const QByteArray bytes = Utils::ObjectToBlob(Boxed::borrow(field.game));
        EXPECT_EQ(Utils::ObjectToBlob(Boxed::borrow(field.game)), bytes) << "writing alone changes nothing";
        EXPECT_EQ(victim.CurrHP, 80);
    }
}
