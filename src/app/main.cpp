#include "app/game_window.h"
#include "app/start_panel.h"
#include "ports/screens.h"

#include <QGuiApplication>

int main(int argc, char** argv) {
    QGuiApplication app(argc, argv);
    GameWindow window;
    StartPanel start;
    Screens::Show(&start, true);
    window.show();
    const int result = app.exec();
    Screens::Close(&start);
    return result;
}
