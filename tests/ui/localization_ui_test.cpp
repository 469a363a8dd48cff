/*
 * Opens the language menu in the main menu and picks a flag. The choice must reach the settings
 * and the icon, and close the menu.
 */
#include "ui/localization_ui.h"

#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "support/host.h"

#include <gtest/gtest.h>

namespace {

class LanguagePicker : public HostTest {
  protected:
    LanguagePicker() {
        Scenes::Load(Scene::MainMenu);
        Host::Frame(0.01);
    }
    // The language is shared by the whole program, so English is restored for the tests that
    // follow.
    ~LanguagePicker() override { LocalizationManager::SetLanguage(GameLanguages::EN); }
};

}  // namespace

TEST_F(LanguagePicker, ChangesTheLanguageByItsFlag) {
    auto& picker = *Scenes::Root().Find<LocalizationUI>();
    PlayerSettings::Instance().Language = GameLanguages::JP;
    // Each click opens or closes the menu, so an odd number leaves it open.
    for (int i = 0; i < 3; ++i) picker.languages.Click();
    EXPECT_TRUE(picker._languageSelectionMenu.visible());
    ASSERT_GE(picker._languages_container.size(), 1);
    EXPECT_EQ(picker._languages_container[0].image.path(), "UI/Localization/Flags/EN");
    picker._languages_container[0].button.Click();
    EXPECT_EQ(PlayerSettings::Instance().Language, GameLanguages::EN);
    EXPECT_EQ(picker._activeLocaleIcon_image.path(), "UI/Localization/Flags/EN");
    EXPECT_FALSE(picker._languageSelectionMenu.visible());
}
