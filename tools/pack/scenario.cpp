#include "scenario.h"

#include <QFile>
#include <QFileInfo>

#include <stdexcept>

Scenario Scenario::read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error("cannot open " + path.toStdString());
    Scenario scenario;
    QString section;
    int number = 0;
    const auto fail = [&](const char* reason) {
        throw std::runtime_error(
            QString("%1:%2: %3").arg(QFileInfo(path).fileName()).arg(number).arg(reason).toStdString());
    };
    const auto names = [](const QString& list) {
        QStringList parts = list.split(',');
        for (QString& part : parts) part = part.trimmed();
        return parts;
    };
    for (const QString& raw : QString::fromUtf8(file.readAll()).split('\n')) {
        ++number;
        const QString line = raw.trimmed();
        if (line.isEmpty() || line.startsWith('#')) continue;
        if (line.startsWith('[')) {
            section = line.mid(1, line.indexOf(']') - 1);
        } else if (section.isEmpty()) {
            scenario.facts[line.section(' ', 0, 0)] = line.section(' ', 1).replace("\\n", "\n");
        } else if (section == "nations") {
            const QStringList parts = line.split('|');
            if (parts.size() < 3) fail("a nation needs country, faction and money");
            scenario.nations << Nation{parts[0].trimmed(), parts[1].trimmed(), parts[2].trimmed().toInt(),
                                       parts.size() > 3 && parts[3].trimmed() == "first"};
        } else if (section == "wars") {
            const QStringList sides = line.split(" against ");
            if (sides.size() != 2) fail("a war needs two sides: A, B against C, D");
            scenario.wars << std::pair(names(sides[0]), names(sides[1]));
        } else if (section == "holders") {
            const QStringList parts = line.split('|');
            if (parts.size() != 2) fail("a holder needs country and towns");
            for (const QString& town : names(parts[1])) scenario.holders[town] = parts[0].trimmed();
        } else if (section == "convoys") {
            const QStringList parts = line.split('|');
            if (parts.size() != 2) fail("convoys need country and hexes");
            for (const QString& hex : parts[1].split(' ', Qt::SkipEmptyParts)) {
                const QPoint at(hex.section(',', 0, 0).toInt(), hex.section(',', 1).toInt());
                scenario.convoys << std::pair(parts[0].trimmed(), at);
            }
        } else if (section == "goals") {
            const QStringList parts = line.split('|');
            if (parts.size() != 2) fail("a goal needs faction and towns");
            for (const QString& town : names(parts[1])) scenario.goals << std::pair(town, parts[0].trimmed());
        } else if (section == "armies") {
            const QStringList parts = line.split('|');
            if (parts.size() != 3) fail("an army needs country, place and units");
            Army army{number, parts[0].trimmed(), parts[1].trimmed(), {}};
            for (const QString& entry : names(parts[2])) {
                const int count = entry.section(' ', 0, 0).toInt();
                if (count < 1) fail("units need a number and a class: 4 Heavy infantry");
                army.units << std::pair(count, entry.section(' ', 1));
            }
            scenario.armies << army;
        } else if (!QStringList{"entries", "reserves", "events", "campaigns"}.contains(section)) {
            fail("unknown section");
        }
    }
    return scenario;
}
