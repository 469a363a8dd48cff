/*
 * Connects the menus with the platform's achievement service: it creates the manager, offers an
 * entry in the menu, signs the player in and reports progress. The entry uses the manager without
 * a check, so Instance must be set before it can be pressed; the change to the main menu sees to
 * that.
 */
#include "menus/achievements.h"

#include "base/log.h"
#include "host/scenes.h"
#include "menus/menu_entry.h"
#include "ports/achievements.h"

namespace {

namespace Service = AchievementService;

// The first menu creates the manager.
const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    // Later returns to the menu find Instance set and add no second manager.
    if (to == Scene::MainMenu && !AchievementsManager::Instance)
        AchievementsManager::Instance = &Scenes::Program().Add<AchievementsManager>();
});

const MenuEntry kAchievementsEntry({.place = 65,
                                    .icon = "medal",
                                    .caption = "btn-achievements",
                                    .tooltip = "tooltip-achievements",
                                    .press = [] { AchievementsManager::Instance->ShowAchievementsUI(); },
                                    .isOffered = [] { return Service::IsThere(); }});

QString Word(bool value) {
    return value ? "True" : "False";
}

}  // namespace

// Someone who is signed in already gets the answer before this returns, others when the service
// calls back. onDone may be empty.
void AchievementsManager::Authenticate(std::function<void(bool)> onDone) {
    if (!Service::IsSignedIn()) {
        return Service::SignIn([onDone = std::move(onDone)](bool isSignedIn) {
            Log::Info("Game Center auth: " + Word(isSignedIn));
            if (onDone) onDone(isSignedIn);
        });
    }
    if (onDone) onDone(true);
}

void AchievementsManager::ShowAchievementsUI() {
    if (Service::IsSignedIn()) return Service::ShowScreen();
    Authenticate([](bool) { Service::ShowScreen(); });  // the platform tells what is wrong
}

void AchievementsManager::Report(const QString& achievementId, double percent0to100) {
    const QString what = achievementId + " => " + QString::number(percent0to100) + '%';
    if (!Service::IsThere())
        return Log::Info("[Achievements] Would report " + what + ", but not running on iOS.");
    // The callback holds its own copy of the text, as the answer may come after Report has
    // returned.
    Service::Report(achievementId, percent0to100,
                    [what](bool hasWorked) { Log::Info("Report " + what + " : " + Word(hasWorked)); });
}

void AchievementElementUI::Setup(bool isUnlocked, const QString& name, const QString& description) {
    // Both texts are escaped here, so callers pass them plain.
    name_text = Markup::Escape(name);
    description_text = Markup::Escape(description);
    base_image.SetPath(isUnlocked ? "UI/Achievements/Unlocked" : "UI/Achievements/Locked");
}
