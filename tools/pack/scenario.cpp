/*
 * Reads a scenario's text line by line into lists of records that keep their line numbers, so that
 * later errors can point at the source. Lines before the first section header are facts; after a
 * header, a table gives the reader for that section and the number of cells it accepts. The reader
 * cuts the cells further and appends a record. Names of countries and towns are taken as they
 * stand, without a look at any map. A SourceError on one line ends the whole reading, and no
 * scenario comes back.
 */
#include "scenario.h"

#include "base/files.h"

#include <QSet>

#include <cstdio>
#include <functional>

namespace {

using Cells = QStringList;

// A fact outside this set is refused, so a new one has to be added here before a source can use
// it.
const QSet<QString> kFacts = {
    "name",    "map",        "owners",     "date",     "days-per-turn", "turns",        "season",
    "snow",    "snow-line",  "ice-line",   "lines",    "description",   "victory",      "defeat",
    "without", "core-units", "standalone", "tutorial", "picture",       "first-battle", "first-campaign"};

// The second part runs to the end of the text, so 12,7,3 leaves 7,3, which is no number and
// throws.
QPoint Hex(int line, const QString& text) {
    return {Scenario::number(line, text.section(',', 0, 0)), Scenario::number(line, text.section(',', 1))};
}

// Blanks part the hexes, so none may stand inside one: "12, 7" falls into two pieces, and the
// first throws for want of a second number.
Scenario::Hexes HexesOf(int line, const Cells& cells) {
    Scenario::Hexes hexes{line, cells[0], {}};
    for (const QString& hex : Scenario::split(cells[1], ' ')) hexes.hexes << Hex(line, hex);
    return hexes;
}

// The cells after the third may come in any order; of a repeated one, the last counts.
Scenario::Nation NationOf(int line, const Cells& cells) {
    Scenario::Nation nation{line, cells[0], cells[1], Scenario::number(line, cells[2])};
    for (const QString& more : cells.mid(3)) {
        if (more == "first") {
            nation.isFirst = true;
        } else if (more.startsWith("income ")) {
            // The offset skips the keyword and its blank, 7 characters here and 13 for the two
            // below: "income 15" leaves 15.
            nation.share = Scenario::number(line, more.mid(7));
        } else if (more.startsWith("fixed income ")) {
            nation.fixedIncome = Scenario::number(line, more.mid(13));
        } else if (more.startsWith("headquarters ")) {
            nation.headquartersPoints = Scenario::number(line, more.mid(13));
        } else {
            throw SourceError(line, "a nation has no " + more);
        }
    }
    return nation;
}

Scenario::Goal GoalOf(int line, const Cells& cells) {
    // "destroy 40" gives 40 damage and no towns; other text gives towns and no damage. The third
    // cell is optional, so it is fetched with value, which gives an empty string when it is
    // missing.
    if (cells[1].startsWith("destroy ")) return {line, cells[0], {}, Scenario::number(line, cells[1].mid(8))};
    return {line, cells[0], Scenario::split(cells[1], ','), 0, cells.value(2)};
}

Scenario::Campaign CampaignOf(int line, const Cells& cells) {
    const auto next = [line](const QString& names) {
        // The dash keeps its column filled: a cell with nothing at all between its marks is
        // dropped, and the line would fall short of five.
        const QStringList scenarios = names == "-" ? QStringList() : Scenario::split(names, ',');
        if (scenarios.size() > 2) throw SourceError(line, "a campaign goes on with two scenarios at most");
        return scenarios;
    };
    return {line, cells[0], cells[1], cells[2], next(cells[3]), next(cells[4])};
}

// The reader runs only after the count of cells has passed, so it may index the first cells, up to
// the fewest, directly. The form is shown to the author of a line with a wrong count.
struct Section {
    int fewest, most;  // cells of a line
    const char* form;
    std::function<void(Scenario&, int line, const Cells&)> read;
};

// The map is constant and lasts as long as the program, so the reading loop can hold a pointer to
// an entry from line to line.
const QMap<QString, Section> kSections = {
    {"nations",
     {3, 7, "country | faction | money",
      [](Scenario& s, int line, const Cells& cells) { s.nations << NationOf(line, cells); }}},
    {"wars",
     {1, 1, "A, B against C, D",
      [](Scenario& s, int line, const Cells& cells) {
          // The blanks belong to the mark, so only the separate word cuts. A second "against"
          // makes three sides and throws.
          const QStringList sides = cells[0].split(" against ");
          if (sides.size() != 2) throw SourceError(line, "a war needs two sides: A, B against C, D");
          s.wars << Scenario::War{line, Scenario::split(sides[0], ','), Scenario::split(sides[1], ',')};
      }}},
    {"holders",
     {2, 2, "country | towns",
      [](Scenario& s, int line, const Cells& cells) {
          s.holders << Scenario::Holder{line, cells[0], Scenario::split(cells[1], ',')};
      }}},
    {"convoys",
     {2, 2, "country | hexes",
      [](Scenario& s, int line, const Cells& cells) { s.convoys << HexesOf(line, cells); }}},
    {"entries",
     {2, 2, "country | hexes",
      [](Scenario& s, int line, const Cells& cells) { s.entries << HexesOf(line, cells); }}},
    {"goals",
     {2, 3, "faction | towns | only their Harbour",
      [](Scenario& s, int line, const Cells& cells) { s.goals << GoalOf(line, cells); }}},
    {"armies",
     {3, 4, "country | place | units | 60%, ahead, asleep, waits, core",
      [](Scenario& s, int line, const Cells& cells) {
          Scenario::Army army{line, cells[0], cells[1], Scenario::units(line, cells[2])};
          for (const QString& fact : Scenario::split(cells.value(3), ',')) {
              if (fact == "ahead")
                  army.isAhead = true;
              else if (fact == "asleep")
                  army.isAsleep = true;
              else if (fact == "waits")
                  army.isWaiting = true;
              else if (fact == "core")
                  army.isCore = true;
              else
                  army.health = Scenario::number(line, QString(fact).remove('%'));
          }
          s.armies << army;
      }}},
    {"reserves",
     {2, 2, "country | units",
      [](Scenario& s, int line, const Cells& cells) {
          // Shares the army's record with an empty place; the rest keeps its defaults, such as a
          // health of 100.
          s.reserves << Scenario::Army{line, cells[0], {}, Scenario::units(line, cells[1])};
      }}},
    {"texts",
     {4, 4, "country | briefing | after a victory | after a defeat",
      [](Scenario& s, int line, const Cells& cells) {
          s.texts << Scenario::Texts{line, cells[0], cells[1], cells[2], cells[3]};
      }}},
    {"campaigns",
     {5, 5, "nation | front | year | next after a victory | next after a defeat",
      [](Scenario& s, int line, const Cells& cells) { s.campaigns << CampaignOf(line, cells); }}},
    {"successors",
     {3, 3, "country | heir or - | towns",
      [](Scenario& s, int line, const Cells& cells) {
          // The dash becomes an empty heir, so users of the record need not know the mark.
          s.successors << Scenario::Successor{line, cells[0], cells[1] == "-" ? QString() : cells[1],
                                              Scenario::split(cells[2], ',')};
      }}},
    {"events",
     {2, 3, "when | what; what | conditions",
      [](Scenario& s, int line, const Cells& cells) {
          // Semicolons part the actions, which leaves commas free inside one. Missing conditions
          // give an empty list.
          s.events << Scenario::Event{line, cells[0], Scenario::split(cells[1], ';'),
                                      Scenario::split(cells.value(2), ',')};
      }}},
};

}  // namespace

