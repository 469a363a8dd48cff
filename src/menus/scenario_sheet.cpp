#include "menus/scenario_sheet.h"

#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/description.h"
#include "core/world/map.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "menus/file_order.h"
#include "ports/dialogs.h"
#include "view/scenario_picture.h"

#include <limits>

namespace {

QString SizeOf(const Map& map) {
    const int hexes = map.SizeX * map.SizeY;
    const char* size = hexes <= 1000    ? "txt-size small"
                       : hexes <= 10000 ? "txt-size medium"
                       : hexes <= 30000 ? "txt-size large"
                                        : "txt-size huge";
    return Translate("txt-map size") + QString("%1 x %2 - ").arg(map.SizeX).arg(map.SizeY) + Translate(size);
}

}  // namespace

bool ScenarioSheet::Load(const QFileInfo& file) {
    try {
        game_ = ReadScenario(file);
        Describe(file);
        return true;
    } catch (const std::exception&) {  // the log tells more
        game_.reset();
        Dialogs::ShowMessage(Translate("error-loading map"), 2);
        return false;
    }
}

void ScenarioSheet::Describe(const QFileInfo& file) {
    const Map& map = *game_->map;
    map_Image.SetPath(ScenarioPicture(file, map));
    scenarioName_Text = Markup::Escape(TitleOf(file));
    date = LocalizedDate(map.Date);
    turns = map.NumberOfTurnsToWin > 0
                ? Captioned(Translate("txt-turns"), QString::number(map.NumberOfTurnsToWin))
                : QString();
    mapSizeText = SizeOf(map);
    Brief(nullptr);
}

void ScenarioSheet::Brief(const Player* reader) {
    const Map& map = *game_->map;
    if (!reader && map.IsCampaign) reader = game_->TryFindPlayerByCountry(map.OriginalCampaignCountry);
    description = Markup::Escape(Translate(DescriptionFor(reader, map)));
}

void ScenarioSheet::Clear() {
    game_.reset();
    map_Image.SetPath("CampaignMaps/Europe");
    for (Label* label : {&scenarioName_Text, &date, &turns, &mapSizeText, &description}) *label = QString();
}

std::shared_ptr<GameData> ReadScenario(const QFileInfo& file) {
    std::shared_ptr<GameData> game = Utils::ReadGame(file.filePath());
    game->Repair();
    if (game->map->HasBegun()) return game;  // a war that has begun knows its scenario
    game->map->FileName = Utils::GetFileNameWithoutExtension(file);
    // Wars are told apart by this seed, and that of the file is the same in all. The dice of rules would do
    // no better: friends who have just played together may draw the same from them.
    using Limits = std::numeric_limits<int32_t>;
    game->map->WeatherSeed = Random::looks().range(Limits::min(), Limits::max());
    return game;
}
