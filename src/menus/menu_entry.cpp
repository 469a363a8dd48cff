/*
 * Keeps the forms of the entries in one list, created on first use because entries register during
 * static initialization.
 */
#include "menus/menu_entry.h"

#include <algorithm>

namespace {

std::vector<MenuEntry::Form>& Forms() {
    static std::vector<MenuEntry::Form> forms;
    return forms;
}

}  // namespace

MenuEntry::MenuEntry(Form form) {
    auto& forms = Forms();
    const auto after = [](const Form& one, const Form& other) { return one.place < other.place; };
    // Among equal places the one added first stays first.
    forms.insert(std::upper_bound(forms.begin(), forms.end(), form, after), std::move(form));
}

const std::vector<MenuEntry::Form>& MenuEntry::all() {
    return Forms();
}
