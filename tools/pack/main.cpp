// Packs authored content into the stored forms that the game reads.
#include "base/files.h"
#include "campaign_picture.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "countries.h"
#include "make_game.h"
#include "unit_table.h"

#include <QBuffer>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QHash>
#include <QLoggingCategory>

#include <cstdio>
#include <exception>

namespace {

// Encodes into memory, so a picture that can't be written as JPEG throws here, before its file in
// the output folder is touched.
QByteArray Photograph(const QImage& picture) {
    QBuffer buffer;
    buffer.open(QIODevice::WriteOnly);
    if (!picture.save(&buffer, "JPG", 90))
        throw std::runtime_error("this machine's Qt writes no JPEG pictures");
    return buffer.data();
}

// A list that can't be opened counts as empty. On a scenario's first run there is none yet, and so
// nothing is removed.
QStringList ReadList(const QString& path) {
    QFile list(path);
    if (!list.open(QIODevice::ReadOnly)) return {};
    return QString::fromUtf8(list.readAll()).split('\n', Qt::SkipEmptyParts);
}

// Whether another scenario has made the file too: several may share one campaign's picture.
bool IsInOtherList(const QString& file, const QFileInfo& list) {
    // The lists of the scenarios are the text files that lie beside this one. A file stays as long
    // as one of the others still names it.
    const QFileInfoList lists = list.dir().entryInfoList({"*.txt"}, QDir::Files);
    return std::any_of(lists.begin(), lists.end(), [&](const QFileInfo& other) {
        return other != list && ReadList(other.filePath()).contains(file);
    });
}

// Writes a scenario into the game's folders, once for itself and once for each of its campaigns. The list of
// its files lets the next run remove those for which the source no longer asks.
void PackScenario(const QString& content, const QString& source, const QDir& out, const QString& list) {
    const Scenario scenario = Scenario::read(source);
    const BaseMap map = BaseMap::read(content + "/maps/" + scenario.fact("map") + ".map");
    // One game serves for all outputs below. It is changed in place from campaign to campaign, so
    // the order of the steps matters.
    const auto game = MakeGame(scenario, map, ReadTileTable(content + "/terrain/tiles.csv"),
                               ReadUnitTable(content + "/units", Countries()));
    QStringList files;
    const auto write = [&](const QString& folder, bool isForBeginners) {
        // The name goes into the list first, and files.last() is then the path to write. A source
        // north.txt gives "Standalone Scenarios/north.sav".
        files << folder + '/' + QFileInfo(source).completeBaseName() + ".sav";
        // The note describes the game as it stands at this call, and the checksum covers both the
        // game's bytes and the note.
        FileNote note = FileNote::Of(*game);
        if (isForBeginners) note.firstBattle = scenario.fact("first-battle").toInt();
        const QByteArray stream = Utils::ConvertObjectToByteArray(Boxed::borrow(*game));
        Files::Write(out.filePath(files.last()), Utils::WithCheckSum(stream + note.ToBytes()));
    };
    const auto draw = [&](const QString& name, PictureArea area) {
        files << "CampaignMaps/" + name + ".jpg";
        Files::Write(out.filePath(files.last()), Photograph(DrawCampaignPicture(scenario, map, *game, area)));
    };
    // This must come before the campaigns: JoinCampaign marks the same game as a campaign's and
    // nothing turns it back.
    if (scenario.fact("standalone") != "no") write("Standalone Scenarios", true);
    // The ending stays inside the picture's name: north.txt gives CampaignMaps/north.sav.jpg.
    draw(QFileInfo(source).completeBaseName() + ".sav", PictureArea::Battle);
    if (scenario.facts.contains("picture")) draw(scenario.fact("picture"), PictureArea::WholeMap);
    for (const auto& campaign : scenario.campaigns) {
        JoinCampaign(*game, campaign);
        write(QStringList{"Campaigns", campaign.nation, campaign.front, campaign.year}.join('/'),
              scenario.fact("first-campaign") == campaign.nation);
    }
    // The old list is read before the new one replaces it below. In the other order the two would
    // be equal and stale files would stay.
    for (const QString& file : ReadList(list)) {
        if (!files.contains(file) && !IsInOtherList(file, QFileInfo(list))) QFile::remove(out.filePath(file));
    }
    Files::Write(list, files.join('\n').toUtf8());
}

// Missing words come out empty from value(), so the size checks decide. They count the program's
// own name, which makes four words for a catalogue and six for a scenario.
int Run(const QStringList& words) {
    const QString kind = words.value(1), content = words.value(2), out = words.value(3);
    if (kind == "tiles" && words.size() == 4) {
        OfficialTiles catalogue;
        catalogue.Tiles = std::make_shared<TileTable>(ReadTileTable(content + "/terrain/tiles.csv"));
        Files::Write(out, Utils::ObjectToBlob(Boxed::borrow(catalogue)));
    } else if (kind == "units" && words.size() == 4) {
        OfficialUnits catalogue;
        catalogue.Units = std::make_shared<std::vector<std::shared_ptr<Unit>>>(
            ReadUnitTable(content + "/units", Countries()));
        Files::Write(out, Utils::ObjectToBlob(Boxed::borrow(catalogue)));
    } else if (kind == "scenario" && words.size() == 6) {
        try {
            PackScenario(content, words[3], QDir(words[4]), words[5]);
        } catch (const SourceError& error) {
            // The error knows its line but not its file, so the file's name is put in front, as in
            // "north.txt:12: ...".
            throw std::runtime_error(QString("%1:%2: %3")
                                         .arg(QFileInfo(words[3]).fileName())
                                         .arg(error.line)
                                         .arg(error.what())
                                         .toStdString());
        }
    } else {
        std::fputs(
            "usage: vardenhold-pack tiles|units CONTENT OUT\n"
            "       vardenhold-pack scenario CONTENT SOURCE FOLDER LIST\n",
            stderr);
        // 2 stands for a wrong call, while main returns 1 when the work itself fails.
        return 2;
    }
    return 0;
}

}  // namespace

int main(int argc, char** argv) {
    // Otherwise Qt seeds its hashes anew in each process, and whatever is walked in hash order
    // could come out differently. It has to run before the first hash is filled.
    QHashSeed::setDeterministicGlobalSeed();  // equal sources make equal scenarios
    // Qt reads this when the application is constructed, so it must be set before. It lets the
    // program draw without a display, and a platform that the caller chose is kept.
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    // Warnings about the desktop don't matter here.
    QLoggingCategory::setFilterRules("default.warning=false");
    QGuiApplication app(argc, argv);
    try {
        return Run(app.arguments());
    } catch (const FileError& error) {
        std::fprintf(stderr, "%s: %s\n", qPrintable(error.path), error.what());
        return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
