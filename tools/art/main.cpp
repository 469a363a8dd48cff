// Draws the game's pictures and packs them: vardenhold-art KIND … OUT
#include "base/files.h"
#include "class_signs.h"
#include "core/units/unit.h"
#include "countries.h"
#include "drawing_file.h"
#include "explosion.h"
#include "flags.h"
#include "ground.h"
#include "host/atlas.h"
#include "host/whole_sheet.h"
#include "marks.h"
#include "pictures.h"
#include "policy_signs.h"
#include "table.h"
#include "unit_table.h"
#include "units/counters.h"
#include "units/looks.h"

#include <QGuiApplication>
#include <QSet>

#include <atomic>
#include <cstdio>
#include <map>
#include <thread>

namespace {

// A picture that is still to be drawn. Pack calls draw later and from another thread, so it must
// own what it needs and must not change anything that other drawings share.
struct Drawing {
    QString name;
    std::function<QImage()> draw;
};

// All processors draw; the atlas keeps the order of the drawings.
bool Pack(const std::vector<Drawing>& drawings, const QString& path) {
    // Sized before the threads start and never resized after, so each thread can write its own
    // slots without a lock.
    std::vector<QImage> pictures(drawings.size());
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> threads;
    // hardware_concurrency may return 0 when the number is unknown; without the maximum nothing
    // would be drawn.
    for (unsigned n = 0; n < std::max(1u, std::thread::hardware_concurrency()); ++n) {
        threads.emplace_back([&] {
            // The atomic increment hands each index to one thread only. A thread that finishes a
            // quick picture takes the next one, so slow pictures do not hold up the rest.
            for (size_t i; (i = next++) < drawings.size();) pictures[i] = drawings[i].draw();
        });
    }
    // Destroying a jthread joins it. This must happen before the atlas reads the pictures, or some
    // might still be unfinished.
    threads.clear();
    AtlasWriter atlas;
    for (size_t i = 0; i < drawings.size(); ++i) atlas.add(drawings[i].name, pictures[i]);
    return atlas.write(path);
}

// A sheet for each folder: a map loads those of the nations that it shows.
bool PackFolders(const std::vector<Drawing>& drawings, const QString& folder, const QString& list) {
    // The first part of a name picks the sheet and the rest becomes the name within it:
    // "NATO/Tank" goes into NATO.atlas as "Tank". The map is sorted, so sheets and list come out
    // in the same order on each run.
    std::map<QString, std::vector<Drawing>> sheets;
    for (const Drawing& drawing : drawings)
        sheets[drawing.name.section('/', 0, 0)].push_back({drawing.name.section('/', 1), drawing.draw});
    QByteArray made;
    for (const auto& [name, pictures] : sheets) {
        const QString path = folder + '/' + name + ".atlas";
        // Stops at the first failure. The list is written last, so it is not renewed unless every
        // sheet was packed.
        if (!Pack(pictures, path)) return false;
        made += path.toUtf8() + '\n';
    }
    Files::Write(list, made);
    return true;
}

std::vector<Drawing> Terrain(art::Season season) {
    std::vector<Drawing> drawings;
    for (const art::Picture& picture : art::TerrainPictures(season)) {
        for (int variant = 0; variant < picture.variants; ++variant) {
            // The first variant keeps the plain name and the others count from 2: three variants
            // of "Hill" become "Hill", "Hill#2" and "Hill#3".
            const QString name = variant ? picture.name + '#' + QString::number(variant + 1) : picture.name;
            // Everything is captured by value, because the picture list is gone when Pack runs
            // this. The numbered name is all that sets one variant's canvas apart from another's.
            // Each canvas is made on the thread that draws on it.
            drawings.push_back({name, [season, name, draw = picture.draw] {
                                    art::Canvas canvas(season, name);
                                    draw(canvas);
                                    return canvas.finish();
                                }});
        }
    }
    return drawings;
}

// Turns a map of names and files into drawings; main uses it for national flags and for languages
// alike.
std::vector<Drawing> Flags(const QMap<QString, QString>& files) {
    std::vector<Drawing> drawings;
    for (const auto& [name, file] : files.asKeyValueRange())
        drawings.push_back({name, [file] { return art::DrawFlag(file); }});
    return drawings;
}

// A class that only one nation has is drawn in that nation's colours. Classes that several nations share, and
// the stand-ins for missing pictures, are drawn once.
std::vector<Drawing> Units(const QString& content) {
    std::vector<Drawing> drawings;
    // Copies the unit into the drawing, so that neither the table nor the altered copy below has
    // to outlive this function.
    const auto add = [&](const QString& folder, const QString& name, const Unit& unit) {
        drawings.push_back({folder + '/' + name, [unit] { return art::DrawUnit(unit); }});
    };
    // These nations get their own picture of every class they have, even one that others share.
    static const QSet<QString> great = {"Nazi Germany", "Soviet Union", "Great Britain", "USA",
                                        "Italy",        "Japan",        "France"};
    const auto table = ReadUnitTable(content + "/units", Countries());
    // Counts rows of the table by class name. The count has to be complete before the next loop
    // can tell a single class from a shared one.
    QHash<Symbol, int> nations;
    for (const auto& unit : table) ++nations[unit->Name];
    QSet<Symbol> shared;
    for (const auto& unit : table) {
        // If the USA, Poland and Romania all have a class, the USA gets its own picture and the
        // other two share one. With the USA and Poland alone, the count is still 2, so Poland's
        // goes to Shared as well.
        const bool own = great.contains(unit->Country.text()) || nations[unit->Name] == 1;
        if (own) add(unit->Country.text(), unit->Name.text(), *unit);
        if (!own && !shared.contains(unit->Name)) {
            shared.insert(unit->Name);
            // The first row that needs the shared picture supplies it. Its country is cleared so
            // that no nation's colours are used.
            Unit plain = *unit;
            plain.Country = Symbol();
            add("Shared", unit->Name.text(), plain);
        }
    }
    for (const auto& [name, kind] : art::StandIns()) add(name.section('/', 0, 0), name.section('/', 1), kind);
    // Neutral is not among the countries of the table but needs counters too.
    for (const QString& country : Countries() + QStringList{"Neutral"}) {
        for (const QString& counter : art::CounterNames()) {
            drawings.push_back({country + '/' + counter,
                                [=] { return art::DrawCounter(counter, art::BorderColour(country)); }});
        }
    }
    for (const QString& name : art::SymbolNames()) {
        drawings.push_back({"NATO/" + name, [name] { return art::DrawSymbol(name); }});
    }
    return drawings;
}

std::vector<Drawing> PolicySigns(const QString& icons) {
    std::vector<Drawing> drawings;
    for (const QString& name : art::PolicySignNames()) {
        drawings.push_back({name, [=] { return art::DrawPolicySign(name, icons); }});
    }
    return drawings;
}

// Signs that stand on the map.
std::vector<Drawing> Badges(const QString& content) {
    std::vector<Drawing> drawings;
    for (const QString& name : art::BadgeNames())
        drawings.push_back({name, [name] { return art::DrawBadge(name); }});
    for (const auto& [name, file] : art::DrawingFiles(content + "/signs").asKeyValueRange())
        drawings.push_back({name, [file] { return art::DrawFile(file); }});
    drawings.push_back({"Marks/Explosion", art::DrawExplosion});
    return drawings;
}

std::vector<Drawing> ClassSigns() {
    std::vector<Drawing> drawings;
    for (const QString& name : art::ClassSignNames()) {
        drawings.push_back({name, [name] { return art::DrawClassSign(name); }});
    }
    return drawings;
}

}  // namespace

