// What an author writes counts with every key.
#pragma once

#include "host/controls/form_fields.h"

#include <cstdint>
#include <memory>

void BindText(TextField& field, std::function<void(const QString& text)> store);

// A number outside the field's range becomes the nearest inside, and the field says so. Once it is left, it
// shows what is stored.
struct NumberEntry {
    std::function<int64_t()> stored;
    std::function<void(int64_t number)> store;
    std::function<void()> warn{};           // in place of the field
    std::optional<int64_t> ifUnreadable{};  // without it such a text changes nothing

    void Bind(NumberField& field, double from, double to) const;
};

// A member of the record at hand
template <typename Record, typename Number>
NumberEntry EntryOf(const std::shared_ptr<Record>& record, Number Record::*member,
                    std::function<void()> changed) {
    return {.stored = [&record, member]() -> int64_t { return record ? (*record).*member : 0; },
            .store =
                [&record, member, changed = std::move(changed)](int64_t number) {
                    (*record).*member = Number(number);
                    changed();
                }};
}

// Runs when the player has finished writing, if anything was written.
void OnWritten(TextField& field, std::function<void()> act);
