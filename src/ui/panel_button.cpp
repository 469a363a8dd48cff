/*
 * Keeps the forms of all panel buttons in one list sorted by place.
 */
#include "ui/panel_button.h"

#include <algorithm>

namespace {

std::vector<PanelButton::Form>& Forms() {
    static std::vector<PanelButton::Form> forms;
    return forms;
}

}  // namespace

PanelButton::PanelButton(Form form) {
    auto& forms = Forms();
    const auto after = [](const Form& one, const Form& other) { return one.place < other.place; };
    // upper_bound puts a form behind those of equal place, so ties stay in order of arrival.
    forms.insert(std::upper_bound(forms.begin(), forms.end(), form, after), std::move(form));
}

const std::vector<PanelButton::Form>& PanelButton::all() {
    return Forms();
}
