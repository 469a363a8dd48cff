#include "ui/battle/story/end_statistics.h"

#include "core/players/player.h"

float RatioOfLosses(const Player& player) {
    if (player.TotalUnitsLost == 0) return float(player.TotalUnitsDestroyed);
    return float(double(int64_t(player.TotalUnitsDestroyed) * 100 / player.TotalUnitsLost) / 100);
}

namespace {

template <int32_t Player::*total, const char* const& color>
NationFigure Total(const Player& player) {
    return {double(player.*total), player.*total > 0 ? color : "", {}};
}

NationFigure Ratio(const Player& player) {
    const char* color = player.ratio >= 1 ? Tones::kGreen : player.ratio == 0 ? Tones::kGrey : Tones::kRed;
    return {double(player.ratio), color, QString::number(double(player.ratio), 'g', 7)};
}

}  // namespace

std::vector<NationColumn> EndOfGameColumns() {
    return {
        {"Country", "txt-summary country"},
        {"Units destroyed", "txt-summary kills", Total<&Player::TotalUnitsDestroyed, Tones::kGreen>},
        {"Units lost", "txt-summary losses", Total<&Player::TotalUnitsLost, Tones::kRed>},
        {"Units ratio", "txt-summary ratio", Ratio},
        {"Units built", "txt-summary units built", Total<&Player::TotalUnitsBought, Tones::kYellow>},
        {"Money spent", "txt-summary money spent", Total<&Player::TotalMoneySpent, Tones::kRed>},
        {"Money earned", "txt-summary money earned", Total<&Player::TotalMoneyEarned, Tones::kGreen>},
    };
}
