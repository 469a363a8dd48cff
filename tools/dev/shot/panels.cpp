// The panels on which a nation decides, as Germany opens them in 1939.
#include "battle/experience.h"
#include "battle/nation/headquarters.h"
#include "battle/unit_upgrade.h"
#include "board/board.h"
#include "core/content/shipped_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "host/host.h"
#include "host/scenes.h"
#include "open_scenario.h"
#include "shot.h"
#include "ui/battle/nations/policies_menu.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/store/store.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/battle/units/upgrade_panel.h"
#include "ui/dialogs.h"

#include <cstdio>

namespace {

// Registers the pictures of Germany's panels in a running battle. Each subject is a static
// ShotSubject whose function first calls OpenGermany, then brings the battle and its panels to the
// state worth showing, and ends with Take, whose result becomes the exit code. OpenGermany needs
// its order: SpeakLanguage writes the language into the settings, so it follows their reset, and
// the briefing is started only once the scenario is open. The panels are reached through their
// static instances, which is why nothing may touch them before OpenGermany has returned.
void OpenGermany() {
    PlayerSettings::Reset();
    SpeakLanguage();
    WriteAllFilesToDisk();
    OpenScenario("Europe 1939", "Nazi Germany");
    Host::RunFor(0.1);
    BriefingPanel::instance->Start();
    Host::RunFor(1);
}

// Lets the host run for 0.3 more before the picture, so that what the subject has just opened,
// clicked or hovered over has time to appear.
int Take(const std::function<int()>& take) {
    Host::RunFor(0.3);
    return take();
}

const ShotSubject policies("policies", "the policies board",
                           [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                               OpenGermany();
                               Player& nation = *Turn::now().currPlayer;
                               for (const auto type :
                                    {Policies::Type::Blitzkrieg, Policies::Type::War_economy,
                                     Policies::Type::Forest_tactics}) {
                                   AddPolicy(nation, Policies::GetPolicy(type));
                               }
                               // Set after the policies are added, so that the board shows 72
                               // whatever adding them does to the points. The board itself is
                               // opened last, when policies and points are both in place.
                               nation.HighCommandPoints = 72;
                               PoliciesMenu::instance->ManagePoliciesPanel();
                               return Take(take);
                           });

const ShotSubject store("store", "the store, with a family such as Tank",
                        [](GameWindow&, const QStringList& words, const std::function<int()>& take) {
                            OpenGermany();
                            StoreGO& store = *StoreGO::instance;
                            store.ManageStorePanel();
                            // The first word completes the filter's name: "Tank" gives
                            // "FilterTank", and no word gives "FilterInfantry".
                            store.SelectFilter("Filter" + words.value(0, "Infantry"));
                            // Index 1 stands here twice on purpose: the first and fourth offers
                            // are clicked once and the second twice, so the store shows different
                            // amounts. A small family may have fewer offers, hence the check of
                            // each index.
                            for (const int index : {0, 1, 1, 3}) {
                                if (index < store.offers.size()) store.offers[index].buy_button.Click();
                            }
                            // Index 4 is the highest one used below, so this one check covers the
                            // selected offer 2 as well. One offer is selected while another is
                            // hovered over, and both states get into the same picture.
                            if (store.offers.size() > 4) {
                                store.SelectUnit(store.offers[2]);
                                store.offers[4].slot_button.SetHovered(true);
                            }
                            return Take(take);
                        });
const ShotSubject upgrade("upgrade", "what a unit could become, one of a family such as Tank",
                          [](GameWindow&, const QStringList& words, const std::function<int()>& take) {
                              OpenGermany();
                              const Symbol family("Filter" + words.value(0, "Tank"));
                              for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
                                  // Units without a unitGO have no place on the board, and the
                                  // tile is reached through it just below.
                                  if (!unit->unitGO || unit->FilterType != family) continue;
                                  Tile& place = *unit->unitGO->tileGO->tile;
                                  // The tile has to be changed before AskForUpgrades is called,
                                  // since its answer decides whether this unit is taken.
                                  place.IsVictoryPoint = true;  // workshops are in one's towns
                                  place.ownerPlayer = unit->OwnerPlayer;
                                  // An answer that is given speaks against the upgrade, so the
                                  // search goes on. The first unit without one gets the panel, and
                                  // the loop ends there with the picture.
                                  if (AskForUpgrades(*unit).isGiven()) continue;
                                  UpgradePanel::instance->OpenPanelInUpgradeMode(unit);
                                  return Take(take);
                              }
                              // Also reached when the word names no known family, for then no
                              // unit's filter matches. No picture is taken, and the command ends
                              // with 1.
                              std::fputs("Germany has no such unit that could be upgraded\n", stderr);
                              return 1;
                          });

const ShotSubject research("research", "the research timeline",
                           [](GameWindow&, const QStringList& words, const std::function<int()>& take) {
                               OpenGermany();
                               ResearchMenu::instance->ManageTechTreePanel();
                               // The filter is chosen on the timeline that is already open. The
                               // word works as in the store, but without one the picture shows
                               // "FilterTank".
                               ResearchMenu::instance->SelectFilter("Filter" + words.value(0, "Tank"));
                               return Take(take);
                           });

const ShotSubject hero("hero", "a unit's history with its hero, and what he brings",
                       [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                           OpenGermany();
                           const auto& units = Turn::now().currPlayer->ListOfUnits;
                           const auto led = std::find_if(units.begin(), units.end(), [](const auto& unit) {
                               return unit->unitGO && unit->FilterType == UnitFilters::Tank;
                           });
                           // All the experience comes in one go. The message box in the scene is
                           // closed next, so that it does not cover the unit's panel.
                           GainExperience(**led, Unit::XP_OF_LEVEL[Unit::MAX_LEVEL - 1]);
                           Scenes::Root().Find<MessageBoxGO>()->close_button.Click();
                           Host::RunFor(0.3);
                           // The pointer's effect is part of the picture: what the hero brings
                           // shows while his image is hovered over, and Take leaves 0.3 for it to
                           // appear.
                           UnitStatsPanelUI::instance->hero_image.SetHovered(true);
                           return Take(take);
                       });

}  // namespace
