// A line or a page that the player writes.
#pragma once

#include "host/controls/control.h"

class TextField : public ValueControl<QString> {
    Q_OBJECT
    Q_PROPERTY(QString value READ value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(QString placeholder READ placeholder WRITE SetPlaceholder NOTIFY changed)
    Q_PROPERTY(bool masked READ masked WRITE SetMasked NOTIFY changed)
    Q_PROPERTY(int limit READ limit WRITE SetLimit NOTIFY changed)

  public:
    using ValueControl::ValueControl;

    const QString& placeholder() const { return placeholder_; }  // shown while the field is empty
    bool masked() const { return masked_; }                      // as for passwords
    int limit() const { return limit_; }                         // in UTF-16 units; 0 for none

    void SetPlaceholder(const QString& placeholder) { Set(placeholder_, placeholder); }
    void SetMasked(bool masked) { Set(masked_, masked); }
    void SetLimit(int limit) { Set(limit_, limit); }

    // Sees each character before it is written: the text so far, the place and the character. Gives the
    // character to write, or a null character to refuse it.
    using Filter = std::function<QChar(const QString& text, int index, QChar added)>;
    Filter filter;
    static QChar WholeNumber(const QString& text, int index, QChar added);  // digits, and a minus in front

    bool removesWhiteSpace = false;  // from whatever is written or set

    // The screen's text after the player typed, pasted or deleted; what was added goes through the filter and
    // the limit. Gives the place of the cursor.
    Q_INVOKABLE int Edit(const QString& text, int cursor);
    // The same for tests: writes at the end.
    bool Type(const QString& added);
    Q_INVOKABLE void Submit();  // the player presses Return
    Listeners<QString> onSubmit;

    static bool IsTyping() { return qobject_cast<TextField*>(Focused()); }

  protected:
    QString Admit(const QString& value) const override;

  private:
    QString placeholder_;
    bool masked_ = false;
    int limit_ = 0;
};
