// What the ground under the pointer is, costs and yields.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "ui/glance.h"

class TileGO;

class TilePanel : public Component {
    Q_OBJECT
    CONTROL(Picture, tileInfoRepresentation_Image)
    CONTROL(Control, frozenTile_Image)
    CONTROL(Picture, tileInfoOwnerCountry_Image)
    CONTROL(Label, tileType_Text)
    CONTROL(Label, tileCoordinates_Text)
    CONTROL(Label, tileMPCost_Text)
    CONTROL(Label, tileDamageModifier_Text)
    CONTROL(Label, tileProduction_text)
    Q_PROPERTY(QString season MEMBER season_ NOTIFY refreshed)

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    // Also makes the sheet visible, whoever calls it.
    void ShowTile(const TileGO& hex);

    // The hex shown last. It stays set when the sheet hides, and is null before the first request.
    Handle<const TileGO> hex_;
    // Asked by OnFrame alone, to tell whether the hex has changed since the last look.
    Glance seen_;
    QString season_;
};
