/*
 * Reads the text of a score, line by line, into passages that are ready to be arranged. Order
 * counts, because each line takes effect at once: the meter has to stand before the chords and
 * tunes that are measured by it, a theme before its contents, and those before the line that plays
 * them. Playing copies the wanted bars out of the theme, moves them to their time in the piece and
 * transposes them, so a theme can be played again unchanged. Helpers report faults as ScoreError
 * without a place, and ReadScore adds the line number.
 */
#include "score.h"

#include <QRegularExpression>

#include <cmath>

namespace {

// A mark that isn't listed is looked up as 0, which ReadPassage refuses.
const QMap<QString, double> kLevels = {{"ppp", 0.34}, {"pp", 0.44}, {"p", 0.54}, {"mp", 0.65},
                                       {"mf", 0.76},  {"f", 0.88},  {"ff", 1}};

// Semitones above the root, by what follows the root's name: for Am7 that is "m7". The ninth
// stands as 2, not 14, since tones are kept within one octave anyway.
const QMap<QString, std::vector<int>> kChords = {
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},     {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}}, {"m7b5", {0, 3, 6, 10}}, {"dim", {0, 3, 6}},       {"dim7", {0, 3, 6, 9}},
    {"sus4", {0, 5, 7}},     {"sus2", {0, 2, 7}},     {"7sus4", {0, 5, 7, 10}}, {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}},    {"add9", {0, 4, 7, 2}},  {"madd9", {0, 3, 7, 2}},  {"5", {0, 7}},
};

void Require(bool isRight, const QString& what) {
    if (!isRight) throw ScoreError(what.toStdString());
}

int NoteOf(const QString& name) {  // "Bb": 10
    static const QMap<QChar, int> letters = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5},
                                             {'G', 7}, {'A', 9}, {'B', 11}};
    Require(!name.isEmpty() && letters.contains(name[0]), name + " is no note");
    // Adding 12 keeps Cb from going below zero: 0 - 1 + 12 is 11. The count of flats minds the
    // case, so the letter B itself isn't taken for one.
    return (letters[name[0]] + int(name.count('#')) - int(name.count('b')) + 12) % 12;
}

Chord ReadChord(const QString& word) {
    // Dm/F gives D, m and F. A b right after the letter goes to the root, so Bb is a root and not
    // a B with something added.
    static const QRegularExpression form("^([A-G][#b]?)([a-z0-9]*)(?:/([A-G][#b]?))?$");
    const auto match = form.match(word);
    Require(match.hasMatch() && kChords.contains(match.captured(2)), word + " is no chord");
    Chord chord;
    chord.name = word;
    const int root = NoteOf(match.captured(1));
    // Tones are notes without an octave, in the order of the table and not sorted: G7 gives 7, 11,
    // 2, 5.
    for (const int step : kChords[match.captured(2)]) chord.tones.push_back((root + step) % 12);
    chord.bass = match.captured(3).isEmpty() ? root : NoteOf(match.captured(3));
    chord.isDominant = match.captured(2) == "7";
    return chord;
}

// Adds to the theme, so a second line of chords goes on where the first ended. Only chords
// lengthen a theme; a tune doesn't.
void ReadChords(const QString& text, int meter, Theme& theme) {
    for (const QString& bar : text.split('|')) {
        const QStringList words = bar.simplified().split(' ', Qt::SkipEmptyParts);
        Require(!words.isEmpty(), "a bar has no chord");
        double at = theme.beats;
        for (const QString& word : words) {
            Chord chord = ReadChord(word.section(':', 0, 0));
            chord.at = at;
            // Two chords without a length in a bar of 3 get 1.5 each. The share doesn't heed
            // lengths given to others: "Am:2 E7" makes 3.5 and is refused below.
            chord.length =
                word.contains(':') ? word.section(':', 1).toDouble() : double(meter) / double(words.size());
            at += chord.length;
            theme.chords.push_back(chord);
        }
        theme.beats += meter;
        // The slack allows for rounded lengths such as three times .333. A length that can't be
        // read counts as 0, which leaves the bar short and is mostly caught here.
        Require(std::abs(at - theme.beats) < 0.01, "the chords of a bar don't fill it: " + bar.trimmed());
    }
}

// Each bar begins at a multiple of the meter and not where the last note ended, so rounding
// doesn't add up over a long tune.
std::vector<Note> ReadTune(const QString& text, int meter) {
    std::vector<Note> notes;
    double start = 0;
    for (const QString& bar : text.split('|')) {
        double at = start;
        for (const QString& word : bar.simplified().split(' ', Qt::SkipEmptyParts)) {
            const QString name = word.section(':', 0, 0);
            const double length = word.contains(':') ? word.section(':', 1).toDouble() : 1;
            if (name == "-") {  // the last note is held over the bar
                Require(!notes.empty(), "nothing to hold");
                // "A4:3 | -:1 B4:2" makes one A of four beats, not a second stroke.
                notes.back().length += length;
            } else if (name != "r") {
                // The last character is the octave, the rest the name: A4 is 9 + 12 * 5 = 69.
                notes.push_back({at, length, NoteOf(name.chopped(1)) + 12 * (name.right(1).toInt() + 1)});
            }
            at += length;
        }
        start += meter;
        Require(std::abs(at - start) < 0.01, "the notes of a bar don't fill it: " + bar.trimmed());
    }
    return notes;
}

