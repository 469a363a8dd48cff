// What a translation must have in common with the English texts, so that the game can join, fill in and draw
// them.
#pragma once

#include "text_file.h"

// Reads content/texts/CODE.txt; a language without a file has no rows.
TextFile ReadTexts(const QString& languageCode);

// "CODE.txt:12: what is wrong". Rows that are still missing are no fault: the game shows them in English.
QStringList CheckTexts(const TextFile& texts, const TextFile& english, const QString& languageCode);
