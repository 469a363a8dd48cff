// ./dev generate: a land of the scenario generator, without the menu.
#include "generate.h"

#include "app/game_window.h"
#include "app/map/map_item.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/record.h"
#include "core/settings/player_settings.h"
#include "core/settings/scenario_generator_data.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "generator/pipeline.h"
#include "host/host.h"
#include "host/scenes.h"
#include "ui/battle/story/briefing.h"
#include "view/overview_picture.h"

#include <QPainter>

#include <cstdio>
#include <stdexcept>

// "waterAmount=60", "isIsland=True": any member of the settings. "players=4" gives so many computer players.
ScenarioGeneratorData ReadGeneratorSettings(const QStringList& words) {
    // Words are applied in order, so a later one overrides an earlier one of the same name. The
    // callers build on that: Generate puts size and seed before what the user typed, DrawSheet
    // puts its variant after it.
    ScenarioGeneratorData settings = ScenarioGeneratorData::CreateDefault();
    settings.seed = 1;
    for (const QString& word : words) {
        const QString name = word.section('=', 0, 0), value = word.section('=', 1);
        if (name == "players") {
            static const char* const kCountries[] = {"Nazi Germany", "Soviet Union",  "Italy",
                                                     "France",       "Great Britain", "Poland",
                                                     "Finland",      "USA",           "Japan"};
            settings.playersData.clear();
            // Text that is no number counts as 0 and so gives 2 players; players=12 gives 9, the
            // length of the list. The sides alternate: players=4 sets Nazi Germany and Italy as
            // Axis against the Soviet Union and France as Allies.
            for (int i = 0; i < std::clamp(value.toInt(), 2, int(std::size(kCountries))); ++i) {
                settings.playersData.push_back({kCountries[i], i % 2 ? "Allies" : "Axis", i == 0, true});
            }
            continue;
        }
        const Member* member = ScenarioGeneratorData::record().find(name);
        // An unknown name and a value that the member does not take end in the same exception,
        // which quotes the whole word.
        if (!member || !member->setText(&settings, value))
            throw std::invalid_argument("The generator has no setting " + word.toStdString());
    }
    return settings;
}

// The order is that of the columns in DrawSheet. Its kColumns must not exceed the number of
// entries here, and entries beyond that number would not be drawn.
const std::vector<LandVariant>& LandVariants() {
    static const std::vector<LandVariant> variants = {
        {"usual", {}},
        {"wet", {"waterAmount=70", "marshAmount=20", "players=3"}},
        {"islands", {"isIsland=True", "players=4"}},
        {"highland", {"hillsAmount=40", "mountainAmount=40"}},
        {"woods", {"thickForestAmount=60", "thinForestAmount=40", "citiesAmount=10", "players=6"}},
        {"desert", {"season=Desert", "dunesAmount=40", "desertRockAmount=20", "waterAmount=10"}},
    };
    return variants;
}

