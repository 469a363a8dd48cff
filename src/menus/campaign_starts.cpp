/*
 * Finds the file with which a campaign begins. A table names the first scenario for a combination
 * of front, year and country; the lookup turns the matching row into a path and tries it below two
 * root folders. The campaign menu builds its lists from the answers, so a combination without a
 * row or a file isn't offered there.
 */
#include "menus/campaign_starts.h"

#include "base/files.h"
#include "host/assets.h"

namespace {

struct CampaignStart {
    const char *front, *year, *country, *scenario;
};

// Each combination of front, year and country stands here once at most, and some have no row, such
// as Great Britain in the West in 1939. The scenario is a file name without its ending. The same
// name may serve several countries, as "Operation Overlord" does, since each has its own folder
// and so its own file.
constexpr CampaignStart kStarts[] = {
    {"Western", "1939", "Soviet Union", "Campaign of Poland"},
    {"Western", "1939", "Japan", "Battle of Khalkhin Gol"},
    {"Western", "1940", "Nazi Germany", "Campaign of the low countries"},
    {"Western", "1940", "Great Britain", "Operation Weserubung"},
    {"Western", "1941", "Nazi Germany", "Operation Sonnenblume"},
    {"Western", "1941", "Soviet Union", "Moscow41"},
    {"Western", "1941", "Great Britain", "Operation Crusader"},
    {"Western", "1941", "USA", "Defense of the Philippines"},
    {"Western", "1942", "Nazi Germany", "Rommel's offensive"},
    {"Western", "1942", "Soviet Union", "Stalingrad42"},
    {"Western", "1942", "Great Britain", "El Alamein 2"},
    {"Western", "1942", "USA", "Battle of the Coral Sea"},
    {"Western", "1943", "Nazi Germany", "Defense of Sicily"},
    {"Western", "1943", "Soviet Union", "Kursk43"},
    {"Western", "1943", "Great Britain", "Operation Husky"},
    {"Western", "1943", "USA", "New Georgia campaign"},
    {"Western", "1944", "Nazi Germany", "Operation Overlord"},
    {"Western", "1944", "Soviet Union", "Operation Bagration"},
    {"Western", "1944", "Great Britain", "Operation Overlord"},
    {"Western", "1944", "USA", "Battle of Saipan"},
    {"Western", "1944", "Japan", "Imphal44"},
    {"Western", "1945", "Nazi Germany", "Defense of Berlin"},
    {"Western", "1945", "Soviet Union", "Vistula-Oder Offensive"},
    {"Western", "1945", "Great Britain", "Battle of Berlin"},
    {"Western", "1945", "USA", "Battle of Iwo Jima"},
    {"Eastern", "1939", "Nazi Germany", "Campaign of Poland"},
    {"Eastern", "1939", "Soviet Union", "Battle of Khalkhin Gol"},
    {"Eastern", "1941", "Nazi Germany", "Operation Barbarossa north"},
    {"Eastern", "1941", "Japan", "Philippines campaign"},
    {"Eastern", "1942", "Nazi Germany", "Stalingrad42"},
    {"Eastern", "1942", "Japan", "Battle of the Coral Sea"},
    {"Eastern", "1943", "Nazi Germany", "Kursk43"},
    {"Eastern", "1943", "USA", "Operation Husky"},
    {"Eastern", "1943", "Japan", "New Georgia campaign"},
    {"Eastern", "1944", "Nazi Germany", "Operation Bagration"},
    {"Eastern", "1944", "Great Britain", "Imphal44"},
    {"Eastern", "1944", "USA", "Operation Overlord"},
    {"Eastern", "1944", "Japan", "Battle of Saipan"},
    {"Eastern", "1945", "Nazi Germany", "Operation Spring Awakening"},
    {"Eastern", "1945", "USA", "Battle of Berlin"},
    {"Eastern", "1945", "Japan", "Battle of Iwo Jima"},
};

}  // namespace

std::optional<QFileInfo> FindCampaignStart(const CampaignChoice& choice) {
    // The comparison is exact, including case, and an empty field matches no row. Callers that
    // leave something open must try the values one by one.
    const auto start = std::find_if(std::begin(kStarts), std::end(kStarts), [&](const CampaignStart& one) {
        return choice.front == one.front && choice.year == one.year && choice.country == one.country;
    });
    if (start == std::end(kStarts)) return std::nullopt;
    // The empty first part gives the leading slash, as in "/Campaigns/USA/Western/1944/Battle of
    // Saipan.sav". The order of the folders matters elsewhere too: file_order.cpp reads country
    // and front back from the path by their position.
    const QString place = QStringList{"",           "Campaigns", choice.country,
                                      choice.front, choice.year, QString(start->scenario) + ".sav"}
                              .join('/');
    // The data folder comes first, so a file there takes precedence over one of the same path in
    // the content folder.
    for (const QString& root : {Files::DataFolder(), Assets::ContentFolder()}) {
        if (QFileInfo::exists(root + place)) return QFileInfo(root + place);
    }
    return std::nullopt;
}
