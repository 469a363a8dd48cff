/*
 * Shows the ground of the chosen hex and lets the author set its two season flags. OnFrame copies
 * the tile into the controls, and a toggle writes back through the stroke functions, so the tile
 * stays the only record.
 */
#include "editor/map/land_tab.h"

#include "core/world/tile.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/strokes.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

static const InScene<LandTab> kLandTabInScene({Scene::MapEditor}, {.isHidden = true});
static const InspectorTab kLandTab({.place = 10, .caption = "txt-land", .panel = [] {
                                        return Scenes::Root().Find<LandTab>();
                                    }});

void LandTab::OnCreate() {
    canFreeze.SetText(Translate("tggl-freezes in winter"));
    // The hex is looked up at the press, so one handler serves whichever hex is chosen then.
    canFreeze.onValueChanged =
        WithClick([](bool value) { SetCanFreeze(*Hand::now().selectedPlacedTile->tile, value); });
    keepsSeason.SetText(Translate("tggl-keeps season"));
    keepsSeason.onValueChanged =
        WithClick([](bool value) { SetSeasonNeverChanges(*Hand::now().selectedPlacedTile->tile, value); });
}

void LandTab::OnFrame() {
    if (!Hand::now().selectedPlacedTile) return;
    const Tile& tile = *Hand::now().selectedPlacedTile->tile;
    kind = Markup::Escape(tile.GetLocalizedDisplayName());
    // Set without notice, or this refresh would itself count as a press and write to the tile.
    canFreeze.SetValueWithoutNotify(tile.CanFreezeInWinter);
    canFreeze.SetInteractable(TakesFreezing(tile));
    keepsSeason.SetValueWithoutNotify(tile.SeasonNeverChanges);
    keepsSeason.SetInteractable(TakesSeasonLock(tile));
}
