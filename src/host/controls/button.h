// A button with a caption, a picture or both.
#pragma once

#include "host/controls/control.h"

class Button : public Control {
    Q_OBJECT
    Q_PROPERTY(QString text READ text WRITE SetText NOTIFY changed)
    Q_PROPERTY(QString richText READ richText NOTIFY changed)
    Q_PROPERTY(QString picture READ picture WRITE SetPicture NOTIFY changed)
    Q_PROPERTY(bool wanted READ wanted WRITE SetWanted NOTIFY changed)

  public:
    using Control::Control;

    const QString& text() const { return text_; }  // may hold markup, see markup.h
    QString richText() const;
    const QString& picture() const {
        return picture_;
    }                                        // a packaged picture's path, or empty for the style's
    bool wanted() const { return wanted_; }  // something waits for this button to be pressed

    void SetText(const QString& text) { Set(text_, text); }
    void SetPicture(const QString& picture) { Set(picture_, picture); }
    void SetWanted(bool wanted) { Set(wanted_, wanted); }

    // The player presses the button. False, with nothing done, while it is hidden or can't be used.
    Q_INVOKABLE bool Click();
    Listeners<> onClick;

  private:
    QString text_;
    QString picture_;
    bool wanted_ = false;
};
