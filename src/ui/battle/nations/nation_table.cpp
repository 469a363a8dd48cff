/*
 * Keeps the nations' figures in lines_ as they were at the last Fill() and draws rows from them in
 * Show(). SetColumns() has to come first, because Fill() reads the players through columns_ and
 * Sort() looks its column up there. Sorting only reorders the kept lines, so newer figures appear
 * after another Fill().
 */
#include "ui/battle/nations/nation_table.h"

#include "battle/session.h"
#include "board/sprites.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"

void NationTable::SetColumns(std::vector<NationColumn> columns) {
    columns_ = std::move(columns);
    for (const NationColumn& column : columns_) {
        // columns_ is replaced but headings are only added to, so this is for one call per table.
        headings.Add([&](NationHeading& heading) {
            heading.column = column.name;
            Localize(heading.sort, column.caption);
            heading.sort.onClick = [this, name = heading.column] { onHeading(name); };
        });
    }
}

void NationTable::Fill(QString (*name)(const Player& player)) {
    lines_.clear();
    const Player* const reader = Session::now().isOver ? Seats::now().reader() : Seats::now().here();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        Line line{Assets::PathOf(Utils::GetFlagSprite(*player)), name(*player), player.get() == reader, {}};
        for (const NationColumn& column : columns_) {
            // The column of names adds no figure, so places in `figures` can differ from places in
            // columns_.
            if (column.read) line.figures.push_back(column.read(*player));
        }
        lines_.push_back(std::move(line));
    }
    // Brings the reader's line to the front and leaves the others in their order.
    std::ranges::stable_partition(lines_, &Line::isOwn);
    for (NationHeading& heading : headings) {
        heading.order = 0;
        Q_EMIT heading.sorted();
    }
    Show();
}

bool NationTable::Sort(const QString& column, bool isAscending) {
    const auto chosen = std::find_if(columns_.begin(), columns_.end(),
                                     [&](const NationColumn& one) { return column == one.name; });
    if (chosen == columns_.end()) return false;
    // Counts the columns with figures before the chosen one: with columns name, money and units,
    // units is figure 1, not 2.
    const auto figure = size_t(std::count_if(columns_.begin(), chosen, [](auto& one) { return one.read; }));
    const auto isLess = [&](const Line& a, const Line& b) {
        return chosen->read ? a.figures[figure].value < b.figures[figure].value : ComesBefore(a.name, b.name);
    };
    // Descending swaps the two lines instead of negating the result, which keeps equal lines in
    // their order both ways.
    std::stable_sort(lines_.begin(), lines_.end(),
                     [&](const Line& a, const Line& b) { return isAscending ? isLess(a, b) : isLess(b, a); });
    for (NationHeading& heading : headings) {
        heading.order = heading.column != column ? 0 : isAscending ? 1 : -1;
        Q_EMIT heading.sorted();
    }
    Show();
    return true;
}

bool NationTable::SortNext(const QString& column) {
    static OfBattle<bool> isAscending;
    // The flag is turned after each call, even if the column was unknown.
    const bool isKnown = Sort(column, *isAscending);
    *isAscending = !*isAscending;
    return isKnown;
}

void NationTable::Clear() {
    lines_.clear();
    nations.Clear();
}

void NationTable::Show() {
    nations.Clear();
    for (const Line& line : lines_) {
        nations.Add([&](NationLine& row) {
            row.flag.SetPath(line.flag);
            row.country = Markup::Escape(line.name);
            row.isOwn = line.isOwn;
            for (const NationFigure& figure : line.figures) {
                // The number is cut to a whole one: 12.9 is shown as 12.
                const QString text =
                    figure.text.isEmpty() ? QString::number(qint64(figure.value)) : figure.text;
                row.figures << QVariantMap{{"text", text}, {"tone", QString(figure.tone)}};
            }
        });
    }
}
