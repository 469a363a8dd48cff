// The game's fonts. A font is a set: for each script the family that draws it.
#pragma once

#include <QFont>
#include <QObject>

class Fonts : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString language READ language WRITE SetLanguage NOTIFY languageChanged)

  public:
    static Fonts& instance();

    // The player's language, by its name in GameLanguages: Chinese, Japanese and Korean write some characters
    // differently.
    const QString& language() const { return language_; }
    void SetLanguage(const QString& language);

    Q_INVOKABLE QFont text(int pixels, int weight, const QString& language) const;     // readouts, condensed
    Q_INVOKABLE QFont heading(int pixels, int weight, const QString& language) const;  // slab serif
    // In the capitals and with the colon of the player's language.
    Q_INVOKABLE QString capitals(const QString& words) const;
    Q_INVOKABLE QString captioned(const QString& caption, const QString& value) const;

  Q_SIGNALS:
    void languageChanged();

  private:
    QString language_ = "EN";
};
