/*
 * Gathers the form of each EditorButton, as it is constructed, into one shared list kept sorted by
 * group and then by place.
 */
#include "editor/map/editor_button.h"

#include <algorithm>
#include <tuple>

static std::vector<EditorButton::Form>& ButtonForms() {
    // Created on first use, so static buttons in other .cpp files may be built in any order.
    static std::vector<EditorButton::Form> forms;
    return forms;
}

EditorButton::EditorButton(Form form) {
    const auto after = [](const Form& one, const Form& other) {
        return std::tie(one.group, one.place) < std::tie(other.group, other.place);
    };
    auto& forms = ButtonForms();
    forms.insert(std::upper_bound(forms.begin(), forms.end(), form, after), std::move(form));
}

const std::vector<EditorButton::Form>& EditorButton::all() {
    return ButtonForms();
}
