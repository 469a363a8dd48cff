// Tests name what a player reads by the key of its text: whoever mends a sentence mends no test.
#pragma once

#include "host/controls/controls.h"
#include "i18n/translate.h"

// The control that bears this text among those of all rows, or none.
//
//     Find(MainMenu::instance->entries, &MenuRow::entry, "btn-play")->Click();
template <typename Row, typename Captioned>
Captioned* Find(Rows<Row>& rows, Captioned Row::*control, const char* text) {
    for (Row& row : rows) {
        if ((row.*control).text() == Translate(text)) return &(row.*control);
    }
    return nullptr;
}
