// vardenhold-texts CODE FILE OUT.cpp: writes the table class of a language from its file of texts. Without
// the file the table is empty.
#include "text_file.h"

#include <QFile>
#include <QSaveFile>

#include <cstdio>

int main(int count, char** arguments) {
    if (count != 4) return 2;
    QFile file(QString::fromLocal8Bit(arguments[2]));
    const bool written = file.open(QIODevice::ReadOnly);
    const TextFile texts(written ? QString::fromUtf8(file.readAll()) : QString());
    for (const QString& fault : texts.faults)
        std::fprintf(stderr, "%s:%s\n", arguments[2], qPrintable(fault));
    if (!texts.faults.isEmpty()) return 1;

    QSaveFile source(QString::fromLocal8Bit(arguments[3]));
    if (source.open(QIODevice::WriteOnly)) source.write(texts.SourceOfTable(arguments[1]));
    if (source.flush() && source.commit()) return 0;
    std::fprintf(stderr, "%s could not be written\n", arguments[3]);
    return 1;
}
