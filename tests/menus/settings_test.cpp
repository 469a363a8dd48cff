/*
 * Works the settings menu as a player would and checks what reaches the player's settings and
 * their file. Pages and searches fill the menu's rows, and the rows change one shared settings
 * object. The fixture holds that object by reference, so resetting or loading it in place is seen
 * by the tests at once. Some changes wait for a further step: a released slider, a confirmed
 * question or the next key press.
 */
#include "core/persistence/object_blob.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/settings_menu.h"
#include "support/battlefield.h"
#include "support/captions.h"
#include "support/host.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>
#include <set>

namespace {

class Settings : public HostTest {
  protected:
    // The menu is fetched here and not in an initialiser, because the main menu scene has to be
    // loaded and given a frame first.
    Settings() {
        Scenes::Load(Scene::MainMenu);
        Host::Frame(0.01);
        PlayerSettings::Reset();
        menu = SettingsMenu::instance;
        menu->Show();
    }
    // The words must narrow the list to a single row. The reference points into the menu's rows,
    // so use it before the next search fills them again.
    SettingRow& Find(const QString& words) {
        menu->search.SetValue(words);
        EXPECT_EQ(menu->rows.size(), 1) << words.toStdString();
        return menu->rows[0];
    }
    static QByteArray Stored() { return Utils::ObjectToBlob(Boxed::borrow(PlayerSettings::Instance())); }

    PlayerSettings& settings = PlayerSettings::Instance();
    SettingsMenu* menu;
};

}  // namespace

TEST_F(Settings, EachRowChangesTheSettingThatItShows) {
    std::set<qsizetype> changed;  // places in the stored settings
    size_t switches = 0;
    settings.IsAISlowMode = false;  // other switches would turn this one off
    for (int page = 0; page < menu->pages.size(); ++page) {
        menu->SelectSettingsCategory(page);
        for (SettingRow& row : menu->rows) {
            if (row.kind != "toggle") continue;
            // The settings are stored before and after the click, and the first byte that differs
            // marks the setting's place. The second click restores the old state for the next row.
            // Two rows for one setting would give the same place twice and leave fewer places than
            // switches.
            const QByteArray before = Stored();
            const bool wasOn = row.toggle().value();
            row.toggle().Click();
            EXPECT_NE(row.toggle().value(), wasOn) << row.name.text().toStdString();
            const QByteArray after = Stored();
            row.toggle().Click();
            ASSERT_EQ(before.size(), after.size());
            const auto place = std::mismatch(before.begin(), before.end(), after.begin()).first;
            changed.insert(place - before.begin());
            ++switches;
        }
    }
    // Without any switches the comparison below would hold as 0 equals 0.
    EXPECT_GT(switches, 0u);
    EXPECT_EQ(changed.size(), switches) << "two rows change the same setting";
}

TEST_F(Settings, ComputerPlayersHaveOnePaceAtMost) {
    settings.IsAISlowMode = settings.FastAllies = true;
    menu->search.SetValue(" AI ");
    const auto toggle = [&](const char* name) -> Toggle& {
        for (SettingRow& row : menu->rows) {
            if (row.name.text() == Translate(name)) return row.toggle();
        }
        // A reference has to be returned, so a missing row ends the test with an exception that
        // carries its name.
        throw std::out_of_range(name);
    };
    toggle("tggl-fast AI").Click();
    EXPECT_TRUE(settings.FastAI && !settings.IsAISlowMode && !settings.FastAllies);
    EXPECT_TRUE(toggle("tggl-fast AI").value() && !toggle("tggl-slow AI").value());
    toggle("tggl-fast AI").Click();
    EXPECT_FALSE(settings.FastAI || settings.IsAISlowMode || settings.FastAllies);
}

TEST_F(Settings, SlidersAndStepsSayWhatTheySet) {
    SettingRow& zoom = Find("zoom speed");
    // The caption cuts the value off instead of rounding it, x1.5 and not x1.6, while the setting
    // keeps the full 1.57.
    zoom.slider.Drag(1.57f);
    EXPECT_EQ(zoom.name.text(), "Zoom speed: x1.5");
    EXPECT_FLOAT_EQ(settings.ZoomFactor, 1.57f);

    SettingRow& scale = Find("Interface scale");
    const float before = settings.UIScale;
    scale.slider.Drag(1.25f);
    EXPECT_EQ(scale.name.text(), "Interface scale: 125%");
    EXPECT_EQ(settings.UIScale, before) << "the screen would move under the pointer";
    scale.ReleaseSlider();
    EXPECT_EQ(settings.UIScale, 1.25f);

    SettingRow& difficulty = Find("difficulty income");
    // Five clicks are more than the three steps between 1 and 4, so both loops also show that the
    // buttons stop at the ends of the range.
    for (int i = 0; i < 5; ++i) difficulty.harder.Click();
    EXPECT_EQ(settings.ownRules.difficulty, 4);
    EXPECT_EQ(difficulty.step.text(), Translate("txt-hardcore"));
    for (int i = 0; i < 5; ++i) difficulty.easier.Click();
    EXPECT_EQ(settings.ownRules.difficulty, 1);
}

