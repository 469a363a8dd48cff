/*
 * Sets up one row of the settings screen for whichever kind of setting it is offered. Offer picks
 * the SetUp overload by the type held in the setting's variant; that one ties the controls to the
 * stored value and may leave a function in show_, which Refresh runs to bring the row up to date.
 * Values are read and written in place, either in PlayerSettings or in the rules now in force. The
 * callbacks refer to parts of the setting, so the table it comes from must outlive the row.
 */
#include "menus/settings_row.h"

#include "base/files.h"
#include "core/settings/defaults.h"
#include "host/desktop.h"
#include "host/scenes.h"
#include "i18n/key_label.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QColor>
#include <QDir>

namespace {

// Where the value stands. A battle's rules are shown, but nobody changes them here.
template <typename T>
T& ValueOf(T PlayerSettings::*option) {
    // The type of the member pointer decides between this overload and the next, so a visitor over
    // a variant of both needs no case of its own.
    return PlayerSettings::Instance().*option;
}
template <typename T>
T& ValueOf(T Rules::*rule) {
    return Rules::now().*rule;
}

}  // namespace

void SettingRow::Offer(const Setting& setting, const char* groupCaption) {
    using enum Setting::Works;
    const bool isInBattle = Scenes::Active() == Scene::Game;
    // Must come before SetUp, whose overloads read the caption and meaning from it. Nothing clears
    // show_ or the handlers of an earlier setting, so a row takes one setting for life; the menu
    // makes new rows instead.
    setting_ = &setting;
    heading.SetVisible(groupCaption);
    if (groupCaption) Localize(heading, groupCaption);
    Localize(meaning, setting.meaning);
    // For a key this is only a start: its show_ writes another note during the Refresh below.
    note.SetVisible(setting.works == AfterRestart || (setting.works == InNextBattle && isInBattle));
    Localize(note, setting.works == AfterRestart ? "info-works after restart" : "info-works in next battle");
    std::visit([this](const auto& way) { SetUp(way); }, setting.way);
    if (!control()) Localize(name, setting.caption);
    // Comes after the plain name is set, because a scale replaces that name with one that includes
    // its value.
    Refresh();
}

void SettingRow::Refresh() {
    if (kind == "list") FillChoices();
    Show();
    if (show_) show_();
    // Held last, after the steps above have set up the controls.
    if (Scenes::Active() == Scene::Game && setting_->IsRule()) Hold();
    // Has to follow show_, which may have put another text there for a list.
    meaning.SetVisible(!meaning.text().isEmpty());
}

void SettingRow::Hold() {
    const QString reason = Translate("info-rules of this game");
    for (Control* one : std::initializer_list<Control*>{control(), &slider, &easier, &harder}) {
        // Not every kind of row has a control of its own, so the first may be null.
        if (one) one->Refuse(reason);
    }
}

void SettingRow::SetUp(const SwitchSetting& way) {
    ValueRow::Offer(
        setting_->caption, "",
        SwitchedValue{
            .read = [&way] { return std::visit([](auto option) { return ValueOf(option); }, way.option); },
            .write =
                [this, &way](bool isOn) {
                    std::visit([isOn](auto option) { ValueOf(option) = isOn; }, way.option);
                    if (way.apply) way.apply();
                    // The menu assigns onChanged only after Offer has returned, so it is reached
                    // through the row at the click; a copy taken here would be empty.
                    onChanged();
                }});
    toggle().SetText({});  // the name stands beside it
}

void SettingRow::ShowScale(const ScaleSetting& way, float value) {
    const QString text = way.text(value);
    name = way.hasOwnText ? text : Captioned(Translate(setting_->caption), text);
}

void SettingRow::SetUp(const ScaleSetting& way) {
    kind = "slider";
    // Does not call onChanged: moving a scale leaves the other rows as they are.
    const auto store = [this, &way](float value) {
        std::visit([value](auto number) { ValueOf(number) = value; }, way.number);
        if (way.apply) way.apply(value);
    };
    slider.SetRange(way.from, way.to, way.number.index() > 0);
    show_ = [this, &way] {
        const float value = std::visit([](auto number) { return float(ValueOf(number)); }, way.number);
        slider.SetValueWithoutNotify(value);
        ShowScale(way, value);
    };
    slider.onValueChanged = [this, &way, store](float value) {
        ShowScale(way, value);
        // While the slider is dragged the text follows at once, but a setting that waits is stored
        // and applied only on release, with the value the slider has then.
        if (!way.waitsForRelease) store(value);
    };
    if (way.waitsForRelease) onReleased_ = [this, store] { store(slider.value()); };
}

