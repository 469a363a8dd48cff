// The form of a content editor, by the members that its fields write.
#pragma once

#include "editor/content/content_editor.h"

// A switch that puts a word into the member's text has that word, too.
inline FieldRow& FieldOf(ContentEditor& editor, const char* member, const char* word = nullptr) {
    for (FormSection& section : editor.sections) {
        for (auto* rows : {&section.fields, &section.switches}) {
            for (FieldRow& row : *rows) {
                const ContentField& field = row.field();
                if (field.member == QLatin1StringView(member) && (!word || field.word == QString(word)))
                    return row;
            }
        }
    }
    throw std::out_of_range(member);
}
