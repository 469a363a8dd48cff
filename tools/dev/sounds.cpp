// ./dev sounds: everything that the game lets one hear, to listen to and to judge.
#include "command.h"
#include "host/assets.h"
#include "loudness.h"
#include "sound_files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QTextStream>

#include <cstdio>

namespace {

// Copies each sound below the given folder under its asset path, with the suffix of its source
// file, and writes a line of measurements for it. The first file that can't be written ends the
// run with 1, and copies made until then stay.
int Sounds(const QCommandLineParser& given) {
    const QString goal = given.positionalArguments().first();
    QFile table(goal + "/sounds.csv");
    // The folder has to be there first, as opening a file doesn't create it.
    if (!QDir().mkpath(goal) || !table.open(QIODevice::WriteOnly)) {
        std::fprintf(stderr, "%s can't be written\n", qPrintable(goal));
        return 1;
    }
    QTextStream lines(&table);
    lines << "Sound,Seconds,Loudest 0.4 s (LUFS),Whole (LUFS),Peak (dB),Kilobytes\n";
    for (const char* const folder : {"Sounds", "Sound takes", "Music"}) {
        for (const QString& path : Assets::List(folder)) {
            const SoundClip clip = Assets::FindSound(path);
            if (!clip) continue;
            const QString copy = goal + '/' + path + '.' + QFileInfo(clip.file).suffix();
            QDir().mkpath(QFileInfo(copy).path());
            // QFile::copy refuses to overwrite, so a second run into the same folder would fail
            // without this.
            QFile::remove(copy);
            if (!QFile::copy(clip.file, copy)) {
                std::fprintf(stderr, "%s can't be written\n", qPrintable(copy));
                return 1;
            }
            const Recording sound = ReadRecording(clip.file);
            const Loudness loudness = MeasureLoudness(sound.frames, sound.channels);
            // The size counts the samples of all channels together: 96000 samples in 2 channels at
            // a rate of 48000 are 1.00 second.
            lines << QString("%1,%2,%3,%4,%5,%6\n")
                         .arg(path)
                         .arg(double(sound.frames.size()) / sound.channels / sound.rate, 0, 'f', 2)
                         .arg(loudness.loudest, 0, 'f', 1)
                         .arg(loudness.whole, 0, 'f', 1)
                         .arg(loudness.peak, 0, 'f', 1)
                         .arg(QFileInfo(clip.file).size() / 1024);
        }
    }
    // The stream holds lines back; they have to be in the file before its path is announced.
    lines.flush();
    std::printf("%s\n", qPrintable(table.fileName()));
    return 0;
}

const DevCommand kSounds({.name = "sounds",
                          .what = "every sound, and a table of length, loudness and peak",
                          .words = {{"FOLDER", "where they go"}},
                          .run = Sounds});

}  // namespace
