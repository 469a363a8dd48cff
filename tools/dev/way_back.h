// What somebody does in the menus to play on with his friends: he presses "Continue", or enters their room if
// he has never played at this device, takes his nation and says that he is ready. Whoever hosts begins then.
#pragma once

#include <QString>

#include <functional>

class WayBack {
  public:
    WayBack(QString nation, std::function<void()> logIn)
        : nation_(std::move(nation)), logIn_(std::move(logIn)) {}

    void Begin(float seconds);  // that he stays away
    void GoOn();                // in each frame of the menu

  private:
    void PressContinue();
    void EnterOther() const;
    void TakeSeat();

    const QString nation_;  // none of whoever watches
    const std::function<void()> logIn_;
    double next_ = 0;    // press
    double tries_ = 0;   // once more to find them
    double starts_ = 0;  // without those who are late
};
