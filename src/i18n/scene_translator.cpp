/*
 * Keeps a register of the living LocalizedText objects and rewrites them when the language
 * changes. The Localize functions and FollowLanguage hang such an object on a control under the
 * name of a part, write it at once and leave it there for later. TranslateScene first changes the
 * font if the script is another, then runs all registered writers, then has the screens redo their
 * own captions. The register is shared by all scenes and has no lock, so this must stay on one
 * thread.
 */
#include "i18n/scene_translator.h"

#include "base/enum_names.h"
#include "base/log.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"
#include "ports/preferences.h"
#include "ports/screens.h"

#include <algorithm>
#include <unordered_set>

// One of the services, and early in a frame, so that nobody sees a scene in the wrong script.
static const InScene<SceneTranslator> kSceneTranslatorInScene({Scene::MainMenu, Scene::Game,
                                                               Scene::MapEditor},
                                                              {.creation = Creation::Services,
                                                               .frame = FrameStep::News});

namespace {

std::unordered_set<LocalizedText*>& LivingTexts() {
    static auto& texts = *new std::unordered_set<LocalizedText*>;  // controls may outlive all statics
    return texts;
}

// A control has one LocalizedText for each part. A second call for the same part replaces its
// function, so the old key is not written again at the next change of language.
void Follow(Control& control, const QString& part, std::function<void()> write) {
    // Direct children only: a control nested inside this one may have a part of the same name.
    auto* text = control.findChild<LocalizedText*>(part, Qt::FindDirectChildrenOnly);
    if (text) {
        text->write = std::move(write);
    } else {
        text = new LocalizedText(control, std::move(write));
        text->setObjectName(part);
    }
    text->write();
}

// A null key is a mistake: the control keeps its text.
void Show(Control& control, const QString& part, const QString& key,
          std::function<void(const QString&)> show) {
    // The reference to the control may be kept, because the LocalizedText that holds this function
    // is the control's child and is destroyed with it.
    Follow(control, part, [&control, key, show = std::move(show)] {
        if (key.isNull())
            return Log::Error("The key for this localized text is null : " + control.objectName());
        show(Translate(key));
    });
}

}  // namespace

LocalizedText::LocalizedText(Control& control, std::function<void()> write)
    : QObject(&control), write(std::move(write)) {
    LivingTexts().insert(this);
}

LocalizedText::~LocalizedText() {
    // Otherwise TranslateScene would call the writer of an object that is gone.
    LivingTexts().erase(this);
}

void Localize(Label& label, const QString& key) {
    Show(label, "caption", key, [&](const QString& text) { label.SetText(text); });
}

void Localize(Button& button, const QString& key) {
    Show(button, "caption", key, [&](const QString& text) { button.SetText(text); });
}

void Localize(UIWindowController& window, const QString& key) {
    Show(window, "title", key, [&](const QString& text) { window.SetTitle(text); });
}

void Localize(TextField& field, const QString& key) {
    Show(field, "placeholder", key, [&](const QString& text) { field.SetPlaceholder(text); });
}

void LocalizeTooltip(Control& control, const QString& key) {
    Show(control, "tooltip", key, [&](const QString& text) { control.SetTooltip(text); });
}

// Shares the "tooltip" part with the version that takes a key, so the later call of the two
// replaces the earlier.
void LocalizeTooltip(Control& control, std::function<QString()> compose) {
    Follow(control, "tooltip", [&control, compose = std::move(compose)] { control.SetTooltip(compose()); });
}

// There is a single "more" part, so a second call on the same control replaces the first function;
// put everything into one.
void FollowLanguage(Control& control, std::function<void()> write) {
    Follow(control, "more", std::move(write));
}

SceneTranslator* SceneTranslator::instance = nullptr;

SceneTranslator::~SceneTranslator() {
    // The next scene's translator may have taken charge already, and its pointer must stay.
    if (instance == this) instance = nullptr;
}

void SceneTranslator::TranslateScene() {
    const GameLanguages language = LocalizationManager::CurrentLanguage();
    // The previous language starts as English, so a first run in German or Russian leaves the font
    // alone, while one in Japanese changes it.
    if (GetFontToUse(language) != GetFontToUse(_previousGameLanguage)) {
        const auto& names = NamesOf(language).values;
        const auto font = static_cast<int32_t>(GetFontToUse(language));
        // Screens takes the font by its language's code, such as "JP". The search finds a row
        // because GetFontToUse returns only languages that NamesOf lists.
        Screens::UseFontOf(
            std::find_if(names.begin(), names.end(), [&](auto& name) { return name.second == font; })->first);
    }
    // A writer must not create or destroy a LocalizedText, since that would change the set during
    // this walk.
    for (LocalizedText* text : LivingTexts()) text->write();
    Screens::Retranslate();
    _previousGameLanguage = language;
}

GameLanguages SceneTranslator::GetFontToUse(GameLanguages language) {
    switch (language) {
        case GameLanguages::CNS:
        case GameLanguages::CNT:
        case GameLanguages::JP:
        case GameLanguages::KR:
            return language;
        default:
            return GameLanguages::EN;
    }
}
