// Draws the game's pictures and packs them: vardenhold-art KIND … OUT
#include "flags.h"
#include "pictures.h"
#include "table.h"
#include "view/atlas.h"

#include <QGuiApplication>

#include <atomic>
#include <cstdio>
#include <thread>

namespace {

struct Job {
    QString name;
    art::Season season;
    std::function<void(art::Canvas&)> draw;
    QImage result;
};

bool Terrain(art::Season season, const QString& path) {
    std::vector<Job> jobs;
    for (const art::Picture& picture : art::TerrainPictures(season)) {
        for (int variant = 0; variant < picture.variants; ++variant) {
            jobs.push_back({variant ? picture.name + '#' + QString::number(variant + 1) : picture.name,
                            season,
                            picture.draw,
                            {}});
        }
    }
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> hands;
    for (unsigned hand = 0; hand < std::max(1u, std::thread::hardware_concurrency()); ++hand) {
        hands.emplace_back([&] {
            for (size_t i; (i = next++) < jobs.size();) {
                art::Canvas canvas(season, jobs[i].name);
                jobs[i].draw(canvas);
                jobs[i].result = canvas.finish();
            }
        });
    }
    hands.clear();
    AtlasWriter atlas;
    for (const Job& job : jobs) atlas.add(job.name, job.result);
    return atlas.write(path);
}

bool Flags(const QString& path) {
    AtlasWriter atlas;
    for (const QString& name : art::FlagNames()) atlas.add(name, art::DrawFlag(name));
    return atlas.write(path);
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    const QStringList words = app.arguments();
    const QMap<QString, art::Season> seasons = {
        {"Summer", art::Season::Summer}, {"Winter", art::Season::Winter}, {"Desert", art::Season::Desert}};
    if (words.size() == 4 && words[1] == "terrain" && seasons.contains(words[2])) {
        return Terrain(seasons[words[2]], words[3]) ? 0 : 1;
    }
    if (words.size() == 3 && words[1] == "flags") return Flags(words[2]) ? 0 : 1;
    if (words.size() == 3 && words[1] == "table")
        return art::DrawTable({2560, 1440}).save(words[2], nullptr, 88) ? 0 : 1;
    std::fputs(
        "usage: vardenhold-art terrain Summer|Winter|Desert OUT.atlas | flags OUT.atlas | table OUT.jpg\n",
        stderr);
    return 2;
}
