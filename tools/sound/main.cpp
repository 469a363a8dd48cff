// Makes the sounds and the music of the game.
//     vardenhold-sound clips GROUP FOLDER LIST  the clips of a group, UI, Moving, Attacking or Weather, and
//                                               last a list of them
//     vardenhold-sound check SCORE…             what is wrong with the music
//     vardenhold-sound music SCORE OGG          plays it into a file
#include "base/files.h"
#include "clips/clip.h"
#include "level.h"
#include "music/recording.h"
#include "sound_files.h"

#include <QCoreApplication>

#include <cstdio>
#include <cstring>
#include <map>
#include <numeric>

namespace {

struct Group {
    std::vector<Clip> (*clips)();
    double loudness;  // all clips of a group are equally loud
};
const std::map<QString, Group> kGroups = {
    {"UI", {InterfaceClips, -24}},
    {"Moving", {MovementClips, -21}},
    {"Attacking", {AttackClips, -17}},
    {"Weather", {WeatherClips, -25}},
};

// Removes the hum below all audible notes, the silence after the end, and clicks at either end.
void Trim(Wave& wave, bool isLoop) {
    if (isLoop) return;
    wave.HighPass(30);
    float most = 0;
    for (const float value : wave.values) most = std::max(most, std::abs(value));
    const auto last = std::find_if(wave.values.rbegin(), wave.values.rend(),
                                   [&](float value) { return std::abs(value) > most * 0.003f; });
    wave.values.erase(last.base(), wave.values.end());
    wave.Rise(0.0015f).Fall(std::min(0.25f, wave.seconds() * 0.25f));
}

void MakeClips(const QString& name, const QString& folder, const QString& list) {
    QByteArray made;
    const Group& group = kGroups.at(name);
    for (const Clip& clip : group.clips()) {
        for (int take = 1; take <= clip.takes; ++take) {
            Dice().seed(
                std::accumulate(clip.name, clip.name + std::strlen(clip.name), uint64_t(take),
                                [](uint64_t seed, char letter) { return seed * 31 + uint64_t(letter); }));
            Wave wave = clip.make();
            Trim(wave, clip.isLoop);
            Level(wave.values, 1, group.loudness);
            const QString path =
                take == 1 ? QString("%1/Sounds/%2/%3.ogg").arg(folder, name, clip.name)
                          : QString("%1/Sound takes/%2/%3 %4.ogg").arg(folder, name, clip.name).arg(take);
            WriteOgg(path, {wave.values}, 0.25);
            made += path.toUtf8() + '\n';
        }
    }
    Files::Write(list, made);
}

int Tell(const QString& score, const QStringList& faults) {
    for (const QString& fault : faults) std::printf("%s: %s\n", qPrintable(score), qPrintable(fault));
    return faults.isEmpty() ? 0 : 1;
}

int Run(const QStringList& words) {
    if (words.size() == 4 && words[0] == "clips" && kGroups.contains(words[1])) {
        MakeClips(words[1], words[2], words[3]);
        return 0;
    }
    if (words.size() == 3 && words[0] == "music") return Tell(words[1], RecordMusic(words[1], words[2]));
    if (words.size() > 1 && words[0] == "check") {
        int result = 0;
        for (const QString& score : words.mid(1)) result |= Tell(score, CheckScore(score));
        return result;
    }
    std::fputs(
        "vardenhold-sound clips UI|Moving|Attacking|Weather FOLDER LIST | check SCORE… | music SCORE OGG\n",
        stderr);
    return 2;
}

}  // namespace

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    try {
        return Run(app.arguments().mid(1));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