// Takes what begins from `from` up to, but not including, `to`, and moves it to `at`. What began
// earlier is left out even if it still sounds; what lasts too long is cut. With 3, 6 and 12, a
// note at 4 of length 3 becomes one at 13 of length 2. The cut comes before the move, as `to` is
// in the theme's own beats.
template <typename Thing>
std::vector<Thing> Part(const std::vector<Thing>& things, double from, double to, double at) {
    std::vector<Thing> part;
    for (Thing thing : things) {
        if (thing.at < from - 0.001 || thing.at > to - 0.001) continue;
        thing.length = std::min(thing.length, to - thing.at);
        thing.at += at - from;
        part.push_back(thing);
    }
    return part;
}

ScorePassage ReadPassage(const QStringList& words, const QMap<QString, Theme>& themes, double at, int meter) {
    Require(themes.contains(words.value(1)), "no theme of that name: " + words.value(1));
    // The map is const, so this operator returns a copy, which the reference keeps alive to the
    // end of the function.
    const Theme& theme = themes[words[1]];
    QMap<QString, QString> options;
    // Each option is taken out of the map when it is used, so whatever is left at the end is
    // unknown and gets refused.
    for (const QString& word : words.mid(2)) options[word.section('=', 0, 0)] = word.section('=', 1);
    const QString bars = options.take("bars"), level = options.take("level");
    // Bars count from 1 and include the last: 1-4 in a meter of 3 is beats 0 to 12. A single bar
    // must be written 3-3, since a missing end reads as 0 and is refused.
    const double from = bars.isEmpty() ? 0 : (bars.section('-', 0, 0).toInt() - 1) * meter;
    const double to = bars.isEmpty() ? theme.beats : bars.section('-', 1).toInt() * meter;
    Require(from >= 0 && to > from && to <= theme.beats, "no such bars: " + bars);

    ScorePassage passage;
    passage.theme = words[1];
    passage.at = at;
    passage.beats = to - from;
    passage.by = options.take("by").toInt();
    if (options.contains("pace")) passage.pace = options.take("pace").toDouble();
    // Without a ">" both sections give the same word, so the loudness stays level. Leaving out the
    // level altogether is refused.
    passage.levelFrom = kLevels.value(level.section('>', 0, 0));
    passage.levelTo = kLevels.value(level.section('>', -1));
    Require(passage.levelFrom > 0 && passage.levelTo > 0 && passage.pace > 0, "how loud, how fast?");
    passage.tune = options.take("tune").split(',', Qt::SkipEmptyParts);
    passage.counter = options.take("counter").split(',', Qt::SkipEmptyParts);
    passage.with = options.take("with").split(',', Qt::SkipEmptyParts);
    Require(options.isEmpty(), "unknown: " + options.keys().join(' '));
    passage.chords = Part(theme.chords, from, to, at);
    passage.tuneNotes = Part(theme.tune, from, to, at);
    passage.counterNotes = Part(theme.counter, from, to, at);
    // Chord tones wrap within the octave, and 24 keeps them from going negative for moves down to
    // two octaves. Tunes are moved as they are, so by=12 raises them but leaves the chords alike.
    // The chord's name stays as written.
    for (Chord& chord : passage.chords) {
        chord.bass = (chord.bass + passage.by + 24) % 12;
        for (int& tone : chord.tones) tone = (tone + passage.by + 24) % 12;
    }
    for (auto* notes : {&passage.tuneNotes, &passage.counterNotes}) {
        for (Note& note : *notes) note.pitch += passage.by;
    }
    return passage;
}

}  // namespace

// The first beat, and the middle of an even bar: 0 and 2 in a meter of 4, only 0 in a meter of 3.
bool Score::IsStrong(double beat) const {
    const double place = std::fmod(beat, meter);
    return place < 0.01 || (meter % 2 == 0 && std::abs(place - meter / 2.0) < 0.01);
}

bool Score::IsInScale(int pitch, int by) const {
    static const std::vector<int> major = {0, 2, 4, 5, 7, 9, 11}, minor = {0, 2, 3, 5, 7, 8, 10};
    const auto& scale = isMinor ? minor : major;
    // Semitones above the moved keynote. In A minor moved by 3, pitch 63 gives 99 % 12 = 3, which
    // is in the scale. Minor is the natural one, so the raised seventh counts as outside.
    return std::find(scale.begin(), scale.end(), (pitch - by - keyNote + 48) % 12) != scale.end();
}

Score ReadScore(const QString& text) {
    Score score;
    QMap<QString, Theme> themes;
    Theme* theme = nullptr;
    int number = 0;
    for (const QString& whole : text.split('\n')) {
        // Counts blank lines and comments too, so that the number matches the text.
        ++number;
        const QString line = whole.section("//", 0, 0).simplified();
        const QString word = line.section(' ', 0, 0), rest = line.section(' ', 1);
        try {
            if (word == "title") score.title = rest;
            if (word == "tempo") score.tempo = rest.toDouble();
            if (word == "meter") score.meter = rest.toInt();
            if (word == "key") {
                score.keyNote = NoteOf(rest.section(' ', 0, 0));
                score.isMinor = rest.endsWith("minor");
            }
            // The pointer stays good while further themes are added, since a map doesn't move its
            // entries.
            if (word == "theme") theme = &themes[rest];
            if (word == "chords") ReadChords(rest, score.meter, *theme);
            if (word == "tune") theme->tune = ReadTune(rest, score.meter);
            if (word == "counter") theme->counter = ReadTune(rest, score.meter);
            if (word == "play") {
                // Passages lie end to end. Beats() looks at the last one, so it can't be asked
                // before there is one.
                const double at = score.passages.empty() ? 0 : score.Beats();
                score.passages.push_back(ReadPassage(line.split(' '), themes, at, score.meter));
                score.passages.back().line = number;
            }
        } catch (const ScoreError& error) {
            throw ScoreError("line " + std::to_string(number) + ": " + error.what());
        }
    }
    if (score.passages.empty()) throw ScoreError("nothing is played");
    return score;
}
