// Packs authored content into the stored forms.
#include "base_map.h"
#include "core/persistence/game_data.h"
#include "scenario.h"

#include <QCoreApplication>

#include <cstdio>
#include <exception>

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    return 0;
}
