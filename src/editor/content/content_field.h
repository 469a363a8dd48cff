// What the editors of the game's content offer: sections of fields, each a member of a record. The member's
// type says how it is written; choices and single words in a text have a control of their own.
#pragma once

#include <QString>

#include <vector>

struct FieldChoice {
    QString value;  // the member's text
    QString text;   // what the player reads
};

struct ContentField {
    const char* member;
    const char* caption;  // keys of texts
    const char* meaning = "";
    std::vector<FieldChoice> (*choices)() = nullptr;
    const char* word = nullptr;  // a switch that puts this word into the member's text or takes it out
    // The value that an empty field stands for; without it an empty field changes nothing.
    const char* ifBlank = nullptr;
    const char* ifUnreadable = nullptr;  // the same for a text that can't be read as a value
    const char* warning = nullptr;       // shown for an empty text or 0
    bool isKey = false;                  // the game finds its own records by this member
    bool isFixed = false;                // mods can't change this member of the game's own records
    bool isHeard = false;                // a choice plays the chosen sound in place of a click
};

inline ContentField Fixed(ContentField field) {
    field.isFixed = true;
    return field;
}
inline ContentField Key(ContentField field) {
    field.isKey = true;
    return Fixed(field);
}

inline ContentField Warned(ContentField field, const char* warning) {
    field.warning = warning;
    return field;
}

struct ContentSection {
    const char* caption;
    std::vector<ContentField> fields;
};
