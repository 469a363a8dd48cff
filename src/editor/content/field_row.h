// A row of an editor's form: a member of the shown record, and the one control with which it is changed.
#pragma once

#include "core/persistence/record.h"
#include "editor/content/content_field.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"

class FieldRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    // Which control the row has: "text", "number", "list" or "toggle"
    Q_PROPERTY(QString kind MEMBER kind CONSTANT)
    CONTROL(CheckedField, text)
    CONTROL(NumberField, number)
    CONTROL(Dropdown, list)
    CONTROL(Toggle, toggle)
    Q_PROPERTY(bool isChanged MEMBER isChanged_ NOTIFY shown)  // against the record as the game has it

  public:
    void Offer(const RecordType& type, const ContentField& field);
    void FillChoices();  // anew: mods bring more of them, and the language may be another
    void Show(void* record, const void* original);  // the original may be missing
    void Refuse(const QString& reason);
    Q_INVOKABLE void Undo();  // back to the original

    const ContentField& field() const { return *field_; }

    QString kind;
    Listeners<const ContentField&> onEdited;  // by the player: the record has changed

  Q_SIGNALS:
    void shown();

  private:
    void Write(const QString& written);
    void Flip();
    void Changed();
    bool Differs() const;  // from the original
    bool IsOn(const void* record) const;
    CheckedField& Written() { return kind == "number" ? number : text; }

    const ContentField* field_ = nullptr;
    const Member* member_ = nullptr;
    std::vector<FieldChoice> choices_;
    void* record_ = nullptr;
    const void* original_ = nullptr;
    bool isChanged_ = false;
};

class FormSection : public QObject {
    Q_OBJECT
    CONTROL(Label, caption)
    CONTROL_ROWS(FieldRow, fields)
    CONTROL_ROWS(FieldRow, switches)  // stand together in a grid
};
