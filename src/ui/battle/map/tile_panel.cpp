/*
 * Fills the sheet about the hex under the pointer and keeps it up to date. The readout's request
 * passes a hex to ShowTile, which remembers it and writes all fields; OnFrame then watches that
 * hex and calls ShowTile again when something about it changes.
 */
#include "ui/battle/map/tile_panel.h"

#include "board/tile_go.h"
#include "core/players/town_yield.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "ports/readouts.h"

static const InScene<TilePanel> kTilePanelInScene({Scene::Game},
                                                  {.creation = Creation::Panels, .isHidden = true});

void TilePanel::OnCreate() {
    Install(Readouts::ShowTile, [this](TileGO& hex) { ShowTile(hex); });
}

// The hex under the pointer may change: it is captured or bombed, or snow comes.
void TilePanel::OnFrame() {
    // Checked in each frame, so switching the setting off also closes a sheet that is already
    // open.
    if (!PlayerSettings::Instance().ShowInfoTile) return Hide();
    if (!hex_) return;
    const Tile& tile = *hex_->tile;
    const auto [now, full] = ReadProduction(tile);
    // Whatever can change while the pointer rests has to be in this list to be redrawn.
    if (seen_.IsNew(tile.terrainOwner, tile.Season, tile.isFrozen, now, full)) ShowTile(*hex_);
}

void TilePanel::ShowTile(const TileGO& hex) {
    hex_ = &hex;
    const Tile& tile = *hex.tile;
    tileInfoRepresentation_Image.SetPath(Assets::PathOf(hex.GetSprite()));
    season_ = tile.Season.text();
    frozenTile_Image.SetVisible(tile.isFrozen);
    const QString country = tile.terrainOwner ? tile.terrainOwner->Country.text() : QString("Neutral");
    tileInfoOwnerCountry_Image.SetPath("Flags/" + country);
    tileType_Text = Markup::Escape(tile.GetLocalizedDisplayName());
    tileCoordinates_Text = QString("%1, %2").arg(tile.PosX).arg(tile.PosY);
    tileMPCost_Text = QString::number(tile.MPCost);
    tileDamageModifier_Text = Percent(QString::number(tile.DamageModificator));
    const auto [now, full] = ReadProduction(tile);
    // The full yield is added only if it differs: 3 of 5 reads "3 (5)", while 5 of 5 reads "5".
    tileProduction_text = QString::number(now) + (now == full ? QString() : QString(" (%1)").arg(full));
    // The season is a plain member behind a property, so its readers learn of a new value only
    // through this signal.
    Q_EMIT refreshed();
    Show();
}
