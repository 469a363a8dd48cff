// Who may receive a unit: a sheet over the list in which the player pressed "give".
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "host/controls/controls.h"

struct Player;
struct Unit;

class ReceiverSlot : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, flag)
    Q_PROPERTY(bool isAlly MEMBER isAlly CONSTANT)

  public:
    bool isAlly = false;
};

class TransferPanel : public Component {
    Q_OBJECT
    CONTROL(Label, unitName_text)
    CONTROL_ROWS(ReceiverSlot, receivers)
    CONTROL(Button, close)

  public:
    static inline Handle<TransferPanel> instance;

    void ManageTransferPanel(const std::shared_ptr<Unit>& unit);

    Listeners<> onTransferred;

  Q_SIGNALS:
    void opened();

  protected:
    void OnCreate() override;

  private:
    void TransferUnit(Symbol receiver);

    std::weak_ptr<Unit> unit_;
};
