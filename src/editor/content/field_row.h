// A row of an editor's form: a member of the shown record.
#pragma once

#include "core/persistence/record.h"
#include "editor/content/content_field.h"
#include "ui/value_row.h"

// What comes of the record's value, where its author should know; or nothing.
QString WarningOf(const ContentField& field, const Member& member, const void* record);

class FieldRow : public ValueRow {
    Q_OBJECT
    Q_PROPERTY(bool isChanged MEMBER isChanged_ NOTIFY shown)  // against the record as the game has it

  public:
    void Offer(const RecordType& type, const ContentField& field);
    void Show(void* record, const void* original);  // the original may be missing
    Q_INVOKABLE void Undo();                        // back to the original

    const ContentField& field() const { return *field_; }

    Listeners<const ContentField&> onEdited;  // by the player: the record has changed

  Q_SIGNALS:
    void shown();

  private:
    ChosenValue Chosen();
    SwitchedValue Switched();
    WrittenValue Written();
    QString Write(const QString& written);  // or what is wrong with it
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
    CONTROL_ROWS(FieldRow, switches)  // stand together in a grid
};
