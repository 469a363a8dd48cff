// Checks what a translation must have in common with the English texts, so that the game can join its texts,
// fill them in and draw them.
#pragma once

#include "text_file.h"

#include <QSet>

// Reads content/texts/CODE.txt; a language without a file has no rows.
TextFile ReadTexts(const QString& languageCode);

// Where translations differ from the rules on purpose. A line names the language, the rule and the texts:
//     DE lines "error-not enough funds invite" "info-confirm game deletion"
class Departures {
  public:
    Departures() = default;
    explicit Departures(const QString& content);
    static Departures Read();  // content/texts/departures.txt

    bool Allow(const QString& languageCode, const char* rule, const QString& key) const {
        return known_.contains(languageCode + ' ' + rule + ' ' + key);
    }

  private:
    QSet<QString> known_;
};

// Gives lines such as "CODE.txt:12: what is wrong". Missing rows are no fault: the game shows them in
// English.
QStringList CheckTexts(const TextFile& texts, const TextFile& english, const QString& languageCode,
                       const Departures& departures = {});

// The keys of translations whose English text has changed since.
QStringList StaleTexts(const TextFile& texts, const TextFile& english);
