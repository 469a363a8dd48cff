// Packs authored content into the stored forms that the game reads.
#include "base_map.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "countries.h"
#include "scenario.h"
#include "tile_table.h"
#include "unit_table.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QSaveFile>

#include <cstdio>
#include <exception>

namespace {

void Write(const QString& path, const QByteArray& bytes) {
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit()) {
        throw std::runtime_error("cannot write " + path.toStdString());
    }
}

int Run(const QStringList& words) {
    const QString kind = words.value(1), content = words.value(2), out = words.value(3);
    if (kind == "tiles" && words.size() == 4) {
        OfficialTiles catalogue;
        catalogue.Tiles = std::make_shared<TileTable>(ReadTileTable(content + "/terrain/tiles.csv"));
        Write(out, Utils::ObjectToBlob(Boxed::borrow(catalogue)));
    } else if (kind == "units" && words.size() == 4) {
        OfficialUnits catalogue;
        catalogue.Units = std::make_shared<std::vector<std::shared_ptr<Unit>>>(
            ReadUnitTable(content + "/units", Countries()));
        Write(out, Utils::ObjectToBlob(Boxed::borrow(catalogue)));
    } else if (kind == "scenario" && words.size() == 5) {
        const Scenario scenario = Scenario::read(words[3]);
        const BaseMap map = BaseMap::read(content + "/maps/" + scenario.fact("map") + ".map");
        const auto game = MakeGame(scenario, map, ReadTileTable(content + "/terrain/tiles.csv"),
                                   ReadUnitTable(content + "/units", Countries()));
        Write(words[4], Utils::ConvertObjectToByteArray(Boxed::borrow(*game)));
    } else {
        std::fputs(
            "usage: vardenhold-pack tiles|units CONTENT OUT\n"
            "       vardenhold-pack scenario CONTENT SOURCE OUT\n",
            stderr);
        return 2;
    }
    return 0;
}

}  // namespace

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    try {
        return Run(app.arguments());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
