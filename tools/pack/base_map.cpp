/*
 * Turns the text of a base map into a BaseMap in one pass. The main loop takes title and size, and
 * hands the lines after a bracketed heading to the parser of that section. The parsers share at_,
 * which moves past what they have read, and map_, which they fill. Columns and rows must stand
 * before the first grid, and the terrain before rivers, roads, railways and towns, whose hexes are
 * checked against it.
 */
#include "base_map.h"

#include "base/files.h"

#include <QFileInfo>

#include <stdexcept>

namespace {

class Reader {
  public:
    Reader(const QString& path) : path_(path), lines_(QString::fromUtf8(Files::Read(path)).split('\n')) {}

    BaseMap read() {
        while (at_ < lines_.size()) {
            const QString line = lines_[at_++];
            if (line.startsWith('#') || line.trimmed().isEmpty()) continue;
            if (line.startsWith('[')) {
                section(line);
            } else if (line.startsWith("title ")) {
                map_.title = line.mid(6).trimmed();
            } else if (line.startsWith("columns ")) {
                map_.columns = line.mid(8).toInt();
            } else if (line.startsWith("rows ")) {
                map_.rows = line.mid(5).toInt();
            }
        }
        if (map_.terrain.empty()) fail("no [terrain]");
        // Moves the map out, so a Reader is good for one call.
        return std::move(map_);
    }

  private:
    // at_ has already moved past the line in hand, so counted from 1 it is the number of that very
    // line.
    [[noreturn]] void fail(const QString& reason) const {
        throw std::runtime_error(
            QString("%1:%2: %3").arg(QFileInfo(path_).fileName()).arg(at_).arg(reason).toStdString());
    }

    void section(const QString& head) {
        // In "[roads]" the bracket closes at 6, so five letters from 1 on are the name. An owner
        // section has its legend behind the bracket, on the same line.
        const QString name = head.mid(1, head.indexOf(']') - 1);
        if (name == "terrain") {
            map_.terrain = Grid<char>(map_.columns, map_.rows);
            grid([this](int column, int row, QChar mark) { map_.terrain.at(column, row) = mark.toLatin1(); });
        } else if (name == "rivers") {
            map_.rivers = courses();
        } else if (name == "roads") {
            map_.roads = courses();
        } else if (name == "railways") {
            map_.railways = courses();
        } else if (name == "towns") {
            towns();
        } else if (name.startsWith("owner ")) {
            owners(name.mid(6), head.mid(head.indexOf(']') + 1));
        } else {
            fail("unknown section " + name);
        }
    }

    template <typename Cell>
    void grid(Cell cell) {
        // The north comes first in the file: with three rows the lines fill rows 2, 1 and 0. Blank
        // lines and those with # are not skipped here, as they count as rows.
        for (int row = map_.rows - 1; row >= 0; --row) {
            const QString line = at_ < lines_.size() ? lines_[at_++] : QString();
            if (line.size() != map_.columns)
                fail(QString("expected %1 hexes, found %2").arg(map_.columns).arg(line.size()));
            for (int column = 0; column < map_.columns; ++column) cell(column, row, line[column]);
        }
    }

    QPoint hex(const QString& text) const {
        const QStringList parts = text.split(',');
        // With a wrong number of parts x and y stay false, so that case fails below together with
        // unreadable numbers and places off the map.
        bool good = parts.size() == 2, x = false, y = false;
        const QPoint at =
            good ? QPoint(parts[0].trimmed().toInt(&x), parts[1].trimmed().toInt(&y)) : QPoint();
        if (!x || !y || !map_.terrain.contains(at.x(), at.y())) fail("no hex of this map: " + text);
        return at;
    }

    template <typename Line>
    void linesOfSection(Line read) {
        // Stops in front of the next heading without taking it, so that the main loop finds it.
        while (at_ < lines_.size() && !lines_[at_].startsWith('[')) {
            const QString line = lines_[at_++];
            if (!line.trimmed().isEmpty() && !line.startsWith('#')) read(line);
        }
    }

    QList<BaseMap::Course> courses() {
        QList<BaseMap::Course> list;
        linesOfSection([&](const QString& line) {
            // Splits at the last colon, so a name may hold one itself. Spaces part the hexes, so a
            // pair is written without any: "Lyon - Geneva: 3,4 4,4".
            const qsizetype colon = line.lastIndexOf(": ");
            if (colon < 0) fail("a course needs a name and its hexes");
            BaseMap::Course course{line.left(colon), {}};
            for (const QString& place : line.mid(colon + 2).split(' ', Qt::SkipEmptyParts))
                course.hexes << hex(place);
            list << course;
        });
        return list;
    }

    void towns() {
        linesOfSection([this](const QString& line) {
            const QStringList parts = line.split(" | ");
            if (parts.size() != 5) fail("a town needs hex, rank, name, country and kind");
            QStringList kinds = parts[4].split(',');
            for (QString& kind : kinds) kind = kind.trimmed();
            map_.towns << BaseMap::Town{hex(parts[0]), parts[1].toInt(), parts[2], parts[3], kinds};
        });
    }

    void owners(const QString& date, const QString& legend) {
        QHash<QChar, Symbol> names;
        for (const QString& entry : legend.split(',')) {
            const QString word = entry.trimmed();
            // "F=France" makes F stand for France; the character between them is not looked at.
            // The mark ~ can't be given a name, as the grid uses it for land or water without
            // owner.
            if (word.size() > 2 && !word.startsWith('~')) names[word[0]] = Symbol(word.mid(2));
        }
        auto& holders = map_.owners[date] = Grid<Symbol>(map_.columns, map_.rows);
        grid([&](int column, int row, QChar mark) {
            if (mark == '~') return;
            if (!names.contains(mark)) fail(QString("owner %1 is not explained").arg(mark));
            holders.at(column, row) = names[mark];
        });
    }

    QString path_;
    QStringList lines_;
    qsizetype at_ = 0;
    BaseMap map_;
};

}  // namespace

BaseMap BaseMap::read(const QString& path) {
    return Reader(path).read();
}