namespace {

class LandPhotographer : public Camera {
  public:
    QSizeF PictureSize() const override { return size; }
    QSize size;
};

// The whole land as the game shows it, put together from pictures of its parts: from further away the map
// shows less.
int DrawLand(const QString& file) {
    constexpr double kPixels = 4;     // for one unit of the map
    constexpr QSize kPart(880, 880);  // pixels
    const Map& map = *GameData::Instance().map;
    const QRectF area = HexLayout::MapArea(map.SizeX, map.SizeY);
    GameWindow window(kPart);
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    BriefingPanel::instance->Start();
    Host::RunFor(1);
    auto& camera = Scenes::Root().Add<LandPhotographer>();
    camera.size = kPart;
    // Half the height of the view in units of the map: 880 pixels at 4 for a unit show 220 units,
    // so this is 110. It has to follow from kPart and kPixels, or neighbouring parts would overlap
    // or leave gaps.
    camera.orthographicSize = float(kPart.height() / kPixels / 2);
    window.stage().table()->setVisible(false);
    MapItem ground(&window.ground());
    ground.setSize(kPart);
    ground.SetCamera(&camera);
    Host::RunFor(0.1);
    window.Shot();  // the first picture may still lack the land
    QImage picture((area.size() * kPixels).toSize(), QImage::Format_RGB32);
    QPainter painter(&picture);
    // Every part begins inside the picture, but the last ones may reach beyond it, where the
    // painter clips them. A picture 1000 pixels wide takes parts at 0 and 880, and only 120 pixels
    // of the second are kept.
    for (int x = 0; x < picture.width(); x += kPart.width()) {
        for (int y = 0; y < picture.height(); y += kPart.height()) {
            // Rows of the picture count downwards and the map's y upwards, so y is taken off
            // bottom(), the largest y of the area. The middle of the first part is pixel 440, 440,
            // which puts the camera at left() + 110 and bottom() - 110.
            const QPointF centre = (QPointF(x, y) + QRectF(QPointF(), kPart).center()) / kPixels;
            camera.position = {area.left() + centre.x(), area.bottom() - centre.y()};
            Host::RunFor(0.1);
            painter.drawImage(x, y, window.Shot());
        }
    }
    painter.end();
    return picture.save(file) ? 0 : 1;
}

// Many lands on one page: what is wrong or always the same is seen at a glance.
int DrawSheet(const QString& file, ScenarioGeneratorData settings, const QStringList& words) {
    constexpr int kColumns = 6, kRows = 4, kGap = 6, kTitle = 18;
    const QRectF area = HexLayout::MapArea(settings.sizeX, settings.sizeY);
    // A land is 400 pixels wide whatever its size in hexes. All share the cell worked out here, so
    // no variant may set sizeX or sizeY.
    const double pixels = 400 / area.width();
    const QSize cell = (area.size() * pixels).toSize() + QSize(kGap, kGap + kTitle);
    QImage sheet(cell.width() * kColumns, cell.height() * kRows, QImage::Format_RGB32);
    sheet.fill(QColor("#22292c"));
    QPainter painter(&sheet);
    painter.setPen(Qt::white);
    for (int i = 0; i < kColumns * kRows; ++i) {
        const LandVariant& variant = LandVariants()[size_t(i % kColumns)];
        // The variant's words come last and win: with waterAmount=5 typed, the wet column still
        // gets 70.
        ScenarioGeneratorData land = ReadGeneratorSettings(words + variant.settings);
        // Set after reading, because the words hold a seed too. From seed 1 the first column gets
        // 1, 7, 13 and 19, so lands of one sort differ down the page.
        land.seed = settings.seed + i;
        GenerateScenario(land);
        Map& map = *GameData::Instance().map;
        const QPoint place(cell.width() * (i % kColumns), cell.height() * (i / kColumns));
        painter.drawImage(place + QPoint(0, kTitle), DrawOverview(map, pixels));
        painter.drawText(place + QPoint(4, kTitle - 4),
                         QString("%1, seed %2").arg(variant.name).arg(land.seed));
    }
    painter.end();
    return sheet.save(file) ? 0 : 1;
}

int Generate(const QCommandLineParser& given) {
    PlayerSettings::Reset();
    PlayerSettings& player = PlayerSettings::Instance();
    player.ShowClouds = player.ownRules.fogOfWar = false;
    WriteAllFilesToDisk();
    const QStringList size = given.value("size").split('x');
    const QStringList words =
        QStringList{"sizeX=" + size.value(0), "sizeY=" + size.value(1), "seed=" + given.value("seed")} +
        given.positionalArguments();
    const ScenarioGeneratorData settings = ReadGeneratorSettings(words);
    if (given.isSet("sheet")) return DrawSheet(given.value("sheet"), settings, words);
    GenerateScenario(settings);
    // Saved before DrawLand, which runs the game scene on the same GameData and might change it.
    if (given.isSet("save")) GameData::Instance().SaveData(given.value("save"));
    return given.isSet("out") ? DrawLand(given.value("out")) : 0;
}

const DevCommand kGenerate(
    {.name = "generate",
     .what = "a land of the scenario generator",
     .words = {{"[SETTING=VALUE…]",
                "members of ScenarioGeneratorData, such as waterAmount=60; players=4 brings four"}},
     .options = {{"seed", "of the land", "n", "1"},
                 {"size", "in hexes", "size", "120x90"},
                 {"out", "its picture", "png"},
                 {"save", "it as a scenario", "file"},
                 {"sheet", "24 lands of all sorts on one picture", "png"}},
     .run = Generate});

}  // namespace
