// What the player has achieved, as the platform keeps it. No rule of the game reports anything yet.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

// Outlives the scenes.
class AchievementsManager : public Component {
    Q_OBJECT

  public:
    static inline Handle<AchievementsManager> Instance;

    struct Achievements {
        static constexpr const char* ACHIEVEMENT_1 = "com.quillmoorstudio.vardenhold.achievement1";
    };

    void Authenticate(std::function<void(bool isSignedIn)> onDone = {});
    void ShowAchievementsUI();  // the platform's own list
    void Unlock(const QString& achievementId) { Report(achievementId, 100); }
    void Report(const QString& achievementId, double percent0to100);

  protected:
    void OnFirstFrame() override { Authenticate(); }
};

// An achievement in a list.
class AchievementElementUI : public QObject {
    Q_OBJECT
    CONTROL(Picture, base_image)
    CONTROL(Label, name_text)
    CONTROL(Label, description_text)

  public:
    void Setup(bool isUnlocked, const QString& name, const QString& description);
};
