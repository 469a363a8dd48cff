/*
 * Finds a panel's controls through Qt properties of its owner and reads, presses or fills them as
 * a player would. Press and Write go through Find, so a control out of sight is refused, and both
 * move the mouse before they act. Rows wraps each row of a list in a Sheet of its own, to be used
 * like a panel.
 */
#include "sheet.h"

#include "host/controls/long_list.h"
#include "host/device.h"
#include "host/input.h"
#include "host/scenes.h"

#include <QTextDocumentFragment>

// Plain text skips the HTML parser, which would also fold its line breaks and repeated spaces.
static QString Plain(const QString& text) {
    return text.contains('<') || text.contains('&') ? QTextDocumentFragment::fromHtml(text).toPlainText()
                                                    : text;
}

void TouchDevice() {
    static int step = 0;
    // Two calls in a row never give the same place: x runs 137, 174 and so on to 396, then 133.
    step = (step + 37) % 300;
    Input::MoveMouse({100.0 + step, 100.0});
}

Sheet Sheet::With(const char* part) {
    for (Component* panel : Scenes::Root().findChildren<Component*>()) {
        const Sheet sheet(panel);
        if (!panel->shown() || panel->metaObject()->indexOfProperty(part) < 0) continue;
        // An empty list doesn't count, so the search goes on to the next panel.
        if (sheet.Find(part) || !sheet.Rows(part).empty()) return sheet;
    }
    return {};
}

QObject* Sheet::Part(const char* name) const {
    return owner_ ? owner_->property(name).value<QObject*>() : nullptr;
}

QString Sheet::Read(const char* part) const {
    if (const auto* label = Find<Label>(part)) return Plain(label->text());
    if (const auto* button = Find<Button>(part)) return Plain(button->text());
    return {};
}

bool Sheet::Press(const char* part) const {
    Control* const control = Find(part);
    if (!control || !control->CanBeUsed()) return false;
    TouchDevice();
    if (auto* button = qobject_cast<Button*>(control)) return button->Click();
    auto* const toggle = qobject_cast<Toggle*>(control);
    return toggle && toggle->Click();
}

bool Sheet::Write(const char* part, const QString& text) const {
    auto* const field = Find<TextField>(part);
    if (!field || !field->CanBeUsed()) return false;
    TouchDevice();
    field->Edit(text, int(text.size()));
    return true;
}

std::vector<Sheet> Sheet::Rows(const char* list) const {
    std::vector<Sheet> found;
    auto* const rows = qobject_cast<RowsModel*>(Part(list));
    if (!rows) return found;
    constexpr int kScrolledTo = 50;
    // A long list of 12 is asked for rows 0 to 11, one of 200 for 0 to 49.
    if (auto* const all = qobject_cast<LongListModel*>(rows))
        all->Look(0, std::min(all->length(), kScrolledTo) - 1);
    for (int i = 0; i < rows->size(); ++i) {
        QObject* const row = rows->data(rows->index(i), Qt::UserRole).value<QObject*>();
        const auto* const entry = qobject_cast<LongListRow*>(row);
        // Rows of a long list with a negative place are left out.
        if (!entry || entry->place() >= 0) found.emplace_back(row);
    }
    return found;
}

QString Sheet::Everything() const {
    QStringList texts;
    for (const QObject* one : owner_->children()) {
        const auto* const control = qobject_cast<const Control*>(one);
        if (!control || !control->visible()) continue;
        if (const auto* label = qobject_cast<const Label*>(one)) texts << Plain(label->text());
        if (const auto* button = qobject_cast<const Button*>(one)) texts << Plain(button->text());
    }
    // Empty texts would leave bare separators.
    texts.removeAll(QString());
    return texts.join(" | ").simplified();
}
