// While this panel is open a click on the map picks towns of the player and his allies, to give away, to ask
// for or to annex.
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "ui/battle/units/transfer_panel.h"

class ConfirmationWindowGO;
class TileGO;
struct Player;

// A picked town, with what can be done about it.
class TileTransferSlotGO : public QObject {
    Q_OBJECT
    CONTROL(Button, slot_button)  // brings the town into view
    CONTROL(Picture, image)
    CONTROL(Label, text)
    CONTROL(Button, transfer_button)
    CONTROL(Button, request_button)
    CONTROL(Button, annex_button)
    CONTROL(Button, delete_button)
    Q_PROPERTY(QString heading READ heading NOTIFY headingChanged)  // over the first town of its part

  public:
    TileGO* hex = nullptr;

    void Setup(TileGO& tile);
    const QString& heading() const { return heading_; }
    void SetHeading(const QString& heading);

  Q_SIGNALS:
    void headingChanged();

  private:
    QString heading_;
};

class TilesManagerGO : public Component {
    Q_OBJECT
    CONTROL_ROWS(TileTransferSlotGO, towns)
    CONTROL(Label, gift)                   // the town for which a receiver is being chosen
    CONTROL_ROWS(ReceiverSlot, receivers)  // the nations that could get that town
    CONTROL(Label, hint)
    CONTROL(Button, close)
    CONTROL(Button, cancelTransfer)

  public:
    static inline Handle<TilesManagerGO> instance;

    void EnableTilesManagerPanel();
    void DisableTilesManagerPanel();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void ClickedOnTile(TileGO& hex);
    void ProcessTileAddition(TileGO& hex);
    void ReorganizeSlots();
    void Transfer(TileGO& hex);
    struct Deal;
    void Strike(const Deal& deal, TileGO& hex);  // once the player has agreed to the price

    Handle<ConfirmationWindowGO> question_;
    Symbol owner_;  // the nation whose turn it was when the panel was opened
};
