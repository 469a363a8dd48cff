#include "editor/content/field_row.h"

#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/sounds.h"

using L = LocalizationManager;
using Kind = ValueType::Kind;

namespace {

bool IsText(const ValueType& type) {
    return type.kind == Kind::Text || type.kind == Kind::Word;
}

double Limit(const ValueType& type, double beyond) {
    const auto value = type.create();
    type.setNumber(value.get(), beyond);
    return type.number(value.get());
}

QString DecimalPoint() {
    return L::GetCultureInfo().decimalPoint();
}

// Texts stay as they are written, blanks too.
bool SetText(const Member& member, void* record, const QString& text) {
    if (member.type->kind == Kind::Text) {
        *static_cast<QString*>(member.in(record)) = text;
    } else if (member.type->kind == Kind::Word) {
        *static_cast<Symbol*>(member.in(record)) = text;
    } else {
        return member.setText(record, text, ValueType::PointOrComma);
    }
    return true;
}

}  // namespace

void FieldRow::Offer(const RecordType& type, const ContentField& field) {
    field_ = &field;
    member_ = type.find(field.member);
    const ValueType& value = *member_->type;
    kind = field.choices                            ? "list"
           : field.word || value.kind == Kind::Bool ? "toggle"
           : value.isNumber()                       ? "number"
                                                    : "text";
    Localize(name, field.caption);
    if (*field.meaning) {
        LocalizeTooltip(name, field.meaning);
        LocalizeTooltip(toggle, field.meaning);
    }
    if (value.isNumber() && kind == "number") {
        const bool isWhole = value.kind != Kind::Float && value.kind != Kind::Double;
        number.SetRange(isWhole ? Limit(value, -1e12) : -1e6, isWhole ? Limit(value, 1e12) : 1e6);
    }
    const auto write = [this](const QString& written) { Write(written); };
    text.onValueChanged = write;
    number.onValueChanged = write;
    toggle.onValueChanged = [this](bool) { Flip(); };
    list.onValueChanged = [this](int index) {
        if (!field_->isHeard) Sounds::PlayUISound("Click");
        SetText(*member_, record_, choices_[size_t(index)].value);
        Changed();
    };
    text.SetVisible(kind == "text");
    number.SetVisible(kind == "number");
    list.SetVisible(kind == "list");
    toggle.SetVisible(kind == "toggle");
    FillChoices();
    Show(nullptr, nullptr);
}

void FieldRow::FillChoices() {
    toggle.SetText(L::Translate(field_->caption));
    if (!field_->choices) return;
    choices_ = field_->choices();
    QStringList texts;
    for (const FieldChoice& choice : choices_) texts << choice.text;
    list.SetOptions(texts);
}

bool FieldRow::IsOn(const void* record) const {
    return field_->word ? member_->text(record).contains(field_->word) : member_->number(record) != 0;
}

bool FieldRow::Differs() const {
    if (!original_) return false;
    return kind == "toggle" ? IsOn(record_) != IsOn(original_)
                            : !member_->type->equal(member_->in(record_), member_->in(original_));
}

void FieldRow::Show(void* record, const void* original) {
    record_ = record;
    original_ = original;
    Written().SetProblem({});
    Refuse({});
    for (Control* control : std::initializer_list<Control*>{&text, &number, &list, &toggle}) {
        control->SetInteractable(record);
    }
    if (!record) return;
    isChanged_ = Differs();
    if (kind == "toggle") {
        toggle.SetValueWithoutNotify(IsOn(record));
    } else if (kind == "list") {
        const QString value = member_->text(record);
        const auto chosen = std::find_if(choices_.begin(), choices_.end(),
                                         [&](auto& choice) { return choice.value == value; });
        list.SetValueWithoutNotify(chosen == choices_.end() ? 0 : int(chosen - choices_.begin()));
    } else {
        QString value = member_->text(record);
        if (!IsText(*member_->type)) value.replace('.', DecimalPoint());
        Written().SetValueWithoutNotify(value);
    }
    Q_EMIT shown();
}

void FieldRow::Refuse(const QString& reason) {
    for (Control* control : std::initializer_list<Control*>{&text, &number, &list, &toggle}) {
        control->Refuse(reason);
    }
}

void FieldRow::Flip() {
    Sounds::PlayUISound("Click");
    if (field_->word) {
        QString words = member_->text(record_);
        words.contains(field_->word) ? words.remove(field_->word) : words += field_->word;
        SetText(*member_, record_, words);
    } else {
        member_->setNumber(record_, member_->number(record_) == 0);
    }
    Changed();
}

void FieldRow::Write(const QString& written) {
    const bool isBlank = written.trimmed().isEmpty();
    const bool isRead = SetText(*member_, record_, isBlank && field_->ifBlank ? field_->ifBlank : written) ||
                        (field_->ifUnreadable && SetText(*member_, record_, field_->ifUnreadable));
    if (isRead) return Changed();
    const ValueType& type = *member_->type;
    const bool isWhole = type.kind != Kind::Float && type.kind != Kind::Double;
    Written().SetProblem(isWhole ? L::Translate("error-whole number")
                                       .replace("{0}", QString::number(Limit(type, -1e12), 'f', 0))
                                       .replace("{1}", QString::number(Limit(type, 1e12), 'f', 0))
                                 : L::Translate("error-number"));
}

void FieldRow::Changed() {
    Written().SetProblem({});
    if (std::exchange(isChanged_, Differs()) != isChanged_) Q_EMIT shown();
    onEdited(*field_);
}

void FieldRow::Undo() {
    if (!record_ || !original_) return;
    Sounds::PlayUISound("Click");
    member_->type->assign(member_->in(record_), member_->in(original_));
    Show(record_, original_);
    onEdited(*field_);
}