// Returns 0 when the output was written, 1 when drawing or writing failed and 2 when the command
// was not understood. Each branch checks the number of words before it reads any of them.
int main(int argc, char** argv) {
    // Must be set before the application object is built, which picks its platform then. Offscreen
    // lets the tool run on a machine without a display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // Qt needs this object before any text can be painted, as some of the pictures do.
    QGuiApplication app(argc, argv);
    const QStringList words = app.arguments();
    const QMap<QString, art::Season> seasons = {
        {"Summer", art::Season::Summer}, {"Winter", art::Season::Winter}, {"Desert", art::Season::Desert}};
    try {
        if (words.size() == 4 && words[1] == "terrain" && seasons.contains(words[2])) {
            return Pack(Terrain(seasons[words[2]]), words[3]) ? 0 : 1;
        }
        if (words.size() == 4 && words[1] == "ground") {
            const QMap<QString, QImage (*)()> sheets = {
                {"Heights", art::DrawHeights}, {"Woodland", art::DrawWoodland}, {"Fields", art::DrawFields}};
            // An unknown sheet name falls through to the usage text.
            if (sheets.contains(words[2])) return WriteWholeSheet(words[3], sheets[words[2]]()) ? 0 : 1;
        }
        if (words.size() == 4 && words[1] == "flags")
            return Pack(Flags(art::Flags(words[2] + "/flags")), words[3]) ? 0 : 1;
        if (words.size() == 3 && words[1] == "table") {
            // The file name alone decides what is drawn: a path ending in attacks.png gets the
            // plan, any other the table.
            const bool isPlan = words[2].endsWith("attacks.png");
            const QImage sheet = isPlan ? art::DrawAttacks({1280, 720}) : art::DrawTable({2560, 1440});
            // With no format given, Qt chooses it from the ending of the file name.
            return sheet.save(words[2], nullptr, 88) ? 0 : 1;
        }
        // The name is checked here because DrawMark does not check it.
        if (words.size() == 4 && words[1] == "mark" && art::MarkNames().contains(words[2])) {
            return art::DrawMark(words[2]).save(words[3]) ? 0 : 1;
        }
        if (words.size() == 4 && words[1] == "languages")
            return Pack(Flags(art::LanguageFlags(words[2] + "/flags")), words[3]) ? 0 : 1;
        if (words.size() == 4 && words[1] == "policies") return Pack(PolicySigns(words[2]), words[3]) ? 0 : 1;
        if (words.size() == 4 && words[1] == "badges") return Pack(Badges(words[2]), words[3]) ? 0 : 1;
        if (words.size() == 3 && words[1] == "classes") return Pack(ClassSigns(), words[2]) ? 0 : 1;
        if (words.size() == 5 && words[1] == "units")
            return PackFolders(Units(words[2]), words[3], words[4]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    std::fputs(
        "usage: vardenhold-art terrain Summer|Winter|Desert OUT.atlas\n"
        "       vardenhold-art ground Heights|Woodland|Fields OUT.atlas\n"
        "       vardenhold-art flags CONTENT OUT.atlas\n"
        "       vardenhold-art table table.jpg|attacks.png\n"
        "       vardenhold-art mark NAME OUT.png\n"
        "       vardenhold-art units CONTENT FOLDER LIST\n"
        "       vardenhold-art badges CONTENT OUT.atlas\n"
        "       vardenhold-art languages CONTENT OUT.atlas\n"
        "       vardenhold-art policies ICONS OUT.atlas\n"
        "       vardenhold-art classes OUT.atlas\n",
        stderr);
    return 2;
}
