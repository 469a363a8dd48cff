// What a failed test tells of a word: the word, not its bytes.
#pragma once

#include "base/symbol.h"

#include <ostream>

inline void PrintTo(const QString& word, std::ostream* out) {
    *out << '"' << word.toStdString() << '"';
}
inline void PrintTo(Symbol word, std::ostream* out) {
    PrintTo(word.text(), out);
}
