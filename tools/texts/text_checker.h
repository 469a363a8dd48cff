// What a translation must have in common with the English texts, so that the game can join, fill in and draw
// them.
#pragma once

#include "text_file.h"

#include <QSet>

// Reads content/texts/CODE.txt; a language without a file has no rows.
TextFile ReadTexts(const QString& languageCode);

// What translations do otherwise on purpose. A line names the language, the rule and the texts:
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

// "CODE.txt:12: what is wrong". Rows that are still missing are no fault: the game shows them in English.
QStringList CheckTexts(const TextFile& texts, const TextFile& english, const QString& languageCode,
                       const Departures& departures = {});

// The keys of translations whose English text has changed since.
QStringList StaleTexts(const TextFile& texts, const TextFile& english);
