// What the program opens with.
#include "host/host.h"
#include "host/scenes.h"
#include "shot.h"

namespace {

const ShotSubject subject("start", "what the program opens with",
                          [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                              Scenes::Load(Scene::MainMenu);
                              Host::RunFor(0.1);
                              return take();
                          });

}  // namespace
