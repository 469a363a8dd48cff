// A text. It may hold markup and links (markup.h): pass foreign text through Markup::Escape.
#pragma once

#include "host/controls/control.h"

#include <QStringList>

class Label : public Control {
    Q_OBJECT
    Q_PROPERTY(QString text READ text WRITE SetText NOTIFY changed)
    Q_PROPERTY(QString richText READ richText NOTIFY changed)
    Q_PROPERTY(QString tone READ tone WRITE SetTone NOTIFY changed)

  public:
    using Control::Control;

    const QString& text() const { return text_; }
    const QString& richText() const { return richText_; }  // as the screen draws it
    const QString& tone() const { return tone_; }          // "bad" or another of Style.tones, or empty
    const QStringList& links() const { return links_; }

    void SetText(const QString& text);
    void SetTone(const QString& tone) { Set(tone_, tone); }
    Label& operator=(const QString& text) {
        SetText(text);
        return *this;
    }

    // The player presses a link. Listeners hear every link; web addresses open in the browser as well.
    Q_INVOKABLE void ClickLink(int index);
    Listeners<QString> onLink;

  private:
    QString text_;
    QString richText_;
    QString tone_;
    QStringList links_;
};
