// What the program opens with.
#include "app/game_window.h"
#include "app/start_panel.h"
#include "ports/screens.h"
#include "shot.h"

namespace {

const ShotSubject subject("start", "what the program opens with",
                          [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                              StartPanel start;
                              Screens::Show(&start, true);
                              const int result = take();
                              Screens::Close(&start);
                              return result;
                          });

}  // namespace