void SettingRow::SetUp(const ListSetting& way) {
    ValueRow::Offer(setting_->caption, "",
                    ChosenValue{.options = way.options, .read = way.chosen, .write = [this, &way](int place) {
                                    way.choose(place);
                                    // Refreshes all rows, this one too. Refresh fills lists anew,
                                    // so a choice may change the options themselves.
                                    onChanged();
                                }});
    show_ = [this, &way] {
        if (way.picture) picture.SetPath(way.picture());
        if (way.meaning) meaning = Markup::Escape(way.meaning());
    };
}

void SettingRow::SetUp(const DifficultySetting&) {
    kind = "steps";
    show_ = [this] { step = PlayerSettings::GetLocalizedDifficulty(ValueOf(&Rules::difficulty)); };
    const auto stepBy = [this](int by) {
        return [this, by] {
            Sounds::PlayUISound("Click");
            // Kept within 1 to 4: at 4, a step up leaves 4.
            ValueOf(&Rules::difficulty) = std::clamp(ValueOf(&Rules::difficulty) + by, 1, 4);
            Refresh();
        };
    };
    easier.onClick = stepBy(-1);
    harder.onClick = stepBy(1);
}

void SettingRow::SetUp(const ColorSetting& way) {
    const auto write = [&way, meaning = setting_->meaning](QString& written) {
        // Takes whatever QColor can read and keeps it in one form: "red" and "#f00" are both
        // stored as "#ff0000". For anything else the setting stays as it was, and the row's
        // meaning is returned as the complaint; an empty text tells that the colour was stored.
        const QColor color(written.trimmed());
        if (!color.isValid()) return Translate(meaning);
        PlayerSettings::Instance().*way.color = color.name();
        return QString();
    };
    ValueRow::Offer(setting_->caption, "",
                    {.kind = WrittenValue::Line,
                     .read = [&way] { return PlayerSettings::Instance().*way.color; },
                     .write = write,
                     .isWhole = true});
}

void SettingRow::SetUp(const FolderSetting& way) {
    kind = "button";
    show_ = [this] { button.SetText(Translate("btn-open folder")); };
    button.onClick = WithClick([&way] {
        const QString folder = Files::DataFolder() + '/' + way.folder;
        // The folder may not exist before its first use; mkpath does nothing if it does.
        QDir().mkpath(folder);
        Desktop::OpenFolder(folder);
    });
}

// The key that the action has after a restart: actions without which nobody can play get theirs back.
static KeyCode KeyAfterRestart(const QString& action) {
    // Fresh settings that are given only the needed keys, apart from those of the player, which
    // stay untouched.
    PlayerSettings unbound;
    Defaults::BindNeededKeys(unbound);
    return unbound.GetKey(action);
}

// What else the key does, as the list calls it: "Camera – Move up".
static QString OtherUsesOf(const KeySetting& way) {
    const KeyCode key = PlayerSettings::Instance().GetKey(way.action);
    QStringList uses;
    for (const SettingsGroup& group : AllSettings().back().groups) {
        for (const Setting& setting : group.settings) {
            const QString other = std::get<KeySetting>(setting.way).action;
            // Without the test for None, all actions that have no key would count as sharing one.
            if (key != KeyCode::None && other != way.action &&
                PlayerSettings::Instance().GetKey(other) == key)
                uses << Translate(group.caption) + QString(" \u2013 ") + Translate(setting.caption);
        }
    }
    return JoinNames(uses);
}

void SettingRow::SetUp(const KeySetting& way) {
    kind = "button";
    // Worked out once, as it doesn't depend on the player's keys.
    const QString usual = Markup::Escape(KeyLabel(KeyAfterRestart(way.action)));
    show_ = [this, &way, usual] {
        const QString label = KeyLabel(PlayerSettings::Instance().GetKey(way.action));
        button.SetText(label.isEmpty() ? Translate("txt-none") : Markup::Escape(label));
        const QString others = OtherUsesOf(way);
        // The note has two uses. An action without a key tells which one returns after a restart;
        // one with a key tells what else that key does. If there is nothing to name in either
        // case, the note is hidden.
        note = label.isEmpty() ? Translate("info-key comes back").replace("{0}", usual)
                               : Translate("info-key does also").replace("{0}", Markup::Escape(others));
        note.SetVisible(!(label.isEmpty() ? usual : others).isEmpty());
    };
    // Only asks for a key; the menu runs the capture and refreshes all rows afterwards, since a
    // new key can change the notes of others.
    button.onClick = WithClick([this, &way] { onKeyAsked(way.action); });
}
