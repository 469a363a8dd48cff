/*
 * Supplies the figures and colour tones for the table of nations at the end of a battle.
 * RatioOfLosses computes a value that the caller stores in player.ratio, and the ratio column
 * later reads it from there, so it must be stored before the table is filled.
 */
#include "ui/battle/story/end_statistics.h"

#include "core/players/player.h"
#include "i18n/phrases.h"

float RatioOfLosses(const Player& player) {
    // Without losses there is nothing to divide by, so the number of destroyed units itself is the
    // ratio.
    if (player.TotalUnitsLost == 0) return float(player.TotalUnitsDestroyed);
    // Whole-number division cuts the rest: 5 destroyed for 3 lost give 500 / 3 = 166, hence 1.66.
    // The 64 bits keep the product from overflowing.
    return float(double(int64_t(player.TotalUnitsDestroyed) * 100 / player.TotalUnitsLost) / 100);
}

namespace {

NationFigure Total(int32_t total, const char* tone) {
    return {double(total), total > 0 ? tone : "", {}};
}

NationFigure Ratio(const Player& player) {
    // An even exchange already counts as good. Idle also covers ratios cut down to zero, such as 1
    // destroyed for 101 lost.
    const char* tone = player.ratio >= 1 ? "good" : player.ratio == 0 ? "idle" : "bad";
    return {double(player.ratio), tone, InFigures(double(player.ratio))};
}

}  // namespace

std::vector<NationColumn> EndOfGameColumns() {
    return {
        {"Country", "txt-summary country"},
        {"Units destroyed", "txt-summary kills",
         [](const Player& player) { return Total(player.TotalUnitsDestroyed, "good"); }},
        {"Units lost", "txt-summary losses",
         [](const Player& player) { return Total(player.TotalUnitsLost, "bad"); }},
        {"Units ratio", "txt-summary ratio", Ratio},
        {"Units built", "txt-summary units built",
         [](const Player& player) { return Total(player.TotalUnitsBought, "fresh"); }},
        {"Money spent", "txt-summary money spent",
         [](const Player& player) { return Total(player.TotalMoneySpent, "bad"); }},
        {"Money earned", "txt-summary money earned",
         [](const Player& player) { return Total(player.TotalMoneyEarned, "good"); }},
    };
}
