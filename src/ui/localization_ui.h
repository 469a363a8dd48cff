// The language picker: a flag that opens the list of languages, which also tells who translated the present
// one.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class LanguageSlotUI : public QObject {
    Q_OBJECT
    CONTROL(Picture, image)
    CONTROL(Button, button)
};

class LocalizationUI : public Component {
    Q_OBJECT
    CONTROL(Button, languages)
    CONTROL(Picture, _activeLocaleIcon_image)
    CONTROL(Label, _translator_text)
    CONTROL(Control, _languageSelectionMenu)
    CONTROL_ROWS(LanguageSlotUI, _languages_container)

  public:
    void ManageLanguagesPanel();  // opens or closes the list
    bool IsListOpen() const { return _languageSelectionMenu.visible(); }
    void SelectLanguage(const QString& languageISOcode);

  protected:
    void OnCreate() override;
    void OnShow() override { UpdateActiveLocaleInfos(); }  // also after the settings were open

  private:
    void OpenLanguageMenu();
    void UpdateActiveLocaleInfos();
};