TEST_F(Settings, TheFileIsWrittenWhenTheScreenCloses) {
    Find("colour-blind").toggle().Click();
    menu->GoBack();
    // Wipes the value in memory, so that it can only come back from the file.
    settings = PlayerSettings();
    PlayerSettings::Load();
    EXPECT_TRUE(settings.ColorBlindMode);
}

TEST_F(Settings, ActionsThatOnceSharedAKeyGetTheirOwn) {
    const auto loadShared = [&] {
        settings.EndTurn = settings.Disband;
        settings.TogglePoliticalMap = settings.ManageMinimap = KeyCode::M;
        PlayerSettings::Save();
        PlayerSettings::Load();
    };
    settings.GameVersion = "8.3.11";
    loadShared();
    EXPECT_EQ(settings.Disband, KeyCode::Delete);
    EXPECT_EQ(settings.EndTurn, KeyCode::T);
    EXPECT_EQ(settings.TogglePoliticalMap, KeyCode::M);
    EXPECT_EQ(settings.ManageMinimap, KeyCode::F8);
    // The old version number is not set again before this round, so the shared keys now count as
    // chosen and are left alone.
    loadShared();
    EXPECT_EQ(settings.EndTurn, settings.Disband) << "the player's own choice stays";
    EXPECT_EQ(settings.ManageMinimap, settings.TogglePoliticalMap);
}

TEST_F(Settings, GoBackToTheDefaultsAfterAQuestion) {
    settings.MusicVolume = 0;
    settings.ownRules.prototypesDisabled = true;
    menu->reset.Click();
    EXPECT_EQ(settings.MusicVolume, 0);
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_EQ(settings.MusicVolume, 0.5f);
    EXPECT_TRUE(settings.ownRules.prototypesDisabled);
}

TEST_F(Settings, KeysAreTakenFromWhatIsPressedNext) {
    SettingRow& undo = Find("undo the last");
    Input::Press(KeyCode::Mouse0);  // the click itself, of which the next frame hears
    undo.button.Click();
    Host::Frame(0.02);
    EXPECT_EQ(settings.Undo, KeyCode::U) << "that press was not meant, and the program may end now";
    Input::Release(KeyCode::Mouse0);
    Host::Frame(0.02);

    Input::Press(KeyCode::LeftShift);
    Input::Press(KeyCode::B);
    Host::Frame(0.02);
    EXPECT_EQ(settings.Undo, KeyCode::B) << "the lowest of a chord";
    EXPECT_EQ(undo.button.text(), "B");
    Input::ReleaseAll();
    Host::Frame(0.02);

    undo.button.Click();
    Host::Frame(0.02);
    // Escape clears the key instead of being assigned. The menu holds on to it until it is
    // released, so that the same press does not also close something.
    Input::Press(KeyCode::Escape);
    Host::Frame(0.02);
    EXPECT_EQ(settings.Undo, KeyCode::None);
    EXPECT_TRUE(menu->HoldsEscape()) << "nobody else shall hear this Escape";
    Input::Release(KeyCode::Escape);
    Host::Frame(0.02);
    EXPECT_FALSE(menu->HoldsEscape());

    settings.Undo = KeyCode::V;
    undo.button.Click();
    // Ends the wait without a new key: the button shows the current one again and the prompt is
    // emptied.
    menu->KeepKey();
    EXPECT_EQ(undo.button.text(), "V");
    EXPECT_FALSE(menu->awaited.text().size());

    settings.Undo = KeyCode::W;
    undo.Refresh();
    EXPECT_TRUE(undo.note.visible());
    EXPECT_EQ(undo.note.text(), QString("Also: Camera \u2013 Move up"));
}

// Does without the fixture, which would load the main menu, and builds a battle instead. While it
// runs, a switch for the rules refuses the click and gives a reason, whereas a personal setting
// can still be changed.
TEST(SettingsInABattle, LeaveItsRulesAlone) {
    Battlefield field{3, 3};
    SettingsMenu::instance->Show();
    SettingsMenu::instance->search.SetValue("stricter");
    Toggle& stricter = SettingsMenu::instance->rows[0].toggle();
    EXPECT_FALSE(stricter.Click());
    EXPECT_FALSE(stricter.refusal().isEmpty());
    SettingsMenu::instance->search.SetValue("colour-blind");
    EXPECT_TRUE(SettingsMenu::instance->rows[0].toggle().Click());
}
