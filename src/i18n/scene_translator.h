// Keeps what the open scene shows in the player's language and script. Fixed captions of controls name their
// key once, `Localize(add, "btn-add")`, and follow every change of language; captions that stand in a
// screen's own file are written there as qsTr("btn-add").
#pragma once

#include "host/component.h"
#include "host/controls/button.h"
#include "host/controls/label.h"
#include "host/controls/text_field.h"
#include "host/controls/window.h"
#include "i18n/game_languages.h"

#include <functional>

// What a control shows in the player's language. It belongs to the control.
class LocalizedText : public QObject {
    Q_OBJECT

  public:
    LocalizedText(Control& control, std::function<void()> write);
    ~LocalizedText() override;

    std::function<void()> write;
};

void Localize(Label& label, const QString& key);
void Localize(Button& button, const QString& key);
void Localize(UIWindowController& window, const QString& key);  // its title
void Localize(TextField& field, const QString& key);            // what it shows while it is empty
void LocalizeTooltip(Control& control, const QString& key);
void LocalizeTooltip(Control& control, std::function<QString()> compose);
// Whatever else is written on the control: now, and after each change of language. `write`, and `compose`
// above, may run when the scene's game has gone: take what you need of it by value.
void FollowLanguage(Control& control, std::function<void()> write);

// Stands in every scene; the newest is in charge.
class SceneTranslator : public Component {
    Q_OBJECT

  public:
    SceneTranslator() { instance = this; }
    ~SceneTranslator() override;

    static SceneTranslator* instance;

    // Before the scene's first frame and after each change of language.
    void TranslateScene();

    // Fonts are named by a language that is written with them. Latin, Greek and Cyrillic share one; Chinese,
    // Japanese and Korean draw the same characters differently.
    static GameLanguages GetFontToUse(GameLanguages language);

  protected:
    void OnFirstFrame() override { TranslateScene(); }

  private:
    GameLanguages _previousGameLanguage = GameLanguages::EN;
};
