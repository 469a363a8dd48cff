// A player's name that opens the profile when it is pressed. The name of the player at this device stands
// out.
#pragma once

#include "menus/online/online_screen.h"

class UsernameToProfile : public Button {
    Q_OBJECT
    Q_PROPERTY(bool isOwn READ isOwn NOTIFY changed)

  public:
    explicit UsernameToProfile(QObject* parent = nullptr);

    // An empty name can't be pressed and reads as the text for nobody.
    void SetUserName(const QString& userName, const QString& nobody = "...");
    bool isOwn() const;

  private:
    void FetchUserProfile();

    QString userName_;
    bool isFetchingProfile_ = false;
    Errands errands_;
};
