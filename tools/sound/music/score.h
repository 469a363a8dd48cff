// A score as it is written in content/music/scores: themes of chords and a tune, and the order in which the
// orchestra plays them.
//
//     title First Snow
//     key A minor
//     tempo 76               beats a minute
//     meter 3                beats a bar
//
//     theme snow             bars between strokes; a chord fills its share of the bar, Dm/F has F in the bass
//     chords Am | Dm/F E7 | …
//     tune A4:2 B4 | C5:1.5 r:.5 B4 | …     pitch:beats; one beat unless it says so; r rests
//     counter …              a second tune, for those who play "counter="
//
//     play snow tune=oboe with=strings,harp level=p>mp
//     play snow bars=1-4 by=+3 …            a part of it, three semitones higher
//
// `tune=` names instruments, each with octaves up or down: cello-1. `with=` names textures (arranger.cpp).
// `level=` runs from one loudness to another, pp to ff; `pace=` is a share of the tempo.
#pragma once

#include <QMap>
#include <QString>
#include <QStringList>

#include <array>
#include <stdexcept>
#include <vector>

struct ScoreError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct Note {
    double at = 0, length = 1;  // beats
    int pitch = 0;              // 60 is the C in the middle
};

struct Chord {
    double at = 0, length = 0;
    QString name;
    std::vector<int> tones;  // from the root up, each within an octave
    int bass = 0;
    bool isDominant = false;  // the chord's third leads to the next root, its seventh falls
};

struct Theme {
    double beats = 0;
    std::vector<Chord> chords;
    std::vector<Note> tune, counter;
};

// A passage of the piece: a theme or a part of it.
struct ScorePassage {
    QString theme;
    int line = 0;
    double at = 0, beats = 0;
    int by = 0;  // semitones by which the theme is moved
    double levelFrom = 0, levelTo = 0, pace = 1;
    QStringList tune, counter, with;  // which instruments and textures play
    std::vector<Chord> chords;
    std::vector<Note> tuneNotes, counterNotes;

    double LevelAt(double beat) const { return levelFrom + (levelTo - levelFrom) * (beat - at) / beats; }
};

struct Score {
    QString title;
    double tempo = 70;
    int meter = 4;
    int keyNote = 0;
    bool isMinor = false;
    std::vector<ScorePassage> passages;

    bool IsStrong(double beat) const;
    double Beats() const { return passages.back().at + passages.back().beats; }
    bool IsInScale(int pitch, int by) const;  // `by`: semitones by which the key is moved
};

Score ReadScore(const QString& text);
