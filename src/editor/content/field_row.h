// A row of an editor's form: a member of the shown record.
#pragma once

#include "core/persistence/record.h"
#include "editor/content/content_field.h"
#include "ui/value_row.h"

// What follows from the record's value, if its author should know; or nothing.
QString WarningOf(const ContentField& field, const Member& member, const void* record);

class FieldRow : public ValueRow {
    Q_OBJECT
    // The value differs from that of the game's own record.
    Q_PROPERTY(bool isChanged MEMBER isChanged_ NOTIFY shown)

  public:
    void Offer(const RecordType& type, const ContentField& field);
    void Show(void* record, const void* original);  // the original may be missing
    Q_INVOKABLE void Undo();                        // back to the original

    const ContentField& field() const { return *field_; }

    Listeners<const ContentField&> onEdited;  // the player has changed the record

  Q_SIGNALS:
    void shown();

  private:
    ChosenValue Chosen();
    SwitchedValue Switched();
    WrittenValue Written();
    QString Write(const QString& written);  // gives what is wrong with the text, or nothing
    void Flip();
    void Changed();
    bool Differs() const;  // from the original
    bool IsOn(const void* record) const;
    QString Warning() const { return record_ ? WarningOf(*field_, *member_, record_) : QString(); }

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
    CONTROL_ROWS(FieldRow, switches)  // shown together in a grid
};
