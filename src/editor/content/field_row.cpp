/*
 * Ties one member of a record to one control of a form. Offer picks a list, a switch or a text
 * field and hands it callbacks that read and write the member; Show then points these at a record.
 * Each edit goes straight into that record and ends in Changed, which tells the listeners of
 * onEdited. Offer has to come before Show, and the row owns neither the record nor the original,
 * so both must live as long as they are shown.
 */
#include "editor/content/field_row.h"

#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

using Kind = ValueType::Kind;

namespace {

bool IsText(const ValueType& type) {
    return type.kind == Kind::Text || type.kind == Kind::Word;
}

bool IsWhole(const ValueType& type) {
    return type.kind != Kind::Float && type.kind != Kind::Double;
}

// Finds the end of a type's range by storing a number far beyond it and reading back what was
// kept, which relies on setNumber to hold it in range. An unsigned 8-bit member would give 0 for
// -1e12 and 255 for 1e12.
double Limit(const ValueType& type, double beyond) {
    const auto value = type.create();
    type.setNumber(value.get(), beyond);
    return type.number(value.get());
}

QString DecimalPoint() {
    return LocalizationManager::GetCultureInfo().decimalPoint();
}

// Texts are stored as they were written, blanks too.
bool SetText(const Member& member, void* record, const QString& text) {
    if (member.type->kind == Kind::Text) {
        *static_cast<QString*>(member.in(record)) = text;
    } else if (member.type->kind == Kind::Word) {
        *static_cast<Symbol*>(member.in(record)) = text;
    } else {
        // Only this branch can fail, as the text has to be read as a value.
        return member.setText(record, text, ValueType::PointOrComma);
    }
    return true;
}

}  // namespace

QString WarningOf(const ContentField& field, const Member& member, const void* record) {
    if (!field.warning) return {};
    // Blanks alone count as an empty text; for other types 0 does, and so does a switch that is
    // off.
    const bool isEmpty =
        IsText(*member.type) ? member.text(record).trimmed().isEmpty() : member.number(record) == 0;
    return isEmpty ? Translate(field.warning) : QString();
}

void FieldRow::Offer(const RecordType& type, const ContentField& field) {
    // Both pointers are set first because Chosen and Written use them at once. The member must
    // exist in the type, and the field must outlive the row.
    field_ = &field;
    member_ = type.find(field.member);
    if (field.choices) {
        ValueRow::Offer(field.caption, field.meaning, Chosen());
        if (field.member == QLatin1String("Country")) list().comesBefore = ComesBefore;
    } else if (field.word || member_->type->kind == Kind::Bool) {
        ValueRow::Offer(field.caption, field.meaning, Switched());
    } else {
        ValueRow::Offer(field.caption, field.meaning, Written());
    }
    FillChoices();
    Show(nullptr, nullptr);
}

ChosenValue FieldRow::Chosen() {
    return {.options =
                [this] {
                    // Kept so that read and write can turn a place in the list into a value and
                    // back.
                    choices_ = field_->choices();
                    QStringList texts;
                    for (const FieldChoice& choice : choices_) texts << choice.text;
                    return texts;
                },
            .read =
                [this] {
                    const QString value = member_->text(record_);
                    const auto chosen = std::find_if(choices_.begin(), choices_.end(),
                                                     [&](auto& choice) { return choice.value == value; });
                    // A value that is not among the choices shows the first one, but the record
                    // keeps its value until the player picks another.
                    return chosen == choices_.end() ? 0 : int(chosen - choices_.begin());
                },
            .write =
                [this](int place) {
                    SetText(*member_, record_, choices_[size_t(place)].value);
                    list().SetProblem(Warning());
                    Changed();
                },
            .clicks = !field_->isHeard};
}

SwitchedValue FieldRow::Switched() {
    // The wanted state is ignored: Flip reverses what the record holds.
    return {.read = [this] { return record_ && IsOn(record_); }, .write = [this](bool) { Flip(); }};
}

WrittenValue FieldRow::Written() {
    const ValueType& type = *member_->type;
    WrittenValue value{.read =
                           [this] {
                               QString text = record_ ? member_->text(record_) : QString();
                               // Numbers appear with the decimal sign of the player's language,
                               // such as 1,5 for 1.5; texts keep their points.
                               if (!IsText(*member_->type)) text.replace('.', DecimalPoint());
                               return text;
                           },
                       .write = [this](QString& written) { return Write(written); },
                       .warn = [this] { return Warning(); }};
    if (!type.isNumber()) return value;
    value.kind = WrittenValue::Number;
    // Only whole numbers get limits, taken from the member's type.
    if (IsWhole(type)) std::tie(value.from, value.to) = std::pair(Limit(type, -1e12), Limit(type, 1e12));
    return value;
}

bool FieldRow::IsOn(const void* record) const {
    return field_->word ? member_->text(record).contains(field_->word) : member_->number(record) != 0;
}

bool FieldRow::Differs() const {
    if (!original_) return false;
    // A switch compares just its own state. Several can share one text: if "A" became "A B", the
    // switch for B has changed and the one for A has not.
    return kind == "toggle" ? IsOn(record_) != IsOn(original_)
                            : !member_->type->equal(member_->in(record_), member_->in(original_));
}

void FieldRow::Show(void* record, const void* original) {
    record_ = record;
    original_ = original;
    control()->Refuse({});
    control()->SetInteractable(record);
    // Without a record the row stays disabled, and nothing below may read the member.
    if (!record) return;
    isChanged_ = Differs();
    ValueRow::Show();
    // A list has no warn callback as a text field has, so its warning is set here and after each
    // choice.
    if (field_->choices) list().SetProblem(Warning());
    Q_EMIT shown();
}

void FieldRow::Flip() {
    if (field_->word) {
        QString words = member_->text(record_);
        // Removing takes out each occurrence; adding appends the word as it stands, so a separator
        // would have to be part of it.
        words.contains(field_->word) ? words.remove(field_->word) : words += field_->word;
        SetText(*member_, record_, words);
    } else {
        member_->setNumber(record_, member_->number(record_) == 0);
    }
    Changed();
}

QString FieldRow::Write(const QString& written) {
    const bool isBlank = written.trimmed().isEmpty();
    const bool isRead = SetText(*member_, record_, isBlank && field_->ifBlank ? field_->ifBlank : written) ||
                        (field_->ifUnreadable && SetText(*member_, record_, field_->ifUnreadable));
    // The value is already stored when a warning comes back; only the errors below mean that the
    // text was refused.
    if (isRead) return Changed(), Warning();
    const ValueType& type = *member_->type;
    if (!IsWhole(type)) return Translate("error-number");
    // Written without an exponent: by default 4294967295 would read 4.29497e+09.
    return Translate("error-whole number")
        .replace("{0}", QString::number(Limit(type, -1e12), 'f', 0))
        .replace("{1}", QString::number(Limit(type, 1e12), 'f', 0));
}

void FieldRow::Changed() {
    if (std::exchange(isChanged_, Differs()) != isChanged_) Q_EMIT shown();
    // Told even when the value is back at the original, since the record was edited all the same.
    onEdited(*field_);
}

void FieldRow::Undo() {
    if (!record_ || !original_) return;
    Sounds::PlayUISound("Click");
    // Restores the whole member, so undoing one switch also resets other words in the same text.
    member_->type->assign(member_->in(record_), member_->in(original_));
    // Show, not Changed, because the control itself has to display the restored value.
    Show(record_, original_);
    onEdited(*field_);
}
