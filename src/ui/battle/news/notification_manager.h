// News for the player at the screen, each on a slip of paper. A click on a slip moves the map to the place,
// or asks the player for his answer.
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "host/controls/controls.h"
#include "ui/glance.h"

#include <QSet>

#include <memory>
#include <vector>

struct Notification;
struct Unit;

class NotificationButtonGO : public QObject {
    Q_OBJECT
    CONTROL(Button, description_text)
    CONTROL(Button, dismiss)
    Q_PROPERTY(bool isImportant READ isImportant CONSTANT)
    Q_PROPERTY(bool isLoss READ isLoss CONSTANT)  // of a unit or a town

  public:
    void Setup(const std::shared_ptr<Notification>& notification);
    void LookAgain();      // the units that waited for orders may have got them
    void ShowNextPlace();  // of several units or towns, one after the other
    const std::shared_ptr<Notification>& notification() const { return notification_; }
    bool isImportant() const;
    bool isLoss() const;

  private:
    std::shared_ptr<Notification> notification_;
    std::vector<std::weak_ptr<Unit>> halted_;  // of which the notification tells
    size_t placesShown_ = 0;
};

class NotificationManager : public Component {
    Q_OBJECT
    CONTROL_ROWS(NotificationButtonGO, notifications)

  protected:
    void OnFrame() override;

  private:
    void CreateNewUInotification(const std::shared_ptr<Notification>& notification);
    void Open(NotificationButtonGO& button);
    void AskToJoinFaction(const Notification& notification);
    void ConfirmJoinFaction(Symbol senderName);
    void DestroyNotification(const NotificationButtonGO& button);
    void RemoveInvitationOf(Symbol senderName);

    Glance strip_;
    size_t news_ = 0;       // a fingerprint of them
    QSet<size_t> putAway_;  // the fingerprint of each that the player has closed
};