// The text is passed as an argument and not as the format, or a percent sign in it would be taken
// for a directive.
void Warn(const QString& text) {
    std::fprintf(stderr, "%s\n", qPrintable(text));
}

// Empty parts go before the trimming, so "A||B" has two parts but "A| |B" has three, with an empty
// one in the middle.
QStringList Scenario::split(const QString& text, QChar mark) {
    QStringList parts = text.split(mark, Qt::SkipEmptyParts);
    for (QString& part : parts) part = part.trimmed();
    return parts;
}

int Scenario::number(int line, const QString& text) {
    // A failed toInt gives 0, so only this flag tells bad text from a real 0.
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    if (!isNumber) throw SourceError(line, "no number: " + text);
    return number;
}

QList<std::pair<int, QString>> Scenario::units(int line, const QString& list) {
    QList<std::pair<int, QString>> units;
    for (const QString& entry : split(list, ',')) {
        // The cut is at the first blank only, so "4 Heavy infantry" keeps its class whole. A
        // missing number reads as 0 and is refused like 0 itself.
        const int count = entry.section(' ', 0, 0).toInt();
        if (count < 1) throw SourceError(line, "units need a number and a class: 4 Heavy infantry");
        units << std::pair(count, entry.section(' ', 1));
    }
    return units;
}

Scenario Scenario::read(const QString& path) {
    Scenario scenario;
    // Null until the first header; after that no line can be a fact again.
    const Section* section = nullptr;
    int number = 0;
    for (const QString& raw : QString::fromUtf8(Files::Read(path)).split('\n')) {
        // Blank lines and remarks count too, so that errors name the line as an editor shows it.
        ++number;
        const QString line = raw.trimmed();
        if (line.isEmpty() || line.startsWith('#')) continue;
        if (line.startsWith('[')) {
            // In "[wars]" the closing bracket is at 5, so 4 characters from 1 give "wars". A
            // section may be opened again; its lines join the earlier ones.
            const auto known = kSections.constFind(line.mid(1, line.indexOf(']') - 1));
            if (known == kSections.constEnd()) throw SourceError(number, "unknown section " + line);
            section = &*known;
        } else if (section) {
            const Cells cells = split(line, '|');
            if (cells.size() < section->fewest || cells.size() > section->most)
                throw SourceError(number, QString("expected ") + section->form);
            section->read(scenario, number, cells);
        } else {
            const QString name = line.section(' ', 0, 0);
            if (!kFacts.contains(name)) throw SourceError(number, "unknown fact " + name);
            // A backslash and n in the source become a line break, so a text of several paragraphs
            // fits on one line. A repeated fact keeps the later text, and a name alone gets an
            // empty one.
            scenario.facts[name] = {number, line.section(' ', 1).replace("\\n", "\n")};
        }
    }
    return scenario;
}
