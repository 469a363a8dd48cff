// An author makes a mod in the game: a country with a unit and a hero, and better pay for towns.
#include "core/content/mod_base.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/database.h"
#include "core/world/tile.h"
#include "editor/content/country_editor.h"
#include "editor/content/heroes_editor.h"
#include "editor/content/tile_editor.h"
#include "editor/content/unit_editor.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/mod_panel.h"
#include "mods/mods_manager.h"
#include "player.h"
#include "support/content_form.h"
#include "support/host.h"
#include "ui/dialogs.h"

namespace {

// A test begins in the main menu once the mods have loaded. The window is declared before the
// player, who holds a reference to it and shows it while being built.
class Author : public HostTest {
  protected:
    Author() {
        Scenes::Load(Scene::MainMenu);
        player.WaitForMenu();
    }
    // The list of active mods is static and outlives the fixture, so it is emptied here, or the
    // next test in this process would begin with this mod's content.
    ~Author() override { ModBase::activeMods.clear(); }

    void Press(Rows<EditorAction>& actions, const char* caption) {
        player.Press(actions, &EditorAction::button, caption);
    }
    void Write(ContentEditor& editor, const char* member, const QString& text) {
        player.WriteOver(FieldOf(editor, member).written(), text);
    }
    void Pick(ContentEditor& editor, const char* member, const QString& text) {
        player.Pick(FieldOf(editor, member).list(), text);
    }
    // Picks the mod in the editor each time, so that what is made next belongs to it. The mod must
    // be active by then, or the list has no such choice.
    void Open(ContentEditor& editor, const char* entry) {
        player.Choose(entry);
        player.WaitFor(entry, [&] { return editor.shown(); });
        player.Pick(editor.mods_Dropdown, "northern lights");
    }
    // Escape closes what is said, then the panel, which may say something again.
    void GoBack() {
        // One Escape closes one thing, so both conditions are asked again after each key.
        while (MainMenu::instance->isCovered() || Scenes::Root().Find<MessageBoxGO>())
            player.Key(Qt::Key_Escape);
    }

    GameWindow window{QSize(1600, 900)};
    PlayerAtWindow player{window};
};

}  // namespace

TEST_F(Author, MakesAModInTheGame) {
    player.Choose("btn-mods");
    ModPanelGO& mods = *ModPanelGO::instance;
    player.WriteOver(mods.modName_inputfield, "northern lights");
    player.Press(mods.create_button, "create");
    // The row appears some frames after the press, and availableMods[0] below needs it.
    player.WaitFor("the mod", [&] { return mods.availableMods.size() == 1; });
    // The list is written anew while the mod's folder grows: a press in that moment is lost.
    while (mods.activeMods.size() == 0) {
        player.Press(mods.availableMods[0].manageMod_button, "the mod's switch");
    }
    player.Press(mods.apply_button, "apply");
    // The panel's own activeMods only shows the choice. ModBase::activeMods is filled once the
    // content is really there, and the editors need that.
    player.WaitFor("the mod's content", [] { return ModBase::activeMods.size() == 1; });
    GoBack();

    player.Choose("btn-editors");
    CountryEditor& countries = *CountryEditor::instance;
    Open(countries, "btn-countries editor");
    Press(countries.actions, "btn-create country");
    Write(countries, "Name", "Pohjola");
    Press(countries.recordActions, "btn-add");
    GoBack();

    HeroesEditor& heroes = *HeroesEditor::instance;
    Open(heroes, "btn-heroes editor");
    Press(heroes.actions, "btn-create hero");
    Write(heroes, "Name", "Louhi");
    // Works only because the country was added before: Pick looks for it among the list's options.
    Pick(heroes, "Country", "Pohjola");
    // The list shows translated types, while the country above is called by the name the author
    // wrote.
    Pick(heroes, "Type", Translate("Ground"));
    Write(heroes, "YearStartAvailability", "1939");
    Write(heroes, "YearStopAvailability", "1945");
    Press(heroes.recordActions, "btn-add");
    GoBack();

    UnitEditor& units = *UnitEditor::instance;
    Open(units, "btn-units editor");
    player.WriteOver(units.research_InputField, "Country = Finland AND Type = Infantry");
    player.WaitFor("the units", [&] { return units.list.length() > 0; });
    player.Press(units.list[0].button, "a unit");
    // The copy is taken while the found unit is still chosen. The new record then receives it, and
    // name and country are written last, so that pasting can't replace them.
    Press(units.recordActions, "btn-copy unit");
    Press(units.actions, "btn-create unit");
    Press(units.recordActions, "btn-paste unit");
    Write(units, "Name", "Ice walkers");
    Pick(units, "Country", "Pohjola");
    Press(units.recordActions, "btn-add unit");
    GoBack();

    TileEditor& tiles = *TileEditor::instance;
    Open(tiles, "btn-tiles editor");
    player.WriteOver(tiles.research_InputField, "town");
    player.Press(tiles.list[0].button, "the town");
    // No button to add follows here, since the tile exists already and is only changed.
    Write(tiles, "MoneyProductionPerTurn", "77");
    GoBack();

    // After the next start everything is there.
    ModsManager::instance->LoadAllMods();
    // Loading goes on over several frames, and the database is read only after it.
    player.WaitFor("the reload", [] { return !ModsManager::IsLoading(); });
    const std::vector<Symbol> known = Database::Countries();
    // Counting instead of finding also catches a country that was loaded twice.
    EXPECT_EQ(std::count(known.begin(), known.end(), Symbol("Pohjola")), 1);
    ASSERT_EQ(Utils::GetAllHeroes().size(), 1u);
    EXPECT_EQ(Utils::GetAllHeroes()[0]->YearStopAvailability, 1945);
    const Unit* unit = Utils::FindUnitClass("Ice walkers", "Pohjola");
    ASSERT_TRUE(unit);
    // The test never writes MaxHP, so a value above zero must have come with the pasted unit.
    EXPECT_GT(unit->MaxHP, 0);
    EXPECT_EQ(Database::TryGetTile("Town", "Summer")->MoneyProductionPerTurn, 77);
}
