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
    const char* word = nullptr;     // a switch that puts this word into the member's text or takes it out
    const char* ifBlank = nullptr;  // what an empty field stands for; else it changes nothing
    const char* ifUnreadable = nullptr;  // the same for a text that is no such value
    const char* warning = nullptr;       // for an empty text or 0
    bool isKey = false;                  // by which the game finds its own records
    bool isFixed = false;                // what a mod says of it doesn't reach the game's own records
    bool isHeard = false;                // a choice plays what was chosen, and no click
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
