// An author makes a mod in the game: a country with a unit and a hero, and better pay for towns.
#include "core/content/mod_base.h"
#include "core/world/database.h"
#include "core/world/tile.h"
#include "editor/content/country_editor.h"
#include "editor/content/heroes_editor.h"
#include "editor/content/tile_editor.h"
#include "editor/content/unit_editor.h"
#include "heroes/hero.h"
#include "host/scenes.h"
#include "menus/main_menu.h"
#include "menus/mod_panel.h"
#include "mods/mods_manager.h"
#include "player.h"
#include "support/host.h"
#include "ui/dialogs.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

namespace {

class Author : public HostTest {
  protected:
    Author() {
        Scenes::Load(Scene::MainMenu);
        WaitForMenu();
    }
    ~Author() override { ModBase::activeMods.clear(); }

    void WaitForMenu() {
        player.WaitFor("the menu", [] {
            return MainMenu::instance && MainMenu::instance->entries.size() > 0 && !ModsManager::IsLoading();
        });
    }
    void Choose(const char* caption) {
        for (MenuRow& row : MainMenu::instance->entries) {
            if (row.entry.text() == caption) return player.Press(row.entry, caption);
        }
        FAIL() << "the menu has no " << caption;
    }
    void Press(Rows<EditorAction>& actions, const char* caption) {
        for (EditorAction& action : actions) {
            if (action.button.text() == caption) return player.Press(action.button, caption);
        }
        FAIL() << "the editor has no " << caption;
    }
    void Open(ContentEditor& editor, const char* entry) {
        Choose(entry);
        player.WaitFor(entry, [&] { return editor.shown(); });
        player.Pick(editor.mods_Dropdown, "northern lights");
    }
    // Escape closes what is said, then the panel, which may say something again.
    void GoBack() {
        while (MainMenu::instance->isCovered() || Scenes::Root().Find<MessageBoxGO>())
            player.Key(Qt::Key_Escape);
    }

    GameWindow window{QSize(1600, 900)};
    PlayerAtWindow player{window};
};

}  // namespace

TEST_F(Author, MakesAModInTheGame) {
    Choose("Mods");
    ModPanelGO& mods = *ModPanelGO::instance;
    player.WriteOver(mods.modName_inputfield, "northern lights");
    player.Press(mods.create_button, "create");
    player.WaitFor("the mod", [&] { return mods.availableMods.size() == 1; });
    // The list is written anew while the mod's folder grows: a press in that moment is lost.
    while (mods.activeMods.size() == 0) {
        player.Press(mods.availableMods[0].manageMod_button, "the mod's switch");
    }
    player.Press(mods.apply_button, "apply");
    player.WaitFor("the mod's content", [] { return ModBase::activeMods.size() == 1; });
    GoBack();

    Choose("Editors");
    CountryEditor& countries = *CountryEditor::instance;
    Open(countries, "Countries Editor");
    Press(countries.actions, "Create new country");
    player.WriteOver(countries.sections[0].fields[0].written(), "Pohjola");
    Press(countries.recordActions, "Add");
    GoBack();

    HeroesEditor& heroes = *HeroesEditor::instance;
    Open(heroes, "Heroes Editor");
    Press(heroes.actions, "Create new hero");
    Rows<FieldRow>& hero = heroes.sections[0].fields;
    player.WriteOver(hero[0].written(), "Louhi");
    player.Pick(hero[1].list(), "Pohjola");
    player.Pick(hero[2].list(), "Ground");
    player.WriteOver(hero[3].written(), "1939");
    player.WriteOver(hero[4].written(), "1945");
    Press(heroes.recordActions, "Add");
    GoBack();

    UnitEditor& units = *UnitEditor::instance;
    Open(units, "Units Editor");
    player.WriteOver(units.research_InputField, "Country = Finland AND Type = Infantry");
    player.WaitFor("the units", [&] { return units.list.length() > 0; });
    player.Press(units.list[0].button, "a unit");
    Press(units.recordActions, "Copy unit");
    Press(units.actions, "Create new unit");
    Press(units.recordActions, "Paste unit");
    player.WriteOver(units.sections[0].fields[0].written(), "Ice walkers");
    player.Pick(units.sections[0].fields[1].list(), "Pohjola");
    Press(units.recordActions, "Add unit");
    GoBack();

    TileEditor& tiles = *TileEditor::instance;
    Open(tiles, "Tiles Editor");
    player.WriteOver(tiles.research_InputField, "town");
    player.Press(tiles.list[0].button, "the town");
    player.WriteOver(tiles.sections[1].fields[0].written(), "77");
    GoBack();

    // After the next start everything is there.
    ModsManager::instance->LoadAllMods();
    player.WaitFor("the reload", [] { return !ModsManager::IsLoading(); });
    const std::vector<Symbol> known = Database::Countries();
    EXPECT_EQ(std::count(known.begin(), known.end(), Symbol("Pohjola")), 1);
    ASSERT_EQ(Utils::GetAllHeroes().size(), 1u);
    EXPECT_EQ(Utils::GetAllHeroes()[0]->YearStopAvailability, 1945);
    const Unit* unit = Utils::FindUnitClass("Ice walkers", "Pohjola");
    ASSERT_TRUE(unit);
    EXPECT_GT(unit->MaxHP, 0);
    EXPECT_EQ(Database::TryGetTile("Town", "Summer")->MoneyProductionPerTurn, 77);
}
