// The list behind MenuEntry, PanelButton and their like. Each entry is a static object in the .cpp of the
// panel that it opens, so the list is complete from the start.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

template <typename Form>
class Offered {
  public:
    // `place` reads an entry's place in the list, lower first: a member, or several of them as a tuple.
    template <typename Place>
    static void Add(Form form, Place place) {
        std::vector<Form>& forms = All();
        const auto next = std::ranges::upper_bound(forms, std::invoke(place, form), {}, place);
        forms.insert(next, std::move(form));
    }

    static std::vector<Form>& All() {
        static std::vector<Form> forms;
        return forms;
    }
};
