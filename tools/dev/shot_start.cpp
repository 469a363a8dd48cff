// What the program opens with.
#include "host/host.h"
#include "host/scenes.h"
#include "shot.h"
#include "ui/localization_ui.h"

namespace {

const ShotPanel languages("languages", [] { Scenes::Root().Find<LocalizationUI>()->ManageLanguagesPanel(); });

const ShotSubject subject("start", "[--open languages]: what the program opens with",
                          [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                              // The menu runs for a tenth of a second before a panel is opened on
                              // it.
                              Scenes::Load(Scene::MainMenu);
                              Host::RunFor(0.1);
                              // Without --open, or with a name that no panel has, the lookup gives
                              // an empty function and the menu is taken as it is.
                              const auto open = ShotPanel::all().value(ShotSubject::options.value("open"));
                              if (open) open();
                              return take();
                          });

}  // namespace
